#include "trend/PositionSensor.h"

#include <QtEndian>
#include <algorithm>
#include <functional>
#include <iterator>
#include <limits>

using Orvane::MonitorMode;

namespace {

// The number in a payload's text. Some kinds are signed there, and 0 may be an empty text.
quint32 payloadNumber(const DeviceEvent &event)
{
    return static_cast<quint32>(event.payload.toLongLong());
}

void decode(quint32 payload, OrvaneSetting &setting)
{
    setting.riskFactorDuration = static_cast<Orvane::RiskFactorDecayRate>(payload >> 24);
    setting.monitorMode = static_cast<MonitorMode>(payload >> 16 & 0xFF);
    setting.supineWidth = payload >> 8 & 0xFF;
    setting.uprightAngle = payload & 0xFF;
}

void decode(quint32 payload, RestrictedZones &zones)
{
    zones.zones = payload;
}

void decode(quint32 payload, PresentationZoneArray &array)
{
    qToBigEndian(payload, array.data.data());
}

bool isSame(const OrvaneSetting &a, const OrvaneSetting &b)
{
    return a.riskFactorDuration == b.riskFactorDuration && a.monitorMode == b.monitorMode &&
           a.supineWidth == b.supineWidth && a.uprightAngle == b.uprightAngle;
}

bool isSame(const RestrictedZones &a, const RestrictedZones &b)
{
    return a.zones == b.zones;
}

bool isSame(const PresentationZoneArray &a, const PresentationZoneArray &b)
{
    return a.data == b.data;
}

// Takes the events that pass out of the list. Both keep their order.
template <class Test> std::vector<DeviceEvent> takeOut(std::vector<DeviceEvent> &events, Test passes)
{
    const auto taken = std::stable_partition(events.begin(), events.end(), std::not_fn(passes));
    std::vector<DeviceEvent> result(std::make_move_iterator(taken), std::make_move_iterator(events.end()));
    events.erase(taken, events.end());
    return result;
}

// A setting lasts until its end record or until another one of its kind. The same one again lets it go on.
template <class Setting>
std::vector<Setting> settingsFrom(const std::vector<DeviceEvent> &records, qint64 lastDateMs)
{
    std::vector<Setting> settings;
    for (const DeviceEvent &record : records) {
        const bool begins = record.stateEnum != EventStateEnum::INACTIVE;
        Setting next{};
        next.startTimeMs = record.timeMs;
        next.endTimeMs = std::max(record.timeMs, lastDateMs);
        decode(payloadNumber(record), next);
        if (begins && !settings.empty() && isSame(settings.back(), next)) {
            settings.back().endTimeMs = next.endTimeMs;
            continue;
        }
        if (!settings.empty())
            settings.back().endTimeMs = std::min(settings.back().endTimeMs, record.timeMs);
        if (begins)
            settings.push_back(std::move(next));
    }
    return settings;
}

// What applies after the last end record is not known, so the last setting stays in force.
template <class Setting> void keepLast(std::vector<Setting> &settings, qint64 lastDateMs)
{
    if (!settings.empty())
        settings.back().endTimeMs = std::max(settings.back().startTimeMs, lastDateMs);
}

// Every setting gets the zones of its time, because it says where they lie. Those from before the first
// setting are the first one's.
void assignZones(std::vector<OrvaneSetting> &settings, const std::vector<RestrictedZones> &records)
{
    auto first = records.begin();
    for (auto setting = settings.begin(); setting != settings.end(); ++setting) {
        const auto next = std::next(setting);
        const qint64 from =
            setting == settings.begin() ? std::numeric_limits<qint64>::min() : setting->startTimeMs;
        const qint64 to = next == settings.end() ? std::numeric_limits<qint64>::max() : next->startTimeMs;

        while (first != records.end() && first->endTimeMs <= from)
            ++first;
        for (auto zones = first; zones != records.end() && zones->startTimeMs < to; ++zones) {
            const qint64 start = std::max(zones->startTimeMs, from);
            const qint64 end = std::min(zones->endTimeMs, to);
            if (start < end)
                setting->restrictedZones.push_back({start, end, zones->zones});
        }
    }
}

// The payload of a restricted-zone alarm is read by the monitor's mode in the last moment of the alarm.
void nameViolatedZones(DeviceEvent &alarm, const std::vector<OrvaneSetting> &settings)
{
    const qint64 lastMomentMs = std::max(alarm.timeMs, *alarm.endDateMs - 1);
    const auto next = std::ranges::upper_bound(settings, lastMomentMs, {}, &OrvaneSetting::startTimeMs);
    const MonitorMode mode = next == settings.begin() ? MonitorMode::HeatMap : std::prev(next)->monitorMode;
    const ViolatedRestrictedZone violated{mode, payloadNumber(alarm)};
    alarm.payload = violated.toString();
    if (alarm.hasExtendedPayload)
        alarm.eventPayloadData = std::make_shared<ViolatedRestrictedZone>(violated);
}

// An acknowledgement goes on one sample after the alarm that it answers, if there is something left of it by
// then.
void placeAcknowledgements(std::vector<DeviceEvent> &events, std::vector<DeviceEvent> acknowledgements)
{
    for (DeviceEvent &acknowledgement : acknowledgements) {
        const auto alarm = std::find_if(events.begin(), events.end(), [&](const auto &event) {
            return event.kind.value == ExceptionConstants::TURN_DUE_ID &&
                   event.timeMs <= acknowledgement.timeMs && acknowledgement.timeMs <= event.endDateMs;
        });
        if (alarm != events.end()) {
            acknowledgement.timeMs = *alarm->endDateMs + SAMPLE_PERIOD_MS;
            if (acknowledgement.durationMs() <= SAMPLE_PERIOD_MS)
                continue;
        }
        events.push_back(std::move(acknowledgement));
    }
    std::stable_sort(events.begin(), events.end(),
                     [](const auto &a, const auto &b) { return a.timeMs < b.timeMs; });
}

} // namespace

void PositionParameter::pairEvents(const EventPairing &pairing)
{
    using namespace ExceptionConstants;
    const qint64 lastDateMs = pairing.lastDateMs;
    std::ranges::stable_sort(events, {}, &DeviceEvent::timeMs);
    const auto settingRecords = [this](int kind) {
        return takeOut(events, [kind](const DeviceEvent &record) {
            return record.typeEnum == EventTypeEnum::MODIFIER && record.kind.value == kind;
        });
    };
    orvaneSettingList = settingsFrom<OrvaneSetting>(settingRecords(ORVANE_SETTINGS_ID), lastDateMs);
    auto restrictedZones = settingsFrom<RestrictedZones>(settingRecords(RESTRICTED_ZONES_ID), lastDateMs);
    presentationArray1DataList =
        settingsFrom<PresentationZoneArray>(settingRecords(ORVANE_PRESENTATION_ZONE_ARRAY_1_ID), lastDateMs);
    presentationArray2DataList =
        settingsFrom<PresentationZoneArray>(settingRecords(ORVANE_PRESENTATION_ZONE_ARRAY_2_ID), lastDateMs);
    keepLast(orvaneSettingList, lastDateMs);
    keepLast(restrictedZones, lastDateMs);
    assignZones(orvaneSettingList, restrictedZones);

    events = pairTavrekEvents(std::move(events), pairing);
    // One-shot events have no end, and stay as they are.
    for (DeviceEvent &event : events) {
        if (event.kind.value == RESTRICTED_ZONES_VIOLATED_ID && event.endDateMs)
            nameViolatedZones(event, orvaneSettingList);
    }
    std::vector<DeviceEvent> acknowledgements = takeOut(events, [](const DeviceEvent &event) {
        return event.kind.value == TURN_DUE_ACKNOWLEDGE_ID && event.endDateMs;
    });
    placeAcknowledgements(events, std::move(acknowledgements));
}
