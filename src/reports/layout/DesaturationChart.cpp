#include "reports/layout/DesaturationChart.h"

#include <algorithm>

QString ruleText(const EventRule &rule)
{
    return QStringLiteral("%1 %2").arg(toSymbol(rule.comparator)).arg(rule.triggerValue);
}

ReportChart desaturationChart(const DesaturationTrendSection &section, const RuleFindings &found,
                              const LayoutOptions &options)
{
    constexpr double BELOW_LINE = 4;
    const auto signOf = [](const EventRuleset &ruleSet) {
        return ruleSet.isMovingAverage() ? EventSign::Downward : EventSign::Bar;
    };
    const ParamDisplay &param = section.stats.param;
    const double threshold = section.alertLineValue;
    ReportChart chart = chartOf(section, options);
    chart.alertLines = {{threshold}};
    if (threshold < chart.range.low)
        chart.range.low = std::max(0.0, threshold - BELOW_LINE);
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
