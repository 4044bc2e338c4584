// The lengths of time to which a TimeAxis can be zoomed, in minutes.
#pragma once

#include "trend/Samples.h"

// That of the whole axis and every preset that fits into it, longest first. Without short ones the presets
// end at 10 minutes.
std::vector<int> zoomLengths(const TimeRange &whole, bool hasShortOnes = true);

// Where the length of what is in sight stands among them: the longest one that fits into it, else the
// shortest.
int zoomLengthIndex(const std::vector<int> &lengths, const TimeRange &inSight);
