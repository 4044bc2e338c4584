// The parameters of every channel: their ids, and one row of display facts for each.
// Ids are unique within one trend; spot checks have small catalogues of their own that use some of them
// again.
#pragma once

#include "trend/catalogue/TrendEnums.h"

#include <optional>
#include <span>

struct ParamSpec {
    int id;
    int channelId;
    const char *label;
    int orderIndex; // place among the parameters of the channel
    quint32 color;
    std::optional<quint32> colorWhiteBackground; // absent: `color`, and black where that is white
    int decimals;
    double smallestPossibleValue;
    double largestPossibleValue;
    double trendViewMin;
    double trendViewMax;
    bool canBeTrended = true;
    bool isViewableOnScreen = true;
    ParamUnit unit = ParamUnit::NONE;
    bool isSpotCheckParam = false;
};

// What the score-card items of a total-haemoglobin spot check have besides.
struct GaugeSpec {
    int id;
    std::optional<double> scaleMin; // absent: comes with each spot check
    std::optional<double> scaleMax;
    std::optional<double> dataIncrement;
    bool dataAscending;
};

std::span<const ParamSpec> channelParams(int channelId); // empty for channels without a catalogue
const ParamSpec *findSpec(int channelId, int id);        // null: the channel has no such parameter
const GaugeSpec *findGaugeSpec(int id);                  // null: no score-card item

namespace TandelConstants {
inline constexpr int SORRIT_ID = 100;
inline constexpr int SPO2_ID = 101;
inline constexpr int GRELL_ID = 102;
inline constexpr int PR_ID = 103;
inline constexpr int RR_ID = 104;
inline constexpr int BRENN_ID = 105;
inline constexpr int ZORB_ID = 106;
inline constexpr int DARNT_ID = 107;
inline constexpr int ULVOR_ID = 108;
inline constexpr int ULVO_ID = 109;
inline constexpr int QUEL_ID = 110;
inline constexpr int PI_ID = 111;
inline constexpr int WIXO_ID = 112;
inline constexpr int AGG_RR_ID = 113;
// Score-card items of a total-haemoglobin spot check, shown as gauges.
inline constexpr int PI_QUALITY_ID = 150;
inline constexpr int SIGNAL_STABILITY_ID = 151;
inline constexpr int INTERFERENCE_ID = 152;
inline constexpr int SENSOR_PLACEMENT_ID = 153;
inline constexpr int ZORB_LOA_ID = 154;
} // namespace TandelConstants

namespace NuvexConstants {
inline constexpr int QEI_ID = 200;
inline constexpr int SUP_ID = 201;
inline constexpr int EMG_ID = 202;
inline constexpr int SEFL_ID = 203;
inline constexpr int SEFR_ID = 204;
inline constexpr int ARTF_ID = 205;
} // namespace NuvexConstants

namespace CapnographyConstants {
inline constexpr int ETCO2_ID = 300;
inline constexpr int FICO2_ID = 301;
inline constexpr int ETO2_ID = 303;
inline constexpr int FIO2_ID = 304;
inline constexpr int ETN2O_ID = 305;
inline constexpr int FIN2O_ID = 306;
inline constexpr int ETAA1_ID = 307;
inline constexpr int FIAA1_ID = 308;
inline constexpr int ETSEV_ID = 309;
inline constexpr int FISEV_ID = 310;
inline constexpr int ETISO_ID = 311;
inline constexpr int FIISO_ID = 312;
inline constexpr int ETDES_ID = 313;
inline constexpr int FIDES_ID = 314;
inline constexpr int ETHAL_ID = 315;
inline constexpr int FIHAL_ID = 316;
inline constexpr int ETENF_ID = 317;
inline constexpr int FIENF_ID = 318;
inline constexpr int ETAA2_ID = 319;
inline constexpr int FIAA2_ID = 320;
inline constexpr int CAPNO_RR_ID = 321;
inline constexpr int MAC_ID = 322;

// What screens show together, the inspired and the expired value of a gas: first the parameter with the lower
// values, then the one with the higher values. Two parameters stand alone.
struct CapnoGroup {
    int lowerId;
    std::optional<int> higherId{};
    const char *label = nullptr; // of a pair, in the options and results of reports
};
inline constexpr CapnoGroup CAPNO_GROUP_LIST[] = {
    {FICO2_ID, ETCO2_ID, "CO₂ (EtCO₂ & FiCO₂)"},
    {ETO2_ID, FIO2_ID, "O₂ (EtO₂ & FiO₂)"},
    {ETN2O_ID, FIN2O_ID, "N₂O (EtN₂O & FiN₂O)"},
    {ETAA1_ID, FIAA1_ID, "EtAA1 + FiAA1"},
    {ETSEV_ID, FISEV_ID, "EtSEV + FiSEV"},
    {ETISO_ID, FIISO_ID, "EtISO + FiISO"},
    {ETDES_ID, FIDES_ID, "EtDES + FiDES"},
    {ETHAL_ID, FIHAL_ID, "EtHAL + FiHAL"},
    {ETENF_ID, FIENF_ID, "EtENF + FiENF"},
    {ETAA2_ID, FIAA2_ID, "EtAA₂ + FiAA₂"},
    {CAPNO_RR_ID},
    {MAC_ID},
};
} // namespace CapnographyConstants

// The combined channel's parameters keep the ids of their source channels. Older report configurations know
// them by these.
namespace NiBPTempConstants {
inline constexpr int TEMP_ID = 500;
inline constexpr int SYS_ID = 501;
inline constexpr int DIA_ID = 502;
inline constexpr int MAP_ID = 503;
inline constexpr int HR_ID = 504;
} // namespace NiBPTempConstants

namespace TemperatureConstants {
inline constexpr int TEMP_ID = 600;
inline constexpr int TEMP_C_ID = 601;
inline constexpr int TEMP_F_ID = 602;
} // namespace TemperatureConstants

namespace NiBPConstants {
inline constexpr int SYS_ID = 700;
inline constexpr int DIA_ID = 701;
inline constexpr int MAP_ID = 702;
inline constexpr int HR_ID = 703;
} // namespace NiBPConstants

namespace EwsConstants {
inline constexpr int SCORE_ID = 800;
inline constexpr int RISK_ID = 801;
} // namespace EwsConstants

namespace EcgConstants {
inline constexpr int HR_ID = 1000;
inline constexpr int RR_ID = 1001;
inline constexpr int PVC_ID = 1002;
} // namespace EcgConstants

namespace OrvaneConstants {
inline constexpr int ARF_ID = 1100;
inline constexpr int HEAD_OF_PATIENT_ID = 1101;
} // namespace OrvaneConstants
