// What the flag words of QZ devices say: each bit that is set stands for an event that is going on.
#pragma once

#include "trend/catalogue/InfoTypes.h"
#include "trend/catalogue/Parameters.h"

struct QZFlag {
    const char *name; // people read it where the catalogue has no name for the event
    quint32 bit;
    quint32 infoType;
    std::optional<int> parameter = {}; // that it speaks of
};

// Events that the other instruments do not report have info types made of their family and bit.
namespace QZFlags {
using namespace TrendDBConstants;
using namespace TandelConstants;

inline constexpr QZFlag HOST_STATUSES[] = {
    {"AudiblyAlarming", 0x1, 0x40000001},
    {"VisuallyAlarming", 0x2, 0x40000002},
    {"LowBattery", 0x4, INFOTYPE_EVENT_QUALIFIED_ALARM_LOW_BATTERY},
    {"SpO2HighViolationAlarm", 0x8, INFOTYPE_EVENT_QUALIFIED_ALARM_SPO2_HI, SPO2_ID},
    {"SpO2LowViolationAlarm", 0x10, INFOTYPE_EVENT_QUALIFIED_ALARM_SPO2_LO, SPO2_ID},
    {"SpO2HighViolationDelayedAlarm", 0x20, INFOTYPE_EVENT_QUALIFIED_ALARM_SPO2_HI, SPO2_ID},
    {"SpO2LowViolationDelayedAlarm", 0x40, INFOTYPE_EVENT_QUALIFIED_ALARM_SPO2_LO, SPO2_ID},
    {"SpO2InvalidAlarm", 0x80, 0x80, SPO2_ID},
    {"PRHighViolationAlarm", 0x100, INFOTYPE_EVENT_QUALIFIED_ALARM_PR_HI, PR_ID},
    {"PRLowViolationAlarm", 0x200, INFOTYPE_EVENT_QUALIFIED_ALARM_PR_LO, PR_ID},
    {"PRInvalidAlarm", 0x400, 0x400, PR_ID},
    {"PIHighViolationAlarm", 0x800, INFOTYPE_EVENT_QUALIFIED_ALARM_PI_HI, PI_ID},
    {"PILowViolationAlarm", 0x1000, INFOTYPE_EVENT_QUALIFIED_ALARM_PI_LO, PI_ID},
    {"UlvoHighViolationAlarm", 0x2000, INFOTYPE_EVENT_QUALIFIED_ALARM_ULVO_HI, ULVO_ID},
    {"UlvoLowViolationAlarm", 0x4000, INFOTYPE_EVENT_QUALIFIED_ALARM_ULVO_LO, ULVO_ID},
    {"BrennHighViolationAlarm", 0x8000, INFOTYPE_EVENT_QUALIFIED_ALARM_RR_HI, BRENN_ID},
    {"BrennLowViolationAlarm", 0x10000, INFOTYPE_EVENT_QUALIFIED_ALARM_RR_LO, BRENN_ID},
    {"ContinuousOn", 0x20000, 0x40020000},
};

inline constexpr QZFlag PARAM_EXCEPTIONS[] = {
    {"OstranaHalden", 0x1, INFOTYPE_EVENT_OSTRANA_HALDEN},
    {"LowSpO2VQS", 0x2, INFOTYPE_EVENT_SPO2_LOW_CONFIDENCE, SPO2_ID},
    {"InvalidSpO2", 0x4, INFOTYPE_EVENT_QUALIFIED_ALARM_SPO2_INVALID, SPO2_ID},
    {"LowPRConfidence", 0x8, INFOTYPE_EVENT_PR_LOW_CONFIDENCE, PR_ID},
    {"InvalidPR", 0x10, INFOTYPE_EVENT_QUALIFIED_ALARM_PR_INVALID, PR_ID},
    {"LowPIConfidence", 0x20, INFOTYPE_EVENT_PI_LOW_CONFIDENCE, PI_ID},
    {"InvalidPI", 0x40, INFOTYPE_EVENT_QUALIFIED_ALARM_PI_INVALID, PI_ID},
    {"LowQuelConfidence", 0x80, 0x10000080, QUEL_ID},
    {"InvalidQuel", 0x100, 0x10000100, QUEL_ID},
    {"LowDarntConfidence", 0x200, 0x10000200, DARNT_ID},
    {"InvalidDarnt", 0x400, 0x10000400, DARNT_ID},
    {"VenousZorb", 0x800, 20, ZORB_ID}, // the event "Reduced Venous Return" that people place
    {"LowZorbConfidence", 0x1000, 0x10001000, ZORB_ID},
    {"InvalidZorb", 0x2000, 0x2000, ZORB_ID},
    {"LowWixoConfidence", 0x4000, 0x10004000, WIXO_ID},
    {"LowUlvoConfidence", 0x8000, INFOTYPE_EVENT_ULVO_LOW_CONFIDENCE, ULVO_ID},
    {"InvalidUlvo", 0x10000, INFOTYPE_EVENT_QUALIFIED_ALARM_ULVO_INVALID, ULVO_ID},
    {"LowWendoConfidence", 0x20000, 0x10020000},
    {"LowWendoSignalStrength", 0x40000, 0x10040000},
    {"InvalidWendo", 0x80000, 0x10080000},
    {"RespiratoryPause", 0x100000, INFOTYPE_EVENT_QUALIFIED_ALARM_ACS_RESPITORY_PAUSE},
    {"NoNewWendoCalculation", 0x200000, 0x10200000},
    {"InVivoSat", 0x400000, 0x10400000},
    {"InVivoQuel", 0x800000, 0x10800000},
    {"InVivoDarnt", 0x1000000, 0x11000000},
    {"LowBrennConfidence", 0x4000000, INFOTYPE_EVENT_BRENN_LOW_CONFIDENCE, BRENN_ID},
    {"InvalidBrenn", 0x8000000, INFOTYPE_EVENT_QUALIFIED_ALARM_RR_INVALID, BRENN_ID},
};

inline constexpr QZFlag PULSE_OX_EXCEPTIONS[] = {
    {"PulseOx: NoCableConnected", 0x1, INFOTYPE_EVENT_QUALIFIED_ALARM_CABLE_NOT_CONNECTED},
    {"PulseOx: CableLifeExpired", 0x2, INFOTYPE_EVENT_QUALIFIED_ALARM_CABLE_LIFE_EXPIRED},
    {"PulseOx: IncompatibleCable", 0x4, INFOTYPE_EVENT_QUALIFIED_ALARM_CABLE_INCOMPATIBLE},
    {"PulseOx: UnrecognizedCable", 0x8, INFOTYPE_EVENT_QUALIFIED_ALARM_ACS_CABLE_UNRECOGNIZED},
    {"PulseOx: DefectiveCable", 0x10, INFOTYPE_EVENT_QUALIFIED_ALARM_CABLE_DEFECTIVE},
    {"PulseOx: Reserved", 0x40, 0x20000040},
    {"PulseOx: NoSensorConnected", 0x80, INFOTYPE_EVENT_QUALIFIED_ALARM_SENSOR_NOT_CONNECTED},
    {"PulseOx: SensorLifeExpired", 0x100, INFOTYPE_EVENT_QUALIFIED_ALARM_SENSOR_LIFE_EXPIRED},
    {"PulseOx: IncompatibleSensor", 0x200, INFOTYPE_EVENT_QUALIFIED_ALARM_SENSOR_INCOMPATIBLE},
    {"PulseOx: UnrecognizedSensor", 0x400, INFOTYPE_EVENT_QUALIFIED_ALARM_ACS_SENSOR_UNRECOGNIZED},
    {"PulseOx: DefectiveSensor", 0x800, INFOTYPE_EVENT_QUALIFIED_ALARM_SENSOR_DEFECTIVE},
    {"PulseOx: NoTape", 0x8000, INFOTYPE_EVENT_QUALIFIED_ALARM_TAPE_NOT_CONNECTED},
    {"PulseOx: TapeLifeExpired", 0x10000, INFOTYPE_EVENT_QUALIFIED_ALARM_TAPE_LIFE_EXPIRED},
    {"PulseOx: IncompatibleTape", 0x20000, INFOTYPE_EVENT_QUALIFIED_ALARM_TAPE_INCOMPATIBLE},
    {"PulseOx: UnrecognizedTape", 0x40000, INFOTYPE_EVENT_QUALIFIED_ALARM_OPT_TAPE_UNRECOGNIZED},
    {"PulseOx: DefectiveTape", 0x80000, INFOTYPE_EVENT_QUALIFIED_ALARM_TAPE_DEFECTIVE},
    {"PulseOx: SensorInitializing", 0x100000, INFOTYPE_EVENT_SENSOR_INITIALIZING},
    {"PulseOx: SensorOffPatient", 0x200000, INFOTYPE_EVENT_QUALIFIED_ALARM_SENSOR_OFF_PATIENT},
    {"PulseOx: PulseSearch", 0x400000, INFOTYPE_EVENT_PULSE_SEARCH},
    {"PulseOx: InterferenceDetected", 0x800000, INFOTYPE_EVENT_QUALIFIED_ALARM_EEG_SYS_INTERFERENCE_DETECTED},
    {"PulseOx: LowPerfusionIndex", 0x1000000, 0x21000000},
    {"PulseOx: DemoMode", 0x2000000, INFOTYPE_EVENT_QUALIFIED_ALARM_EEG_SYS_DEMO_MODE},
    {"PulseOx: CheckSensorConnection", 0x10000000,
     INFOTYPE_EVENT_QUALIFIED_ALARM_OPT_CHECK_SENSOR_CONNECTION},
    {"PulseOx: SpO2OnlyMode", 0x20000000, 0x40000000},
};

// Of the thermometer.
inline constexpr quint32 INVALID_TEMPERATURE = 0x10000;
inline constexpr QZFlag HOST_EVENTS[] = {
    {"Invalid", INVALID_TEMPERATURE, 0x30010000},
    {"TO1Unstable", 0x20000, 0x30020000},
    {"TAUnstable", 0x40000, 0x30040000},
    {"TAOutOfRange", 0x100000, 0x30100000},
    {"TSurfaceOutOfRange", 0x200000, 0x30200000},
    {"TBodyInputOutOfRange", 0x400000, 0x30400000},
    {"TBodyOutputOutOfRange", 0x800000, 0x30800000},
    {"HighViolation", 0x2000, INFOTYPE_EVENT_QUALIFIED_ALARM_TEMPERATURE_ONLY_HI},
    {"LowViolation", 0x4000, INFOTYPE_EVENT_QUALIFIED_ALARM_TEMPERATURE_ONLY_LO},
};

} // namespace QZFlags
