// The kinds of event that a position trend must have to be shown, and those it must have for a report. There
// are two models of such events: the legacy one, and revision 2 since trend version 0x1010.
#pragma once

#include "trend/catalogue/EventKinds.h"

#include <array>

namespace OrvaneEventSets {
using namespace ExceptionConstants;

inline constexpr std::array LEGACY_ORVANE_REQUIRED_SET = {MONITOR_PRESENTATION_ID};
inline constexpr std::array LEGACY_ORVANE_REPORT_REQUIRED_SET = {
    MONITOR_PRESENTATION_ID,
    TURN_DUE_ID,
    BODY_ANGLE_VIOLATED_LEFT_ID,
    BODY_ANGLE_VIOLATED_RIGHT_ID,
    BODY_ANGLE_VIOLATED_SUPINE_ID,
    FALL_DETECTED_ID,
    SENSOR_STANDBY_ID,
    SENSOR_OFF_ID,
};

inline constexpr std::array REV_2_ORVANE_REQUIRED_SET = {MONITOR_PRESENTATION_ID, ORVANE_SETTINGS_ID};
inline constexpr std::array REV_2_ORVANE_REPORT_REQUIRED_SET = {
    MONITOR_PRESENTATION_ID,
    ORVANE_SETTINGS_ID,
    RESTRICTED_ZONES_VIOLATED_ID,
    TURN_DUE_ID,
    TURN_DUE_ACKNOWLEDGE_ID,
    FALL_DETECTED_ID,
    SENSOR_STANDBY_ID,
    SENSOR_OFF_ID,
};
} // namespace OrvaneEventSets
