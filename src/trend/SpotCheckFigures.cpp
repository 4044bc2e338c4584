#include "trend/SpotCheckFigures.h"

#include "foundation/NumberText.h"

#include <algorithm>
#include <cmath>

QString measuredText(const ParamVM &param)
{
    const double value = param.getFirstOrNoneDataPointValue().value_or(qQNaN());
    QString text;
    if (param.textValue)
        text = *param.textValue;
    else if (!std::isnan(value))
        text = param.hasWholeValues ? formatNumber(value, std::nullopt) : numberText(value);
    if (param.hasInvalidPoints || text.isEmpty())
        return QStringLiteral("--");
    return param.customManualParam ? param.customManualParam->getValueLabel(text) : text;
}

double gaugeValue(const SliderParamVM &gauge)
{
    const double value = gauge.getFirstOrNoneDataPointValue().value_or(qQNaN());
    if (gauge.hasInvalidPoints || std::isnan(value))
        return 0;
    return gauge.dataAscending ? value : getRoundedNum(std::abs(value - 1), gauge.numOfDecimalPoints);
}

GaugeLevel gaugeLevel(const SliderParamVM &gauge)
{
    const double value = gaugeValue(gauge);
    if (value >= 0 && value <= 0.5)
        return GaugeLevel::Low;
    return value >= 0.51 && value <= 0.75 ? GaugeLevel::Medium : GaugeLevel::High;
}

double placeOnGauge(const SliderParamVM &gauge, double value)
{
    const double begin = gauge.sliderMin.value_or(0);
    const double length = gauge.sliderMax.value_or(0) - begin;
    return length > 0 ? std::clamp((value - begin) / length, 0.0, 1.0) : 1;
}

std::span<const Sample> comparedStretch(const CCHDSpotCheckVM &screening, const ParamVM &trend)
{
    const bool isFoot = trend.channelUUID == CCHDSpotCheckConstants::CHANNEL_FOOT_UUID;
    const int begin = isFoot ? screening.postductalCorrelationOffset : screening.preductalCorrelationOffset;
    const int size =
        isFoot ? screening.postductalCorrelationWindowSize : screening.preductalCorrelationWindowSize;
    // The device counts the invalid samples, too, which the list leaves out.
    const auto placeInList = [&trend](int recorded) {
        const std::vector<int> &invalid = trend.invalidDataPointList;
        const auto before = std::ranges::lower_bound(invalid, recorded) - invalid.begin();
        return std::min(static_cast<size_t>(recorded - before), trend.dataList.size());
    };
    const size_t first = placeInList(begin);
    return std::span(trend.dataList).subspan(first, placeInList(begin + size) - first);
}
