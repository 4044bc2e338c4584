// Where the oxygen saturation fell: the desaturations report and the oximetry report.
#pragma once

#include "reports/computation/CollectEvents.h"
#include "reports/computation/RuleFindings.h"

// A dip that both rules find is one desaturation, though the drop rule leaves it once its mean has followed.
// By time.
struct Desaturations {
    std::vector<RuleEvent> events{};
    std::vector<RuleEvent> excluded{}; // they touch artifacts, and last longer than what is kept of them
};
Desaturations desaturationsAmong(const RuleFindings &found);

struct DesaturationSummary {
    ParamDisplay param;
    qint64 validDataTimeMs; // without artifacts, as are the others
    int numEvents;
    double eventIndex; // per valid hour
    double lowest;
    double average;
    qint64 durationBelowTriggerMs;
    qint64 totalDesatEventTimeMs;
    double percentTotalDesatEventTime;
};

struct DesaturationsReport {
    OximetryRules rules; // as they were applied; without a drop rule that is off
    RuleFindings found;  // all that each rule found
    int numExcludedEvents;
    DesaturationSummary summary;
    std::vector<EventRow> eventRows;
    TrendSection trendSection;
    std::vector<ReportEvent> artifactEvents; // none where the user includes them
};

// Nothing without a valid SpO₂ or an enabled threshold. An enabled drop rule tells for both rules how long an
// event lasts at least.
std::optional<DesaturationsReport> desaturationsReport(const ReportInput &input,
                                                       const ReportConfiguration &configuration);

// Means over events; 0 without one.
struct EventAverageStats {
    int numEvents = 0;
    double eventMeanHigh = 0;
    double eventMeanLow = 0;
    double eventMeanLengthSec = 0;
};

struct DesaturationAverages {
    EventAverageStats greaterThan3Min{};
    EventAverageStats lessThanEqual3Min{};
    int numExcludedEventsGreaterThan3Min = 0;
};

struct OximetryTimes {
    qint64 timeExcludedMs = 0;
    qint64 timeValidMs = 0; // without artifacts, as is the next
    qint64 timeBelowThresholdMs = 0;
    std::optional<RuleEvent> longestDesatEvent{}; // below the threshold
};

struct EventsInRange {
    int low;
    std::optional<int> high; // absent: the range has no end
    int numEvents;
};

struct BelowThresholdItem {
    int threshold;
    qint64 timeMs;
    double percent;
};

struct SpO2Part {
    TrendSection trend;
    RuleFindings found{}; // all that each rule found
    Desaturations desaturations{};
    DesaturationAverages averages{};
    OximetryTimes times{};
    std::vector<BelowThresholdItem> timesBelow{};
    std::vector<EventsInRange> eventsByLowest{};   // above `low`, up to `high`
    std::vector<EventsInRange> eventsByDuration{}; // in seconds: from `low`, below `high`
    std::vector<EventsInRange> eventsAtLeast{};    // from `low` on
    std::vector<ReportEvent> artifactEvents{};     // none where the user includes them
};

struct PulsePart {
    TrendSection trend;
    RuleFindings found{};
    std::vector<ReportEvent> artifactEvents{};
};

struct OximetryReport {
    OximetryRules rules;
    double eventIndex = 0;          // desaturations per valid hour; without SpO₂, pulse events
    std::optional<SpO2Part> spo2{}; // absent, as the next: not chosen, or the trend has none
    std::optional<PulsePart> pulse{};
};

// Nothing without a chosen parameter that has data, or without the rules for SpO₂.
std::optional<OximetryReport> oximetryReport(const ReportInput &input,
                                             const ReportConfiguration &configuration);
