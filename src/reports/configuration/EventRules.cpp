#include "reports/configuration/EventRules.h"

QString toSymbol(Comparator comparator)
{
    constexpr const char *SYMBOLS[] = {"=", "<", "≤", ">", "≥", ""};
    return QString::fromUtf8(SYMBOLS[static_cast<int>(comparator)]);
}

OximetryRules oximetryRules(const std::vector<EventRuleset> &ruleSets)
{
    OximetryRules rules;
    for (const EventRuleset &ruleSet : ruleSets) {
        if (!ruleSet.valueRule)
            continue;
        const bool isPulse = ruleSet.valueRule->comparator == Comparator::GreaterThanEqualDelta;
        (!ruleSet.isMovingAverage() ? rules.threshold : isPulse ? rules.pulse : rules.drop) = ruleSet;
    }
    return rules;
}
