// Events that people choose on the monitor. The device numbers them in a way of its own, and the number tells
// the care area and the category too.
#pragma once

#include "trend/catalogue/ManualEvents.h"

struct DeviceManualEvent {
    int id;
    ManualEventTypeEnum type;
    ManualEventCategoryEnum category;
    ManualEventEnum event;
};

// Null for numbers that no device should send: such an event cannot be shown.
const DeviceManualEvent *getManualEventFromId(qint64 id);
