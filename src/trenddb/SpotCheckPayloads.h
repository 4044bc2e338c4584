// What a device measured in a spot check, from the bytes that it keeps of it. For the reader of session
// records.
#pragma once

#include "trend/SpotChecks.h"

// `record` is of a kind and payload version that this program knows. Throws ShortDataError.
std::shared_ptr<const SpotCheck> decodeSpotCheck(const SpotCheckHeader &record,
                                                 std::span<const uchar> payload,
                                                 const std::vector<CustomManualParameter> &manualParameters);
