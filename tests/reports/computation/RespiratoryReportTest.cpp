/*
 * Builds short recordings from made-up samples, turns them into respiratory reports and checks the
 * result. One test prints a whole report as text and compares it with a golden file; the other
 * goes through a table of channels and checks which parameter the rate is taken from. Both use the
 * same pair of rules, so changing those limits also changes what the golden text has to say.
 */
#include "reports/computation/RespiratoryReport.h"
#include "Recording.h"
#include "trend/catalogue/Channels.h"
#include "trend/catalogue/Parameters.h"

using namespace ChannelConstants;
using namespace TandelConstants;

class RespiratoryReportTest : public QObject {
    Q_OBJECT

private slots:
    // Runs once before the tests. The golden text holds clock times, which would otherwise depend
    // on the time zone of the machine.
    void initTestCase() { qputenv("TZ", "UTC"); }

    void slowAndFastBreathing()
    {
        // With a sample every 2 s, the 20 samples of 8 last 40 s and the 40 samples of 24 last 80
        // s. Both outlast the 30 s of the rules, one on each side of the minute that divides the
        // report's counts, while 14 breaks neither rule.
        Recording night;
        night.add(CHANNEL_TANDEL_ID, SPO2_ID, {{150, 97}});
        night.add(CHANNEL_TANDEL_ID, RR_ID, {{30, 14}, {20, 8}, {30, 14}, {40, 24}, {30, 14}});
        const ReportInput input = night.input();
        compareWithGolden("Respiratory", text(*respiratoryReport(input, choices(CHANNEL_TANDEL_ID))));
    }

    // Each channel has a respiration rate of its own, handhelds another one than monitors.
    void theRateOfTheChannel_data()
    {
        QTest::addColumn<int>("channelId");
        QTest::addColumn<bool>("isHandheld");
        QTest::addColumn<int>("rate");
        QTest::newRow("monitor") << CHANNEL_TANDEL_ID << false << RR_ID;
        QTest::newRow("handheld") << CHANNEL_TANDEL_ID << true << BRENN_ID;
        QTest::newRow("capnography") << CHANNEL_CAPNOGRAPHY_ID << false << CapnographyConstants::CAPNO_RR_ID;
        QTest::newRow("ECG") << CHANNEL_ECG_ID << false << EcgConstants::RR_ID;
    }
    void theRateOfTheChannel()
    {
        QFETCH(int, channelId);
        QFETCH(bool, isHandheld);
        QFETCH(int, rate);
        Recording night;
        // The protocol tells a handheld from a monitor: the first two rows have the same channel
        // and differ only in this and in the rate expected.
        night.trend().declaredEvents.trendProtocol = isHandheld ? TrendProtocol::QZ : TrendProtocol::TAVREK;
        // Samples without a value count as no data, so there is no report yet. They fill the first
        // 60 s, and the valid ones follow from second 60 on.
        night.add(channelId, rate, {{30, qQNaN()}});
        QVERIFY(!respiratoryReport(night.input(), choices(channelId)));
        night.add(channelId, rate, {{30, 14}}, 60);
        const ReportInput input = night.input();
        const auto report = respiratoryReport(input, choices(channelId));
        QCOMPARE(report->trendSection.stats.param.paramId, rate);
        // A steady 14 gives no event, and the mean length has to be 0 then, not the NaN of 0 / 0.
        QCOMPARE(report->averageEventLengthSec, 0.);
    }

private:
    static ReportConfiguration choices(int channelId)
    {
        const Limit atLeast30s{Comparator::GreaterThanEqual, 30};
        const Limit below10{Comparator::LessThan, 10};
        const Limit above20{Comparator::GreaterThan, 20};
        return {.channelId = channelId,
                .eventRules = {{.enabled = true, .valueLimit = below10, .timeLimit = atLeast30s},
                               {.enabled = true, .valueLimit = above20, .timeLimit = atLeast30s}}};
    }
    // The value limit is optional and read unchecked here, so a rule needs one before it can be
    // printed.
    static QString text(const EventRule &rule)
    {
        return QStringLiteral("RR %1 %2 for %3 s")
            .arg(toSymbol(rule.valueLimit->comparator))
            .arg(rule.valueLimit->triggerValue)
            .arg(rule.timeLimit.triggerValue);
    }
    static QString text(const RespiratoryReport &report)
    {
        QString text;
        // The local string hides the functions of the same name, hence the class name before each
        // call in here.
        for (const RuleEventSummary &summary : report.eventSummaries)
            text +=
                RespiratoryReportTest::text(summary.rule) + QStringLiteral(": %1\n").arg(summary.numEvents);
        text += QStringLiteral("%1 events in %2, index %3/h\n")
                    .arg(report.numEvents)
                    .arg(lengthText(report.validDataTimeMs), figure(report.eventIndex));
        text += QStringLiteral("%1 of at most a minute, %2 longer, mean length %3 s\n")
                    .arg(report.eventsOneMinAndLess)
                    .arg(report.eventsGreaterThanOneMin)
                    .arg(figure(report.averageEventLengthSec));
        const ParamStats &rate = report.trendSection.stats;
        text += QStringLiteral("%1 %2 to %3, mean %4\n")
                    .arg(rate.param.label, figure(rate.lowest), figure(rate.highest), figure(rate.mean()));
        for (const auto &[rule, time, params] : report.eventRows) {
            text += RespiratoryReportTest::text(rule) + QLatin1Char('\n') +
                    QStringLiteral("%1 to %2").arg(timeText(time.startMs), timeText(time.endMs));
            for (const ParamStats &stats : params)
                text += QStringLiteral(", %1 %2").arg(stats.param.label, figure(stats.mean()));
            text += QLatin1Char('\n');
        }
        return text;
    }
};

// The class is declared in a source file, so the moc output has to be included below for Q_OBJECT
// to link.
QTEST_GUILESS_MAIN(RespiratoryReportTest)
#include "RespiratoryReportTest.moc"
