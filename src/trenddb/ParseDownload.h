// The way into a download folder, whichever instrument filled it.
#pragma once

#include "trenddb/ParseStatus.h"
#include "trenddb/ParsedTrend.h"

#include <memory>

struct ParseOptions {
    bool onlySpotChecks = false; // sessions and spot checks; no channels
    // For which the trend is read: the ranges of its sessions. What devices recorded meanwhile for other
    // patients is left out.
    std::vector<TimeRange> recording{};
    std::vector<quint32> enabledSpotChecks{std::begin(SpotCheckConstants::SESSION_RECORD_TYPE_FLAGS),
                                           std::end(SpotCheckConstants::SESSION_RECORD_TYPE_FLAGS)};
    // By the times that the files tell of spot checks, those that the library knows. Unless this is empty,
    // other checks are left out.
    std::map<qint64, qint64> spotCheckTimes{};
};

struct ParseOutcome {
    ParseStatus status;                 // COMPLETE, or why there is no trend
    std::unique_ptr<ParsedTrend> trend; // null unless complete
};

// Never throws. Reads a hundred files and more: call it on a worker thread.
ParseOutcome parseDownload(const QString &folder, const ParseOptions &options = {});

// The spot checks with their serial number, for whoever concludes from what is missing: a damaged download
// holds none. Throws FileError while the drive does not answer for all of it.
ParsedTrend readSpotChecks(const QString &folder);

// In a moment, without keeping samples. Throws ParserError.
TrendSummary readTrendSummary(const QString &folder);
