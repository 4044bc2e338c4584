#include "trend/Samples.h"

#include <algorithm>

std::span<const Sample> sampleRange(std::span<const Sample> samples, TimeRange range)
{
    const auto first = std::lower_bound(samples.begin(), samples.end(), wholeSecond(range.startMs),
                                        [](const Sample &sample, qint64 ms) { return sample.ms < ms; });
    const auto last = std::upper_bound(first, samples.end(), wholeSecond(range.endMs),
                                       [](qint64 ms, const Sample &sample) { return ms < sample.ms; });
    return {first, last};
}
