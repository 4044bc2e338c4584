/*
 * Builds the descending list of minute lengths offered for a time axis, and finds in such a list
 * the place of the stretch in sight. Both functions cut a range down to whole minutes, so their
 * numbers can be compared. The search relies on the descending order.
 */
#include "ui/ZoomLengths.h"

#include <algorithm>
#include <functional>
#include <set>

namespace {

constexpr int PRESET_HOURS[] = {96, 72, 48, 24, 18, 12, 11, 10, 9, 8, 7, 6, 5, 4, 3, 2, 1};
constexpr int PRESET_MINUTES[] = {45, 30, 20, 10, 9, 8, 7, 6, 5, 4, 3, 2, 1};
constexpr int LEAST_MINUTES = 10; // without short ones

int minutesOf(const TimeRange &range)
{
    return static_cast<int>((range.endMs - range.startMs) / 60'000);
}

} // namespace

std::vector<int> zoomLengths(const TimeRange &whole, bool hasShortOnes)
{
    const int minutes = minutesOf(whole);
    int hours = minutes / 60;
    std::set<int, std::greater<>> lengths{hours > PRESET_HOURS[0] ? hours * 60 : minutes};
    for (const int quarters : {3, 2, 1}) { // steps that lead down to the presets
        if (hours <= PRESET_HOURS[0])
            break;
        // Each step starts from the one before: 400 hours give 300, 150 and 37, while 200 stop
        // after 150 and 75.
        hours = hours * quarters / 4;
        lengths.insert(hours * 60);
    }
    for (const int preset : PRESET_HOURS) {
        if (preset * 60 <= minutes)
            lengths.insert(preset * 60);
    }
    for (const int preset : PRESET_MINUTES) {
        if (preset <= minutes && (hasShortOnes || preset >= LEAST_MINUTES))
            lengths.insert(preset);
    }
    return {lengths.begin(), lengths.end()};
}

int zoomLengthIndex(const std::vector<int> &lengths, const TimeRange &inSight)
{
    if (lengths.empty())
        return 0;
    const auto longest = std::ranges::find_if(
        lengths, [minutes = minutesOf(inSight)](int length) { return length <= minutes; });
    // When even the shortest is too long, the last entry counts: 20 minutes in {90, 60, 45, 30}
    // give 3.
    return static_cast<int>(std::min(longest, std::prev(lengths.end())) - lengths.begin());
}
