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

QString desaturationDefinition(const OximetryRules &rules, const ParamDisplay &spo2)
{
    const auto lasting = [](const QString &drop, const EventRule &rule) {
        return QStringLiteral("%1 for a minimum duration of %2")
            .arg(drop, secondsText(rule.timeLimit.triggerValue));
    };
    const auto &[drop, threshold, pulse] = rules;
    const bool isDrop = drop && drop->enabled;
    const bool isThreshold = threshold && threshold->enabled;
    const QString by =
        isDrop ? QStringLiteral("by %1%2").arg(drop->valueLimit->triggerValue).arg(spo2.unit) : QString();
    const QString below = isThreshold ? QStringLiteral("%1 %2%3")
                                            .arg(toDropWords(threshold->valueLimit->comparator))
                                            .arg(threshold->valueLimit->triggerValue)
                                            .arg(spo2.unit)
                                      : QString();
    QStringList drops;
    if (isDrop && isThreshold && drop->timeLimit == threshold->timeLimit) {
        drops += lasting(QStringLiteral("%1 or %2,").arg(by, below), *drop);
    } else {
        if (isDrop)
            drops += lasting(by, *drop);
        if (isThreshold)
            drops += lasting(below, *threshold);
    }
    QString text = QStringLiteral("Desaturation Event was defined as a drop in %1 %2.")
                       .arg(spo2.label, drops.join(QStringLiteral(" or ")));
    if (isDrop)
        text += QStringLiteral("\nTime window for baseline was defined as %1.")
                    .arg(secondsText(*drop->windowSizeSeconds));
    return text;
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
