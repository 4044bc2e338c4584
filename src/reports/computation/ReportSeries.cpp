#include "reports/computation/ReportSeries.h"

#include <algorithm>
#include <cmath>

namespace {

// A row at or after the time. Rows go on through a pause as they were before it.
qint64 rowFrom(const Parameter &param, qint64 ms, qint64 periodMs)
{
    const std::vector<Sample> &samples = param.samples;
    const auto next = std::ranges::lower_bound(samples, ms, {}, &Sample::ms);
    if (next != samples.end() && next->ms - ms < periodMs)
        return next->ms;
    if (next == samples.begin())
        return ms;
    const qint64 beyond = (ms - std::prev(next)->ms) % periodMs;
    return beyond ? ms + periodMs - beyond : ms;
}

std::vector<TimeRange> withoutCuts(const std::vector<TimeRange> &rows, std::span<const TimeRange> cuts,
                                   const Parameter &param, qint64 periodMs)
{
    std::vector<TimeRange> parts;
    for (TimeRange part : rows) {
        for (const TimeRange &cut : cuts) {
            if (cut.endMs < part.startMs || cut.startMs > part.endMs)
                continue;
            if (part.startMs < cut.startMs)
                parts.push_back({part.startMs, cut.startMs - 1});
            part.startMs = rowFrom(param, cut.endMs + 1, periodMs);
        }
        if (part.startMs <= part.endMs)
            parts.push_back(part);
    }
    return parts;
}

} // namespace

ReportSeries reportSeries(const ReportInput &input, int channelId, int paramId)
{
    ReportSeries series{input.findParam(channelId, paramId)};
    if (!series.param)
        return series;
    const auto isValid = [](const Sample &sample) { return !std::isnan(sample.value); };
    for (const std::span<const Sample> run : input.window.samplesOf(*series.param, channelId)) {
        for (auto first = std::ranges::find_if(run, isValid); first != run.end();) {
            const auto last = std::find_if_not(first, run.end(), isValid);
            series.runs.emplace_back(first, last);
            first = std::find_if(last, run.end(), isValid);
        }
    }
    return series;
}

qint64 timeOf(const SampleRuns &runs, qint64 periodMs)
{
    return statsOf(runs).count * periodMs;
}

qint64 timeWhere(const Limit &limit, const SampleRuns &runs, qint64 periodMs)
{
    qint64 count = 0;
    for (const std::span<const Sample> run : runs)
        count += std::ranges::count_if(run, [&](const Sample &sample) { return limit.holds(sample.value); });
    return count * periodMs;
}

SampleRuns within(const SampleRuns &runs, TimeRange range)
{
    SampleRuns parts;
    const auto endsBefore = [&range](std::span<const Sample> run) { return run.back().ms < range.startMs; };
    for (auto run = std::partition_point(runs.begin(), runs.end(), endsBefore);
         run != runs.end() && run->front().ms <= range.endMs; ++run) {
        const auto first = std::ranges::lower_bound(*run, range.startMs, {}, &Sample::ms);
        const auto last = std::ranges::upper_bound(*run, range.endMs, {}, &Sample::ms);
        if (first != last)
            parts.emplace_back(first, last);
    }
    return parts;
}

std::vector<TimeRange> slicesOf(TimeRange session, TimeInterval interval)
{
    const qint64 lengthMs = interval == TimeInterval::FULL_DURATION
                                ? session.endMs - session.startMs
                                : std::chrono::milliseconds(lengthOf(interval)).count();
    std::vector<TimeRange> slices;
    for (qint64 startMs = session.startMs; startMs < session.endMs; startMs += lengthMs)
        slices.push_back({startMs, std::min(startMs + lengthMs, session.endMs)});
    return slices;
}

TimeRange timesOf(TimeRange slice, const ReportInput &input)
{
    const bool isLast = slice.endMs >= input.header.span.endMs;
    return {slice.startMs, isLast ? slice.endMs : slice.endMs - 1};
}

SampleRuns samplesIn(TimeRange slice, const SampleRuns &runs, const ReportInput &input)
{
    return within(runs, timesOf(slice, input));
}

std::vector<TimeRange> hiddenTimes(const ReportInput &input, int channelId)
{
    std::vector<TimeRange> recorded;
    for (const DeviceSession &session : input.trend->sessions) {
        const auto [startMs, lastMs] = session.range();
        recorded.push_back({startMs, lastMs + session.samplePeriodSec * qint64(1000)});
    }
    recorded = merged(std::move(recorded));
    std::vector<TimeRange> hidden;
    for (size_t i = 1; i < recorded.size(); ++i)
        hidden.push_back({recorded[i - 1].endMs, recorded[i].startMs});
    for (const auto &[startMs, endMs] : input.window.cutsOf(channelId))
        hidden.push_back({startMs, endMs + input.periodMs()});
    return merged(std::move(hidden));
}

qint64 timeWithin(TimeRange time, TimeRange span, const std::vector<TimeRange> &hidden)
{
    const auto shared = [](const TimeRange &a, const TimeRange &b) {
        const qint64 startMs = std::max(a.startMs, b.startMs);
        return TimeRange{startMs, std::max(startMs, std::min(a.endMs, b.endMs))};
    };
    const TimeRange inside = shared(time, span);
    qint64 ms = inside.endMs - inside.startMs;
    for (const TimeRange &range : hidden) {
        const auto [startMs, endMs] = shared(inside, range);
        ms -= endMs - startMs;
    }
    return ms;
}

bool FlaggedRows::touches(TimeRange range) const
{
    const auto flagged = std::ranges::lower_bound(ranges, range.startMs, {}, &TimeRange::endMs);
    return flagged != ranges.end() && flagged->startMs <= range.endMs;
}

qint64 FlaggedRows::timeMs(qint64 periodMs) const
{
    qint64 rows = 0;
    for (const TimeRange &range : ranges)
        rows += (range.endMs - range.startMs) / periodMs + 1;
    return rows * periodMs;
}

FlaggedRows flaggedRows(const ReportInput &input, const Parameter &param, const std::vector<TimeRange> &times)
{
    const qint64 periodMs = input.periodMs();
    const TimeRange &window = input.window.range;
    const qint64 firstRow = rowFrom(param, window.startMs, periodMs);
    std::vector<TimeRange> ranges;
    for (const auto &[startMs, endMs] : times) {
        if (startMs > window.endMs || endMs < window.startMs)
            continue;
        const qint64 first = rowFrom(param, startMs, periodMs);
        // Behind a pause rows may lie beside those before it, so the end counts as well.
        const qint64 last = std::max(first + (endMs - startMs) / periodMs * periodMs, endMs);
        const TimeRange rows{std::max(first, firstRow), std::min(last, window.endMs)};
        if (rows.startMs <= rows.endMs)
            ranges.push_back(rows);
    }
    return {merged(std::move(ranges))};
}

FlaggedRows flaggedRows(const ReportInput &input, int channelId, const Parameter &param,
                        const EventKinds &kinds)
{
    std::vector<TimeRange> times;
    for (const DeviceEvent &event : param.events) {
        if (kinds.contains(event.kind))
            times.push_back(event.time());
    }
    return {withoutCuts(flaggedRows(input, param, times).ranges, input.window.cutsOf(channelId), param,
                        input.periodMs())};
}

const EventKinds &artifactKinds()
{
    using enum EventMember;
    static const EventKinds kinds = eventKinds(EventFamily::Generic, {LOW_CONFIDENCE, INVALID});
    return kinds;
}

SampleRuns without(const SampleRuns &runs, const FlaggedRows &flagged)
{
    SampleRuns parts;
    for (std::span<const Sample> run : runs) {
        auto range = std::ranges::lower_bound(flagged.ranges, run.front().ms, {}, &TimeRange::endMs);
        for (; range != flagged.ranges.end() && !run.empty() && range->startMs <= run.back().ms; ++range) {
            const auto first = std::ranges::lower_bound(run, range->startMs, {}, &Sample::ms);
            const auto last = std::ranges::upper_bound(run, range->endMs, {}, &Sample::ms);
            if (first != run.begin())
                parts.emplace_back(run.begin(), first);
            run = {last, run.end()};
        }
        if (!run.empty())
            parts.push_back(run);
    }
    return parts;
}
