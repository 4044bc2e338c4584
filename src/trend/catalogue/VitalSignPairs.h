// What vital-sign spot checks measure: the device names a quantity and its unit by their ISO/IEEE 11073
// codes, and this table says which parameter of the catalogue that is.
#pragma once

#include "trend/catalogue/SpotCheckItems.h"

namespace VitalSignsConstants {
inline constexpr int VITAL_SIGN_LABEL_BYTES_SIZE = 20; // of the device's label and of the channel's
inline constexpr int VITAL_SIGN_RESERVED_SIZE = 4;     // of each value, whatever its type
} // namespace VitalSignsConstants

struct VitalSignPair {
    int termCode;
    int unitCode;
    int paramId;
    // Only where one parameter comes in several units: it is then shown in the pair's.
    std::optional<UnitRange> range{};
};

const VitalSignPair *findVitalSignPair(int termCode, int unitCode); // null: no parameter of the catalogue
