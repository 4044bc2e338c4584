// Spot checks as the program reads them, made from what a device measured.
#pragma once

#include "support/SessionRecordFile.h"
#include "trenddb/SpotCheckPayloads.h"

using namespace SpotCheckConstants;

// Wraps the payload in a record header and passes it to the program's own decoder, along with two
// custom parameters: 65281, whose value 2 has a label, and 65282, which has a unit but no labels.
// Label and time can be left out where a test does not depend on them.
inline std::shared_ptr<const SpotCheckSessionVM> decode(quint32 infoType, const QByteArray &payload,
                                                        const char *label = "", qint64 timeMs = 0)
{
    const CustomManualParameter pain{
        .name = QStringLiteral("Level of Consciousness"),
        .shortName = {},
        .identifier = QStringLiteral("65281"),
        .unit = {},
        .device = {},
        .valueToLabelMap = {{QStringLiteral("2"), QStringLiteral("Responds to Voice")}}};
    const CustomManualParameter glucose{.name = QStringLiteral("Glucose"),
                                        .shortName = {},
                                        .identifier = QStringLiteral("65282"),
                                        .unit = QStringLiteral("mmol/L"),
                                        .device = {},
                                        .valueToLabelMap = {}};
    const SessionRecordSlotHeader record{{infoType, 0x10206000, SPOTCHECK_PAYLOAD_VER}, timeMs, label};
    // Only a view of the payload, which has to stay alive until decoding is done.
    const std::span bytes(reinterpret_cast<const uchar *>(payload.constData()), size_t(payload.size()));
    return decodeSpotCheck(record, bytes, {pain, glucose});
}

// Four minutes at 88 %, but at 70 % from 1:30 until 1:40.
inline std::shared_ptr<const SpotCheckSessionVM> desaturation()
{
    StoredZazudav stored{.targets = {}, .samples = std::vector(120, std::pair(88, 140))};
    // Ten pairs of targets, from 80 and 90 up to 89 and 99.
    for (int minute = 0; minute < 10; ++minute)
        stored.targets.emplace_back(80 + minute, 90 + minute);
    // 120 samples in four minutes are 2 seconds apart: sample 45 lies at 90 seconds, and five
    // samples last until 100.
    std::fill_n(stored.samples.begin() + 45, 5, std::pair(70, 128));
    return decode(PATHWAY_SPOTCHECK_INFO_TYPE, zazudavPayload(stored));
}
