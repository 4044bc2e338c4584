// What a screen, a report or an export shows of a parameter: its samples and events inside a window, without the
// stretches that the user cut out. Functions of a loaded trend; several threads may call them at once.
#pragma once

#include "trend/Parameter.h"
#include "trend/Statistics.h"

struct CutSeries {
    std::vector<int> gaps; // ascending; i breaks the line between samples i - 1 and i
    std::vector<Sample> samples;
};

// All samples of a parameter without the cut ranges, which are given in ascending order.
CutSeries createInvalidPointsAndDataListWithCutRange(const ParamVM &param, std::span<const TimeRange> cuts);

// Without cuts it looks at the parameter's own samples, so the parameter must outlive it.
class TrimmedData {
public:
    TrimmedData(const ParamVM &param, TimeRange window, std::span<const TimeRange> cuts = {});

    std::span<const Sample> samples() const;

    std::vector<const ExtendedEventDataPointVM *> events;
    ParamStatsVM stats;

private:
    std::span<const Sample> m_view; // into the parameter; unused when cuts made a series of their own
    std::vector<Sample> m_cutSamples;
    bool m_isCut;
};
