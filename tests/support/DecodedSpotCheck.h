// A spot check as the program reads it, made from what a device stored.
#pragma once

#include "support/SessionRecordFile.h"
#include "trenddb/SpotCheckPayloads.h"

// With three quantities of the hospital's own: 65281 "Pain Score", 65282 "Glucose" and 65283 "Level of
// Consciousness".
std::shared_ptr<const SpotCheck> decodedSpotCheck(quint32 infoType, const QByteArray &payload,
                                                  const char *label = "", qint64 timeMs = 0);
