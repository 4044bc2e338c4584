#include "model/TrendEventRepo.h"

#include "trend/InfoTypeLookup.h"

#include <algorithm>

std::vector<ExceptionEnumBase> TavrekTrendEventDataRepo::getAllAvailableEvents(int channelUUID) const
{
    constexpr bool IS_WENDO_ACTIVE = true; // as for the events that occurred
    std::vector<ExceptionEnumBase> events;
    for (const quint32 key : getInfoTypesFromChannelUUID(channelUUID)) {
        const auto channel = channels.find(key);
        if (channel == channels.end())
            continue;
        for (const TrendDBChannelEventsInfoVM &declared : channel->second.channelEventInfoList) {
            const auto name = infoTypes.find(declared.eventInfoType);
            events.push_back(getEventFromInfoType(declared.eventInfoType, key, IS_WENDO_ACTIVE,
                                                  name == infoTypes.end() ? QString() : name->second));
        }
    }
    return events;
}

std::vector<ExceptionEnumBase> TavrekTrendEventDataRepo::getAllDatabaseSupportedReportEvents(
    int channelUUID, const std::vector<ExceptionEnumBase> &eventsFilterList) const
{
    using enum ExceptionMember;
    std::map<qint64, ExceptionEnumBase> kinds;
    for (const ExceptionEnumBase &kind : getAllAvailableEvents(channelUUID)) {
        if (kind.isViewableOnScreen && !kind.label.isEmpty())
            kinds.try_emplace(kind.value, kind);
    }
    // One choice stands for these events of all parameters. People may add manual events to any trend, and
    // QZ trends declare nothing.
    for (const ExceptionMember member : {INVALID, LOW_CONFIDENCE, ALARM_LOW, ALARM_HIGH, MANUAL_EVENT}) {
        const ExceptionEnumBase generic = exceptionKind(ExceptionFamily::ExceptionTypeEnum, member);
        if (member == MANUAL_EVENT || trendProtocol == TrendProtocol::QZ || kinds.contains(generic.value))
            kinds.insert_or_assign(generic.value, generic);
    }

    std::vector<ExceptionEnumBase> events;
    for (const auto &[value, kind] : kinds) {
        if (eventsFilterList.empty() || std::ranges::count(eventsFilterList, kind) > 0)
            events.push_back(kind);
    }
    return events;
}
