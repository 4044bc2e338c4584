// Lowest, highest and mean value: of a parameter on the screen, of a stretch in a report.
#pragma once

#include "trend/Samples.h"

#include <QString>
#include <cmath>
#include <limits>

// Sums, so that the mean of values from several places can be told. NaN: there was no valid value.
struct ValueStats {
    double lowest = std::numeric_limits<double>::quiet_NaN();
    double highest = std::numeric_limits<double>::quiet_NaN();
    double sum = 0;
    qint64 count = 0;

    double mean() const
    {
        return count ? sum / static_cast<double>(count) : std::numeric_limits<double>::quiet_NaN();
    }

    void add(double value) // NaN counts for nothing
    {
        if (std::isnan(value))
            return;
        if (!(lowest <= value)) // the first value, too
            lowest = value;
        if (!(highest >= value))
            highest = value;
        sum += value;
        ++count;
    }
};
ValueStats statsOf(const SampleRuns &runs);

inline constexpr char NO_VALUE_STR[] = "-";

struct StatsTexts {
    QString lowest;
    QString highest;
    QString mean;
};
// `precision` is that of the mean. Whole numbers are shown as such: 97, not 97.0.
StatsTexts textsOf(const ValueStats &stats, int precision, bool areWhole);
