// Where a line runs below a limit, as the areas between the two.
#pragma once

#include "charts/ChartSeries.h"

// None reaches over a gap.
ChartSeries areaBelowLimit(const SampleRuns &samples, double limit);
