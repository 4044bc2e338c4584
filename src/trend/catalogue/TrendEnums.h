// The small enumerations that parsers, trend objects and reports share, with the labels that people read.
#pragma once

#include "foundation/LabelledEnum.h"

// Result of a newborn CCHD screening. "{0}" stands for the threshold of the check, which its reader fills in.
enum class CCHDScreenResultEnum {
    // UNKNOWN lies outside the codes 0 to 7 because 0 is already a failure. A zero-initialised
    // result therefore reads as SPO2_DIFF_FAIL, so a variable without a result has to be set to
    // UNKNOWN explicitly.
    UNKNOWN = -1,
    SPO2_DIFF_FAIL = 0,
    PRE_AND_POST_DUCTAL_SPO2_FAIL = 1,
    POSTDUCTAL_SPO2_FAIL = 2,
    PREDUCTAL_SPO2_FAIL = 3,
    POSTDUCTAL_PI_FAIL = 4,
    PREDUCTAL_PI_FAIL = 5,
    RESERVED = 6,
    PASS = 7
};
// The rows pair each enumerator with its label by name, not by position. A new enumerator has no
// label until a row is added here.
template <> struct LabelledEnum<CCHDScreenResultEnum> {
    using enum CCHDScreenResultEnum;
    static constexpr auto fallback = UNKNOWN;
    static constexpr LabelledRow<CCHDScreenResultEnum> rows[] = {
        {UNKNOWN, "Unknown", false},
        {SPO2_DIFF_FAIL, "SpO₂ difference > {0} "},
        {PRE_AND_POST_DUCTAL_SPO2_FAIL, "Preductal and Postductal SpO₂ % < {0}"},
        {POSTDUCTAL_SPO2_FAIL, "Postductal SpO₂ % < {0}"},
        {PREDUCTAL_SPO2_FAIL, "Preductal SpO₂ % < {0}"},
        {POSTDUCTAL_PI_FAIL, "Postductal Pi < {0}"},
        {PREDUCTAL_PI_FAIL, "Preductal Pi < {0}"},
        {RESERVED, "Reserved"},
        {PASS, "Protocol criteria met"},
    };
};
// Gives the colour as 0xRRGGBB: white where there is no verdict, green for PASS and red for the
// rest.
constexpr quint32 textColor(CCHDScreenResultEnum result)
{
    switch (result) {
    case CCHDScreenResultEnum::UNKNOWN:
    case CCHDScreenResultEnum::RESERVED:
        return 0xFFFFFF;
    case CCHDScreenResultEnum::PASS:
        return 0x58AA00;
    // Catches the six failures, 0 to 5, and also a number cast to the enumeration that has no
    // enumerator: a cast 9 would show red, not white.
    default:
        return 0xE30100;
    }
}

// Here too 0 is a real value: a zero-initialised DemographicEnum means PREGNANT, and only -1 means
// that nothing applies.
enum class DemographicEnum { NONE = -1, PREGNANT = 0, KIDNEY_DISEASE = 1 };
template <> struct LabelledEnum<DemographicEnum> {
    using enum DemographicEnum;
    static constexpr auto fallback = NONE;
    static constexpr LabelledRow<DemographicEnum> rows[] = {
        {NONE, "None"}, {PREGNANT, "Pregnant"}, {KIDNEY_DISEASE, "Kidney Disease"}};
};

// What a device's event record says of its event.
enum class EventStateEnum { UNKNOWN = 0, INACTIVE = 1, ACTIVE = 2, ONE_SHOT = 3 };
template <> struct LabelledEnum<EventStateEnum> {
    using enum EventStateEnum;
    // UNKNOWN is 0 here, so a zero-initialised state and the fallback are the same value.
    static constexpr auto fallback = UNKNOWN;
    static constexpr LabelledRow<EventStateEnum> rows[] = {
        {UNKNOWN, "UnKnown"}, {INACTIVE, "Inactive"}, {ACTIVE, "Active"}, {ONE_SHOT, "OneShot"}};
};

// How the device announced an alarm.
enum class EventStatusEnum {
    // The positive numbers combine as bits: 3 is AUDIO (1) with VISUAL (2), and 6 is VISUAL (2)
    // with a further bit 4. That bit has no enumerator alone, nor have 0 and 5.
    NONE = -1,
    AUDIO = 1,
    VISUAL = 2,
    AUDIO_AND_VISUAL = 3,
    VISUAL_AND_SUSPENDED = 6
};
template <> struct LabelledEnum<EventStatusEnum> {
    using enum EventStatusEnum;
    static constexpr auto fallback = NONE;
    static constexpr LabelledRow<EventStatusEnum> rows[] = {
        {NONE, "None", false},
        {AUDIO, "Audible"},
        {VISUAL, "Visual"},
        {AUDIO_AND_VISUAL, "Audible:Visual"},
        {VISUAL_AND_SUSPENDED, "Visual:Suspended"},
    };
};

enum class EventTypeEnum { UNKNOWN = 0, ALARM = 1, ALERT = 2, MODIFIER = 3 };
template <> struct LabelledEnum<EventTypeEnum> {
    using enum EventTypeEnum;
    static constexpr auto fallback = UNKNOWN;
    static constexpr LabelledRow<EventTypeEnum> rows[] = {
        {UNKNOWN, "Unknown"}, {ALARM, "Alarm"}, {ALERT, "Alert"}, {MODIFIER, "Modifier"}};
};

// Risk of an early-warning score.
enum class EwsRiskEnum { UNKNOWN = 255, LOW = 0, MEDIUM = 1, HIGH = 2, EMERGENCY = 254 };
// The numbers do not rank the risks throughout. LOW to HIGH rise from 0 to 2, but UNKNOWN at 255
// stands above EMERGENCY at 254, so a comparison by number would take an unknown risk for the
// gravest.
template <> struct LabelledEnum<EwsRiskEnum> {
    using enum EwsRiskEnum;
    static constexpr auto fallback = UNKNOWN;
    static constexpr LabelledRow<EwsRiskEnum> rows[] = {
        {UNKNOWN, "Unknwown"}, {LOW, "Low"}, {MEDIUM, "Medium"}, {HIGH, "High"}, {EMERGENCY, "E"}};
};
// Takes the raw number and lets getByValue() find the enumerator, so callers need no cast. For
// example, 1 becomes MEDIUM and gives 0xFF8C00.
constexpr quint32 getRiskColorByValue(qint64 value)
{
    switch (getByValue<EwsRiskEnum>(value)) {
    case EwsRiskEnum::LOW:
        return 0x026928;
    case EwsRiskEnum::MEDIUM:
        return 0xFF8C00;
    case EwsRiskEnum::HIGH:
        return 0xFF0000;
    case EwsRiskEnum::EMERGENCY:
        return 0xDF59FB;
    // UNKNOWN ends here. As a colour 0 is black, so a caller that wants to tell "no colour" apart
    // must test for 0 itself.
    default:
        return 0;
    }
}

enum class GenderEnum { UNSPECIFIED = 0, MALE = 1, FEMALE = 2 };
template <> struct LabelledEnum<GenderEnum> {
    using enum GenderEnum;
    static constexpr auto fallback = UNSPECIFIED;
    static constexpr LabelledRow<GenderEnum> rows[] = {
        {UNSPECIFIED, "Unspecified"}, {MALE, "Male"}, {FEMALE, "Female"}};
};

// Unit of a parameter, numbered as in ISO/IEEE 11073; the angle alone has no code there.
enum class ParamUnit {
    // NONE cannot be 0, since that is DEGREES_ANGLE: a zero-initialised ParamUnit is an angle, not
    // a missing unit.
    NONE = -1,
    // The table of vital-sign pairs uses the same numbers for its unit codes, such as 2720 for
    // beats per minute. Its code 512 has no enumerator here.
    PERCENT = 544,
    BEAT_PER_MIN = 2720,
    X_G_PER_DL = 2112,
    X_G_PER_L = 2048,
    MILLI_MOLE_PER_L = 4722,
    RESP_PER_MIN = 2784,
    MILLI_L_PER_DL = 6418,
    HZ = 2496,
    MMHG = 3872,
    KPA = 3843,
    DEGREES_FARENHEIT = 4416,
    DEGREES_CELSIUS = 6048,
    DEGREES_ANGLE = 0
};
template <> struct LabelledEnum<ParamUnit> {
    using enum ParamUnit;
    static constexpr auto fallback = NONE;
    // NONE has an empty label, so a value without a unit is shown without a word in the unit's
    // place.
    static constexpr LabelledRow<ParamUnit> rows[] = {
        {NONE, ""},
        {PERCENT, "%"},
        {BEAT_PER_MIN, "bpm"},
        {X_G_PER_DL, "g/dL"},
        {X_G_PER_L, "g/L"},
        {MILLI_MOLE_PER_L, "mmol/L"},
        {RESP_PER_MIN, "rpm"},
        {MILLI_L_PER_DL, "ml/dL"},
        {HZ, "Hz"},
        {MMHG, "mmHg"},
        {KPA, "kPa"},
        {DEGREES_FARENHEIT, "°F"},
        {DEGREES_CELSIUS, "°C"},
        {DEGREES_ANGLE, "°"},
    };
};

// Flags of a total-haemoglobin spot check; the numbers are bits of the device's exception word.
enum class ZorbScoreCardExceptionEnum {
    // NONE is no bit and must not be used as a mask: -1 has all bits set and would match every
    // word but 0.
    NONE = -1,
    // Several flags may be set in one word, so test each bit by itself: 36 is 4 + 32, INVALID_ZORB
    // together with LOW_SIGNAL_STABILITY. The word 36 as a whole equals no enumerator.
    LOW_ZORB_CONFIDENCE = 1,
    LOW_ZORB_PERFUSION_INDEX = 2,
    INVALID_ZORB = 4,
    STARTUP_STATE = 16,
    LOW_SIGNAL_STABILITY = 32,
    INTERFERENCE = 64,
    MISPLACED_SENSOR = 128,
    SPOT_CHECK = 256,
    IN_VIVO_ADJUSTMENT = 512,
    OUT_OF_VALID_RANGE = 16384
};
template <> struct LabelledEnum<ZorbScoreCardExceptionEnum> {
    using enum ZorbScoreCardExceptionEnum;
    static constexpr auto fallback = NONE;
    static constexpr LabelledRow<ZorbScoreCardExceptionEnum> rows[] = {
        {NONE, "None"},
        {LOW_ZORB_CONFIDENCE, "Low Zorb Confidence"},
        {LOW_ZORB_PERFUSION_INDEX, "Low Zorb Perfusion Index"},
        {INVALID_ZORB, "Invalid Zorb"},
        {STARTUP_STATE, "Startup State"},
        {LOW_SIGNAL_STABILITY, "Low Signal Stability"},
        {INTERFERENCE, "Interference"},
        {MISPLACED_SENSOR, "Misplaced Sensor"},
        {SPOT_CHECK, "Spot Check"},
        {IN_VIVO_ADJUSTMENT, "In Vivo Adjusment"}, // the device's own spelling
        {OUT_OF_VALID_RANGE, "Zorb out of validated range"},
    };
};

// What a device session recorded.
enum class TrendMode {
    // The modes combine as bits as well: 3 is CONTINUOUS (1) with SESSION_RECORDS (2).
    UNDEFINED = 0,
    CONTINUOUS = 1,
    SESSION_RECORDS = 2,
    CONTINUOUS_AND_SESSION_RECORDS = 3
};
constexpr TrendMode trendModeFromValue(qint64 value)
{
    // The range is tested on the full 64 bits before the cast narrows the number. Otherwise
    // 4294967297 would turn into 1 and pass for CONTINUOUS. Numbers such as -1, 0 and 4 give
    // UNDEFINED.
    return value >= 1 && value <= 3 ? static_cast<TrendMode>(value) : TrendMode::UNDEFINED;
}
