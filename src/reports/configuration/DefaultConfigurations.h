// The reports that a new library offers, none of them chosen: one for each channel and report type.
#pragma once

#include "reports/configuration/ReportConfiguration.h"

const ReportConfigurationSet &defaultReportConfigurationSet();
