// What happened in a channel: how often, and when.
#pragma once

#include "reports/computation/CollectEvents.h"

#include <QStringList>

struct EventCount {
    EventKind kind;
    int count;
};

struct EventsReport {
    std::vector<EventCount> eventCounts; // the most frequent first, also of chosen kinds that were not found
    std::vector<EventCount> mostFrequent;
    QStringList excludedEvents; // which the trend supports and the user did not choose
    std::vector<ReportEvent> events;
};
std::optional<EventsReport> eventsReport(const ReportInput &input, const ReportConfiguration &configuration);

// The rhythms of the heart, a table for each.
struct EcgEventsReport {
    std::vector<EventKind> selectableEventKinds;
    QStringList excludedEvents; // which the user did not choose
    std::vector<ReportEvent> events;
};
std::optional<EcgEventsReport> ecgEventsReport(const ReportInput &input,
                                               const ReportConfiguration &configuration);
