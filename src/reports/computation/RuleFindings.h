// Where a rule of the user held long enough.
#pragma once

#include "reports/computation/ReportSeries.h"
#include "reports/computation/TrendSection.h"

#include <set>

struct RuleEvent {
    EventRuleset ruleSet;
    qint64 startMs; // its first sample
    qint64 endMs;   // its last sample
    // Up to the next sample, where there is one; else up to the last.
    qint64 durationMs;

    // As people read it.
    TimeRange shown() const { return {startMs, startMs + durationMs}; }
};

struct RuleEventSummary {
    EventRuleset ruleSet;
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
RuleFindings applyRules(const std::vector<EventRuleset> &ruleSets, const ReportSeries &series,
                        qint64 periodMs, const FlaggedRows &artifacts = {});

double eventsPerHour(size_t numEvents, qint64 ms); // 0 where there was no time

// How long the events last together. No moment is counted twice.
qint64 timeInEvents(const std::vector<RuleEvent> &events);

// The rows of an event table: what each parameter did meanwhile.
struct ParamEvent {
    TimeRange time;
    std::vector<ParamStats> params;
};
struct RuleEventTable {
    EventRuleset ruleSet;
    std::vector<ParamEvent> events;
};
// What the tables of pulse oximetry show: SpO₂, PR, and what the device tells of the breathing.
std::vector<int> pulseOximetryParams(const ReportInput &input);
// One for each rule that found events, in the order of the first. Parameters that the channel lacks are left
// out.
std::vector<RuleEventTable> eventTables(const ReportInput &input, int channelId,
                                        const std::vector<int> &paramIds,
                                        const std::vector<RuleEvent> &events);
