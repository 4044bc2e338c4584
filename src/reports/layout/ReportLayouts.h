// The layout of each report, in a file of its own. LayReport.cpp finds the one for a report's figures and has
// begun a page with its title.
#pragma once

#include "reports/layout/LayReport.h"

// "EVENTS REPORT (Nuvex)": of a report that several channels have.
QString titleWithChannel(const QString &subject, const Report &report);

void lay(ReportPages &pages, const Report &report, const BinnedTimesReport &figures);
void lay(ReportPages &pages, const Report &report, const DesaturationsReport &figures);
void lay(ReportPages &pages, const Report &report, const EcgEventsReport &figures);
void lay(ReportPages &pages, const Report &report, const EcgSummaryReport &figures);
void lay(ReportPages &pages, const Report &report, const EventsReport &figures);
void lay(ReportPages &pages, const Report &report, const EwsReport &figures);
void lay(ReportPages &pages, const Report &report, const NiBPTempReport &figures);
void lay(ReportPages &pages, const Report &report, const OximetryReport &figures);
void lay(ReportPages &pages, const Report &report, const PositionReport &figures);
void lay(ReportPages &pages, const Report &report, const RegOxComprehensiveReport &figures);
void lay(ReportPages &pages, const Report &report, const RegOxSummaryReport &figures);
void lay(ReportPages &pages, const Report &report, const RespiratoryReport &figures);
void lay(ReportPages &pages, const Report &report, const TemperatureReport &figures);
void lay(ReportPages &pages, const Report &report, const TrendIntervalReport &figures);
