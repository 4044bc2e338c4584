#include "model/TrendWindow.h"

std::span<const TimeRange> TrendWindow::cutsOf(int channelUUID) const
{
    const auto channel = cuts.find(channelUUID);
    return channel == cuts.end() ? std::span<const TimeRange>() : channel->second;
}
