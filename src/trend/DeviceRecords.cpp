#include "trend/DeviceRecords.h"

#include <QDebug>
#include <algorithm>
#include <set>

TimeRange DeviceSession::range() const
{
    return {startTimeMs, startTimeMs + (qint64{numOfRecords} - 1) * samplePeriodSec * 1000};
}

std::vector<DeviceSession> sessionsOfOthers(const std::vector<DeviceSession> &all,
                                            const std::vector<TimeRange> &recording)
{
    std::set<QString> patients;
    for (const DeviceSession &session : all) {
        if (!session.patient().isEmpty() && std::ranges::count(recording, session.range()))
            patients.insert(session.patient());
    }
    std::vector<DeviceSession> others;
    if (patients.empty())
        return others;
    const qint64 startMs = std::ranges::min(recording, {}, &TimeRange::startMs).startMs;
    const qint64 endMs = std::ranges::max(recording, {}, &TimeRange::endMs).endMs;
    std::ranges::copy_if(all, std::back_inserter(others), [&](const DeviceSession &session) {
        return !session.patient().isEmpty() && !patients.contains(session.patient()) &&
               session.startTimeMs <= endMs && session.range().endMs >= startMs;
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
