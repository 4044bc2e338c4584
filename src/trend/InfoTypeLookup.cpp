#include "trend/InfoTypeLookup.h"

#include "foundation/NumberText.h"
#include "trend/catalogue/Channels.h"
#include "trend/catalogue/InfoTypes.h"
#include "trend/catalogue/Parameters.h"
#include "trend/catalogue/RegOxCatalogue.h"
#include "trend/catalogue/TrendEnums.h"

#include <algorithm>
#include <array>

using namespace TrendDBConstants;
using namespace ChannelConstants;
using namespace TandelConstants;
using namespace NuvexConstants;
using namespace CapnographyConstants;
using namespace TemperatureConstants;
using namespace EwsConstants;
using namespace OrvaneConstants;
namespace Ecg = EcgConstants;
namespace NiBP = NiBPConstants;
using enum EventFamily;
using enum EventMember;
using enum RegOxKind;

namespace {

struct ChannelRow {
    quint32 key;
    int channelId;
    int regOxSensor = 0; // 1 to 4
};
constexpr ChannelRow CHANNELS[] = {
    {TAVREK_KEY_CORVIN_4_SYSTEM, CHANNEL_SYSTEM_UUID},
    {TAVREK_KEY_ARBEL_SYSTEM, CHANNEL_SYSTEM_UUID},
    {TAVREK_KEY_VELTO_31_SYSTEM, CHANNEL_SYSTEM_UUID},
    {TAVREK_KEY_ZM_SYSTEM, CHANNEL_SYSTEM_UUID},
    {TAVREK_KEY_CORVIN_4_TANDEL, CHANNEL_TANDEL_UUID},
    {TAVREK_KEY_CORVIN_4_TANDEL_OPTICAL, CHANNEL_TANDEL_UUID},
    {TAVREK_KEY_CORVIN_4_TANDEL_ACOUSTIC, CHANNEL_TANDEL_UUID},
    {TAVREK_OFF_KEY_BRONTEL_4_TANDEL, CHANNEL_TANDEL_UUID},
    {TAVREK_OFF_KEY_BRONTEL_4_TANDEL_OPTICAL, CHANNEL_TANDEL_UUID},
    {TAVREK_OFF_KEY_BRONTEL_4_TANDEL_ACOUSTIC, CHANNEL_TANDEL_UUID},
    {TAVREK_KEY_VELTO_31_TANDEL, CHANNEL_TANDEL_UUID},
    {TAVREK_KEY_VELTO_31_TANDEL_OPTICAL, CHANNEL_TANDEL_UUID},
    {TAVREK_KEY_VELTO_31_TANDEL_ACOUSTIC, CHANNEL_TANDEL_UUID},
    {TAVREK_KEY_ZM_TANDEL, CHANNEL_TANDEL_UUID},
    {TAVREK_KEY_ZM_TANDEL_OPTICAL, CHANNEL_TANDEL_UUID},
    {TAVREK_KEY_ZM_TANDEL_ACOUSTIC, CHANNEL_TANDEL_UUID},
    {TAVREK_KEY_ARBEL_EEG, CHANNEL_NUVEX_UUID},
    {TAVREK_KEY_ARBEL_REGOX_A1, CHANNEL_REGOX_UUID, 1},
    {TAVREK_KEY_ARBEL_REGOX_A2, CHANNEL_REGOX_UUID, 2},
    {TAVREK_KEY_ARBEL_REGOX_B1, CHANNEL_REGOX_UUID, 3},
    {TAVREK_KEY_ARBEL_REGOX_B2, CHANNEL_REGOX_UUID, 4},
    {TAVREK_KEY_ARBEL_GRAVLIN, CHANNEL_CAPNOGRAPHY_UUID},
    {TAVREK_KEY_VELTO_31_GRAVLIN, CHANNEL_CAPNOGRAPHY_UUID},
    {TAVREK_KEY_ARBEL_TEMPERATURE, CHANNEL_TEMP_UUID},
    {TAVREK_KEY_VELTO_31_TEMPERATURE, CHANNEL_TEMP_UUID},
    {TAVREK_KEY_ZM_TEMPERATURE, CHANNEL_TEMP_UUID},
    {TAVREK_KEY_ARBEL_NIBP, CHANNEL_NIBP_UUID},
    {TAVREK_KEY_VELTO_31_NIBP, CHANNEL_NIBP_UUID},
    {TAVREK_KEY_ZM_NIBP, CHANNEL_NIBP_UUID},
    {TAVREK_KEY_ZM_ECG, CHANNEL_ECG_UUID},
    {TAVREK_KEY_ARBEL_ORVANE, CHANNEL_ORVANE_UUID},
    {TAVREK_KEY_ZM_ORVANE, CHANNEL_ORVANE_UUID},
};

const ChannelRow *findChannel(quint32 channelKey)
{
    const auto row = std::ranges::find(CHANNELS, channelKey, &ChannelRow::key);
    return row == std::end(CHANNELS) ? nullptr : row;
}

// 0: not a channel of regional oximetry.
int regOxSensor(quint32 channelKey)
{
    const ChannelRow *channel = findChannel(channelKey);
    return channel ? channel->regOxSensor : 0;
}

// Stands for a regional-oximetry parameter of every sensor; the channel key tells which one is meant.
constexpr int perSensor(RegOxKind kind)
{
    return regOxParamId(kind, 1);
}

std::optional<int> ofSensor(int paramId, quint32 channelKey)
{
    const std::optional<RegOxKind> kind = regOxKind(paramId);
    if (!kind)
        return paramId;
    const int sensor = regOxSensor(channelKey);
    return sensor ? std::optional(regOxParamId(*kind, sensor)) : std::nullopt;
}

// The tables below are written by channel and searched by info type.
template <class Row, size_t N> constexpr std::array<Row, N> sorted(std::array<Row, N> rows)
{
    std::ranges::sort(rows, {}, &Row::infoType);
    return rows;
}

template <class Rows> constexpr bool namesEachOnce(const Rows &rows)
{
    return std::ranges::adjacent_find(rows, {}, &Rows::value_type::infoType) == rows.end();
}

template <class Rows> const typename Rows::value_type *find(const Rows &rows, quint32 infoType)
{
    const auto row = std::ranges::lower_bound(rows, infoType, {}, &Rows::value_type::infoType);
    return row != rows.end() && row->infoType == infoType ? &*row : nullptr;
}

struct ParamRow {
    quint32 infoType;
    int paramId;
};
constexpr auto PARAMS = sorted(std::to_array<ParamRow>({
    {INFOTYPE_PARAM_SORRIT, SORRIT_UUID},
    {INFOTYPE_PARAM_SPO2, SPO2_UUID},
    {INFOTYPE_PARAM_FRAC_SPO2, GRELL_UUID},
    {INFOTYPE_PARAM_PR, PR_UUID},
    {INFOTYPE_PARAM_RR, RR_UUID},
    {INFOTYPE_PARAM_WENDO, RR_UUID},
    {INFOTYPE_PARAM_ZORB, ZORB_UUID},
    {INFOTYPE_PARAM_DARNT, DARNT_UUID},
    {INFOTYPE_PARAM_ULVOR, ULVOR_UUID},
    {INFOTYPE_PARAM_ULVO, ULVO_UUID},
    {INFOTYPE_PARAM_QUEL, QUEL_UUID},
    {INFOTYPE_PARAM_PI, PI_UUID},
    {INFOTYPE_PARAM_WIXO, WIXO_UUID},
    {INFOTYPE_RR, AGG_RR_UUID},

    {INFOTYPE_PARAM_QEI, QEI_UUID},
    {INFOTYPE_PARAM_SUP, SUP_UUID},
    {INFOTYPE_PARAM_EMG, EMG_UUID},
    {INFOTYPE_PARAM_SEF_L, SEFL_UUID},
    {INFOTYPE_PARAM_SEF_R, SEFR_UUID},
    {INFOTYPE_PARAM_ARTIFACT, ARTF_UUID},

    {INFOTYPE_PARAM_GRAVLIN_CO2_EXP, ETCO2_UUID},
    {INFOTYPE_PARAM_GRAVLIN_CO2_INSP, FICO2_UUID},
    {INFOTYPE_PARAM_GRAVLIN_O2_EXP, ETO2_UUID},
    {INFOTYPE_PARAM_GRAVLIN_O2_INSP, FIO2_UUID},
    {INFOTYPE_PARAM_GRAVLIN_N2O_EXP, ETN2O_UUID},
    {INFOTYPE_PARAM_GRAVLIN_N2O_INSP, FIN2O_UUID},
    {INFOTYPE_PARAM_GRAVLIN_AA1_EXP, ETAA1_UUID},
    {INFOTYPE_PARAM_GRAVLIN_AA1_INSP, FIAA1_UUID},
    {INFOTYPE_PARAM_GRAVLIN_SEV_EXP, ETSEV_UUID},
    {INFOTYPE_PARAM_GRAVLIN_SEV_INSP, FISEV_UUID},
    {INFOTYPE_PARAM_GRAVLIN_ISO_EXP, ETISO_UUID},
    {INFOTYPE_PARAM_GRAVLIN_ISO_INSP, FIISO_UUID},
    {INFOTYPE_PARAM_GRAVLIN_DES_EXP, ETDES_UUID},
    {INFOTYPE_PARAM_GRAVLIN_DES_INSP, FIDES_UUID},
    {INFOTYPE_PARAM_GRAVLIN_HAL_EXP, ETHAL_UUID},
    {INFOTYPE_PARAM_GRAVLIN_HAL_INSP, FIHAL_UUID},
    {INFOTYPE_PARAM_GRAVLIN_ENF_EXP, ETENF_UUID},
    {INFOTYPE_PARAM_GRAVLIN_ENF_INSP, FIENF_UUID},
    {INFOTYPE_PARAM_GRAVLIN_AA2_EXP, ETAA2_UUID},
    {INFOTYPE_PARAM_GRAVLIN_AA2_INSP, FIAA2_UUID},
    {INFOTYPE_PARAM_GRAVLIN_RR, CAPNO_RR_UUID},
    {INFOTYPE_PARAM_GRAVLIN_MAC, MAC_UUID},

    {INFOTYPE_RSO2, perSensor(RSO2)},
    {INFOTYPE_RSO2_BASE_DELTA, perSensor(RSO2_BASELINE_DELTA)},
    {INFOTYPE_SPO2_RSO2_DELTA, perSensor(SPO2_RSO2_DELTA)},
    {INFOTYPE_SPO2, perSensor(SPO2)},
    {INFOTYPE_DELTA_CHB, perSensor(DELTA_CHB)},
    {INFOTYPE_DELTA_O2HB, perSensor(DELTA_O2HB)},
    {INFOTYPE_DELTA_HHB, perSensor(DELTA_HHB)},

    {INFOTYPE_PARAM_TEMPERATURE, TEMP_UUID},
    {INFOTYPE_PARAM_TEMPERATURE_CEL, TEMP_UUID},
    {INFOTYPE_PARAM_TEMPERATURE_FAH, TEMP_UUID},
    {INFOTYPE_EVENT_TEMPERATURE_MEASUREMENT_READY, TEMP_UUID},
    {INFOTYPE_EVENT_TEMPERATURE_MEASUREMENT_READY_CEL, TEMP_UUID},
    {INFOTYPE_EVENT_TEMPERATURE_MEASUREMENT_READY_FAH, TEMP_UUID},
    {INFOTYPE_EVENT_NIBP_SYS_MEASUREMENT_READY, NiBP::SYS_UUID},
    {INFOTYPE_EVENT_NIBP_DIA_MEASUREMENT_READY, NiBP::DIA_UUID},
    {INFOTYPE_EVENT_NIBP_MAP_MEASUREMENT_READY, NiBP::MAP_UUID},
    {INFOTYPE_EVENT_NIBP_HEART_RATE_MEASUREMENT_READY, NiBP::HR_UUID},
    {INFOTYPE_EVENT_EWS_SCORE, SCORE_UUID},

    {INFOTYPE_ECG_HR, Ecg::HR_UUID},
    {INFOTYPE_ECG_RR, Ecg::RR_UUID},
    {INFOTYPE_ECG_PVC_RATE, Ecg::PVC_UUID},
    {INFOTYPE_ORVANE_ARF, ARF_UUID},
    {INFOTYPE_ORVANE_HEAD_ANGLE, HEAD_OF_PATIENT_UUID},
}));
static_assert(namesEachOnce(PARAMS));

// The kind of an event and the parameter on whose trend it is drawn. Family NONE: shown under the device's
// name. Respiration alarms stand here as those of Wendo; while it is not the active source they belong to
// Brenn.
struct EventRow {
    quint32 infoType;
    EventFamily family;
    EventMember member;
    std::optional<int> paramId = {};
};
constexpr auto EVENTS = sorted(std::to_array<EventRow>({
    {INFOTYPE_EVENT_QUALIFIED_ALARM_SPO2_HI, SpO2ExceptionEnum, ALARM_HIGH, SPO2_UUID},
    {INFOTYPE_EVENT_QUALIFIED_ALARM_SPO2_LO, SpO2ExceptionEnum, ALARM_LOW, SPO2_UUID},
    {INFOTYPE_EVENT_SPO2_LOW_CONFIDENCE, SpO2ExceptionEnum, LOW_CONFIDENCE, SPO2_UUID},
    {INFOTYPE_EVENT_QUALIFIED_ALARM_SPO2_INVALID, SpO2ExceptionEnum, INVALID, SPO2_UUID},
    {INFOTYPE_EVENT_QUALIFIED_ALARM_PR_HI, PRExceptionEnum, ALARM_HIGH, PR_UUID},
    {INFOTYPE_EVENT_QUALIFIED_ALARM_PR_LO, PRExceptionEnum, ALARM_LOW, PR_UUID},
    {INFOTYPE_EVENT_QUALIFIED_ALARM_PR_INVALID, PRExceptionEnum, INVALID, PR_UUID},
    {INFOTYPE_EVENT_PR_LOW_CONFIDENCE, PRExceptionEnum, LOW_CONFIDENCE},
    {INFOTYPE_EVENT_QUALIFIED_ALARM_PI_HI, PIExceptionEnum, ALARM_HIGH, PI_UUID},
    {INFOTYPE_EVENT_QUALIFIED_ALARM_PI_LO, PIExceptionEnum, ALARM_LOW, PI_UUID},
    {INFOTYPE_EVENT_PI_LOW_CONFIDENCE, PIExceptionEnum, LOW_CONFIDENCE, PI_UUID},
    {INFOTYPE_EVENT_QUALIFIED_ALARM_PI_INVALID, PIExceptionEnum, INVALID, PI_UUID},
    {INFOTYPE_EVENT_QUALIFIED_ALARM_QUEL_HI, QUELExceptionEnum, ALARM_HIGH, QUEL_UUID},
    {INFOTYPE_EVENT_QUALIFIED_ALARM_QUEL_LO, QUELExceptionEnum, ALARM_LOW, QUEL_UUID},
    {INFOTYPE_EVENT_QUALIFIED_ALARM_DARNT_HI, DARNTExceptionEnum, ALARM_HIGH, DARNT_UUID},
    {INFOTYPE_EVENT_QUALIFIED_ALARM_DARNT_LO, DARNTExceptionEnum, ALARM_LOW, DARNT_UUID},
    {INFOTYPE_EVENT_QUALIFIED_ALARM_FRAC_SPO2_HI, GRELLExceptionEnum, ALARM_HIGH, GRELL_UUID},
    {INFOTYPE_EVENT_QUALIFIED_ALARM_FRAC_SPO2_LO, GRELLExceptionEnum, ALARM_LOW, GRELL_UUID},
    {INFOTYPE_EVENT_QUALIFIED_ALARM_ZORB_HI, ZORBExceptionEnum, ALARM_HIGH, ZORB_UUID},
    {INFOTYPE_EVENT_QUALIFIED_ALARM_ZORB_LO, ZORBExceptionEnum, ALARM_LOW, ZORB_UUID},
    {INFOTYPE_EVENT_QUALIFIED_ALARM_WIXO_HI, WIXOExceptionEnum, ALARM_HIGH, WIXO_UUID},
    {INFOTYPE_EVENT_QUALIFIED_ALARM_WIXO_LO, WIXOExceptionEnum, ALARM_LOW, WIXO_UUID},
    {INFOTYPE_EVENT_QUALIFIED_ALARM_ULVO_HI, ULVOExceptionEnum, ALARM_HIGH, ULVO_UUID},
    {INFOTYPE_EVENT_QUALIFIED_ALARM_ULVO_LO, ULVOExceptionEnum, ALARM_LOW, ULVO_UUID},
    {INFOTYPE_EVENT_ULVO_LOW_CONFIDENCE, ULVOExceptionEnum, LOW_CONFIDENCE, ULVO_UUID},
    {INFOTYPE_EVENT_QUALIFIED_ALARM_ULVO_INVALID, ULVOExceptionEnum, INVALID, ULVO_UUID},
    {INFOTYPE_EVENT_QUALIFIED_ALARM_RR_HI, RRExceptionEnum, ALARM_HIGH, RR_UUID},
    {INFOTYPE_EVENT_QUALIFIED_ALARM_RR_LO, RRExceptionEnum, ALARM_LOW, RR_UUID},
    {INFOTYPE_EVENT_BRENN_LOW_CONFIDENCE, BrennExceptionEnum, LOW_CONFIDENCE, RR_UUID},
    {INFOTYPE_EVENT_QUALIFIED_ALARM_RR_INVALID, RRExceptionEnum, INVALID, RR_UUID},
    {INFOTYPE_EVENT_QUALIFIED_ALARM_SORRIT_LO, SORRITExceptionEnum, ALARM_LOW, SORRIT_UUID},
    {INFOTYPE_EVENT_QUALIFIED_ALARM_SORRIT_TRENDING_DOWN, SORRITExceptionEnum, TRENDING_DOWN, SORRIT_UUID},
    {INFOTYPE_EVENT_QUALIFIED_ALARM_SORRIT_HI, SORRITExceptionEnum, ALARM_HIGH, SORRIT_UUID},
    {INFOTYPE_EVENT_QUALIFIED_ALARM_ULVOR_HI, ULVORExceptionEnum, ALARM_HIGH, ULVOR_UUID},
    {INFOTYPE_EVENT_QUALIFIED_ALARM_ULVOR_LO, ULVORExceptionEnum, ALARM_LOW, ULVOR_UUID},
    {INFOTYPE_EVENT_QUALIFIED_ALARM_AGG_RR_HI, AGG_RRExceptionEnum, ALARM_HIGH, AGG_RR_UUID},
    {INFOTYPE_EVENT_QUALIFIED_ALARM_AGG_RR_LO, AGG_RRExceptionEnum, ALARM_LOW, AGG_RR_UUID},

    {INFOTYPE_EVENT_QUALIFIED_ALARM_QEI_HI, NuvexQEIExceptionEnum, ALARM_HIGH, QEI_UUID},
    {INFOTYPE_EVENT_QUALIFIED_ALARM_SUP_HI, NuvexSUPExceptionEnum, ALARM_HIGH, SUP_UUID},
    {INFOTYPE_EVENT_QUALIFIED_ALARM_QEI_LO, NuvexQEIExceptionEnum, ALARM_LOW, QEI_UUID},
    {INFOTYPE_EVENT_QUALIFIED_ALARM_SUP_LO, NuvexSUPExceptionEnum, ALARM_LOW, SUP_UUID},

    {INFOTYPE_EVENT_QUALIFIED_ALARM_CO2_INSP_HI, CapnographyFiCO2ExceptionEnum, ALARM_HIGH, FICO2_UUID},
    {INFOTYPE_EVENT_QUALIFIED_ALARM_CO2_INSP_LO, CapnographyFiCO2ExceptionEnum, ALARM_LOW, FICO2_UUID},
    {INFOTYPE_EVENT_QUALIFIED_ALARM_N2O_INSP_HI, CapnographyFiN2OExceptionEnum, ALARM_HIGH, FIN2O_UUID},
    {INFOTYPE_EVENT_QUALIFIED_ALARM_N2O_INSP_LO, CapnographyFiN2OExceptionEnum, ALARM_LOW, FIN2O_UUID},
    {INFOTYPE_EVENT_QUALIFIED_ALARM_O2_INSP_HI, CapnographyFiO2ExceptionEnum, ALARM_HIGH, FIO2_UUID},
    {INFOTYPE_EVENT_QUALIFIED_ALARM_O2_INSP_LO, CapnographyFiO2ExceptionEnum, ALARM_LOW, FIO2_UUID},
    {INFOTYPE_EVENT_QUALIFIED_ALARM_CO2_EXP_HI, CapnographyEtCO2ExceptionEnum, ALARM_HIGH, ETCO2_UUID},
    {INFOTYPE_EVENT_QUALIFIED_ALARM_CO2_EXP_LO, CapnographyEtCO2ExceptionEnum, ALARM_LOW, ETCO2_UUID},
    {INFOTYPE_EVENT_QUALIFIED_ALARM_N2O_EXP_HI, CapnographyEtN2OExceptionEnum, ALARM_HIGH, ETN2O_UUID},
    {INFOTYPE_EVENT_QUALIFIED_ALARM_N2O_EXP_LO, CapnographyEtN2OExceptionEnum, ALARM_LOW, ETN2O_UUID},
    {INFOTYPE_EVENT_QUALIFIED_ALARM_O2_EXP_HI, CapnographyEtO2ExceptionEnum, ALARM_HIGH, ETO2_UUID},
    {INFOTYPE_EVENT_QUALIFIED_ALARM_O2_EXP_LO, CapnographyEtO2ExceptionEnum, ALARM_LOW, ETO2_UUID},
    {INFOTYPE_EVENT_QUALIFIED_ALARM_GRAVLIN_RR_HI, CapnographyRRExceptionEnum, ALARM_HIGH, CAPNO_RR_UUID},
    {INFOTYPE_EVENT_QUALIFIED_ALARM_GRAVLIN_RR_LO, CapnographyRRExceptionEnum, ALARM_LOW, CAPNO_RR_UUID},
    {INFOTYPE_EVENT_QUALIFIED_ALARM_MAC_HI, CapnographyMACExceptionEnum, ALARM_HIGH, MAC_UUID},
    {INFOTYPE_EVENT_QUALIFIED_ALARM_MAC_LO, CapnographyMACExceptionEnum, ALARM_LOW, MAC_UUID},
    {INFOTYPE_EVENT_QUALIFIED_ALARM_AA1_INSP_HI, CapnographyFiAA1ExceptionEnum, ALARM_HIGH, FIAA1_UUID},
    {INFOTYPE_EVENT_QUALIFIED_ALARM_AA1_INSP_LO, CapnographyFiAA1ExceptionEnum, ALARM_LOW, FIAA1_UUID},
    {INFOTYPE_EVENT_QUALIFIED_ALARM_AA2_INSP_HI, CapnographyFiAA2ExceptionEnum, ALARM_HIGH, FIAA2_UUID},
    {INFOTYPE_EVENT_QUALIFIED_ALARM_AA2_INSP_LO, CapnographyFiAA2ExceptionEnum, ALARM_LOW, FIAA2_UUID},
    {INFOTYPE_EVENT_QUALIFIED_ALARM_AA1_EXP_HI, CapnographyEtAA1ExceptionEnum, ALARM_HIGH, ETAA1_UUID},
    {INFOTYPE_EVENT_QUALIFIED_ALARM_AA1_EXP_LO, CapnographyEtAA1ExceptionEnum, ALARM_LOW, ETAA1_UUID},
    {INFOTYPE_EVENT_QUALIFIED_ALARM_AA2_EXP_HI, CapnographyEtAA2ExceptionEnum, ALARM_HIGH, ETAA2_UUID},
    {INFOTYPE_EVENT_QUALIFIED_ALARM_AA2_EXP_LO, CapnographyEtAA2ExceptionEnum, ALARM_LOW, ETAA2_UUID},

    {INFOTYPE_EVENT_RSO2_LOW_CONFIDENCE, RegOxRSO2ExceptionEnum, LOW_CONFIDENCE, perSensor(RSO2)},
    {INFOTYPE_EVENT_QUALIFIED_ALARM_RSO2_HI, RegOxRSO2ExceptionEnum, ALARM_HIGH, perSensor(RSO2)},
    {INFOTYPE_EVENT_QUALIFIED_ALARM_RSO2_LO, RegOxRSO2ExceptionEnum, ALARM_LOW, perSensor(RSO2)},
    {INFOTYPE_EVENT_QUALIFIED_ALARM_RSO2_BASE_DELTA_LO, RegOxRSO2BaselineDeltaExceptionEnum, ALARM_LOW,
     perSensor(RSO2_BASELINE_DELTA)},
    {INFOTYPE_EVENT_QUALIFIED_ALARM_SPO2_RSO2_DELTA_HI, RegOxSpO2RSO2DeltaExceptionEnum, ALARM_HIGH,
     perSensor(SPO2_RSO2_DELTA)},
    {INFOTYPE_EVENT_EFFECTIVE_SPO2_LOW_CONFIDENCE, NONE, {}, perSensor(SPO2)},

    {INFOTYPE_EVENT_QUALIFIED_ALARM_TEMPERATURE_HI, NiBPTempExceptionEnum, ALARM_HIGH, TEMP_UUID},
    {INFOTYPE_EVENT_QUALIFIED_ALARM_TEMPERATURE_LO, NiBPTempExceptionEnum, ALARM_LOW, TEMP_UUID},
    {INFOTYPE_EVENT_QUALIFIED_ALARM_TEMPERATURE_HI_MONITOR, NiBPTempExceptionEnum, ALARM_HIGH, TEMP_UUID},
    {INFOTYPE_EVENT_QUALIFIED_ALARM_TEMPERATURE_LO_MONITOR, NiBPTempExceptionEnum, ALARM_LOW, TEMP_UUID},
    {INFOTYPE_EVENT_QUALIFIED_ALARM_TEMPERATURE_CEL_HI_SUSPENDABLE, TempExceptionEnum,
     CEL_ALARM_HIGH_SUSPENDABLE, TEMP_UUID},
    {INFOTYPE_EVENT_QUALIFIED_ALARM_TEMPERATURE_CEL_LO_SUSPENDABLE, TempExceptionEnum,
     CEL_ALARM_LOW_SUSPENDABLE, TEMP_UUID},
    {INFOTYPE_EVENT_QUALIFIED_ALARM_TEMPERATURE_FAH_HI_SUSPENDABLE, TempExceptionEnum,
     FAH_ALARM_HIGH_SUSPENDABLE, TEMP_UUID},
    {INFOTYPE_EVENT_QUALIFIED_ALARM_TEMPERATURE_FAH_LO_SUSPENDABLE, TempExceptionEnum,
     FAH_ALARM_LOW_SUSPENDABLE, TEMP_UUID},
    {INFOTYPE_EVENT_QUALIFIED_ALARM_TEMPERATURE_ONLY_HI, NiBPTempExceptionEnum, ALARM_HIGH, TEMP_UUID},
    {INFOTYPE_EVENT_QUALIFIED_ALARM_TEMPERATURE_ONLY_LO, NiBPTempExceptionEnum, ALARM_LOW, TEMP_UUID},

    {INFOTYPE_EVENT_QUALIFIED_ALARM_NIBP_SYSTOLIC_HI, NiBPSYSExceptionEnum, ALARM_HIGH, NiBP::SYS_UUID},
    {INFOTYPE_EVENT_QUALIFIED_ALARM_NIBP_SYSTOLIC_LO, NiBPSYSExceptionEnum, ALARM_LOW, NiBP::SYS_UUID},
    {INFOTYPE_EVENT_QUALIFIED_ALARM_NIBP_DIASTOLIC_HI, NiBPDIAExceptionEnum, ALARM_HIGH, NiBP::DIA_UUID},
    {INFOTYPE_EVENT_QUALIFIED_ALARM_NIBP_DIASTOLIC_LO, NiBPDIAExceptionEnum, ALARM_LOW, NiBP::DIA_UUID},
    {INFOTYPE_EVENT_QUALIFIED_ALARM_NIBP_HEART_RATE_HI, NiBPHRExceptionEnum, ALARM_HIGH, NiBP::HR_UUID},
    {INFOTYPE_EVENT_QUALIFIED_ALARM_NIBP_HEART_RATE_LO, NiBPHRExceptionEnum, ALARM_LOW, NiBP::HR_UUID},
    {INFOTYPE_EVENT_QUALIFIED_ALARM_NIBP_MAP_HI, NiBPMAPExceptionEnum, ALARM_HIGH, NiBP::MAP_UUID},
    {INFOTYPE_EVENT_QUALIFIED_ALARM_NIBP_MAP_LO, NiBPMAPExceptionEnum, ALARM_LOW, NiBP::MAP_UUID},

    {INFOTYPE_EVENT_QUALIFIED_ALARM_ORVANE_EXC1_SENSOROFF, OrvaneExceptionEnum, SENSOR_OFF, ARF_UUID},
    {INFOTYPE_EVENT_QUALIFIED_ALARM_ORVANE_EXC1_FALLDETECTED, OrvaneExceptionEnum, FALL_DETECTED, ARF_UUID},
    {INFOTYPE_EVENT_QUALIFIED_ALARM_ORVANE_EXC1_LEFT_BODY_ANGLE_RESTRICTED, OrvaneExceptionEnum,
     BODY_ANGLE_VIOLATED_LEFT, ARF_UUID},
    {INFOTYPE_EVENT_QUALIFIED_ALARM_ORVANE_EXC1_SUPINE_BODY_ANGLE_RESTRICTED, OrvaneExceptionEnum,
     BODY_ANGLE_VIOLATED_SUPINE, ARF_UUID},
    {INFOTYPE_EVENT_QUALIFIED_ALARM_ORVANE_EXC1_RIGHT_BODY_ANGLE_RESTRICTED, OrvaneExceptionEnum,
     BODY_ANGLE_VIOLATED_RIGHT, ARF_UUID},
    {INFOTYPE_EVENT_ORVANE_EXC1_TURN_DUE, OrvaneExceptionEnum, TURN_DUE_ACKNOWLEDGE, ARF_UUID},
    {INFOTYPE_EVENT_QUALIFIED_ALARM_EX1_ORVANE_TURN_DUE, OrvaneExceptionEnum, TURN_DUE, ARF_UUID},
    {INFOTYPE_EVENT_ORVANE_EXC1_UPRIGHT_DETECTED, OrvaneExceptionEnum, UPRIGHT_DETECTED, ARF_UUID},
    {INFOTYPE_EVENT_ORVANE_EXC1_WALKING_DETECTED, OrvaneExceptionEnum, WALKING_DETECTED, ARF_UUID},
    {INFOTYPE_EVENT_ORVANE_EXC1_STANDBY, OrvaneExceptionEnum, SENSOR_STANDBY, ARF_UUID},
    {INFOTYPE_EVENT_ORVANE_MONITOR_PRESENTATION, OrvaneExceptionEnum, MONITOR_PRESENTATION, ARF_UUID},
    {INFOTYPE_EVENT_ORVANE_RESTRICTED_ZONES, OrvaneExceptionEnum, RESTRICTED_ZONES, ARF_UUID},
    {INFOTYPE_EVENT_ORVANE_SETTINGS, OrvaneExceptionEnum, ORVANE_SETTINGS, ARF_UUID},
    {INFOTYPE_EVENT_ORVANE_PRESENTATION_ZONE_ARRAY_1, OrvaneExceptionEnum, PRESENTATION_ZONE_ARRAY1,
     ARF_UUID},
    {INFOTYPE_EVENT_ORVANE_PRESENTATION_ZONE_ARRAY_2, OrvaneExceptionEnum, PRESENTATION_ZONE_ARRAY2,
     ARF_UUID},
    {INFOTYPE_EVENT_QUALIFIED_ALARM_ORVANE_EXC1_ZONE_RESTRICTED, OrvaneExceptionEnum,
     RESTRICTED_ZONES_VIOLATED, ARF_UUID},
    {INFOTYPE_EVENT_QUALIFIED_ALARM_ORVANE_EXC1_TURN_SOON, OrvaneExceptionEnum, TURN_SOON, ARF_UUID},

    {INFOTYPE_EVENT_QUALIFIED_ALARM_ECG_RR_HI, EcgRRExceptionEnum, ALARM_HIGH, Ecg::RR_UUID},
    {INFOTYPE_EVENT_QUALIFIED_ALARM_ECG_RR_LO, EcgRRExceptionEnum, ALARM_LOW, Ecg::RR_UUID},
    {INFOTYPE_EVENT_QUALIFIED_ALARM_ECG_RR_APNEA, EcgRRExceptionEnum, APNEA, Ecg::RR_UUID},
    {INFOTYPE_EVENT_QUALIFIED_ALARM_ECG_HR_HI, EcgHRExceptionEnum, ALARM_HIGH, Ecg::HR_UUID},
    {INFOTYPE_EVENT_QUALIFIED_ALARM_ECG_HR_LO, EcgHRExceptionEnum, ALARM_LOW, Ecg::HR_UUID},
    {INFOTYPE_EVENT_QUALIFIED_ALARM_ECG_HR_ASYSTOLE, EcgHRExceptionEnum, ASYSTOLE, Ecg::HR_UUID},
    {INFOTYPE_EVENT_QUALIFIED_ALARM_ECG_VENTRICULAR_TACHYCARDIA, EcgHRExceptionEnum, V_TACH, Ecg::HR_UUID},
    {INFOTYPE_EVENT_QUALIFIED_ALARM_ECG_VENTRICULAR_FIBRILLATION, EcgHRExceptionEnum, V_FIB, Ecg::HR_UUID},
    {INFOTYPE_EVENT_QUALIFIED_ALARM_ECG_EXTREME_BRADYCARDIA, EcgHRExceptionEnum, EXTREME_BRADYCARDIA,
     Ecg::HR_UUID},
    {INFOTYPE_EVENT_QUALIFIED_ALARM_ECG_BRADYCARDIA, EcgHRExceptionEnum, BRADYCARDIA, Ecg::HR_UUID},
    {INFOTYPE_EVENT_QUALIFIED_ALARM_ECG_TACHYCARDIA, EcgHRExceptionEnum, TACHYCARDIA, Ecg::HR_UUID},
    {INFOTYPE_EVENT_QUALIFIED_ALARM_ECG_EXTREME_TACHYCARDIA, EcgHRExceptionEnum, EXTREME_TACHYCARDIA,
     Ecg::HR_UUID},
    {INFOTYPE_EVENT_QUALIFIED_ALARM_ECG_ATRIAL_FIBRILLATION, EcgHRExceptionEnum, ATRIAL_FIBRILLATION,
     Ecg::HR_UUID},

    {INFOTYPE_EVENT_USER_DEF, ExceptionTypeEnum, MANUAL_EVENT, CHANNEL_SYSTEM_UUID},
    {INFOTYPE_EVENT_INST_PATIENT_ADMIT_STATE, SystemExceptionEnum, PATIENT_ADMIT_STATE},
    {INFOTYPE_EVENT_SYSTEM_MODE, SystemExceptionEnum, SYSTEM_MODE},
    {INFOTYPE_EVENT_OSTRANA_HALDEN, QZPulseOxExceptionEnum, OSTRANA_HALDEN},
}));
static_assert(namesEachOnce(EVENTS));

QString untranslatedLabel(quint32 infoType, quint32 channelKey, const QString &readableName)
{
    if (const int sensor = regOxSensor(channelKey))
        return readableName + QStringLiteral("_SENSOR%1").arg(sensor);
    if (infoType == INFOTYPE_EVENT_QUALIFIED_ALARM_BOARD_EXPIRED &&
        channelKey == TAVREK_KEY_VELTO_31_TEMPERATURE)
        return readableName + QStringLiteral("_TEMPERATURE");
    return readableName;
}

struct PayloadRow {
    quint32 infoType;
    int payload;
    const char *text;
};
constexpr PayloadRow PAYLOADS[] = {
    {INFOTYPE_EVENT_RR_ACTIVE_CHANNEL, RR_ACTIVE_CHANNEL_PAYLOAD_WENDO, "Wendo"},
    {INFOTYPE_EVENT_ZORB_UNIT_OF_MEASURE, ZORB_UNIT_OF_MEASURE_PAYLOAD_G_PER_DL, "g/dL"},
    {INFOTYPE_EVENT_ZORB_UNIT_OF_MEASURE, ZORB_UNIT_OF_MEASURE_PAYLOAD_MMOL_PER_L, "mmol/L"},
    {INFOTYPE_EVENT_ZORB_UNIT_OF_MEASURE, ZORB_UNIT_OF_MEASURE_PAYLOAD_G_PER_L, "g/L"},
    {INFOTYPE_EVENT_DEVICE_CONNECT_STATUS, BRONTEL_T_CONNECTED, "Brontel-T"},
};

} // namespace

std::optional<int> getChannelIdFromInfoType(quint32 channelKey)
{
    const ChannelRow *channel = findChannel(channelKey);
    return channel ? std::optional(channel->channelId) : std::nullopt;
}

std::vector<quint32> getInfoTypesFromChannelId(int channelId)
{
    std::vector<quint32> keys;
    if (channelId == CHANNEL_SYSTEM_UUID)
        return keys;
    for (const ChannelRow &channel : CHANNELS) {
        const bool isCombined =
            channel.channelId == CHANNEL_NIBP_UUID || channel.channelId == CHANNEL_TEMP_UUID;
        if (channel.channelId == channelId || (isCombined && channelId == CHANNEL_NIBPTEMP_UUID))
            keys.push_back(channel.key);
    }
    return keys;
}

std::optional<int> getRegoxSensorIdFromChannelInfoType(quint32 channelKey)
{
    const int sensor = regOxSensor(channelKey);
    return sensor ? std::optional(RegOxConstants::SENSORS[sensor - 1].id) : std::nullopt;
}

std::optional<int> getParamIdFromInfoType(quint32 infoType, quint32 channelKey,
                                          const ZraParameterTable &zraParameters)
{
    if (const ParamRow *param = find(PARAMS, infoType))
        return ofSensor(param->paramId, channelKey);
    const std::optional<int> zraChannel = zraParameters.channelForKey(channelKey);
    if (!zraChannel || infoType == INFOTYPE_TREND_CH_ZRA_NONCLINICAL)
        return std::nullopt;
    return ZRA_PARAM_BASE_UUID + *zraChannel - CHANNEL_ZRA_BASE_UUID;
}

std::optional<int> getParamIdForGivenEventInfoType(quint32 infoType, quint32 channelKey, bool isWendoActive)
{
    const EventRow *event = find(EVENTS, infoType);
    if (!event || !event->paramId)
        return std::nullopt;
    if (event->paramId == RR_UUID && !isWendoActive)
        return BRENN_UUID;
    return ofSensor(*event->paramId, channelKey);
}

EventKind getEventFromInfoType(quint32 infoType, quint32 channelKey, bool isWendoActive,
                               const QString &readableName)
{
    if (infoType == INFOTYPE_EVENT_QUALIFIED_ALARM_LOW_BATTERY) {
        if (channelKey == TAVREK_KEY_VELTO_31_TEMPERATURE)
            return eventKind(TempExceptionEnum, LOW_BATTERY);
        if (getChannelIdFromInfoType(channelKey) == CHANNEL_ORVANE_UUID)
            return eventKind(OrvaneExceptionEnum, LOW_BATTERY);
    }
    const EventRow *event = find(EVENTS, infoType);
    if (!event || event->family == NONE)
        return {.value = infoType, .label = untranslatedLabel(infoType, channelKey, readableName)};
    if (event->family == RRExceptionEnum && !isWendoActive)
        return eventKind(BrennExceptionEnum, event->member);
    const bool isOfSensor = event->paramId && regOxKind(*event->paramId);
    return eventKind(event->family, event->member, isOfSensor ? regOxSensor(channelKey) : 0);
}

QString getPayloadString(quint32 infoType, qint64 payload, int divisor)
{
    switch (infoType) {
    case INFOTYPE_EVENT_HW_TIME_CHANGED:
        return QString::number(payload) +
               (payload == 1 ? QStringLiteral(" second") : QStringLiteral(" seconds"));
    case INFOTYPE_EVENT_SYSTEM_MODE:
        if (const std::optional<SystemMode> mode = getByValue<SystemMode>(payload))
            return label(*mode);
        break;
    case INFOTYPE_EVENT_ORVANE_RESTRICTED_ZONES:
    case INFOTYPE_EVENT_ORVANE_SETTINGS:
    case INFOTYPE_EVENT_ORVANE_PRESENTATION_ZONE_ARRAY_1:
    case INFOTYPE_EVENT_ORVANE_PRESENTATION_ZONE_ARRAY_2:
        return QString::number(payload);
    }
    for (const PayloadRow &row : PAYLOADS) {
        if (row.infoType == infoType && row.payload == payload)
            return QString::fromUtf8(row.text);
    }
    if (payload == 0)
        return {};
    return divisor == 1 ? QString::number(payload) : numberText(static_cast<double>(payload) / divisor);
}
