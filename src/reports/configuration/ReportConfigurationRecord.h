// The set of report configurations as a record, for its file in the library.
#pragma once

#include "reports/configuration/ReportConfiguration.h"

#include <QCborMap>

QCborMap toRecord(const ReportConfigurationSet &set);

// Absent when there is none, as in a damaged record.
std::optional<int> storedSchemaVersion(const QCborMap &record);

// In the version in which it was written. Throws std::runtime_error for what this program cannot have
// written.
ReportConfigurationSet fromRecord(const QCborMap &record);
