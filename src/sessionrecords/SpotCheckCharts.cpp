/*
 * Works out which stretch of time the axis of the spot checks covers.
 */
#include "sessionrecords/SpotCheckCharts.h"

std::vector<SpotCheckChart> spotCheckCharts(const std::vector<SpotCheckEntry> &, int)
{
    return {};
}

TimeRange spotCheckSpan(const std::vector<SpotCheckEntry> &entries, int)
{
    constexpr qint64 HALF_HOUR_MS = 30 * 60'000;
    if (entries.empty())
        return {};
    // The ends of the list count as the earliest and the latest time, so the entries must come in
    // order of time.
    const qint64 first = entries.front().timeMS();
    const qint64 last = entries.back().timeMS();
    // A single time of 10:00 gives 9:30 to 10:30, because equal ends would leave the axis without
    // width.
    return first == last ? TimeRange{first - HALF_HOUR_MS, last + HALF_HOUR_MS} : TimeRange{first, last};
}
