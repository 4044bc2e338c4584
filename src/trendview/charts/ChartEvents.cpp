/*
 * Picks the device events that a chart shows within the window, and places them on the time axis.
 */
#include "trendview/charts/ChartEvents.h"

std::vector<const DeviceEvent *> eventsOf(const Chart &chart, const TrendWindow &window)
{
    using enum ChartKind::Enum;
    std::vector<const DeviceEvent *> events;
    if (chart.kind == EarlyWarningScore)
        return events;
    // Single and position charts take only events meant for the screen; the other kinds take all.
    const bool hasAllKinds = chart.kind != Single && chart.kind != Position;
    for (const Parameter *param : chart.members) {
        for (const DeviceEvent *event : window.eventsOf(*param, chart.channelId)) {
            if (hasAllKinds || event->kind.isViewableOnScreen)
                events.push_back(event);
        }
    }
    return events;
}

qint64 placeOf(const DeviceEvent &event, const TrendWindow &window)
{
    // With a window from 5000, an event at 3000 stands at 5000 and one at 6000 stays.
    return std::max(event.timeMs, window.range.startMs);
}
