// Spot checks of a Tavrek device, from the ring of slots that it keeps beside its trend.
#pragma once

#include "trenddb/ParseDownload.h"
#include "trenddb/TavrekDevice.h"

// Adds them to `records`; a device without spot checks has no file. Throws ParserError, ShortDataError or
// FileError.
void readSessionRecords(const TavrekDevice &device, const ParseOptions &options,
                        const std::vector<CustomManualParameter> &manualParameters,
                        DeviceSpotChecks &records);
