#include "reports/configuration/RuleOptions.h"

#include "reports/configuration/NumberFields.h"

using enum Comparator;

namespace {

using Rules = std::vector<EventRuleset>;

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
void keepDirections(RuleOptions &options)
{
    if (auto *respiratory = std::get_if<RespiratoryOptions>(&options)) {
        keepDecrease(respiratory->instantDropTriggerValueComparator);
        keepIncrease(respiratory->instantRiseTriggerValueComparator);
    } else if (auto *oximetry = std::get_if<OximetryOptions>(&options)) {
        keepDecrease(oximetry->instantDesatEventTriggerValueComparator);
    } else if (auto *desaturations = std::get_if<DesaturationOptions>(&options)) {
        keepDecrease(desaturations->instantEventTriggerValueComparator);
    }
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

void read(std::monostate, const Rules &) {}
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
    const auto [drop, threshold, pulse] = oximetryRules(stored);
    if (threshold) {
        options.desatComboEventEnabled = threshold->enabled;
        options.instantDesatEventTriggerValue = threshold->valueRule->triggerValue;
        options.instantDesatEventTriggerValueComparator = threshold->valueRule->comparator;
    }
    if (drop) {
        options.desatDropEventEnabled = drop->enabled;
        options.desatEventTriggerValue = drop->valueRule->triggerValue;
        options.desatEventWindowSizeSeconds = *drop->windowSizeSeconds;
        options.desatEventTriggerTimespanSeconds = drop->timeRule.triggerValue;
    }
    // Where both rules are on, it is not the drop alone.
    options.desatDropEventEnabled = options.desatDropEventEnabled != options.desatComboEventEnabled;
    if (pulse) {
        options.pulseEventTriggerValue = pulse->valueRule->triggerValue;
        options.pulseEventWindowSizeSeconds = *pulse->windowSizeSeconds;
        options.pulseEventTriggerTimespanSeconds = pulse->timeRule.triggerValue;
    }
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
    const OximetryRules rules = oximetryRules(stored);
    if (rules.threshold) {
        options.instantEventEnabled = rules.threshold->enabled;
        options.instantEventTriggerValue = rules.threshold->valueRule->triggerValue;
        options.instantEventTriggerValueComparator = rules.threshold->valueRule->comparator;
        options.instantEventTriggerTimespanSeconds = rules.threshold->timeRule.triggerValue;
    }
    if (rules.drop) {
        options.movingAvgEventEnabled = rules.drop->enabled;
        options.movingAvgEventTriggerValue = rules.drop->valueRule->triggerValue;
        options.movingAvgEventWindowSizeSeconds = *rules.drop->windowSizeSeconds;
        options.movingAvgEventTriggerTimespanSeconds = rules.drop->timeRule.triggerValue;
    }
    if (options.movingAvgEventEnabled)
        options.instantEventEnabled = false;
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

void correctRules(RuleOptions &options)
{
    keepDirections(options);
    if (std::holds_alternative<EcgSummaryOptions>(options) ||
        std::holds_alternative<PositionOptions>(options))
        return; // how long episodes and positions last is stored as it is
    for (const NumberField &field : numberFields()) {
        if (int *number = field.find(options); number && !field.allows(*number))
            *number = field.lowest;
    }
}

std::vector<EventRuleset> toRules(const RuleOptions &options)
{
    return std::visit([](const auto &form) { return write(form); }, options);
}
