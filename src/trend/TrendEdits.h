// What the user changed of a recording. The recording itself stays as it is: what is left of it is worked out
// whenever it is shown.
#pragma once

#include "trend/Samples.h"

#include <map>
#include <optional>

// Stretches that were cut out, by channel: in ascending order, and none touches the next.
using CutRanges = std::map<int, std::vector<TimeRange>>;

struct TrendEdits {
    std::optional<TimeRange> crop; // the part that is kept
    CutRanges cuts;
};
