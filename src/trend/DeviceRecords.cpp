#include "trend/DeviceRecords.h"

#include <QDebug>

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
