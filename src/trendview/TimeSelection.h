// What the user selects on the charts to crop or to cut: whole seconds within the span in sight, and never
// less than one sampling period.
#pragma once

#include "trend/Samples.h"

#include <optional>

// Between two times, whichever comes first. Nothing where the span has no room for a choice.
std::optional<TimeRange> selectBetween(double oneMs, double otherMs, TimeRange span);

// The other end stays where it is.
TimeRange withStart(TimeRange selection, double ms, TimeRange span);
TimeRange withEnd(TimeRange selection, double ms, TimeRange span);
