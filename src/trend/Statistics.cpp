#include "trend/Statistics.h"

#include "foundation/NumberText.h"

#include <cmath>

namespace {

QString extremeText(double value, bool isWhole)
{
    if (std::isnan(value))
        return QString::fromUtf8(NO_VALUE_STR);
    return isWhole ? formatNumber(value, std::nullopt) : numberText(value);
}

} // namespace

QString ValueStats::lowestValueStr() const
{
    return extremeText(lowestValue, hasWholeValues);
}

QString ValueStats::highestValueStr() const
{
    return extremeText(highestValue, hasWholeValues);
}

QString ValueStats::meanValueStr() const
{
    return std::isnan(meanValue) ? QString::fromUtf8(NO_VALUE_STR) : formatNumber(meanValue, precision);
}

ValueStats valueStats(std::span<const Sample> samples, int precision, bool hasWholeValues)
{
    return valueStats(SampleRuns{samples}, precision, hasWholeValues);
}

ValueStats valueStats(const SampleRuns &samples, int precision, bool hasWholeValues)
{
    double lowest = std::numeric_limits<double>::infinity();
    double highest = -lowest;
    double sum = 0;
    size_t count = 0;
    for (const std::span<const Sample> run : samples) {
        for (const Sample &sample : run) {
            // In this order of arguments NaN changes neither, and the loop needs no branch for it.
            lowest = std::min(lowest, sample.value);
            highest = std::max(highest, sample.value);
            if (!std::isnan(sample.value)) {
                sum += sample.value;
                ++count;
            }
        }
    }

    ValueStats stats{.precision = precision, .hasWholeValues = hasWholeValues};
    if (count > 0) {
        stats.lowestValue = lowest;
        stats.highestValue = highest;
        stats.meanValue = sum / static_cast<double>(count);
    }
    return stats;
}
