#include "reports/layout/DesaturationChart.h"

#include "foundation/DurationText.h"

#include <algorithm>

QString ruleText(const EventRule &rule)
{
    return QStringLiteral("%1 %2").arg(toSymbol(rule.comparator)).arg(rule.triggerValue);
}

QString secondsText(int seconds)
{
    return countText(seconds, QStringLiteral("second"));
}

ReportChart desaturationChart(const TrendSection &spo2, const RuleFindings &found, const EventRule &threshold,
                              const ReportInput &input)
{
    constexpr double BELOW_LINE = 4;
    const auto signOf = [](const EventRuleset &ruleSet) {
        return ruleSet.isMovingAverage() ? EventSign::Downward : EventSign::Bar;
    };
    const ParamDisplay &param = spo2.stats.param;
    const double line = threshold.triggerValue;
    ReportChart chart = chartOf(spo2, input);
    chart.alertLines = {{line}};
    if (line < chart.range.low)
        chart.range.low = std::max(0.0, line - BELOW_LINE);
    for (const RuleEventSummary &summary : found.eventSummaries) {
        const EventRule &rule = *summary.ruleSet.valueRule;
        const QString name = summary.ruleSet.isMovingAverage()
                                 ? QStringLiteral("Desat by %1").arg(rule.triggerValue)
                                 : QStringLiteral("%1 %2").arg(param.label, ruleText(rule));
        chart.legend.push_back({signOf(summary.ruleSet), name + param.unit});
    }
    for (const RuleEvent &event : found.events)
        chart.events.push_back({signOf(event.ruleSet), event.startMs});
    chart.duplicateEvents = static_cast<int>(found.timesFoundTwice.size());
    return chart;
}

void addArtifacts(ReportChart &chart, const std::vector<ReportEvent> &artifacts)
{
    chart.legend.push_back({EventSign::Dot, QStringLiteral("Artifact")});
    for (const ReportEvent &artifact : artifacts)
        chart.events.push_back({EventSign::Dot, artifact.startMs});
}
