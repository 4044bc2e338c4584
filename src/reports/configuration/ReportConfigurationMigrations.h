// Brings sets of report configurations that earlier versions stored to today's.
#pragma once

#include "reports/configuration/ReportConfiguration.h"

// Throws std::runtime_error for versions that are too old or newer than this program, and for sets without
// the reports that a step builds upon.
ReportConfigurationSet migrated(ReportConfigurationSet set);
