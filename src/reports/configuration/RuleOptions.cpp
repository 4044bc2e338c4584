#include "reports/configuration/RuleOptions.h"

using enum Comparator;

namespace {

using Rules = std::vector<EventRuleset>;

void keepWithin(int &value, int lowest, int highest)
{
    if (value < lowest || value > highest)
        value = lowest;
}
void keepDecrease(Comparator &comparator)
{
    if (!isDecreaseRule(comparator))
        comparator = LessThan;
}
void keepIncrease(Comparator &comparator)
{
    if (!isIncreaseRule(comparator))
        comparator = GreaterThan;
}

EventRuleset instantaneous(bool enabled, EventRule valueRule, int seconds)
{
    return {.enabled = enabled, .valueRule = valueRule, .timeRule = {GreaterThanEqual, seconds}};
}
EventRuleset movingAverage(bool enabled, EventRule valueRule, int windowSizeSeconds, int seconds)
{
    EventRuleset rules = instantaneous(enabled, valueRule, seconds);
    rules.windowSizeSeconds = windowSizeSeconds;
    return rules;
}

// Of a change against the moving average. The form names each of these for itself.
void readMovingAverage(const EventRuleset &rules, int &triggerValue, int &windowSizeSeconds, int &seconds)
{
    triggerValue = rules.valueRule->triggerValue;
    windowSizeSeconds = *rules.windowSizeSeconds;
    seconds = rules.timeRule.triggerValue;
}
void validateMovingAverage(int &triggerValue, int &windowSizeSeconds, int &seconds)
{
    keepWithin(triggerValue, 1, 20);
    keepWithin(windowSizeSeconds, 2, 240);
    keepWithin(seconds, 1, 120);
}

void read(std::monostate, const Rules &) {}
void validate(std::monostate) {}
Rules write(std::monostate)
{
    return {};
}

void read(RespiratoryOptions &options, const Rules &stored)
{
    for (const EventRuleset &rules : stored) {
        if (rules.isMovingAverage() || !rules.valueRule)
            continue;
        const auto [comparator, triggerValue] = *rules.valueRule;
        if (isDecreaseRule(comparator)) {
            options.instantDropEventEnabled = rules.enabled;
            options.instantDropEventTriggerValue = triggerValue;
            options.instantDropTriggerValueComparator = comparator;
            options.instantDropEventTriggerTimespanSeconds = rules.timeRule.triggerValue;
        } else if (isIncreaseRule(comparator)) {
            options.instantRiseEventEnabled = rules.enabled;
            options.instantRiseEventTriggerValue = triggerValue;
            options.instantRiseTriggerValueComparator = comparator;
            options.instantRiseEventTriggerTimespanSeconds = rules.timeRule.triggerValue;
        }
    }
}
void validate(RespiratoryOptions &options)
{
    keepWithin(options.instantDropEventTriggerValue, 1, 119);
    keepWithin(options.instantDropEventTriggerTimespanSeconds, 1, 300);
    keepDecrease(options.instantDropTriggerValueComparator);
    keepWithin(options.instantRiseEventTriggerValue, 1, 119);
    keepWithin(options.instantRiseEventTriggerTimespanSeconds, 1, 300);
    keepIncrease(options.instantRiseTriggerValueComparator);
}
Rules write(const RespiratoryOptions &options)
{
    return {instantaneous(options.instantDropEventEnabled,
                          {options.instantDropTriggerValueComparator, options.instantDropEventTriggerValue},
                          options.instantDropEventTriggerTimespanSeconds),
            instantaneous(options.instantRiseEventEnabled,
                          {options.instantRiseTriggerValueComparator, options.instantRiseEventTriggerValue},
                          options.instantRiseEventTriggerTimespanSeconds)};
}

void read(OximetryOptions &options, const Rules &stored)
{
    for (const EventRuleset &rules : stored) {
        if (!rules.valueRule)
            continue;
        const auto [comparator, triggerValue] = *rules.valueRule;
        if (!rules.isMovingAverage()) {
            options.desatComboEventEnabled = rules.enabled;
            options.instantDesatEventTriggerValue = triggerValue;
            options.instantDesatEventTriggerValueComparator = comparator;
        } else if (comparator == GreaterThanEqualDelta) {
            readMovingAverage(rules, options.pulseEventTriggerValue, options.pulseEventWindowSizeSeconds,
                              options.pulseEventTriggerTimespanSeconds);
        } else {
            options.desatDropEventEnabled = rules.enabled;
            readMovingAverage(rules, options.desatEventTriggerValue, options.desatEventWindowSizeSeconds,
                              options.desatEventTriggerTimespanSeconds);
        }
    }
    // Where both rules are on, it is not the drop alone.
    options.desatDropEventEnabled = options.desatDropEventEnabled != options.desatComboEventEnabled;
}
void validate(OximetryOptions &options)
{
    validateMovingAverage(options.desatEventTriggerValue, options.desatEventWindowSizeSeconds,
                          options.desatEventTriggerTimespanSeconds);
    keepWithin(options.instantDesatEventTriggerValue, 1, 100);
    keepDecrease(options.instantDesatEventTriggerValueComparator);
    validateMovingAverage(options.pulseEventTriggerValue, options.pulseEventWindowSizeSeconds,
                          options.pulseEventTriggerTimespanSeconds);
}
Rules write(const OximetryOptions &options)
{
    return {movingAverage(options.desatDropEventEnabled || options.desatComboEventEnabled,
                          {LessThanEqual, options.desatEventTriggerValue},
                          options.desatEventWindowSizeSeconds, options.desatEventTriggerTimespanSeconds),
            instantaneous(
                options.desatComboEventEnabled,
                {options.instantDesatEventTriggerValueComparator, options.instantDesatEventTriggerValue},
                options.desatEventTriggerTimespanSeconds),
            movingAverage(true, {GreaterThanEqualDelta, options.pulseEventTriggerValue},
                          options.pulseEventWindowSizeSeconds, options.pulseEventTriggerTimespanSeconds)};
}

void read(DesaturationOptions &options, const Rules &stored)
{
    for (const EventRuleset &rules : stored) {
        if (!rules.valueRule)
            continue;
        if (rules.isMovingAverage()) {
            options.movingAvgEventEnabled = rules.enabled;
            readMovingAverage(rules, options.movingAvgEventTriggerValue,
                              options.movingAvgEventWindowSizeSeconds,
                              options.movingAvgEventTriggerTimespanSeconds);
        } else {
            options.instantEventEnabled = rules.enabled;
            options.instantEventTriggerValue = rules.valueRule->triggerValue;
            options.instantEventTriggerValueComparator = rules.valueRule->comparator;
            options.instantEventTriggerTimespanSeconds = rules.timeRule.triggerValue;
        }
    }
    if (options.movingAvgEventEnabled)
        options.instantEventEnabled = false;
}
void validate(DesaturationOptions &options)
{
    keepWithin(options.instantEventTriggerValue, 1, 100);
    keepWithin(options.instantEventTriggerTimespanSeconds, 1, 120);
    keepDecrease(options.instantEventTriggerValueComparator);
    validateMovingAverage(options.movingAvgEventTriggerValue, options.movingAvgEventWindowSizeSeconds,
                          options.movingAvgEventTriggerTimespanSeconds);
}
Rules write(const DesaturationOptions &options)
{
    return {instantaneous(options.instantEventEnabled || options.movingAvgEventEnabled,
                          {options.instantEventTriggerValueComparator, options.instantEventTriggerValue},
                          options.instantEventTriggerTimespanSeconds),
            movingAverage(options.movingAvgEventEnabled, {LessThanEqual, options.movingAvgEventTriggerValue},
                          options.movingAvgEventWindowSizeSeconds,
                          options.movingAvgEventTriggerTimespanSeconds)};
}

void read(EcgSummaryOptions &options, const Rules &stored)
{
    for (const EventRuleset &rules : stored) {
        const auto [comparator, seconds] = rules.timeRule;
        if (rules.id == QLatin1String(EventRulesetIds::TACHYCARDIA_EPISODES)) {
            options.tachyEpisodesTriggerValueComparator = comparator;
            options.tachyEpisodesTriggerTimeSpanSeconds = seconds;
        } else if (rules.id == QLatin1String(EventRulesetIds::BRADYCARDIA_EPISODES)) {
            options.bradyEpisodesTriggerValueComparator = comparator;
            options.bradyEpisodesTriggerTimeSpanSeconds = seconds;
        }
    }
}
void validate(const EcgSummaryOptions &) {}
Rules write(const EcgSummaryOptions &options)
{
    const auto episodes = [](const char *id, EventRule length) {
        return EventRuleset{.enabled = true,
                            .valueRule = EventRule{GreaterThanEqual, 1},
                            .timeRule = length,
                            .id = QLatin1String(id)};
    };
    return {episodes(EventRulesetIds::TACHYCARDIA_EPISODES, {options.tachyEpisodesTriggerValueComparator,
                                                             options.tachyEpisodesTriggerTimeSpanSeconds}),
            episodes(EventRulesetIds::BRADYCARDIA_EPISODES, {options.bradyEpisodesTriggerValueComparator,
                                                             options.bradyEpisodesTriggerTimeSpanSeconds})};
}

void read(PositionOptions &options, const Rules &stored)
{
    for (const EventRuleset &rules : stored) {
        const int length = rules.timeRule.triggerValue;
        if (rules.id == QLatin1String(EventRulesetIds::TURN_DUE)) {
            options.turnDueThresholdMinutes = length;
        } else if (rules.id == QLatin1String(EventRulesetIds::POSITION_OUT_OF_COMPLIANCE)) {
            options.positionOutOfComplianceThresholdMinutes = length;
        } else if (rules.id == QLatin1String(EventRulesetIds::POSITION_DURATION)) {
            options.positionDurationThresholdSec = length;
            options.positionDurationThresholdSecEnabled = rules.enabled;
        }
    }
}
void validate(const PositionOptions &) {}
Rules write(const PositionOptions &options)
{
    const auto atLeast = [](const char *id, bool enabled, int length) {
        return EventRuleset{
            .enabled = enabled, .timeRule = {GreaterThanEqual, length}, .id = QLatin1String(id)};
    };
    return {atLeast(EventRulesetIds::TURN_DUE, true, options.turnDueThresholdMinutes),
            atLeast(EventRulesetIds::POSITION_OUT_OF_COMPLIANCE, true,
                    options.positionOutOfComplianceThresholdMinutes),
            atLeast(EventRulesetIds::POSITION_DURATION, options.positionDurationThresholdSecEnabled,
                    options.positionDurationThresholdSec)};
}

} // namespace

void readRules(RuleOptions &options, const std::vector<EventRuleset> &rules)
{
    std::visit([&rules](auto &form) { read(form, rules); }, options);
}

void validateRules(RuleOptions &options)
{
    std::visit([](auto &form) { validate(form); }, options);
}

std::vector<EventRuleset> toRules(const RuleOptions &options)
{
    return std::visit([](const auto &form) { return write(form); }, options);
}
