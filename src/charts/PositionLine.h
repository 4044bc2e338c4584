// How a patient lay: the line of the position sensor in the colours of the risk, the times spent on each
// side, and the zones that were restricted.
#pragma once

#include "charts/ChartSeries.h"
#include "trend/PositionSensor.h"

#include <optional>

// One series for each colour. Between two samples the line has the colour of the later one; what lies beyond
// the chart runs along its edge.
ChartSeriesList positionLine(const PositionParameter &sensor, const SampleRuns &samples);

struct TimesOnSide {
    std::optional<qint64> totalMs{};   // absent without any sample
    std::optional<qint64> averageMs{}; // without turning; absent when the patient never lay there
};
struct SideTotals {
    TimesOnSide left;
    TimesOnSide supine;
    TimesOnSide right;
};
SideTotals sideTotals(const PositionParameter &sensor, const SampleRuns &samples,
                      qint64 samplePeriodMs = SAMPLE_PERIOD_MS);

// A stretch of the chart where the patient should not lie.
struct RestrictedZoneBand {
    const char *letters; // "L", "S", "R", "L2", …
    Orvane::Position side;
    TimeRange time;
    double top; // of the chart's height, from its upper end, where the right side is
    double height;
};
// Those of a span, by time and then from the top.
std::vector<RestrictedZoneBand> restrictedZoneBands(const PositionParameter &sensor, TimeRange span);
