/*
 * Feeds dumps built record by record through parseDownload and compares the trend with short texts
 * of its series and events. parseRecords wraps records into a dump, parseDump writes the dump to a
 * temporary folder, and seriesText and eventText give times in seconds since NOON. Device times
 * are read as local time, so main sets the time zone before any test runs, and a test that changes
 * it has to set it back. The last tests keep their folder over several parses, because they are
 * about the summary that a parse leaves beside the dump.
 */
#include "support/QZDump.h"
#include "trend/catalogue/Channels.h"
#include "trend/catalogue/Parameters.h"
#include "trenddb/ParseDownload.h"

#include <QtTest>

using namespace ChannelConstants;
using namespace QZParseStatusEnum;
using namespace TandelConstants;
using TemperatureConstants::TEMP_ID;

namespace {

constexpr char NOON[] = "2024-03-05 12:00:00";
// 11:00 in UTC. It has to fit both NOON and the time zone set in main, or all expected seconds
// shift.
constexpr qint64 NOON_MS = 1709636400000; // in Berlin

ParseOutcome parseDump(const QByteArray &dump)
{
    // The folder is deleted on return, so the outcome must not depend on its files.
    const QTemporaryDir folder;
    writeQZDownload(folder.path(), dump);
    return parseDownload(folder.path());
}

std::unique_ptr<ParsedTrend> parseRecords(const QByteArray &records)
{
    ParseOutcome outcome = parseDump(qzDump(records));
    // The caller sees only a null pointer, so the reason goes into the test's log.
    if (!outcome.trend)
        qWarning() << statusText(outcome.status);
    // A member of a local object is not moved by itself on return, and a unique_ptr cannot be
    // copied.
    return std::move(outcome.trend);
}

// "0:97 2:98 |8:99": seconds since noon, values, and a stroke before each gap.
QString seriesText(const ParsedTrend &trend, int paramId)
{
    // The parameter must be in the trend; there is no check for a missing one.
    const Parameter &param = *trend.channelDataMap.findParam(paramId);
    QStringList samples;
    for (const Sample &sample : param.samples) {
        // gaps holds the index of the first sample after each gap, and samples.size() is the index
        // of the current sample, which is not in the list yet. In "0:97 2:97 |10:97" the gap is
        // therefore 2.
        const bool isAfterGap = std::ranges::count(param.gaps, samples.size()) > 0;
        samples += QStringLiteral("%1%2:%3")
                       .arg(isAfterGap ? QStringLiteral("|") : QString())
                       .arg((sample.ms - NOON_MS) / 1000)
                       .arg(sample.value);
    }
    return samples.join(QLatin1Char(' '));
}

// "SpO₂ Alarm High 2-8, …": start and end in seconds since noon.
QString eventText(const std::vector<DeviceEvent> &events)
{
    QStringList texts;
    for (const DeviceEvent &event : events) {
        texts += QStringLiteral("%1 %2-%3")
                     .arg(event.label())
                     .arg((event.timeMs - NOON_MS) / 1000)
                     .arg((event.endDateMs.value() - NOON_MS) / 1000);
    }
    return texts.join(QStringLiteral(", "));
}

QString eventText(const ParsedTrend &trend, int paramId)
{
    return eventText(trend.channelDataMap.findParam(paramId)->events);
}

} // namespace

class QZParserTest : public QObject {
    Q_OBJECT

private slots:
    void headerStandsBeforeTheDump()
    {
        // The leading byte shows that the header is appended and leaves the buffer's content
        // alone.
        QByteArray buffer("x");
        packIntoBuffer({TrendHeader::REVISION_4, 1000}, buffer);
        // Sixteen bytes: revision 4 and the size 1000, which is 0x3E8, as little-endian numbers of
        // four bytes, then eight zeros.
        QCOMPARE(buffer, "x" + QByteArray::fromHex("04000000e80300000000000000000000"));
        QVERIFY_EXCEPTION_THROWN(packIntoBuffer({3, 1000}, buffer), ParserError);
    }

    void samplesBecomeSeries()
    {
        // As a device wrote them: 98 %, 98 bpm, 1.5, 20, 14, and then three times no change.
        const QByteArray sample = QByteArray::fromHex("f0fb62319600140e");
        const QByteArray unchanged = QByteArray::fromHex("03fb887fdf1f887fdf1f887fdf1f");
        // The start gives the sample at 0, the full record the one at 2, the unchanged ones those
        // at 4, 6 and 8. The filler takes no time, and the differences follow at 10 and 12. They
        // add up on the last value: SpO₂ 98 + 1 + 1 = 100, PR 98 - 8 + 7 = 97, and PI, counted in
        // hundredths, 150 - 127 = 23, then 23 + 128 = 151, which is 1.51.
        const auto trend = parseRecords(qzHostStart({.time = NOON}) + sample + unchanged + qzNop() +
                                        qzCompressed({{1, -8, -127, 32, 2}, {1, 7, 128, -31, -3}}));
        QVERIFY(trend);
        QCOMPARE(seriesText(*trend, SPO2_ID), QStringLiteral("0:97 2:98 4:98 6:98 8:98 10:99 12:100"));
        QCOMPARE(seriesText(*trend, PR_ID), QStringLiteral("0:60 2:98 4:98 6:98 8:98 10:90 12:97"));
        QCOMPARE(seriesText(*trend, PI_ID), QStringLiteral("0:1.5 2:1.5 4:1.5 6:1.5 8:1.5 10:0.23 12:1.51"));
        QCOMPARE(seriesText(*trend, ULVO_ID), QStringLiteral("0:20 2:20 4:20 6:20 8:20 10:52 12:21"));
        QCOMPARE(seriesText(*trend, BRENN_ID), QStringLiteral("0:14 2:14 4:14 6:14 8:14 10:16 12:13"));
    }

    void differencesStartFromValuesThatWereNotKept()
    {
        // The flag keeps the 95 at 0 out of the series, but counting goes on from it: 95 + 1 = 96,
        // then 96 + 7 = 103, which is dropped, then 103 - 8 = 95. Counting from the last value
        // kept would give 88.
        const auto trend = parseRecords(
            qzHostStart({.time = NOON, .values = {.spo2 = 95}, .flags = {.paramExceptions = 0x4}}) +
            qzBoardException({}) + qzCompressed({{.spo2 = 1}, {.spo2 = 7}, {.spo2 = -8}}));
        QVERIFY(trend);
        QCOMPARE(seriesText(*trend, SPO2_ID), QStringLiteral("2:96 |6:95")); // 103 % is none
    }

    void trendsAreAsLongAsTheirSamples_data()
    {
        QTest::addColumn<QByteArray>("records");
        QTest::addColumn<int>("samplingRateSec");
        QTest::addColumn<int>("numOfRecords");
        QTest::addColumn<int>("captureSec");

        // A start record is a sample of its own, so with nine more there are 10, and 10 times 2 s
        // make 20 s.
        QTest::newRow("2 s") << qzHostStart({.time = NOON}) + qzSample().repeated(9) << 2 << 10 << 20;
        QTest::newRow("4 s") << qzHostStart({.time = NOON, .samplePeriodSec = 4}) + qzSample().repeated(9)
                             << 4 << 10 << 40;
        // The trend has one period, here 2 s. Four samples at 2 s count once and three at 4 s
        // count twice: 4 + 6 = 10 records.
        QTest::newRow("2 s, then 4 s")
            << qzHostStart({.time = NOON}) + qzSample().repeated(3) +
                   qzHostStart({.time = "2024-03-05 12:00:08", .samplePeriodSec = 4}) + qzSample().repeated(2)
            << 2 << 10 << 20;
        // The common period of 4 s and 6 s is 2 s, which no record names. The samples count 2 + 3
        // + 3 + 2 = 10 times.
        QTest::newRow("4 s, then 6 s, then 4 s again")
            << qzHostStart({.time = NOON, .samplePeriodSec = 4}) +
                   qzHostStart({.time = "2024-03-05 12:00:04", .samplePeriodSec = 6}) + qzSample() +
                   qzHostStart({.time = "2024-03-05 12:00:16", .samplePeriodSec = 4})
            << 2 << 10 << 20;
        QTest::newRow("a rate of 0 counts as none")
            << qzHostStart({.time = NOON, .samplePeriodSec = 0}) + qzSample() << 2 << 2 << 4;
        // The second start repeats the time of the first, where 2 s later is due. So small a step
        // back is taken as no break: the samples lie at 0, 2, 4 and 6, without a gap.
        QTest::newRow("clock set back by one sample")
            << qzHostStart({.time = NOON}) + qzHostStart({.time = NOON}) + qzSample() +
                   qzHostStart({.time = "2024-03-05 12:00:04"})
            << 2 << 4 << 8;
        // Records run through the pause, from 0 to 20 s in steps of 2 s, which makes 11. Only the
        // three real samples count as captured, which makes 6 s.
        QTest::newRow("with a pause")
            << qzHostStart({.time = NOON}) + qzSample() + qzHostStart({.time = "2024-03-05 12:00:20"}) << 2
            << 11 << 6;
        // The records are there, but their flags make the values invalid, so nothing counts as
        // captured.
        QTest::newRow("without valid values")
            << qzHostStart({.time = NOON, .flags = {.paramExceptions = 0x8010054}}) + qzSample() << 2 << 2
            << 0;
    }
    void trendsAreAsLongAsTheirSamples()
    {
        QFETCH(QByteArray, records);
        const auto trend = parseRecords(records);
        QVERIFY(trend);
        QCOMPARE(trend->startDateMs, NOON_MS);
        QTEST(trend->samplePeriodSec, "samplingRateSec");
        QFETCH(int, captureSec);
        QCOMPARE(trend->dataCaptureTimeMs, captureSec * 1000LL);

        QCOMPARE(trend->sessions.size(), 1u);
        const DeviceSession &session = trend->sessions.front();
        QCOMPARE(session.startTimeMs, NOON_MS);
        QCOMPARE(session.samplePeriodSec, trend->samplePeriodSec);
        QTEST(session.numOfRecords, "numOfRecords");
        const std::vector<int> &gaps = trend->channelDataMap.findParam(SPO2_ID)->gaps;
        // The row's name is part of the check: one gap is expected in the row with the pause and
        // none in the others. Renaming the row breaks this.
        QCOMPARE(gaps.size(), size_t(qstrcmp(QTest::currentDataTag(), "with a pause") == 0));
        // The end is the time of the last record, not the end of its period: 10 records of 2 s end
        // at 18 s.
        QCOMPARE(trend->endDateMs, NOON_MS + (session.numOfRecords - 1) * session.samplePeriodSec * 1000LL);
    }

    // Figures count samples by the one period of the trend.
    void aSampleStandsForAllOfItsPeriod()
    {
        // The common period is 2 s, so the 95 at 4 and the 94 at 8, taken every 4 s, appear twice.
        // The last start is due at 12 but comes at 20, hence the gap. The temperature 369, in
        // tenths of a degree, belongs to the sample after it at 8 and is not repeated.
        const auto trend = parseRecords(
            qzHostStart({.time = NOON}) + qzSample({.spo2 = 96}) +
            qzHostStart({.time = "2024-03-05 12:00:04", .values = {.spo2 = 95}, .samplePeriodSec = 4}) +
            qzHostEvents(369) + qzSample({.spo2 = 94}) +
            qzHostStart({.time = "2024-03-05 12:00:20", .values = {.spo2 = 93}}));
        QVERIFY(trend);
        QCOMPARE(seriesText(*trend, SPO2_ID), QStringLiteral("0:97 2:96 4:95 6:95 8:94 10:94 |20:93"));
        QCOMPARE(seriesText(*trend, TEMP_ID), QStringLiteral("8:36.9")); // taken once
    }

    void pausesEndEvents()
    {
        // The second start comes 7 s after the last sample, which no multiple of 2 s is.
        const auto trend = parseRecords(
            qzHostStart({.time = NOON, .flags = {.hostStatuses = 0x8}}) + qzSample() +
            qzHostStart({.time = "2024-03-05 12:00:09", .flags = {.hostStatuses = 0x8}}) + qzSample());
        QVERIFY(trend);
        // The start at 9 moves up to 10, the next time on the grid of 2 s.
        QCOMPARE(seriesText(*trend, SPO2_ID), QStringLiteral("0:97 2:97 |10:97 12:97"));
        // The alarm is set on both sides of the pause and still has to become two events, as
        // nothing is known about the time between.
        QCOMPARE(eventText(*trend, SPO2_ID), QStringLiteral("SpO₂ Alarm High 0-2, SpO₂ Alarm High 10-12"));
    }

    // By the user, or because its battery was empty.
    void clocksThatGoBackLoseNothing_data()
    {
        QTest::addColumn<QStringList>("starts");
        QTest::addColumn<QString>("samples");
        const auto row = [](const char *name, const QStringList &starts, const char *samples) {
            QTest::newRow(name) << starts << samples;
        };
        // A start earlier than the last sample goes two periods behind it, 2 + 4 = 6, which leaves
        // a gap. The start at 30 lies later than that and is taken as it stands.
        row("by two samples", {"2024-03-05 11:59:58", "2024-03-05 12:00:30"}, "0:97 2:97 |6:97 |30:97");
        // While the wrong clock runs on, its distances count: 12 hours after 6 is 43206. The last
        // start is again right, two days after noon, at 172800.
        row("to 2000, for two nights", {"2000-01-01 00:00:00", "2000-01-01 12:00:00", "2024-03-07 12:00:00"},
            "0:97 2:97 |6:97 |43206:97 |172800:97");
        // The corrected clock says 6, where a sample already lies, so this start too goes two
        // periods further, to 10.
        row("by a day, and at once put right", {"2024-03-04 12:00:04", "2024-03-05 12:00:06"},
            "0:97 2:97 |6:97 |10:97");
        // The second start falls before the end of summer time and the others after it. The hour
        // between must not enter the distance of 4 s behind the last sample.
        row("over the clock change", {"2024-10-28 12:00:00", "2024-10-26 12:00:00", "2024-10-28 12:00:30"},
            "0:97 2:97 |20476800:97 |20476804:97 |20476830:97");
    }
    void clocksThatGoBackLoseNothing()
    {
        QFETCH(QStringList, starts);
        const QZFlagWords alarm{.hostStatuses = 0x8};
        QByteArray records = qzHostStart({.time = NOON, .flags = alarm}) + qzSample();
        for (const QString &start : starts)
            records += qzHostStart({.time = start, .flags = alarm});
        const auto trend = parseRecords(records);
        QVERIFY(trend);
        QTEST(seriesText(*trend, SPO2_ID), "samples");
        // What may be another patient's has alarms of its own.
        QCOMPARE(trend->channelDataMap.findParam(SPO2_ID)->events.size(), size_t(starts.size()) + 1);
    }

    void nightsOfTheClockChange_data()
    {
        QTest::addColumn<QString>("lastSample");
        QTest::addColumn<QString>("nextStart");
        QTest::addColumn<int>("elapsedSec");
        // In Berlin 02:00 does not exist on this night. A clock that nobody changed shows it all
        // the same, and the samples have to stay 2 s apart.
        QTest::newRow("spring") << "2024-03-31 01:59:58"
                                << "2024-03-31 02:00:00" << 2;
        // Here the clock shows 03:00, which in local time does follow 2 s after 01:59:58, although
        // the digits are an hour apart.
        QTest::newRow("spring, clock put forward") << "2024-03-31 01:59:58"
                                                   << "2024-03-31 03:00:00" << 2;
        // 02:55 does not exist either, so the pause is taken from the digits: 10 minutes.
        QTest::newRow("spring, short pause") << "2024-03-31 02:55:00"
                                             << "2024-03-31 03:05:00" << 600;
        // After a long pause local time counts: eight hours on the clock, less the one that was
        // skipped.
        QTest::newRow("spring, long pause") << "2024-03-31 01:00:00"
                                            << "2024-03-31 09:00:00" << 7 * 3600;
        // 02:59:58 occurs twice on this night. The wrong one of the two would put an hour between
        // the samples.
        QTest::newRow("autumn") << "2024-10-27 02:59:58"
                                << "2024-10-27 03:00:00" << 2;
        // Eight hours on the clock and the repeated one make nine.
        QTest::newRow("autumn, long pause") << "2024-10-27 01:00:00"
                                            << "2024-10-27 09:00:00" << 9 * 3600;
    }
    void nightsOfTheClockChange()
    {
        QFETCH(QString, lastSample);
        QFETCH(QString, nextStart);
        const auto trend =
            parseRecords(qzHostStart({.time = lastSample}) + qzHostStart({.time = nextStart}) + qzSample());
        QVERIFY(trend);
        const std::vector<Sample> &samples = trend->channelDataMap.findParam(PR_ID)->samples;
        QCOMPARE(samples.size(), 3u);
        QTEST(int(samples[1].ms - samples[0].ms) / 1000, "elapsedSec");
        // Whatever was decided about the pause, sampling has to go on at its own rate behind it.
        QCOMPARE(samples[2].ms - samples[1].ms, 2000LL);
    }

    void flagsBecomeEvents()
    {
        // Flags hold for the samples after their record and end at the first sample without them.
        // The PR alarm, set only in the start, thus runs from 0 to 2, and the pulse search, set
        // before 2 and gone before 8, from 2 to 8. The last sample lies at 12, so the final flags
        // take effect at 14, where the low battery begins and ends.
        const auto trend = parseRecords(
            qzHostStart({.time = NOON, .flags = {.hostStatuses = 0x108}}) +
            // The delayed alarm carries on the one before it.
            qzBoardException({.hostStatuses = 0x20, .paramExceptions = 0x8, .pulseOxExceptions = 0x400000}) +
            qzSample().repeated(2) + qzHostEvents(0, 0x2000) + qzSample() +
            qzBoardException({.paramExceptions = 0x4000008}) + qzSample().repeated(3) +
            qzBoardException({.hostStatuses = 0x4})); // no sample follows
        QVERIFY(trend);
        QCOMPARE(eventText(*trend, SPO2_ID), QStringLiteral("SpO₂ Alarm High 0-8"));
        QCOMPARE(eventText(*trend, PR_ID), QStringLiteral("PR Alarm High 0-2"));
        QCOMPARE(eventText(*trend, BRENN_ID), QStringLiteral("Low Brenn VQS 8-14"));
        QCOMPARE(eventText(*trend, TEMP_ID), QStringLiteral("Temp Alarm High 6-8"));
        const Channel &system = *trend->channelDataMap.channels.find(CHANNEL_SYSTEM_ID);
        // The events stand in the order of their start. The low quality of the pulse rate belongs
        // to the system channel, while that of Brenn stands at its own parameter.
        QCOMPARE(eventText(system.ownEvents),
                 QStringLiteral("Low PR VQS 2-14, PulseOx: PulseSearch 2-8, LowBattery 14-14"));
        QCOMPARE(system.ownEvents.front().typeEnum, EventTypeEnum::ALERT);
    }

    void everyFlagIsAnEvent()
    {
        const quint32 all = 0xFFFFFFFF;
        const auto trend =
            parseRecords(qzHostStart({.time = NOON, .flags = {all, all, all}}) + qzHostEvents(0, all));
        QVERIFY(trend);
        size_t events = 0;
        for (const Channel &channel : trend->channelDataMap.channels) {
            events += channel.ownEvents.size();
            for (const Parameter *param : channel.allParams())
                events += param->events.size();
        }
        // One number for each of the four flag words. They make 78 events from 128 set bits, so
        // bits without an event of their own are passed over. A flag added to or taken from the
        // parser changes the sum.
        QCOMPARE(events, size_t(18 + 27 + 24 + 9));
    }

    void temperaturesAreKeptWhileTheyAreValid()
    {
        // The alarm flag 0x2000 leaves 36.9 valid, while 0x10000 makes 37.0 invalid. A value of 0
        // and one of 20.0 °C are dropped as well. No sample follows the last 37.1, so it goes to
        // 10, one period after the sample at 8.
        const auto trend = parseRecords(qzHostStart({.time = NOON}) + qzHostEvents(369, 0x2000) + qzSample() +
                                        qzHostEvents(370, 0x10000) + qzSample() + qzHostEvents(0) +
                                        qzSample() + qzHostEvents(200) + qzSample() + qzHostEvents(371));
        QVERIFY(trend);
        QCOMPARE(seriesText(*trend, TEMP_ID), QStringLiteral("2:36.9 |10:37.1"));
    }

    void unknownBytesBetweenRecordsAreSkipped()
    {
        const auto trend =
            parseRecords(qzHostStart({.time = NOON}) + QByteArray::fromHex("f6fb00fb3412f8fb") + qzSample());
        // Several of these bytes have the FB that ends a record's sentinel. They must yield
        // neither a sample nor time, so the next sample still lies at 2.
        QVERIFY(trend);
        QCOMPARE(seriesText(*trend, SPO2_ID), QStringLiteral("0:97 2:97"));
    }

    void damagedDumpsSayWhy_data()
    {
        QTest::addColumn<QByteArray>("dump");
        QTest::addColumn<int>("status");
        const QByteArray start = qzHostStart({.time = NOON});
        const auto startAt = [](const QString &time, int samplePeriodSec = 2) {
            return qzHostStart({.time = time, .samplePeriodSec = samplePeriodSec});
        };
        const auto row = [](const char *name, const QByteArray &dump, const ParseStatus &status) {
            QTest::newRow(name) << dump << status.value;
        };
        row("empty", {}, INCOMPLETE_TREND_DATA);
        // One byte fewer than the header announces.
        row("cut short", qzDump(start).chopped(1), INCOMPLETE_TREND_DATA);
        // The dump's first byte is the low byte of the revision, so this turns 4 into 3.
        row("revision 3", qzDump(start).replace(0, 1, "\3"), TREND_REVISION_NOT_SUPPORTED);
        row("no records", qzDump({}), NO_RECORDS_FOUND_IN_TREND_FILE);
        row("only fillers", qzDump(qzNop().repeated(3)), NO_RECORDS_FOUND_IN_TREND_FILE);
        // A sentinel has two bytes, and the dump ends after the first.
        row("half a sentinel", qzDump(start + '\xF0'), TREND_INVALID_SENTINEL_VALUE);
        row("half a record", qzDump(start + qzSample().chopped(1)), TREND_DATA_RECORD_PARSING_FAILED);
        // All 28 bytes for seven differences of four bytes are there, so it is the count of seven
        // that is refused and not a lack of data.
        row("seven samples", qzDump(start + "\x07\xFB" + QByteArray(28, 0)),
            TREND_DATA_RECORD_PARSING_FAILED);
        // Only a start record tells the time, so a sample before the first one cannot be placed.
        row("no time", qzDump(qzSample() + start), TREND_DATA_RECORD_UNKNOWN_TIMESTAMP);
        row("changed byte", qzDump(QByteArray(start).replace(8, 1, "x")),
            TREND_DATA_RECORD_CHECKSUM_MISMATCH);
        // 65521 and 2 have only 1 s in common. Each of the 201 samples would have to be repeated
        // 65,521 times, which makes about 13 million, so the parse has to give up.
        row("rates without a common period",
            qzDump(startAt(NOON, 65521) + qzSample().repeated(200) + startAt("2024-09-05 12:00:00")),
            TREND_DATA_RECORD_UNEXPECTED_SAMPLE_RATE);
        // At one record a second, 36,525 days need more than 3.1 billion records, which the int in
        // numOfRecords cannot count.
        row("longer than a century",
            qzDump(startAt("2000-01-02 00:00:00", 1) + startAt("2100-01-02 00:00:00", 0)),
            TREND_DB_INFO_PARSING_FAILED);
    }
    void damagedDumpsSayWhy()
    {
        QFETCH(QByteArray, dump);
        const ParseOutcome outcome = parseDump(dump);
        QTEST(outcome.status.value, "status");
        QVERIFY(!outcome.trend);
    }

    void summariesAreKeptBesideTheDump()
    {
        const QTemporaryDir folder;
        const QString dumpFile = folder.filePath(QStringLiteral("trend.prn"));
        const QString summaryFile = folder.filePath(QStringLiteral("trend_info.pkl"));
        writeQZDownload(folder.path(), qzDumpOfAllRecordTypes());
        // Reads the summary anew at each call, so the steps below can change the files in between.
        const auto captureTime = [&folder] { return readTrendSummary(folder.path()).dataCaptureTimeMs(); };

        // Without a summary the time has to come from the dump itself.
        QCOMPARE(captureTime(), 18000LL); // never parsed
        const ParseOutcome outcome = parseDownload(folder.path());
        QVERIFY(outcome.trend);
        QCOMPARE(outcome.trend->dataCaptureTimeMs, 18000LL);
        QCOMPARE(outcome.trend->serialNumber, QStringLiteral("1000012345"));

        // Spoils the name of a key. The summary then has to be passed over, and the dump is read
        // again.
        writeBytesToFile(summaryFile, readBytesFromFile(summaryFile).replace("totalOnlineSampleCount", "x"));
        QCOMPARE(captureTime(), 18000LL); // damaged

        parseDownload(folder.path());
        // Parsing has just renewed the summary. With the dump spoilt, the right time can come only
        // from there.
        writeBytesToFile(dumpFile, "no longer read");
        QCOMPARE(captureTime(), 18000LL);
        QVERIFY(QFile::remove(summaryFile));
        // Now neither file can tell the time, which has to be an error and not a time of 0.
        QVERIFY_EXCEPTION_THROWN(captureTime(), ParserError);
    }

    // Sessions, events and cuts in the library lie at the times of the first parse, also behind a night in
    // which clocks changed there and not here.
    void timesStayWhenTheComputerTravels_data()
    {
        QTest::addColumn<QString>("start");
        QTest::addColumn<QString>("afterPause");
        QTest::addColumn<bool>("isOfEarlierVersion");
        QTest::newRow("one day") << "2024-03-05 12:00:00"
                                 << "2024-03-05 13:00:00" << false;
        QTest::newRow("over a clock change") << "2024-10-26 12:00:00"
                                             << "2024-10-28 12:00:00" << false;
        QTest::newRow("of an earlier version") << "2024-10-26 12:00:00"
                                               << "2024-10-28 12:00:00" << true;
    }
    void timesStayWhenTheComputerTravels()
    {
        QFETCH(QString, start);
        QFETCH(QString, afterPause);
        QFETCH(bool, isOfEarlierVersion);
        const QTemporaryDir folder;
        // Two samples, one on each side of the pause, are enough to see whether the zone's rules
        // were applied to the time between.
        writeQZDownload(folder.path(),
                        qzDump(qzHostStart({.time = start}) + qzHostStart({.time = afterPause})));
        // Parses as if the computer stood in the given zone. Berlin is set again before returning,
        // since local() below and the other tests count on it.
        const auto timesIn = [&folder](const char *zone) {
            qputenv("TZ", zone);
            QVector<qint64> found;
            const auto trend = parseDownload(folder.path()).trend;
            for (const Sample &sample : trend->channelDataMap.findParam(PR_ID)->samples)
                found.append(sample.ms);
            qputenv("TZ", "Europe/Berlin");
            return found;
        };
        // Has to come first: this parse writes the summary that the later ones take their times
        // from.
        const QVector<qint64> atHome = timesIn("Europe/Berlin");
        const auto local = [](const QString &text) {
            return QDateTime::fromString(text, QStringLiteral("yyyy-MM-dd HH:mm:ss")).toMSecsSinceEpoch();
        };
        QCOMPARE(atHome, (QVector<qint64>{local(start), local(afterPause)}));
        if (isOfEarlierVersion) {
            const QString summary = folder.filePath(QStringLiteral("trend_info.pkl"));
            // Without the key the zone of the first parse is unknown. Abroad, only the first
            // sample can then be held to its old time, so the second is not compared.
            writeBytesToFile(summary, readBytesFromFile(summary).replace("timeZone", "otherKey"));
            QCOMPARE(timesIn("America/New_York").front(), atHome.front());
            QCOMPARE(timesIn("Europe/Berlin"), atHome); // which is known from now on
        }
        QCOMPARE(timesIn("America/New_York"), atHome);
        QCOMPARE(timesIn("Africa/Johannesburg"), atHome);

        // The zone gets new rules: those of another one.
        const QString summary = folder.filePath(QStringLiteral("trend_info.pkl"));
        // London is an hour behind Berlin, so times worked out anew from this name would differ
        // from those of the first parse. The old ones have to win.
        writeBytesToFile(summary, readBytesFromFile(summary).replace("Europe/Berlin", "Europe/London"));
        QCOMPARE(timesIn("Europe/Berlin"), atHome);
        // Once more, because the parse before may have written the summary anew.
        QCOMPARE(timesIn("Europe/Berlin"), atHome);
    }

    void trendsOpenWithoutASummary()
    {
        const QTemporaryDir folder;
        writeQZDownload(folder.path(), qzDumpOfAllRecordTypes());
        const QString summary = folder.filePath(QStringLiteral("trend_info.pkl"));
        // The link leads into a folder that does not exist, so writing fails even for a user whom
        // file permissions would not stop.
        QVERIFY(QFile::link(folder.filePath(QStringLiteral("none/none")), summary)); // nobody can write it
        QCOMPARE(parseDownload(folder.path()).status, ParseStatusEnum::COMPLETE);
        QCOMPARE(readTrendSummary(folder.path()).dataCaptureTimeMs(), 18000LL);

        // It may tell another time zone.
        QVERIFY(QFile::remove(summary) && QDir().mkdir(summary));
        // A summary that is there but cannot be read stops the parse, because the times might
        // otherwise come out in the wrong zone without notice.
        QCOMPARE(parseDownload(folder.path()).status, TREND_DATA_RECORD_PARSING_FAILED);
    }
};

// Stands in place of a QTEST macro, because the time zone has to be set before the application
// object exists.
int main(int argc, char **argv)
{
    qputenv("TZ", "Europe/Berlin"); // the device's clock is read as local time
    QCoreApplication app(argc, argv);
    QZParserTest test;
    return QTest::qExec(&test, argc, argv);
}

#include "QZParserTest.moc"
