/*
 * Turns a catalogue entry into a parameter that gathers the samples and events of its trend and
 * supplies the texts shown with them. Samples are appended one by one, and gaps are then found by
 * comparing neighbours, so sorting has to come before findGaps. Pairing and closing events each
 * replace the whole event list with the result of a helper.
 */
#include "trend/Parameter.h"

#include "foundation/NumberText.h"
#include "trend/catalogue/Parameters.h"

#include <algorithm>
#include <cmath>

namespace {

// The range of a parameter whose catalogue entry gives none.
constexpr double DEFAULT_MIN = 0;
constexpr double DEFAULT_MAX = 255;

double orDefault(double value, double otherwise)
{
    // NaN marks a missing limit; it never equals itself, so == could not detect it. A limit of 0
    // is kept.
    return std::isnan(value) ? otherwise : value;
}

} // namespace

QString CustomManualParameter::getValueLabel(const QString &value) const
{
    // A value without a label is shown as it is.
    const auto found = valueToLabelMap.find(value);
    return found == valueToLabelMap.end() ? value : found->second;
}

QString CustomManualParameter::shownUnit() const
{
    return unit == QLatin1String("--") ? QString() : unit;
}

Parameter::Parameter(const ParamSpec &spec)
    : id(spec.id), channelId(spec.channelId), dataLabel(QString::fromUtf8(spec.label)),
      orderIndex(spec.orderIndex), color(spec.color),
      colorWhiteBackground(spec.colorWhiteBackground.value_or(spec.color)), decimals(spec.decimals),
      smallestPossibleValue(orDefault(spec.smallestPossibleValue, DEFAULT_MIN)),
      largestPossibleValue(orDefault(spec.largestPossibleValue, DEFAULT_MAX)),
      trendViewMin(spec.trendViewMin), trendViewMax(spec.trendViewMax), canBeTrended(spec.canBeTrended),
      isViewableOnScreen(spec.isViewableOnScreen), isSpotCheckParam(spec.isSpotCheckParam), unit(spec.unit),
      unitLabel(::label(spec.unit))
{
    // White would vanish on a white background, also when it was only taken over from `color`.
    if (colorWhiteBackground == COLOR_WHITE)
        colorWhiteBackground = 0;
}

QString Parameter::label() const
{
    return unitLabel.isEmpty() ? dataLabel : dataLabel + QLatin1Char(' ') + unitLabel;
}

void Parameter::setUnit(ParamUnit newUnit)
{
    // Both change together, or label() would go on showing the old unit.
    unit = newUnit;
    unitLabel = ::label(newUnit);
}

QString Parameter::currentValueStr() const
{
    if (!currentValue)
        return QStringLiteral("--");
    return formatNumber(*currentValue, hasWholeValues ? std::nullopt : std::optional(decimals));
}

void Parameter::addDataPoint(qint64 recordTimeMs, double value, qint64 timeIncrement)
{
    // Only the first sample uses recordTimeMs. With a first time of 10000 and increments of 2000,
    // the next two land at 12000 and 14000, whatever their own record times.
    samples.push_back({samples.empty() ? recordTimeMs : samples.back().ms + timeIncrement, value});
}

std::optional<double> Parameter::firstValue() const
{
    return samples.empty() ? std::nullopt : std::optional(samples.front().value);
}

bool Parameter::hasSampleIn(TimeRange range) const
{
    return !sampleRange(samples, range).empty();
}

void Parameter::sortDataPoints()
{
    // Stable, so samples with equal times keep their order of arrival.
    std::stable_sort(samples.begin(), samples.end(),
                     [](const Sample &a, const Sample &b) { return a.ms < b.ms; });
}

void Parameter::findGaps(qint64 samplePeriodMs)
{
    gaps.clear();
    for (size_t i = 1; i < samples.size(); ++i) {
        // The index stored is that of the sample after the gap: times 0, 2000, 6000 with a period
        // of 2000 give 2. Sorting later would make these indexes stale.
        if (samples[i].ms - samples[i - 1].ms > samplePeriodMs)
            gaps.push_back(static_cast<int>(i));
    }
}

void Parameter::pairEvents(const EventPairing &pairing)
{
    events = pairTavrekEvents(std::move(events), pairing);
}

void Parameter::closeEvents(qint64 lastDateMs)
{
    // Of events that start together the latest record is listed first.
    std::reverse(events.begin(), events.end());
    events = closeQZEvents(std::move(events), lastDateMs);
}

GaugeParameter::GaugeParameter(const ParamSpec &spec, const GaugeSpec &gauge)
    : Parameter(spec), scaleMin(gauge.scaleMin), scaleMax(gauge.scaleMax), dataIncrement(gauge.dataIncrement),
      dataAscending(gauge.dataAscending)
{}
