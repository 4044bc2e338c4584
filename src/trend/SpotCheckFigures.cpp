/*
 * Works out what spot-check results show: the text of a measured value, the level and place on a
 * gauge, and the axis and compared samples of a CCHD screening. The gauge functions build on
 * gaugeValue, which turns descending scales round.
 */
#include "trend/SpotCheckFigures.h"

#include "foundation/NumberText.h"

#include <algorithm>
#include <cmath>

QString measuredText(const Parameter &param)
{
    const double value = param.firstValue().value_or(qQNaN());
    QString text;
    if (param.textValue)
        text = *param.textValue;
    else if (!std::isnan(value))
        text = param.hasWholeValues ? formatNumber(value, std::nullopt) : numberText(value);
    // The invalid mark overrides a text value, too.
    if (param.hasInvalidPoints || text.isEmpty())
        return QStringLiteral("--");
    return param.customManualParam ? param.customManualParam->getValueLabel(text) : text;
}

bool hasFailed(const Parameter &screened)
{
    return screened.color == CCHDSpotCheckConstants::FAIL_RESULT_COLOR;
}

double gaugeValue(const GaugeParameter &gauge)
{
    const double value = gauge.firstValue().value_or(qQNaN());
    if (gauge.hasInvalidPoints || std::isnan(value))
        return 0;
    // A descending scale is mirrored around 1: 0.8 becomes 0.2. Rounding removes the residue of
    // the subtraction, which could otherwise tip a value over a limit in gaugeLevel.
    return gauge.dataAscending ? value : roundedTo(std::abs(value - 1), gauge.decimals);
}

GaugeLevel gaugeLevel(const GaugeParameter &gauge)
{
    const double value = gaugeValue(gauge);
    if (value >= 0 && value <= 0.5)
        return GaugeLevel::Low;
    return value >= 0.51 && value <= 0.75 ? GaugeLevel::Medium : GaugeLevel::High;
}

double placeOnGauge(const GaugeParameter &gauge, double value)
{
    const double begin = gauge.scaleMin.value_or(0);
    const double length = gauge.scaleMax.value_or(0) - begin;
    // On a scale from 2 to 12, 7 stands at 0.5. Without a usable scale the place is the far end,
    // which also avoids dividing by zero.
    return length > 0 ? std::clamp((value - begin) / length, 0.0, 1.0) : 1;
}

double lowestOnAxis(const CCHDSpotCheck &screening)
{
    constexpr double STEP = 10;
    double lowest = 80;
    for (const SpotCheckChannel &site : screening.channels) {
        for (const Parameter &trend : site.params) {
            if (!trend.canBeTrended)
                continue;
            // A sample of 77 lowers the axis to 70. The order of the arguments matters: std::min
            // keeps its first one when the second is NaN, so invalid samples change nothing.
            for (const Sample &sample : trend.samples)
                lowest = std::min(lowest, std::floor(sample.value / STEP) * STEP);
        }
    }
    return lowest;
}

std::span<const Sample> comparedStretch(const CCHDSpotCheck &screening, const Parameter &trend)
{
    const bool isFoot = trend.channelId == CCHDSpotCheckConstants::CHANNEL_FOOT_ID;
    const int begin = isFoot ? screening.postductalCorrelationOffset : screening.preductalCorrelationOffset;
    const int size =
        isFoot ? screening.postductalCorrelationWindowSize : screening.preductalCorrelationWindowSize;
    // The device counts the invalid samples, too, which the list leaves out.
    const auto placeInList = [&trend](int recorded) {
        const std::vector<int> &invalid = trend.gaps;
        const auto before = std::ranges::lower_bound(invalid, recorded) - invalid.begin();
        // A window that reaches past the recording is cut off at its end.
        return std::min(static_cast<size_t>(recorded - before), trend.samples.size());
    };
    const size_t first = placeInList(begin);
    return std::span(trend.samples).subspan(first, placeInList(begin + size) - first);
}
