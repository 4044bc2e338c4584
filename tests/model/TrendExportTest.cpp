/*
 * Checks the export of a loaded trend to CSV and XLSX by writing real files and reading them back.
 * Before each test, init sets up a window of six rows with one parameter. The test then alters the
 * trend, the window, the user's events or the path, and exports through exportTrend, mostly by way
 * of csv or column, which give back the text of the file or the cells below one header. The tests
 * cover which row a sample or event falls into, how cells are written, and what is left on disk
 * after a failure or a cancelled export.
 */
#include "model/export/TrendExport.h"
#include "foundation/BackgroundJob.h"
#include "foundation/FileHelper.h"
#include "trend/PositionSensor.h"
#include "trend/catalogue/Channels.h"
#include "trend/catalogue/InfoTypes.h"
#include "trend/catalogue/Parameters.h"

#include <QtTest>
#include <zip.h>

#ifdef Q_OS_UNIX
#include <clocale>
#include <csignal>
#include <sys/resource.h>
#endif

using namespace ChannelConstants;
using enum EventStateEnum;

// QTest keeps the values of its data tables in QVariant, so a type used with addColumn and QFETCH
// has to be declared as a metatype.
Q_DECLARE_METATYPE(ExportType)
Q_DECLARE_METATYPE(std::vector<Sample>)
Q_DECLARE_METATYPE(std::vector<DeviceEvent>)

namespace {

constexpr qint64 START = 1'600'000'000'000; // 12:26:40 in UTC

// What a device reported. Times count from the start of the window.
DeviceEvent reported(const char *label, qint64 fromMs, qint64 toMs, EventStateEnum state = ACTIVE)
{
    // Events that are not viewable on screen are left out of the export, so the flag is set here
    // and a test that wants a hidden event clears it.
    return {.timeMs = START + fromMs,
            .endDateMs = START + toMs,
            .kind = {.label = QString::fromUtf8(label), .isViewableOnScreen = true},
            .stateEnum = state};
}

PlacedEvent manualEvent(const char *text, qint64 ms)
{
    return {.timeMs = START + ms, .eventData = QString::fromUtf8(text)};
}

// Unpacks one member of a zip archive. If the archive or the member cannot be opened the result is
// empty, so a caller's search in it fails instead of crashing. Reading stops after 1,000,000
// bytes, and a longer member comes back cut off.
QByteArray memberOf(const QString &archive, const char *name)
{
    zip_t *zip = zip_open(QFile::encodeName(archive).constData(), ZIP_RDONLY, nullptr);
    zip_file_t *member = zip ? zip_fopen(zip, name, 0) : nullptr;
    QByteArray content(1'000'000, '\0');
    content.truncate(member ? static_cast<int>(zip_fread(member, content.data(), content.size())) : 0);
    if (member)
        zip_fclose(member);
    // Closes the archive without writing to it. It accepts null, so a failed zip_open needs no
    // branch of its own.
    zip_discard(zip);
    return content;
}

} // namespace

class TrendExportTest : public QObject {
    Q_OBJECT

private slots:
    // Six rows of a trend with one parameter.
    void init()
    {
        // Set again before each test because localTimeIsThatOfEachRow changes the zone for the
        // whole process, and the expected dates and times elsewhere are in UTC.
        qputenv("TZ", "UTC");
        m_trend = {};
        // Both ends count: rows stand at 0, 2, 4, 6, 8 and 10 seconds, which makes six.
        m_window = {.range = {START, START + 10'000}};
        m_userAddedEvents.clear();
        // Replacing the pointer deletes the folder of the previous test with its files, so checks
        // for an empty folder see just what their own test wrote.
        m_folder = std::make_unique<QTemporaryDir>();
        m_path = m_folder->filePath(QStringLiteral("trend"));
        addSamples(TandelConstants::SPO2_ID, {{0, 97}, {2000, 96.5}});
    }

    // As on their tabs.
    void devicesHaveTheirOwnNames()
    {
        std::vector<ZraParameter> devices;
        for (const char *name : {"Infusion pump", "Urine meter", "Infusion pump"}) {
            devices.push_back({static_cast<quint32>(devices.size()),
                               0,
                               {},
                               {},
                               QLatin1String(name),
                               QStringLiteral("Flow"),
                               QStringLiteral("mL/h"),
                               0,
                               0});
        }
        // Drops the SpO2 samples from init, so that the cells after the three time columns belong
        // to these devices alone.
        m_trend = {};
        m_trend.channelDataMap.zraParameters = ZraParameterTable(devices);
        for (const int paramId : {50000, 50001, 50002})
            addSamples(paramId, {{0, 5}});
        // Two devices share a name and are numbered in their order, while the single urine meter
        // keeps its plain name. Value columns come first, then one events column for each device.
        QCOMPARE(csv().split('\n').front().split(',').mid(3, 6).join(", "),
                 QByteArray("Flow mL/h (Infusion pump 1) Value, Flow mL/h (Urine meter) Value, "
                            "Flow mL/h (Infusion pump 2) Value, Infusion pump 1 Events, Urine meter Events, "
                            "Infusion pump 2 Events"));
    }

    void csvHasARowForEachSamplingInstant()
    {
        // Commas, quotes and line breaks put a cell in quotes, with inner quotes doubled. The text
        // =1+1 gets an apostrophe in front so that a spreadsheet does not calculate it, but -2.5
        // is a plain number and stays as it is.
        m_userAddedEvents = {manualEvent("a,b", 0), manualEvent("says \"no\"\nand sleeps", 4000),
                             manualEvent("=1+1", 6000), manualEvent("-2.5", 8000)};
        QCOMPARE(csv(),
                 QByteArray(" Epoch Time, Date, Time,SpO2 % (Tandel) Value,"
                            "Tandel Events,System Events,Manual Events\r\n"
                            "1600000000000,Sep.13.2020,12:26:40,97.0,,,\"a,b\"\r\n"
                            "1600000002000,Sep.13.2020,12:26:42,96.5,,,\r\n"
                            "1600000004000,Sep.13.2020,12:26:44,-,,,\"says \"\"no\"\"\nand sleeps\"\r\n"
                            "1600000006000,Sep.13.2020,12:26:46,-,,,'=1+1\r\n"
                            "1600000008000,Sep.13.2020,12:26:48,-,,,-2.5\r\n"
                            "1600000010000,Sep.13.2020,12:26:50,-,,,\r\n"));
    }

    void samplesFindTheirRows_data()
    {
        QTest::addColumn<int>("parameter");
        QTest::addColumn<QByteArray>("header");
        QTest::addColumn<std::vector<Sample>>("samples");
        QTest::addColumn<QString>("cells");
        const auto row = [](const char *name, int parameter, const char *header,
                            const std::vector<Sample> &samples, const char *cells) {
            QTest::newRow(name) << parameter << QByteArray(header) << samples << cells;
        };
        constexpr int PULSE = TandelConstants::PR_ID;
        constexpr int TEMPERATURE = TemperatureConstants::TEMP_ID;
        // A sample goes to the nearest row: 3400 ms is 600 ms from the row at 4000 and lands
        // there, not in the row at 2000. At 9000 ms, halfway between two rows, it goes to the
        // earlier one at 8000.
        row("a little late", PULSE, "PR bpm (Tandel) Value", {{600, 60}, {3400, 61}, {9000, 62}},
            "60.0 - 61.0 - 62.0 -");
        // NaN and infinity are written like a missing sample, as a dash.
        row("no value", PULSE, "PR bpm (Tandel) Value", {{0, qQNaN()}, {2000, 61}, {4000, qInf()}},
            "- 61.0 - - - -");
        // Both 4000 and 4100 ms belong to the row at 4000, and the cell shows just the value of
        // the first. Temperature below differs: its cell joins the values with a semicolon, and
        // even a NaN keeps its place there as a dash.
        row("two in one second", EwsConstants::SCORE_ID, "Score (EWS) Value",
            {{4000, 1}, {4100, 2}, {8000, 3}}, "- - 1.0 - 3.0 -");
        // Numbers have at least one decimal in the CSV file, more where the value needs them, and
        // no exponent: 1e-5 becomes 0.00001.
        row("decimals", TandelConstants::PI_ID, "Pi (Tandel) Value", {{0, 0.1}, {2000, 1.25}, {4000, 1e-5}},
            "0.1 1.25 0.00001 - - -");
        row("measured twice", TEMPERATURE, "Temp (Temperature) Value",
            {{0, 36.5}, {1000, 36.6}, {4000, 37}, {8000, 37}, {8000, qQNaN()}},
            "36.5;36.6 - 37.0 - 37.0;- -");
        // The same angle of -12 reads Left at 2000 ms and Supine at 4000 ms, because the setting
        // with a supineWidth of 10, added in the test function, ends at 3000 ms.
        row("positions", OrvaneConstants::ARF_ID, "Position (Position) Value",
            {{0, -30}, {2000, -12}, {4000, -12}, {6000, 46}, {8000, 30}}, "Left Left Supine Right Right -");
    }
    void samplesFindTheirRows()
    {
        QFETCH(int, parameter);
        QFETCH(QByteArray, header);
        QFETCH(std::vector<Sample>, samples);
        Parameter &param = addSamples(parameter, samples);
        // Only the row with positions yields a PositionParameter. For the others the cast gives
        // null and no setting is added.
        if (auto *sensor = dynamic_cast<PositionParameter *>(&param)) {
            OrvaneSetting narrow{};
            narrow.startTimeMs = START;
            narrow.endTimeMs = START + 3000;
            narrow.supineWidth = 10;
            sensor->orvaneSettingList = {narrow};
        }
        QTEST(column(header).join(QLatin1Char(' ')), "cells");
    }

    void eventsFillTheirRows_data()
    {
        QTest::addColumn<std::vector<DeviceEvent>>("events");
        QTest::addColumn<QString>("cells");
        const auto row = [](const char *name, const std::vector<DeviceEvent> &events, const char *cells) {
            QTest::newRow(name) << events << cells;
        };
        // Cells are joined by bars, so five bars alone mean six empty rows. A moment before the
        // window is not moved into the first row, not even from 500 ms away as in the next case.
        row("before the window", {reported("a", -9000, -2000), reported("b", -1500, -1500, ONE_SHOT)},
            "|||||");
        row("just before", {reported("a", -500, -500, ONE_SHOT)}, "|||||"); // perhaps another patient's
        // The row at the end time still counts: an event until 4000 ms fills the rows at 0, 2000
        // and 4000.
        row("into the window", {reported("a", -10'000, 4000)}, "a|a|a|||");
        row("across the window", {reported("a", -10'000, 20'000)}, "a|a|a|a|a|a");
        // An event that begins at 7500 ms first appears in the row at 8000, not in the one at
        // 6000.
        row("out of the window", {reported("a", 7500, 20'000)}, "||||a|a");
        row("after the window", {reported("a", 11'500, 20'000)}, "|||||");
        // The later event comes first in the list on purpose: the rows must come out right without
        // the list being sorted by time.
        row("one after the other", {reported("b", 6000, 9000), reported("a", 0, 4000)}, "a|a|a|b|b|");
        // Events in one row are joined by semicolons. At 2000 ms all three apply; b is a single
        // moment and is gone in the next row, while a lasts through 6000 and c through 8000.
        row("overlapping",
            {reported("a", 0, 6000), reported("b", 2000, 2000, ONE_SHOT), reported("c", 2000, 8000)},
            "a|a;b;c|a;c|a;c|c|");
        // A state other than a lasting one makes the event a moment, so it stands in the row at
        // 2000 although its end is 8000.
        row("a moment, whatever its end", {reported("a", 2000, 8000, UNKNOWN)}, "|a||||");
    }
    void eventsFillTheirRows()
    {
        QFETCH(std::vector<DeviceEvent>, events);
        m_trend.systemEventList = events;
        QTEST(column("System Events").join(QLatin1Char('|')), "cells");
    }

    void everyKindOfEventHasItsColumn()
    {
        const auto systemMode = [](const char *payload, qint64 fromMs, qint64 toMs) {
            DeviceEvent mode = reported("", fromMs, toMs);
            mode.kind = eventKind(EventFamily::System, EventMember::SYSTEM_MODE);
            mode.payload = QString::fromUtf8(payload);
            return mode;
        };
        Parameter &pulse = addSamples(TandelConstants::PR_ID, {{0, 60}});
        pulse.events = {reported("hidden", 0, 0), reported("PR low", 0, 0)};
        pulse.events[0].kind.isViewableOnScreen = false;
        // A parameter without samples loses its events: this text is missing from the Tandel cell
        // expected below, where the channel's own event comes before that of the pulse.
        addSamples(TandelConstants::PI_ID, {}).events = {reported("without samples", 0, 0)};
        m_trend.channelDataMap.channels.find(CHANNEL_TANDEL_ID)->ownEvents = {reported("untranslated", 0, 0)};
        // Channels that recorded events but no parameters still get an events column. The
        // subscript in the Nuvex text comes out as a plain 2.
        m_trend.eventsOfEmptyChannels[CHANNEL_ECG_ID] = {reported("Lead off", 0, 0)};
        m_trend.eventsOfEmptyChannels[CHANNEL_NUVEX_ID] = {reported("SpO₂", 0, 0)};
        // Alarm states move to the Alarm Status column and a named mode to System Mode. The
        // payload 7 is not a mode name here, so it stays among the system events as System Mode
        // (7).
        m_trend.systemEventList = {reported("On", 0, 0), reported("AudiblyAlarming", 0, 0),
                                   reported("VisuallyAlarming", 0, 0),
                                   systemMode("Sleep Study Mode", 0, 2000), systemMode("7", 0, 0)};
        // A manual event added on the device appears under System Events and Manual Events, one
        // added by the user just under the latter.
        m_trend.deviceAddedManualEventList = {manualEvent("Turned", 0)};
        m_userAddedEvents = {manualEvent("Awake", 100)};

        const QList<QByteArray> lines = csv().split('\n');
        QVERIFY(lines[0].endsWith(",Tandel Events,Nuvex Events,ECG Events,Alarm Status,System Events,"
                                  "Manual Events,System Mode\r"));
        QVERIFY(lines[1].endsWith(",60.0,untranslated;PR low,SpO2,Lead off,Audible;Visual,"
                                  "On;System Mode (7);Turned,Turned;Awake,Sleep Study Mode\r"));
        // This is the row at 4000 ms, after the mode ended at 2000. Seven columns follow the
        // value, but just six commas do.
        QVERIFY(lines[3].endsWith(",-,,,,,,\r")); // a row without a system mode ends early
    }

    void anAlarmThatWentOnWhenTheWindowBeganIsInItsRows()
    {
        addSamples(TandelConstants::PR_ID, {{0, 60}}).events = {
            reported("over", -10'000, -2000), reported("cut out", -6000, 1000),
            reported("PR low", -4000, 3000), reported("later", 11'000, 20'000)};
        // The cut covers -7000 to 1000 ms. The event from -6000 to 1000 lies wholly inside and
        // disappears. The one from -4000 to 3000 outlasts the cut and is kept, even in the row at
        // 0, which lies within it.
        m_window.cuts[CHANNEL_TANDEL_ID] = {{START - 7000, START + 1000}};
        QCOMPARE(column("Tandel Events"), (QStringList{"PR low", "PR low", "", "", "", ""}));
    }

    // A recording lasts one period longer than its last sample.
    void whatHappensBehindTheLastSampleStandsInItsRow()
    {
        // The window now ends at 11,999 ms, one millisecond short of a seventh row at 12,000, so
        // the event at 11,500 belongs to the row at 10,000.
        m_window.range.endMs += 1999;
        m_trend.systemEventList = {reported("Off", 11'500, 11'500, ONE_SHOT)};
        QCOMPARE(column("System Events").last(), "Off");
    }

    void whatWasCutOutIsNotExported()
    {
        // The cut takes the sample at 2000 ms but not its row, which stays with a dash.
        m_window.cuts[CHANNEL_TANDEL_ID] = {{START + 1000, START + 3000}};
        QCOMPARE(column("SpO2 % (Tandel) Value").mid(0, 2), (QStringList{"97.0", "-"}));
    }

    void theChangeFromTheUsersBaselineStandsInPlaceOfTheRecordedOne()
    {
        addSamples(regOxParamId(RegOxKind::RSO2, 1), {{0, 60}, {2000, 66}, {4000, 75}});
        addSamples(regOxParamId(RegOxKind::RSO2_BASELINE_DELTA, 1), {{0, 1}, {2000, 2}, {4000, 3}});
        m_window.cuts[CHANNEL_REGOX_ID] = {{START + 3000, START + 5000}};
        // With a baseline of 60, values of 60 and 66 give changes of 0 and 10 percent, in place of
        // the recorded 1 and 2. The value at 4000 ms falls into the cut, so neither column shows
        // it.
        m_window.recalculate(m_trend.channelDataMap, {{0, 0, 1, 60, {}}, {0, 0, 2, 70, {}}});
        QCOMPARE(column("rSO2 % (sensor 1) (Kx) Value").mid(0, 3), (QStringList{"60.0", "66.0", "-"}));
        QCOMPARE(column("delta base % (sensor 1) (Kx) Value").mid(0, 3), (QStringList{"0.0", "10.0", "-"}));

        // Where no rSO₂ was measured, the recorded change is that from another baseline.
        addSamples(regOxParamId(RegOxKind::RSO2, 2), {{0, qQNaN()}});
        addSamples(regOxParamId(RegOxKind::RSO2_BASELINE_DELTA, 2), {{0, 5}});
        m_window.recalculate(m_trend.channelDataMap, {{0, 0, 2, 70, {}}});
        // An empty list means that the header is missing: the column is left out altogether
        // instead of showing the recorded 5.
        QCOMPARE(column("delta base % (sensor 2) (Kx) Value"), QStringList());
    }

    // As some handhelds record.
    void slowSamplesAreNotLostBetweenTheRows()
    {
        m_trend.samplePeriodSec = 10;
        // Rows stand at 3, 13, 23 and 33 seconds. The sample at 10 goes to the nearer row at 13
        // and not back to the one at 3. The sample at 0 lies before the window and is not used, so
        // the first row has a dash.
        m_window.range = {START + 3000, START + 33'000};
        addSamples(TandelConstants::PR_ID, {{0, 60}, {10'000, 61}, {20'000, 62}, {30'000, 63}});
        m_trend.systemEventList = {reported("Low battery", 17'000, 17'000, ONE_SHOT)};
        QCOMPARE(column("PR bpm (Tandel) Value"), (QStringList{"-", "61.0", "62.0", "63.0"}));
        QCOMPARE(column("System Events"), (QStringList{"", "Low battery", "", ""}));
    }

    // No later value takes its place, one second early.
    void aMissingSecondStaysMissing()
    {
        m_trend.samplePeriodSec = 1;
        m_window.range.endMs = START + 4000;
        addSamples(TandelConstants::PR_ID, {{0, 60}, {1000, 61}, {3000, 63}, {4000, 64}});
        QCOMPARE(column("PR bpm (Tandel) Value"), (QStringList{"60.0", "61.0", "-", "63.0", "64.0"}));
    }

    void localTimeIsThatOfEachRow()
    {
        qputenv("TZ", "Europe/Berlin");
        const qint64 change = 1'603'587'600'000; // 25 October 2020, 3:00 becomes 2:00
        m_window.range = {change - 3000, change + 120'000};
        // The names of the second and third columns begin with a space in the header, and column
        // compares them exactly.
        const QStringList dates = column(" Date");
        const QStringList times = column(" Time");
        QCOMPARE(times.mid(0, 3), (QStringList{"02:59:57", "02:59:59", "02:00:01"}));
        for (int row = 0; row < times.size(); ++row) {
            // Rows are a fixed step apart in absolute time, so the local clock may jump back
            // between two of them. The expected text is worked out anew for each row, which would
            // expose an offset taken once for the whole file.
            const qint64 ms = m_window.range.startMs + row * SAMPLE_PERIOD_MS;
            QCOMPARE(dates[row] + times[row], QLocale::c().toString(QDateTime::fromMSecsSinceEpoch(ms),
                                                                    QStringLiteral("MMM.dd.yyyyHH:mm:ss")));
        }
    }

    void xlsxHoldsNumbersAndStrings()
    {
        m_userAddedEvents = {manualEvent("=1+1", 0)};
        QCOMPARE(exportTrend(ExportType::EXCEL).message, "EXCEL file exported successfully.");
        QVERIFY(memberOf(m_path, "xl/workbook.xml").contains(R"(<sheet name="trend-data")"));
        const QByteArray sheet = memberOf(m_path, "xl/worksheets/sheet1.xml");
        // The first column is 13 digits wide, plus one is 14; the fourth has a header of 21
        // characters, plus one is 22. Sheet row 1 holds the header, so the six rows of data end at
        // row 7. Unlike in CSV, an empty event cell holds a dash, and =1+1 needs no apostrophe
        // because its cell is typed as a string.
        const char *parts[] = {
            // Columns as wide as their longest text and one character, with what the format adds.
            R"(<col min="1" max="1" width="14.7109375")",
            R"(<col min="4" max="4" width="22.7109375")",
            R"(<c r="D1" s="1" t="inlineStr"><is><t>SpO2 % (Tandel) Value</t></is></c>)",
            R"(<c r="A2" s="2"><v>1600000000000</v></c>)",
            R"(<c r="C2" t="inlineStr"><is><t>12:26:40</t></is></c>)",
            R"(<c r="D2"><v>97</v></c>)",
            R"(<c r="F2" t="inlineStr"><is><t>-</t></is></c>)",
            R"(<c r="G2" t="inlineStr"><is><t>=1+1</t></is></c>)",
            R"(<c r="D4" t="inlineStr"><is><t>-</t></is></c>)",
            R"(<row r="7">)",
        };
        for (const char *part : parts)
            QVERIFY2(sheet.contains(part), part);
        QVERIFY(!sheet.contains(R"(<row r="8">)"));
        const QByteArray styles = memberOf(m_path, "xl/styles.xml");
        // The s attributes of the cells above are indexes into these styles: 1 is the bold header,
        // 2 shows the epoch time as a whole number instead of with an exponent.
        QVERIFY(styles.contains(R"(fontId="1")") && styles.contains("<font><b/>")); // style 1
        QVERIFY(styles.contains(R"(numFmtId="164" formatCode="0")"));               // style 2
    }

#ifdef Q_OS_LINUX
    // Many write 96,5, which spreadsheets read as 96. The test makes one, in case there is none here.
    void numbersAreTheSameInEveryLanguage()
    {
#ifdef NELVAR_SANITIZE
        QSKIP("The C library leaks memory when it looks for a language");
#endif
        const auto file = [this](const char *name) { return m_folder->filePath(QLatin1String(name)); };
        writeBytesToFile(
            file("definition"),
            "LC_NUMERIC\ndecimal_point \",\"\nthousands_sep \"\"\ngrouping -1\nEND LC_NUMERIC\n");
        writeBytesToFile(file("characters"), "<escape_char> /\nCHARMAP\n<U002C> /x2c COMMA\nEND CHARMAP\n");
        // Compiles the definition into a folder named language inside the temporary one, where
        // LOCPATH lets setlocale find it. The exit code is not looked at, since a locale that was
        // not made shows in the check of setlocale.
        QProcess::execute("localedef", {"--quiet", "--force", "--no-archive", "-i", file("definition"), "-f",
                                        file("characters"), file("language")});
        qputenv("LOCPATH", QFile::encodeName(m_folder->path()));
        QVERIFY(setlocale(LC_NUMERIC, "language"));
        qunsetenv("LOCPATH");
        const ExportOutcome outcome = exportTrend(ExportType::EXCEL);
        // Set back before the checks, because a failing QVERIFY leaves the function at once and
        // later tests would run with the decimal comma.
        setlocale(LC_NUMERIC, "C");
        QVERIFY2(outcome.success, qPrintable(outcome.message));
        const QByteArray sheet = memberOf(m_path, "xl/worksheets/sheet1.xml");
        QVERIFY(sheet.contains("<v>96.5</v>") && sheet.contains(R"(width="22.7109375")"));
    }
#endif

    void failuresTellTheirReason()
    {
        // A day has 43,200 rows, so 25 days make 1,080,000, above the 1,048,576 that a sheet can
        // hold.
        m_window.range.endMs += 25 * 86'400'000LL;
        QCOMPARE(exportTrend(ExportType::EXCEL).message,
                 "Exporting EXCEL file failed.\nThe trend has more rows than a spreadsheet can hold.");
        QVERIFY(QDir(m_folder->path()).isEmpty());

        m_path = m_folder->filePath(QStringLiteral("no such folder/trend"));
        QCOMPARE(exportTrend(ExportType::CSV).message,
                 "Exporting CSV file failed.\nOutput location is not writable: " + m_path);
#ifdef Q_OS_LINUX
        m_path = QStringLiteral("/proc/trend"); // where there is no room, and no file can be made
        QCOMPARE(exportTrend(ExportType::CSV).message,
                 "Exporting CSV file failed.\nOutput location doesn't have enough free space");
#endif

        // The path still names a place that cannot be written, so the expected message also shows
        // that missing data is noticed before the path is tried.
        m_trend.channelDataMap = {};
        const ExportOutcome nothing = exportTrend(ExportType::CSV);
        QVERIFY(!nothing.success);
        QCOMPARE(nothing.message, "Exporting CSV file failed.\nThere is no trend data to export.");
    }

    // As of a device whose clock was set between two recordings, for longer than any disk has room.
    void anExportThatDoesNotFitIsNotBegun()
    {
        // The first product, 365,000,000, still fits an int, and the long long factor widens the
        // rest. The 10 seconds in the message are those of the window from init.
        m_window.range.endMs += 1'000'000 * 365 * 86'400'000LL;
        std::stop_source stop;
        // Should the size check let the export begin, it would throw JobCancelled here instead of
        // writing for a very long time.
        stop.request_stop(); // the first row would notice
        const QString message = exportTrend(ExportType::CSV, stop.get_token()).message;
        QVERIFY2(message.contains("free space.\nThe export covers 365000000 days, 0:00:10 and needs about"),
                 qPrintable(message));
    }

    // Whether it fits, the disk is asked before.
    void theExpectedSizeIsAboutTrue()
    {
        m_window.range.endMs += 86'400'000; // most of it without data
        std::vector<Sample> samples;
        for (qint64 ms = 0; ms < 20'000'000; ms += SAMPLE_PERIOD_MS)
            samples.push_back({ms, 60.0 + double(ms % 9)});
        addSamples(TandelConstants::PR_ID, samples).events = {reported("PR low", 0, 9'000'000)};
        for (const ExportType type : {ExportType::CSV, ExportType::EXCEL}) {
            const TrendExport data{std::make_shared<LoadedTrend>(m_trend), m_window, m_userAddedEvents};
            const auto expected = double(expectedSize(data, type).bytes);
            QVERIFY(exportTrend(type).success);
            const double share = double(QFileInfo(m_path).size()) / expected;
            // A file larger than expected could run out of room after the check had passed, so the
            // upper bound is tight for both types. XLSX is compressed and its size harder to
            // foretell, so it may come out at down to half.
            QVERIFY2(share < 1.02 && share > (type == ExportType::CSV ? 0.98 : 0.5),
                     qPrintable(QString::number(share)));
        }
    }

    void aCancelledExportLeavesNoFile()
    {
        std::stop_source stop;
        stop.request_stop();
        // Cancelling is reported by an exception and not by an ExportOutcome with success set to
        // false.
        for (const ExportType type : {ExportType::CSV, ExportType::EXCEL})
            QVERIFY_EXCEPTION_THROWN(exportTrend(type, stop.get_token()), JobCancelled);
        QVERIFY(QDir(m_folder->path()).isEmpty());
    }

#ifdef Q_OS_UNIX
    void aFullDiskLeavesTheFileThatWasThere_data()
    {
        QTest::addColumn<ExportType>("type");
        QTest::newRow("CSV") << ExportType::CSV;
        QTest::newRow("XLSX") << ExportType::EXCEL;
    }
    void aFullDiskLeavesTheFileThatWasThere()
    {
        QFETCH(ExportType, type);
        writeBytesToFile(m_path, "earlier export");
        m_window.range.endMs += 3'600'000;
        // A write beyond the file size limit raises SIGXFSZ, which ends the process by default.
        // When it is ignored the write fails with an error, much as on a full disk.
        signal(SIGXFSZ, SIG_IGN);
        rlimit before{};
        getrlimit(RLIMIT_FSIZE, &before);
        // Only the soft limit is lowered. The hard one stays, since an ordinary process could not
        // raise it again afterwards.
        const rlimit full{20'000, before.rlim_max};
        setrlimit(RLIMIT_FSIZE, &full);
        const ExportOutcome outcome = exportTrend(type);
        // The limit holds for the whole process, so it is lifted before a check can leave the
        // function.
        setrlimit(RLIMIT_FSIZE, &before);
        QVERIFY(!outcome.success);
        QCOMPARE(readBytesFromFile(m_path), QByteArray("earlier export"));
        // The earlier export is the sole file left, so no partly written one remains beside it.
        QCOMPARE(QDir(m_folder->path()).entryList(QDir::Files), {"trend"});
    }
#endif

private:
    // Appends samples to a parameter, creating it and its channel where needed, and returns it so
    // that a test can attach events. Times count from START, not from the start of a window that a
    // test has moved. The id must belong to a known channel, because the result of the lookup is
    // dereferenced unchecked.
    Parameter &addSamples(int paramId, const std::vector<Sample> &samples)
    {
        m_trend.channelDataMap.getOrCreateChannel(*getChannelIdForParamId(paramId));
        Parameter &param = *m_trend.channelDataMap.getOrCreateParam(paramId);
        for (const Sample &sample : samples)
            param.samples.push_back({START + sample.ms, sample.value});
        return param;
    }

    // Exports a copy of the trend to m_path, so one test can change the fields and export several
    // times. It throws JobCancelled if a stop was requested.
    ExportOutcome exportTrend(ExportType type, const std::stop_token &stop = {}) const
    {
        return exportToFile({std::make_shared<LoadedTrend>(m_trend), m_window, m_userAddedEvents}, m_path,
                            type, stop);
    }
    QByteArray csv() const
    {
        const ExportOutcome outcome = exportTrend(ExportType::CSV);
        // After a failure the message takes the place of the content, so a failing comparison
        // prints the reason.
        return outcome.success ? readBytesFromFile(m_path) : outcome.message.toUtf8();
    }
    // The cells of the CSV file below the header.
    QStringList column(const QByteArray &header) const
    {
        QStringList cells;
        int index = -1;
        // Splits at plain line breaks and commas without regard to quotes, so it suits tests whose
        // cells contain neither. The first line sets the index. The empty piece after the last
        // line break has a single cell and is skipped, and a row that ends before the column gives
        // an empty cell.
        for (const QByteArray &line : csv().split('\n')) {
            const QByteArrayList row = line.chopped(line.endsWith('\r')).split(',');
            if (index < 0)
                index = row.indexOf(header);
            else if (row.size() > 1)
                cells << QString::fromUtf8(row.value(index));
        }
        return index < 0 ? QStringList() : cells;
    }

    LoadedTrend m_trend;
    TrendWindow m_window;
    std::vector<PlacedEvent> m_userAddedEvents;
    std::unique_ptr<QTemporaryDir> m_folder;
    QString m_path;
};

QTEST_GUILESS_MAIN(TrendExportTest)
#include "TrendExportTest.moc"
