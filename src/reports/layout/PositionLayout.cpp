/*
 * Lays out a position report: summary columns, the position chart, a row of histograms and the
 * tables of stays. lay() draws the summary first and the rest below it as far as the configuration
 * shows it. Histograms and tables are built before the choice of a page break, which depends on
 * whether both have anything to show. The helpers only read the report's figures and return values
 * to paint, so the order on the page is settled in lay() alone.
 */
#include "charts/PositionLine.h"
#include "foundation/DurationText.h"
#include "reports/layout/EventTables.h"
#include "reports/layout/ReportLayouts.h"
#include "reports/layout/TrendCharts.h"
#include "reports/painting/Histograms.h"
#include "reports/painting/TextBlocks.h"

#include <algorithm>
#include <cmath>

using Orvane::Position;
using Show = ReportDisplayTypeEnum;

namespace {

// The order of the histogram bars from left to right.
constexpr Position SIDES[] = {Position::LEFT, Position::SUPINE, Position::RIGHT};
constexpr double MS_PER_MINUTE = 60'000;

// Part seconds are dropped before the duration is put into words, so 59,900 ms counts as 59
// seconds.
QString lengthText(qint64 ms)
{
    return durationInWords(ms / 1000, true);
}

// Gives one summary column of three blocks. A row with an empty value and true as its third field
// is a heading inside its block, which is why the blocks' own titles are empty.
SummaryColumn monitoring(const PositionSummary &summary)
{
    const SummaryFigures turning{
        {},
        {{QStringLiteral("Number of falls:"), QString::number(summary.numFallEvents)},
         {QStringLiteral("Time in compliance:"),
          QString::number(summary.inComplianceTimePercent(), 'f', 2) + QLatin1Char('%')},
         {QStringLiteral("Total Turns:"), QString::number(summary.totalTurns)},
         {QStringLiteral("Turns/hour:"), QString::number(summary.turnsPerHour(), 'f', 2)}}};
    const SummaryFigures totalTime{
        {},
        {{QStringLiteral("Total Time"), {}, true},
         {QStringLiteral("Monitored:"), lengthText(summary.validDataTimeMs)},
         {QStringLiteral("In compliance:"), lengthText(summary.inComplianceTimeMs)},
         {QStringLiteral("Out of compliance:"), lengthText(summary.outOfComplianceTimeMs())}}};
    const SummaryFigures exceptions{
        {},
        {{QStringLiteral("Sensor Exceptions"), {}, true},
         {QStringLiteral("Sensor on standby:"), lengthText(summary.sensorStandbyTimeMs)},
         {QStringLiteral("Sensor off/disconnected:"), lengthText(summary.sensorOffTimeMs)}}};
    return {turning, totalTime, exceptions};
}

// Gives the second summary column: the definition, the counted events and the time at restricted
// angles. The same threshold in minutes labels both event rows, so together they split the events
// into those up to it and those beyond it.
SummaryColumn nonCompliance(const DueTurns &turns, PerSide<AngleViolations> violations)
{
    const SummaryText definition{
        .title = QStringLiteral("Non Compliance Events"),
        .text = QStringLiteral("An event is defined by a patient remaining in the same position \n"
                               "longer than the position duration set on device."),
        .titlePoints = 8,
        .textPoints = 8};
    // The average is optional and becomes dashes when it is missing, whereas the counts and the
    // index are printed even when they are zero.
    const SummaryFigures events{
        {},
        {{QStringLiteral("Events ≤ %1min").arg(turns.eventThresholdMinutes),
          QString::number(turns.numEventsLessThanEqualThreshold)},
         {QStringLiteral("Events > %1min").arg(turns.eventThresholdMinutes),
          QString::number(turns.greaterThanThresholdEventTimes.size())},
         {QStringLiteral("Average length"),
          turns.averageLengthMs ? lengthText(*turns.averageLengthMs) : DASHES},
         {QStringLiteral("Event index (events/hour)"), QString::number(turns.eventIndex, 'f', 1)}}};
    SummaryFigures restricted;
    for (const Position side : {Position::LEFT, Position::RIGHT, Position::SUPINE}) {
        // Each side gets a row even without violations, with the time first and the number of
        // events in brackets.
        const auto [count, timeMs] = violations[side];
        restricted.rows.push_back(
            {QStringLiteral("Restricted body angle (%1):").arg(label(side).toLower()),
             QStringLiteral("%1 (%2)").arg(lengthText(timeMs), countText(count, QStringLiteral("event")))});
    }
    return {definition, events, restricted};
}

// In the colours of the risk; thinner where more time stands on the page.
ReportChart chart(const PositionReport &figures)
{
    constexpr EventSign TURN = EventSign::Upward;
    // Has to run from the most hours to the fewest, because the first entry that fits is taken. A
    // span of 30 hours fails 48 and takes 12, so its line is 3 wide; 50 hours give 1.5. The entry
    // for 0 hours catches short spans, and without it the search could end past the array.
    constexpr std::pair<int, double> WIDTHS[] = {{48, 1.5}, {12, 3}, {4, 4}, {2, 5}, {0, 8}}; // from hours on
    const TrendSection &angles = figures.trendSection;
    const ParamDisplay &param = angles.stats.param;
    // figures.sensor must be set, as the vertical range, the line and the restricted zones are all
    // taken from it. Line and zones thus share the scale of the same sensor.
    ReportChart chart{
        .header = ParamFigures{param.label, QColor::fromRgb(param.color)},
        .span = angles.span,
        .range = {figures.sensor->trendViewMin, figures.sensor->trendViewMax},
        .rangeNames = {QStringLiteral("Right"), QStringLiteral("Supine"), QStringLiteral("Left")},
        .layers = positionLine(*figures.sensor, angles.samples),
        .restrictedZones = restrictedZoneBands(*figures.sensor, angles.span),
        .legend = {{TURN, QStringLiteral("Turn Due")}},
        .size = ChartSize::OrvaneBig};
    // Durations are in milliseconds, so the divisor is 60 times 60,000: 108,000,000 ms are 30
    // hours.
    const double hours = static_cast<double>(angles.durationMs()) / (60 * MS_PER_MINUTE);
    const auto width =
        std::ranges::find_if(WIDTHS, [&](const auto &candidate) { return hours >= candidate.first; });
    for (ChartSeries &line : chart.layers)
        line.width = width->second;
    // A turn that fell due before the span began is moved to its start, so it is marked at the
    // left edge instead of outside the chart. It still counts in eventCount.
    for (const qint64 ms : figures.turnDueEventTimes)
        chart.events.push_back({TURN, std::max(ms, chart.span.startMs)});
    chart.eventCount = static_cast<int>(figures.turnDueEventTimes.size());
    return chart;
}

// One bar for each side, with room between them.
template <class TextOf>
Histogram histogram(const ParamDisplay &param, const QString &title, double highest, PerSide<double> amounts,
                    TextOf textOf)
{
    Histogram histogram{.title = title,
                        .range = {0, 8},
                        .highest = highest,
                        .color = QColor::fromRgb(param.color),
                        .isFilled = false};
    // Bars are 1 wide and begin 3 apart, at 1, 4 and 7. The last one ends at 8, the end of the
    // range, so another side or a wider step would need a larger range.
    double left = 1;
    for (const Position side : SIDES) {
        histogram.bars.push_back(
            {{left, left + 1}, amounts[side], label(side) + QLatin1Char('\n') + textOf(side)});
        left += 3;
    }
    return histogram;
}

// Builds up to two histograms from the same three times, one of the time itself and one of its
// share. Amounts and shares are computed for both before the configuration is asked.
std::vector<Histogram> histograms(const PositionReport &figures, const ReportConfiguration &configuration)
{
    constexpr double LEAST_MINUTES = 5;
    const ParamDisplay &param = figures.trendSection.stats.param;
    PerSide<qint64> times = figures.sideTimesMs;
    const auto longest = static_cast<double>(std::max({times.left, times.supine, times.right}));
    const auto total = static_cast<double>(times.left + times.supine + times.right);
    // The longest side chooses the unit for all three, so the bars stay comparable. With 4.5
    // minutes as the longest, 270,000 ms is below the 300,000 needed and the bars count seconds,
    // 270 for that side.
    const bool hasMinutes = longest >= LEAST_MINUTES * MS_PER_MINUTE;
    const double unitMs = hasMinutes ? MS_PER_MINUTE : 1000;
    PerSide<double> amounts;
    PerSide<double> shares;
    for (const Position side : SIDES) {
        const auto time = static_cast<double>(times[side]);
        amounts[side] = std::trunc(time / unitMs);
        // With no time on any side the shares are 0, which avoids a division by zero.
        shares[side] = total > 0 ? 100 * time / total : 0;
    }

    std::vector<Histogram> histograms;
    if (configuration.shows(Show::Histogram_ActualTime)) {
        // The axis reaches a tenth above the longest bar, cut to a whole number: 270 seconds give
        // 297. It is at least 1, so that a report without times still has an axis with some
        // height. The text under a bar gives the full duration, not the cut amount.
        histograms.push_back(histogram(param,
                                       hasMinutes ? QStringLiteral("Total Time (minutes)")
                                                  : QStringLiteral("Total Time (seconds)"),
                                       std::max(1.0, std::trunc(longest / unitMs * 1.1)), amounts,
                                       [&](Position side) { return lengthText(times[side]); }));
    }
    if (configuration.shows(Show::Histogram_PercentTime)) {
        histograms.push_back(histogram(param, QStringLiteral("% Time"), 100, shares, [&](Position side) {
            // Shares are rounded one by one and need not add up to 100: three equal times read 33%
            // each.
            return QStringLiteral("%1%").arg(std::lround(shares[side]));
        }));
    }
    return histograms;
}

// Used for both lists of stays. Header, columns and cells must stay in step: the position comes
// first, timeCells has to supply start, end and duration, and the time over the limit comes last.
ReportTable table(const DateTimeFormatter &formatter, const QString &title,
                  const std::vector<PositionStay> &stays)
{
    const double date = dateWidth(formatter);
    ReportTable table;
    table.title = title;
    table.header = QStringList{QStringLiteral("POSITION"), QStringLiteral("START"), QStringLiteral("END"),
                               QStringLiteral("DURATION"), QStringLiteral("TIME OVER LIMIT")};
    table.columns = {{18}, {date}, {date}, {18}, {50}};
    for (const PositionStay &stay : stays) {
        // Compared in whole seconds, so a stay that is 999 ms over the limit shows dashes and not
        // a duration of zero.
        const qint64 overLimitSec = stay.timeOverLimitMs / 1000;
        QStringList cells{label(stay.position)};
        cells += timeCells(formatter, {stay.startMs, stay.endMs});
        cells += overLimitSec > 0 ? durationWithDays(overLimitSec) : DASHES;
        table.rows.push_back({cells});
    }
    return table;
}

std::vector<ReportTable> tables(const DateTimeFormatter &formatter, const PositionReport &figures,
                                const ReportConfiguration &configuration)
{
    std::vector<ReportTable> tables;
    // A table without stays is left out altogether, so an empty result means that lay() needs no
    // page for tables.
    if (configuration.shows(Show::Orvane_PositionTable) && !figures.positionStays.empty()) {
        QString title = QStringLiteral("Time In Position");
        // The title mentions the filter only if a shortest duration was set, so that a reader
        // knows that brief stays are missing from the list.
        if (const std::optional<int> shortest = figures.positionDurationThresholdSec)
            title += QStringLiteral(" (filtered out positions with duration ≤ %1 seconds)").arg(*shortest);
        tables.push_back(table(formatter, title, figures.positionStays));
    }
    if (configuration.shows(Show::Orvane_OutOfComplianceTable) && !figures.positionsOverTarget.empty())
        tables.push_back(table(formatter,
                               QStringLiteral("Time In Position out of compliance ≥ %1 mins")
                                   .arg(figures.positionOutOfComplianceTargetMinutes),
                               figures.positionsOverTarget));
    return tables;
}

} // namespace

void lay(ReportPages &pages, const Report &report, const PositionReport &figures)
{
    const bool hasTrend = report.configuration.shows(Show::Trend);
    // The interval is stated only when the report covers less than the full duration.
    if (figures.timeInterval != TimeInterval::FULL_DURATION)
        layInterval(pages, figures.trendSection.span);
    laySummary(pages,
               {monitoring(figures.summary), nonCompliance(figures.dueTurns, figures.angleViolations)});
    if (hasTrend)
        layCharts(pages, {chart(figures)});
    pages.moveDown(5);
    const std::vector<Histogram> times = histograms(figures, report.configuration);
    layHistogramRow(pages, times);
    const std::vector<ReportTable> positions = tables(pages.formatter(), figures, report.configuration);
    // Chart, histograms and tables together call for a new page before the tables. If one of the
    // three is missing, the tables follow on the same page.
    if (hasTrend && !times.empty() && !positions.empty())
        pages.newPage();
    for (const ReportTable &table : positions)
        layTable(pages, table);
}
