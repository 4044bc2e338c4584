/*
 * Checks the summary and the comprehensive report on two oximetry sensors, mostly by turning them
 * into text for a golden comparison. initTestCase() builds one input and one configuration, which
 * all tests share. Qt Test runs the slots in the order of their declaration, so the display types
 * that summary() sets are still there when comprehensive() runs after it.
 */
#include "reports/computation/RegOxReports.h"
#include "Recording.h"
#include "trend/catalogue/Channels.h"

using namespace ChannelConstants;
using namespace RegOxConstants;
using enum RegOxKind;

namespace {

// An empty value becomes NaN, which figure() prints as "-", so a missing figure differs from a
// real 0.
QString orDash(const std::optional<double> &value)
{
    return figure(value.value_or(qQNaN()));
}

QString sensorText(const RegOxSensorSection &sensor)
{
    QString text = QStringLiteral("%1, %2\n").arg(sensor.podLabel, sensor.sensorLabel);
    for (const RegOxTrend &trend : sensor.trends) {
        const ParamStats &stats = trend.section.stats;
        text +=
            QStringLiteral("  %1 %2 to %3, mean %4")
                .arg(stats.param.label, figure(stats.lowest), figure(stats.highest), figure(stats.mean()));
        if (trend.baselineValue)
            text += QStringLiteral(", baseline %1").arg(*trend.baselineValue);
        if (trend.isBaselineRecalculated)
            text += QStringLiteral(" (recalculated)");
        // The limit decides whether this part appears; the area itself may still be missing and is
        // then a dash.
        if (trend.aucLimit)
            text +=
                QStringLiteral(", below the limit %1: %2").arg(*trend.aucLimit).arg(orDash(trend.aucValue));
        text += QLatin1Char('\n');
    }
    return text;
}

} // namespace

class RegOxReportsTest : public QObject {
    Q_OBJECT

private slots:
    // The user set a baseline and a limit for the first of two sensors.
    void initTestCase()
    {
        qputenv("TZ", "UTC");
        const auto id = [](RegOxKind kind, int sensor) { return regOxParamId(kind, sensor); };
        const auto kind = [](EventMember member) { return eventKind(EventFamily::Generic, member); };
        Recording recording;
        // Sensor 1 reads 25, 30, 65, 65 and 100, so two of its five samples lie below the baseline
        // of 50 set further down. Sensor 2 has one sample without a value and gets no settings.
        recording.add(CHANNEL_REGOX_ID, id(RSO2, 1), {{1, 25}, {1, 30}, {2, 65}, {1, 100}})
            .add(CHANNEL_REGOX_ID, id(RSO2_BASELINE_DELTA, 1), {{5, 3}})
            .add(CHANNEL_REGOX_ID, id(RSO2, 2), {{3, 70}, {1, qQNaN()}, {1, 72}})
            .add(CHANNEL_REGOX_ID, id(RSO2_BASELINE_DELTA, 2), {{5, 5}})
            .addEvent(CHANNEL_REGOX_ID, id(RSO2, 1), kind(EventMember::ALARM_LOW), 0, 4)
            .addEvent(CHANNEL_REGOX_ID, id(SPO2, 1), kind(EventMember::INVALID), 2, 4)
            .addEvent(CHANNEL_REGOX_ID, id(RSO2, 2), kind(EventMember::ALARM_HIGH), 6, 8);
        // The input shares ownership of the trend, which therefore outlives the local recording.
        m_input = recording.input();
        m_input.manualEvents = {{.timeMs = Recording::START + 2000, .eventData = QStringLiteral("Turned")}};
        m_input.sensorSettings = {{.sensor_id = 1, .base_line_value = 50, .auc_limit_value = 50}};
        // Takes the sensor settings as an argument, so they have to be filled in first.
        m_input.window.recalculate(m_input.trend->channelDataMap, m_input.sensorSettings);
        // The trend has no second pod.
        m_configuration.sensors = {{POD_1_ID, {SENSOR_1_ID, SENSOR_2_ID}}, {POD_2_ID, {SENSOR_3_ID}}};
        m_configuration.paramIds = {id(RSO2, 1), id(RSO2_BASELINE_DELTA, 1), id(RSO2, 2),
                                    id(RSO2_BASELINE_DELTA, 2)};
    }

    void summary()
    {
        m_configuration.displayTypes = {ReportDisplayTypeEnum::BaselineTable, ReportDisplayTypeEnum::Table};
        const auto report = regOxSummaryReport(m_input, m_configuration);
        QVERIFY(report);
        QString text;
        for (const RegOxSensorSection &sensor : report->sensors)
            text += sensorText(sensor);
        for (const BaselineTableEntry &entry : report->baselines) {
            // The line break comes first, so an empty line parts the sensors from the baselines,
            // and the last line is closed only in the call to compareWithGolden().
            text += QStringLiteral("\n%1: baseline %2, below it %3, area %4, events: %5")
                        .arg(entry.sensorLabel, orDash(entry.baselineValue),
                             entry.belowBaselineMs ? lengthText(*entry.belowBaselineMs) : orDash({}),
                             orDash(entry.auc))
                        .arg(entry.eventCount);
        }
        for (const BinnedTimesSection &times : report->rso2Times) {
            text += QStringLiteral("\n%1:").arg(times.param.sensorLabel);
            for (const auto &[low, high, seconds] : times.binnedValues) {
                if (seconds > 0)
                    text +=
                        QStringLiteral(" %1 to %2: %3 s,").arg(figure(low), figure(high), figure(seconds));
            }
            // Removes the comma after the last bin. If no bin had any time, the colon would go
            // instead.
            text.chop(1);
        }
        compareWithGolden("regional-oximetry-summary", text + QLatin1Char('\n'));
    }

    void comprehensive()
    {
        const auto report = regOxComprehensiveReport(m_input, m_configuration);
        QVERIFY(report);
        QString text;
        for (const RegOxSensorSection &sensor : report->sensors)
            text += sensorText(sensor);
        for (const ReportEvent &event : report->events)
            text += QStringLiteral("%1 %2\n").arg(timeText(event.startMs), event.description);
        compareWithGolden("regional-oximetry-comprehensive", text);
    }

    void nothingWithoutAValue()
    {
        ReportConfiguration other = m_configuration;
        // This parameter does exist in the trend, because adding the INVALID event created it, but
        // it has no samples. An event alone must not lead to a report. The change is made to a
        // copy, so the shared configuration keeps its parameters.
        other.paramIds = {regOxParamId(SPO2, 1)};
        QVERIFY(!regOxSummaryReport(m_input, other));
        QVERIFY(!regOxComprehensiveReport(m_input, other));
    }

private:
    ReportInput m_input;
    ReportConfiguration m_configuration;
};

QTEST_GUILESS_MAIN(RegOxReportsTest)
#include "RegOxReportsTest.moc"
