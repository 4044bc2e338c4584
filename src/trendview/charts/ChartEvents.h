// The events that the device reported for a chart's members: those that the chart marks and the event list
// holds.
#pragma once

#include "trendview/charts/Chart.h"

// Those that the window shows, member by member.
std::vector<const DeviceEvent *> eventsOf(const Chart &chart, const TrendWindow &window);

// Where an event stands along the time axis. One that began before the window stands at its edge.
qint64 placeOf(const DeviceEvent &event, const TrendWindow &window);
