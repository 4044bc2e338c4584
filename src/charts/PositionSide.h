// On which side a patient lies. Charts and reports ask.
#pragma once

#include "trend/PositionSensor.h"

// Of an angle in degrees, whatever view of it the monitor showed. Beyond the supine sector of the setting it
// is that side, however far. Without a setting the sector has the usual width.
Orvane::Position sideOf(double angle, const OrvaneSetting *setting = nullptr);
