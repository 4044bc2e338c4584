// Reads trend.prn, the one file of the QZ board family.
#pragma once

#include "trend/DownloadInfo.h"
#include "trenddb/TrendImport.h"

// Writes the summary that readQZInfo() returns beside the dump. Throws ParserError, and other exceptions
// where no status fits.
ParsedTrend parseQZTrend(const QString &folder, const TrendDataVM &download);

// Throws ParserError while the dump was never parsed.
TrendDBInfo readQZInfo(const QString &folder);
