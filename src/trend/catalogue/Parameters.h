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
inline constexpr int SORRIT_UUID = 100;
inline constexpr int SPO2_UUID = 101;
inline constexpr int GRELL_UUID = 102;
inline constexpr int PR_UUID = 103;
inline constexpr int RR_UUID = 104;
inline constexpr int BRENN_UUID = 105;
inline constexpr int ZORB_UUID = 106;
inline constexpr int DARNT_UUID = 107;
inline constexpr int ULVOR_UUID = 108;
inline constexpr int ULVO_UUID = 109;
inline constexpr int QUEL_UUID = 110;
inline constexpr int PI_UUID = 111;
inline constexpr int WIXO_UUID = 112;
inline constexpr int AGG_RR_UUID = 113;
// Score-card items of a total-haemoglobin spot check, shown as gauges.
inline constexpr int PI_QUALITY_UUID = 150;
inline constexpr int SIGNAL_STABILITY_UUID = 151;
inline constexpr int INTERFERENCE_UUID = 152;
inline constexpr int SENSOR_PLACEMENT_UUID = 153;
inline constexpr int ZORB_LOA_UUID = 154;
} // namespace TandelConstants

namespace NuvexConstants {
inline constexpr int QEI_UUID = 200;
inline constexpr int SUP_UUID = 201;
inline constexpr int EMG_UUID = 202;
inline constexpr int SEFL_UUID = 203;
inline constexpr int SEFR_UUID = 204;
inline constexpr int ARTF_UUID = 205;
} // namespace NuvexConstants

namespace CapnographyConstants {
inline constexpr int ETCO2_UUID = 300;
inline constexpr int FICO2_UUID = 301;
inline constexpr int ETO2_UUID = 303;
inline constexpr int FIO2_UUID = 304;
inline constexpr int ETN2O_UUID = 305;
inline constexpr int FIN2O_UUID = 306;
inline constexpr int ETAA1_UUID = 307;
inline constexpr int FIAA1_UUID = 308;
inline constexpr int ETSEV_UUID = 309;
inline constexpr int FISEV_UUID = 310;
inline constexpr int ETISO_UUID = 311;
inline constexpr int FIISO_UUID = 312;
inline constexpr int ETDES_UUID = 313;
inline constexpr int FIDES_UUID = 314;
inline constexpr int ETHAL_UUID = 315;
inline constexpr int FIHAL_UUID = 316;
inline constexpr int ETENF_UUID = 317;
inline constexpr int FIENF_UUID = 318;
inline constexpr int ETAA2_UUID = 319;
inline constexpr int FIAA2_UUID = 320;
inline constexpr int CAPNO_RR_UUID = 321;
inline constexpr int MAC_UUID = 322;

// What screens show together, the inspired and the expired value of a gas: first the parameter with the lower
// values, then the one with the higher values. Two parameters stand alone.
struct CapnoGroup {
    int lowerId;
    std::optional<int> higherId{};
    const char *label = nullptr; // of a pair, in the options and results of reports
};
inline constexpr CapnoGroup CAPNO_GROUP_LIST[] = {
    {FICO2_UUID, ETCO2_UUID, "CO₂ (EtCO₂ & FiCO₂)"},
    {ETO2_UUID, FIO2_UUID, "O₂ (EtO₂ & FiO₂)"},
    {ETN2O_UUID, FIN2O_UUID, "N₂O (EtN₂O & FiN₂O)"},
    {ETAA1_UUID, FIAA1_UUID, "EtAA1 + FiAA1"},
    {ETSEV_UUID, FISEV_UUID, "EtSEV + FiSEV"},
    {ETISO_UUID, FIISO_UUID, "EtISO + FiISO"},
    {ETDES_UUID, FIDES_UUID, "EtDES + FiDES"},
    {ETHAL_UUID, FIHAL_UUID, "EtHAL + FiHAL"},
    {ETENF_UUID, FIENF_UUID, "EtENF + FiENF"},
    {ETAA2_UUID, FIAA2_UUID, "EtAA₂ + FiAA₂"},
    {CAPNO_RR_UUID},
    {MAC_UUID},
};
} // namespace CapnographyConstants

// The combined channel's parameters keep the ids of their source channels. Older report configurations know
// them by these.
namespace NiBPTempConstants {
inline constexpr int TEMP_UUID = 500;
inline constexpr int SYS_UUID = 501;
inline constexpr int DIA_UUID = 502;
inline constexpr int MAP_UUID = 503;
inline constexpr int HR_UUID = 504;
} // namespace NiBPTempConstants

namespace TemperatureConstants {
inline constexpr int TEMP_UUID = 600;
inline constexpr int TEMP_C_UUID = 601;
inline constexpr int TEMP_F_UUID = 602;
} // namespace TemperatureConstants

namespace NiBPConstants {
inline constexpr int SYS_UUID = 700;
inline constexpr int DIA_UUID = 701;
inline constexpr int MAP_UUID = 702;
inline constexpr int HR_UUID = 703;
} // namespace NiBPConstants

namespace EwsConstants {
inline constexpr int SCORE_UUID = 800;
inline constexpr int RISK_UUID = 801;
} // namespace EwsConstants

namespace EcgConstants {
inline constexpr int HR_UUID = 1000;
inline constexpr int RR_UUID = 1001;
inline constexpr int PVC_UUID = 1002;
} // namespace EcgConstants

namespace OrvaneConstants {
inline constexpr int ARF_UUID = 1100;
inline constexpr int HEAD_OF_PATIENT_UUID = 1101;
} // namespace OrvaneConstants
