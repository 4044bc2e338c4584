#include "reports/layout/DesaturationChart.h"

#include "foundation/DurationText.h"

#include <algorithm>

QString limitText(const Limit &limit)
{
    return QStringLiteral("%1 %2").arg(toSymbol(limit.comparator)).arg(limit.triggerValue);
}

QString secondsText(int seconds)
{
    return countText(seconds, QStringLiteral("second"));
}

ReportChart desaturationChart(const TrendSection &spo2, const RuleFindings &found, const Limit &threshold,
                              const ReportInput &input)
{
    constexpr double BELOW_LINE = 4;
    const auto signOf = [](const EventRule &rule) {
        return rule.isMovingAverage() ? EventSign::Downward : EventSign::Bar;
    };
    const ParamDisplay &param = spo2.stats.param;
    const double line = threshold.triggerValue;
    ReportChart chart = chartOf(spo2, input);
    chart.alertLines = {{line}};
    if (line < chart.range.low)
        chart.range.low = std::max(0.0, line - BELOW_LINE);
    for (const RuleEventSummary &summary : found.eventSummaries) {
        const Limit &limit = *summary.rule.valueLimit;
        const QString name = summary.rule.isMovingAverage()
                                 ? QStringLiteral("Desat by %1").arg(limit.triggerValue)
                                 : QStringLiteral("%1 %2").arg(param.label, limitText(limit));
        chart.legend.push_back({signOf(summary.rule), name + param.unit});
    }
    for (const RuleEvent &event : found.events)
        chart.events.push_back({signOf(event.rule), event.startMs});
    return chart;
}

void addArtifacts(ReportChart &chart, const std::vector<ReportEvent> &artifacts)
{
    chart.legend.push_back({EventSign::Dot, QStringLiteral("Artifact")});
    for (const ReportEvent &artifact : artifacts)
        chart.events.push_back({EventSign::Dot, artifact.startMs});
}
