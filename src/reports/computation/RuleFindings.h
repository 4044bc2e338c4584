// Where a rule of the user held long enough.
#pragma once

#include "reports/computation/ReportSeries.h"
#include "reports/computation/TrendSection.h"

#include <set>

struct RuleEvent {
    EventRule rule;
    qint64 startMs; // its first sample
    qint64 endMs;   // it has no sample behind it
    // Up to the next sample, where there is one; else up to the last.
    qint64 durationMs;

    // As people read it.
    TimeRange shown() const { return {startMs, startMs + durationMs}; }
};

struct RuleEventSummary {
    EventRule rule;
    int numEvents = 0;         // without the excluded ones
    int numExcludedEvents = 0; // they touch artifacts
    std::optional<RuleEvent> longestEvent{};
};

struct RuleFindings {
    std::vector<RuleEventSummary> eventSummaries{}; // one for each enabled rule
    std::vector<RuleEvent> events{};                // by rule, and those of one rule by time
    std::vector<RuleEvent> excludedEvents{};        // each once, also when several rules found it
    // What several rules found, from first to last ms as shown. Of the events that are kept.
    std::set<std::pair<qint64, qint64>> timesFoundTwice{};
};

// Disabled rules find nothing. Events that touch `artifacts` are excluded.
RuleFindings applyRules(const std::vector<EventRule> &rules, const ReportSeries &series, qint64 periodMs,
                        const FlaggedRows &artifacts = {});

double eventsPerHour(size_t numEvents, qint64 ms); // NaN where there was no time

// How long the events last together. No moment is counted twice.
qint64 timeInEvents(const std::vector<RuleEvent> &events);

// A row of an event table: how the patient fared meanwhile.
struct EventRow {
    EventRule rule; // which found the event
    TimeRange time;
    std::vector<ParamStats> params; // SpO₂, PR and the respiration rate, as far as the channel has them
};
std::vector<EventRow> eventRows(const ReportInput &input, int channelId,
                                const std::vector<RuleEvent> &events); // by time
