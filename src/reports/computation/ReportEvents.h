// What happened during a report: alarms and exceptions, notes of people, and what the device tells of itself.
#pragma once

#include "reports/computation/ReportInput.h"
#include "reports/configuration/ReportConfiguration.h"

struct ReportEvent {
    qint64 startMs;
    EventKind eventType;
    QString description;
    qint64 durationMs = 0;
    std::optional<int> paramId{}; // of alarms and exceptions
    std::optional<EventStatusEnum> status{};
    QString payload{};
    std::shared_ptr<const ViolatedRestrictedZone> violatedZone{}; // of the position sensor
};

enum class SystemEvents { Without, With };

// Of the kinds that are asked for, by time. Notes belong to the generic kind "Manual Event". Events are
// listed where they begin. Of regional oximetry those of the sensors in `subParamMap`, whatever the
// parameter.
std::vector<ReportEvent> collectReportEvents(const ReportInput &input, const EventKinds &kinds, int channelId,
                                             const std::set<int> &paramIds,
                                             const std::map<int, std::set<int>> &subParamMap = {},
                                             SystemEvents systemEvents = SystemEvents::With);
// Of all parameters of the channel.
std::vector<ReportEvent> collectReportEvents(const ReportInput &input, const EventKinds &kinds, int channelId,
                                             const std::map<int, std::set<int>> &subParamMap = {});
