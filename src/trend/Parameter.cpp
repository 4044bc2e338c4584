#include "trend/Parameter.h"

#include "foundation/Configuration.h"
#include "foundation/NumberText.h"

#include <algorithm>
#include <cmath>

namespace {

double orDefault(double value, double otherwise)
{
    return std::isnan(value) ? otherwise : value;
}

} // namespace

QString CustomManualParameter::getValueLabel(const QString &value) const
{
    const auto found = valueToLabelMap.find(value);
    return found == valueToLabelMap.end() ? value : found->second;
}

QString CustomManualParameter::shownUnit() const
{
    return unit == QLatin1String("--") ? QString() : unit;
}

ParamVM::ParamVM(const ParamSpec &spec)
    : uuid(spec.uuid), channelUUID(spec.channelUUID), dataLabel(QString::fromUtf8(spec.label)),
      orderIndex(spec.orderIndex), color(spec.color),
      colorWhiteBackground(spec.colorWhiteBackground.value_or(spec.color)),
      numOfDecimalPoints(spec.numOfDecimalPlaces),
      smallestPossibleValue(orDefault(spec.smallestPossibleValue, ParamConstants::TREND_Y_MIN_DEFAULT)),
      largestPossibleValue(orDefault(spec.largestPossibleValue, ParamConstants::TREND_Y_MAX_DEFAULT)),
      trendViewMin(spec.trendViewMin), trendViewMax(spec.trendViewMax), canBeTrended(spec.canBeTrended),
      isViewableOnScreen(spec.isViewableOnScreen), isSpotCheckParam(spec.isSpotCheckParam),
      dimension(spec.dimension), dimensionLabel(::label(spec.dimension))
{
    if (colorWhiteBackground == COLOR_WHITE)
        colorWhiteBackground = 0;
}

QString ParamVM::label() const
{
    return dimensionLabel.isEmpty() ? dataLabel : dataLabel + QLatin1Char(' ') + dimensionLabel;
}

void ParamVM::setDimension(ParamDimensionEnum unit)
{
    dimension = unit;
    dimensionLabel = ::label(unit);
}

QString ParamVM::currentValueStr() const
{
    if (!currentValue)
        return QStringLiteral("--");
    return formatNumber(*currentValue, hasWholeValues ? std::nullopt : std::optional(numOfDecimalPoints));
}

void ParamVM::addDataPoint(qint64 recordTimeMS, double value, qint64 timeIncrement)
{
    dataList.push_back({dataList.empty() ? recordTimeMS : dataList.back().ms + timeIncrement, value});
}

std::optional<double> ParamVM::getFirstOrNoneDataPointValue() const
{
    return dataList.empty() ? std::nullopt : std::optional(dataList.front().value);
}

bool ParamVM::isValidForTimeRange(TimeRange range) const
{
    return !sampleRange(dataList, range).empty();
}

void ParamVM::sortDataPoints()
{
    std::stable_sort(dataList.begin(), dataList.end(),
                     [](const Sample &a, const Sample &b) { return a.ms < b.ms; });
}

void ParamVM::findGaps(qint64 samplePeriodMS)
{
    invalidDataPointList.clear();
    for (size_t i = 1; i < dataList.size(); ++i) {
        if (dataList[i].ms - dataList[i - 1].ms > samplePeriodMS)
            invalidDataPointList.push_back(static_cast<int>(i));
    }
}

void ParamVM::adjustTavrekEventDataPointList(const EventPairing &pairing)
{
    eventDataPointList = pairTavrekEvents(std::move(eventDataPointList), pairing);
}

void ParamVM::adjustQZEventDataPointList(qint64 lastDateMS)
{
    // Of events that start together the latest record is listed first.
    std::reverse(eventDataPointList.begin(), eventDataPointList.end());
    eventDataPointList = closeQZEvents(std::move(eventDataPointList), lastDateMS);
}

SliderParamVM::SliderParamVM(const ParamSpec &spec, const SliderSpec &slider)
    : ParamVM(spec), sliderMin(slider.sliderMin), sliderMax(slider.sliderMax),
      dataIncrement(slider.dataIncrement), dataAscending(slider.dataAscending)
{}
