/*
 * Joins time ranges and cuts stretches out of a series by binary search, which relies on samples
 * in ascending time.
 */
#include "trend/Samples.h"

#include <algorithm>

std::vector<TimeRange> merged(std::vector<TimeRange> ranges)
{
    // Once sorted by start, a range can only meet the last one kept.
    std::ranges::sort(ranges, {}, &TimeRange::startMs);
    std::vector<TimeRange> apart;
    for (const TimeRange &range : ranges) {
        // The larger end counts, as 0 to 10 may contain 2 to 5.
        if (!apart.empty() && range.startMs <= apart.back().endMs)
            apart.back().endMs = std::max(apart.back().endMs, range.endMs);
        else
            apart.push_back(range);
    }
    return apart;
}

size_t firstFrom(std::span<const Sample> samples, qint64 ms)
{
    return std::ranges::lower_bound(samples, wholeSecond(ms), {}, &Sample::ms) - samples.begin();
}

size_t firstAfter(std::span<const Sample> samples, qint64 ms)
{
    return std::ranges::upper_bound(samples, wholeSecond(ms), {}, &Sample::ms) - samples.begin();
}

std::span<const Sample> sampleRange(std::span<const Sample> samples, TimeRange range)
{
    const size_t first = firstFrom(samples, range.startMs);
    // A range that ends before it starts becomes empty instead of getting a wrapped-around length.
    return samples.subspan(first, std::max(first, firstAfter(samples, range.endMs)) - first);
}
