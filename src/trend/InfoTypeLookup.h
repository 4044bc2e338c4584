// What a device writes, turned into the catalogue's channels, parameters and kinds of event. Parsers ask once
// for each kind of record and share the answer. Devices without channel keys, the QZ family, pass 0 as key.
#pragma once

#include "trend/ZraParameters.h"
#include "trend/catalogue/EventKinds.h"

#include <optional>
#include <vector>

std::optional<int> getChannelIdFromInfoType(quint32 channelKey);
// The reverse; the combined channel has the keys of its two parts. Empty for the system channel.
std::vector<quint32> getInfoTypesFromChannelId(int channelId);
std::optional<int> getRegoxSensorIdFromChannelInfoType(quint32 channelKey);

// The parameter that a record measures; a few events bring measurements too.
std::optional<int> getParamIdFromInfoType(quint32 infoType, quint32 channelKey,
                                          const ZraParameterTable &zraParameters);

// The parameter on whose trend an event is drawn, or the system channel for events that people placed.
// `isWendoActive`: the respiration rate is the acoustic one, not that of the pleth.
std::optional<int> getParamIdForGivenEventInfoType(quint32 infoType, quint32 channelKey, bool isWendoActive);

// Events that the catalogue lacks keep their info type as number and the name that the device's own list
// gives them. Events that people placed have the generic kind here, whose number is no event id: which event
// it is getManualEventFromId(payload) tells.
EventKind getEventFromInfoType(quint32 infoType, quint32 channelKey, bool isWendoActive,
                               const QString &readableName);

// The payload as stored; `divisor` is that of its value type.
QString getPayloadString(quint32 infoType, qint64 payload, int divisor);
