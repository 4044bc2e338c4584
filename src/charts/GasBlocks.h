// The two values of a gas, breathed out and breathed in, as one line that rises and falls like breath.
#pragma once

#include "charts/ChartSeries.h"

// Each block of the line swings between the highest of the higher value and the lowest of the lower one in
// its time. It takes `blockPixels` of a plot that shows the span on so many pixels, and at least four
// samples. A gas of which only one value was recorded swings within that.
ChartSeries gasBlocks(const SampleRuns &higher, const SampleRuns &lower, TimeRange span, double pixels,
                      double blockPixels = 16);
