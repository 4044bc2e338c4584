// The lower and upper end of a chart's Y axis, and the rules by which a chart gets them. Screens and reports
// ask.
#pragma once

#include "trend/Parameter.h"
#include "trend/Statistics.h"

#include <optional>

struct ValueRange {
    double low = 0;
    double high = 1;
};
ValueRange united(const ValueRange &a, const ValueRange &b);

// What a chart may show, and how finely its values are given.
struct ValueScale {
    ValueRange limits;
    int decimals;
    bool isOpen = false; // nobody knows the limits, so the data may go beyond
};

// The first on screen, the second on paper.
ValueScale trendViewScale(const Parameter &param);
ValueScale possibleValues(const Parameter &param);

// Nothing when there is no valid value.
std::optional<ValueRange> dataRange(const ValueStats &stats, int decimals);

// The range that the user stored, or else the limits. If the data leave it, two steps more than the data
// need. Within the limits.
ValueRange chartRange(std::optional<ValueRange> stored, std::optional<ValueRange> data,
                      const ValueScale &scale, double leastSteps);
