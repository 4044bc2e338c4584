/*
 * Sorts the samples of each chosen parameter into ranges of values and tells how much time fell
 * into each. Both public reports run through binnedTimesReport, which fetches the samples, picks
 * the edges and asks binnedTimesSection for a section. That one counts with countPerBin and turns
 * the counts into percent or seconds. Parameters that are not found or have no valid sample are
 * left out, and without any section there is no report.
 */
#include "reports/computation/BinnedTimes.h"

#include "trend/catalogue/Parameters.h"

#include <algorithm>
#include <cmath>
#include <limits>
#include <numeric>

namespace {

std::vector<double> binEdges(const Parameter &param)
{
    constexpr double INFINITE = std::numeric_limits<double>::infinity();
    if (param.id == TandelConstants::SORRIT_ID)
        return {-INFINITE, 0.1, 0.2, 0.3, 0.4, 0.5, 0.6, 0.7, 0.8, 0.9, INFINITE};
    // Bins are one unit wide, and the added 1 gives the largest value a bin of its own. A range of
    // 0 to 100 yields the edges 0 to 101, thus 102 edges and 101 bins.
    const double lowest = std::round(param.smallestPossibleValue);
    const double highest = std::round(param.largestPossibleValue + 1);
    std::vector<double> edges(static_cast<size_t>(highest - lowest) + 1);
    std::iota(edges.begin(), edges.end(), lowest);
    return edges;
}

std::optional<BinnedTimesReport> binnedTimesReport(const ReportInput &input,
                                                   const ReportConfiguration &configuration, BinType binType,
                                                   const QString &unit)
{
    BinnedTimesReport report{unit, {}};
    for (const int paramId : configuration.paramIds) {
        const Parameter *param = input.findParam(configuration.channelId, paramId);
        if (!param)
            continue;
        const SampleRuns runs = input.window.samplesOf(*param, configuration.channelId);
        if (auto section = binnedTimesSection(*param, runs, binEdges(*param), binType, input.periodMs()))
            report.sections.push_back(std::move(*section));
    }
    return report.sections.empty() ? std::nullopt : std::optional(std::move(report));
}

} // namespace

BinCounts countPerBin(const SampleRuns &runs, std::span<const double> edges)
{
    const auto lastEdge = static_cast<int>(edges.size()) - 1;
    // Taken from the second and third edge, since the first may be infinite. This needs at least
    // three edges.
    const double edgesPerUnit = 1 / (edges[2] - edges[1]);
    std::vector<qint64> samples(edges.size() + 1); // below each edge, and above all
    for (const std::span<const Sample> run : runs) {
        for (const auto &[ms, value] : run) {
            // NaN does not count as valid, and it would pass both comparisons below into a cast to
            // int that is undefined for it.
            if (std::isnan(value))
                continue;
            // The nearest edge is reckoned, not searched; it tells on which side of it the value lies.
            const double place = (value - edges[1]) * edgesPerUnit + 1.5;
            // Clamped before the cast, as a double beyond the range of int must not be cast. With
            // edges at -inf, 0.1, 0.2, 0.3 and so on, 0.26 has place 3.1 and nearest edge 3; it
            // lies below 0.3 and goes to slot 3, the bin from 0.2 to 0.3. Rounding errors halfway
            // between two edges do no harm: either neighbour leads to the same slot.
            const int nearest = place < 0 ? 0 : place > lastEdge ? lastEdge : static_cast<int>(place);
            ++samples[nearest + (value >= edges[nearest] ? 1 : 0)];
        }
    }
    // The two outer slots hold values outside the edges. They are no bins but count as valid, so
    // the percentages can add up to less than 100.
    return {{samples.begin() + 1, samples.end() - 1},
            std::accumulate(samples.begin(), samples.end(), qint64(0))};
}

// Needs at least one bin, because the found element is read without a check.
double BinnedTimesSection::maxBinValue() const
{
    return std::ranges::max_element(binnedValues, {}, &BinValue::value)->value;
}

std::optional<BinnedTimesSection> binnedTimesSection(const Parameter &param, const SampleRuns &runs,
                                                     std::span<const double> edges, BinType binType,
                                                     qint64 periodMs)
{
    const BinCounts counts = countPerBin(runs, edges);
    if (counts.valid == 0)
        return std::nullopt;
    BinnedTimesSection section{ParamDisplay(param), binType, {}};
    for (size_t bin = 0; bin < counts.samples.size(); ++bin) {
        const qint64 samples = counts.samples[bin];
        // Multiplied before dividing, or periods below a second would become 0. Three samples of
        // 500 ms give 1 second; the rest is dropped.
        const qint64 seconds = samples * periodMs / 1000;
        const double value = binType == BinType::PERCENT_TIMES
                                 ? 100. * static_cast<double>(samples) / static_cast<double>(counts.valid)
                                 : static_cast<double>(seconds);
        section.binnedValues.push_back({edges[bin], edges[bin + 1], value});
    }
    return section;
}

std::optional<BinnedTimesReport> percentTimesReport(const ReportInput &input,
                                                    const ReportConfiguration &configuration)
{
    return binnedTimesReport(input, configuration, BinType::PERCENT_TIMES, QStringLiteral("%"));
}

std::optional<BinnedTimesReport> actualTimesReport(const ReportInput &input,
                                                   const ReportConfiguration &configuration)
{
    return binnedTimesReport(input, configuration, BinType::ACTUAL_TIMES_SEC, QStringLiteral("minutes"));
}
