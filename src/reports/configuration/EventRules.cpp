/*
 * Puts comparators into words and symbols, and sorts oximetry rules by their shape.
 */
#include "reports/configuration/EventRules.h"

QString toSymbol(Comparator comparator)
{
    // Indexed by the enum, so the order must follow Comparator.
    constexpr const char *SYMBOLS[] = {"=", "<", "≤", ">", "≥", ""};
    return QString::fromUtf8(SYMBOLS[static_cast<int>(comparator)]);
}

QString toDropWords(Comparator comparator)
{
    return comparator == Comparator::LessThan ? QStringLiteral("below") : QStringLiteral("to at most");
}

OximetryRules oximetryRules(const std::vector<EventRule> &rules)
{
    OximetryRules found;
    for (const EventRule &rule : rules) {
        if (!rule.valueLimit)
            continue;
        // Of several rules with the same shape the last one wins.
        const bool isPulse = rule.valueLimit->comparator == Comparator::GreaterThanEqualDelta;
        (!rule.isMovingAverage() ? found.threshold : isPulse ? found.pulse : found.drop) = rule;
    }
    return found;
}
