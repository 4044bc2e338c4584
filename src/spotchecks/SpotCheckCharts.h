// The charts of spot checks: one for each parameter and unit over all checks, or those of one check for the
// kinds that record a course.
#pragma once

#include "charts/ChartSeries.h"
#include "charts/ValueRange.h"
#include "trend/SpotChecks.h"

#include <QVariantList>

// Of one kind, by time.
using SpotChecks = std::vector<std::shared_ptr<const SpotCheck>>;

struct SpotCheckChart {
    QString heading{};     // the channel, above the first of its charts; else empty
    QString icon{};        // of a place on the body; else empty
    QVariantList labels{}; // of its lines, as MeasuredValue without a value: one, or those of a pressure
    QString unit{};
    ValueRange range{};
    ChartSeriesList series{};
    double share = 1; // of the height of all charts
    std::vector<const Parameter *>
        lines{}; // one for each label, from the first check that has it; a course has none
};

bool recordCourses(const SpotChecks &checks);
// `current` is the check whose course is shown.
std::vector<SpotCheckChart> spotCheckCharts(const SpotChecks &checks, int current);
// What a check says to each line of a chart, as MeasuredValue.
QVariantList valuesOf(const SpotCheck &check, const SpotCheckChart &chart);
bool isInLowerHalf(const SpotCheck &check, const SpotCheckChart &chart);
// What the time axis spans: half an hour to either side of a single time.
TimeRange spotCheckSpan(const SpotChecks &checks, int current);
