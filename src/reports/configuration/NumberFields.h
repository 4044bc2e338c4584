// The whole numbers that people enter for rules, and how small and how large they may be.
#pragma once

#include "reports/configuration/RuleOptions.h"

#include <span>

struct NumberField {
    const char *name;
    int *(*find)(RuleOptions &rules); // null: the rules have no such number
    int lowest;
    int highest;
    const char *caption; // for screen readers

    bool allows(int number) const { return lowest <= number && number <= highest; }
};
std::span<const NumberField> numberFields();
