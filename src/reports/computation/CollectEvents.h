// What happened during a report: alarms and exceptions, notes of people, and what the device tells of itself.
#pragma once

#include "reports/computation/ReportInput.h"
#include "reports/configuration/ReportConfiguration.h"

struct ReportEvent {
    qint64 startMs;
    EventKind kind;
    QString description;
    qint64 durationMs = 0;
    std::optional<int> paramId{}; // of alarms and exceptions
    std::optional<EventStatusEnum> status{};
    QString payload{};

    TimeRange time() const { return {startMs, startMs + durationMs}; }
};

// Alarms of an ECG that are neither low nor high.
EventKinds arrhythmiasAndApnea();
// Who asks for low or high alarms means those, too, that have no choice of their own.
EventKinds withKindredAlarms(EventKinds kinds);

struct WantedEvents {
    int channelId;
    EventKinds kinds;                        // notes belong to the generic kind "Manual Event"
    std::optional<std::set<int>> paramIds{}; // absent: of all parameters
    std::map<int, std::set<int>> sensors{};  // of each pod of regional oximetry, whatever the parameter
    bool withSystemEvents = false;
};
// Those that the window shows, by the time at which they began: perhaps before it.
std::vector<ReportEvent> collectEvents(const ReportInput &input, const WantedEvents &wanted);
