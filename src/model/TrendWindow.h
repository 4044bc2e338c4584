// The part of a loaded trend that the user sees: what screens, reports and exports trim its parameters to.
#pragma once

#include "trend/RegionalOximetry.h"
#include "trend/TrendEdits.h"
#include "trend/Trimming.h"

struct TrendWindow {
    TimeRange range{};
    CutRanges cuts{};
    // By parameter: what the change from a baseline that the user set shows in place of the recorded values.
    // Worked out for this range and these cuts; whoever changes them works it out again.
    std::map<int, BaselineChange> recalculated{};

    // `channelUUID` is the channel on screen, which may have taken over the parameters of others. The window
    // must outlive the answers.
    TrimmedData trim(const ParamVM &param, int channelUUID) const;
    std::span<const TimeRange> cutsOf(int channelUUID) const;
};
