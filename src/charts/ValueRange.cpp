/*
 * Works out how far a chart's Y axis reaches. The scale functions take the limits from the
 * parameter and bring them to its unit; chartRange begins with the stored range or the limits,
 * makes room for the data, and then cuts the result to the limits. Margins are counted in steps,
 * whose size follows from the number of decimals.
 */
#include "charts/ValueRange.h"

#include "foundation/NumberText.h"
#include "trend/catalogue/Channels.h"

#include <algorithm>
#include <cmath>

namespace {

constexpr int MARGIN_STEPS = 2;

// With 0 or 1 decimals a step is a whole unit, with 2 it is 0.1.
double stepsPerUnit(int decimals)
{
    return std::pow(10, std::max(0, decimals - 1));
}

double rounded(double value, int decimals)
{
    return decimals > 0 ? roundedTo(value, decimals) : std::trunc(value);
}

ValueRange widened(ValueRange range, double lowSteps, double highSteps, int decimals)
{
    const double step = 1 / stepsPerUnit(decimals);
    return {rounded(range.low - lowSteps * step, decimals), rounded(range.high + highSteps * step, decimals)};
}

// The catalogue's limits of a temperature reach from the lowest one in °C to the highest one in °F.
ValueRange inUnitOf(const Parameter &param, const ValueRange &limits)
{
    constexpr double BETWEEN = 60; // no body has it in either unit
    // Limits on both sides of 60 are taken to span both units. From 25 to 113, a parameter in °C
    // gets 25 to 45 and one in °F gets 77 to 113.
    const bool coverBoth = limits.low < BETWEEN && limits.high > BETWEEN;
    if (coverBoth && param.unit == ParamUnit::DEGREES_CELSIUS)
        return {limits.low, roundedTo((limits.high - 32) / 1.8, param.decimals)};
    if (coverBoth && param.unit == ParamUnit::DEGREES_FARENHEIT)
        return {std::round(limits.low * 1.8 + 32), limits.high};
    return limits;
}

ValueScale scaleOf(const Parameter &param, const ValueRange &limits)
{
    return {inUnitOf(param, limits), param.decimals, isZraChannelId(param.channelId)};
}

} // namespace

ValueRange united(const ValueRange &a, const ValueRange &b)
{
    return {std::min(a.low, b.low), std::max(a.high, b.high)};
}

ValueScale trendViewScale(const Parameter &param)
{
    return scaleOf(param, {param.trendViewMin, param.trendViewMax});
}

ValueScale possibleValues(const Parameter &param)
{
    return scaleOf(param, {param.smallestPossibleValue, param.largestPossibleValue});
}

std::optional<ValueRange> dataRange(const ValueStats &stats, int decimals)
{
    if (!stats.count)
        return {};
    return ValueRange{roundedTo(stats.lowest, decimals), roundedTo(stats.highest, decimals)};
}

ValueRange chartRange(std::optional<ValueRange> stored, std::optional<ValueRange> data,
                      const ValueScale &scale, double leastSteps)
{
    const int decimals = scale.decimals;
    // Open limits grow with the data, so the cut further down does not take any of the data away.
    const ValueRange limits = scale.isOpen && data ? united(scale.limits, *data) : scale.limits;
    ValueRange range = stored ? widened(*stored, 0, 0, decimals) : limits;
    if (data) {
        // The new range comes from the data alone, not from the stored one: without decimals,
        // stored 60 to 100 and data 55 to 90 give 53 to 92.
        if (data->low < range.low || data->high > range.high)
            range = widened(*data, MARGIN_STEPS, MARGIN_STEPS, decimals);
        // Divided on purpose: with two decimals, whatever spans less than 30 units gets a little more room.
        const double missing = leastSteps - std::trunc((range.high - range.low) / stepsPerUnit(decimals));
        // Of an odd number the upper end gets the extra step. If 53 to 92 must hold 40 steps, one
        // is missing and the range becomes 53 to 93.
        if (missing > 0)
            range = widened(range, std::floor(missing / 2), std::ceil(missing / 2), decimals);
        range = {std::max(limits.low, range.low), std::min(limits.high, range.high)};
    }
    return range.low < range.high ? range : limits; // data beyond the limits leave nothing between them
}
