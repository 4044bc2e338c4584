#include "trenddb/QZParser.h"

ParsedTrend parseQZTrend(const QString &, const TrendDataVM &)
{
    return {};
}

TrendDBInfo readQZInfo(const QString &)
{
    return {};
}
