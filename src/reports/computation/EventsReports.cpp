#include "reports/computation/EventsReports.h"

#include "trend/catalogue/Channels.h"

#include <algorithm>

using enum ExceptionMember;

namespace {

// That nothing happened is worth a page, but only of a channel that recorded.
bool hasData(const ReportInput &input, int channelUUID, const std::vector<ReportEvent> &events)
{
    const ChannelVM *channel = input.findChannel(channelUUID);
    return channel && (!events.empty() || !channel->isEmptyChannel(input.window.range));
}

// What the user can choose from.
std::vector<ExceptionEnumBase> offeredEventTypes(int channelUUID)
{
    std::vector<ExceptionMember> members{ALARM_LOW, ALARM_HIGH, MANUAL_EVENT};
    if (channelUUID == ChannelConstants::CHANNEL_TANDEL_UUID)
        members.insert(members.end(), {LOW_CONFIDENCE, INVALID});
    if (channelUUID == ChannelConstants::CHANNEL_REGOX_UUID)
        members.push_back(LOW_CONFIDENCE);
    std::vector<ExceptionEnumBase> kinds;
    for (const ExceptionMember member : members)
        kinds.push_back(exceptionKind(ExceptionFamily::ExceptionTypeEnum, member));
    return kinds;
}

QStringList labelsWithout(const std::vector<ExceptionEnumBase> &kinds, const EventKinds &selected)
{
    QStringList labels;
    for (const ExceptionEnumBase &kind : kinds) {
        if (!selected.contains(kind))
            labels += kind.label;
    }
    return labels;
}

std::vector<EventCount> countEvents(const std::vector<ReportEvent> &events, const EventKinds &kinds)
{
    std::vector<EventCount> counts;
    for (auto kind = kinds.rbegin(); kind != kinds.rend(); ++kind)
        counts.push_back(
            {*kind, static_cast<int>(std::ranges::count(events, *kind, &ReportEvent::eventType))});
    std::ranges::stable_sort(counts, std::ranges::greater(), &EventCount::count);
    return counts;
}

} // namespace

std::optional<EventsReport> eventsReport(const ReportInput &input, const ReportConfiguration &configuration)
{
    const int channelUUID = configuration.channelUUID;
    const EventKinds selected = configuration.selectedEventTypes();
    EventsReport report;
    report.events = collectReportEvents(input, selected, channelUUID, configuration.subParamMap);
    if (!hasData(input, channelUUID, report.events))
        return std::nullopt;
    report.eventCounts = countEvents(report.events, selected);
    for (const EventCount &kind : report.eventCounts) {
        if (kind.count > 0 && kind.count == report.eventCounts.front().count)
            report.mostRecurringEventsCounts.push_back(kind);
    }
    report.excludedEvents = labelsWithout(input.trend->eventRepo.getAllDatabaseSupportedReportEvents(
                                              channelUUID, offeredEventTypes(channelUUID)),
                                          selected);
    return report;
}

std::optional<EcgEventsReport> ecgEventsReport(const ReportInput &input,
                                               const ReportConfiguration &configuration)
{
    EcgEventsReport report;
    report.events = collectReportEvents(input, configuration.eventTypes, configuration.channelUUID);
    if (!hasData(input, configuration.channelUUID, report.events))
        return std::nullopt;
    for (const ExceptionMember rhythm : {ASYSTOLE, V_TACH, V_FIB, EXTREME_BRADYCARDIA, BRADYCARDIA,
                                         EXTREME_TACHYCARDIA, TACHYCARDIA, ATRIAL_FIBRILLATION})
        report.selectableEventTypes.push_back(exceptionKind(ExceptionFamily::EcgHRExceptionEnum, rhythm));
    report.excludedEvents = labelsWithout(report.selectableEventTypes, configuration.eventTypes);
    return report;
}
