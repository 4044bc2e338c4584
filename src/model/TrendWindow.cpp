#include "model/TrendWindow.h"

TrimmedData TrendWindow::trim(const ParamVM &param, int channelUUID) const
{
    const auto cutsOfChannel = cuts.find(channelUUID);
    TrimmedData data(param, range,
                     cutsOfChannel == cuts.end() ? std::span<const TimeRange>() : cutsOfChannel->second);
    if (const auto change = recalculated.find(param.uuid); change != recalculated.end()) {
        data.samples = {change->second.samples};
        data.stats = change->second.stats;
    }
    return data;
}
