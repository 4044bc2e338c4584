#include "charts/ValueAt.h"

#include <algorithm>

std::optional<Sample> sampleAt(const SampleRuns &samples, qint64 ms, qint64 toleranceMs)
{
    // The last run that begins by then, and the next one.
    const auto next = std::ranges::upper_bound(samples, ms, {}, [](auto run) { return run.front().ms; });
    std::optional<Sample> nearest;
    const auto consider = [&](const Sample &sample) {
        const qint64 distance = std::abs(sample.ms - ms);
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

std::optional<Sample> sampleAt(const ParamVM &param, const SampleRuns &samples, qint64 ms,
                               qint64 spotCheckToleranceMs, qint64 samplePeriodMs)
{
    if (param.isSpotCheckParam)
        return sampleAt(samples, ms, spotCheckToleranceMs);
    const bool isMeasured =
        std::ranges::any_of(samples, [ms](auto run) { return run.front().ms <= ms && ms <= run.back().ms; });
    return isMeasured ? sampleAt(samples, ms, samplePeriodMs / 2) : std::nullopt;
}
