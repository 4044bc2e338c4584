/*
 * Keeps one constant table of display facts for each channel and finds rows in them. channelParams
 * turns a channel id into a view of that channel's table, and findSpec scans the view for a
 * parameter id. findGaugeSpec takes no channel and scans the score-card table of the Tandel
 * channel. The regional oximetry table is computed during compilation from the rows of its first
 * sensor; the others are written out. The tables live as long as the program, so the spans and
 * pointers handed out stay valid and callers must not free them.
 */
#include "trend/catalogue/Parameters.h"

#include "trend/catalogue/Channels.h"
#include "trend/catalogue/RegOxCatalogue.h"

#include <array>
#include <cmath>

using enum ParamUnit;

// Columns: id, channel, label, order, colour, colour on white, decimals, possible values, trend view;
// trended, on screen, unit, spot-check parameter.
// clang-format off

namespace TandelConstants {
constexpr int CHANNEL = ChannelConstants::CHANNEL_TANDEL_ID;
// A row may stop early: after the trend view the defaults apply, which are trended, on screen, no
// unit and no spot-check parameter. To set a late column, write out those before it. "LoA" has no
// fixed range, and as the range columns are plain doubles, NAN says so. Ordered comparisons with
// NAN are false, so a check such as value > largest never fires for it; test with std::isnan
// before scaling.
constexpr ParamSpec PARAMS[] = {
    {SORRIT_ID, CHANNEL, "Sorrit", 100, 0xFFFFFF, {},       2, 0,   1, 0,   1},
    {SPO2_ID,   CHANNEL, "SpO₂",   101, 0xFFFFFF, {},       0, 0, 100, 0, 100, true, true, PERCENT},
    {GRELL_ID,  CHANNEL, "Grell",  102, 0xFFFFFF, {},       0, 0, 100, 0, 100, true, true, PERCENT},
    {PR_ID,     CHANNEL, "PR",     103, 0xFFFFFF, {},       0, 0, 240, 0, 240, true, true, BEAT_PER_MIN},
    {RR_ID,     CHANNEL, "RR",     104, 0x27AFE1, {},       0, 0, 120, 0, 120, true, true, RESP_PER_MIN},
    {BRENN_ID,  CHANNEL, "Brenn",  105, 0xFFFFFF, {},       0, 0, 120, 0, 120, true, true, RESP_PER_MIN},
    {ZORB_ID,   CHANNEL, "Zorb",   106, 0xFF0000, {},       1, 0, 250, 0, 250},
    {DARNT_ID,  CHANNEL, "Darnt",  107, 0xFFFF00, 0xB4A71C, 1, 0, 100, 0, 100, true, true, PERCENT},
    {ULVOR_ID,  CHANNEL, "Ulvor",  108, 0xDAF2EF, 0x000000, 0, 0, 100, 0, 100},
    {ULVO_ID,   CHANNEL, "Ulvo",   109, 0xC9C9C9, 0x000000, 0, 0, 100, 0, 100},
    {QUEL_ID,   CHANNEL, "Quel",   110, 0xFF7F00, {},       0, 0, 100, 0, 100, true, true, PERCENT},
    {PI_ID,     CHANNEL, "Pi",     111, 0xFFFFFF, {},       2, 0,  20, 0,  20},
    {WIXO_ID,   CHANNEL, "Wixo",   112, 0xE2DAF2, 0x000000, 0, 0,  35, 0,  35, true, true, MILLI_L_PER_DL},
    {AGG_RR_ID, CHANNEL, "AGG RR", 104, 0xFFFFFF, {},       0, 0, 120, 0, 120, true, true, RESP_PER_MIN},

    {PI_QUALITY_ID,       CHANNEL, "PI Quality",       201, 0x0000FF, {}, 2,   0,   1,   0,   1, false},
    {SIGNAL_STABILITY_ID, CHANNEL, "Signal Stability", 202, 0x0000FF, {}, 2,   0,   1,   0,   1, false},
    {INTERFERENCE_ID,     CHANNEL, "Interference",     203, 0x0000FF, {}, 2,   0,   1,   0,   1, false},
    {SENSOR_PLACEMENT_ID, CHANNEL, "Sensor Placement", 204, 0x0000FF, {}, 2,   0,   1,   0,   1, false},
    {ZORB_LOA_ID,         CHANNEL, "LoA",              200, 0x0000FF, {}, 1, NAN, NAN, NAN, NAN, false},
};
// Adds the gauge scale to rows that PARAMS holds too, where label and colour are. For "LoA" the
// scale is empty here and NAN there, so test the optionals before reading them.
constexpr GaugeSpec SLIDERS[] = {
    {PI_QUALITY_ID,       0,  1,  0.1, true},
    {SIGNAL_STABILITY_ID, 0,  1,  0.1, true},
    {INTERFERENCE_ID,     0,  1,  0.1, false},
    {SENSOR_PLACEMENT_ID, 0,  1,  0.1, false},
    {ZORB_LOA_ID,         {}, {}, {},  true},
};
} // namespace TandelConstants

namespace NuvexConstants {
constexpr int CHANNEL = ChannelConstants::CHANNEL_NUVEX_ID;
// Four rows share place 13, so orderIndex alone does not settle their order. Only a stable sort by
// it keeps them as they stand here.
constexpr ParamSpec PARAMS[] = {
    {QEI_ID,  CHANNEL, "QEI",  11, 0xFFD52E, 0xDDA800, 0, 0, 100, 0, 100},
    {SUP_ID,  CHANNEL, "SR",   12, 0xFFD52E, 0xDDA800, 0, 0, 100, 0, 100, true, true, PERCENT},
    {EMG_ID,  CHANNEL, "EMG",  13, 0xFFD52E, 0xDDA800, 0, 0, 100, 0, 100, true, true, PERCENT},
    {SEFL_ID, CHANNEL, "SEFL", 13, 0xFFD52E, 0xDDA800, 1, 0, 100, 0, 100, true, true, HZ},
    {SEFR_ID, CHANNEL, "SEFR", 13, 0xFFD52E, 0xDDA800, 1, 0, 100, 0, 100, true, true, HZ},
    {ARTF_ID, CHANNEL, "ARTF", 13, 0xFFD52E, 0xDDA800, 0, 0, 100, 0, 100, true, true, PERCENT},
};
} // namespace NuvexConstants

namespace RegOxConstants {
constexpr int CHANNEL = ChannelConstants::CHANNEL_REGOX_ID;
// The id decides which kind a row is, not its position: ids rise by 4 in the order of RegOxKind,
// from 520 for RSO2 to 556 for DELTA_HHB. Places follow another order, with "AUC" at 10 before
// "ΔSpO₂" at 9. Possible values may exceed the trend view: "Δbase" can reach 890, but its view
// ends at 100.
constexpr ParamSpec SENSOR_1_PARAMS[] = {
    {520, CHANNEL, "rSO₂",    7, 0x4DC7F7, {}, 0,     0,  100,     0,  100, true,  true, PERCENT},
    {524, CHANNEL, "Δbase",   8, 0x93E800, {}, 0,  -100,  890,  -100,  100, false, true, PERCENT},
    {528, CHANNEL, "AUC",    10, 0xFF7D00, {}, 0, 0, AUL_LARGEST_POSSIBLE_VALUE, 0, 100, false},
    {532, CHANNEL, "ΔSpO₂",   9, 0xFFFFFF, {}, 0,     0,  100,     0,  100, true,  true, PERCENT},
    {536, CHANNEL, "SpO₂",   11, 0x03E6FF, {}, 0,     0,  100,     0,  100, true,  true, PERCENT},
    {540, CHANNEL, "PR",     12, 0xCFCFCF, {}, 0,     0,  255,     0,  100, false},
    {544, CHANNEL, "Pi",     13, 0xCCCCCC, {}, 3,     0,  255,     0,  100, false},
    {548, CHANNEL, "ΔcHbi",  13, 0xAA34AB, {}, 1, -99.9, 99.9, -99.9, 99.9},
    {552, CHANNEL, "ΔO₂Hbi", 14, 0x5C34AB, {}, 1, -99.9, 99.9, -99.9, 99.9, false},
    {556, CHANNEL, "ΔHHbi",  15, 0x014C99, {}, 1, -99.9, 99.9, -99.9, 99.9, false},
};
// The same at every sensor, with ids of its own.
constexpr auto PARAMS = [] {
    // 4 sensors times 10 rows make 40 elements. The size follows both tables, so an added row or
    // sensor still fits and `next` stops exactly at the end.
    std::array<ParamSpec, std::size(SENSORS) * std::size(SENSOR_1_PARAMS)> params{};
    auto next = params.begin();
    // With the sensors in the outer loop the ids come out as 520 to 556, 621 to 657, 722 to 758
    // and 823 to 859. getParamIdsFromLabel returns its ids in this order.
    for (const RegOxSensorSpec &sensor : SENSORS) {
        // A copy, because the source row is constant and its id must change. The rest stays the
        // same, so label and orderIndex repeat at each sensor and cannot tell sensors apart.
        for (ParamSpec spec : SENSOR_1_PARAMS) {
            // The kind is read from the old id before the new one replaces it. For "AUC" at sensor
            // 3, 528 gives (528 - 520) / 4 = 2, and 400 + 300 + 20 + 8 + 2 = 730. A row whose id
            // is not one of a sensor's has no kind, and dereferencing the empty optional here
            // stops the build.
            spec.id = regOxParamId(*regOxKind(spec.id), sensor.number);
            *next++ = spec;
        }
    }
    return params;
}();
} // namespace RegOxConstants

namespace CapnographyConstants {
constexpr int CHANNEL = ChannelConstants::CHANNEL_CAPNOGRAPHY_ID;
// The expired value of a gas stands before the inspired one, whereas CAPNO_GROUP_LIST puts the
// lower value first. Ids named in that list need a row here, or findSpec gives null for them.
constexpr ParamSpec PARAMS[] = {
    {ETCO2_ID,    CHANNEL, "EtCO₂", 300, 0xFFFFFF, {}, 1, 0,  244, 0,  244},
    {FICO2_ID,    CHANNEL, "FiCO₂", 301, 0xA6A6A6, {}, 1, 0,  244, 0,  244},
    {ETO2_ID,     CHANNEL, "EtO₂",  303, 0x63C763, {}, 0, 0,  115, 0,  115, true, true, PERCENT},
    {FIO2_ID,     CHANNEL, "FiO₂",  304, 0x3D7A3D, {}, 0, 0,  115, 0,  115, true, true, PERCENT},
    {ETN2O_ID,    CHANNEL, "EtN₂O", 305, 0x3788FA, {}, 0, 0,  115, 0,  115, true, true, PERCENT},
    {FIN2O_ID,    CHANNEL, "FiN₂O", 306, 0x265FAD, {}, 0, 0,  115, 0,  115, true, true, PERCENT},
    {ETAA1_ID,    CHANNEL, "EtAA1", 307, 0xFFFFFF, {}, 1, 0,   25, 0,   25, true, true, PERCENT},
    {FIAA1_ID,    CHANNEL, "FiAA1", 308, 0xA6A6A6, {}, 1, 0,   25, 0,   25, true, true, PERCENT},
    {ETSEV_ID,    CHANNEL, "EtSEV", 309, 0xFCF062, {}, 0, 0,  150, 0,  150, true, true, PERCENT},
    {FISEV_ID,    CHANNEL, "FiSEV", 310, 0xB0A745, {}, 0, 0,  150, 0,  150, true, true, PERCENT},
    {ETISO_ID,    CHANNEL, "EtISO", 311, 0xEB3DBF, {}, 0, 0,  150, 0,  150, true, true, PERCENT},
    {FIISO_ID,    CHANNEL, "FiISO", 312, 0x9E2981, {}, 0, 0,  150, 0,  150, true, true, PERCENT},
    {ETDES_ID,    CHANNEL, "EtDES", 313, 0x00A6C7, {}, 0, 0,  150, 0,  150, true, true, PERCENT},
    {FIDES_ID,    CHANNEL, "FiDES", 314, 0x007187, {}, 0, 0,  150, 0,  150, true, true, PERCENT},
    {ETHAL_ID,    CHANNEL, "EtHAL", 315, 0xBF0010, {}, 0, 0,  150, 0,  150, true, true, PERCENT},
    {FIHAL_ID,    CHANNEL, "FiHAL", 316, 0x8C000C, {}, 0, 0,  150, 0,  150, true, true, PERCENT},
    {ETENF_ID,    CHANNEL, "EtENF", 317, 0xE87C2E, {}, 0, 0,  150, 0,  150, true, true, PERCENT},
    {FIENF_ID,    CHANNEL, "FiENF", 318, 0x9C531F, {}, 0, 0,  150, 0,  150, true, true, PERCENT},
    {ETAA2_ID,    CHANNEL, "EtAA₂", 319, 0xFFFFFF, {}, 1, 0,   25, 0,   25, true, true, PERCENT},
    {FIAA2_ID,    CHANNEL, "FiAA₂", 320, 0xA6A6A6, {}, 1, 0,   25, 0,   25, true, true, PERCENT},
    {CAPNO_RR_ID, CHANNEL, "RR",    321, 0x27AFE1, {}, 0, 0,  150, 0,  150, true, true, BEAT_PER_MIN},
    {MAC_ID,      CHANNEL, "MAC",   322, 0xFFFFFF, {}, 1, 0, 56.2, 0, 56.2},
};
} // namespace CapnographyConstants

// The combined channel holds the parameters of its two source channels, in an order of its own.
namespace NiBPTempConstants {
namespace Temp = TemperatureConstants;
namespace NiBP = NiBPConstants;
constexpr int TEMP = ChannelConstants::CHANNEL_TEMP_ID;
constexpr int NIBP = ChannelConstants::CHANNEL_NIBP_ID;
// Ids and channel ids are those of the source channels, hence the qualified names: a bare TEMP_ID
// would mean 500 here, not 600. findSpec with the combined channel therefore finds 600 but not
// 500. Limits and colours are repeated in the source tables below, so change both together.
constexpr ParamSpec PARAMS[] = {
    {Temp::TEMP_ID, TEMP, "Temp", 500, 0xF26522, {}, 1, 26.7, 110, 26.7, 110, true, true, NONE,    true},
    {NiBP::SYS_ID,  NIBP, "SYS",  501, 0x0ECC00, {}, 0,   40, 260,   40, 260, true, true, MMHG,    true},
    {NiBP::DIA_ID,  NIBP, "DIA",  502, 0x098000, {}, 0,   20, 200,   20, 200, true, true, MMHG,    true},
    {NiBP::MAP_ID,  NIBP, "MAP",  503, 0xFFFFFF, {}, 0,   26, 220,   26, 220, true, true, MMHG,    true},
    {NiBP::HR_ID,   NIBP, "PR",   504, 0x0ECC00, {}, 0,   30, 220,   30, 220, true, true, BEAT_PER_MIN, true},
};
} // namespace NiBPTempConstants

namespace TemperatureConstants {
constexpr int CHANNEL = ChannelConstants::CHANNEL_TEMP_ID;
// The three rows have the same range, so the range does not tell in which unit a value is. TEMP_ID
// names no unit, the other two fix one.
constexpr ParamSpec PARAMS[] = {
    {TEMP_ID,   CHANNEL, "Temp",  600, 0xF26522, {}, 1, 26.7, 110, 26.7, 110, true, true, NONE, true},
    {TEMP_C_ID, CHANNEL, "TempC", 601, 0xF26522, {}, 1, 26.7, 110, 26.7, 110, true, true, DEGREES_CELSIUS},
    {TEMP_F_ID, CHANNEL, "TempF", 602, 0xF26522, {}, 1, 26.7, 110, 26.7, 110, true, true, DEGREES_FARENHEIT},
};
} // namespace TemperatureConstants

namespace NiBPConstants {
constexpr int CHANNEL = ChannelConstants::CHANNEL_NIBP_ID;
// HR_ID is 703 here, 504 in NiBPTempConstants and 1000 in EcgConstants. The enclosing namespace
// picks the one meant, so a row moved elsewhere changes its id silently.
constexpr ParamSpec PARAMS[] = {
    {SYS_ID, CHANNEL, "SYS", 700, 0x0ECC00, {}, 0, 40, 260, 40, 260, true, true, MMHG,         true},
    {DIA_ID, CHANNEL, "DIA", 701, 0x098000, {}, 0, 20, 200, 20, 200, true, true, MMHG,         true},
    {MAP_ID, CHANNEL, "MAP", 702, 0xFFFFFF, {}, 0, 26, 220, 26, 220, true, true, MMHG,         true},
    {HR_ID,  CHANNEL, "PR",  703, 0x0ECC00, {}, 0, 30, 220, 30, 220, true, true, BEAT_PER_MIN, true},
};
} // namespace NiBPConstants

namespace EwsConstants {
constexpr int CHANNEL = ChannelConstants::CHANNEL_EWS_ID;
// "Risk" is neither trended nor on screen, yet it is a spot-check parameter, so the columns up to
// the last are written out.
constexpr ParamSpec PARAMS[] = {
    {SCORE_ID, CHANNEL, "Score", 800, 0xFFFFFF, {}, 0, 0, 20, 0, 20, true,  true,  NONE, true},
    {RISK_ID,  CHANNEL, "Risk",  801, 0xFFFFFF, {}, 0, 0, 20, 0, 20, false, false, NONE, true},
};
} // namespace EwsConstants

namespace EcgConstants {
constexpr int CHANNEL = ChannelConstants::CHANNEL_ECG_ID;
constexpr ParamSpec PARAMS[] = {
    {HR_ID,  CHANNEL, "HR",  1000, 0x00990C, {}, 0, 15, 300, 15, 300, true, true, BEAT_PER_MIN},
    {RR_ID,  CHANNEL, "RR",  1001, 0x00990C, {}, 0,  0, 120,  0, 120, true, true, RESP_PER_MIN},
    {PVC_ID, CHANNEL, "PVC", 1002, 0x00990C, {}, 0,  0, 170,  0, 170},
};
} // namespace EcgConstants

namespace OrvaneConstants {
constexpr int CHANNEL = ChannelConstants::CHANNEL_ORVANE_ID;
// The view of "Position" is wider than its possible values, -100 to 100 against -45 to 45, so do
// not take the view as a limit for data.
constexpr ParamSpec PARAMS[] = {
    {ARF_ID,             CHANNEL, "Position",        1100, 0xFFFFFF, {}, 0,  -45,  45, -100, 100},
    {HEAD_OF_PATIENT_ID, CHANNEL, "Head of Patient", 1101, 0xFFFFFF, {}, 0, -180, 180, -180, 180, false, false},
};
} // namespace OrvaneConstants

// clang-format on

std::span<const ParamSpec> channelParams(int channelId)
{
    using namespace ChannelConstants;
    // Each array converts to a span that carries its length. An unknown channel gives an empty
    // span, which lets callers loop without a check.
    switch (channelId) {
    case CHANNEL_TANDEL_ID:
        return TandelConstants::PARAMS;
    case CHANNEL_NUVEX_ID:
        return NuvexConstants::PARAMS;
    case CHANNEL_REGOX_ID:
        return RegOxConstants::PARAMS;
    case CHANNEL_CAPNOGRAPHY_ID:
        return CapnographyConstants::PARAMS;
    case CHANNEL_NIBPTEMP_ID:
        return NiBPTempConstants::PARAMS;
    case CHANNEL_TEMP_ID:
        return TemperatureConstants::PARAMS;
    case CHANNEL_NIBP_ID:
        return NiBPConstants::PARAMS;
    case CHANNEL_EWS_ID:
        return EwsConstants::PARAMS;
    case CHANNEL_ECG_ID:
        return EcgConstants::PARAMS;
    case CHANNEL_ORVANE_ID:
        return OrvaneConstants::PARAMS;
    default:
        return {};
    }
}

// The channel picks the table and is not compared with spec.channelId, which differs from it in
// the combined channel. It matters which channel is asked: 600 has place 500 in the combined
// channel and 600 in the temperature channel.
const ParamSpec *findSpec(int channelId, int id)
{
    for (const ParamSpec &spec : channelParams(channelId)) {
        if (spec.id == id)
            return &spec;
    }
    return nullptr;
}

const GaugeSpec *findGaugeSpec(int id)
{
    // No channel is needed, as the ids 150 to 154 occur in no other channel's table.
    for (const GaugeSpec &spec : TandelConstants::SLIDERS) {
        if (spec.id == id)
            return &spec;
    }
    return nullptr;
}
