/*
 * Computes reports from downloads written to a temporary folder or from samples put together in
 * memory. The longest test runs the default configurations over a whole night and compares the
 * names of the resulting reports, in order, with a list. The others check the times in a
 * desaturation report when the sample rate changes between sessions, and what computeReport does
 * with a report type that a channel does not offer. Each fills a ReportInput first and computes
 * from it afterwards.
 */
#include "reports/computation/ComputeReport.h"
#include "Recording.h"
#include "model/TrendLoader.h"
#include "reports/configuration/DefaultConfigurations.h"
#include "reports/configuration/ReportOptions.h"
#include "support/FullRecording.h"
#include "support/Night.h"
#include "support/QZDump.h"
#include "trend/catalogue/Channels.h"
#include "trend/catalogue/Parameters.h"

#include <thread>

using namespace ChannelConstants;

using WriteDownload = std::function<void(const QString &folder)>;
// Lets QtTest keep this function type in a column of test data and fetch it again.
Q_DECLARE_METATYPE(WriteDownload)

namespace {

QString nameOf(int channelId, ReportTypeEnum reportType)
{
    return QStringLiteral("%1 %2").arg(channelId).arg(label(reportType));
}

} // namespace

class ComputeReportTest : public QObject {
    Q_OBJECT

private slots:
    // A QDateTime made without a zone means local time, so a fixed zone gives the same recording
    // on every computer. It has to be set before the first date is converted.
    void initTestCase() { qputenv("TZ", "UTC"); }

    // Whatever a new library offers, on a worker as the preview does.
    void aNightHasItsReports_data()
    {
        QTest::addColumn<WriteDownload>("writeDownload");
        QTest::addColumn<QString>("reports");
        QTest::addColumn<QString>("notOffered"); // for want of events that the device could report
        // Wraps a function that makes a recording into one that writes it to a folder. The
        // recording is made when the test calls it, not while the table is filled.
        const auto monitor = [](TavrekDirectory (*record)(const QString &)) -> WriteDownload {
            return [record](const QString &folder) {
                writeTavrekDownload(folder, record({}), {1'709'704'800'000, {}, {}, {}, {}});
            };
        };
        const WriteDownload handheld = [](const QString &folder) {
            writeQZDownload(folder, qzDump(nightOnHandheld(QDateTime({2024, 3, 5}, {22, 0}))));
        };
        // The test splits this text at ", " and compares the lists, so the order of the default
        // configurations matters too, and a label must not contain that separator.
        QTest::newRow("monitor")
            << monitor(nightOnMonitor)
            << "1 Oximetry, 1 Desaturations, 1 % times, 1 Actual times, 1 Events, "
               "1 Trends Report, 4 Respiratory (Wendo) events, 4 % times, 4 Actual times, "
               "4 Events, 4 Trends Report"
            << "";
        QTest::newRow("handheld") << handheld
                                  << "1 Oximetry, 1 Desaturations, 1 % times, 1 Actual times, "
                                     "1 Respiratory (Wendo) events, 1 Events, "
                                     "1 Trends Report"
                                  << "";
        QTest::newRow("everything")
            << monitor(fullRecording)
            << "1 Oximetry, 1 Desaturations, 1 % times, 1 Actual times, 1 Respiratory (Wendo) events, "
               "1 Events, 5 NIBP & Temperature Report, 8 EWS Report, 3 Summary Report, 3 % times, "
               "3 Actual times, 3 Events, 1 Trends Report, 3 Trends Report, 2 % times, 2 Actual times, "
               "2 Events, 2 Trends Report, 4 Respiratory (Wendo) events, 4 % times, 4 Actual times, "
               "4 Events, 4 Trends Report, 10 % times, 10 Actual times, 10 Respiratory (Wendo) events, "
               "10 Events, 10 Trends Report, 11 Position Report"
            << "";
    }
    void aNightHasItsReports()
    {
        QFETCH(WriteDownload, writeDownload);
        const QTemporaryDir folder;
        writeDownload(folder.path());
        auto input = std::make_shared<ReportInput>();
        input->trend = loadTrend(folder.path()).trend;
        QVERIFY(input->trend);
        const qint64 startMs = input->trend->startMs;
        // The span ends one sample period after endMs, which gives the last sample its length. The
        // window includes its own last millisecond and therefore ends one earlier. periodMs is
        // asked after the trend is set.
        const qint64 endMs = input->trend->endMs + input->periodMs();
        input->header.span = {startMs, endMs};
        input->window.range = {startMs, endMs - 1};

        QStringList computed;
        // The worker writes to computed by reference, so the list may be read only after join.
        std::thread worker([&] {
            for (const ReportConfiguration &configuration : defaultReportConfigurationSet().configurations) {
                for (const Report &report : computeReport(input, configuration))
                    computed += nameOf(report.configuration.channelId, report.configuration.reportType);
            }
        });
        worker.join();
        QFETCH(QString, reports);
        QCOMPARE(computed, reports.split(QStringLiteral(", ")));

        QStringList notOffered;
        // Looks for a contradiction: a report that was computed although its option is disabled
        // because the device declares no such events. The tables expect none.
        for (const ReportOptions &options :
             toReportOptions(defaultReportConfigurationSet(), input->trend->declaredEvents)) {
            const QString report = nameOf(options.channelId, options.reportType);
            if (options.isForceDisabled && computed.contains(report))
                notOffered += report;
        }
        QTEST(notOffered.join(QStringLiteral(", ")), "notOffered");
    }

    // An hour at 2 s, and a night at 4 s in which the patient desaturates twelve times for 52 seconds.
    void aHandheldMayBeSetToAnotherRate()
    {
        QByteArray records = qzHostStart({.time = "2024-03-05 20:00:00"}) + qzSample().repeated(1799) +
                             qzHostStart({.time = "2024-03-05 22:00:00", .samplePeriodSec = 4});
        // Each of the twelve rounds has 137 + 13 = 150 samples, or ten minutes at 4 s, so the
        // second session lasts about two hours.
        for (int dip = 0; dip < 12; ++dip)
            records += qzSample().repeated(137) + qzSample({.spo2 = 80}).repeated(13);
        const QTemporaryDir folder;
        writeQZDownload(folder.path(), qzDump(records));
        auto input = std::make_shared<ReportInput>();
        input->trend = loadTrend(folder.path()).trend;
        QVERIFY(input->trend);
        input->window.range = {input->trend->startMs, input->trend->endMs};
        input->header.span = {input->trend->startMs, input->trend->endMs + input->periodMs()};

        const ReportConfigurationSet choices = defaultReportConfigurationSet();
        const auto reports =
            computeReport(input, *choices.find(CHANNEL_TANDEL_ID, ReportTypeEnum::DESATURATIONS));
        const auto &summary = std::get<DesaturationsReport>(reports.at(0).figures).summary;
        QCOMPARE(summary.numEvents, 12);
        // That is 10,804 seconds: 1800 samples of 2 s and 1801 of 4 s, in each session one more
        // than the repeated ones. One rate for both sessions would give another sum.
        QCOMPARE(lengthText(summary.validDataTimeMs), QStringLiteral("3:00:04"));
        // Twelve times 13 samples of 4 s are 624 seconds. Taken at the 2 s of the first session
        // they would come to half of that.
        QCOMPARE(lengthText(summary.durationBelowTriggerMs), QStringLiteral("0:10:24"));
    }

    void onlyWhatAChannelOffers_data()
    {
        QTest::addColumn<int>("channel");
        QTest::addColumn<int>("reportType");
        QTest::addColumn<int>("reports");
        const auto row = [](const char *name, int channel, ReportTypeEnum reportType, int reports) {
            QTest::newRow(name) << channel << static_cast<int>(reportType) << reports;
        };
        // The channel does not offer this type, so the result is empty and not an error.
        row("desaturations in an ECG", CHANNEL_ECG_ID, ReportTypeEnum::DESATURATIONS, 0);
        // Here a type is asked for that need not fit, and one report comes back nevertheless.
        row("temperature, whatever is asked", CHANNEL_TEMP_ID, ReportTypeEnum::EVENTS, 1);
    }
    void onlyWhatAChannelOffers()
    {
        QFETCH(int, channel);
        QFETCH(int, reportType);
        Recording recording;
        // Both channels have samples in either row, so a missing report is not due to an empty
        // recording.
        recording.add(CHANNEL_ECG_ID, EcgConstants::HR_ID, {{60, 60}});
        recording.add(CHANNEL_TEMP_ID, TemperatureConstants::TEMP_ID, {{1, 37.2}});
        const ReportConfiguration configuration{.channelId = channel,
                                                .reportType = static_cast<ReportTypeEnum>(reportType),
                                                .displayTypes = {ReportDisplayTypeEnum::TrendsAndNumbers},
                                                .paramIds = {TemperatureConstants::TEMP_ID}};
        const auto input = std::make_shared<const ReportInput>(recording.input());
        // QTEST compares with a column of type int, hence the cast of the size.
        QTEST(static_cast<int>(computeReport(input, configuration).size()), "reports");
    }
};

QTEST_GUILESS_MAIN(ComputeReportTest)
#include "ComputeReportTest.moc"
