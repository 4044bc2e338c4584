/*
 * Builds the value object for an event kind from constant tables: one row per family, a few
 * standard kinds shared by the families with a parameter label, and rows for single kinds of one
 * family. exceptionKind joins these tables on each call, looks at the specific rows before the
 * standard ones and puts the parameter label into the text. list runs a fixed menu of members
 * through exceptionKind, and getByValue searches that result, so both come back empty for families
 * without a menu. familyName and familyFromName translate between a family and the text in its
 * row. Nothing is cached or changed at run time, so the calls need no particular order.
 */
#include "trend/catalogue/ExceptionKinds.h"

#include <algorithm>
#include <iterator>
#include <span>

using namespace ExceptionConstants;
using enum ExceptionFamily;
using enum ExceptionMember;

namespace {

// Row order carries no meaning, since lookups compare the family or the name. Every enumerator of
// the family enum needs a row, because familyRow dereferences whatever its search finds.
struct FamilyRow {
    ExceptionFamily family;
    // Stored report configurations hold this text, so a changed name no longer matches what was
    // saved before. It has to stay unique for the way back to the family, and within Latin-1, as
    // which it is read.
    const char *name;
    // UTF-8 text, and not unique: three rows use "RR". "RR Alarm Low" of RRExceptionEnum and of
    // EcgRRExceptionEnum therefore agree in number and label, and only the family field tells them
    // apart.
    const char *parameter = nullptr; // has the standard kinds, with this label in theirs
    // Reaches the result only for LOW_CONFIDENCE built from the standard kinds. SpO₂ has 12 here,
    // so its "Low SpO₂ VQS" gets priority 12 while its alarms get 0.
    int lowConfidencePriority = 0;
};
// The rows without a parameter label get no standard kinds. NONE and ManualEvent have no rows in
// KINDS either, so exceptionKind finds nothing for them and their rows serve the name lookups.
constexpr FamilyRow FAMILIES[] = {
    {NONE, "ExceptionEnumBase"},
    {ExceptionTypeEnum, "ExceptionTypeEnum"},
    {ManualEvent, "ManualEventEnum"},
    {SystemExceptionEnum, "SystemExceptionEnum"},
    {QZPulseOxExceptionEnum, "QZPulseOxExceptionEnum"},
    {OrvaneExceptionEnum, "OrvaneExceptionEnum"},
    {SORRITExceptionEnum, "SORRITExceptionEnum", "Sorrit"},
    {SpO2ExceptionEnum, "SpO2ExceptionEnum", "SpO₂", 12},
    {GRELLExceptionEnum, "GRELLExceptionEnum", "Grell"},
    {PRExceptionEnum, "PRExceptionEnum", "PR", 11},
    {RRExceptionEnum, "RRExceptionEnum", "RR", 4},
    {BrennExceptionEnum, "BrennExceptionEnum", "Brenn", 4},
    {ZORBExceptionEnum, "ZORBExceptionEnum", "Zorb", 6},
    {DARNTExceptionEnum, "DARNTExceptionEnum", "Darnt", 7},
    {ULVORExceptionEnum, "ULVORExceptionEnum", "Ulvor", 9},
    {ULVOExceptionEnum, "ULVOExceptionEnum", "Ulvo", 9},
    {QUELExceptionEnum, "QUELExceptionEnum", "Quel", 8},
    {PIExceptionEnum, "PIExceptionEnum", "Pi", 10},
    {WIXOExceptionEnum, "WIXOExceptionEnum", "Wixo", 5},
    {AGG_RRExceptionEnum, "AGG_RRExceptionEnum", "AGG RR"},
    {NuvexQEIExceptionEnum, "NuvexQEIExceptionEnum", "QEI"},
    {NuvexSUPExceptionEnum, "NuvexSUPExceptionEnum", "SR"},
    {RegOxRSO2ExceptionEnum, "RegOxRSO2ExceptionEnum", "rSO₂"},
    {RegOxRSO2BaselineDeltaExceptionEnum, "RegOxRSO2BaselineDeltaExceptionEnum", "Δbase"},
    {RegOxSpO2RSO2DeltaExceptionEnum, "RegOxSpO2RSO2DeltaExceptionEnum", "ΔSpO₂"},
    {RegOxSpO2ExceptionEnum, "RegOxSpO2ExceptionEnum", "SpO₂"},
    {CapnographyEtCO2ExceptionEnum, "CapnographyEtCO2ExceptionEnum", "EtCO₂"},
    {CapnographyFiCO2ExceptionEnum, "CapnographyFiCO2ExceptionEnum", "FiCO₂"},
    {CapnographyEtO2ExceptionEnum, "CapnographyEtO2ExceptionEnum", "EtO₂"},
    {CapnographyFiO2ExceptionEnum, "CapnographyFiO2ExceptionEnum", "FiO₂"},
    {CapnographyEtN2OExceptionEnum, "CapnographyEtN2OExceptionEnum", "EtN₂O"},
    {CapnographyFiN2OExceptionEnum, "CapnographyFiN2OExceptionEnum", "FiN₂O"},
    {CapnographyEtAA1ExceptionEnum, "CapnographyEtAA1ExceptionEnum", "EtAA1"},
    {CapnographyFiAA1ExceptionEnum, "CapnographyFiAA1ExceptionEnum", "FiAA1"},
    {CapnographyEtAA2ExceptionEnum, "CapnographyEtAA2ExceptionEnum", "EtAA₂"},
    {CapnographyFiAA2ExceptionEnum, "CapnographyFiAA2ExceptionEnum", "FiAA₂"},
    {CapnographyRRExceptionEnum, "CapnographyRRExceptionEnum", "RR"},
    {CapnographyMACExceptionEnum, "CapnographyMACExceptionEnum", "MAC"},
    {NiBPTempExceptionEnum, "NiBPTempExceptionEnum", "Temp"},
    {TempExceptionEnum, "TempExceptionEnum", "Temp"},
    {NiBPSYSExceptionEnum, "NiBPSYSExceptionEnum", "SYS"},
    {NiBPDIAExceptionEnum, "NiBPDIAExceptionEnum", "DIA"},
    {NiBPMAPExceptionEnum, "NiBPMAPExceptionEnum", "MAP"},
    {NiBPHRExceptionEnum, "NiBPHRExceptionEnum", "PR"},
    {EcgHRExceptionEnum, "EcgHRExceptionEnum", "HR"},
    {EcgRRExceptionEnum, "EcgRRExceptionEnum", "RR"},
};

// "%1" stands for the label of the family's parameter.
struct StandardRow {
    ExceptionMember member;
    int value;
    const char *label;
};
// A family with a parameter label gets all five of these unless KINDS has a row for the same
// family and member. With the label "HR", the pattern for ALARM_LOW becomes "HR Alarm Low".
constexpr StandardRow STANDARD_KINDS[] = {
    {LOW_CONFIDENCE, LOW_CONFIDENCE_UUID, "Low %1 VQS"}, {INVALID, INVALID_UUID, "Invalid %1"},
    {STARTUP, STARTUP_UUID, "%1 Startup State"},         {ALARM_LOW, ALARM_LOW_UUID, "%1 Alarm Low"},
    {ALARM_HIGH, ALARM_HIGH_UUID, "%1 Alarm High"},
};

// Bits that can be combined with |. HIDDEN is the absence of all bits, so it has no effect when
// added to another flag.
enum KindFlag { HIDDEN = 0, ON_SCREEN = 1, EXPORT_COLUMN = 2, BARE_PAYLOAD = 4 };

// Everything beyond the standard kinds, and those that differ from them.
struct KindRow {
    ExceptionFamily family;
    ExceptionMember member;
    // Need not be unique, not even within a family. The six QZPulseOxExceptionEnum rows share one
    // number, so == takes them for the same kind and equals separates them by label.
    int value;
    const char *label;
    quint32 color = COLOR_YELLOW;
    // A value given in a row replaces this default instead of adding to it. SYSTEM_MODE names
    // EXPORT_COLUMN alone and is therefore not viewable on screen. Since the fields are
    // positional, a row that sets flags must spell out its color too.
    int flags = ON_SCREEN;
};
// For one family and member the first row wins. A row here replaces the standard kind completely,
// including its priority, which becomes 0. "%1" belongs only in rows whose family has a parameter
// label, otherwise it is replaced by nothing.
constexpr KindRow KINDS[] = {
    {ExceptionTypeEnum, MANUAL_EVENT, MANUAL_EVENT_UUID, "Manual Event", COLOR_WHITE},
    {ExceptionTypeEnum, LOW_CONFIDENCE, LOW_CONFIDENCE_UUID, "Low Confidence", 0xCCCC00},
    {ExceptionTypeEnum, INVALID, INVALID_UUID, "Invalid", COLOR_RED},
    {ExceptionTypeEnum, STARTUP, STARTUP_UUID, "Startup", COLOR_WHITE},
    {ExceptionTypeEnum, ALARM_LOW, ALARM_LOW_UUID, "Alarm Low", COLOR_WHITE},
    {ExceptionTypeEnum, ALARM_HIGH, ALARM_HIGH_UUID, "Alarm High", COLOR_WHITE},
    {ExceptionTypeEnum, TEMP_CEL_ALARM_LOW_SUSPENDABLE, TEMPERATURE_CEL_ALARM_LOW_SUSPENDABLE_UUID,
     "Alarm Low Suspendable", COLOR_WHITE},
    {ExceptionTypeEnum, TEMP_CEL_ALARM_HIGH_SUSPENDABLE, TEMPERATURE_CEL_ALARM_HIGH_SUSPENDABLE_UUID,
     "Alarm High Suspendable", COLOR_WHITE},
    {ExceptionTypeEnum, TEMP_FAH_ALARM_LOW_SUSPENDABLE, TEMPERATURE_FAH_ALARM_LOW_SUSPENDABLE_UUID,
     "Alarm Low Suspendable", COLOR_WHITE},
    {ExceptionTypeEnum, TEMP_FAH_ALARM_HIGH_SUSPENDABLE, TEMPERATURE_FAH_ALARM_HIGH_SUSPENDABLE_UUID,
     "Alarm High Suspendable", COLOR_WHITE},
    {ExceptionTypeEnum, TRENDING_DOWN, TRENDING_DOWN_UUID, "Trending Down", COLOR_WHITE},
    {ExceptionTypeEnum, SYSTEM_EVENT, SYSTEM_EVENT_UUID, "System Event", COLOR_WHITE, HIDDEN},

    {SystemExceptionEnum, SYSTEM_MODE, SYSTEM_MODE_UUID, "System Mode", COLOR_WHITE, EXPORT_COLUMN},
    {SystemExceptionEnum, PATIENT_ADMIT_STATE, PATIENT_ADMIT_STATE_UUID, "Patient Admitted:", COLOR_WHITE,
     BARE_PAYLOAD},

    {QZPulseOxExceptionEnum, NO_CABLE_CONNECTED, INVALID_UUID, "PulseOx: No Cable Connected", COLOR_WHITE},
    {QZPulseOxExceptionEnum, SENSOR_OFF_PATIENT, INVALID_UUID, "PulseOx: Sensor Off Patient", COLOR_WHITE},
    {QZPulseOxExceptionEnum, PULSE_SEARCH, INVALID_UUID, "PulseOx: Pulse Search", COLOR_WHITE},
    {QZPulseOxExceptionEnum, OSTRANA_HALDEN, INVALID_UUID, "PulseOx: Ostrana Halden", COLOR_WHITE},
    {QZPulseOxExceptionEnum, REPLACE_CABLE, INVALID_UUID, "PulseOx: Replace Cable", COLOR_WHITE},
    {QZPulseOxExceptionEnum, SENSOR_INITIALIZING, INVALID_UUID, "PulseOx: Sensor Initializing", COLOR_WHITE},

    {OrvaneExceptionEnum, FALL_DETECTED, FALL_DETECTED_UUID, "Fall Detected"},
    {OrvaneExceptionEnum, UPRIGHT_DETECTED, UPRIGHT_DETECTED_UUID, "Upright Detected"},
    {OrvaneExceptionEnum, WALKING_DETECTED, WALKING_DETECTED_UUID, "Walking Detected"},
    {OrvaneExceptionEnum, BODY_ANGLE_VIOLATED_LEFT, BODY_ANGLE_VIOLATED_LEFT_UUID,
     "Restricted Body Angle Violated (left)"},
    {OrvaneExceptionEnum, BODY_ANGLE_VIOLATED_RIGHT, BODY_ANGLE_VIOLATED_RIGHT_UUID,
     "Restricted Body Angle Violated (right)"},
    {OrvaneExceptionEnum, BODY_ANGLE_VIOLATED_SUPINE, BODY_ANGLE_VIOLATED_SUPINE_UUID,
     "Restricted Body Angle Violated (supine)"},
    {OrvaneExceptionEnum, SENSOR_STANDBY, SENSOR_STANDBY_UUID, "Sensor On Standby"},
    {OrvaneExceptionEnum, SENSOR_OFF, SENSOR_OFF_UUID, "Sensor Off/Disconnected", COLOR_YELLOW, HIDDEN},
    {OrvaneExceptionEnum, TURN_DUE, TURN_DUE_UUID, "Turn Due"},
    {OrvaneExceptionEnum, TURN_DUE_ACKNOWLEDGE, TURN_DUE_ACKNOWLEDGE_UUID, "Turn Due Acknowledged"},
    {OrvaneExceptionEnum, TURN_SOON, TURN_SOON_UUID, "Turn Soon"},
    {OrvaneExceptionEnum, MONITOR_PRESENTATION, MONITOR_PRESENTATION_UUID, "Monitor Presentation",
     COLOR_YELLOW, HIDDEN},
    {OrvaneExceptionEnum, RESTRICTED_ZONES, RESTRICTED_ZONES_UUID, "Restricted Zones", COLOR_YELLOW, HIDDEN},
    {OrvaneExceptionEnum, ORVANE_SETTINGS, ORVANE_SETTINGS_UUID, "Orvane Settings", COLOR_YELLOW, HIDDEN},
    {OrvaneExceptionEnum, PRESENTATION_ZONE_ARRAY1, ORVANE_PRESENTATION_ZONE_ARRAY_1_UUID,
     "Presentation zone array 1", COLOR_YELLOW, HIDDEN},
    {OrvaneExceptionEnum, PRESENTATION_ZONE_ARRAY2, ORVANE_PRESENTATION_ZONE_ARRAY_2_UUID,
     "Presentation zone array 2", COLOR_YELLOW, HIDDEN},
    {OrvaneExceptionEnum, RESTRICTED_ZONES_VIOLATED, RESTRICTED_ZONES_VIOLATED_UUID,
     "Restricted Zone Violated"},
    {OrvaneExceptionEnum, LOW_BATTERY, SYSTEM_EVENT_UUID, "Orvane Sensor Low Battery"},

    {SORRITExceptionEnum, TRENDING_DOWN, TRENDING_DOWN_UUID, "%1 Trending Down"},
    {SpO2ExceptionEnum, INVALID, INVALID_UUID, "Invalid Functional %1"},
    {GRELLExceptionEnum, LOW_PERFUSION_INDEX, 2, "Low %1 Perfusion Index"},
    {RRExceptionEnum, STARTUP, STARTUP_UUID, "Startup State"},
    {RRExceptionEnum, LOW_SIGNAL_STRENGTH, 2, "Low %1 Signal Strength"},
    {RRExceptionEnum, BAD_SENSOR_PLACEMENT, 4, "Bad Sensor Placement"},
    {RRExceptionEnum, RESPIRATORY_PAUSE, 6, "Respiratory Pause"},
    {BrennExceptionEnum, STARTUP, STARTUP_UUID, "Startup State"},
    {BrennExceptionEnum, LOW_SIGNAL_STRENGTH, 2, "Low %1 Signal Strength"},
    {BrennExceptionEnum, BAD_SENSOR_PLACEMENT, 4, "Bad Sensor Placement"},
    {BrennExceptionEnum, RESPIRATORY_PAUSE, 6, "Respiratory Pause"},
    {ZORBExceptionEnum, LOW_PERFUSION_INDEX, 2, "Low %1 Perfusion Index"},
    {DARNTExceptionEnum, LOW_PERFUSION_INDEX, 2, "Low %1 Perfusion Index"},
    {QUELExceptionEnum, LOW_PERFUSION_INDEX, 2, "Low %1 Perfusion Index"},
    {PIExceptionEnum, INVALID_SMOOTH, 3, "Invalid Smooth %1"},
    {PIExceptionEnum, SMOOTH_STARTUP_STATE, 5, "Smooth %1 Startup State"},
    {WIXOExceptionEnum, LOW_PERFUSION_INDEX, 2, "Low %1 Perfusion Index"},

    {NiBPTempExceptionEnum, CEL_ALARM_LOW_SUSPENDABLE, TEMPERATURE_CEL_ALARM_LOW_SUSPENDABLE_UUID,
     "%1 Alarm Low Suspendable"},
    {NiBPTempExceptionEnum, CEL_ALARM_HIGH_SUSPENDABLE, TEMPERATURE_CEL_ALARM_HIGH_SUSPENDABLE_UUID,
     "%1 Alarm High Suspendable"},
    {NiBPTempExceptionEnum, FAH_ALARM_LOW_SUSPENDABLE, TEMPERATURE_FAH_ALARM_LOW_SUSPENDABLE_UUID,
     "%1 Alarm Low Suspendable"},
    {NiBPTempExceptionEnum, FAH_ALARM_HIGH_SUSPENDABLE, TEMPERATURE_FAH_ALARM_HIGH_SUSPENDABLE_UUID,
     "%1 Alarm High Suspendable"},
    // Filters for plain alarms find these too.
    {TempExceptionEnum, CEL_ALARM_LOW_SUSPENDABLE, ALARM_LOW_UUID, "%1 Alarm Low Suspendable"},
    {TempExceptionEnum, CEL_ALARM_HIGH_SUSPENDABLE, ALARM_HIGH_UUID, "%1 Alarm High Suspendable"},
    {TempExceptionEnum, FAH_ALARM_LOW_SUSPENDABLE, ALARM_LOW_UUID, "%1 Alarm Low Suspendable"},
    {TempExceptionEnum, FAH_ALARM_HIGH_SUSPENDABLE, ALARM_HIGH_UUID, "%1 Alarm High Suspendable"},
    {TempExceptionEnum, LOW_BATTERY, SYSTEM_EVENT_UUID, "Temperature Low Battery"},

    {EcgHRExceptionEnum, ASYSTOLE, ASYSTOLE_UUID, "Asystole"},
    {EcgHRExceptionEnum, V_TACH, VENTRICULAR_TACHYCARDIA_UUID, "VTach"},
    {EcgHRExceptionEnum, V_FIB, VENTRICULAR_FIBRILLATION_UUID, "VFib"},
    {EcgHRExceptionEnum, EXTREME_BRADYCARDIA, EXTREME_BRADYCARDIA_UUID, "Extreme Brady"},
    {EcgHRExceptionEnum, BRADYCARDIA, BRADYCARDIA_UUID, "Bradycardia"},
    {EcgHRExceptionEnum, TACHYCARDIA, TACHYCARDIA_UUID, "Tachy"},
    {EcgHRExceptionEnum, EXTREME_TACHYCARDIA, EXTREME_TACHYCARDIA_UUID, "Extreme Tachy"},
    {EcgHRExceptionEnum, ATRIAL_FIBRILLATION, ATRIAL_FIBRILLATION_UUID, "AFib"},
    {EcgRRExceptionEnum, APNEA, APNEA_UUID, "Apnea"},
};

// The order here is the order in which list returns the choices. SYSTEM_EVENT and the four
// suspendable temperature alarms are generic kinds as well but are left out, so getByValue does
// not find their numbers.
constexpr ExceptionMember GENERIC_CHOICES[] = {MANUAL_EVENT, LOW_CONFIDENCE, INVALID,      STARTUP,
                                               ALARM_LOW,    ALARM_HIGH,     TRENDING_DOWN};
// The two plain alarms come from the standard kinds and the rest from KINDS. Every member in a
// menu must exist for its family, or exceptionKind runs into its assertion when list is called.
constexpr ExceptionMember ECG_HR_CHOICES[] = {
    ALARM_LOW,   ALARM_HIGH,          ASYSTOLE,           V_TACH, V_FIB, TACHYCARDIA, EXTREME_TACHYCARDIA,
    BRADYCARDIA, EXTREME_BRADYCARDIA, ATRIAL_FIBRILLATION};
constexpr ExceptionMember ECG_RR_CHOICES[] = {ALARM_LOW, ALARM_HIGH, APNEA};

// The spans point into the constant arrays above, so they stay valid after the return.
std::span<const ExceptionMember> choices(ExceptionFamily family)
{
    switch (family) {
    case ExceptionTypeEnum:
        return GENERIC_CHOICES;
    case EcgHRExceptionEnum:
        return ECG_HR_CHOICES;
    case EcgRRExceptionEnum:
        return ECG_RR_CHOICES;
    // An empty menu makes list return an empty vector and getByValue return nullopt, even for
    // families that do have kinds.
    default:
        return {};
    }
}

// Requires a row for the family, as there is no result for a failed search. The reference points
// into the constant table and can be kept.
const FamilyRow &familyRow(ExceptionFamily family)
{
    return *std::find_if(std::begin(FAMILIES), std::end(FAMILIES),
                         [family](const FamilyRow &row) { return row.family == family; });
}

} // namespace

// A member that the family does not have is a caller's mistake and not a way to probe for kinds.
// For example, RegOxRSO2ExceptionEnum with LOW_CONFIDENCE and sensor 2 has no row in KINDS, takes
// the standard pattern "Low %1 VQS" and ends as "Low rSO₂ VQS Sensor2".
ExceptionEnumBase exceptionKind(ExceptionFamily family, ExceptionMember member, int sensor)
{
    const FamilyRow &owner = familyRow(family);
    const auto labelled = [&owner, sensor](const char *pattern) {
        QString label = QString::fromUtf8(pattern);
        // Plain replacement leaves a fixed label such as "Startup State" as it is, whereas arg
        // would warn about a missing place marker.
        label.replace(QLatin1String("%1"), QString::fromUtf8(owner.parameter));
        // Sensor 0, the default, means that the label names no sensor. The number is not checked
        // against an upper limit.
        return sensor > 0 ? label + QStringLiteral(" Sensor%1").arg(sensor) : label;
    };
    // This search has to come before the standard kinds, or the exceptions to them would never be
    // found. INVALID of SpO₂ becomes "Invalid Functional SpO₂" here instead of "Invalid SpO₂".
    for (const KindRow &row : KINDS) {
        if (row.family == family && row.member == member) {
            return {.value = row.value,
                    .label = labelled(row.label),
                    .priority = 0,
                    .color = row.color,
                    .isViewableOnScreen = (row.flags & ON_SCREEN) != 0,
                    .isExportColumn = (row.flags & EXPORT_COLUMN) != 0,
                    .excludePayloadParentheses = (row.flags & BARE_PAYLOAD) != 0,
                    .family = family};
        }
    }
    for (const StandardRow &row : STANDARD_KINDS) {
        // Without the test for a label, families such as OrvaneExceptionEnum would gain standard
        // kinds with a gap in their text.
        if (owner.parameter && row.member == member) {
            return {.value = row.value,
                    .label = labelled(row.label),
                    .priority = member == LOW_CONFIDENCE ? owner.lowConfidencePriority : 0,
                    .color = COLOR_YELLOW,
                    .isViewableOnScreen = true,
                    .family = family};
        }
    }
    // Where Qt assertions are compiled out, the caller gets a default kind instead: number 0,
    // empty label, priority -1 and family NONE.
    Q_ASSERT_X(false, "exceptionKind", "the family has no such kind");
    return {};
}

// Builds new objects on every call, without a sensor in their labels.
std::vector<ExceptionEnumBase> list(ExceptionFamily family)
{
    std::vector<ExceptionEnumBase> kinds;
    for (const ExceptionMember member : choices(family))
        kinds.push_back(exceptionKind(family, member));
    return kinds;
}

// Looks through the choices of list and not through all kinds of the family. The numbers within
// each menu are distinct, so at most one choice matches.
std::optional<ExceptionEnumBase> getByValue(ExceptionFamily family, qint64 value)
{
    for (const ExceptionEnumBase &kind : list(family)) {
        // The list is a temporary that ends with the loop, so the match is copied into the result.
        if (kind.value == value)
            return kind;
    }
    return std::nullopt;
}

QString familyName(ExceptionFamily family)
{
    return QString::fromLatin1(familyRow(family).name);
}

// Compares the whole name with case, and gives nullopt for an unknown or empty one.
// "ExceptionEnumBase" is a known name, so it gives an optional that holds NONE, which callers must
// tell apart from nullopt.
std::optional<ExceptionFamily> familyFromName(const QString &name)
{
    for (const FamilyRow &row : FAMILIES) {
        if (name == QLatin1String(row.name))
            return row.family;
    }
    return std::nullopt;
}
