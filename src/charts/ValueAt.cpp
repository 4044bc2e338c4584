/*
 * Finds the sample nearest to a time by binary search, first for the run and then within it, so
 * runs and samples must be in ascending time and no run may be empty. The second form chooses the
 * rule for a parameter and then uses the first.
 */
#include "charts/ValueAt.h"

#include <algorithm>

std::optional<Sample> sampleAt(const SampleRuns &samples, qint64 ms, qint64 toleranceMs)
{
    // The last run that begins by then, and the next one.
    const auto next = std::ranges::upper_bound(samples, ms, {}, [](auto run) { return run.front().ms; });
    std::optional<Sample> nearest;
    const auto consider = [&](const Sample &sample) {
        const qint64 distance = std::abs(sample.ms - ms);
        // Candidates come in order of time, so on a tie the later one wins: of 1000 and 3000,
        // asked for 2000, it is 3000.
        if (distance <= toleranceMs && (!nearest || distance <= std::abs(nearest->ms - ms)))
            nearest = sample;
    };
    if (next != samples.begin()) {
        const std::span<const Sample> run = *std::prev(next);
        const auto later = std::ranges::upper_bound(run, ms, {}, &Sample::ms);
        consider(*std::prev(later));
        if (later != run.end())
            consider(*later);
    }
    if (next != samples.end())
        consider(next->front());
    return nearest;
}

std::optional<Sample> sampleAt(const Parameter &param, const SampleRuns &samples, qint64 ms,
                               qint64 spotCheckToleranceMs)
{
    if (param.isSpotCheckParam)
        return sampleAt(samples, ms, spotCheckToleranceMs);
    const auto run = std::ranges::find_if(
        samples, [ms](auto piece) { return piece.front().ms <= ms && ms <= piece.back().ms; });
    // With the length of the run as tolerance, the nearest sample is found however far apart they
    // are.
    return run == samples.end() ? std::nullopt : sampleAt({*run}, ms, run->back().ms - run->front().ms);
}
