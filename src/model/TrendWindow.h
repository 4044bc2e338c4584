// The part of a loaded trend that the user sees: what screens, reports and exports trim its parameters to.
#pragma once

#include "persistence/Rows.h"
#include "trend/ChannelDataMap.h"
#include "trend/TrendEdits.h"
#include "trend/Trimming.h"

struct TrendWindow {
    TimeRange range{};
    CutRanges cuts{};
    // By parameter: what the change from a baseline that the user set shows in place of the recorded values.
    std::map<int, BaselineChange> recalculated{};

    // Works that out for this range and these cuts; whoever changes them does it again. The settings are
    // those that the user stored for the sensors of regional oximetry.
    void recalculate(const ChannelDataMap &trend, const std::vector<RegOxConfigRow> &sensorSettings);

    // `channelId` is the channel on screen, which may have taken over the parameters of others. The window
    // must outlive the answers.
    TrimmedData trim(const Parameter &param, int channelId) const;
    // The same samples for who needs no statistics, which read every sample.
    SampleRuns samplesOf(const Parameter &param, int channelId) const;
    std::vector<const DeviceEvent *> eventsOf(const Parameter &param, int channelId) const;

    std::span<const TimeRange> cutsOf(int channelId) const;
};
