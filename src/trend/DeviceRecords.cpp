#include "trend/DeviceRecords.h"

#include <QDebug>
#include <algorithm>
#include <set>

namespace {

// Where two devices name different patients for a session, the others of the recording tell whose it is.
std::set<QString> patientsOf(const std::vector<TimeRange> &recording, const std::vector<DeviceSession> &all)
{
    std::set<QString> patients;
    std::set<QString> contradicted;
    for (const DeviceSession &session : all) {
        if (session.patient().isEmpty() || !std::ranges::count(recording, session.range()))
            continue;
        const bool isContradicted = std::ranges::any_of(all, [&session](const DeviceSession &other) {
            return other.range() == session.range() && other.contradicts(session);
        });
        (isContradicted ? contradicted : patients).insert(session.patient());
    }
    return patients.empty() ? contradicted : patients;
}

} // namespace

TimeRange DeviceSession::range() const
{
    return {startTimeMs, startTimeMs + (qint64{numOfRecords} - 1) * samplePeriodSec * 1000};
}

bool DeviceSession::contradicts(const DeviceSession &other) const
{
    return patientLabel.isEmpty() == other.patientLabel.isEmpty() && !patient().isEmpty() &&
           !other.patient().isEmpty() && patient() != other.patient();
}

std::vector<DeviceSession> sessionsOfOthers(const std::vector<DeviceSession> &all,
                                            const std::vector<TimeRange> &recording)
{
    const std::set<QString> patients = patientsOf(recording, all);
    if (patients.empty())
        return {};
    const TimeRange shown{std::ranges::min(recording, {}, &TimeRange::startMs).startMs,
                          std::ranges::max(recording, {}, &TimeRange::endMs).endMs};
    std::vector<DeviceSession> others;
    std::vector<TimeRange> times{shown};
    for (const DeviceSession &session : all) {
        if (session.patient().isEmpty() || patients.contains(session.patient()) ||
            std::ranges::count(recording, session.range()))
            times.push_back({session.startTimeMs, session.range().endMs + SAMPLE_PERIOD_MS});
        else
            others.push_back(session);
    }
    // An alarm may reach into the recording from the sessions beside it, and both devices may report it.
    times = merged(std::move(times));
    const TimeRange time = *std::ranges::lower_bound(times, shown.endMs, {}, &TimeRange::endMs);
    std::erase_if(others, [time](const DeviceSession &session) {
        return session.range().endMs < time.startMs || time.endMs <= session.startTimeMs;
    });
    return others;
}

std::optional<int> SpotCheckRing::oldestRecordIndex() const
{
    if (count <= 0 || count > slotCount)
        return std::nullopt;
    return count < slotCount ? 0 : nextAvailableIndex % slotCount;
}

std::optional<int> SpotCheckRing::newestRecordIndex() const
{
    if (!oldestRecordIndex())
        return std::nullopt;
    return (nextAvailableIndex + slotCount - 1) % slotCount;
}

std::optional<int> SpotCheckRing::getOrderIndex(int i) const
{
    const std::optional<int> oldest = oldestRecordIndex();
    if (!oldest)
        return std::nullopt;
    return (*oldest + i) % slotCount;
}

void SpotCheckRing::printInfo() const
{
    const QByteArray line(77, '-');
    qInfo("%s", line.constData());
    qInfo("Session Records version : %d", version);
    qInfo("Session Records valid slot count : %d", count);
    qInfo("Session Records total slot count : %d", slotCount);
    qInfo("Session Records valid next index : %d", nextAvailableIndex);
    qInfo("Session Records the oldest index : %d, the newest index : %d", oldestRecordIndex().value_or(-1),
          newestRecordIndex().value_or(-1));
    qInfo("%s", line.constData());
}
