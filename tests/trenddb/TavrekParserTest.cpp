#include "foundation/FileHelper.h"
#include "foundation/NumberText.h"
#include "support/TavrekFolder.h"
#include "support/TestFiles.h"
#include "trend/catalogue/InfoTypes.h"
#include "trend/catalogue/Parameters.h"
#include "trenddb/ParseDownload.h"

#include <QtTest>
#include <numeric>

using namespace TrendDBConstants;
using namespace TandelConstants;

Q_DECLARE_METATYPE(std::vector<TavrekSession>)
Q_DECLARE_METATYPE(TrendDBDataTypeEnum)

namespace {

constexpr qint64 DOWNLOAD_MS = 1600003600500;

DownloadInfo downloadedAt(qint64 timeMs)
{
    DownloadInfo info;
    info.downloadTimeMs = timeMs;
    return info;
}

std::vector<double> numbers(int count, double first = 1)
{
    std::vector<double> result(count);
    std::iota(result.begin(), result.end(), first);
    return result;
}

TavrekChannel tandel(std::vector<double> spo2)
{
    return {.key = TAVREK_KEY_CORVIN_4_TANDEL, .params = {{INFOTYPE_PARAM_SPO2, std::move(spo2)}}};
}

// Seconds before the download and values: "-4:97 -2:98 0:99", with a bar where the line is broken.
QString series(const ParsedTrend &trend, int paramId)
{
    const Parameter *param = trend.channelDataMap.findParam(paramId);
    if (!param)
        return QStringLiteral("none");
    QStringList texts;
    for (const Sample &sample : param->samples)
        texts += QStringLiteral("%1:%2").arg((sample.ms - trend.downloadDateMs) / 1000).arg(sample.value);
    for (const int gap : param->gaps)
        texts[gap].prepend(QStringLiteral("| "));
    return texts.join(QLatin1Char(' '));
}

} // namespace

class TavrekParserTest : public QObject {
    Q_OBJECT

private slots:
    void theLastSampleIsThatOfTheDownload_data()
    {
        QTest::addColumn<bool>("hasEmptyDock");
        QTest::newRow("hub alone") << false;
        QTest::newRow("nothing from the docked device") << true;
    }
    void theLastSampleIsThatOfTheDownload()
    {
        QFETCH(bool, hasEmptyDock);
        const QTemporaryDir folder;
        writeTavrekDownload(folder.path(),
                            {.sessions = {{30}}, .channels = {tandel(numbers(30))}, .writeIndex = 10},
                            downloadedAt(DOWNLOAD_MS));
        const QString ring = folder.filePath(QStringLiteral("Trend/10101000/80200100.dat"));
        QCOMPARE(readBytesFromFile(ring).mid(172780 * 2, 4), QByteArray("\1\0\2\0", 4));
        if (hasEmptyDock)
            QVERIFY(QDir(folder.path()).mkdir(QStringLiteral("TrendRemote")));

        const auto [status, trend] = parseDownload(folder.path());
        QVERIFY2(status == ParseStatusEnum::COMPLETE, qPrintable(statusText(status)));
        const std::vector<Sample> &samples = trend->channelDataMap.findParam(SPO2_ID)->samples;
        QCOMPARE(samples.size(), size_t(30));
        QCOMPARE(samples.front().ms, 1600003542000);
        QCOMPARE(samples.front().value, 1.0);
        QCOMPARE(samples.back().ms, 1600003600000);
        QCOMPARE(samples.back().value, 30.0);
        QCOMPARE(trend->startDateMs, 1600003542000);
        QCOMPARE(trend->downloadDateMs, 1600003600000);
        QCOMPARE(trend->dataCaptureTimeMs, 60'000);
        QCOMPARE(trend->sessions.front().startTimeMs, 1600003542000);
        QCOMPARE(trend->sessions.front().numOfRecords, 30);
    }

    void pausesTakeNoSlots_data()
    {
        QTest::addColumn<std::vector<TavrekSession>>("sessions");
        QTest::addColumn<QString>("series");
        QTest::addColumn<QString>("sessionStarts"); // in seconds before the download
        using Sessions = std::vector<TavrekSession>;
        QTest::newRow("pause") << Sessions{{2, 3}, {3}} << "-14:1 -12:2 | -4:3 -2:4 0:5"
                               << "-14 -4";
        QTest::newRow("pause after the last session")
            << Sessions{{2, 1}, {3, 2}} << "-14:1 -12:2 | -8:3 -6:4 -4:5"
            << "-14 -8";
        QTest::newRow("pause at the start") << Sessions{{0, 100}, {5}} << "-8:1 -6:2 -4:3 -2:4 0:5"
                                            << "-8";
        QTest::newRow("pause of a century")
            << Sessions{{2, 2'000'000'000}, {3}} << "-4000000008:1 -4000000006:2 | -4:3 -2:4 0:5"
            << "-4000000008 -4";
        QTest::newRow("more samples than the rings hold")
            << Sessions{{1'000'000'000}, {2}} << "-8:1 -6:2 -4:3 -2:4 0:5"
            << "-2000000002 -2";
        QTest::newRow("no pause") << Sessions{{2}, {3}} << "-8:1 -6:2 -4:3 -2:4 0:5"
                                  << "-8 -4";
        TavrekSession lost{0};
        lost.isLost = true;
        QTest::newRow("lost session") << Sessions{{2, 3}, lost, {3}} << "-14:1 -12:2 | -4:3 -2:4 0:5"
                                      << "-4";
        QTest::newRow("all sessions lost") << Sessions{{2, 3}, lost} << ""
                                           << "";
    }
    void pausesTakeNoSlots()
    {
        QFETCH(std::vector<TavrekSession>, sessions);
        const QTemporaryDir folder;
        writeTavrekDownload(folder.path(), {.sessions = sessions, .channels = {tandel(numbers(5))}},
                            downloadedAt(DOWNLOAD_MS));
        const auto trend = parseDownload(folder.path()).trend;
        QVERIFY(trend);
        QTEST(series(*trend, SPO2_ID), "series");
        QStringList starts;
        for (const DeviceSession &session : trend->sessions)
            starts += QString::number((session.startTimeMs - trend->downloadDateMs) / 1000);
        QTEST(starts.join(QLatin1Char(' ')), "sessionStarts");
        if (!sessions.front().on) // a pause before the first sample is no part of the trend
            QCOMPARE(trend->startDateMs, trend->sessions.front().startTimeMs);
    }

    void storedNumbersBecomeValues_data()
    {
        QTest::addColumn<TrendDBDataTypeEnum>("type");
        QTest::addColumn<double>("invalid");
        QTest::addColumn<double>("stored"); // between two valid samples
        QTest::addColumn<QString>("series");
        using enum TrendDBDataTypeEnum;
        QTest::newRow("whole number") << UINT16 << 0.0 << 98.0 << "-4:7 -2:98 0:7";
        QTest::newRow("real number") << FLOAT << 0.0 << 36.5 << "-4:7 -2:36.5 0:7";
        QTest::newRow("invalid real number") << FLOAT << -1.5 << -1.5 << "-4:7 | 0:7";
        QTest::newRow("tenths") << FIXED16_10 << 0.0 << 365.0 << "-4:0.7 -2:36.5 0:0.7";
        QTest::newRow("thousandths") << UFIXED32_1000 << 0.0 << 70123.0 << "-4:0.007 -2:70.123 0:0.007";
        QTest::newRow("the invalid value is not scaled") << UINT16 << 98.0 << 98.0 << "-4:7 | 0:7";
        QTest::newRow("invalid in tenths") << FIXED16_10 << -32768.0 << -32768.0 << "-4:0.7 | 0:0.7";
        QTest::newRow("below the parameter's range") << INT16 << -32768.0 << -1.0 << "-4:7 | 0:7";
        QTest::newRow("above it") << UINT32 << 0.0 << 4294967295.0 << "-4:7 | 0:7";
        QTest::newRow("truth value") << BOOL << 0.0 << 0.0 << "-4:7 | 0:7";
        QTest::newRow("characters are always valid") << CHAR << 65.0 << 65.0 << "-4:7 -2:65 0:7";
    }
    void storedNumbersBecomeValues()
    {
        QFETCH(TrendDBDataTypeEnum, type);
        QFETCH(double, invalid);
        QFETCH(double, stored);
        const QTemporaryDir folder;
        const TavrekChannel channel{.key = TAVREK_KEY_CORVIN_4_TANDEL,
                                    .params = {{INFOTYPE_PARAM_SPO2, {7, stored, 7}, type, invalid}}};
        writeTavrekDownload(folder.path(), {.sessions = {{3}}, .channels = {channel}},
                            downloadedAt(DOWNLOAD_MS));
        QTEST(series(*parseDownload(folder.path()).trend, SPO2_ID), "series");
    }

    void aParameterIsListedOnce()
    {
        const QTemporaryDir folder;
        writeTavrekDownload(folder.path(), {.sessions = {{3}}, .channels = {tandel({97, 98, 99})}},
                            downloadedAt(DOWNLOAD_MS));
        const QString list = folder.filePath(QStringLiteral("Trend/10101000/Parameters.dat"));
        const QByteArray parameter = readBytesFromFile(list);
        QByteArray again = parameter;
        again[8] = static_cast<char>(TrendDBDataTypeEnum::UINT8);
        writeBytesToFile(list, parameter + again.repeated(100));
        QCOMPARE(series(*parseDownload(folder.path()).trend, SPO2_ID), QStringLiteral("-4:97 -2:98 0:99"));
    }

    void sessionsCarryTheLabelsOfTheirDevice()
    {
        const QTemporaryDir folder;
        const auto device = [](const char *serialNumber, const char *patient) {
            TavrekSession session{3};
            session.patientLabel = QString::fromLatin1(patient);
            session.sessionLabel = QStringLiteral("Night");
            session.mode = TrendMode::CONTINUOUS_AND_SESSION_RECORDS;
            return TavrekDirectory{.sessions = {session}, .serialNumber = QString::fromLatin1(serialNumber)};
        };
        writeTavrekDirectory(folder.filePath(QStringLiteral("TrendRemote")), device("2000", "Docked"));
        writeTavrekDownload(folder.path(), device("1000", "Hub"), downloadedAt(DOWNLOAD_MS));
        DownloadInfo info = downloadedAt(DOWNLOAD_MS);
        info.attachedCorvin4SerialNumber = QStringLiteral("2000");
        writeDownloadInfo(folder.path(), info);

        const auto trend = parseDownload(folder.path()).trend;
        QVERIFY(trend);
        const DeviceSession &docked = trend->sessions.at(0);
        QCOMPARE(docked.patientLabel, QStringLiteral("Docked"));
        QCOMPARE(docked.sessionLabel, QStringLiteral("Night"));
        QCOMPARE(docked.trendMode, TrendMode::CONTINUOUS_AND_SESSION_RECORDS);
        // Without its serial number a device's labels cannot be read.
        QCOMPARE(trend->sessions.at(1).patientLabel, QString());
    }

    void earlierVersionsHaveShortSessions()
    {
        const QTemporaryDir folder;
        writeTavrekDownload(folder.path(),
                            {.sessions = {{1, 2}, {2}, {0}},
                             .channels = {tandel({97, 98, 99})},
                             .version = TREND_VERSION_1006},
                            downloadedAt(DOWNLOAD_MS));
        const auto trend = parseDownload(folder.path()).trend;
        QVERIFY(trend);
        QCOMPARE(series(*trend, SPO2_ID), QStringLiteral("-8:97 | -2:98 0:99"));
        QCOMPARE(trend->summary.trendVersion, 0x1006);
    }

    void sensorsAreToldApartByTheirChannel()
    {
        const QTemporaryDir folder;
        const auto sensor = [](quint32 key, double rso2) {
            return TavrekChannel{.key = key, .params = {{INFOTYPE_RSO2, {rso2, rso2}}}};
        };
        writeTavrekDownload(
            folder.path(),
            {.sessions = {{2}},
             .channels = {sensor(TAVREK_KEY_ARBEL_REGOX_A1, 61), sensor(TAVREK_KEY_ARBEL_REGOX_B1, 63)}},
            downloadedAt(DOWNLOAD_MS));
        const auto trend = parseDownload(folder.path()).trend;
        QVERIFY(trend);
        QCOMPARE(series(*trend, 520), QStringLiteral("-2:61 0:61"));
        QCOMPARE(series(*trend, 722), QStringLiteral("-2:63 0:63"));
    }

    void temperaturesAreInOneUnit()
    {
        const QTemporaryDir folder;
        using enum TrendDBDataTypeEnum;
        const TavrekChannel channel{
            .key = TAVREK_KEY_ZM_TEMPERATURE,
            .params = {{INFOTYPE_PARAM_TEMPERATURE_CEL, {370, 0, 0}, UFIXED16_10},
                       {INFOTYPE_PARAM_TEMPERATURE_FAH, {0, 986, 1004}, UFIXED16_10}}};
        writeTavrekDownload(folder.path(), {.sessions = {{3}}, .channels = {channel}},
                            downloadedAt(DOWNLOAD_MS));
        const auto trend = parseDownload(folder.path()).trend;
        QVERIFY(trend);
        QCOMPARE(series(*trend, TemperatureConstants::TEMP_ID), QStringLiteral("-4:37 -2:37 0:38"));
        QCOMPARE(trend->channelDataMap.findParam(TemperatureConstants::TEMP_ID)->label(),
                 QStringLiteral("Temp °C"));
    }

    void everyConnectivityDeviceHasItsChannel()
    {
        const QTemporaryDir folder;
        constexpr quint32 ALARM = 0x84000200;
        const auto device = [](quint32 key, const std::vector<double> &values) {
            return TavrekChannel{.key = key,
                                 .params = {{0x84000100, values, TrendDBDataTypeEnum::FLOAT}},
                                 .events = {{.infoType = ALARM, .counterSec = 2}}};
        };
        // Listed against the order of their keys, and one of them on the docked device.
        writeTavrekDirectory(folder.filePath(QStringLiteral("TrendRemote")),
                             {.sessions = {{1}}, .channels = {device(0x10909020, {20})}});
        writeTavrekDownload(
            folder.path(),
            {.sessions = {{3}},
             .channels = {device(0x10909030, {qInf(), -qInf(), 3000}), device(0x10909010, {10})}},
            downloadedAt(DOWNLOAD_MS));
        const QByteArray columns =
            "#InfoType,Key,Manufacturer,ModelNumber,ChannelLabel,MetricLabel,UnitLabel,"
            "DisplayPrecision,Color\r\n";
        writeBytesToFile(folder.filePath(QStringLiteral("TrendRemote/ZRAParameters.csv")),
                         columns + "84000100,10909020,Maker,M1,Pump,Flow,mL/h,1,#00FF00\r\n");
        writeBytesToFile(folder.filePath(QStringLiteral("Trend/ZRAParameters.csv")),
                         columns + "84000100,0x10909030,\"Maker, \"\"Inc\"\"\",M2,Scale,Weight,kg,2,255\r\n" +
                             "84000100,10909010,Maker,M3,Pump,Volume,mL,0,0xFF0000\r\n");

        const auto trend = parseDownload(folder.path()).trend;
        QVERIFY(trend);
        QCOMPARE(series(*trend, 50000), QStringLiteral("0:10"));
        QCOMPARE(series(*trend, 50001), QStringLiteral("0:20"));
        QCOMPARE(series(*trend, 50002), QStringLiteral("0:3000")); // any number may be right
        QCOMPARE(trend->channelDataMap.channels.find(52)->ownEvents.size(), size_t(1));
        QCOMPARE(trend->channelDataMap.findParam(50000)->color, 0xFF0000u);
        QCOMPARE(trend->channelDataMap.findParam(50001)->label(), QStringLiteral("Flow mL/h"));
        QCOMPARE(trend->channelDataMap.findParam(50001)->color, 0x00FF00u);
        QCOMPARE(trend->channelDataMap.findParam(50002)->decimals, 2);
        QCOMPARE(trend->channelDataMap.channels.find(52)->manufacturer, QStringLiteral("Maker, \"Inc\""));
    }

    void twoDevicesMakeOneTrend()
    {
        const QTemporaryDir folder;
        TavrekChannel docked = tandel({11, 12, 13, 14, 15, 16});
        docked.events = {{.infoType = INFOTYPE_EVENT_QUALIFIED_ALARM_SPO2_LO, .counterSec = 6}};
        writeTavrekDirectory(folder.filePath(QStringLiteral("TrendRemote")),
                             {.sessions = {{6}},
                              .channels = {docked},
                              .lastCaptureSec = 1000, // every device has a clock of its own
                              .names = {{0xA0B2, "OLD"}, {0xC3, "DOCKED"}}});
        writeTavrekDownload(folder.path(),
                            {.sessions = {{2, 1}, {2}},
                             .channels = {tandel({21, 22, 23, 24}),
                                          {.key = TAVREK_KEY_CORVIN_4_TANDEL_OPTICAL,
                                           .params = {{INFOTYPE_PARAM_PR, {60, 61, 62, 63}}}}},
                             .names = {{0xA0B2, "INFOTYPE_EVENT_NEW"}}},
                            downloadedAt(DOWNLOAD_MS));

        const auto trend = parseDownload(folder.path()).trend;
        QVERIFY(trend);
        QCOMPARE(series(*trend, SPO2_ID), QStringLiteral("-10:11 -8:21 -6:22 -4:14 -2:23 0:24"));
        QCOMPARE(series(*trend, PR_ID), QStringLiteral("-8:60 -6:61 | -2:62 0:63"));
        QCOMPARE(trend->startDateMs, trend->downloadDateMs - 10'000);
        QCOMPARE(trend->dataCaptureTimeMs, 8000);
        QCOMPARE(trend->sessions.size(), size_t(3));
        QCOMPARE(trend->infoTypeNames.at(0xA0B2), QStringLiteral("NEW"));
        QCOMPARE(trend->infoTypeNames.at(0xC3), QStringLiteral("DOCKED"));
        QCOMPARE(trend->deviceChannels.size(), size_t(2));
        QCOMPARE(trend->deviceChannels.at(TAVREK_KEY_CORVIN_4_TANDEL).eventRecordIndex, 1u);
    }

    // Brown's recording has a pause, in which the docked device was with Adams.
    void othersAreNoPartOfARecording()
    {
        const QTemporaryDir folder;
        DownloadInfo info = downloadedAt(DOWNLOAD_MS);
        info.serialNumber = QStringLiteral("1000");
        info.attachedCorvin4SerialNumber = QStringLiteral("2000");
        const QString brown = QStringLiteral("Brown");
        writeTavrekDirectory(folder.filePath(QStringLiteral("TrendRemote")),
                             {.sessions = {{2, 0, brown}, {2, 0, QStringLiteral("Adams")}, {2, 0, brown}},
                              .channels = {tandel(numbers(6, 11))},
                              .writeIndex = 3, // Adams is where the ring begins anew
                              .serialNumber = *info.attachedCorvin4SerialNumber});
        writeTavrekDownload(folder.path(),
                            {.sessions = {{2, 2, brown}, {2, 0, brown}}, .serialNumber = info.serialNumber},
                            info);

        const auto all = parseDownload(folder.path()).trend;
        QVERIFY(all);
        QCOMPARE(series(*all, SPO2_ID), QStringLiteral("-10:11 -8:12 -6:13 -4:14 -2:15 0:16"));
        const qint64 endMs = all->downloadDateMs;
        const auto trend =
            parseDownload(folder.path(),
                          {.recording = {{endMs - 10'000, endMs - 8000}, {endMs - 2000, endMs}}})
                .trend;
        QVERIFY(trend);
        QCOMPARE(series(*trend, SPO2_ID), QStringLiteral("-10:11 -8:12 | -2:15 0:16"));
        QCOMPARE(trend->sessions.size(), all->sessions.size());

        // Whose recording it is, only the hub can tell.
        const ParseOptions ofHub{.recording = {{endMs - 10'000, endMs}}};
        QVERIFY(parseDownload(folder.path(), ofHub).trend);
        writeBytesToFile(folder.filePath(QStringLiteral("Trend/Sessions.dat")), {});
        QVERIFY(!parseDownload(folder.path(), ofHub).trend);
        const ParseOptions ofMonitor{.recording = {{endMs - 6000, endMs - 4000}}};
        QVERIFY(parseDownload(folder.path(), ofMonitor).trend);
    }

    void whatCanBeReadOfADeviceStays_data()
    {
        QTest::addColumn<QString>("broken");
        QTest::addColumn<QString>("pulseRate");
        QTest::newRow("docked device") << "TrendRemote"
                                       << "-2:70 0:70";
        QTest::newRow("hub") << "Trend"
                             << "-2:60 0:60";
    }
    void whatCanBeReadOfADeviceStays()
    {
        QFETCH(QString, broken);
        const QTemporaryDir folder;
        const auto device = [](std::vector<double> spo2, double pulseRate) {
            TavrekChannel channel = tandel(std::move(spo2));
            channel.params.push_back({INFOTYPE_PARAM_PR, {pulseRate, pulseRate}});
            return TavrekDirectory{.sessions = {{2}}, .channels = {channel}};
        };
        writeTavrekDirectory(folder.filePath(QStringLiteral("TrendRemote")), device({11, 12}, 60));
        writeTavrekDownload(folder.path(), device({21, 22}, 70), downloadedAt(DOWNLOAD_MS));
        // Its saturation is read well, its pulse rate is not.
        QVERIFY(QFile::resize(folder.filePath(broken + QStringLiteral("/10101000/80200200.dat")), 3));

        const auto trend = parseDownload(folder.path()).trend;
        QVERIFY(trend);
        QCOMPARE(series(*trend, SPO2_ID), QStringLiteral("-2:21 0:22"));
        QTEST(series(*trend, PR_ID), "pulseRate");
        QCOMPARE(trend->sessions.size(), size_t(2));
    }

    void theRespirationRateHasOneRing()
    {
        const QTemporaryDir folder;
        const TavrekChannel channel{
            .key = TAVREK_KEY_CORVIN_4_TANDEL,
            .params = {{INFOTYPE_PARAM_RR, {12, 13}}, {INFOTYPE_PARAM_WENDO, {20, 21}}}};
        writeTavrekDownload(folder.path(), {.sessions = {{2}}, .channels = {channel}},
                            downloadedAt(DOWNLOAD_MS));
        QCOMPARE(series(*parseDownload(folder.path()).trend, RR_ID), QStringLiteral("-2:12 0:13"));
    }

    void measurementsOfOneSecondAllCount()
    {
        const QTemporaryDir folder;
        const auto measured = [](qint32 tenths) {
            return TavrekEvent{.infoType = INFOTYPE_EVENT_TEMPERATURE_MEASUREMENT_READY_CEL,
                               .counterSec = 4,
                               .payload = tenths};
        };
        const TavrekChannel channel{.key = TAVREK_KEY_ARBEL_TEMPERATURE,
                                    .events = {measured(365), measured(391)}};
        writeTavrekDownload(folder.path(), {.sessions = {{3}}, .channels = {channel}},
                            downloadedAt(DOWNLOAD_MS));
        QCOMPARE(series(*parseDownload(folder.path()).trend, TemperatureConstants::TEMP_ID),
                 QStringLiteral("-2:36.5 -2:39.1"));
    }

    void aFullEventRingIsRead()
    {
        const QTemporaryDir folder;
        TavrekChannel channel = tandel({97});
        channel.events.assign(MAX_EVENT_RECORD_INDEX,
                              {.infoType = INFOTYPE_EVENT_QUALIFIED_ALARM_SPO2_LO, .counterSec = 2});
        channel.eventRecordIndex = MAX_EVENT_RECORD_INDEX + 1;
        writeTavrekDownload(folder.path(), {.sessions = {{1}}, .channels = {channel}},
                            downloadedAt(DOWNLOAD_MS));
        const auto trend = parseDownload(folder.path()).trend;
        QVERIFY(trend);
        QCOMPARE(trend->channelDataMap.findParam(SPO2_ID)->events.size(), size_t(60'000));
    }

    void failures_data()
    {
        QTest::addColumn<QString>("file");
        QTest::addColumn<QByteArray>("content"); // null: the file is missing
        QTest::addColumn<int>("status");
        const QByteArray missing;
        const auto newRow = [](const char *name, const char *file, const QByteArray &content, int status) {
            QTest::newRow(name) << QString::fromLatin1(file) << content << status;
        };
        newRow("no download information", "TrendDatabase.info", missing, 202);
        newRow("empty download information", "TrendDatabase.info", "", 204);
        newRow("seven bytes are no time", "TrendDatabase.info", "1234567", 202);
        newRow("damaged download information", "TrendDatabase.info", "\xD9\xD9\xF7\xBF", 203);
        newRow("no header", "Trend/InfoTrend.dat", missing, 207);
        newRow("short header", "Trend/InfoTrend.dat", QByteArray("\x10\x10", 2), 201);
        newRow("unknown version", "Trend/InfoTrend.dat", QByteArray("\x11\x10", 2), 208);
        newRow("no names", "Trend/InfoTypeMap.dat", missing, 217);
        newRow("empty names", "Trend/InfoTypeMap.dat", "", 217);
        newRow("name of two words", "Trend/InfoTypeMap.dat", "A0B2 TWO WORDS\n", 201);
        newRow("no sessions", "Trend/Sessions.dat", missing, 210);
        newRow("empty sessions", "Trend/Sessions.dat", "", 201);
        newRow("too few samples in sessions", "Trend/Sessions.dat", QByteArray("\2").leftJustified(170, '\0'),
               211);
        newRow("negative count", "Trend/Sessions.dat",
               QByteArray("\4\0\0\0\xFF\xFF\xFF\xFF", 8).leftJustified(170, '\0'), 211);
        newRow("no channels", "Trend/Channels.dat", missing, 209);
        newRow("no parameters", "Trend/10101000/Parameters.dat", missing, 213);
        newRow("unknown value type", "Trend/10101000/Parameters.dat", QByteArray(12, '\x17'), 201);
        newRow("no samples", "Trend/10101000/80200100.dat", missing, 214);
        newRow("too few samples", "Trend/10101000/80200100.dat", "\1", 201);
    }
    void failures()
    {
        QFETCH(QString, file);
        QFETCH(QByteArray, content);
        const QTemporaryDir folder;
        writeTavrekDownload(folder.path(), {.sessions = {{3}}, .channels = {tandel({97, 98, 99})}},
                            downloadedAt(DOWNLOAD_MS));
        QVERIFY(QFile::remove(folder.filePath(file)));
        if (!content.isNull())
            writeBytesToFile(folder.filePath(file), content);
        const auto [status, trend] = parseDownload(folder.path());
        QTEST(status.value, "status");
        QVERIFY(!trend);
    }

    void theHubsFailureCounts()
    {
        const QTemporaryDir folder;
        writeDownloadInfo(folder.path(), downloadedAt(DOWNLOAD_MS));
        QCOMPARE(parseDownload(folder.path()).status, ParseStatusEnum::NO_VALID_TREND_DIRECTORIES_FOUND);
        const TavrekDirectory device{.sessions = {{3}}, .channels = {tandel({97, 98, 99})}};
        for (const char *name : TREND_FILE_NAMES)
            writeTavrekDirectory(folder.filePath(QLatin1String(name)), device);
        QVERIFY(QFile::remove(folder.filePath(QStringLiteral("Trend/Channels.dat"))));
        QVERIFY(QFile::remove(folder.filePath(QStringLiteral("TrendRemote/10101000/80200100.dat"))));
        QCOMPARE(parseDownload(folder.path()).status, ParseStatusEnum::CHANNELS_FILE_MISSING);
    }

    void theSummaryNeedsNoSamples()
    {
        const QTemporaryDir folder;
        const auto statusOf = [&folder] {
            try {
                readTrendSummary(folder.path());
            } catch (const ParserError &error) {
                return error.status;
            }
            return ParseStatusEnum::COMPLETE;
        };
        QCOMPARE(statusOf(), ParseStatusEnum::NO_VALID_TREND_DIRECTORIES_FOUND);
        writeTavrekDirectory(folder.filePath(QStringLiteral("TrendRemote")), {.sessions = {{20, 5}}});
        QCOMPARE(readTrendSummary(folder.path()).dataCaptureTimeMs(), 40'000);
        writeTavrekDirectory(folder.filePath(QStringLiteral("Trend")), {.sessions = {{30}}});
        QCOMPARE(readTrendSummary(folder.path()).dataCaptureTimeMs(), 60'000);
        QVERIFY(QFile::resize(folder.filePath(QStringLiteral("Trend/InfoTrend.dat")), 30));
        QCOMPARE(statusOf(), ParseStatusEnum::TREND_DB_DIRECTORY_PARSING_FAILED);
        writeTavrekDirectory(folder.filePath(QStringLiteral("Trend")),
                             {.sessions = {{30}}, .version = 0x1011});
        QCOMPARE(statusOf(), ParseStatusEnum::TREND_DB_VERSION_NOT_SUPPORTED);
    }

    void theOlderDownloadInformationIsABareTime()
    {
        const QTemporaryDir folder;
        writeTavrekDownload(folder.path(), {.sessions = {{2}}, .channels = {tandel({97, 98})}}, {});
        writeBytesToFile(folder.filePath(QStringLiteral("TrendDatabase.info")),
                         QByteArray::fromHex("4278bcfe56800000"));
        const auto trend = parseDownload(folder.path()).trend;
        QVERIFY(trend);
        QCOMPARE(trend->downloadDateMs, 1700000000000);
        QCOMPARE(series(*trend, SPO2_ID), QStringLiteral("-2:97 0:98"));
    }
};

QTEST_GUILESS_MAIN(TavrekParserTest)
#include "TavrekParserTest.moc"
