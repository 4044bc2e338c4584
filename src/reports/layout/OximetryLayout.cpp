#include "foundation/DurationText.h"
#include "reports/layout/DesaturationChart.h"
#include "reports/layout/ReportLayouts.h"
#include "reports/painting/Tables.h"
#include "reports/painting/TextBlocks.h"

using namespace TandelConstants;

namespace {

const ParamDisplay *findParam(const OximetryReport &report, int paramId)
{
    const auto param = report.paramIdDisplayMap.find(paramId);
    return param == report.paramIdDisplayMap.end() ? nullptr : &param->second;
}

QString secondsText(int seconds)
{
    return countText(seconds, QStringLiteral("second"));
}

SummaryText desaturations(const OximetryReport &report, const OximetryRuleSets &rules,
                          const ParamDisplay &spo2)
{
    const EventRuleset &drop = *rules.drop;
    QString text = QStringLiteral("Desaturation Event was defined as a drop in %1 by %2%3 for a minimum "
                                  "duration of %4")
                       .arg(spo2.label)
                       .arg(drop.valueRule->triggerValue)
                       .arg(spo2.dimension, secondsText(drop.timeRule.triggerValue));
    if (report.desatComboEventEnabled)
        text += QStringLiteral(" or a drop in %1 %2%3")
                    .arg(spo2.label, ruleText(*rules.threshold->valueRule), spo2.dimension);
    text += QStringLiteral(".\nTime window for baseline was defined as %1.")
                .arg(secondsText(*drop.windowSizeSeconds));
    const auto count = static_cast<qint64>(report.desaturations.events.size());
    return {QStringLiteral("%1 Desaturation %2:").arg(count).arg(plural(QStringLiteral("Event"), count)),
            text};
}

SummaryText pulseEvents(const OximetryReport &report, const EventRuleset &rule, const ParamDisplay &pulse)
{
    const std::vector<RuleEventSummary> &summaries = report.pulseEvents.eventSummaries;
    const int count = summaries.empty() ? 0 : summaries.front().numEvents;
    return {QStringLiteral("%1 Pulse %2:").arg(count).arg(plural(QStringLiteral("Event"), count)),
            QStringLiteral("Pulse event was defined as a drop in pulse rate by at least %1 %2 for a minimum "
                           "duration of %3. Time window for baseline was defined as %4.")
                .arg(rule.valueRule->triggerValue)
                .arg(pulse.dimension, secondsText(rule.timeRule.triggerValue),
                     secondsText(*rule.windowSizeSeconds))};
}

SummaryText timeBelowThreshold(const OximetrySubheader &times, const EventRule &threshold,
                               const ParamDisplay &spo2, const DateTimeFormatter &formatter)
{
    QString text =
        QStringLiteral("Accumulated time: ") + formatTimeDeltaHHMMSS(times.timeBelowThresholdMs / 1000);
    if (const std::optional<RuleEvent> &longest = times.longestDesatEvent)
        text += QStringLiteral("\nLong continuous event: %1, at %2")
                    .arg(formatTimeDeltaHHMMSS(longest->durationMs / 1000),
                         formatter.fromMillis(longest->startMs));
    return {QStringLiteral("%1 %2%3").arg(spo2.label, ruleText(threshold), spo2.dimension), text};
}

SummaryText longDesaturations(const OximetrySummaryStats &stats, const ParamDisplay &spo2)
{
    const EventAverageStats &events = stats.greaterThan3Min;
    const auto mean = [&](double value, int decimals, const QString &unit) {
        return events.numEvents ? valueText(value, decimals) + unit : valueText({}, decimals);
    };
    const QString event = QStringLiteral("Event");
    return {
        QStringLiteral("%1 Desat %2 > 3 Minutes").arg(events.numEvents).arg(plural(event, events.numEvents)),
        QStringLiteral("(%1 excluded due to artifact)\nMean high: %2\nMean low: %3\nMean length: %4")
            .arg(countText(stats.numExcludedEventsGreaterThan3Min, event),
                 mean(events.eventMeanHigh, spo2.scale.decimals, spo2.dimension),
                 mean(events.eventMeanLow, spo2.scale.decimals, spo2.dimension),
                 mean(events.eventMeanLengthSec, 0, QStringLiteral(" sec")))};
}

void laySummary(ReportPages &pages, const OximetryReport &report, const OximetryRuleSets &rules)
{
    constexpr size_t IN_COLUMN = 3;
    const ParamDisplay *spo2 = findParam(report, SPO2_UUID);
    const ParamDisplay *pulse = findParam(report, PR_UUID);
    std::vector<SummaryText> texts;
    if (spo2)
        texts.push_back(desaturations(report, rules, *spo2));
    if (pulse && rules.pulse)
        texts.push_back(pulseEvents(report, *rules.pulse, *pulse));
    texts.push_back({.title = spo2 ? QStringLiteral("Desaturation Index (event/hour):  ")
                                   : QStringLiteral("Pulse Event Index (event/hour):  "),
                     .text = QString::number(report.statsSection.eventIndex, 'f', 2),
                     .besideTitle = true,
                     .titlePoints = 9});
    if (spo2 && report.subheaderSection)
        texts.push_back(timeBelowThreshold(*report.subheaderSection, *rules.threshold->valueRule, *spo2,
                                           pages.formatter()));
    if (spo2)
        texts.push_back(longDesaturations(report.statsSection, *spo2));

    std::vector<SummaryColumn> columns((texts.size() + IN_COLUMN - 1) / IN_COLUMN);
    for (size_t i = 0; i < texts.size(); ++i)
        columns[i / IN_COLUMN].emplace_back(std::move(texts[i]));
    ::laySummary(pages, columns);
}

ReportChart pulseChart(const TrendSection &section, const RuleEvents &events, const LayoutOptions &options)
{
    ReportChart chart = chartOf(section, options);
    for (const RuleEventSummary &summary : events.eventSummaries)
        chart.legend.push_back({EventSign::Downward, QStringLiteral("Delta of %1 %2")
                                                         .arg(summary.ruleSet.valueRule->triggerValue)
                                                         .arg(section.stats.param.dimension)});
    for (const RuleEvent &event : events.eventDateRanges)
        chart.events.push_back({EventSign::Downward, event.startMs});
    return chart;
}

std::vector<ReportChart> charts(const OximetryReport &report, const LayoutOptions &options)
{
    std::vector<ReportChart> charts;
    if (report.spo2TrendSection) {
        charts.push_back(desaturationChart(*report.spo2TrendSection, report.desatEvents, options));
        if (!report.includeArtifactEvents)
            addArtifacts(charts.back(), report.spo2ArtifactEvents);
    }
    if (report.prTrendSection) {
        charts.push_back(pulseChart(*report.prTrendSection, report.pulseEvents, options));
        if (!report.includeArtifactEvents)
            addArtifacts(charts.back(), report.pulseArtifactEvents);
    }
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

ReportTable eventsByRange(const OximetryReport &report, const ParamDisplay &spo2)
{
    ReportTable events = table(QStringLiteral("Events/ %1 Range").arg(spo2.label),
                               {labelWithUnit(spo2.label, spo2.dimension), QStringLiteral("Events")},
                               {column(20, Qt::AlignRight), column(30)});
    for (const auto &[low, high, count] : report.desatEventLowRangesCounts)
        events.rows.push_back({{QStringLiteral("%1 - %2").arg(*high).arg(low + 1), QString::number(count)}});
    return events;
}

ReportTable timesBelow(const OximetryReport &report, const ParamDisplay &spo2)
{
    ReportTable times = table(QStringLiteral("Time of %1 Below").arg(spo2.label),
                              {QStringLiteral("Below"), QStringLiteral("Time (min)"),
                               labelWithUnit(QStringLiteral("Time"), spo2.dimension)},
                              {column(20), column(25), column(25)});
    for (const auto &[threshold, timeMs, percent] : report.spo2BelowThresholds)
        times.rows.push_back({{QString::number(threshold), formatTimeDeltaHHMMSS(timeMs / 1000),
                               QString::number(percent, 'f', 2)}});
    return times;
}

ReportTable dataQuality(const OximetrySubheader &times)
{
    ReportTable quality = table(QStringLiteral("Data Quality"), {}, {column(42), column(60)});
    quality.columns.front().textBold = false;
    quality.columns.front().textColor = PaperColor::RULE;
    quality.rows = {
        {{QStringLiteral("Excluded due to artifact:"), formatTimeDeltaHHMMSS(times.timeExcludedMs / 1000)}},
        {{QStringLiteral("Total valid:"), formatTimeDeltaHHMMSS(times.timeValidMs / 1000)}}};
    return quality;
}

template <class TextOf>
ReportTable eventsByLength(const QString &title, const std::vector<EventsInRange> &counts, TextOf textOf)
{
    ReportTable events = table(title, {QStringLiteral("Duration in Seconds"), QStringLiteral("Events")},
                               {column(30, Qt::AlignRight), column(20)});
    for (const EventsInRange &range : counts)
        events.rows.push_back({{textOf(range), QString::number(range.numEvents)}});
    return events;
}

void layTables(ReportPages &pages, const OximetryReport &report, const ReportConfiguration &configuration,
               const ParamDisplay &spo2)
{
    if (configuration.shows(ReportDisplayTypeEnum::DesatStatsTables)) {
        std::vector<ReportTable> tables = {eventsByRange(report, spo2), timesBelow(report, spo2)};
        if (report.subheaderSection)
            tables.push_back(dataQuality(*report.subheaderSection));
        layTablesSideBySide(pages, tables);
    }
    if (configuration.shows(ReportDisplayTypeEnum::DesatEventDurationTables)) {
        const auto rangeText = [](const EventsInRange &range) {
            return range.high ? QStringLiteral("%1 - %2").arg(range.low).arg(*range.high)
                              : QStringLiteral("≥%1").arg(range.low);
        };
        const auto leastText = [](const EventsInRange &range) {
            return range.low == 0 ? QStringLiteral(">0") : QStringLiteral("≥%1").arg(range.low);
        };
        layTablesSideBySide(pages,
                            {eventsByLength(QStringLiteral("Desat Events Duration in Ranges"),
                                            report.desatEventDurationCounts, rangeText),
                             eventsByLength(QStringLiteral("Desat Events Longer Than"),
                                            report.desatEventDurationGreaterThanEqualCounts, leastText)});
    }
}

} // namespace

void lay(ReportPages &pages, const Report &report, const OximetryReport &figures,
         const LayoutOptions &options)
{
    laySummary(pages, figures, extractRuleSets(report.configuration.eventRuleSets));
    layCharts(pages, charts(figures, options));
    if (const ParamDisplay *spo2 = findParam(figures, SPO2_UUID))
        layTables(pages, figures, report.configuration, *spo2);
}
