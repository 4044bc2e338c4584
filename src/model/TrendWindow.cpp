#include "model/TrendWindow.h"

TrimmedData TrendWindow::trim(const ParamVM &param, int channelUUID) const
{
    TrimmedData data(param, range, cutsOf(channelUUID));
    if (const auto change = recalculated.find(param.uuid); change != recalculated.end()) {
        data.samples.assign(change->second.runs.begin(), change->second.runs.end());
        data.stats = change->second.stats;
    }
    return data;
}

std::span<const TimeRange> TrendWindow::cutsOf(int channelUUID) const
{
    const auto ofChannel = cuts.find(channelUUID);
    return ofChannel == cuts.end() ? std::span<const TimeRange>() : ofChannel->second;
}
