// What a screen, a report or an export shows of a parameter: its samples and events inside a window, without
// the stretches that the user cut out. Nothing is copied, so the parameter must outlive what these functions
// return. They only read the loaded trend; several threads may call them at once.
#pragma once

#include "trend/Parameter.h"
#include "trend/Statistics.h"

// The samples of a parameter, broken at its own gaps and where the cuts were. Cuts are given in ascending
// order.
SampleRuns runsWithoutCuts(const Parameter &param, std::span<const TimeRange> cuts,
                           std::optional<TimeRange> window = std::nullopt);

// An event belongs to what is shown when any of it lies in the window and in no cut. One that lasts is over
// at its end; a moment has the same time for both.
bool isShown(TimeRange event, TimeRange window, std::span<const TimeRange> cuts = {});

// Those that are shown, by start. It may lie before the window.
std::vector<const DeviceEvent *> shownEvents(const Parameter &param, std::span<const TimeRange> cuts,
                                             TimeRange window);

struct TrimmedData {
    TrimmedData(const Parameter &param, TimeRange window, std::span<const TimeRange> cuts = {});

    SampleRuns samples;
    ValueStats stats;
};

// Samples of the same or the next second in one entry: some thermometers report a measurement twice.
struct MergedMeasurement {
    qint64 ms;
    std::vector<double> values;
};
std::vector<MergedMeasurement> mergedMeasurements(const SampleRuns &samples);
