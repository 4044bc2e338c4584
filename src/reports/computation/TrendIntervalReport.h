// How parameters went on, slice by slice: in the hours of a session, or in all of it.
#pragma once

#include "reports/computation/CollectEvents.h"
#include "reports/computation/RegOxReports.h"

#include <variant>

// The expired and the inspired value of a gas, drawn as one.
struct TrendGroupSection {
    QString label;
    TrendSection lower;
    TrendSection higher;

    double average() const; // of all samples of both; NaN when one has none
};

// What is drawn as one: a parameter, a pair of gases, or a sensor of regional oximetry.
using DrawnTrend = std::variant<TrendSection, TrendGroupSection, RegOxSensorSection>;

// A sample on the border between two slices ends the line of the earlier one, and counts in the later one.
struct TrendSlice {
    TimeRange span;
    std::vector<DrawnTrend> sections; // the same in every slice, also where they have no sample
    std::vector<ReportEvent> events;  // each in every slice through which it goes on
};

struct TrendIntervalSections {
    TimeInterval interval;
    std::vector<TrendSlice> slices;
};

struct TrendIntervalReport {
    std::vector<TrendIntervalSections> timeIntervals; // longest first
};
// Nothing when no chosen parameter has data, or no chosen interval suits the session.
std::optional<TrendIntervalReport> trendIntervalReport(const ReportInput &input,
                                                       const ReportConfiguration &configuration);
