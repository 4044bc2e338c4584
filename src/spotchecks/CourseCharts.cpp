/*
 * Builds the charts of a single check that recorded a course, and the time they span. courseCharts
 * chooses by the class of the check: a screening gets a chart for each trend of its sites, a
 * Zazudav check gets its saturation over the target band and its pulse below. The saturation line
 * is cut into coloured pieces, since a series has one colour. courseSpan is asked separately and
 * makes the same distinction. All times are in milliseconds, counted from the check's own time
 * stamp where a minute matters.
 */
#include "spotchecks/CourseCharts.h"

#include "spotchecks/SpotCheckContent.h"
#include "trend/SpotCheckFigures.h"

#include <cmath>

namespace {

using Runs = std::vector<std::vector<Sample>>;

constexpr qint64 MINUTE_MS = 60'000;

QVariantList labelOf(const QString &text)
{
    return {QVariant::fromValue(MeasuredValue{text, {}, Qt::white})};
}

// Newborn screening

std::vector<SpotCheckChart> screeningCharts(const CCHDSpotCheck &screening)
{
    std::vector<SpotCheckChart> charts;
    for (const SpotCheckChannel &site : screening.channels) {
        for (const Parameter &trend : site.params) {
            if (!trend.canBeTrended)
                continue;
            const std::span<const Sample> compared = comparedStretch(screening, trend);
            // The same trend is drawn twice: thin over its whole length, and thick where the
            // stretch is compared. Half the height for each chart lets two of them fill the
            // screen.
            charts.push_back(
                {.icon = siteIcon(site.id),
                 .labels = labelOf(site.dataLabel),
                 .unit = QStringLiteral("SpO₂ %"),
                 .range = {lowestOnAxis(screening), trend.trendViewMax},
                 .series = {seriesOf(ChartMark::Line, 0xFFFFFF, 1, {trend.samples}),
                            seriesOf(ChartMark::Line, 0xFFFFFF, 5, {{compared.begin(), compared.end()}})},
                 .share = 0.5});
        }
    }
    return charts;
}

// Zazudav

bool isOutOfBand(const ZazudavSpotCheck &check, const Sample &sample)
{
    // Takes the target of the minute in which the sample lies, and compares with the band at that
    // very time. A value on the edge is still in the band.
    const qint64 sinceStart = sample.ms - check.header.timeStamp;
    const auto slopes = check.getTargetRangeSlopes(ZazudavSpotCheck::getCurrMinuteTarget(sinceStart));
    if (!slopes || !slopes->isValid())
        return false; // nor is it counted as such
    const auto band = check.funcSpo2TargetLine(sinceStart);
    return sample.value < band->targetMin.value || sample.value > band->targetMax.value;
}

// White until the first target, then green in the band and red out of it.
ChartSeriesList saturationCourse(const ZazudavSpotCheck &check, const Parameter &saturation)
{
    std::vector<Sample> points;
    // Both lists must be in order of time for the merge. The added points divide the line further,
    // so that its colour can change between two samples.
    std::ranges::merge(saturation.samples, check.Spo2RangeIntersectionPoints, std::back_inserter(points), {},
                       &Sample::ms, &Sample::ms);
    // Points without a value go before the pieces are made, so the line runs straight from the
    // last value to the next.
    std::erase_if(points, [](const Sample &point) { return std::isnan(point.value); });

    std::map<quint32, Runs> pieces; // by colour
    quint32 lastColor = 0;
    for (size_t i = 1; i < points.size(); ++i) {
        const Sample &from = points[i - 1];
        const Sample &to = points[i];
        // Two points of one time, such as a sample and an added point, have no stretch between
        // them to colour.
        if (from.ms == to.ms)
            continue;
        // The middle decides for the whole piece, because its ends may lie on the edge of the
        // band. From 90 at 1000 ms to 94 at 3000 ms, the value 92 at 2000 ms is judged.
        const Sample middle{(from.ms + to.ms) / 2, (from.value + to.value) / 2};
        const quint32 color = from.ms < check.header.timeStamp + MINUTE_MS ? 0xFFFFFF
                              : isOutOfBand(check, middle)                 ? 0xE50000
                                                                           : 0x2FF969;
        Runs &runs = pieces[color];
        // A new colour opens a run at the point where the former one ended, so the line has no
        // gap. The initial 0 is none of the three colours, hence the first piece opens a run too
        // and runs.back() exists.
        if (color != lastColor)
            runs.push_back({from});
        runs.back().push_back(to);
        lastColor = color;
    }
    ChartSeriesList course;
    for (auto &[color, runs] : pieces)
        course.push_back(seriesOf(ChartMark::Line, color, 2, std::move(runs)));
    return course;
}

ChartSeries targetBand(const ZazudavSpotCheck &check)
{
    std::vector<Sample> upper;
    std::vector<Sample> lower;
    // Each target gives one corner to either edge, at the time it starts.
    for (const auto &[minute, target] : check.Spo2MinuteTargets) {
        upper.push_back({target.targetStartTimeMs, target.targetMax});
        lower.push_back({target.targetStartTimeMs, target.targetMin});
    }
    return bandOf({std::move(upper)}, {std::move(lower)}, 0x3A4055);
}

// What there is of these counts.
ValueRange rangeOf(const ValueStats &stats, std::optional<double> low, std::optional<double> high,
                   const Parameter &param)
{
    // fmin and fmax pass over a NaN if the other number is valid, so an absent limit drops out.
    // Values from 88 to 97 with a target of 90 to 95 give 88 to 97. Where nothing was counted, or
    // all values are equal, the comparison fails and the parameter's usual range is taken.
    const ValueRange range{std::fmin(stats.lowest, low.value_or(qQNaN())),
                           std::fmax(stats.highest, high.value_or(qQNaN()))};
    return range.low < range.high ? range : ValueRange{param.trendViewMin, param.trendViewMax};
}

std::vector<SpotCheckChart> zazudavCharts(const ZazudavSpotCheck &check)
{
    std::vector<SpotCheckChart> charts;
    if (const Parameter *saturation = check.spo2()) {
        charts.push_back(
            {.labels = labelOf(saturation->dataLabel),
             .unit = saturation->unitLabel,
             .range = rangeOf(check.spo2Stats, check.spo2TargetMin(), check.spo2TargetMax(), *saturation),
             .series = {targetBand(check)},
             .share = 0.8});
        // The pieces follow the band in the list of series.
        std::ranges::move(saturationCourse(check, *saturation), std::back_inserter(charts.back().series));
    }
    if (const Parameter *pulse = check.pulse()) {
        charts.push_back({.labels = labelOf(pulse->dataLabel),
                          .unit = pulse->unitLabel,
                          .range = rangeOf(check.prStats, {}, {}, *pulse),
                          .series = {seriesOf(ChartMark::Line, 0xCFCFCF, 2, {pulse->samples})},
                          .share = 0.2});
    }
    return charts;
}

} // namespace

std::vector<SpotCheckChart> courseCharts(const SpotCheck &check)
{
    // The reference cast below throws std::bad_cast for any other kind, so this is for checks that
    // recordCourses accepts.
    if (const auto *screening = dynamic_cast<const CCHDSpotCheck *>(&check))
        return screeningCharts(*screening);
    return zazudavCharts(dynamic_cast<const ZazudavSpotCheck &>(check));
}

TimeRange courseSpan(const SpotCheck &check)
{
    const qint64 start = check.header.timeStamp;
    // Zazudav spans one minute for each of its targets, however long it was measured.
    if (dynamic_cast<const ZazudavSpotCheck *>(&check))
        return {start, start + ZazudavSpotCheckConstants::SPO2_NUM_TARGETS * MINUTE_MS};
    // A screening lasts until the latest of its trends ends. The last sample counts as the latest,
    // which needs samples in order of time; without samples the span has no length.
    qint64 end = start;
    for (const SpotCheckChannel &site : check.channels) {
        for (const Parameter &trend : site.params) {
            if (!trend.samples.empty())
                end = std::max(end, trend.samples.back().ms);
        }
    }
    return {start, end};
}
