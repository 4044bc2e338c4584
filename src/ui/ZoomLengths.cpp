#include "ui/ZoomLengths.h"

#include <algorithm>
#include <functional>
#include <set>

namespace {

constexpr int PRESET_HOURS[] = {96, 72, 48, 24, 18, 12, 11, 10, 9, 8, 7, 6, 5, 4, 3, 2, 1};
constexpr int PRESET_MINUTES[] = {45, 30, 20, 10, 9, 8, 7, 6, 5, 4, 3, 2, 1};
constexpr int LONGEST_PRESET_HOURS = PRESET_HOURS[0];
constexpr int SHORTEST_MINUTES_OF_SHORT_RANGE = 10;

} // namespace

std::vector<ZoomLength> zoomLengths(qint64 startTimeMs, qint64 endTimeMs, bool longRange)
{
    const auto spanMinutes = static_cast<int>((endTimeMs - startTimeMs) / 60000);
    std::set<ZoomLength, std::greater<>> lengths;

    int hours = spanMinutes / 60;
    if (hours <= LONGEST_PRESET_HOURS) {
        lengths.insert({hours, spanMinutes % 60});
    } else {
        // Steps that lead down to the presets.
        lengths.insert({hours, 0});
        for (const int quarters : {3, 2, 1}) {
            hours = hours * quarters / 4;
            lengths.insert({hours, 0});
            if (hours <= LONGEST_PRESET_HOURS)
                break;
        }
    }

    for (const int preset : PRESET_HOURS) {
        if (preset * 60 <= spanMinutes)
            lengths.insert({preset, 0});
    }
    for (const int preset : PRESET_MINUTES) {
        if (preset <= spanMinutes && (longRange || preset >= SHORTEST_MINUTES_OF_SHORT_RANGE))
            lengths.insert({0, preset});
    }
    return {lengths.begin(), lengths.end()};
}

int zoomLengthIndex(const std::vector<ZoomLength> &list, qint64 startTimeMs, qint64 endTimeMs)
{
    if (list.empty())
        return 0;
    const qint64 windowMinutes = (endTimeMs - startTimeMs) / 60000;
    const auto fits = [windowMinutes](const ZoomLength &length) {
        return length.hours * 60 + length.minutes <= windowMinutes;
    };
    const auto longest = std::find_if(list.begin(), list.end(), fits);
    return static_cast<int>(std::min(longest, std::prev(list.end())) - list.begin());
}
