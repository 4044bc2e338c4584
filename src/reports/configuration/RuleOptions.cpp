/*
 * Translates between stored event rules and the form in which people edit them. The variant
 * decides which form is at hand: readRules and toRules visit it, and overload resolution picks the
 * matching read or write, so a new alternative needs both before this compiles. Reading overwrites
 * just those fields for which a fitting rule turns up, so the caller must put the right
 * alternative with its defaults in place first. Between reading and writing, correctRules brings
 * comparators and numbers into order in place.
 */
#include "reports/configuration/RuleOptions.h"

#include "reports/configuration/NumberFields.h"

using enum Comparator;

namespace {

using Rules = std::vector<EventRule>;

// A comparator that isDecreaseRule accepts stays exactly as it is. Another one becomes LessThan,
// while the number beside it is left alone.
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
    // std::get_if gives null for an alternative that is not held, so at most one branch runs.
    // Rules whose comparator is fixed in write, such as the drop below the moving average, have no
    // field to correct here.
    if (auto *respiratory = std::get_if<RespiratoryOptions>(&options)) {
        keepDecrease(respiratory->instantDropTriggerValueComparator);
        keepIncrease(respiratory->instantRiseTriggerValueComparator);
    } else if (auto *oximetry = std::get_if<OximetryOptions>(&options)) {
        keepDecrease(oximetry->instantDesatEventTriggerValueComparator);
    } else if (auto *desaturations = std::get_if<DesaturationOptions>(&options)) {
        keepDecrease(desaturations->instantEventTriggerValueComparator);
    }
}

EventRule instantaneous(bool enabled, Limit valueLimit, int seconds)
{
    return {.enabled = enabled, .valueLimit = valueLimit, .timeLimit = {GreaterThanEqual, seconds}};
}
EventRule movingAverage(bool enabled, Limit valueLimit, int windowSizeSeconds, int seconds)
{
    // Both kinds of rule share the time limit set there: 10 seconds means 10 or longer.
    EventRule rule = instantaneous(enabled, valueLimit, seconds);
    rule.windowSizeSeconds = windowSizeSeconds;
    return rule;
}

// std::visit must compile for the empty alternative, too. Such a form takes nothing from the rules
// and yields none.
void read(std::monostate, const Rules &) {}
Rules write(std::monostate)
{
    return {};
}

void read(RespiratoryOptions &options, const Rules &stored)
{
    for (const EventRule &rule : stored) {
        // The check for a value limit has to precede the dereference below. Moving averages have
        // no fields in this form.
        if (rule.isMovingAverage() || !rule.valueLimit)
            continue;
        const auto [comparator, triggerValue] = *rule.valueLimit;
        // No id is looked at: the direction of the comparator alone tells which half of the form a
        // rule fills. Of two rules in the same direction, the later one wins.
        if (isDecreaseRule(comparator)) {
            options.instantDropEventEnabled = rule.enabled;
            options.instantDropEventTriggerValue = triggerValue;
            options.instantDropTriggerValueComparator = comparator;
            options.instantDropEventTriggerTimespanSeconds = rule.timeLimit.triggerValue;
        } else if (isIncreaseRule(comparator)) {
            options.instantRiseEventEnabled = rule.enabled;
            options.instantRiseEventTriggerValue = triggerValue;
            options.instantRiseTriggerValueComparator = comparator;
            options.instantRiseEventTriggerTimespanSeconds = rule.timeLimit.triggerValue;
        }
    }
}
Rules write(const RespiratoryOptions &options)
{
    // Both rules are written even when switched off, so that their numbers and comparators are
    // still there at the next read.
    return {instantaneous(options.instantDropEventEnabled,
                          {options.instantDropTriggerValueComparator, options.instantDropEventTriggerValue},
                          options.instantDropEventTriggerTimespanSeconds),
            instantaneous(options.instantRiseEventEnabled,
                          {options.instantRiseTriggerValueComparator, options.instantRiseEventTriggerValue},
                          options.instantRiseEventTriggerTimespanSeconds)};
}

void read(OximetryOptions &options, const Rules &stored)
{
    // The value limits and windows below are dereferenced unchecked. This relies on oximetryRules
    // to return a rule as drop or pulse only if it has both, and as threshold only if it has a
    // value limit.
    const auto [drop, threshold, pulse] = oximetryRules(stored);
    if (threshold) {
        // The threshold's own time limit is not read, because the form has a single duration for
        // both rules and takes it from the drop.
        options.desatComboEventEnabled = threshold->enabled;
        options.instantDesatEventTriggerValue = threshold->valueLimit->triggerValue;
        options.instantDesatEventTriggerValueComparator = threshold->valueLimit->comparator;
    }
    if (drop) {
        options.desatDropEventEnabled = drop->enabled;
        options.desatEventTriggerValue = drop->valueLimit->triggerValue;
        options.desatEventWindowSizeSeconds = *drop->windowSizeSeconds;
        options.desatEventTriggerTimespanSeconds = drop->timeLimit.triggerValue;
    }
    // Where both rules are on, it is not the drop alone.
    options.desatDropEventEnabled = options.desatDropEventEnabled != options.desatComboEventEnabled;
    // Whether this rule is enabled is not read: write switches it on in any case.
    if (pulse) {
        options.pulseEventTriggerValue = pulse->valueLimit->triggerValue;
        options.pulseEventWindowSizeSeconds = *pulse->windowSizeSeconds;
        options.pulseEventTriggerTimespanSeconds = pulse->timeLimit.triggerValue;
    }
}
Rules write(const OximetryOptions &options)
{
    // Two exclusive switches become two rules. The drop alone gives drop on and threshold off; the
    // combination gives both on, which read turns back into desatComboEventEnabled without
    // desatDropEventEnabled.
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
    // The same rules as for oximetry, but here threshold and drop keep a duration each.
    const OximetryRules rules = oximetryRules(stored);
    if (rules.threshold) {
        options.instantEventEnabled = rules.threshold->enabled;
        options.instantEventTriggerValue = rules.threshold->valueLimit->triggerValue;
        options.instantEventTriggerValueComparator = rules.threshold->valueLimit->comparator;
        options.instantEventTriggerTimespanSeconds = rules.threshold->timeLimit.triggerValue;
    }
    if (rules.drop) {
        options.movingAvgEventEnabled = rules.drop->enabled;
        options.movingAvgEventTriggerValue = rules.drop->valueLimit->triggerValue;
        options.movingAvgEventWindowSizeSeconds = *rules.drop->windowSizeSeconds;
        options.movingAvgEventTriggerTimespanSeconds = rules.drop->timeLimit.triggerValue;
    }
    // Both rules on stand for the combination, which the form shows as movingAvgEventEnabled
    // alone. This can only be settled after both rules have been read.
    if (options.movingAvgEventEnabled)
        options.instantEventEnabled = false;
}
Rules write(const DesaturationOptions &options)
{
    // The reverse of oximetry: the threshold is on in both modes, and the drop joins it only for
    // the combination.
    return {instantaneous(options.instantEventEnabled || options.movingAvgEventEnabled,
                          {options.instantEventTriggerValueComparator, options.instantEventTriggerValue},
                          options.instantEventTriggerTimespanSeconds),
            movingAverage(options.movingAvgEventEnabled, {LessThanEqual, options.movingAvgEventTriggerValue},
                          options.movingAvgEventWindowSizeSeconds,
                          options.movingAvgEventTriggerTimespanSeconds)};
}

void read(EcgSummaryOptions &options, const Rules &stored)
{
    for (const EventRule &rule : stored) {
        // The two rules have the same shape, so only their ids tell them apart. Their enabled flag
        // and value limit are constants in write and are not read.
        const auto [comparator, seconds] = rule.timeLimit;
        if (rule.id == QLatin1String(EventRuleIds::TACHYCARDIA_EPISODES)) {
            options.tachyEpisodesTriggerValueComparator = comparator;
            options.tachyEpisodesTriggerTimeSpanSeconds = seconds;
        } else if (rule.id == QLatin1String(EventRuleIds::BRADYCARDIA_EPISODES)) {
            options.bradyEpisodesTriggerValueComparator = comparator;
            options.bradyEpisodesTriggerTimeSpanSeconds = seconds;
        }
    }
}
Rules write(const EcgSummaryOptions &options)
{
    const auto episodes = [](const char *id, Limit length) {
        return EventRule{.enabled = true,
                         .valueLimit = Limit{GreaterThanEqual, 1},
                         .timeLimit = length,
                         .id = QLatin1String(id)};
    };
    return {episodes(EventRuleIds::TACHYCARDIA_EPISODES, {options.tachyEpisodesTriggerValueComparator,
                                                          options.tachyEpisodesTriggerTimeSpanSeconds}),
            episodes(EventRuleIds::BRADYCARDIA_EPISODES, {options.bradyEpisodesTriggerValueComparator,
                                                          options.bradyEpisodesTriggerTimeSpanSeconds})};
}

void read(PositionOptions &options, const Rules &stored)
{
    for (const EventRule &rule : stored) {
        // The number carries no unit: it is minutes for the first two rules and seconds for
        // POSITION_DURATION. It is copied unconverted in both directions, so 30 minutes are stored
        // as 30.
        const int length = rule.timeLimit.triggerValue;
        if (rule.id == QLatin1String(EventRuleIds::TURN_DUE)) {
            options.turnDueThresholdMinutes = length;
        } else if (rule.id == QLatin1String(EventRuleIds::POSITION_OUT_OF_COMPLIANCE)) {
            options.positionOutOfComplianceThresholdMinutes = length;
        } else if (rule.id == QLatin1String(EventRuleIds::POSITION_DURATION)) {
            options.positionDurationThresholdSec = length;
            // The only one of the three that can be switched off; write stores the others as
            // enabled.
            options.positionDurationThresholdSecEnabled = rule.enabled;
        }
    }
}
Rules write(const PositionOptions &options)
{
    const auto atLeast = [](const char *id, bool enabled, int length) {
        return EventRule{
            .enabled = enabled, .timeLimit = {GreaterThanEqual, length}, .id = QLatin1String(id)};
    };
    return {atLeast(EventRuleIds::TURN_DUE, true, options.turnDueThresholdMinutes),
            atLeast(EventRuleIds::POSITION_OUT_OF_COMPLIANCE, true,
                    options.positionOutOfComplianceThresholdMinutes),
            atLeast(EventRuleIds::POSITION_DURATION, options.positionDurationThresholdSecEnabled,
                    options.positionDurationThresholdSec)};
}

} // namespace

void readRules(RuleOptions &options, const std::vector<EventRule> &rules)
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
        // A field that the held form lacks gives null and is skipped. A number above the range
        // also falls to the lowest allowed one, not to the nearest bound.
        if (int *number = field.find(options); number && !field.allows(*number))
            *number = field.lowest;
    }
}

std::vector<EventRule> toRules(const RuleOptions &options)
{
    // Fields are written as they stand, so correctRules has to run before this if they are to be
    // in range.
    return std::visit([](const auto &form) { return write(form); }, options);
}
