/*
 * Translates a device's declarations into the program's event kinds. kindsOfChannel lists them as
 * declared, and reportableKinds builds on it to offer each kind once, with generic kinds put in
 * and the caller's wish applied last.
 */
#include "model/DeclaredEvents.h"

#include "trend/InfoTypeLookup.h"

#include <algorithm>

std::vector<EventKind> DeclaredEvents::kindsOfChannel(int channelId) const
{
    constexpr bool IS_WENDO_ACTIVE = true; // as for the events that occurred
    std::vector<EventKind> events;
    for (const quint32 key : getInfoTypesFromChannelId(channelId)) {
        const auto channel = channels.find(key);
        // A channel may map to keys that this device did not declare; they add nothing.
        if (channel == channels.end())
            continue;
        for (const DeclaredEventKind &declared : channel->second.channelEventInfoList) {
            // A kind without a device name is still listed, with an empty name passed on.
            const auto name = infoTypes.find(declared.eventInfoType);
            events.push_back(getEventFromInfoType(declared.eventInfoType, key, IS_WENDO_ACTIVE,
                                                  name == infoTypes.end() ? QString() : name->second));
        }
    }
    return events;
}

std::vector<EventKind> DeclaredEvents::reportableKinds(int channelId,
                                                       const std::vector<EventKind> &wanted) const
{
    using enum EventMember;
    // The map sorts by number and keeps the first of several kinds with the same value.
    std::map<qint64, EventKind> kinds;
    for (const EventKind &kind : kindsOfChannel(channelId)) {
        if (kind.isViewableOnScreen && !kind.label.isEmpty())
            kinds.try_emplace(kind.value, kind);
    }
    // One choice stands for these events of all parameters. People may add manual events to any trend, and
    // QZ trends declare nothing.
    for (const EventMember member : {INVALID, LOW_CONFIDENCE, ALARM_LOW, ALARM_HIGH, MANUAL_EVENT}) {
        const EventKind generic = eventKind(EventFamily::Generic, member);
        // Replaces the channel's own entry of that number. MANUAL_EVENT is put in regardless, QZ
        // trends get all five, and others get a generic kind only if its number was found above.
        if (member == MANUAL_EVENT || trendProtocol == TrendProtocol::QZ || kinds.contains(generic.value))
            kinds.insert_or_assign(generic.value, generic);
    }

    std::vector<EventKind> events;
    for (const auto &[value, kind] : kinds) {
        // Applies to the generic kinds too, so a list without MANUAL_EVENT leaves it out.
        if (wanted.empty() || std::ranges::count(wanted, kind) > 0)
            events.push_back(kind);
    }
    return events;
}
