// Reads the directories that hubs, docked handhelds and their relatives fill.
#pragma once

#include "trend/DownloadInfo.h"
#include "trenddb/ParseDownload.h"

// Throws when no device of the folder can be read: ParserError where a status says why.
ParsedTrend parseTavrekTrend(const QString &folder, const DownloadInfo &download,
                             const ParseOptions &options);

// Throws ParserError.
TrendSummary readTavrekTrendSummary(const QString &folder);
