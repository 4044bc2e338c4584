#include "trenddb/TavrekParser.h"

ParsedTrend parseTavrekTrend(const QString &, const TrendDataVM &, const ParseOptions &)
{
    return {};
}

TrendDBInfo readTavrekInfo(const QString &)
{
    return {};
}
