// On which side a patient lies. Charts and reports ask.
#pragma once

#include "trend/PositionSensor.h"

enum class PositionScale {
    Degrees,
    Chart // -100 to 100, as PositionParameter::calculatedPoints() has it
};

// Beyond the supine sector of the setting it is that side, however far. Without a setting the sector has the
// usual width.
Orvane::Position sideOf(double position, PositionScale scale, const OrvaneSetting *setting = nullptr);
