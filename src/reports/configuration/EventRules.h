// When a stretch of a trend counts as an event: its samples pass a test for long enough.
#pragma once

#include <QString>
#include <cmath>
#include <optional>
#include <vector>

enum class Comparator {
    Equal,
    LessThan,
    LessThanEqual,
    GreaterThan,
    GreaterThanEqual,
    GreaterThanEqualDelta // of a difference, whatever its sign
};

// With a value that is not there (NaN) nothing compares.
constexpr bool holds(Comparator comparator, double value, double trigger)
{
    switch (comparator) {
    case Comparator::Equal:
        return value == trigger;
    case Comparator::LessThan:
        return value < trigger;
    case Comparator::LessThanEqual:
        return value <= trigger;
    case Comparator::GreaterThan:
        return value > trigger;
    case Comparator::GreaterThanEqual:
        return value >= trigger;
    case Comparator::GreaterThanEqualDelta:
        return value >= trigger || -value >= trigger;
    }
    return false;
}

constexpr bool isDecreaseRule(Comparator comparator)
{
    return comparator == Comparator::LessThan || comparator == Comparator::LessThanEqual;
}
constexpr bool isIncreaseRule(Comparator comparator)
{
    return comparator == Comparator::GreaterThan || comparator == Comparator::GreaterThanEqual;
}

QString toSymbol(Comparator comparator);    // "≤"; a difference has none
QString toDropWords(Comparator comparator); // of a drop "below" a limit or, with it, "to at most" that limit

struct Limit {
    Comparator comparator = Comparator::GreaterThanEqual;
    int triggerValue = 1;

    bool holds(double value) const { return ::holds(comparator, value, triggerValue); }
    bool operator==(const Limit &) const = default;
};

struct EventRule {
    bool enabled = false;
    std::optional<Limit> valueLimit{}; // absent: only the time counts
    Limit timeLimit{};                 // seconds, but for two rules of the position report
    // Present: each sample is compared with the mean of the seconds before it.
    std::optional<int> windowSizeSeconds{};
    QString id{}; // by which a report finds its rule, where it has several alike

    bool isMovingAverage() const { return windowSizeSeconds.has_value(); }
    bool operator==(const EventRule &) const = default;
};

// The rules of oximetry and of desaturations, which their shape tells apart.
struct OximetryRules {
    std::optional<EventRule> drop{};      // SpO₂ below its moving average
    std::optional<EventRule> threshold{}; // SpO₂ below a value
    std::optional<EventRule> pulse{};     // PR away from its moving average
};
OximetryRules oximetryRules(const std::vector<EventRule> &rules);

namespace EventRuleIds {
inline constexpr char TURN_DUE[] = "TurnDueThreshold";                          // minutes
inline constexpr char POSITION_OUT_OF_COMPLIANCE[] = "PositionOutOfCompliance"; // minutes
inline constexpr char POSITION_DURATION[] = "PositionDurationThresholdSec";
inline constexpr char TACHYCARDIA_EPISODES[] = "Tachycardia Episodes";
inline constexpr char BRADYCARDIA_EPISODES[] = "Bradycardia Episodes";
} // namespace EventRuleIds
