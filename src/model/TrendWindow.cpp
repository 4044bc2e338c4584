#include "model/TrendWindow.h"

TrimmedData TrendWindow::trim(const ParamVM &param, int channelUUID) const
{
    const auto cutsOfChannel = cuts.find(channelUUID);
    TrimmedData data(param, range,
                     cutsOfChannel == cuts.end() ? std::span<const TimeRange>() : cutsOfChannel->second);
    if (const auto change = recalculated.find(param.uuid); change != recalculated.end()) {
        data.samples.assign(change->second.runs.begin(), change->second.runs.end());
        data.stats = change->second.stats;
    }
    return data;
}
