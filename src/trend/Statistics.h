// Lowest, highest and mean value of a series, and their texts.
#pragma once

#include "trend/Samples.h"

#include <QString>
#include <limits>

inline constexpr char NO_VALUE_STR[] = "-";

struct ValueStats {
    // NaN: the range holds no valid value.
    double lowestValue = std::numeric_limits<double>::quiet_NaN();
    double highestValue = std::numeric_limits<double>::quiet_NaN();
    double meanValue = std::numeric_limits<double>::quiet_NaN();
    int precision = 0;           // decimals of the mean
    bool hasWholeValues = false; // the samples are whole numbers: 97, not 97.0

    QString lowestValueStr() const;
    QString highestValueStr() const;
    QString meanValueStr() const;
};

// Samples without a valid value count for nothing.
ValueStats valueStats(std::span<const Sample> samples, int precision, bool hasWholeValues = false);
ValueStats valueStats(const SampleRuns &samples, int precision, bool hasWholeValues = false);
