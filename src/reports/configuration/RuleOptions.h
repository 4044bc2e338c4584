// The rules of a report, each form with the fields in which people edit it. A form is read from the rules of
// a stored configuration and becomes such rules again.
#pragma once

#include "reports/configuration/EventRules.h"

#include <variant>
#include <vector>

struct RespiratoryOptions {
    bool instantDropEventEnabled = false;
    int instantDropEventTriggerValue = 0; // breaths per minute
    Comparator instantDropTriggerValueComparator = Comparator::LessThan;
    int instantDropEventTriggerTimespanSeconds = 0;

    bool instantRiseEventEnabled = false;
    int instantRiseEventTriggerValue = 0;
    Comparator instantRiseTriggerValueComparator = Comparator::GreaterThan;
    int instantRiseEventTriggerTimespanSeconds = 0;
};

// A desaturation is a drop of SpO₂ below its moving average, or either that or a low SpO₂.
struct OximetryOptions {
    bool desatDropEventEnabled = true;   // the drop alone
    bool desatComboEventEnabled = false; // either
    int desatEventTriggerValue = 0;
    int desatEventWindowSizeSeconds = 0;
    int desatEventTriggerTimespanSeconds = 0; // of both
    int instantDesatEventTriggerValue = 0;
    Comparator instantDesatEventTriggerValueComparator = Comparator::LessThan;

    int pulseEventTriggerValue = 0; // away from the moving average, up or down
    int pulseEventWindowSizeSeconds = 0;
    int pulseEventTriggerTimespanSeconds = 0;
};

struct DesaturationOptions {
    bool instantEventEnabled = false; // a low SpO₂ alone
    int instantEventTriggerValue = 0;
    Comparator instantEventTriggerValueComparator = Comparator::LessThan;
    int instantEventTriggerTimespanSeconds = 0;

    bool movingAvgEventEnabled = false; // either that or a drop below the moving average
    int movingAvgEventTriggerValue = 0;
    int movingAvgEventWindowSizeSeconds = 0;
    int movingAvgEventTriggerTimespanSeconds = 0;
};

// How long an episode must be to count.
struct EcgSummaryOptions {
    int tachyEpisodesTriggerTimeSpanSeconds = 0;
    Comparator tachyEpisodesTriggerValueComparator = Comparator::GreaterThan;
    int bradyEpisodesTriggerTimeSpanSeconds = 0;
    Comparator bradyEpisodesTriggerValueComparator = Comparator::GreaterThan;
    Comparator vTachEpisodesTriggerValueComparator = Comparator::GreaterThan; // not stored
};

struct PositionOptions {
    int turnDueThresholdMinutes = 30;
    int positionOutOfComplianceThresholdMinutes = 15;
    int positionDurationThresholdSec = 10; // shorter stays do not count
    bool positionDurationThresholdSecEnabled = false;
};

using RuleOptions = std::variant<std::monostate, RespiratoryOptions, OximetryOptions, DesaturationOptions,
                                 EcgSummaryOptions, PositionOptions>;

// What the rules do not tell stays as it is.
void readRules(RuleOptions &options, const std::vector<EventRule> &rules);
// Numbers out of range become the lowest that is allowed.
void correctRules(RuleOptions &options);
std::vector<EventRule> toRules(const RuleOptions &options);
