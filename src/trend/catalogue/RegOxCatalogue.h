// Regional oximetry: ids of its pods, sensors and parameters, and the small enumerations that only it has.
// Two pods hold two sensors each, and every sensor measures the same ten kinds of parameter.
#pragma once

#include "foundation/LabelledEnum.h"

#include <QString>
#include <optional>
#include <vector>

enum class RegOxKind {
    RSO2,
    RSO2_BASELINE_DELTA,
    AUL, // area under the limit, shown as "AUC"
    SPO2_RSO2_DELTA,
    SPO2,
    PR,
    PI,
    DELTA_CHB,
    DELTA_O2HB,
    DELTA_HHB
};

struct RegOxPodSpec {
    int id;
    const char *label;
    int orderIndex;
};

struct RegOxSensorSpec {
    int id;
    const char *label;
    int orderIndex;
    int number;
    const char *location;
    int podId;
};

namespace RegOxConstants {
inline constexpr int POD_1_ID = 400;
inline constexpr int POD_2_ID = 401;
inline constexpr int SENSOR_1_ID = 410;
inline constexpr int SENSOR_2_ID = 411;
inline constexpr int SENSOR_3_ID = 412;
inline constexpr int SENSOR_4_ID = 413;

inline constexpr RegOxPodSpec PODS[] = {{POD_1_ID, "Pod 1", 1}, {POD_2_ID, "Pod 2", 2}};
inline constexpr RegOxSensorSpec SENSORS[] = {
    {SENSOR_1_ID, "Sensor 1", 3, 1, "Left", POD_1_ID},
    {SENSOR_2_ID, "Sensor 2", 4, 2, "Right", POD_1_ID},
    {SENSOR_3_ID, "Sensor 3", 5, 3, "Left", POD_2_ID},
    {SENSOR_4_ID, "Sensor 4", 6, 4, "Right", POD_2_ID},
};

// What a user may set as the baseline of rSO₂ and as the limit of the area computation.
inline constexpr int RSO2_BASELINE_DELTA_BASELINE_LIMIT_SMALLEST_VALUE = 10;
inline constexpr int RSO2_BASELINE_DELTA_BASELINE_LIMIT_LARGEST_VALUE = 90;
inline constexpr int AUL_ALARM_DEFAULT_VALUE = 40;
inline constexpr int AUL_ALARM_LIMIT_LOW_MIN = 1;
inline constexpr int AUL_ALARM_LIMIT_LOW_MAX = 97;

inline constexpr double AUL_UNIT_PER_MIN = 1.0 / 30; // a sample stands for 2 seconds
inline constexpr double AUL_LARGEST_POSSIBLE_VALUE = 9999;
} // namespace RegOxConstants

// Parameter ids run from 520 to 859: a hundred for each sensor, with the kinds 4 apart.
constexpr int regOxParamId(RegOxKind kind, int sensorNumber)
{
    return 400 + 100 * sensorNumber + 20 + 4 * static_cast<int>(kind) + (sensorNumber - 1);
}

// The number of the sensor, 1 to 4, that a parameter belongs to.
constexpr std::optional<int> getSensorIndexForParamId(int paramId)
{
    for (const RegOxSensorSpec &sensor : RegOxConstants::SENSORS) {
        const int first = regOxParamId(RegOxKind::RSO2, sensor.number);
        const int last = regOxParamId(RegOxKind::DELTA_HHB, sensor.number);
        if (paramId >= first && paramId <= last && (paramId - first) % 4 == 0)
            return sensor.number;
    }
    return std::nullopt;
}

// regOxKind(id) == RegOxKind::RSO2 asks whether a parameter is the rSO₂ of any sensor.
constexpr std::optional<RegOxKind> regOxKind(int paramId)
{
    const std::optional<int> sensor = getSensorIndexForParamId(paramId);
    if (!sensor)
        return std::nullopt;
    return static_cast<RegOxKind>((paramId - regOxParamId(RegOxKind::RSO2, *sensor)) / 4);
}

constexpr std::optional<int> getSensorIdForParamId(int paramId)
{
    const std::optional<int> sensor = getSensorIndexForParamId(paramId);
    return sensor ? std::optional(RegOxConstants::SENSORS[*sensor - 1].id) : std::nullopt;
}

// The pod of a parameter or of a sensor.
constexpr std::optional<int> getPodIdForParamId(int id)
{
    const int sensorId = getSensorIdForParamId(id).value_or(id);
    for (const RegOxSensorSpec &sensor : RegOxConstants::SENSORS) {
        if (sensor.id == sensorId)
            return sensor.podId;
    }
    return std::nullopt;
}

// The ids of a parameter at all four sensors, by the label under which reports offer it; empty for the labels
// that they do not offer: "AUC", "SpO₂", "PR" and "Pi".
std::vector<int> getParamIdsFromLabel(const QString &label);

enum class RegOxPulseOxModeEnum { PULSATILE = 0, NON_PULSATILE = 1 };
template <> struct LabelledEnum<RegOxPulseOxModeEnum> {
    using enum RegOxPulseOxModeEnum;
    static constexpr LabelledRow<RegOxPulseOxModeEnum> rows[] = {{PULSATILE, "Pulsatile"},
                                                                 {NON_PULSATILE, "Non-Pulsatile"}};
};

// Where the SpO₂ comes from that rSO₂ is compared with.
enum class RegOxSpO2SourceEnum { PERIPHERAL = 0, FOREHEAD = 1 };
template <> struct LabelledEnum<RegOxSpO2SourceEnum> {
    using enum RegOxSpO2SourceEnum;
    static constexpr LabelledRow<RegOxSpO2SourceEnum> rows[] = {{PERIPHERAL, "Peripheral"},
                                                                {FOREHEAD, "Forehead"}};
};

// Where on the body a sensor sits.
enum class RegOxSensorSiteEnum {
    UNASSIGNED = 0,
    LEFT_FOREHEAD = 1,
    RIGHT_FOREHEAD = 2,
    LEFT_RENAL = 3,
    RIGHT_RENAL = 4,
    LEFT_ABDOMEN = 5,
    RIGHT_ABDOMEN = 6,
    LEFT_CHEST = 7,
    RIGHT_CHEST = 8,
    LEFT_FOREARM = 9,
    RIGHT_FOREARM = 10,
    LEFT_UPPER_LEG = 11,
    RIGHT_UPPER_LEG = 12,
    LEFT_CALF = 13,
    RIGHT_CALF = 14,
    LEFT_UPPER_CALF = 15,
    RIGHT_UPPER_CALF = 16
};
template <> struct LabelledEnum<RegOxSensorSiteEnum> {
    using enum RegOxSensorSiteEnum;
    static constexpr auto fallback = UNASSIGNED;
    static constexpr LabelledRow<RegOxSensorSiteEnum> rows[] = {
        {UNASSIGNED, "Unassigned"},
        {LEFT_FOREHEAD, "Forehead Left"},
        {RIGHT_FOREHEAD, "Forehead Right"},
        {LEFT_RENAL, "Renal Left"},
        {RIGHT_RENAL, "Renal Right"},
        {LEFT_ABDOMEN, "Abdomen Left"},
        {RIGHT_ABDOMEN, "Abdomen Right"},
        {LEFT_CHEST, "Chest Left"},
        {RIGHT_CHEST, "Chest Right"},
        {LEFT_FOREARM, "Forearm Left"},
        {RIGHT_FOREARM, "Right Forearm "}, // the wording of the device
        {LEFT_UPPER_LEG, "Upper Leg Left"},
        {RIGHT_UPPER_LEG, "Upper Leg Right"},
        {LEFT_CALF, "Calf Left"},
        {RIGHT_CALF, "Calf Right"},
        {LEFT_UPPER_CALF, "Upper Calf Left"},
        {RIGHT_UPPER_CALF, "Upper Calf Right"},
    };
};
