#include "reports/computation/ReportEvents.h"

#include "trend/catalogue/Channels.h"

#include <algorithm>

namespace {

void addEvents(std::vector<ReportEvent> &events, const ReportInput &input, const EventKinds &kinds,
               int channelUUID, const ParamVM &param)
{
    const TimeRange &range = input.window.range;
    for (const ExtendedEventDataPointVM &event : param.eventDataPointList) {
        if (!kinds.contains(event.eventEnum) || event.timeMS < range.startMs || event.timeMS > range.endMs ||
            isCutOut(event.timeMS, input.window.cutsOf(channelUUID)))
            continue;
        events.push_back({event.timeMS, event.eventEnum, event.label(), event.durationMS(), param.uuid,
                          event.statusEnum, event.payload, event.eventPayloadData});
    }
}

template <class Use>
void forEachParam(const ChannelVM &channel, const std::set<int> &paramUUIDs,
                  const std::map<int, std::set<int>> &subParamMap, Use use)
{
    if (channel.uuid != ChannelConstants::CHANNEL_REGOX_UUID) {
        for (const ParamVM &param : channel.dataVMMap) {
            if (paramUUIDs.contains(param.uuid))
                use(param);
        }
        return;
    }
    for (const auto &[podId, sensorIds] : subParamMap) {
        const PodVM *pod = channel.podVMMap.find(podId);
        for (const int sensorId : sensorIds) {
            if (const SensorVM *sensor = pod ? pod->sensorVMMap.find(sensorId) : nullptr) {
                for (const ParamVM &param : sensor->dataVMMap)
                    use(param);
            }
        }
    }
}

} // namespace

std::vector<ReportEvent> collectReportEvents(const ReportInput &input, const EventKinds &kinds,
                                             int channelUUID, const std::set<int> &paramUUIDs,
                                             const std::map<int, std::set<int>> &subParamMap,
                                             SystemEvents systemEvents)
{
    std::vector<ReportEvent> events;
    if (const ChannelVM *channel = input.findChannel(channelUUID)) {
        forEachParam(*channel, paramUUIDs, subParamMap,
                     [&](const ParamVM &param) { addEvents(events, input, kinds, channelUUID, param); });
    }
    const auto isInside = [&range = input.window.range](qint64 ms) {
        return ms >= range.startMs && ms <= range.endMs;
    };
    const ExceptionEnumBase manual =
        exceptionKind(ExceptionFamily::ExceptionTypeEnum, ExceptionMember::MANUAL_EVENT);
    if (kinds.contains(manual)) {
        for (const ManualEventDataPointVM &event : input.manualEvents) {
            if (isInside(event.timeMS))
                events.push_back({event.timeMS, manual, event.label()});
        }
    }
    if (systemEvents == SystemEvents::With) {
        for (const ExtendedEventDataPointVM &event : input.trend->systemEventList) {
            if (kinds.contains(event.eventEnum) && isInside(event.timeMS))
                events.push_back({event.timeMS, event.eventEnum, event.label(), event.durationMS()});
        }
    }
    std::ranges::stable_sort(events, {}, &ReportEvent::startMs);
    return events;
}

std::vector<ReportEvent> collectReportEvents(const ReportInput &input, const EventKinds &kinds,
                                             int channelUUID, const std::map<int, std::set<int>> &subParamMap)
{
    std::set<int> paramUUIDs;
    if (const ChannelVM *channel = input.findChannel(channelUUID)) {
        for (const ParamVM &param : channel->dataVMMap)
            paramUUIDs.insert(param.uuid);
    }
    return collectReportEvents(input, kinds, channelUUID, paramUUIDs, subParamMap);
}
