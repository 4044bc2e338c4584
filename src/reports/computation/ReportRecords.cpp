#include "reports/computation/ReportRecords.h"

#include "reports/computation/ReportSeries.h"
#include "trend/catalogue/RegOxCatalogue.h"

namespace {

template <class Spec> QString labelOf(std::span<const Spec> specs, std::optional<int> uuid)
{
    const auto spec = std::ranges::find_if(specs, [uuid](const Spec &row) { return row.uuid == uuid; });
    return spec == specs.end() ? QString() : QString::fromUtf8(spec->label);
}

} // namespace

ParamDisplay::ParamDisplay(const ParamVM &param)
    : channelId(param.channelUUID), paramId(param.uuid), label(param.dataLabel),
      dimension(param.dimensionLabel), scale(possibleValues(param)), isSpotCheckParam(param.isSpotCheckParam),
      color(param.colorWhiteBackground == COLOR_WHITE ? 0 : param.colorWhiteBackground),
      orderIndex(param.orderIndex), podId(getPODUUIDForDataUUID(param.uuid)),
      sensorId(getSensorUUIDForDataUUID(param.uuid)),
      podLabel(labelOf<RegOxPodSpec>(RegOxConstants::PODS, podId)),
      sensorLabel(labelOf<RegOxSensorSpec>(RegOxConstants::SENSORS, sensorId))
{}

std::optional<TimeRange> TrendSection::dataSpan() const
{
    if (samples.empty())
        return std::nullopt;
    return TimeRange{samples.front().front().ms, samples.back().back().ms};
}

std::optional<TrendSection> trendSection(const ReportInput &input, int channelUUID, int paramUUID)
{
    const ParamVM *param = input.findParam(channelUUID, paramUUID);
    if (!param)
        return std::nullopt;
    SampleRuns samples = input.samplesOf(*param, channelUUID);
    const SeriesStats stats = statsOf(samples);
    return TrendSection{{ParamDisplay(*param), stats.lowest, stats.highest, stats.average()},
                        std::move(samples),
                        input.header.span};
}
