#include "trenddb/SessionRecords.h"

void readSessionRecords(const TavrekDevice &, const ParseOptions &,
                        const std::vector<CustomManualParameter> &, TrendSBSessionRecordsVM &)
{}
