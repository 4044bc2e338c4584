#include "trend/Events.h"

#include "trend/catalogue/InfoTypes.h"

#include <algorithm>
#include <limits>
#include <map>

namespace {

bool startsEarlier(const DeviceEvent &a, const DeviceEvent &b)
{
    return a.timeMs < b.timeMs;
}

void endAt(DeviceEvent &event, qint64 endMs)
{
    event.endDateMs = std::max(event.timeMs, endMs);
}

// Takes records by time.
class TavrekPairing {
public:
    explicit TavrekPairing(const EventPairing &pairing)
        : m_pairing(pairing), m_recordingEnd(pairing.recordingEndsMs.begin())
    {}

    void take(DeviceEvent &record);
    std::vector<DeviceEvent> finish();

private:
    void close(DeviceEvent &event, qint64 endMs);
    void endRecordingsBefore(qint64 timeMs);

    const EventPairing &m_pairing;
    std::vector<qint64>::const_iterator m_recordingEnd; // of the recording that goes on
    std::vector<DeviceEvent> m_events;
    // By kind. The label belongs to it: the sensors of a channel share the numbers of their events.
    std::map<std::pair<qint64, QString>, DeviceEvent> m_open;
};

void TavrekPairing::take(DeviceEvent &record)
{
    endRecordingsBefore(record.timeMs);
    const std::optional<qint64> firstDateMs = m_pairing.firstDateMs;
    const std::pair kind(record.kind.value, record.kind.label);
    const auto open = m_open.find(kind);
    const bool isOpen = open != m_open.end();
    switch (record.stateEnum) {
    case EventStateEnum::ACTIVE:
        if (!isOpen) {
            m_open.emplace(kind, std::move(record));
        } else if (open->second.statusEnum != record.statusEnum &&
                   (!firstDateMs || open->second.timeMs < record.timeMs)) {
            close(open->second, record.timeMs - SAMPLE_PERIOD_MS);
            open->second = std::move(record);
        }
        break;
    case EventStateEnum::INACTIVE:
        if (!isOpen)
            break;
        if (open->second.timeMs < record.timeMs && (!firstDateMs || open->second.timeMs >= *firstDateMs))
            close(open->second, record.timeMs);
        m_open.erase(open);
        break;
    case EventStateEnum::ONE_SHOT:
        m_events.push_back(std::move(record));
        break;
    case EventStateEnum::UNKNOWN:
        if (!isOpen)
            break;
        close(open->second, record.timeMs);
        m_open.erase(open);
        break;
    }
}

std::vector<DeviceEvent> TavrekPairing::finish()
{
    endRecordingsBefore(std::numeric_limits<qint64>::max());
    for (auto &[kind, event] : m_open)
        close(event, m_pairing.lastDateMs);
    std::stable_sort(m_events.begin(), m_events.end(), startsEarlier);
    return std::move(m_events);
}

void TavrekPairing::close(DeviceEvent &event, qint64 endMs)
{
    endAt(event, endMs);
    m_events.push_back(std::move(event));
}

void TavrekPairing::endRecordingsBefore(qint64 timeMs)
{
    const auto end = m_pairing.recordingEndsMs.end();
    // A monitor may be on for a moment after its last sample.
    for (; m_recordingEnd != end && *m_recordingEnd < timeMs - SAMPLE_PERIOD_MS; ++m_recordingEnd) {
        for (auto open = m_open.begin(); open != m_open.end();) {
            const auto next = std::next(open);
            if (!outlastsPauses(open->second.infoType, open->second.typeEnum)) {
                close(open->second, *m_recordingEnd);
                m_open.erase(open);
            }
            open = next;
        }
    }
}

} // namespace

bool outlastsPauses(quint32 infoType, EventTypeEnum type)
{
    using namespace TrendDBConstants;
    switch (infoType) {
    case INFOTYPE_EVENT_SYSTEM_MODE:
    case INFOTYPE_EVENT_INST_PATIENT_ADMIT_STATE:
    case INFOTYPE_EVENT_DEVICE_CONNECT_STATUS:
    case INFOTYPE_EVENT_DS_CORVIN_4_ARBEL_DOCKED:
    case INFOTYPE_EVENT_ZORB_UNIT_OF_MEASURE:
    case INFOTYPE_EVENT_ALARM_SORRIT_TRENDING_DOWN_ENABLE:
    case INFOTYPE_EVENT_ORVANE_MONITOR_PRESENTATION:
        return true;
    }
    return type == EventTypeEnum::MODIFIER;
}

std::vector<DeviceEvent> pairTavrekEvents(std::vector<DeviceEvent> records, const EventPairing &rules)
{
    std::stable_sort(records.begin(), records.end(), startsEarlier);
    TavrekPairing pairing(rules);
    for (DeviceEvent &record : records)
        pairing.take(record);
    return pairing.finish();
}

std::vector<DeviceEvent> closeQZEvents(std::vector<DeviceEvent> events, qint64 lastDateMs)
{
    std::stable_sort(events.begin(), events.end(), startsEarlier);
    for (DeviceEvent &event : events) {
        if (!event.endDateMs)
            endAt(event, lastDateMs);
    }
    return events;
}
