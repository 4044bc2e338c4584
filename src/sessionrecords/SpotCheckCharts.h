// The charts of spot checks: one for each parameter and unit over all checks, or those of one check for the
// kinds that record a course.
#pragma once

#include "charts/ChartSeries.h"
#include "charts/ValueRange.h"
#include "sessionrecords/SpotCheckEntry.h"

struct SpotCheckChart {
    // What the read-out says of a check: its values at that time, the most important one first.
    struct Value {
        QString text;
        quint32 color;
    };

    QString channelLabel;
    QString label; // of the parameter, without its unit
    QString unit;
    quint32 color = 0xFFFFFF;
    ValueRange range{};
    ChartSeriesList series{};
    std::vector<std::vector<Value>> values{}; // by entry
};

// `current` is the entry that kinds with a course show. Series point into the entries.
std::vector<SpotCheckChart> spotCheckCharts(const std::vector<SpotCheckEntry> &entries, int current);
// What the time axis spans: half an hour to either side of a single time.
TimeRange spotCheckSpan(const std::vector<SpotCheckEntry> &entries, int current);
