// From the figures of a report to its pages. The preview asks, on any thread.
#pragma once

#include "reports/computation/ComputeReport.h"
#include "reports/computation/SpotCheckReport.h"
#include "reports/painting/ReportPages.h"

// What stands around the pages of a recording's reports.
PageHeader pageHeader(const ReportInput &input);

// Begins a new page. Only blocks whose figures are there are laid.
void layReport(ReportPages &pages, const Report &report);

// For pages of PageKind::SpotChecks.
void laySpotChecks(ReportPages &pages, const SpotCheckReport &report, Grouping grouping);
