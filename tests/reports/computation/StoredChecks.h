// Spot checks as a report gets them.
#pragma once

#include "Recording.h"
#include "model/SelectedSessions.h"
#include "support/DecodedSpotCheck.h"

// As a device stored it, some minutes after 12:00.
inline ReportedSpotCheck check(quint32 infoType, const QByteArray &payload, int minute = 0,
                               const char *label = "")
{
    return {decodedSpotCheck(infoType, payload, label, Recording::START + minute * 60'000), {}, {}};
}
