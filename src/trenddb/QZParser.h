// Reads trend.prn, the one file of the QZ board family.
#pragma once

#include "trend/DownloadInfo.h"
#include "trenddb/ParseDownload.h"

// Writes the summary for readQZTrendSummary(), too. Throws ParserError, and other exceptions where no status
// fits.
ParsedTrend parseQZTrend(const QString &folder, const DownloadInfo &download);

// From the summary; without a usable one from the dump. Throws as above.
TrendSummary readQZTrendSummary(const QString &folder);
