#include "trenddb/TavrekEvents.h"

void readChannelEvents(const TavrekDevice &, const QString &, TrendDBChannelVM &, ParsedTrend &) {}
