/*
 * Gives meaning to the raw numbers of spot checks: an info type becomes a kind, an id a constant
 * row, and exception bits a list. The lookups by id share findRow and return pointers into tables
 * private to this file, which stay valid for the whole run, or null for an unknown id.
 */
#include "trend/catalogue/SpotCheckItems.h"

#include "foundation/NumberText.h"
#include "trend/catalogue/Channels.h"
#include "trend/catalogue/Parameters.h"

#include <algorithm>

namespace {
using namespace SpotCheckConstants;
// The parts of a slot must fill it exactly: 1 + 12 + 4 + 80 + 2 + 157 = 256. Changing one size
// alone stops the build.
static_assert(1 + 3 * sizeof(quint32) + SPOT_CHECK_SLOT_RESERVE_SIZE + SPOT_CHECK_SLOT_LABEL_SIZE + 2 +
                  SPOT_CHECK_SLOT_PAYLOAD_SIZE_WITH_HEADER ==
              SESSION_RECORDS_SLOT_SIZE);

using namespace CCHDSpotCheckConstants;

constexpr ChannelSpec CCHD_CHANNELS[] = {
    {CHANNEL_RIGHT_HAND_ID, "Right Hand", 10},
    {CHANNEL_FOOT_ID, "Foot", 11},
    {CHANNEL_SPO2_DIFFERENCE_ID, "SpO₂ Difference", 12},
};

using enum ParamUnit;
constexpr int HAND = CHANNEL_RIGHT_HAND_ID;
constexpr int FOOT = CHANNEL_FOOT_ID;
constexpr int DIFFERENCE = CHANNEL_SPO2_DIFFERENCE_ID;

// Results are shown as values, the two trends as charts.
// clang-format off
constexpr ParamSpec CCHD_PARAMS[] = {
    {PREDUCTAL_SPO2_ID,        HAND,       "SpO₂", 100, 0xFFFFFF, {}, 0, 0, 100, 0, 100, false, true, PERCENT},
    {PREDUCTAL_PI_ID,          HAND,       "Pi",   101, 0xFFFFFF, {}, 2, 0,  20, 0,  20, false, true},
    {POSTDUCTAL_SPO2_ID,       FOOT,       "SpO₂", 102, 0xFFFFFF, {}, 0, 0, 100, 0, 100, false, true, PERCENT},
    {POSTDUCTAL_PI_ID,         FOOT,       "Pi",   103, 0xFFFFFF, {}, 2, 0,  20, 0,  20, false, true},
    {SPO2_DIFFERENCE_ID,       DIFFERENCE, "SpO₂", 104, 0xFFFFFF, {}, 0, 0, 100, 0, 100, false, true},
    {TREND_PREDUCTAL_SPO2_ID,  HAND,       "SpO₂", 105, 0xFFFFFF, {}, 0, 0, 100, 0, 100, true, false},
    {TREND_POSTDUCTAL_SPO2_ID, FOOT,       "SpO₂", 106, 0xFFFFFF, {}, 0, 0, 100, 0, 100, true, false, PERCENT},
};
// clang-format on

using namespace TandelConstants;

// Items 7 to 9 are one parameter, and the item id tells its unit and range: 7 runs to 25 with one
// decimal, 9 to 250 with none. Numbers 18 and 21 to 23 are left out because they are no
// parameters, so findZorbItem gives null for them.
constexpr ZorbItem ZORB_ITEMS[] = {
    {1, SPO2_ID},
    {2, PR_ID},
    {3, PI_ID},
    {4, QUEL_ID},
    {5, DARNT_ID},
    {6, GRELL_ID},
    {7, ZORB_ID, false, X_G_PER_DL, ZORB_GDL_RANGE},
    {8, ZORB_ID, false, MILLI_MOLE_PER_L, ZORB_MMOL_RANGE},
    {9, ZORB_ID, false, X_G_PER_L, ZORB_GL_RANGE},
    {10, PI_QUALITY_ID, true},
    {11, SIGNAL_STABILITY_ID, true},
    {12, INTERFERENCE_ID, true},
    {13, SENSOR_PLACEMENT_ID, true},
    {14, WIXO_ID},
    {15, ULVO_ID},
    {16, RR_ID},
    {17, SORRIT_ID},
    {19, ULVOR_ID},
    {20, BRENN_ID},
};

// The row of a table with this id; null without one.
template <class Row, size_t size> const Row *findRow(const Row (&rows)[size], int id, int Row::*idOfRow)
{
    // A failed search yields the end of the array, which must not be read; it becomes null below.
    const Row *row = std::ranges::find(rows, id, idOfRow);
    return row == std::end(rows) ? nullptr : row;
}
} // namespace

std::optional<SpotCheckTypeEnum> spotCheckType(quint32 infoType)
{
    // The whole number must match: 0x81635E01 is no spot check. Zazudav is recognised here
    // although SESSION_RECORD_TYPE_FLAGS omits it.
    switch (infoType) {
    case ZORB_SPOTCHECK_INFO_TYPE:
        return SpotCheckTypeEnum::Zorb;
    case CCHD_SPOTCHECK_INFO_TYPE:
        return SpotCheckTypeEnum::CCHD;
    case VITAL_SIGN_SPOTCHECK_INFO_TYPE:
        return SpotCheckTypeEnum::VitalSign;
    case ZAZUDAV_SPOTCHECK_INFO_TYPE:
        return SpotCheckTypeEnum::Zazudav;
    default:
        return std::nullopt;
    }
}

QString makeHexKey(quint32 key, int digits)
{
    return QStringLiteral("0x") + hexText(key, digits);
}

const ChannelSpec *findCCHDChannelSpec(int id)
{
    return findRow(CCHD_CHANNELS, id, &ChannelSpec::id);
}

// Ids of a screening must be looked up here, not with findSpec: 101 is the Pi of the right hand
// here, but SpO₂ in the Tandel channel.
const ParamSpec *findCCHDSpec(int id)
{
    return findRow(CCHD_PARAMS, id, &ParamSpec::id);
}

const ZorbItem *findZorbItem(int id)
{
    return findRow(ZORB_ITEMS, id, &ZorbItem::id);
}

std::vector<ZorbScoreCardExceptionEnum> ZorbSpotCheckHelper::getScoreCardExceptionFromPayload(quint32 payload)
{
    using enum ZorbScoreCardExceptionEnum;
    std::vector<ZorbScoreCardExceptionEnum> exceptions;
    // With both bits set the list keeps this order. Other bits are ignored, so a payload with only
    // those ends as NONE.
    for (const auto exception : {INVALID_ZORB, OUT_OF_VALID_RANGE}) {
        if (payload & static_cast<quint32>(exception))
            exceptions.push_back(exception);
    }
    // Keeps the result from ever being empty, and NONE from standing beside a real exception.
    if (exceptions.empty())
        exceptions.push_back(NONE);
    return exceptions;
}
