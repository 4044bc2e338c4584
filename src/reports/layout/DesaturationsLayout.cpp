/*
 * Lays the desaturation report: a summary in two columns, then a chart and a table of the events
 * where the configuration shows them. The order of calls in lay() is the order of the blocks on
 * the pages, and the helpers before it only put computed figures into words. The rules kept with
 * the figures shape the wording: the threshold rule has to be there with its value limit, while
 * the drop rule is optional and switches the description and the table's titles to a longer form.
 */
#include "foundation/DurationText.h"
#include "reports/layout/DesaturationChart.h"
#include "reports/layout/EventTables.h"
#include "reports/layout/ReportLayouts.h"
#include "reports/painting/TextBlocks.h"
#include "trend/catalogue/Parameters.h"

namespace {

SummaryText description(const DesaturationsReport &figures)
{
    const OximetryRules &rules = figures.rules;
    const auto &[label, unit] = std::tie(figures.summary.param.label, figures.summary.param.unit);
    const int count = figures.summary.numEvents;
    const QString below = limitText(*rules.threshold->valueLimit);
    // With a drop of 4, the unit "%" and a limit of 89 this gives "drop by 4% or < 89". The unit
    // after the limit is added by the text below, for both forms alike.
    const QString rule =
        rules.drop
            ? QStringLiteral("drop by %1%2 or %3").arg(rules.drop->valueLimit->triggerValue).arg(unit, below)
            : below;
    // All four texts go into one arg() call, which does not search inserted texts for further
    // placeholders, so a unit of "%" does no harm.
    return {QStringLiteral("%1: %2 %3%4").arg(countText(count, QStringLiteral("Event")), label, rule, unit),
            desaturationDefinition(rules, figures.summary.param)};
}

QString timeAndPercent(qint64 ms, double percent)
{
    // Milliseconds beyond the last whole second are dropped. The last "%" has no digit after it
    // and so stays as a percent sign: 1.5 ends as "(1.50%)".
    return QStringLiteral("%1 (%2%)").arg(durationWithDays(ms / 1000), QString::number(percent, 'f', 2));
}

SummaryFigures statistics(const DesaturationsReport &figures)
{
    const OximetryRules &rules = figures.rules;
    const DesaturationSummary &stats = figures.summary;
    const ParamDisplay &param = stats.param;
    const QString label = labelWithUnit(param.label, param.unit);
    // A share of the time with valid data, not of the whole recording: 30 minutes below the limit
    // in 10 valid hours make 5%. The casts come first because a division of integers would cut the
    // share to 0.
    const double percentBelow = 100.0 * static_cast<double>(stats.durationBelowTriggerMs) /
                                static_cast<double>(stats.validDataTimeMs);
    return {QStringLiteral("Summary Statistics"),
            {{QStringLiteral("Desaturation Index"), QString::number(stats.eventIndex, 'f', 3) + "/h"},
             {QStringLiteral("Number of Desaturations"), QString::number(stats.numEvents)},
             {QStringLiteral("Lowest ") + label, valueText(stats.lowest, param.scale.decimals)},
             {QStringLiteral("Average ") + label, valueText(stats.average, param.scale.decimals)},
             {QStringLiteral("Time spent in Desat"),
              timeAndPercent(stats.totalDesatEventTimeMs, stats.percentTotalDesatEventTime)},
             {QStringLiteral("Time spent %1%2").arg(limitText(*rules.threshold->valueLimit), param.unit),
              timeAndPercent(stats.durationBelowTriggerMs, percentBelow)}}};
}

ReportTable table(const DateTimeFormatter &formatter, const DesaturationsReport &figures)
{
    using namespace TandelConstants;
    // The order here is the order of the columns after "DURATION". A parameter may stand here
    // twice, as PR does for its lowest and highest value.
    constexpr EventFigure FIGURES[] = {{SPO2_ID, &ParamStats::lowest},
                                       {PR_ID, &ParamStats::lowest},
                                       {PR_ID, &ParamStats::highest},
                                       {RR_ID, &ParamStats::lowest},
                                       {BRENN_ID, &ParamStats::lowest}};
    ReportTable table = ruleEventTable(formatter, figures.eventRows, FIGURES);

    const OximetryRules &rules = figures.rules;
    const ParamDisplay &param = figures.summary.param;
    const QString below = limitText(*rules.threshold->valueLimit) + param.unit;
    if (rules.drop) {
        // The label fills both places marked %1. The number goes in next, and the last call fills
        // %3 and %4 together.
        table.title = QStringLiteral("Desaturations %1 drop by %2%3 or %1 %4")
                          .arg(param.label)
                          .arg(rules.drop->valueLimit->triggerValue)
                          .arg(param.unit, below);
        table.subTitle =
            QStringLiteral("(for a minimum of %1)").arg(secondsText(rules.drop->timeLimit.triggerValue));
    } else {
        table.title = QStringLiteral("Desaturation ") + below;
        table.subTitle =
            QStringLiteral("(for minimum of %1 seconds)").arg(rules.threshold->timeLimit.triggerValue);
    }
    return table;
}

} // namespace

void lay(ReportPages &pages, const Report &report, const DesaturationsReport &figures)
{
    SummaryColumn descriptions = {description(figures)};
    // Without exclusions the line is left out, rather than printed with a zero.
    if (figures.numExcludedEvents > 0) {
        descriptions.emplace_back(SummaryText{.title = QStringLiteral("Events excluded due to artifact:  "),
                                              .besideTitle = QString::number(figures.numExcludedEvents),
                                              .titlePoints = 9});
    }
    laySummary(pages, {descriptions, {statistics(figures)}});

    const ReportConfiguration &configuration = report.configuration;
    if (configuration.shows(ReportDisplayTypeEnum::Trend)) {
        ReportChart chart = desaturationChart(figures.trendSection, figures.found,
                                              *figures.rules.threshold->valueLimit, *report.input);
        chart.eventCount = figures.summary.numEvents;
        // When the configuration includes artifact events they already count among the figures, so
        // they are marked apart only when it does not.
        if (!configuration.shows(ReportDisplayTypeEnum::IncludeArtifactEvents))
            addArtifacts(chart, figures.artifactEvents);
        layCharts(pages, {chart});
    }
    if (configuration.shows(ReportDisplayTypeEnum::Table))
        layTable(pages, table(pages.formatter(), figures));
}
