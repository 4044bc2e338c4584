#include "foundation/DurationText.h"
#include "reports/layout/DesaturationChart.h"
#include "reports/layout/EventTables.h"
#include "reports/layout/ReportLayouts.h"
#include "reports/painting/TextBlocks.h"
#include "trend/catalogue/Parameters.h"

#include <algorithm>

namespace {

bool isLow(const EventRuleset &ruleSet)
{
    return isDecreaseRule(ruleSet.valueRule->comparator);
}

// "RR < 10 bpm"
QString ruleName(const EventRuleset &ruleSet, const ParamDisplay &rate)
{
    return QStringLiteral("%1 %2 %3").arg(rate.label, ruleText(*ruleSet.valueRule), rate.unit);
}

SummaryText description(const RuleEventSummary &summary, const ParamDisplay &rate)
{
    const bool low = isLow(summary.ruleSet);
    return {QStringLiteral("%1 %2 Respiration Rate %3")
                .arg(summary.numEvents)
                .arg(low ? QStringLiteral("Low") : QStringLiteral("High"),
                     plural(QStringLiteral("Event"), summary.numEvents)),
            QStringLiteral("Respiratory Event is defined as a %1 of %2\nfor at least %3 seconds")
                .arg(low ? QStringLiteral("drop") : QStringLiteral("rise"), ruleName(summary.ruleSet, rate))
                .arg(summary.ruleSet.timeRule.triggerValue)};
}

SummaryFigures statistics(const RespiratoryReport &report)
{
    return {QStringLiteral("Respiratory Event Statistics"),
            {{QStringLiteral("Events ≤ 1min"), QString::number(report.eventsOneMinAndLess)},
             {QStringLiteral("Events > 1min"), QString::number(report.eventsGreaterThanOneMin)},
             {QStringLiteral("Average length"),
              QStringLiteral("%1 sec").arg(static_cast<int>(report.averageEventLengthSec))},
             {QStringLiteral("Event index (events/hour)"),
              QString::number(report.eventIndex, 'f', 3) + QStringLiteral("/h")}}};
}

ReportChart chart(const RespiratoryReport &report, const std::vector<RuleEventSummary> &rules,
                  const LayoutOptions &options)
{
    const auto signOf = [](const EventRuleset &ruleSet) {
        return isLow(ruleSet) ? EventSign::Downward : EventSign::Upward;
    };
    ReportChart chart = chartOf(report.trendSection, options);
    for (const RuleEventSummary &rule : rules)
        chart.legend.push_back(
            {signOf(rule.ruleSet), ruleName(rule.ruleSet, report.trendSection.stats.param)});
    for (const RuleEventTable &section : report.instantEventTableSections) {
        for (const ParamEvent &event : section.events)
            chart.events.push_back({signOf(section.ruleSet), event.time.startMs});
    }
    return chart;
}

// Of the low events or of the high ones. Pulse oximetry tells how the patient fared meanwhile.
void layEvents(ReportPages &pages, const RespiratoryReport &report, bool low)
{
    using namespace TandelConstants;
    const ParamDisplay &rate = report.trendSection.stats.param;
    const EventFigure figures[] = {{rate.paramId, low ? &ParamStats::lowest : &ParamStats::highest},
                                   {SPO2_UUID, &ParamStats::lowest},
                                   {PR_UUID, &ParamStats::lowest},
                                   {PR_UUID, &ParamStats::highest}};
    std::vector<RuleEventTable> sections = report.instantEventTableSections;
    std::erase_if(sections, [low](const RuleEventTable &section) { return isLow(section.ruleSet) != low; });
    ReportTable table = ruleEventTable(pages.formatter(), sections, figures);
    table.title = (low ? QStringLiteral("%1 low events") : QStringLiteral("%1 high events")).arg(rate.label);
    layTable(pages, table);
}

} // namespace

void lay(ReportPages &pages, const Report &, const RespiratoryReport &figures, const LayoutOptions &options)
{
    std::vector<RuleEventSummary> rules = figures.eventSummaries;
    std::stable_partition(rules.begin(), rules.end(),
                          [](const RuleEventSummary &rule) { return isLow(rule.ruleSet); });
    SummaryColumn descriptions;
    for (const RuleEventSummary &rule : rules)
        descriptions.emplace_back(description(rule, figures.trendSection.stats.param));
    laySummary(pages, {descriptions, {statistics(figures)}});
    layCharts(pages, {chart(figures, rules, options)});
    layEvents(pages, figures, true);
    layEvents(pages, figures, false);
}
