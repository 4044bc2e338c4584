/*
 * Works out which samples and events of a parameter remain inside a window once the cuts are taken
 * out. One pass over cuts and gaps yields spans into the parameter's own samples, and TrimmedData
 * takes its statistics from those.
 */
#include "trend/Trimming.h"

#include <algorithm>

SampleRuns runsWithoutCuts(const Parameter &param, std::span<const TimeRange> cuts,
                           std::optional<TimeRange> window)
{
    const std::span<const Sample> samples = param.samples;
    const std::vector<int> &gaps = param.gaps;
    // A gap's position is the index of the sample behind it. Positions of 0 or beyond the last
    // sample separate nothing, and the code below reads the samples on both sides.
    auto gap = std::upper_bound(gaps.begin(), gaps.end(), 0);
    const auto gapsEnd = std::lower_bound(gap, gaps.end(), static_cast<int>(samples.size()));

    SampleRuns runs;
    size_t start = window ? firstFrom(samples, window->startMs) : 0; // of the next run
    const size_t windowEnd = window ? firstAfter(samples, window->endMs) : samples.size();
    const auto endRun = [&](size_t end) {
        end = std::min(end, windowEnd);
        if (start < end) {
            runs.push_back(samples.subspan(start, end - start));
            start = end;
        }
    };
    const auto addUntil = [&](size_t end) {
        for (; gap != gapsEnd && static_cast<size_t>(*gap) < end; ++gap)
            endRun(*gap);
        endRun(end);
    };

    for (const TimeRange &cut : cuts) {
        const auto gapsBehind = std::partition_point(
            gap, gapsEnd, [&](int position) { return samples[position - 1].ms <= cut.endMs; });
        if (!param.isSpotCheckParam && gapsBehind != gap && samples[gapsBehind[-1]].ms >= cut.startMs) {
            // It touches gaps, so it takes the last of them too, with the samples on both sides. Between spot
            // checks lie hours: each is cut by its own time.
            const int touched = gapsBehind[-1];
            addUntil(firstFrom(samples, std::min(cut.startMs, samples[touched - 1].ms)));
            start = std::max(start, firstFrom(samples, std::max(cut.endMs, samples[touched].ms)) + 1);
        } else {
            addUntil(firstFrom(samples, cut.startMs));
            start = std::max(start, firstAfter(samples, cut.endMs));
        }
        // These gaps lie before or inside the cut and must not break a later run.
        gap = gapsBehind;
    }
    addUntil(windowEnd);
    return runs;
}

bool isShown(TimeRange event, TimeRange window, std::span<const TimeRange> cuts)
{
    // The end is exclusive: an event from 1,000 to 2,000 lasts through 1,999. A moment keeps its
    // single millisecond.
    const qint64 lastMs = std::max(event.startMs, event.endMs - 1);
    // The first millisecond that may be visible. A cut that covers it moves it just past its end,
    // which takes ascending cuts to work.
    qint64 ms = std::max(event.startMs, window.startMs);
    for (const TimeRange &cut : cuts) {
        if (cut.startMs <= ms && ms <= cut.endMs)
            ms = cut.endMs + 1;
    }
    return ms <= std::min(lastMs, window.endMs);
}

std::vector<const DeviceEvent *> shownEvents(const Parameter &param, std::span<const TimeRange> cuts,
                                             TimeRange window)
{
    std::vector<const DeviceEvent *> events;
    for (const DeviceEvent &event : param.events) {
        // Events are in order of their start, so none of the rest can begin inside the window.
        if (event.timeMs > window.endMs)
            break;
        if (isShown(event.time(), window, cuts))
            events.push_back(&event);
    }
    return events;
}

// The statistics read the finished samples, so that member must stay declared first.
TrimmedData::TrimmedData(const Parameter &param, TimeRange window, std::span<const TimeRange> cuts)
    : samples(runsWithoutCuts(param, cuts, window)), stats(statsOf(samples))
{}

std::vector<MergedMeasurement> mergedMeasurements(const SampleRuns &samples)
{
    std::vector<MergedMeasurement> merged;
    for (const std::span<const Sample> run : samples) {
        for (const auto &[ms, value] : run) {
            // Compared with the first time of the entry: 0 and 1,000 ms merge, 2,000 ms begins a
            // new one.
            if (!merged.empty() && (ms == merged.back().ms || ms == merged.back().ms + 1000))
                merged.back().values.push_back(value);
            else
                merged.push_back({ms, {value}});
        }
    }
    return merged;
}
