/*
 * Sums up runs of samples and turns the result into texts for display.
 */
#include "trend/Statistics.h"

#include "foundation/NumberText.h"

ValueStats statsOf(const SampleRuns &runs)
{
    ValueStats stats;
    for (const std::span<const Sample> run : runs) {
        for (const Sample &sample : run)
            stats.add(sample.value);
    }
    return stats;
}

StatsTexts textsOf(const ValueStats &stats, int precision, bool areWhole)
{
    // Without a valid value the lowest, highest and mean are NaN, so dashes are shown for all
    // three.
    if (!stats.count)
        return {NO_VALUE_STR, NO_VALUE_STR, NO_VALUE_STR};
    const auto text = [areWhole](double value) {
        return areWhole ? formatNumber(value, std::nullopt) : numberText(value);
    };
    return {text(stats.lowest), text(stats.highest), formatNumber(stats.mean(), precision)};
}
