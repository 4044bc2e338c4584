// What the reports have in common: how a parameter is named and drawn, its statistics, and its course.
#pragma once

#include "charts/ValueRange.h"
#include "reports/computation/ReportInput.h"

// Copied from the parameter as the trend has it.
struct ParamDisplay {
    explicit ParamDisplay(const Parameter &param);

    int channelId;
    int paramId;
    QString label; // without the unit
    QString unit;
    ValueScale scale; // all that is possible
    bool isSpotCheckParam;
    quint32 color; // on paper
    int orderIndex;

    // Of regional oximetry.
    std::optional<int> podId{};
    std::optional<int> sensorId{};
    QString podLabel{};
    QString sensorLabel{};
};

struct ParamStats : ValueStats {
    ParamDisplay param;
};

struct TrendSection {
    ParamStats stats;
    SampleRuns samples; // points into the report's input
    TimeRange span;

    qint64 durationMs() const { return span.endMs - span.startMs; }
};

// Nothing when the channel has no such parameter.
std::optional<TrendSection> trendSection(const ReportInput &input, int channelId, int paramId);
