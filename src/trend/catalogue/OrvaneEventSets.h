// The kinds of event that a position trend must have to be shown, and those it must have for a report. There
// are two models of such events: the legacy one, and revision 2 since trend version 0x1010.
#pragma once

#include "trend/catalogue/EventKinds.h"

#include <array>

namespace OrvaneEventSets {
using namespace ExceptionConstants;

inline constexpr std::array LEGACY_ORVANE_REQUIRED_SET = {MONITOR_PRESENTATION_UUID};
inline constexpr std::array LEGACY_ORVANE_REPORT_REQUIRED_SET = {
    MONITOR_PRESENTATION_UUID,
    TURN_DUE_UUID,
    BODY_ANGLE_VIOLATED_LEFT_UUID,
    BODY_ANGLE_VIOLATED_RIGHT_UUID,
    BODY_ANGLE_VIOLATED_SUPINE_UUID,
    FALL_DETECTED_UUID,
    SENSOR_STANDBY_UUID,
    SENSOR_OFF_UUID,
};

inline constexpr std::array REV_2_ORVANE_REQUIRED_SET = {MONITOR_PRESENTATION_UUID, ORVANE_SETTINGS_UUID};
inline constexpr std::array REV_2_ORVANE_REPORT_REQUIRED_SET = {
    MONITOR_PRESENTATION_UUID,
    ORVANE_SETTINGS_UUID,
    RESTRICTED_ZONES_VIOLATED_UUID,
    TURN_DUE_UUID,
    TURN_DUE_ACKNOWLEDGE_UUID,
    FALL_DETECTED_UUID,
    SENSOR_STANDBY_UUID,
    SENSOR_OFF_UUID,
};
} // namespace OrvaneEventSets
