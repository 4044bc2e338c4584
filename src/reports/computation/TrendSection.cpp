/*
 * Gathers what reports need of one parameter: how it is shown, its samples in the session and
 * their statistics.
 */
#include "reports/computation/TrendSection.h"

#include "trend/catalogue/RegOxCatalogue.h"

namespace {

// An absent id matches no row and gives an empty label, as does an id that is not in the table.
template <class Spec> QString labelOf(std::span<const Spec> specs, std::optional<int> id)
{
    const auto spec = std::ranges::find_if(specs, [id](const Spec &row) { return row.id == id; });
    return spec == specs.end() ? QString() : QString::fromUtf8(spec->label);
}

} // namespace

// White would not show on paper, so 0 takes its place. The two labels are looked up with podId and
// sensorId, which must therefore stay declared before them.
ParamDisplay::ParamDisplay(const Parameter &param)
    : channelId(param.channelId), paramId(param.id), label(param.dataLabel), unit(param.unitLabel),
      scale(possibleValues(param)), isSpotCheckParam(param.isSpotCheckParam),
      color(param.colorWhiteBackground == COLOR_WHITE ? 0 : param.colorWhiteBackground),
      orderIndex(param.orderIndex), podId(getPodIdForParamId(param.id)),
      sensorId(getSensorIdForParamId(param.id)), podLabel(labelOf<RegOxPodSpec>(RegOxConstants::PODS, podId)),
      sensorLabel(labelOf<RegOxSensorSpec>(RegOxConstants::SENSORS, sensorId))
{}

std::optional<TrendSection> trendSection(const ReportInput &input, int channelId, int paramId)
{
    const Parameter *param = input.findParam(channelId, paramId);
    if (!param)
        return std::nullopt;
    SampleRuns samples = input.window.samplesOf(*param, channelId);
    // Must come before the samples are moved into the section.
    const ParamStats stats{statsOf(samples), ParamDisplay(*param)};
    return TrendSection{stats, std::move(samples), input.header.span};
}
