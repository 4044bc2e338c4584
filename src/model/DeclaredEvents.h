// Which kinds of event a trend database declares for its channels, whether or not one occurred. Channel
// validators and the selection of reports ask.
#pragma once

#include "trend/DeviceRecords.h"
#include "trend/catalogue/EventKinds.h"
#include "trenddb/ParsedTrend.h"

struct DeclaredEvents {
    TrendProtocol trendProtocol = TrendProtocol::TAVREK;
    int trendVersion = 0;
    std::map<quint32, DeviceChannel> channels; // by the device's channel key; none for QZ trends
    std::map<quint32, QString> infoTypes;      // the device's names for them

    // In the order of the declarations; one kind may come several times.
    std::vector<EventKind> kindsOfChannel(int channelId) const;

    // What a report can list, by number. `wanted` restricts it unless it is empty.
    std::vector<EventKind> reportableKinds(int channelId, const std::vector<EventKind> &wanted = {}) const;
};
