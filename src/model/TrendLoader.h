// From a download folder to what the program shows. Both calls never throw and take seconds: run them on a
// worker thread.
#pragma once

#include "model/LoadedTrend.h"
#include "trenddb/ParseStatus.h"

#include <QStringList>

struct LoadOutcome {
    ParseStatus status;                       // COMPLETE, or why there is no trend
    std::shared_ptr<const LoadedTrend> trend; // null unless complete
};
// All of a download, for an import; or for a recording, which is known by the ranges of its sessions, without
// what devices recorded meanwhile for other patients.
LoadOutcome loadTrend(const QString &directory, const std::vector<TimeRange> &recording = {});

// The spot checks alone, for their own screens.
struct SpotChecksOutcome {
    ParseStatus status;
    // By folder: two devices may have measured in the same second. Empty unless complete.
    std::map<QString, DeviceSpotChecks> spotChecks;
};
// Ends with the first folder that cannot be read.
SpotChecksOutcome loadSpotChecks(const QStringList &directories);
