// What the user changed of a recording. The recording itself stays as it is: what is left of it is worked out
// whenever it is shown.
#pragma once

#include "trend/Samples.h"

#include <map>
#include <optional>

// Stretches that were cut out, by channel: in ascending order, and none touches the next.
using CutRanges = std::map<int, std::vector<TimeRange>>;

// Those that it touches become one with it.
void addCut(std::vector<TimeRange> &cuts, TimeRange cut);

struct TrendEdits {
    std::optional<TimeRange> crop; // the part that is kept
    CutRanges cuts;

    bool operator==(const TrendEdits &) const = default;
};
