// Whether a trend database declares the events without which a channel, or a report of it, says nothing.
#pragma once

#include "model/TrendEventRepo.h"

bool validateChannelForTrend(int channelUUID, const TavrekTrendEventDataRepo &events);

// What a report asks of its channel.
struct ReportRequirement {
    std::vector<ExceptionEnumBase> requiredEventTypes;
    bool requiresAll = false; // false: one of them is enough
};
bool validateChannelForReport(int channelUUID, const TavrekTrendEventDataRepo &events,
                              const ReportRequirement &report);
