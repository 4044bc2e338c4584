/*
 * Turns two positions of the pointer, or one that drags an end, into a valid selection. Each
 * position is first brought into the span and to a whole second by nearestIn; then the length is
 * made up to one sampling period where it falls short.
 */
#include "trendview/TimeSelection.h"

#include <algorithm>
#include <cmath>

namespace {

qint64 nearestIn(TimeRange span, double ms)
{
    const double inside = std::clamp(ms, static_cast<double>(span.startMs), static_cast<double>(span.endMs));
    const qint64 time = std::llround(inside);
    // The end of the span is kept exactly, even within a second, so that the last part can be
    // selected. The max is for a span that starts within a second.
    return time == span.endMs ? time : std::max(wholeSecond(time), span.startMs);
}

} // namespace

std::optional<TimeRange> selectBetween(double oneMs, double otherMs, TimeRange span)
{
    const qint64 lastStart = span.endMs - SAMPLE_PERIOD_MS;
    if (lastStart <= span.startMs || !std::isfinite(oneMs) || !std::isfinite(otherMs))
        return std::nullopt;
    const TimeRange selection{nearestIn(span, std::min(oneMs, otherMs)),
                              nearestIn(span, std::max(oneMs, otherMs))};
    if (selection.endMs - selection.startMs >= SAMPLE_PERIOD_MS)
        return selection;
    // A selection that is too short grows to one period, away from the nearer end of the span. In
    // a span from 0 to 60000, two presses at 50000 give one that ends there, two at 10000 one that
    // starts there.
    const bool isNearEnd = selection.startMs - span.startMs > span.endMs - selection.endMs;
    const qint64 start = std::clamp(isNearEnd ? selection.endMs - SAMPLE_PERIOD_MS : selection.startMs,
                                    span.startMs, lastStart);
    return TimeRange{start, start + SAMPLE_PERIOD_MS};
}

TimeRange withStart(TimeRange selection, double ms, TimeRange span)
{
    return {std::min(nearestIn(span, ms), selection.endMs - SAMPLE_PERIOD_MS), selection.endMs};
}

TimeRange withEnd(TimeRange selection, double ms, TimeRange span)
{
    return {selection.startMs, std::max(nearestIn(span, ms), selection.startMs + SAMPLE_PERIOD_MS)};
}
