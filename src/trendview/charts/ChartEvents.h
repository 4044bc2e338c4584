// The events that the device reported for a chart's members: those that the chart marks and the event list
// holds.
#pragma once

#include "trendview/charts/Chart.h"

// Those that begin in the window and were not cut out, member by member.
std::vector<const DeviceEvent *> eventsOf(const Chart &chart, const TrendWindow &window);
