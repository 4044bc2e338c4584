// Whether a trend database declares the events without which a channel, or a report of it, says nothing.
#pragma once

#include "model/DeclaredEvents.h"

bool validateChannelForTrend(int channelId, const DeclaredEvents &events);

// What a report asks of its channel.
struct ReportRequirement {
    std::vector<EventKind> requiredEventTypes;
    bool requiresAll = false; // false: one of them is enough
};
bool validateChannelForReport(int channelId, const DeclaredEvents &events, const ReportRequirement &report);
