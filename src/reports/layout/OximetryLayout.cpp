/*
 * Lays out an oximetry report as summary texts, trend charts and, where there is SpO2, tables.
 * lay() takes these three steps in that order on the same ReportPages, so what is laid first
 * stands first. The small helpers turn figures into SummaryText, ReportChart and ReportTable
 * values, which laySummary, layCharts and layTables then put on the pages. SpO2 and pulse are
 * optional parts, and the steps check which of them is there. The configuration switches charts
 * and tables on or off, but not the summary.
 */
#include "foundation/DurationText.h"
#include "reports/layout/DesaturationChart.h"
#include "reports/layout/ReportLayouts.h"
#include "reports/painting/Tables.h"
#include "reports/painting/TextBlocks.h"

#include <cmath>

namespace {

QString twoDecimals(double figure)
{
    return std::isnan(figure) ? DASHES : QString::number(figure, 'f', 2);
}

// Of the valid time.
QString timeText(qint64 ms, const OximetryTimes &times)
{
    // Without valid time a duration of zero would look like a finding, so dashes take its place.
    // The integer division drops part seconds: 1999 ms is shown as 1 second.
    return times.timeValidMs > 0 ? durationOnClock(ms / 1000) : DASHES;
}

// Shared by both kinds of event so that their titles read alike. The note on artifacts is left out
// when nothing was excluded; both callers count found and excluded events in separate lists, so
// the number in the title does not contain the excluded ones.
SummaryText foundEvents(const QString &name, size_t numEvents, size_t numExcluded, const QString &definition)
{
    SummaryText text{countText(static_cast<qint64>(numEvents), name) + QLatin1Char(':'), definition};
    if (numExcluded > 0)
        text.besideTitle = QStringLiteral("  (%1 excluded due to artifact)").arg(numExcluded);
    return text;
}

SummaryText desaturations(const SpO2Part &part, const OximetryRules &rules)
{
    const auto &[events, excluded] = part.desaturations;
    return foundEvents(QStringLiteral("Desaturation Event"), events.size(), excluded.size(),
                       desaturationDefinition(rules, part.trend.stats.param));
}

SummaryText pulseEvents(const PulsePart &part, const EventRule &rule)
{
    // The rule must have a value limit, as it is dereferenced here without a check. The four
    // markers are filled in order: the trigger value first, then unit, duration and baseline text
    // together in one call, so a percent sign in one of those texts cannot be taken for a marker.
    const QString definition =
        QStringLiteral("Pulse event was defined as a change in pulse rate by at least %1 %2 for a minimum "
                       "duration of %3. %4")
            .arg(rule.valueLimit->triggerValue)
            .arg(part.trend.stats.param.unit, secondsText(rule.timeLimit.triggerValue),
                 baselineDefinition(rule));
    return foundEvents(QStringLiteral("Pulse Event"), part.found.events.size(),
                       part.found.excludedEvents.size(), definition);
}

SummaryText timeBelowThreshold(const OximetryTimes &times, const Limit &threshold, const ParamDisplay &spo2,
                               const DateTimeFormatter &formatter)
{
    // The total depends on valid time and may be dashes, while the line on the longest event is
    // added only if there is such an event. That event's own duration therefore goes straight to
    // durationOnClock.
    QString text = QStringLiteral("Accumulated time: ") + timeText(times.timeBelowThresholdMs, times);
    if (const std::optional<RuleEvent> &longest = times.longestDesatEvent)
        text += QStringLiteral("\nLong continuous event: %1, at %2")
                    .arg(durationOnClock(longest->durationMs / 1000), formatter.fromMillis(longest->startMs));
    return {QStringLiteral("%1 %2%3").arg(spo2.label, limitText(threshold), spo2.unit), text};
}

SummaryText longDesaturations(const DesaturationAverages &stats, const ParamDisplay &spo2)
{
    // Covers only the events of more than three minutes. The lambda holds the rule for all three
    // means: with no events there is nothing to average, so an empty value is passed and the unit
    // is left off.
    const EventAverageStats &events = stats.greaterThan3Min;
    const auto mean = [&](double value, int decimals, const QString &unit) {
        return events.numEvents ? valueText(value, decimals) + unit : valueText({}, decimals);
    };
    return {countText(events.numEvents, QStringLiteral("Desat Event")) + QStringLiteral(" > 3 Minutes"),
            QStringLiteral("(%1 excluded due to artifact)\nMean high: %2\nMean low: %3\nMean length: %4")
                .arg(countText(stats.numExcludedEventsGreaterThan3Min, QStringLiteral("Event")),
                     mean(events.eventMeanHigh, spo2.scale.decimals, spo2.unit),
                     mean(events.eventMeanLow, spo2.scale.decimals, spo2.unit),
                     mean(events.eventMeanLengthSec, 0, QStringLiteral(" sec")))};
}

// Collects the texts that apply, then deals them out into columns. The order of the pushes is the
// reading order, down the first column and then on to the next. The event index is pushed in any
// case, so there is at least one text and one column.
void laySummary(ReportPages &pages, const OximetryReport &figures)
{
    constexpr size_t IN_COLUMN = 3;
    const auto &[rules, eventIndex, spo2, pulse] = figures;
    std::vector<SummaryText> texts;
    if (spo2)
        texts.push_back(desaturations(*spo2, rules));
    if (pulse && rules.pulse)
        texts.push_back(pulseEvents(*pulse, *rules.pulse));
    // One index serves both kinds of report. It is titled as a desaturation index as soon as there
    // is SpO2, even if pulse was evaluated too.
    texts.push_back({.title = spo2 ? QStringLiteral("Desaturation Index (event/hour):  ")
                                   : QStringLiteral("Pulse Event Index (event/hour):  "),
                     .besideTitle = twoDecimals(eventIndex),
                     .titlePoints = 9});
    // With SpO2 present the rules must have a threshold with a value limit, since both are
    // dereferenced here and again in charts().
    if (spo2) {
        const ParamDisplay &param = spo2->trend.stats.param;
        texts.push_back(
            timeBelowThreshold(spo2->times, *rules.threshold->valueLimit, param, pages.formatter()));
        texts.push_back(longDesaturations(spo2->averages, param));
    }

    // Rounds the number of columns up. With SpO2 and pulse there are 5 texts, so (5 + 3 - 1) / 3
    // gives 2 columns; texts 0 to 2 go to the first and 3 and 4 to the second. Rounding down would
    // leave index 1 outside the vector.
    std::vector<SummaryColumn> columns((texts.size() + IN_COLUMN - 1) / IN_COLUMN);
    for (size_t i = 0; i < texts.size(); ++i)
        columns[i / IN_COLUMN].emplace_back(std::move(texts[i]));
    ::laySummary(pages, columns);
}

// Pulse events get no direction of their own: legend and marks both use the Downward sign. Change
// them together, or the chart shows marks that its legend does not explain. The count covers the
// found events, not the excluded ones.
ReportChart pulseChart(const TrendSection &section, const RuleFindings &found, const ReportInput &input)
{
    ReportChart chart = chartWithArtifacts(section, input);
    for (const RuleEventSummary &summary : found.eventSummaries)
        chart.legend.push_back({EventSign::Downward, QStringLiteral("Delta of %1 %2")
                                                         .arg(summary.rule.valueLimit->triggerValue)
                                                         .arg(section.stats.param.unit)});
    for (const RuleEvent &event : found.events)
        chart.events.push_back({EventSign::Downward, event.startMs});
    chart.eventCount = static_cast<int>(found.events.size());
    return chart;
}

// Gives the SpO2 chart before the pulse chart, and an empty vector if the configuration does not
// show trends.
std::vector<ReportChart> charts(const OximetryReport &figures, const ReportConfiguration &configuration,
                                const ReportInput &input)
{
    std::vector<ReportChart> charts;
    if (!configuration.shows(ReportDisplayTypeEnum::TrendsAndNumbers))
        return charts;
    // The switch works in reverse: artifacts are marked on the charts only when the configuration
    // does not include artifact events.
    const bool marksArtifacts = !configuration.shows(ReportDisplayTypeEnum::IncludeArtifactEvents);
    // Copies the chart into the vector first and adds artifacts to that copy, which leaves the
    // finished chart at charts.back() for later changes.
    const auto add = [&](const ReportChart &chart, const std::vector<ReportEvent> &artifacts) {
        charts.push_back(chart);
        if (marksArtifacts)
            addArtifacts(charts.back(), artifacts);
    };
    if (const auto &spo2 = figures.spo2) {
        add(desaturationChart(spo2->trend, spo2->found, *figures.rules.threshold->valueLimit, input),
            spo2->artifactEvents);
        // Replaces the count set so far with the number of desaturations that the summary states,
        // so that chart and summary agree. It has to follow add(), because charts.back() is the
        // SpO2 chart only from then on.
        charts.back().eventCount = static_cast<int>(spo2->desaturations.events.size());
    }
    if (const auto &pulse = figures.pulse)
        add(pulseChart(pulse->trend, pulse->found, input), pulse->artifactEvents);
    return charts;
}

TableColumnSpec column(double width, Qt::Alignment side = Qt::AlignLeft)
{
    return {.width = width, .height = 4.8, .textAlignment = side | Qt::AlignBottom};
}

ReportTable table(const QString &title, const QStringList &header, std::vector<TableColumnSpec> columns)
{
    ReportTable table;
    table.title = title;
    table.header = header;
    table.columns = std::move(columns);
    table.spec.marginBetweenTitleAndTable = 1;
    return table;
}

ReportTable eventsByRange(const SpO2Part &part)
{
    const ParamDisplay &spo2 = part.trend.stats.param;
    ReportTable events = table(QStringLiteral("Events/ %1 Range").arg(spo2.label),
                               {labelWithUnit(spo2.label, spo2.unit), QStringLiteral("Events")},
                               {column(20, Qt::AlignRight), column(30)});
    // The lower end does not belong to the range but the upper one does, and the higher value is
    // printed first: low 85 and high 90 read "90 - 86". The high end must be set.
    for (const auto &[low, high, count] : part.eventsByLowest)
        events.rows.push_back({{QStringLiteral("%1 - %2").arg(*high).arg(low + 1), QString::number(count)}});
    return events;
}

ReportTable timesBelow(const SpO2Part &part)
{
    const ParamDisplay &spo2 = part.trend.stats.param;
    ReportTable times = table(
        QStringLiteral("Time of %1 Below").arg(spo2.label),
        {QStringLiteral("Below"), QStringLiteral("Time"), labelWithUnit(QStringLiteral("Time"), spo2.unit)},
        {column(20), column(25), column(25)});
    for (const auto &[threshold, timeMs, percent] : part.timesBelow)
        times.rows.push_back(
            {{QString::number(threshold), timeText(timeMs, part.times), twoDecimals(percent)}});
    return times;
}

// These durations do not go through timeText, because the valid time is itself one of the figures
// shown and need not be replaced by dashes when it is zero.
ReportTable dataQuality(const OximetryTimes &times)
{
    ReportTable quality = table(QStringLiteral("Data Quality"), {}, {column(42), column(60)});
    quality.columns.front().textBold = false;
    quality.columns.front().textColor = PaperColor::RULE;
    quality.rows = {
        {{QStringLiteral("Excluded due to artifact:"), durationOnClock(times.timeExcludedMs / 1000)}},
        {{QStringLiteral("Total valid:"), durationOnClock(times.timeValidMs / 1000)}}};
    return quality;
}

// Both duration tables have the same shape and differ in how a range is worded, so the caller
// passes that wording as textOf.
template <class TextOf>
ReportTable eventsByLength(const QString &title, const std::vector<EventsInRange> &counts, TextOf textOf)
{
    ReportTable events = table(title, {QStringLiteral("Duration in Seconds"), QStringLiteral("Events")},
                               {column(30, Qt::AlignRight), column(20)});
    for (const EventsInRange &range : counts)
        events.rows.push_back({{textOf(range), QString::number(range.numEvents)}});
    return events;
}

void layTables(ReportPages &pages, const SpO2Part &spo2, const ReportConfiguration &configuration)
{
    if (configuration.shows(ReportDisplayTypeEnum::DesatStatsTables))
        layTablesSideBySide(pages, {eventsByRange(spo2), timesBelow(spo2), dataQuality(spo2.times)});
    if (configuration.shows(ReportDisplayTypeEnum::DesatEventDurationTables)) {
        // Here the lower end belongs to the range and the upper one does not, unlike in
        // eventsByRange: low 10 and high 20 read "10 - 19". A range without an upper end reads "≥"
        // and its low value.
        const auto rangeText = [](const EventsInRange &range) {
            return range.high ? QStringLiteral("%1 - %2").arg(range.low).arg(*range.high - 1)
                              : QStringLiteral("≥%1").arg(range.low);
        };
        // Uses only the lower end, as these counts are for events of at least that length. Zero is
        // worded ">0" because "≥0" would tell the reader nothing.
        const auto leastText = [](const EventsInRange &range) {
            return range.low == 0 ? QStringLiteral(">0") : QStringLiteral("≥%1").arg(range.low);
        };
        layTablesSideBySide(pages, {eventsByLength(QStringLiteral("Desat Events Duration in Ranges"),
                                                   spo2.eventsByDuration, rangeText),
                                    eventsByLength(QStringLiteral("Desat Events Longer Than"),
                                                   spo2.eventsAtLeast, leastText)});
    }
}

} // namespace

// report.input is dereferenced even if the configuration shows no charts, so it must be set for
// every oximetry report.
void lay(ReportPages &pages, const Report &report, const OximetryReport &figures)
{
    laySummary(pages, figures);
    layCharts(pages, charts(figures, report.configuration, *report.input));
    if (figures.spo2)
        layTables(pages, *figures.spo2, report.configuration);
}
