// What an event means: one kind of value for alarms, exceptions, manual and system events of every channel.
// All kinds share one number space and compare by number alone, so a set of generic kinds selects the
// matching events of every parameter.
#pragma once

#include <QHash>
#include <QString>
#include <optional>
#include <vector>

inline constexpr quint32 COLOR_WHITE = 0xFFFFFF;
inline constexpr quint32 COLOR_YELLOW = 0xFFFA99;
inline constexpr quint32 COLOR_BLUE = 0x27AFE1;
inline constexpr quint32 COLOR_RED = 0xFF0000;

// The number space. A number names a kind, not a parameter: 104 is the low alarm of every parameter.
namespace ExceptionConstants {
inline constexpr int SYSTEM_EVENT_ID = 0;
inline constexpr int SYSTEM_MODE_ID = 1;
inline constexpr int PATIENT_ADMIT_STATE_ID = 2;

inline constexpr int LOW_CONFIDENCE_ID = 101;
inline constexpr int INVALID_VALUE_ID = 102;
inline constexpr int STARTUP_ID = 103;
inline constexpr int ALARM_LOW_ID = 104;
inline constexpr int ALARM_HIGH_ID = 105;
inline constexpr int TRENDING_DOWN_ID = 106;
inline constexpr int FALL_DETECTED_ID = 107;
inline constexpr int UPRIGHT_DETECTED_ID = 108;
inline constexpr int WALKING_DETECTED_ID = 109;
inline constexpr int BODY_ANGLE_VIOLATED_LEFT_ID = 110;
inline constexpr int BODY_ANGLE_VIOLATED_RIGHT_ID = 111;
inline constexpr int BODY_ANGLE_VIOLATED_SUPINE_ID = 112;
inline constexpr int SENSOR_STANDBY_ID = 113;
inline constexpr int SENSOR_OFF_ID = 114;
inline constexpr int TURN_DUE_ID = 115;
inline constexpr int TURN_SOON_ID = 116;
inline constexpr int MONITOR_PRESENTATION_ID = 117;
inline constexpr int ASYSTOLE_ID = 118;
inline constexpr int APNEA_ID = 119;
inline constexpr int VENTRICULAR_TACHYCARDIA_ID = 120;
inline constexpr int VENTRICULAR_FIBRILLATION_ID = 121;
inline constexpr int EXTREME_BRADYCARDIA_ID = 122;
inline constexpr int BRADYCARDIA_ID = 123;
inline constexpr int TACHYCARDIA_ID = 124;
inline constexpr int EXTREME_TACHYCARDIA_ID = 125;
inline constexpr int ATRIAL_FIBRILLATION_ID = 126;
inline constexpr int SITTING_DETECTED_ID = 127;
inline constexpr int STANDING_DETECTED_ID = 128;
inline constexpr int RESTRICTED_ZONES_ID = 129;
inline constexpr int ORVANE_SETTINGS_ID = 130;
inline constexpr int ORVANE_PRESENTATION_ZONE_ARRAY_1_ID = 131;
inline constexpr int ORVANE_PRESENTATION_ZONE_ARRAY_2_ID = 132;
inline constexpr int RESTRICTED_ZONES_VIOLATED_ID = 133;
inline constexpr int TEMPERATURE_CEL_ALARM_LOW_SUSPENDABLE_ID = 134;
inline constexpr int TEMPERATURE_CEL_ALARM_HIGH_SUSPENDABLE_ID = 135;
inline constexpr int TEMPERATURE_FAH_ALARM_LOW_SUSPENDABLE_ID = 136;
inline constexpr int TEMPERATURE_FAH_ALARM_HIGH_SUSPENDABLE_ID = 137;
inline constexpr int TURN_DUE_ACKNOWLEDGE_ID = 138;
inline constexpr int ORVANE_LOW_BATTERY_ID = 139;

inline constexpr int MANUAL_EVENT_ID = 300;
inline constexpr int MANUAL_EXCEPTION_START_ID = 300; // first and last manual event of the catalogue
inline constexpr int MANUAL_EXCEPTION_END_ID = 417;
} // namespace ExceptionConstants

// The part of the catalogue that a kind belongs to. Nearly every parameter has a family of its own.
enum class EventFamily {
    NONE,        // events that the catalogue does not know
    Generic,     // by which people filter events
    ManualEvent, // see ManualEvents.h
    System,
    QZPulseOx,
    Orvane,

    SORRIT,
    SpO2,
    GRELL,
    PR,
    RR,
    Brenn,
    ZORB,
    DARNT,
    ULVOR,
    ULVO,
    QUEL,
    PI,
    WIXO,
    AGG_RR,

    NuvexQEI,
    NuvexSUP,

    RegOxRSO2,
    RegOxRSO2BaselineDelta,
    RegOxSpO2RSO2Delta,
    RegOxSpO2,

    CapnographyEtCO2,
    CapnographyFiCO2,
    CapnographyEtO2,
    CapnographyFiO2,
    CapnographyEtN2O,
    CapnographyFiN2O,
    CapnographyEtAA1,
    CapnographyFiAA1,
    CapnographyEtAA2,
    CapnographyFiAA2,
    CapnographyRR,
    CapnographyMAC,

    NiBPTemp, // plain temperature alarms
    Temp,     // suspendable temperature alarms, low battery
    NiBPSYS,
    NiBPDIA,
    NiBPMAP,
    NiBPHR,

    EcgHR,
    EcgRR
};

enum class EventMember {
    // What every parameter can have.
    LOW_CONFIDENCE,
    INVALID,
    STARTUP,
    ALARM_LOW,
    ALARM_HIGH,

    // Generic
    MANUAL_EVENT,
    SYSTEM_EVENT,
    TEMP_CEL_ALARM_LOW_SUSPENDABLE,
    TEMP_CEL_ALARM_HIGH_SUSPENDABLE,
    TEMP_FAH_ALARM_LOW_SUSPENDABLE,
    TEMP_FAH_ALARM_HIGH_SUSPENDABLE,
    TRENDING_DOWN, // Sorrit too

    // System
    SYSTEM_MODE,
    PATIENT_ADMIT_STATE,
    NO_CABLE_CONNECTED,
    SENSOR_OFF_PATIENT,
    PULSE_SEARCH,
    OSTRANA_HALDEN,
    REPLACE_CABLE,
    SENSOR_INITIALIZING,

    // Position sensor
    FALL_DETECTED,
    UPRIGHT_DETECTED,
    WALKING_DETECTED,
    BODY_ANGLE_VIOLATED_LEFT,
    BODY_ANGLE_VIOLATED_RIGHT,
    BODY_ANGLE_VIOLATED_SUPINE,
    SENSOR_STANDBY,
    SENSOR_OFF,
    TURN_DUE,
    TURN_DUE_ACKNOWLEDGE,
    TURN_SOON,
    MONITOR_PRESENTATION,
    RESTRICTED_ZONES,
    ORVANE_SETTINGS,
    PRESENTATION_ZONE_ARRAY1,
    PRESENTATION_ZONE_ARRAY2,
    RESTRICTED_ZONES_VIOLATED,
    LOW_BATTERY, // temperature too

    // Tandel
    LOW_PERFUSION_INDEX,
    LOW_SIGNAL_STRENGTH,
    BAD_SENSOR_PLACEMENT,
    RESPIRATORY_PAUSE,
    INVALID_SMOOTH,
    SMOOTH_STARTUP_STATE,

    // Temperature
    CEL_ALARM_LOW_SUSPENDABLE,
    CEL_ALARM_HIGH_SUSPENDABLE,
    FAH_ALARM_LOW_SUSPENDABLE,
    FAH_ALARM_HIGH_SUSPENDABLE,

    // ECG
    ASYSTOLE,
    APNEA,
    V_TACH,
    V_FIB,
    EXTREME_BRADYCARDIA,
    BRADYCARDIA,
    TACHYCARDIA,
    EXTREME_TACHYCARDIA,
    ATRIAL_FIBRILLATION
};

struct EventKind {
    qint64 value = 0; // untranslated events carry their 32-bit info type
    QString label;
    int priority = -1;
    quint32 color = COLOR_WHITE;
    bool isViewableOnScreen = false;
    bool isExportColumn = false;
    bool excludePayloadParentheses = false;
    EventFamily family = EventFamily::NONE;

    // The same number and the same label, where == asks for the number alone.
    bool equals(const EventKind &other) const { return value == other.value && label == other.label; }

    friend bool operator==(const EventKind &a, const EventKind &b) { return a.value == b.value; }
    friend uint qHash(const EventKind &kind, uint seed = 0) { return ::qHash(kind.value, seed); }
};

// eventKind(EcgHR, V_TACH), with `using enum` for both. The family must have such a member.
// What one sensor of regional oximetry (1 to 4) reports names the sensor in its label.
EventKind eventKind(EventFamily family, EventMember member, int sensor = 0);

// The choices of the three families that people choose from: generic, ECG heart rate and ECG respiration.
std::vector<EventKind> list(EventFamily family);
std::optional<EventKind> getByValue(EventFamily family, qint64 value);

// Stored report configurations keep a kind as the name of its family and its number. This finds every kind
// that has a family, not only the choices.
std::optional<EventKind> findExceptionKind(EventFamily family, qint64 value);
QString familyName(EventFamily family);
std::optional<EventFamily> familyFromName(const QString &name);
