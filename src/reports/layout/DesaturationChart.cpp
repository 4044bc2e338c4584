/*
 * Words and draws desaturations for a report from the same rules, so that the definition in the
 * text matches the signs in the chart. desaturationChart starts from chartWithArtifacts, then adds
 * the alert line, legend and events; addArtifacts can add dots to a finished chart.
 */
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

QString baselineDefinition(const EventRule &rule)
{
    // The rule must have a window, which is dereferenced unchecked.
    return QStringLiteral("Each value is compared with the mean of the %1 before it.")
        .arg(secondsText(*rule.windowSizeSeconds));
}

QString desaturationDefinition(const OximetryRules &rules, const ParamDisplay &spo2)
{
    QStringList drops;
    QStringList lengths;
    // Both lists grow together, so the same index belongs to the same rule.
    for (const std::optional<EventRule> &rule : {rules.drop, rules.threshold}) {
        if (!rule || !rule->enabled)
            continue;
        const auto &[comparator, value] = *rule->valueLimit;
        const QString how = rule->isMovingAverage() ? QStringLiteral("by") : toDropWords(comparator);
        drops += QStringLiteral("%1 %2%3").arg(how).arg(value).arg(spo2.unit);
        lengths += QStringLiteral(" for a minimum duration of ") + secondsText(rule->timeLimit.triggerValue);
    }
    const QString either = QStringLiteral(" or ");
    // Equal durations are said once, after both drops and a comma; different ones follow their own
    // drop. The size check comes first because lengths[1] exists only with two rules enabled.
    if (drops.size() > 1 && lengths[0] == lengths[1]) {
        drops = QStringList{drops.join(either) + QLatin1Char(',') + lengths[0]};
    } else {
        for (int i = 0; i < drops.size(); ++i)
            drops[i] += lengths[i];
    }
    QString text = QStringLiteral("Desaturation Event was defined as a drop in %1 %2.")
                       .arg(spo2.label, drops.join(either));
    if (rules.drop && rules.drop->enabled)
        text += QLatin1Char('\n') + baselineDefinition(*rules.drop);
    return text;
}

ReportChart chartWithArtifacts(const TrendSection &section, const ReportInput &input)
{
    ReportChart chart = chartOf(section, input);
    // Replaces the range that chartOf set by one computed from the samples of the section itself;
    // only the parameter comes from its stored stats.
    chart.range = yRangeOf({statsOf(section.samples), section.stats.param}, input);
    return chart;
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
    ReportChart chart = chartWithArtifacts(spo2, input);
    chart.alertLines = {{line}};
    // Keeps the alert line inside the chart with some room beneath: a line at 88 under a range
    // from 90 lowers it to 84, and a line at 3 stops at 0.
    if (line < chart.range.low)
        chart.range.low = std::max(0.0, line - BELOW_LINE);
    for (const RuleEventSummary &summary : found.eventSummaries) {
        // Every summarized rule must have a value limit. Legend and events take their sign from
        // the same signOf, so they agree.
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
    // An artifact that began before the chart is drawn at its left edge, so the span must be set
    // before this call.
    for (const ReportEvent &artifact : artifacts)
        chart.events.push_back({EventSign::Dot, std::max(artifact.startMs, chart.span.startMs)});
}
