// Where the oxygen saturation fell: the desaturations report and the oximetry report.
#pragma once

#include "reports/computation/ReportEvents.h"
#include "reports/computation/RuleEvents.h"

// The rules of both reports. Null: the configuration has none of the kind.
struct OximetryRuleSets {
    const EventRuleset *threshold = nullptr; // SpO₂ below a value
    const EventRuleset *drop = nullptr;      // SpO₂ below its moving average
    const EventRuleset *pulse = nullptr;     // PR away from its moving average
};
OximetryRuleSets extractRuleSets(const std::vector<EventRuleset> &eventRuleSets);

// A dip that both rules find ends at different times for them, and is one desaturation nevertheless: that of
// the drop rule.
struct Desaturations {
    std::vector<RuleEvent> events{};   // first those of the drop rule
    std::vector<RuleEvent> excluded{}; // the dips that are known only from events that touch artifacts
};
Desaturations desaturationsAmong(const RuleEvents &found);

struct DesaturationTrendSection : TrendSection {
    int alertLineValue;
};

struct DesaturationStatsSummarySection {
    ParamDisplay param;
    qint64 validDataTimeMs; // without artifacts, as are the others
    int numEvents;
    double eventIndex; // per valid hour
    double lowest;
    double average;
    int triggerValue;
    qint64 durationBelowTriggerMs;
    qint64 totalDesatEventTimeMs;
    double percentTotalDesatEventTime;
};

struct DesaturationsReport {
    bool includeArtifactEvents;
    RuleEvents events; // all that each rule found
    int numExcludedEvents;
    DesaturationStatsSummarySection statsSummarySection;
    std::vector<EventRuleTriggered> instantEventTableSections{};
    std::vector<EventRuleTriggered> movingAvgEventTableSections{};
    std::optional<DesaturationTrendSection> trendSection{}; // when it is chosen
    std::vector<ReportEvent> spo2ArtifactEvents{};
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

struct OximetrySummaryStats {
    EventAverageStats greaterThan3Min{};
    EventAverageStats lessThanEqual3Min{};
    int numExcludedEventsGreaterThan3Min = 0;
    double eventIndex = 0; // events per valid hour
};

struct OximetrySubheader {
    qint64 timeExcludedMs;
    qint64 timeValidMs; // without artifacts, as is the next
    qint64 timeBelowThresholdMs;
    int desatThreshold;
    std::optional<RuleEvent> longestDesatEvent; // below the threshold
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

// What belongs to SpO₂ or PR is there when the parameter is chosen.
struct OximetryReport {
    bool includeArtifactEvents;
    std::map<int, ParamDisplay> paramIdDisplayMap{};
    std::optional<OximetrySubheader> subheaderSection{};
    RuleEvents desatEvents{};
    Desaturations desaturations{}; // among them
    bool desatComboEventEnabled = false;
    RuleEvents pulseEvents{};
    std::vector<ReportEvent> spo2ArtifactEvents{};
    std::vector<ReportEvent> pulseArtifactEvents{};
    OximetrySummaryStats statsSection{};

    // As the display types ask for them.
    std::vector<EventsInRange> desatEventLowRangesCounts{}; // by lowest SpO₂: above `low`, up to `high`
    std::vector<BelowThresholdItem> spo2BelowThresholds{};
    std::vector<EventsInRange> desatEventDurationCounts{}; // in seconds: from `low`, below `high`
    std::vector<EventsInRange> desatEventDurationGreaterThanEqualCounts{};
    std::optional<DesaturationTrendSection> spo2TrendSection{};
    std::optional<TrendSection> prTrendSection{};
};

// Nothing without a chosen parameter that has data, or without the rules for SpO₂.
std::optional<OximetryReport> oximetryReport(const ReportInput &input,
                                             const ReportConfiguration &configuration);
