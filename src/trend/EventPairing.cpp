#include "trend/Events.h"

#include <algorithm>
#include <array>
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

struct OpenEvent {
    DeviceEvent event;
    std::array<qint64, 2> untilMs{}; // as the docked monitor reports it, and as the hub does

    qint64 endMs() const { return std::ranges::max(untilMs); }
    // By the device of the record, and in the same recording.
    bool isReportedWith(const DeviceEvent &record) const
    {
        return untilMs[record.isOfHub] >= record.recordingEndMs;
    }
};

// Takes records by time.
class TavrekPairing {
public:
    explicit TavrekPairing(const EventPairing &pairing) : m_pairing(pairing) {}

    void take(DeviceEvent &record);
    std::vector<DeviceEvent> finish();

private:
    // The label belongs to it: the sensors of a channel share the numbers of their events.
    using Kind = std::pair<qint64, QString>;

    void begin(const Kind &kind, DeviceEvent &record);
    void end(const Kind &kind, const DeviceEvent &record);
    void close(DeviceEvent &event, qint64 endMs);

    const EventPairing &m_pairing;
    std::vector<DeviceEvent> m_events;
    std::map<Kind, OpenEvent> m_open;
};

void TavrekPairing::take(DeviceEvent &record)
{
    if (record.stateEnum == EventStateEnum::ONE_SHOT) {
        m_events.push_back(std::move(record));
        return;
    }
    const Kind kind(record.kind.value, record.kind.label);
    const auto open = m_open.find(kind);
    if (open != m_open.end() && open->second.endMs() < record.timeMs &&
        !open->second.isReportedWith(record)) {
        close(open->second.event, open->second.endMs());
        m_open.erase(open);
    }
    if (record.stateEnum == EventStateEnum::ACTIVE)
        begin(kind, record);
    else
        end(kind, record);
}

void TavrekPairing::begin(const Kind &kind, DeviceEvent &record)
{
    const auto [place, isNew] = m_open.try_emplace(kind);
    auto &[event, untilMs] = place->second;
    untilMs[record.isOfHub] = record.recordingEndMs;
    if (isNew) {
        event = std::move(record);
    } else if (event.statusEnum != record.statusEnum &&
               (!m_pairing.firstDateMs || event.timeMs < record.timeMs)) {
        close(event, record.timeMs - SAMPLE_PERIOD_MS);
        event = std::move(record);
    }
}

void TavrekPairing::end(const Kind &kind, const DeviceEvent &record)
{
    const auto open = m_open.find(kind);
    if (open == m_open.end())
        return;
    if (open->second.isReportedWith(record))
        open->second.untilMs[record.isOfHub] = record.timeMs;
    if (open->second.untilMs[!record.isOfHub] >= record.timeMs)
        return; // the other device still reports it
    DeviceEvent &event = open->second.event;
    const std::optional<qint64> firstDateMs = m_pairing.firstDateMs;
    if (record.stateEnum == EventStateEnum::UNKNOWN ||
        (event.timeMs < record.timeMs && (!firstDateMs || event.timeMs >= *firstDateMs)))
        close(event, record.timeMs);
    m_open.erase(open);
}

std::vector<DeviceEvent> TavrekPairing::finish()
{
    for (auto &[kind, open] : m_open)
        close(open.event, std::min(open.endMs(), m_pairing.lastDateMs));
    std::stable_sort(m_events.begin(), m_events.end(), startsEarlier);
    return std::move(m_events);
}

void TavrekPairing::close(DeviceEvent &event, qint64 endMs)
{
    endAt(event, endMs);
    m_events.push_back(std::move(event));
}

} // namespace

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
