// The part of a loaded trend that the user sees: what screens, reports and exports trim its parameters to.
#pragma once

#include "trend/TrendEdits.h"
#include "trend/Trimming.h"

struct TrendWindow {
    TimeRange range{};
    CutRanges cuts{};
    // Values worked out against a baseline that the user set, by parameter. They stand in place of the
    // recorded ones.
    std::map<int, std::vector<Sample>> recalculated{};

    // `channelUUID` is the channel on screen, which may have taken over the parameters of others.
    std::span<const TimeRange> cutsOf(int channelUUID) const;
    TrimmedData trim(const ParamVM &param, int channelUUID) const
    {
        return {param, range, cutsOf(channelUUID)};
    }
};
