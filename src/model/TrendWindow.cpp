#include "model/TrendWindow.h"

#include "trend/catalogue/Channels.h"

void TrendWindow::recalculate(const ChannelDataMap &trend, const std::vector<RegOxConfigVM> &sensorSettings)
{
    constexpr int CHANNEL = ChannelConstants::CHANNEL_REGOX_UUID;
    recalculated.clear();
    const ChannelVM *channel = trend.channels.find(CHANNEL);
    for (const RegOxConfigVM &sensor : sensorSettings) {
        const ParamVM *rso2 =
            channel ? channel->findParam(regOxParamUUID(RegOxKind::RSO2, sensor.sensor_id)) : nullptr;
        if (!rso2 || !sensor.base_line_value.value_or(0))
            continue;
        // Without rSO₂ nothing has changed from it: what the device recorded rests on another baseline.
        recalculated[regOxParamUUID(RegOxKind::RSO2_BASELINE_DELTA, sensor.sensor_id)] =
            createParamStatWithBaseLine(runsWithoutCuts(*rso2, cutsOf(CHANNEL), range),
                                        *sensor.base_line_value, rso2->numOfDecimalPoints)
                .value_or(BaselineChange());
    }
}

TrimmedData TrendWindow::trim(const ParamVM &param, int channelUUID) const
{
    TrimmedData data(param, range, cutsOf(channelUUID));
    if (const auto change = recalculated.find(param.uuid); change != recalculated.end()) {
        data.samples.assign(change->second.runs.begin(), change->second.runs.end());
        data.stats = change->second.stats;
    }
    return data;
}

SampleRuns TrendWindow::samplesOf(const ParamVM &param, int channelUUID) const
{
    const auto change = recalculated.find(param.uuid);
    return change == recalculated.end() ? runsWithoutCuts(param, cutsOf(channelUUID), range)
                                        : SampleRuns(change->second.runs.begin(), change->second.runs.end());
}

std::vector<const ExtendedEventDataPointVM *> TrendWindow::eventsOf(const ParamVM &param,
                                                                    int channelUUID) const
{
    return eventsWithoutCuts(param, cutsOf(channelUUID), range);
}

std::span<const TimeRange> TrendWindow::cutsOf(int channelUUID) const
{
    const auto ofChannel = cuts.find(channelUUID);
    return ofChannel == cuts.end() ? std::span<const TimeRange>() : ofChannel->second;
}
