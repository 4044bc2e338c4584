/*
 * Builds the series that charts draw, and thins long runs to what a plot can show. Runs worked out
 * for a chart lie in a shared block in `storage` and the series holds spans into it, so a copied
 * series stays valid without copying samples. thinnedRun cuts a run into pixel columns by time and
 * lets addColumn pick up to four samples of each.
 */
#include "charts/ChartSeries.h"

#include <algorithm>
#include <cmath>

namespace {

// What one pixel of a line needs of its samples. A missing value among others leaves the pixel filled.
void addColumn(std::vector<Sample> &line, std::span<const Sample> column)
{
    const Sample *first = column.data();
    const Sample *last = &column.back();
    // A column of nothing but NaN shrinks to its last sample, which goes out as one NaN and so
    // keeps the break in the line.
    while (first != last && std::isnan(first->value))
        ++first;
    while (first != last && std::isnan(last->value))
        --last;
    const Sample *lowest = first;
    const Sample *highest = first;
    double low = first->value;
    double high = first->value;
    for (const Sample *sample = first; sample != last; ++sample) {
        const double value = sample->value;
        if (value < low) {
            low = value;
            lowest = sample;
        } else if (value > high) {
            high = value;
            highest = sample;
        }
    }
    // In order of time, so equal picks are neighbours and the loop below drops the repeats. Of
    // three samples with the same value, the first and the last remain.
    const auto [earlier, later] = std::minmax(lowest, highest);
    const Sample *former = nullptr;
    for (const Sample *sample : {first, earlier, later, last}) {
        if (sample != former)
            line.push_back(*sample);
        former = sample;
    }
}

} // namespace

void ChartSeries::setOwnRuns(std::vector<std::vector<Sample>> own)
{
    std::erase_if(own, [](const std::vector<Sample> &run) { return run.empty(); });
    // Moved to their final place before the spans are taken, since those point into these vectors.
    const auto kept = std::make_shared<const std::vector<std::vector<Sample>>>(std::move(own));
    runs.assign(kept->begin(), kept->end());
    storage = kept;
}

ChartSeries seriesOf(ChartMark mark, quint32 color, double width, std::vector<std::vector<Sample>> ownRuns)
{
    ChartSeries series{.mark = mark, .color = color, .width = width};
    series.setOwnRuns(std::move(ownRuns));
    return series;
}

ChartSeries bandOf(std::vector<std::vector<Sample>> upper, std::vector<std::vector<Sample>> lower,
                   quint32 color)
{
    // Empty runs are kept here: dropping one would pair the later edges wrongly.
    struct Edges {
        std::vector<std::vector<Sample>> upper;
        std::vector<std::vector<Sample>> lower;
    };
    const auto edges = std::make_shared<const Edges>(Edges{std::move(upper), std::move(lower)});
    return {.mark = ChartMark::Band,
            .color = color,
            .runs = SampleRuns(edges->upper.begin(), edges->upper.end()),
            .lowerEdge = SampleRuns(edges->lower.begin(), edges->lower.end()),
            .storage = edges};
}

std::vector<Sample> thinnedRun(std::span<const Sample> run, TimeRange span, double pixels)
{
    if (span.endMs <= span.startMs || !(pixels > 0))
        return {};
    auto first = std::ranges::lower_bound(run, span.startMs, {}, &Sample::ms);
    auto last = std::ranges::upper_bound(run, span.endMs, {}, &Sample::ms);
    if (first != run.begin())
        --first;
    if (last != run.end())
        ++last;
    // A column gives at most four samples, so up to this count thinning would save nothing: on
    // 1000 pixels, up to 4000 samples are copied as they are.
    if (static_cast<double>(last - first) <= 4 * pixels)
        return {first, last};

    std::vector<Sample> line;
    line.reserve(static_cast<size_t>(4 * pixels) + 8);
    const double pixelMs = static_cast<double>(span.endMs - span.startMs) / pixels;
    const auto startMs = static_cast<double>(span.startMs);
    std::ptrdiff_t usualCount = 1; // samples come steadily, so the next column ends as soon as the former one
    for (auto begin = first; begin != last;) {
        const double column = std::floor((static_cast<double>(begin->ms) - startMs) / pixelMs);
        const auto endMs = static_cast<qint64>(std::ceil(startMs + (column + 1) * pixelMs));
        // Spares a search to the end of the run: if the sample at `usualCount` already lies beyond
        // the column, the column ends there or earlier. After a column of 10 samples the count is
        // 11, so the next may hold one more.
        const bool isUsual = last - begin > usualCount && begin[usualCount].ms >= endMs;
        // Starting after `begin` makes each pass take at least one sample, however the column's
        // end was rounded.
        const auto end = std::ranges::lower_bound(std::next(begin), isUsual ? begin + usualCount : last,
                                                  endMs, {}, &Sample::ms);
        usualCount = end - begin + 1;
        addColumn(line, {begin, end});
        begin = end;
    }
    return line;
}
