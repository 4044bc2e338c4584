// The charts of checks that record a course: the two trends of a newborn screening, and Zazudav's saturation
// against its target band.
#pragma once

#include "spotchecks/SpotCheckCharts.h"

std::vector<SpotCheckChart> courseCharts(const SpotCheck &check);
TimeRange courseSpan(const SpotCheck &check);
