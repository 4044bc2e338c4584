#include "trend/Events.h"

#include <algorithm>
#include <map>

namespace {

bool startsEarlier(const ExtendedEventDataPointVM &a, const ExtendedEventDataPointVM &b)
{
    return a.timeMS < b.timeMS;
}

void endAt(ExtendedEventDataPointVM &event, qint64 endMs)
{
    event.endDateMS = std::max(event.timeMS, endMs);
}

} // namespace

std::vector<ExtendedEventDataPointVM> pairTavrekEvents(std::vector<ExtendedEventDataPointVM> records,
                                                       const EventPairing &pairing)
{
    std::stable_sort(records.begin(), records.end(), startsEarlier);

    std::vector<ExtendedEventDataPointVM> events;
    // By kind. The label belongs to it: the sensors of a channel share the numbers of their events.
    std::map<std::pair<qint64, QString>, ExtendedEventDataPointVM> openEvents;
    const auto close = [&](ExtendedEventDataPointVM &event, qint64 endMs) {
        endAt(event, endMs);
        if (!pairing.keepClosed || pairing.keepClosed(event))
            events.push_back(std::move(event));
    };

    for (ExtendedEventDataPointVM &record : records) {
        if (record.typeEnum == EventTypeEnum::MODIFIER && pairing.handleModifierEvent &&
            pairing.handleModifierEvent(record))
            continue;

        const std::pair kind(record.eventEnum.value, record.eventEnum.label);
        const auto open = openEvents.find(kind);
        const bool isOpen = open != openEvents.end();
        switch (record.stateEnum) {
        case EventStateEnum::ACTIVE:
            if (!isOpen) {
                openEvents.emplace(kind, std::move(record));
            } else if (open->second.statusEnum != record.statusEnum &&
                       (!pairing.firstDateMS || open->second.timeMS < record.timeMS)) {
                close(open->second, record.timeMS - SAMPLE_PERIOD_MS);
                open->second = std::move(record);
            }
            break;
        case EventStateEnum::INACTIVE:
            if (!isOpen)
                break;
            if (open->second.timeMS < record.timeMS &&
                (!pairing.firstDateMS || open->second.timeMS >= *pairing.firstDateMS))
                close(open->second, record.timeMS);
            openEvents.erase(open);
            break;
        case EventStateEnum::ONE_SHOT:
            events.push_back(std::move(record));
            break;
        case EventStateEnum::UNKNOWN:
            if (!isOpen)
                break;
            close(open->second, record.timeMS);
            openEvents.erase(open);
            break;
        }
    }
    for (auto &[openKind, event] : openEvents)
        close(event, pairing.lastDateMS);

    std::stable_sort(events.begin(), events.end(), startsEarlier);
    return events;
}

std::vector<ExtendedEventDataPointVM> closeQZEvents(std::vector<ExtendedEventDataPointVM> events,
                                                    qint64 lastDateMS)
{
    std::stable_sort(events.begin(), events.end(), startsEarlier);
    for (ExtendedEventDataPointVM &event : events) {
        if (!event.endDateMS)
            endAt(event, lastDateMS);
    }
    return events;
}
