#include "reports/computation/ReportInput.h"

const ChannelVM *ReportInput::findChannel(int channelUUID) const
{
    return trend->channelDataMap.channels.find(channelUUID);
}

const ParamVM *ReportInput::findParam(int channelUUID, int paramUUID) const
{
    const ChannelVM *channel = findChannel(channelUUID);
    return channel ? channel->findParam(paramUUID) : nullptr;
}

SampleRuns ReportInput::samplesOf(const ParamVM &param, int channelUUID) const
{
    if (const auto change = window.recalculated.find(param.uuid); change != window.recalculated.end())
        return {change->second.runs.begin(), change->second.runs.end()};
    return runsWithoutCuts(param, window.cutsOf(channelUUID), window.range);
}
