/*
 * Cuts each run into the pieces below the limit and pairs every piece with a flat edge at the
 * limit, so that bandOf can join them index by index.
 */
#include "charts/AreaBelowLimit.h"

#include <cmath>

namespace {

Sample crossing(const Sample &from, const Sample &to, double limit)
{
    // One end is below the limit and the other is not, so the divisor is not zero. From 92 at 0 ms
    // to 88 at 4000 ms with limit 90, the share is 0.5 and the crossing lies at 2000 ms.
    const double share = (limit - from.value) / (to.value - from.value);
    return {from.ms + std::llround(static_cast<double>(to.ms - from.ms) * share), limit};
}

// What of a run lies below the limit, from crossing to crossing.
void addLinesBelow(std::vector<std::vector<Sample>> &lines, std::span<const Sample> run, double limit)
{
    std::vector<Sample> line;
    const auto endLine = [&] {
        if (!line.empty())
            lines.push_back(std::exchange(line, {}));
    };
    const Sample *former = nullptr;
    for (const Sample &sample : run) {
        if (sample.value < limit) {
            if (line.empty() && former && former->value >= limit)
                line.push_back(crossing(*former, sample, limit));
            line.push_back(sample);
        } else {
            // A line that is not empty means that the former sample was below. Towards a NaN no
            // crossing can be worked out, so the line then ends at its last valid sample.
            if (!line.empty() && !std::isnan(sample.value))
                line.push_back(crossing(*former, sample, limit));
            endLine();
        }
        former = &sample;
    }
    endLine();
}

} // namespace

ChartSeries areaBelowLimit(const SampleRuns &samples, double limit)
{
    std::vector<std::vector<Sample>> lines;
    for (const std::span<const Sample> run : samples)
        addLinesBelow(lines, run, limit);
    std::vector<std::vector<Sample>> limits;
    limits.reserve(lines.size());
    for (const std::vector<Sample> &line : lines)
        limits.push_back({{line.front().ms, limit}, {line.back().ms, limit}});
    return bandOf(std::move(limits), std::move(lines));
}
