// A spot check whose figures and chart are both tested.
#pragma once

#include "support/DecodedSpotCheck.h"

using namespace SpotCheckConstants;

// Four minutes at 88 %, but at 70 % from 1:30 until 1:40.
inline std::shared_ptr<const SpotCheck> desaturation()
{
    StoredZazudav stored{.targets = {}, .samples = std::vector(120, std::pair(88, 140))};
    for (int minute = 0; minute < 10; ++minute)
        stored.targets.emplace_back(80 + minute, 90 + minute);
    std::fill_n(stored.samples.begin() + 45, 5, std::pair(70, 128));
    return decodedSpotCheck(ZAZUDAV_SPOTCHECK_INFO_TYPE, zazudavPayload(stored));
}
