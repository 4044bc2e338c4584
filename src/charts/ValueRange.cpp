#include "charts/ValueRange.h"

#include "foundation/NumberText.h"

#include <algorithm>
#include <cmath>

namespace {

constexpr int MARGIN_STEPS = 2;

double powerOfTen(int decimals)
{
    return std::pow(10, std::max(0, decimals - 1));
}

double rounded(double value, int decimals)
{
    return decimals > 0 ? getRoundedNum(value, decimals) : std::trunc(value);
}

ValueRange widened(ValueRange range, double lowSteps, double highSteps, int decimals)
{
    const double step = 1 / powerOfTen(decimals);
    return {rounded(range.low - lowSteps * step, decimals), rounded(range.high + highSteps * step, decimals)};
}

} // namespace

ValueScale trendViewScale(const ParamVM &param)
{
    return {{param.trendViewMin, param.trendViewMax}, param.numOfDecimalPoints};
}

ValueScale possibleValues(const ParamVM &param)
{
    return {{param.smallestPossibleValue, param.largestPossibleValue}, param.numOfDecimalPoints};
}

std::optional<ValueRange> dataRange(const ParamStatsVM &stats, int decimals)
{
    if (std::isnan(stats.lowestValue))
        return {};
    return ValueRange{getRoundedNum(stats.lowestValue, decimals),
                      getRoundedNum(stats.highestValue, decimals)};
}

ValueRange chartRange(std::optional<ValueRange> stored, std::optional<ValueRange> data,
                      const ValueScale &scale, double leastSteps)
{
    const auto &[limits, decimals] = scale;
    ValueRange range = stored ? widened(*stored, 0, 0, decimals) : limits;
    if (data) {
        if (data->low < range.low || data->high > range.high)
            range = widened(*data, MARGIN_STEPS, MARGIN_STEPS, decimals);
        const double missing = leastSteps - std::trunc((range.high - range.low) / powerOfTen(decimals));
        if (missing > 0)
            range = widened(range, std::floor(missing / 2), std::ceil(missing / 2), decimals);
        range = {std::max(limits.low, range.low), std::min(limits.high, range.high)};
    }
    return range.low < range.high ? range : limits; // data beyond the limits leave nothing between them
}
