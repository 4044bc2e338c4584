#include "model/TrendWindow.h"

#include "trend/catalogue/Channels.h"

void TrendWindow::recalculate(const ChannelDataMap &trend, const std::vector<RegOxConfigRow> &sensorSettings)
{
    constexpr int CHANNEL = ChannelConstants::CHANNEL_REGOX_ID;
    recalculated.clear();
    const Channel *channel = trend.channels.find(CHANNEL);
    for (const RegOxConfigRow &sensor : sensorSettings) {
        const Parameter *rso2 =
            channel ? channel->findParam(regOxParamId(RegOxKind::RSO2, sensor.sensor_id)) : nullptr;
        if (!rso2 || !sensor.base_line_value.value_or(0))
            continue;
        // Without rSO₂ nothing has changed from it: what the device recorded rests on another baseline.
        recalculated[regOxParamId(RegOxKind::RSO2_BASELINE_DELTA, sensor.sensor_id)] =
            changeFromBaseline(runsWithoutCuts(*rso2, cutsOf(CHANNEL), range), *sensor.base_line_value)
                .value_or(BaselineChange());
    }
}

TrimmedData TrendWindow::trim(const Parameter &param, int channelId) const
{
    TrimmedData data(param, range, cutsOf(channelId));
    if (const auto change = recalculated.find(param.id); change != recalculated.end()) {
        data.samples.assign(change->second.runs.begin(), change->second.runs.end());
        data.stats = change->second.stats;
    }
    return data;
}

SampleRuns TrendWindow::samplesOf(const Parameter &param, int channelId) const
{
    const auto change = recalculated.find(param.id);
    return change == recalculated.end() ? runsWithoutCuts(param, cutsOf(channelId), range)
                                        : SampleRuns(change->second.runs.begin(), change->second.runs.end());
}

std::vector<const DeviceEvent *> TrendWindow::eventsOf(const Parameter &param, int channelId) const
{
    return shownEvents(param, cutsOf(channelId), range);
}

std::span<const TimeRange> TrendWindow::cutsOf(int channelId) const
{
    const auto ofChannel = cuts.find(channelId);
    return ofChannel == cuts.end() ? std::span<const TimeRange>() : ofChannel->second;
}
