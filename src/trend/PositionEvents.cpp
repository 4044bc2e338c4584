#include "trend/PositionSensor.h"

#include <QtEndian>
#include <algorithm>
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

// A setting lasts until its end record or until another one of its kind. The same one again lets it go on.
template <class Setting>
void takeRecord(std::vector<Setting> &settings, const DeviceEvent &record, qint64 lastDateMs)
{
    const auto endLast = [&] {
        if (!settings.empty())
            settings.back().endTimeMs = std::min(settings.back().endTimeMs, record.timeMs);
    };
    if (record.stateEnum == EventStateEnum::INACTIVE) {
        endLast();
        return;
    }

    Setting next{};
    next.startTimeMs = record.timeMs;
    next.endTimeMs = std::max(record.timeMs, lastDateMs);
    decode(payloadNumber(record), next);
    if (!settings.empty() && isSame(settings.back(), next)) {
        settings.back().endTimeMs = next.endTimeMs;
        return;
    }
    endLast();
    settings.push_back(std::move(next));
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

// An acknowledgement goes on one sample after the alarm that it answers, if there is something left of it by
// then.
void placeAcknowledgements(std::vector<DeviceEvent> &events, std::vector<DeviceEvent> acknowledgements)
{
    for (DeviceEvent &acknowledgement : acknowledgements) {
        const auto alarm = std::find_if(events.begin(), events.end(), [&](const auto &event) {
            return event.kind.value == ExceptionConstants::TURN_DUE_UUID &&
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
    using Event = DeviceEvent;
    using namespace ExceptionConstants;
    orvaneSettingList.clear();
    presentationArray1DataList.clear();
    presentationArray2DataList.clear();
    std::vector<RestrictedZones> restrictedZones;
    std::vector<Event> acknowledgements;

    const qint64 lastDateMs = pairing.lastDateMs;
    EventPairing withSettings = pairing;
    withSettings.handleModifierEvent = [&](const Event &record) {
        switch (record.kind.value) {
        case ORVANE_SETTINGS_UUID:
            takeRecord(orvaneSettingList, record, lastDateMs);
            return true;
        case RESTRICTED_ZONES_UUID:
            takeRecord(restrictedZones, record, lastDateMs);
            return true;
        case ORVANE_PRESENTATION_ZONE_ARRAY_1_UUID:
            takeRecord(presentationArray1DataList, record, lastDateMs);
            return true;
        case ORVANE_PRESENTATION_ZONE_ARRAY_2_UUID:
            takeRecord(presentationArray2DataList, record, lastDateMs);
            return true;
        default:
            return false;
        }
    };
    withSettings.keepClosed = [&](Event &event) {
        if (event.kind.value == TURN_DUE_ACKNOWLEDGE_UUID) {
            acknowledgements.push_back(std::move(event));
            return false;
        }
        if (event.kind.value == RESTRICTED_ZONES_VIOLATED_UUID) {
            const MonitorMode mode =
                orvaneSettingList.empty() ? MonitorMode::HeatMap : orvaneSettingList.back().monitorMode;
            const ViolatedRestrictedZone violated{mode, payloadNumber(event)};
            event.payload = violated.toString();
            if (event.hasExtendedPayload)
                event.eventPayloadData = std::make_shared<ViolatedRestrictedZone>(violated);
        }
        return true;
    };
    events = pairTavrekEvents(std::move(events), withSettings);
    placeAcknowledgements(events, std::move(acknowledgements));
    keepLast(orvaneSettingList, lastDateMs);
    keepLast(restrictedZones, lastDateMs);
    assignZones(orvaneSettingList, restrictedZones);
}
