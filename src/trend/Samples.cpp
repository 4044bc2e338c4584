#include "trend/Samples.h"

#include <algorithm>

size_t firstFrom(std::span<const Sample> samples, qint64 ms)
{
    const auto at = std::lower_bound(samples.begin(), samples.end(), wholeSecond(ms),
                                     [](const Sample &sample, qint64 time) { return sample.ms < time; });
    return at - samples.begin();
}

size_t firstAfter(std::span<const Sample> samples, qint64 ms)
{
    const auto at = std::upper_bound(samples.begin(), samples.end(), wholeSecond(ms),
                                     [](qint64 time, const Sample &sample) { return time < sample.ms; });
    return at - samples.begin();
}

std::span<const Sample> sampleRange(std::span<const Sample> samples, TimeRange range)
{
    const size_t first = firstFrom(samples, range.startMs);
    return samples.subspan(first, std::max(first, firstAfter(samples, range.endMs)) - first);
}
