#include "reports/computation/ComputeReport.h"
#include "Recording.h"
#include "model/TrendLoader.h"
#include "reports/configuration/DefaultConfigurations.h"
#include "support/Night.h"
#include "support/QZDump.h"
#include "trend/catalogue/Channels.h"

#include <thread>

using namespace ChannelConstants;

class ComputeReportTest : public QObject {
    Q_OBJECT

private slots:
    void initTestCase()
    {
        qputenv("TZ", "UTC");
        QLoggingCategory::setFilterRules(QStringLiteral("*.info=false\n*.debug=false\n*.warning=false"));
    }

    // Whatever a new library offers, on a worker as the preview does.
    void aNightHasItsReports_data()
    {
        QTest::addColumn<bool>("isHandheld");
        QTest::addColumn<QString>("reports");
        QTest::newRow("monitor")
            << false
            << "1 Oximetry, 1 Desaturations, 1 % times, 1 Actual times, 1 Events, "
               "1 Trends Report, 4 Respiratory (Wendo) events, 4 % times, 4 Actual times, "
               "4 Events, 4 Trends Report";
        QTest::newRow("handheld") << true
                                  << "1 Oximetry, 1 Desaturations, 1 % times, 1 Actual times, "
                                     "1 Respiratory (Wendo) events, 1 Events, "
                                     "1 Trends Report";
    }
    void aNightHasItsReports()
    {
        QFETCH(bool, isHandheld);
        const QTemporaryDir folder;
        if (isHandheld)
            writeQZDownload(folder.path(), qzDump(nightOnHandheld(QDateTime({2024, 3, 5}, {22, 0}))));
        else
            writeTavrekDownload(folder.path(), nightOnMonitor({}), {1'709'704'800'000, {}, {}, {}, {}});
        auto input = std::make_shared<ReportInput>();
        input->trend = parseTrendDBDir(folder.path()).trend;
        QVERIFY(input->trend);
        const qint64 startMs = input->trend->fullStartDateMS;
        const qint64 endMs = input->trend->fullEndDateMS + input->periodMs();
        input->header.span = {startMs, endMs};
        input->window.range = {startMs, endMs - 1};

        QStringList reports;
        std::thread worker([&] {
            for (const ReportConfiguration &configuration : defaultReportConfigurationSet().configurations) {
                for (const Report &report : computeReport(input, configuration))
                    reports += QStringLiteral("%1 %2")
                                   .arg(report.configuration.channelUUID)
                                   .arg(label(report.configuration.reportType));
            }
        });
        worker.join();
        QTEST(reports.join(QStringLiteral(", ")), "reports");
    }

    void onlyWhatAChannelOffers_data()
    {
        QTest::addColumn<int>("channel");
        QTest::addColumn<int>("reportType");
        QTest::addColumn<int>("reports");
        const auto row = [](const char *name, int channel, ReportTypeEnum reportType, int reports) {
            QTest::newRow(name) << channel << static_cast<int>(reportType) << reports;
        };
        row("desaturations in an ECG", CHANNEL_ECG_UUID, ReportTypeEnum::DESATURATIONS, 0);
        row("temperature, whatever is asked", CHANNEL_TEMP_UUID, ReportTypeEnum::EVENTS, 1);
    }
    void onlyWhatAChannelOffers()
    {
        QFETCH(int, channel);
        QFETCH(int, reportType);
        Recording recording;
        recording.add(CHANNEL_ECG_UUID, EcgConstants::HR_UUID, {{60, 60}});
        recording.add(CHANNEL_TEMP_UUID, TemperatureConstants::TEMP_UUID, {{1, 37.2}});
        const ReportConfiguration configuration{.channelUUID = channel,
                                                .reportType = static_cast<ReportTypeEnum>(reportType),
                                                .displayTypes = {ReportDisplayTypeEnum::TrendsAndNumbers},
                                                .paramUUIDs = {TemperatureConstants::TEMP_UUID}};
        const auto input = std::make_shared<const ReportInput>(recording.input());
        QTEST(static_cast<int>(computeReport(input, configuration).size()), "reports");
    }
};

QTEST_GUILESS_MAIN(ComputeReportTest)
#include "ComputeReportTest.moc"
