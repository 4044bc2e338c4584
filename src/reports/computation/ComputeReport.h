// The one door to the reports: from a recording and the user's choices for one report to its figures. Any
// thread may pass it.
#pragma once

#include "reports/computation/BinnedTimes.h"
#include "reports/computation/EcgSummaryReport.h"
#include "reports/computation/EventsReports.h"
#include "reports/computation/MeasurementReports.h"
#include "reports/computation/OximetryReports.h"
#include "reports/computation/PositionReport.h"
#include "reports/computation/RegOxReports.h"
#include "reports/computation/RespiratoryReport.h"
#include "reports/computation/TrendIntervalReport.h"

#include <variant>

using ReportFigures =
    std::variant<BinnedTimesReport, DesaturationsReport, EcgEventsReport, EcgSummaryReport, EventsReport,
                 EwsReport, NiBPTempReport, OximetryReport, PositionReport, RegOxComprehensiveReport,
                 RegOxSummaryReport, RespiratoryReport, TemperatureReport, TrendIntervalReport>;

struct Report {
    ReportConfiguration configuration;
    std::shared_ptr<const ReportInput> input; // the figures may point into it
    ReportFigures figures;
};

// One, or one for each piece in which the user wants to see the positions. None without data, and for a
// channel that has no such report.
std::vector<Report> computeReport(const std::shared_ptr<const ReportInput> &input,
                                  const ReportConfiguration &configuration);
