#include "model/LoadedTrend.h"

#include <algorithm>

std::vector<PlacedEvent> allManualEvents(const LoadedTrend &trend, const std::vector<PlacedEvent> &userAdded)
{
    std::vector<PlacedEvent> events = trend.deviceAddedManualEventList;
    events.insert(events.end(), userAdded.begin(), userAdded.end());
    std::ranges::stable_sort(events, {}, &PlacedEvent::timeMs);
    return events;
}
