/*
 * Collects the events of a chart's parameters from a window, in the order of its members;
 * EarlyWarningScore charts get none.
 */
#include "trendview/ChartEvents.h"

std::vector<const ExtendedEventDataPointVM *> eventsOf(const Chart &chart, const TrendWindow &window)
{
    using enum ChartKind::Enum;
    std::vector<const ExtendedEventDataPointVM *> events;
    if (chart.kind == EarlyWarningScore)
        return events;
    // Single and Position charts take just the events marked as viewable on screen.
    const bool hasAllKinds = chart.kind != Single && chart.kind != Position;
    for (const ParamVM *param : chart.members) {
        for (const ExtendedEventDataPointVM *event : window.eventsOf(*param, chart.channelUUID)) {
            if (hasAllKinds || event->eventEnum.isViewableOnScreen)
                events.push_back(event);
        }
    }
    return events;
}
