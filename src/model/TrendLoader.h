// From a download folder to what the program shows. Both calls take seconds: run them on a worker thread.
#pragma once

#include "model/LoadedTrend.h"
#include "persistence/DataLibrary.h"
#include "trenddb/ParseStatus.h"

struct LoadOutcome {
    ParseStatus status;                       // COMPLETE, or why there is no trend
    std::shared_ptr<const LoadedTrend> trend; // null unless complete
};
// Never throws. All of a download, for an import; or for a recording, which is known by the ranges of its
// sessions, without what devices recorded meanwhile for other patients.
LoadOutcome loadTrend(const QString &directory, const std::vector<TimeRange> &recording = {});

// The spot checks alone, for their own screens.
struct SpotChecksOutcome {
    ParseStatus status;
    // By stored folder: two devices may have measured in the same second. Empty unless complete.
    std::map<QString, DeviceSpotChecks> spotChecks;
};
// Those that the library has stored, with the times that it knows. Ends with the first folder that cannot be
// read.
SpotChecksOutcome loadSpotChecks(DataLibrary &library, const std::vector<SpotCheckSession> &stored);
