// Events of a trend: those a device reported, with a start and an end, and those that people placed.
#pragma once

#include "trend/Samples.h"
#include "trend/catalogue/EventKinds.h"
#include "trend/catalogue/TrendEnums.h"

#include <limits>
#include <memory>
#include <optional>
#include <vector>

struct ViolatedRestrictedZone;

struct DeviceEvent {
    qint64 timeMs = 0;
    std::optional<qint64> endDateMs{};                          // known once the event's records are paired
    qint64 recordingEndMs = std::numeric_limits<qint64>::max(); // it ends by then, whether reported or not
    EventKind kind{};
    EventStateEnum stateEnum = EventStateEnum::UNKNOWN;
    EventTypeEnum typeEnum = EventTypeEnum::UNKNOWN;
    EventStatusEnum statusEnum = EventStatusEnum::NONE;
    int paramId = 0;          // the parameter or channel it belongs to
    bool isOfHub = false;     // reported by the hub, not by the monitor docked in it
    bool isTranslated = true; // false: the catalogue has no parameter for it, its channel lists it
    QString payload{};

    // Restricted-zone alarms of the position sensor: their payload reads differently and is decoded here.
    bool hasExtendedPayload = false;
    std::shared_ptr<const ViolatedRestrictedZone> eventPayloadData{};

    qint64 durationMs() const; // 0 for a one-shot event
    TimeRange time() const { return {timeMs, timeMs + durationMs()}; }
    QString label() const; // "SpO₂ Alarm Low Audible (85)"
};

struct PlacedEvent {
    qint64 timeMs = 0;
    std::optional<int> eventTypeId{}; // care area; absent for an event in the user's own words
    std::optional<int> eventCategoryId{};
    int eventId = 0;
    QString eventData{}; // the user's own words
    bool isUserAdded = false;
    qint64 manualEventId = 0; // in the library, of an event that the user added

    TimeRange time() const { return {timeMs, timeMs}; }
    QString label() const;
};

// Device records of one kind are a start, perhaps a change of status, and an end. These make events of them,
// sorted by start. Records come in the order in which the device's file lists them. What two devices report
// goes on until both have ended it.
struct EventPairing {
    // Of a parameter: its events that began earlier are dropped when they end, and of several states in one
    // instant the first holds. Without it, as for channels and the system, the last does.
    std::optional<qint64> firstDateMs;
    qint64 lastDateMs; // where events end that no record ends
};
std::vector<DeviceEvent> pairTavrekEvents(std::vector<DeviceEvent> records, const EventPairing &pairing);
// QZ dumps hold whole events; only a missing end is filled in.
std::vector<DeviceEvent> closeQZEvents(std::vector<DeviceEvent> events, qint64 lastDateMs);
