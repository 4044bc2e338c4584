/*
 * Gathers the events of a report from three sources into one list ordered by start. Alarms and
 * exceptions come from the parameters that forEachParam selects, notes from the input's manual
 * events, and system events from the trend if they are wanted. The wanted kinds filter all three.
 * The two functions on kinds build or widen such a set beforehand; collectEvents itself does not
 * widen it.
 */
#include "reports/computation/CollectEvents.h"

#include "trend/catalogue/Channels.h"

#include <algorithm>

namespace {

void addEvents(std::vector<ReportEvent> &events, const ReportInput &input, const EventKinds &kinds,
               int channelId, const Parameter &param)
{
    for (const DeviceEvent *event : input.window.eventsOf(param, channelId)) {
        if (kinds.contains(event->kind))
            events.push_back({event->timeMs, event->kind, event->label(), event->durationMs(), param.id,
                              event->statusEnum, event->payload});
    }
}

// Regional oximetry is chosen by pod and sensor: there paramIds has no effect, and without sensors
// nothing is visited. For other channels absent paramIds mean every parameter, while an empty set
// means none.
template <class Use> void forEachParam(const Channel &channel, const WantedEvents &wanted, Use use)
{
    if (channel.id != ChannelConstants::CHANNEL_REGOX_ID) {
        for (const Parameter &param : channel.params) {
            if (!wanted.paramIds || wanted.paramIds->contains(param.id))
                use(param);
        }
        return;
    }
    for (const auto &[podId, sensorIds] : wanted.sensors) {
        // A pod or sensor that the channel does not have is passed over.
        const RegOxPod *pod = channel.pods.find(podId);
        for (const int sensorId : sensorIds) {
            if (const RegOxSensor *sensor = pod ? pod->sensors.find(sensorId) : nullptr) {
                for (const Parameter &param : sensor->params)
                    use(param);
            }
        }
    }
}

EventKind generic(EventMember member)
{
    return eventKind(EventFamily::Generic, member);
}

} // namespace

EventKinds arrhythmiasAndApnea()
{
    EventKinds kinds = eventKinds(EventFamily::EcgRR, {EventMember::APNEA});
    for (const EventKind &kind : list(EventFamily::EcgHR))
        kinds.insert(kind);
    // Low and high alarms have to be chosen by themselves, so they are taken out after the whole
    // family went in.
    kinds.erase(generic(EventMember::ALARM_LOW));
    kinds.erase(generic(EventMember::ALARM_HIGH));
    return kinds;
}

EventKinds withKindredAlarms(EventKinds kinds)
{
    using enum EventMember;
    const bool hasLow = kinds.contains(generic(ALARM_LOW));
    const bool hasHigh = kinds.contains(generic(ALARM_HIGH));
    // Low alarms also bring TRENDING_DOWN; high alarms have no such counterpart here.
    if (hasLow)
        kinds.insert({generic(TRENDING_DOWN), generic(TEMP_CEL_ALARM_LOW_SUSPENDABLE),
                      generic(TEMP_FAH_ALARM_LOW_SUSPENDABLE)});
    if (hasHigh)
        kinds.insert({generic(TEMP_CEL_ALARM_HIGH_SUSPENDABLE), generic(TEMP_FAH_ALARM_HIGH_SUSPENDABLE)});
    // Either choice brings in all of these. As the set has neither the generic low nor the generic
    // high alarm, asking for one does not add the other.
    if (hasLow || hasHigh)
        kinds.merge(arrhythmiasAndApnea());
    return kinds;
}

std::vector<ReportEvent> collectEvents(const ReportInput &input, const WantedEvents &wanted)
{
    std::vector<ReportEvent> events;
    const EventKinds &kinds = wanted.kinds;
    // An unknown channel yields no alarms, but notes and system events are still collected.
    if (const Channel *channel = input.findChannel(wanted.channelId)) {
        forEachParam(*channel, wanted,
                     [&](const Parameter &param) { addEvents(events, input, kinds, channel->id, param); });
    }
    const TimeRange &window = input.window.range;
    const EventKind manual = generic(EventMember::MANUAL_EVENT);
    if (kinds.contains(manual)) {
        for (const PlacedEvent &event : input.manualEvents) {
            // Notes have no duration, parameter or status; their fields keep the defaults.
            if (isShown(event.time(), window))
                events.push_back({event.timeMs, manual, event.label()});
        }
    }
    if (wanted.withSystemEvents) {
        for (const DeviceEvent &event : input.trend->systemEventList) {
            if (kinds.contains(event.kind) && isShown(event.time(), window))
                events.push_back({event.timeMs, event.kind, event.label(), event.durationMs()});
        }
    }
    // Stable, so events that start together stay in the order of collection: parameters, then
    // notes, then system events.
    std::ranges::stable_sort(events, {}, &ReportEvent::startMs);
    return events;
}
