#include "model/LoadedTrend.h"

#include <algorithm>

std::vector<ManualEventDataPointVM> allManualEvents(const LoadedTrend &trend,
                                                    const std::vector<ManualEventDataPointVM> &userAdded)
{
    std::vector<ManualEventDataPointVM> events = trend.deviceAddedManualEventList;
    events.insert(events.end(), userAdded.begin(), userAdded.end());
    std::ranges::stable_sort(events, {}, &ManualEventDataPointVM::timeMS);
    return events;
}
