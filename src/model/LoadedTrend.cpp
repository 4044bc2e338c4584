/*
 * Tells what a loaded trend can be used for, and merges its manual events with the user's.
 */
#include "model/LoadedTrend.h"

#include <algorithm>

// Compares what each choice leaves out, not the choices themselves: two that leave out the same
// sessions can share a trend.
bool LoadedTrend::serves(const std::vector<TimeRange> &otherRecording) const
{
    return sessionsOfOthers(everySession, otherRecording) == sessionsOfOthers(everySession, recording);
}

bool LoadedTrend::holdsSamplesOf(TimeRange session) const
{
    if (std::ranges::count(emptySessions, session))
        return false;
    for (const Channel &channel : channelDataMap.channels) {
        if (!channel.isEmptyIn(session))
            return true;
    }
    return false;
}

std::vector<PlacedEvent> allManualEvents(const LoadedTrend &trend, const std::vector<PlacedEvent> &userAdded)
{
    std::vector<PlacedEvent> events = trend.deviceAddedManualEventList;
    events.insert(events.end(), userAdded.begin(), userAdded.end());
    // Stable, so at equal times the device's events stay before the user's.
    std::ranges::stable_sort(events, {}, &PlacedEvent::timeMs);
    return events;
}
