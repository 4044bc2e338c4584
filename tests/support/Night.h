// Eight hours of a patient who sleeps and at times stops breathing, as instruments record them: always the
// same. The simulated instrument serves this night, and any test that wants a believable trend may.
#pragma once

#include "support/SessionRecordFile.h"
#include "support/TavrekFolder.h"

#include <QDateTime>

inline constexpr int NIGHT_SEC = 8 * 3600;

// Two sessions of pulse oximetry and capnography with their alarms. `serialNumber` masks the patient's label.
TavrekDirectory nightOnMonitor(const QString &serialNumber);

// What a nurse checked during the night on that monitor: the patient's vital signs and haemoglobin, and a
// newborn.
SessionRecordFile checksOfNight(const QString &serialNumber);

// The records of a dump. `start` is what the device's clock shows at first.
QByteArray nightOnHandheld(const QDateTime &start);
