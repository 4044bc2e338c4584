// The layout of each report, in a file of its own. LayReport.cpp finds the one for a report's figures and has
// begun a page with its title.
#pragma once

#include "reports/layout/LayReport.h"

// A report of trends begins a new page for each interval.
QString intervalTitle(int channelId, const TrendIntervalReport &report, TimeInterval interval);

void lay(ReportPages &pages, const Report &report, const BinnedTimesReport &figures,
         const LayoutOptions &options);
void lay(ReportPages &pages, const Report &report, const DesaturationsReport &figures,
         const LayoutOptions &options);
void lay(ReportPages &pages, const Report &report, const EcgEventsReport &figures,
         const LayoutOptions &options);
void lay(ReportPages &pages, const Report &report, const EcgSummaryReport &figures,
         const LayoutOptions &options);
void lay(ReportPages &pages, const Report &report, const EventsReport &figures, const LayoutOptions &options);
void lay(ReportPages &pages, const Report &report, const EwsReport &figures, const LayoutOptions &options);
void lay(ReportPages &pages, const Report &report, const NiBPTempReport &figures,
         const LayoutOptions &options);
void lay(ReportPages &pages, const Report &report, const OximetryReport &figures,
         const LayoutOptions &options);
void lay(ReportPages &pages, const Report &report, const PositionReport &figures,
         const LayoutOptions &options);
void lay(ReportPages &pages, const Report &report, const RegOxComprehensiveReport &figures,
         const LayoutOptions &options);
void lay(ReportPages &pages, const Report &report, const RegOxSummaryReport &figures,
         const LayoutOptions &options);
void lay(ReportPages &pages, const Report &report, const RespiratoryReport &figures,
         const LayoutOptions &options);
void lay(ReportPages &pages, const Report &report, const TemperatureReport &figures,
         const LayoutOptions &options);
void lay(ReportPages &pages, const Report &report, const TrendIntervalReport &figures,
         const LayoutOptions &options);
