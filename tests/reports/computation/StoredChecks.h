// Spot checks as a report gets them.
#pragma once

#include "Recording.h"
#include "model/shared/SelectedSessions.h"
#include "support/SessionRecordFile.h"
#include "trenddb/SpotCheckPayloads.h"

// As a device stored it, some minutes after 12:00.
inline SpotCheckSessionInformation check(quint32 infoType, const QByteArray &payload, int minute = 0,
                                         const char *label = "")
{
    const CustomManualParameter pain{.name = QStringLiteral("Pain Score"),
                                     .shortName = {},
                                     .identifier = QStringLiteral("65281"),
                                     .unit = {},
                                     .device = {},
                                     .valueToLabelMap = {{QStringLiteral("2"), QStringLiteral("Moderate")}}};
    const CustomManualParameter glucose{.name = QStringLiteral("Glucose"),
                                        .shortName = {},
                                        .identifier = QStringLiteral("65282"),
                                        .unit = QStringLiteral("mmol/L"),
                                        .device = {},
                                        .valueToLabelMap = {}};
    const SessionRecordSlotHeader record{{infoType, 0x10206000, SpotCheckConstants::SPOTCHECK_PAYLOAD_VER},
                                         Recording::START + minute * 60'000,
                                         label};
    const std::span bytes(reinterpret_cast<const uchar *>(payload.constData()), size_t(payload.size()));
    return {decodeSpotCheck(record, bytes, {pain, glucose}), {}, {}};
}
