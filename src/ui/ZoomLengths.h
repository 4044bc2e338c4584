// The lengths of time to which a trend can be zoomed. For the time controls of the trend and the
// session-record views.
#pragma once

#include <QtGlobal>
#include <compare>
#include <vector>

struct ZoomLength {
    int hours;
    int minutes;

    auto operator<=>(const ZoomLength &) const = default;
};

// The whole span and every preset that fits into it, longest first. Without `longRange` the presets end at
// 10 minutes.
std::vector<ZoomLength> zoomLengths(qint64 startTimeMs, qint64 endTimeMs, bool longRange = true);

// Where the window's length stands in the list: the longest one that fits into it, else the shortest.
int zoomLengthIndex(const std::vector<ZoomLength> &list, qint64 startTimeMs, qint64 endTimeMs);
