/*
 * Gathers the events of the chosen kinds from one channel, the manual notes and the system events
 * into one list by start time. forEachParam picks the parameters, addEvents copies their matching
 * events, and collectReportEvents appends the other two sources before it sorts once. The shorter
 * overload fills in the ids of the channel's own parameters and passes on to the longer one.
 */
#include "reports/computation/ReportEvents.h"

#include "trend/catalogue/Channels.h"

#include <algorithm>

namespace {

void addEvents(std::vector<ReportEvent> &events, const ReportInput &input, const EventKinds &kinds,
               int channelId, const Parameter &param)
{
    const TimeRange &range = input.window.range;
    for (const DeviceEvent &event : param.events) {
        // The start alone decides, and both ends of the range belong to it: for 1000 to 5000 an
        // event at 5000 is taken, but one that began at 900 and lasts until 2000 is not.
        if (!kinds.contains(event.kind) || event.timeMs < range.startMs || event.timeMs > range.endMs ||
            isCutOut(event.timeMs, input.window.cutsOf(channelId)))
            continue;
        events.push_back({event.timeMs, event.kind, event.label(), event.durationMs(), param.id,
                          event.statusEnum, event.payload, event.eventPayloadData});
    }
}

template <class Use>
void forEachParam(const Channel &channel, const std::set<int> &paramIds,
                  const std::map<int, std::set<int>> &subParamMap, Use use)
{
    if (channel.id != ChannelConstants::CHANNEL_REGOX_UUID) {
        for (const Parameter &param : channel.params) {
            if (paramIds.contains(param.id))
                use(param);
        }
        return;
    }
    for (const auto &[podId, sensorIds] : subParamMap) {
        // Chosen pods and sensors that the channel lacks are passed over.
        const RegOxPod *pod = channel.pods.find(podId);
        for (const int sensorId : sensorIds) {
            if (const RegOxSensor *sensor = pod ? pod->sensors.find(sensorId) : nullptr) {
                for (const Parameter &param : sensor->params)
                    use(param);
            }
        }
    }
}

} // namespace

std::vector<ReportEvent> collectReportEvents(const ReportInput &input, const EventKinds &kinds, int channelId,
                                             const std::set<int> &paramIds,
                                             const std::map<int, std::set<int>> &subParamMap,
                                             SystemEvents systemEvents)
{
    std::vector<ReportEvent> events;
    if (const Channel *channel = input.findChannel(channelId)) {
        forEachParam(*channel, paramIds, subParamMap,
                     [&](const Parameter &param) { addEvents(events, input, kinds, channelId, param); });
    }
    // Notes and system events are tested against the range alone, without the cuts of the channel,
    // and are collected even if the channel is absent.
    const auto isInside = [&range = input.window.range](qint64 ms) {
        return ms >= range.startMs && ms <= range.endMs;
    };
    const EventKind manual = eventKind(EventFamily::ExceptionTypeEnum, EventMember::MANUAL_EVENT);
    if (kinds.contains(manual)) {
        for (const PlacedEvent &event : input.manualEvents) {
            if (isInside(event.timeMs))
                events.push_back({event.timeMs, manual, event.label()});
        }
    }
    if (systemEvents == SystemEvents::With) {
        for (const DeviceEvent &event : input.trend->systemEventList) {
            if (kinds.contains(event.kind) && isInside(event.timeMs))
                events.push_back({event.timeMs, event.kind, event.label(), event.durationMs()});
        }
    }
    // Stable, so that events of the same time keep the order channel, notes, system.
    std::ranges::stable_sort(events, {}, &ReportEvent::startMs);
    return events;
}

std::vector<ReportEvent> collectReportEvents(const ReportInput &input, const EventKinds &kinds, int channelId,
                                             const std::map<int, std::set<int>> &subParamMap)
{
    // Without the channel this set stays empty, and notes and system events are still listed.
    std::set<int> paramIds;
    if (const Channel *channel = input.findChannel(channelId)) {
        for (const Parameter &param : channel->params)
            paramIds.insert(param.id);
    }
    return collectReportEvents(input, kinds, channelId, paramIds, subParamMap);
}
