/*
 * Lays out a respiratory report: definitions of the events beside their statistics, a trend chart,
 * then a table of low events and one of high events. lay() sorts the rules once, low before high,
 * and uses that order for both the definitions and the chart's legend. isLow() decides the
 * direction for wording, signs and tables alike, so an event counts as the same kind throughout.
 */
#include "foundation/DurationText.h"
#include "reports/layout/DesaturationChart.h"
#include "reports/layout/EventTables.h"
#include "reports/layout/ReportLayouts.h"
#include "reports/painting/TextBlocks.h"
#include "trend/catalogue/Parameters.h"

#include <algorithm>

namespace {

// Goes by the comparator of the value limit, which the rule must therefore have.
bool isLow(const EventRule &rule)
{
    return isDecreaseRule(rule.valueLimit->comparator);
}

// "RR < 10 bpm"
QString ruleName(const EventRule &rule, const ParamDisplay &rate)
{
    return QStringLiteral("%1 %2 %3").arg(rate.label, limitText(*rule.valueLimit), rate.unit);
}

// The direction of the rule chooses both the title and the words "drop" or "rise", so the two
// cannot contradict each other. The trigger value of the time limit is printed as seconds without
// conversion.
SummaryText description(const RuleEventSummary &summary, const ParamDisplay &rate)
{
    const bool low = isLow(summary.rule);
    return {countText(summary.numEvents, low ? QStringLiteral("Low Respiration Rate Event")
                                             : QStringLiteral("High Respiration Rate Event")),
            QStringLiteral("Respiratory Event is defined as a %1 of %2\nfor at least %3 seconds")
                .arg(low ? QStringLiteral("drop") : QStringLiteral("rise"), ruleName(summary.rule, rate))
                .arg(summary.rule.timeLimit.triggerValue)};
}

SummaryFigures statistics(const RespiratoryReport &figures)
{
    // The cast cuts off the fraction, so 75.9 is shown as 75 sec. Without events the average has
    // no meaning and becomes dashes.
    const auto averageSec = static_cast<int>(figures.averageEventLengthSec);
    return {QStringLiteral("Respiratory Event Statistics"),
            {{QStringLiteral("Events ≤ 1min"), QString::number(figures.eventsOneMinAndLess)},
             {QStringLiteral("Events > 1min"), QString::number(figures.eventsGreaterThanOneMin)},
             {QStringLiteral("Average length"),
              figures.numEvents ? QStringLiteral("%1 sec").arg(averageSec) : DASHES},
             {QStringLiteral("Event index (events/hour)"),
              QString::number(figures.eventIndex, 'f', 3) + QStringLiteral("/h")}}};
}

ReportChart chart(const RespiratoryReport &figures, const std::vector<RuleEventSummary> &rules,
                  const ReportInput &input)
{
    // Legend and marks take their sign from this one lambda, so a mark matches the entry of its
    // rule.
    const auto signOf = [](const EventRule &rule) {
        return isLow(rule) ? EventSign::Downward : EventSign::Upward;
    };
    ReportChart chart = chartOf(figures.trendSection, input);
    for (const RuleEventSummary &summary : rules)
        chart.legend.push_back(
            {signOf(summary.rule), ruleName(summary.rule, figures.trendSection.stats.param)});
    for (const EventRow &event : figures.eventRows)
        chart.events.push_back({signOf(event.rule), event.time.startMs});
    chart.eventCount = static_cast<int>(figures.eventRows.size());
    return chart;
}

// Of the low events or of the high ones. Pulse oximetry tells how the patient fared meanwhile.
void layEvents(ReportPages &pages, const RespiratoryReport &figures, bool low)
{
    using namespace TandelConstants;
    const ParamDisplay &rate = figures.trendSection.stats.param;
    // The first column shows the extreme that matters for the kind of event: the lowest rate for
    // low events, the highest for high ones. The SpO2 and pulse rate columns are the same in both
    // tables.
    const EventFigure columns[] = {{rate.paramId, low ? &ParamStats::lowest : &ParamStats::highest},
                                   {SPO2_ID, &ParamStats::lowest},
                                   {PR_ID, &ParamStats::lowest},
                                   {PR_ID, &ParamStats::highest}};
    // Works on a copy, because the report is constant and the second call needs the events that
    // this one removes.
    std::vector<EventRow> events = figures.eventRows;
    std::erase_if(events, [low](const EventRow &event) { return isLow(event.rule) != low; });
    ReportTable table = ruleEventTable(pages.formatter(), events, columns);
    table.title = (low ? QStringLiteral("%1 low events") : QStringLiteral("%1 high events")).arg(rate.label);
    // The table is laid even if no event of this kind remains.
    layTable(pages, table);
}

} // namespace

void lay(ReportPages &pages, const Report &report, const RespiratoryReport &figures)
{
    std::vector<RuleEventSummary> rules = figures.eventSummaries;
    // Stable, so that rules of the same direction keep the order they have in the report. A plain
    // partition could shuffle them, and with them the definitions and the legend.
    std::stable_partition(rules.begin(), rules.end(),
                          [](const RuleEventSummary &summary) { return isLow(summary.rule); });
    SummaryColumn descriptions;
    for (const RuleEventSummary &rule : rules)
        descriptions.emplace_back(description(rule, figures.trendSection.stats.param));
    laySummary(pages, {descriptions, {statistics(figures)}});
    layCharts(pages, {chart(figures, rules, *report.input)});
    layEvents(pages, figures, true);
    layEvents(pages, figures, false);
}
