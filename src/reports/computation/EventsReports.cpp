#include "reports/computation/EventsReports.h"

#include "reports/configuration/ReportOptions.h"
#include "trend/catalogue/Channels.h"

#include <algorithm>

namespace {

// That nothing happened is worth a page, but only of a channel that recorded.
bool hasData(const ReportInput &input, int channelUUID, const std::vector<ReportEvent> &events)
{
    const ChannelVM *channel = input.findChannel(channelUUID);
    return channel && (!events.empty() || !channel->isEmptyChannel(input.window.range));
}

// What the user can choose from.
std::vector<ExceptionEnumBase> offeredEventTypes(const ReportConfiguration &configuration)
{
    const std::optional<ReportOptions> options = ReportOptions::fromConfig(configuration);
    return options && options->eventTypes ? options->eventTypes->selectable
                                          : std::vector<ExceptionEnumBase>();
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
                                              channelUUID, offeredEventTypes(configuration)),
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
    report.selectableEventTypes = offeredEventTypes(configuration);
    report.excludedEvents = labelsWithout(report.selectableEventTypes, configuration.eventTypes);
    return report;
}
