/*
 * Describes the kinds of events that belong to a parameter or a device: their number, label,
 * colour, priority and where they appear. FAMILIES ties each family to its own rows and, where it
 * has one, to a parameter, which also brings in STANDARD_KINDS. eventKind() joins the family and
 * the kind row into the finished description, and the other lookups that return kinds go through
 * it. Searches by value come in two widths: getByValue() covers the kinds in choices(),
 * findExceptionKind() the rows of the family. The family names connect these tables with stored
 * configurations.
 */
#include "trend/catalogue/EventKinds.h"

#include "trend/catalogue/Channels.h"
#include "trend/catalogue/Parameters.h"
#include "trend/catalogue/RegOxCatalogue.h"

#include <algorithm>
#include <span>

using namespace ExceptionConstants;
using enum EventFamily;
using enum EventMember;

namespace {

// Bits that can be combined. A row that names flags replaces the default ON_SCREEN, so SYSTEM_MODE
// with EXPORT_COLUMN alone does not appear on screen.
enum KindFlag { HIDDEN = 0, ON_SCREEN = 1, EXPORT_COLUMN = 2, BARE_PAYLOAD = 4 };

// The member identifies a row within its family. The value need not be unique there: several rows
// may share one so that a filter treats them alike.
struct KindRow {
    EventMember member;
    int value;
    const char *label; // "%1" stands for the label of the family's parameter
    int flags = ON_SCREEN;
    std::optional<quint32> color{}; // absent: that of the family
};

// Every parameter has these. Its family lists only what else it has, and where it differs.
constexpr KindRow STANDARD_KINDS[] = {
    {LOW_CONFIDENCE, LOW_CONFIDENCE_ID, "Low %1 VQS"}, // "Low SpO₂ VQS"
    {INVALID, INVALID_VALUE_ID, "Invalid %1"},         {STARTUP, STARTUP_ID, "%1 Startup State"},
    {ALARM_LOW, ALARM_LOW_ID, "%1 Alarm Low"},         {ALARM_HIGH, ALARM_HIGH_ID, "%1 Alarm High"},
};

// This family has no parameter, so STANDARD_KINDS does not apply to it. It lists those kinds
// itself, with labels that need no parameter name.
constexpr KindRow GENERIC_KINDS[] = {
    {MANUAL_EVENT, MANUAL_EVENT_ID, "Manual Event"},
    {LOW_CONFIDENCE, LOW_CONFIDENCE_ID, "Low Confidence", ON_SCREEN, 0xCCCC00},
    {INVALID, INVALID_VALUE_ID, "Invalid", ON_SCREEN, COLOR_RED},
    {STARTUP, STARTUP_ID, "Startup"},
    {ALARM_LOW, ALARM_LOW_ID, "Alarm Low"},
    {ALARM_HIGH, ALARM_HIGH_ID, "Alarm High"},
    {TEMP_CEL_ALARM_LOW_SUSPENDABLE, TEMPERATURE_CEL_ALARM_LOW_SUSPENDABLE_ID, "Alarm Low Suspendable"},
    {TEMP_CEL_ALARM_HIGH_SUSPENDABLE, TEMPERATURE_CEL_ALARM_HIGH_SUSPENDABLE_ID, "Alarm High Suspendable"},
    {TEMP_FAH_ALARM_LOW_SUSPENDABLE, TEMPERATURE_FAH_ALARM_LOW_SUSPENDABLE_ID, "Alarm Low Suspendable"},
    {TEMP_FAH_ALARM_HIGH_SUSPENDABLE, TEMPERATURE_FAH_ALARM_HIGH_SUSPENDABLE_ID, "Alarm High Suspendable"},
    {TRENDING_DOWN, TRENDING_DOWN_ID, "Trending Down"},
    {SYSTEM_EVENT, SYSTEM_EVENT_ID, "System Event", HIDDEN},
};

// Neither row has ON_SCREEN. The admission state keeps its payload free of parentheses, as its
// label already ends with a colon.
constexpr KindRow SYSTEM_KINDS[] = {
    {SYSTEM_MODE, SYSTEM_MODE_ID, "System Mode", EXPORT_COLUMN},
    {PATIENT_ADMIT_STATE, PATIENT_ADMIT_STATE_ID, "Patient Admitted:", BARE_PAYLOAD},
};
// All of these carry the number of an invalid value. They can be told apart by member, not by
// value: findExceptionKind() returns the first row for that number.
constexpr KindRow PULSE_OX_KINDS[] = {
    {NO_CABLE_CONNECTED, INVALID_VALUE_ID, "PulseOx: No Cable Connected"},
    {SENSOR_OFF_PATIENT, INVALID_VALUE_ID, "PulseOx: Sensor Off Patient"},
    {PULSE_SEARCH, INVALID_VALUE_ID, "PulseOx: Pulse Search"},
    {OSTRANA_HALDEN, INVALID_VALUE_ID, "PulseOx: Ostrana Halden"},
    {REPLACE_CABLE, INVALID_VALUE_ID, "PulseOx: Replace Cable"},
    {SENSOR_INITIALIZING, INVALID_VALUE_ID, "PulseOx: Sensor Initializing"},
};
constexpr KindRow POSITION_KINDS[] = {
    {FALL_DETECTED, FALL_DETECTED_ID, "Fall Detected"},
    {UPRIGHT_DETECTED, UPRIGHT_DETECTED_ID, "Upright Detected"},
    {WALKING_DETECTED, WALKING_DETECTED_ID, "Walking Detected"},
    {BODY_ANGLE_VIOLATED_LEFT, BODY_ANGLE_VIOLATED_LEFT_ID, "Restricted Body Angle Violated (left)"},
    {BODY_ANGLE_VIOLATED_RIGHT, BODY_ANGLE_VIOLATED_RIGHT_ID, "Restricted Body Angle Violated (right)"},
    {BODY_ANGLE_VIOLATED_SUPINE, BODY_ANGLE_VIOLATED_SUPINE_ID, "Restricted Body Angle Violated (supine)"},
    {SENSOR_STANDBY, SENSOR_STANDBY_ID, "Sensor On Standby"},
    {SENSOR_OFF, SENSOR_OFF_ID, "Sensor Off/Disconnected", HIDDEN},
    {TURN_DUE, TURN_DUE_ID, "Turn Due"},
    {TURN_DUE_ACKNOWLEDGE, TURN_DUE_ACKNOWLEDGE_ID, "Turn Due Acknowledged"},
    {TURN_SOON, TURN_SOON_ID, "Turn Soon"},
    {MONITOR_PRESENTATION, MONITOR_PRESENTATION_ID, "Monitor Presentation", HIDDEN},
    {RESTRICTED_ZONES, RESTRICTED_ZONES_ID, "Restricted Zones", HIDDEN},
    {ORVANE_SETTINGS, ORVANE_SETTINGS_ID, "Orvane Settings", HIDDEN},
    {PRESENTATION_ZONE_ARRAY1, ORVANE_PRESENTATION_ZONE_ARRAY_1_ID, "Presentation zone array 1", HIDDEN},
    {PRESENTATION_ZONE_ARRAY2, ORVANE_PRESENTATION_ZONE_ARRAY_2_ID, "Presentation zone array 2", HIDDEN},
    {RESTRICTED_ZONES_VIOLATED, RESTRICTED_ZONES_VIOLATED_ID, "Restricted Zone Violated"},
    {LOW_BATTERY, SYSTEM_EVENT_ID, "Orvane Sensor Low Battery"}, // filtered as a system event
};

// The numbers 2 to 6 lie outside the common number space, and 2 meets "Patient Admitted" there. Stored
// configurations rely on them.
constexpr KindRow SORRIT_KINDS[] = {
    {TRENDING_DOWN, TRENDING_DOWN_ID, "%1 Trending Down"},
};
// Replaces the standard row of the same member, which would read "Invalid %1"; the other standard
// kinds still apply to this family.
constexpr KindRow SPO2_KINDS[] = {
    {INVALID, INVALID_VALUE_ID, "Invalid Functional %1"},
};
// Shared by several families. The label becomes specific in eventKind(), which puts in the name of
// the parameter that the family belongs to.
constexpr KindRow LOW_PERFUSION[] = {
    {LOW_PERFUSION_INDEX, 2, "Low %1 Perfusion Index"},
};
// Shared by RR and Brenn. The startup row is here to replace the standard label, which would begin
// with the parameter's name.
constexpr KindRow RESPIRATION_KINDS[] = {
    {STARTUP, STARTUP_ID, "Startup State"},
    {LOW_SIGNAL_STRENGTH, 2, "Low %1 Signal Strength"},
    {BAD_SENSOR_PLACEMENT, 4, "Bad Sensor Placement"},
    {RESPIRATORY_PAUSE, 6, "Respiratory Pause"},
};
// These add to the standard kinds and replace none, so the plain invalid and startup kinds remain
// beside the smooth ones.
constexpr KindRow PI_KINDS[] = {
    {INVALID_SMOOTH, 3, "Invalid Smooth %1"},
    {SMOOTH_STARTUP_STATE, 5, "Smooth %1 Startup State"},
};

// The labels for Celsius and Fahrenheit are the same; member and number tell them apart. These
// members are not those that the generic family uses for its suspendable alarms.
constexpr KindRow SUSPENDABLE_ALARMS[] = {
    {CEL_ALARM_LOW_SUSPENDABLE, TEMPERATURE_CEL_ALARM_LOW_SUSPENDABLE_ID, "%1 Alarm Low Suspendable"},
    {CEL_ALARM_HIGH_SUSPENDABLE, TEMPERATURE_CEL_ALARM_HIGH_SUSPENDABLE_ID, "%1 Alarm High Suspendable"},
    {FAH_ALARM_LOW_SUSPENDABLE, TEMPERATURE_FAH_ALARM_LOW_SUSPENDABLE_ID, "%1 Alarm Low Suspendable"},
    {FAH_ALARM_HIGH_SUSPENDABLE, TEMPERATURE_FAH_ALARM_HIGH_SUSPENDABLE_ID, "%1 Alarm High Suspendable"},
};
// With the numbers of plain alarms, so that filters for those find them.
constexpr KindRow TEMPERATURE_KINDS[] = {
    {CEL_ALARM_LOW_SUSPENDABLE, ALARM_LOW_ID, "%1 Alarm Low Suspendable"},
    {CEL_ALARM_HIGH_SUSPENDABLE, ALARM_HIGH_ID, "%1 Alarm High Suspendable"},
    {FAH_ALARM_LOW_SUSPENDABLE, ALARM_LOW_ID, "%1 Alarm Low Suspendable"},
    {FAH_ALARM_HIGH_SUSPENDABLE, ALARM_HIGH_ID, "%1 Alarm High Suspendable"},
    {LOW_BATTERY, SYSTEM_EVENT_ID, "Temperature Low Battery"},
};

constexpr KindRow HEART_RHYTHMS[] = {
    {ASYSTOLE, ASYSTOLE_ID, "Asystole"},
    {V_TACH, VENTRICULAR_TACHYCARDIA_ID, "VTach"},
    {V_FIB, VENTRICULAR_FIBRILLATION_ID, "VFib"},
    {EXTREME_BRADYCARDIA, EXTREME_BRADYCARDIA_ID, "Extreme Brady"},
    {BRADYCARDIA, BRADYCARDIA_ID, "Bradycardia"},
    {TACHYCARDIA, TACHYCARDIA_ID, "Tachy"},
    {EXTREME_TACHYCARDIA, EXTREME_TACHYCARDIA_ID, "Extreme Tachy"},
    {ATRIAL_FIBRILLATION, ATRIAL_FIBRILLATION_ID, "AFib"},
};
constexpr KindRow APNEA_KIND[] = {
    {APNEA, APNEA_ID, "Apnea"},
};

// The parameter does two things: it brings in the standard kinds and supplies the text for "%1". A
// family without one therefore needs rows whose labels contain no "%1".
struct FamilyRow {
    EventFamily family;
    const char *name;             // stays as it is: stored report configurations hold it
    std::optional<int> paramId{}; // absent: has no standard kinds
    int lowConfidencePriority = 0;
    std::span<const KindRow> kinds{};
    quint32 color = COLOR_YELLOW;
};
// Regional oximetry families name the parameter of sensor 1 to stand for all sensors; the actual
// number is added by eventKind(). NiBPTemp and Temp share one parameter and differ in their
// suspendable alarms. Families without rows and without a parameter, such as ManualEvent, have no
// kinds at all.
constexpr FamilyRow FAMILIES[] = {
    {NONE, "ExceptionEnumBase"},
    {Generic, "ExceptionTypeEnum", {}, 0, GENERIC_KINDS, COLOR_WHITE},
    {ManualEvent, "ManualEventEnum"},
    {System, "SystemExceptionEnum", {}, 0, SYSTEM_KINDS, COLOR_WHITE},
    {QZPulseOx, "QZPulseOxExceptionEnum", {}, 0, PULSE_OX_KINDS, COLOR_WHITE},
    {Orvane, "OrvaneExceptionEnum", {}, 0, POSITION_KINDS},

    {SORRIT, "SORRITExceptionEnum", TandelConstants::SORRIT_ID, 0, SORRIT_KINDS},
    {SpO2, "SpO2ExceptionEnum", TandelConstants::SPO2_ID, 12, SPO2_KINDS},
    {GRELL, "GRELLExceptionEnum", TandelConstants::GRELL_ID, 0, LOW_PERFUSION},
    {PR, "PRExceptionEnum", TandelConstants::PR_ID, 11},
    {RR, "RRExceptionEnum", TandelConstants::RR_ID, 4, RESPIRATION_KINDS},
    {Brenn, "BrennExceptionEnum", TandelConstants::BRENN_ID, 4, RESPIRATION_KINDS},
    {ZORB, "ZORBExceptionEnum", TandelConstants::ZORB_ID, 6, LOW_PERFUSION},
    {DARNT, "DARNTExceptionEnum", TandelConstants::DARNT_ID, 7, LOW_PERFUSION},
    {ULVOR, "ULVORExceptionEnum", TandelConstants::ULVOR_ID, 9},
    {ULVO, "ULVOExceptionEnum", TandelConstants::ULVO_ID, 9},
    {QUEL, "QUELExceptionEnum", TandelConstants::QUEL_ID, 8, LOW_PERFUSION},
    {PI, "PIExceptionEnum", TandelConstants::PI_ID, 10, PI_KINDS},
    {WIXO, "WIXOExceptionEnum", TandelConstants::WIXO_ID, 5, LOW_PERFUSION},
    {AGG_RR, "AGG_RRExceptionEnum", TandelConstants::AGG_RR_ID},

    {NuvexQEI, "NuvexQEIExceptionEnum", NuvexConstants::QEI_ID},
    {NuvexSUP, "NuvexSUPExceptionEnum", NuvexConstants::SUP_ID},

    {RegOxRSO2, "RegOxRSO2ExceptionEnum", regOxParamId(RegOxKind::RSO2, 1)},
    {RegOxRSO2BaselineDelta, "RegOxRSO2BaselineDeltaExceptionEnum",
     regOxParamId(RegOxKind::RSO2_BASELINE_DELTA, 1)},
    {RegOxSpO2RSO2Delta, "RegOxSpO2RSO2DeltaExceptionEnum", regOxParamId(RegOxKind::SPO2_RSO2_DELTA, 1)},
    {RegOxSpO2, "RegOxSpO2ExceptionEnum", regOxParamId(RegOxKind::SPO2, 1)},

    {CapnographyEtCO2, "CapnographyEtCO2ExceptionEnum", CapnographyConstants::ETCO2_ID},
    {CapnographyFiCO2, "CapnographyFiCO2ExceptionEnum", CapnographyConstants::FICO2_ID},
    {CapnographyEtO2, "CapnographyEtO2ExceptionEnum", CapnographyConstants::ETO2_ID},
    {CapnographyFiO2, "CapnographyFiO2ExceptionEnum", CapnographyConstants::FIO2_ID},
    {CapnographyEtN2O, "CapnographyEtN2OExceptionEnum", CapnographyConstants::ETN2O_ID},
    {CapnographyFiN2O, "CapnographyFiN2OExceptionEnum", CapnographyConstants::FIN2O_ID},
    {CapnographyEtAA1, "CapnographyEtAA1ExceptionEnum", CapnographyConstants::ETAA1_ID},
    {CapnographyFiAA1, "CapnographyFiAA1ExceptionEnum", CapnographyConstants::FIAA1_ID},
    {CapnographyEtAA2, "CapnographyEtAA2ExceptionEnum", CapnographyConstants::ETAA2_ID},
    {CapnographyFiAA2, "CapnographyFiAA2ExceptionEnum", CapnographyConstants::FIAA2_ID},
    {CapnographyRR, "CapnographyRRExceptionEnum", CapnographyConstants::CAPNO_RR_ID},
    {CapnographyMAC, "CapnographyMACExceptionEnum", CapnographyConstants::MAC_ID},

    {NiBPTemp, "NiBPTempExceptionEnum", TemperatureConstants::TEMP_ID, 0, SUSPENDABLE_ALARMS},
    {Temp, "TempExceptionEnum", TemperatureConstants::TEMP_ID, 0, TEMPERATURE_KINDS},
    {NiBPSYS, "NiBPSYSExceptionEnum", NiBPConstants::SYS_ID},
    {NiBPDIA, "NiBPDIAExceptionEnum", NiBPConstants::DIA_ID},
    {NiBPMAP, "NiBPMAPExceptionEnum", NiBPConstants::MAP_ID},
    {NiBPHR, "NiBPHRExceptionEnum", NiBPConstants::HR_ID},

    {EcgHR, "EcgHRExceptionEnum", EcgConstants::HR_ID, 0, HEART_RHYTHMS},
    {EcgRR, "EcgRRExceptionEnum", EcgConstants::RR_ID, 0, APNEA_KIND},
};

// The kinds that list() offers, in this order. It is a selection: a kind that is left out can
// still be described by eventKind() and found by findExceptionKind().
std::vector<EventMember> choices(EventFamily family)
{
    switch (family) {
    case Generic:
        // Leaves out the suspendable temperature alarms and the hidden system event, though
        // GENERIC_KINDS has rows for them.
        return {MANUAL_EVENT, LOW_CONFIDENCE, INVALID, STARTUP, ALARM_LOW, ALARM_HIGH, TRENDING_DOWN};
    case EcgHR:
        // Of the standard kinds, just the two alarms are offered here. Low confidence, invalid and
        // startup remain valid for this family but are not listed.
        return {ALARM_LOW,
                ALARM_HIGH,
                ASYSTOLE,
                V_TACH,
                V_FIB,
                TACHYCARDIA,
                EXTREME_TACHYCARDIA,
                BRADYCARDIA,
                EXTREME_BRADYCARDIA,
                ATRIAL_FIBRILLATION};
    case EcgRR:
        return {ALARM_LOW, ALARM_HIGH, APNEA};
    default:
        // The other families offer nothing, so list() is empty for them and getByValue() finds no
        // kind, whatever the value.
        return {};
    }
}

const FamilyRow &familyRow(EventFamily family)
{
    const auto isFamily = [family](const FamilyRow &row) { return row.family == family; };
    // A new family needs a row in FAMILIES before it is used, because the search result is
    // dereferenced directly.
    return *std::find_if(std::begin(FAMILIES), std::end(FAMILIES), isFamily);
}

const KindRow *findKind(std::span<const KindRow> kinds, EventMember member)
{
    for (const KindRow &kind : kinds) {
        if (kind.member == member)
            return &kind;
    }
    return nullptr;
}

} // namespace

EventKind eventKind(EventFamily family, EventMember member, int sensor)
{
    const FamilyRow &owner = familyRow(family);
    // The family's own rows come first, which is how they override standard ones: INVALID gives
    // "Invalid Functional %1" for SpO2 but "Invalid %1" for PR, which has no row for it.
    const KindRow *kind = findKind(owner.kinds, member);
    if (!kind && owner.paramId)
        kind = findKind(STANDARD_KINDS, member);
    // Asking for a kind that the family lacks is a programming error. It stops a debug build;
    // where assertions are compiled out, the caller gets an empty kind.
    Q_ASSERT_X(kind, "exceptionKind", "the family has no such kind");
    if (!kind)
        return {};

    QString label = QString::fromUtf8(kind->label);
    if (owner.paramId) {
        // The label comes from the parameter catalogue, so events follow a parameter's name.
        // value() throws when no channel owns the id, so a parameter entered in FAMILIES must be
        // known to the catalogue.
        const int channelId = getChannelIdForParamId(*owner.paramId).value();
        const ParamSpec *parameter = findSpec(channelId, *owner.paramId);
        label.replace(QLatin1String("%1"), QString::fromUtf8(parameter->label));
    }
    // Sensors count from 1, and 2 adds " Sensor2". With 0 or less the label stays general.
    if (sensor > 0)
        label += QStringLiteral(" Sensor%1").arg(sensor);
    // The priority applies to low confidence alone: 12 for SpO2, 11 for PR, and 0 for their other
    // kinds. A colour in the kind row wins over that of the family, as with the red of the generic
    // "Invalid".
    return {.value = kind->value,
            .label = label,
            .priority = member == LOW_CONFIDENCE ? owner.lowConfidencePriority : 0,
            .color = kind->color.value_or(owner.color),
            .isViewableOnScreen = (kind->flags & ON_SCREEN) != 0,
            .isExportColumn = (kind->flags & EXPORT_COLUMN) != 0,
            .excludePayloadParentheses = (kind->flags & BARE_PAYLOAD) != 0,
            .family = family};
}

std::vector<EventKind> list(EventFamily family)
{
    std::vector<EventKind> kinds;
    for (const EventMember member : choices(family))
        kinds.push_back(eventKind(family, member));
    return kinds;
}

std::optional<EventKind> getByValue(EventFamily family, qint64 value)
{
    // Searches the offered kinds, not the whole table. The generic system event is therefore not
    // found here, while findExceptionKind() finds it.
    for (const EventKind &kind : list(family)) {
        if (kind.value == value)
            return kind;
    }
    return std::nullopt;
}

std::optional<EventKind> findExceptionKind(EventFamily family, qint64 value)
{
    const FamilyRow &owner = familyRow(family);
    // Own rows come before the standard ones, and the first with the value wins. For Temp, the
    // number of a plain low alarm thus gives the suspendable Celsius alarm.
    for (const KindRow &kind : owner.kinds) {
        if (kind.value == value)
            return eventKind(family, kind.member);
    }
    // Reached when no own row has the value. Families without a parameter get nothing from here,
    // in line with eventKind(), which would reject the member.
    for (const KindRow &kind : STANDARD_KINDS) {
        if (owner.paramId && kind.value == value)
            return eventKind(family, kind.member);
    }
    return std::nullopt;
}

QString familyName(EventFamily family)
{
    return QString::fromLatin1(familyRow(family).name);
}

std::optional<EventFamily> familyFromName(const QString &name)
{
    // The reverse of familyName(). The whole name must match, including upper and lower case; an
    // unknown one gives an absent value, not the family NONE, which has a name of its own.
    for (const FamilyRow &row : FAMILIES) {
        if (name == QLatin1String(row.name))
            return row.family;
    }
    return std::nullopt;
}
