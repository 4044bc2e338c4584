#include "charts/AreaBelowLimit.h"

#include <cmath>

namespace {

// Both edges of one area after the other.
using Edges = std::vector<std::vector<Sample>>;

Sample crossing(const Sample &from, const Sample &to, double limit)
{
    const double share = (limit - from.value) / (to.value - from.value);
    return {from.ms + std::llround(static_cast<double>(to.ms - from.ms) * share), limit};
}

void addAreas(Edges &edges, std::span<const Sample> run, double limit)
{
    std::vector<Sample> lower;
    const auto closeArea = [&] {
        if (lower.empty())
            return;
        edges.push_back({{lower.front().ms, limit}, {lower.back().ms, limit}});
        edges.push_back(std::exchange(lower, {}));
    };
    const Sample *former = nullptr;
    for (const Sample &sample : run) {
        if (sample.value < limit) {
            if (lower.empty() && former && former->value >= limit)
                lower.push_back(crossing(*former, sample, limit));
            lower.push_back(sample);
        } else {
            if (!lower.empty() && !std::isnan(sample.value))
                lower.push_back(crossing(*former, sample, limit));
            closeArea();
        }
        former = &sample;
    }
    closeArea();
}

} // namespace

ChartSeries areaBelowLimit(const SampleRuns &samples, double limit)
{
    Edges edges;
    for (const std::span<const Sample> run : samples)
        addAreas(edges, run, limit);

    ChartSeries area{.mark = ChartMark::Band};
    const auto kept = std::make_shared<const Edges>(std::move(edges));
    for (size_t i = 0; i < kept->size(); i += 2) {
        area.runs.push_back((*kept)[i]);
        area.lowerEdge.push_back((*kept)[i + 1]);
    }
    area.storage = kept;
    return area;
}
