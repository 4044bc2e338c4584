#include "reports/computation/EventsReports.h"

#include "reports/configuration/ReportOptions.h"

#include <algorithm>

namespace {

// That nothing happened is worth a page, but only of a channel that recorded.
bool hasData(const ReportInput &input, int channelId, const std::vector<ReportEvent> &events)
{
    const Channel *channel = input.findChannel(channelId);
    return channel && (!events.empty() || !channel->isEmptyIn(input.window.range));
}

// What the user can choose from.
std::vector<EventKind> offeredEventKinds(const ReportConfiguration &configuration)
{
    const std::optional<ReportOptions> options = ReportOptions::fromConfig(configuration);
    return options && options->eventKinds ? options->eventKinds->selectable : std::vector<EventKind>();
}

QStringList labelsWithout(const std::vector<EventKind> &kinds, const EventKinds &selected)
{
    QStringList labels;
    for (const EventKind &kind : kinds) {
        if (!selected.contains(kind))
            labels += kind.label;
    }
    return labels;
}

std::vector<EventCount> countEvents(const std::vector<ReportEvent> &events, const EventKinds &kinds)
{
    std::vector<EventCount> counts;
    for (auto kind = kinds.rbegin(); kind != kinds.rend(); ++kind)
        counts.push_back({*kind, static_cast<int>(std::ranges::count(events, *kind, &ReportEvent::kind))});
    std::ranges::stable_sort(counts, std::ranges::greater(), &EventCount::count);
    return counts;
}

} // namespace

std::optional<EventsReport> eventsReport(const ReportInput &input, const ReportConfiguration &configuration)
{
    const int channelId = configuration.channelId;
    const EventKinds selected = configuration.selectedEventKinds();
    const EventKinds wanted = withKindredAlarms(selected);
    EventsReport report;
    report.events = collectEvents(input, {.channelId = channelId,
                                          .kinds = wanted,
                                          .sensors = configuration.sensors,
                                          .withSystemEvents = true});
    if (!hasData(input, channelId, report.events))
        return std::nullopt;
    report.eventCounts = countEvents(report.events, wanted);
    std::erase_if(report.eventCounts, [&selected](const EventCount &kind) {
        return kind.count == 0 && !selected.contains(kind.kind);
    });
    for (const EventCount &kind : report.eventCounts) {
        if (kind.count > 0 && kind.count == report.eventCounts.front().count)
            report.mostFrequent.push_back(kind);
    }
    report.excludedEvents = labelsWithout(
        input.trend->declaredEvents.reportableKinds(channelId, offeredEventKinds(configuration)), selected);
    return report;
}

std::optional<EcgEventsReport> ecgEventsReport(const ReportInput &input,
                                               const ReportConfiguration &configuration)
{
    EcgEventsReport report;
    report.events = collectEvents(
        input,
        {.channelId = configuration.channelId, .kinds = configuration.eventKinds, .withSystemEvents = true});
    if (!hasData(input, configuration.channelId, report.events))
        return std::nullopt;
    report.selectableEventKinds = offeredEventKinds(configuration);
    report.excludedEvents = labelsWithout(report.selectableEventKinds, configuration.eventKinds);
    return report;
}
