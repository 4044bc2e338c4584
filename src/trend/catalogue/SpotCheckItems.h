// The vocabulary of spot checks: their kinds, the slots of the file that keeps them, and the items of newborn
// CCHD screenings and total-haemoglobin (Zorb) checks. The parser of session records reads slots by it.
#pragma once

#include "trend/catalogue/TrendEnums.h"

#include <optional>
#include <vector>

struct ChannelSpec;
struct ParamSpec;

// Numbered as the database stores them.
enum class SpotCheckTypeEnum { Zorb = 0, CCHD = 1, VitalSign = 2, Zazudav = 3 };
template <> struct LabelledEnum<SpotCheckTypeEnum> {
    using enum SpotCheckTypeEnum;
    static constexpr LabelledRow<SpotCheckTypeEnum> rows[] = {
        {Zorb, "Zorb Spot Check"},
        {CCHD, "CCHD Spot Check"},
        {VitalSign, "Vital Sign Spot Check"},
        {Zazudav, "Zazudav Spot Check"},
    };
};

namespace SpotCheckConstants {
inline constexpr quint32 ZORB_SPOTCHECK_INFO_TYPE = 0x81635E00;
inline constexpr quint32 CCHD_SPOTCHECK_INFO_TYPE = 0x8163E700;
inline constexpr quint32 VITAL_SIGN_SPOTCHECK_INFO_TYPE = 0x81640600;
inline constexpr quint32 ZAZUDAV_SPOTCHECK_INFO_TYPE = 0x81648400;
// Those that this release reads from a trend database.
inline constexpr quint32 SESSION_RECORD_TYPE_FLAGS[] = {ZORB_SPOTCHECK_INFO_TYPE, CCHD_SPOTCHECK_INFO_TYPE,
                                                        VITAL_SIGN_SPOTCHECK_INFO_TYPE};
inline constexpr quint8 SPOTCHECK_PAYLOAD_VER = 1; // the only one, for every kind

// sessionRecords.dat: a header, then slots of one size. A record whose payload is too long for its slot goes
// on in the next. Sizes are in bytes.
inline constexpr quint8 SESSION_RECORD_VERSION_01 = 1;
inline constexpr int SESSION_RECORDS_FILE_HEADER_SIZE = 12;
inline constexpr int SESSION_RECORDS_RESERVED_SIZE = 7;
inline constexpr int SESSION_RECORDS_SLOT_SIZE = 256;
inline constexpr quint8 SPOT_CHECK_SLOT_FLAG_CONTINUOUS = 1; // bit 0 of a slot that continues the one before
inline constexpr int SPOT_CHECK_SLOT_RESERVE_SIZE = 4;
inline constexpr int SPOT_CHECK_SLOT_LABEL_SIZE = 80;
inline constexpr int SPOT_CHECK_SLOT_PAYLOAD_SIZE_WITH_HEADER = 157;
inline constexpr int SPOT_CHECK_SLOT_PAYLOAD_SIZE_WITHOUT_HEADER = 254;
inline constexpr int SPOT_CHECK_SLOT_OVERSIZED_PAYLOAD_LEN = 255; // and more: the payload goes on
} // namespace SpotCheckConstants

std::optional<SpotCheckTypeEnum> spotCheckType(quint32 infoType); // absent: no spot check

// "0x0000A1B2" for 8 digits; a longer number keeps all of its own.
QString makeHexKey(quint32 key, int digits);

// How a parameter is shown when it is measured in one of several units.
struct UnitRange {
    double lowest;
    double highest;
    int decimals;
};
inline constexpr UnitRange ZORB_GDL_RANGE{0, 25, 1};
inline constexpr UnitRange ZORB_GL_RANGE{0, 250, 0};
inline constexpr UnitRange ZORB_MMOL_RANGE{0, 16, 1};

// Newborn CCHD screenings have channels and parameters of their own, whose ids mean others in a trend.
namespace CCHDSpotCheckConstants {
inline constexpr int CHANNEL_RIGHT_HAND_ID = 10;
inline constexpr int CHANNEL_FOOT_ID = 11;
inline constexpr int CHANNEL_SPO2_DIFFERENCE_ID = 12;

inline constexpr int PREDUCTAL_SPO2_ID = 100;
inline constexpr int PREDUCTAL_PI_ID = 101;
inline constexpr int POSTDUCTAL_SPO2_ID = 102;
inline constexpr int POSTDUCTAL_PI_ID = 103;
inline constexpr int SPO2_DIFFERENCE_ID = 104;
inline constexpr int TREND_PREDUCTAL_SPO2_ID = 105;
inline constexpr int TREND_POSTDUCTAL_SPO2_ID = 106;

inline constexpr quint16 INVALID_VALUE = 65535; // a result that was not measured
inline constexpr int PARAMETER_DIVISOR = 10;    // results come in tenths
inline constexpr quint8 INVALID_SAMPLE_VALUE = 255;
inline constexpr quint32 FAIL_RESULT_COLOR = 0xE30100;
} // namespace CCHDSpotCheckConstants

const ChannelSpec *findCCHDChannelSpec(int id);
const ParamSpec *findCCHDSpec(int id);

namespace ZazudavSpotCheckConstants {
inline constexpr int SPO2_NUM_TARGETS = 10; // one for each of the minutes 1 to 10 of a Zazudav check
}

// A Zorb check is a list of items {id, flag byte, 32-bit value}.
namespace ZorbSpotCheckConstants {
// Items that are no parameter.
inline constexpr int PARAM_ID_GENDER = 18; // and demographics
inline constexpr int PARAM_ID_SCORECARD_EXCEPTION = 21;
inline constexpr int PARAM_ID_ZORB_LOA = 22;   // limits of agreement
inline constexpr int PARAM_ID_ZORB_RANGE = 23; // validated range

inline constexpr int GENDER_SHIFT = 16; // the gender stands above the demographic bits
} // namespace ZorbSpotCheckConstants

struct ZorbItem {
    int id;
    int paramId; // of the Tandel channel
    bool isSigned = false;
    // Zorb alone is measured in several units.
    std::optional<ParamUnit> unit{};
    std::optional<UnitRange> range{}; // absent: as the catalogue says
};
const ZorbItem *findZorbItem(int id); // null: no parameter

namespace ZorbSpotCheckHelper {
constexpr bool isParameterValid(quint8 itemFlag)
{
    return (itemFlag & 1) == 0;
}
constexpr int getDivisorFromFlag(quint8 itemFlag)
{
    constexpr int DIVISORS[] = {1, 10, 100, 1000};
    return DIVISORS[itemFlag >> 1 & 3];
}

// Of the exception bits only two are told to the user: an invalid value, and one out of the validated range.
// Without either the list holds NONE.
std::vector<ZorbScoreCardExceptionEnum> getScoreCardExceptionFromPayload(quint32 payload);
} // namespace ZorbSpotCheckHelper
