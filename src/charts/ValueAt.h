// What was measured at a time: whoever reads a chart at one place asks for it.
#pragma once

#include "trend/Parameter.h"

#include <optional>

// The nearest sample, of two the later one. Its value may be NaN: measured, but not valid.
std::optional<Sample> sampleAt(const SampleRuns &samples, qint64 ms, qint64 toleranceMs);

// Of a spot-check parameter the nearest measurement within the tolerance. Any other has a value at every time
// between its samples, however far apart the device takes them, and none in a gap.
std::optional<Sample> sampleAt(const Parameter &param, const SampleRuns &samples, qint64 ms,
                               qint64 spotCheckToleranceMs);
