// What a Tavrek trend database says of itself: its channels, its sessions and the ring of its session
// records. The parser reads these first and then makes channels and spot checks of them.
#pragma once

#include "trend/Samples.h"
#include "trend/catalogue/TrendEnums.h"
#include "trend/catalogue/ValueTypes.h"

#include <optional>
#include <set>
#include <vector>

struct DeviceParameter {
    quint32 parameterInfoType = 0;
    TrendDBDataTypeEnum trendDBDataType = TrendDBDataTypeEnum::ERROR;
    std::optional<double> invalidValue; // marks a slot without a sample; absent where no value can
};

struct DeclaredEventKind {
    quint32 eventInfoType = 0;
    TrendDBDataTypeEnum dataType = TrendDBDataTypeEnum::ERROR; // of the event's payload
};

struct DeviceChannel {
    quint32 channelInfoType = 0;
    quint32 eventRecordIndex = 0;   // slot of the event ring that the device writes next
    bool eventsHaveWrapped = false; // the oldest event follows the newest
    std::vector<DeviceParameter> channelParamList;
    std::vector<DeclaredEventKind> channelEventInfoList;
};

// A stretch of monitoring.
struct DeviceSession {
    int numOfRecords = 0;
    int pausePeriods = 0; // without a record, until the next session
    int samplePeriodSec = SAMPLE_PERIOD_SEC;
    qint64 startTimeMs = 0;
    TrendMode trendMode = TrendMode::UNDEFINED;
    quint8 trendFlag = 0;
    QString patientLabel{}; // empty when the device gave none, or when it cannot be decoded
    QString sessionLabel{};
    bool isLostSession = false;       // the device lost its record
    std::set<int> measuredChannels{}; // which have samples of this device then; told of an import alone

    TimeRange range() const; // from its first sample to the last
    // Whom it names; empty when it names nobody.
    const QString &patient() const { return patientLabel.isEmpty() ? sessionLabel : patientLabel; }
    // Names another patient. A session's label beside a patient's does not.
    bool contradicts(const DeviceSession &other) const;

    bool operator==(const DeviceSession &) const = default;
};

// A recording is one session, or several that the user combined, and is known by their ranges. Answers what
// devices recorded for patients whom it does not name, in its time and in that of its alarms; nothing when it
// names nobody.
std::vector<DeviceSession> sessionsOfOthers(const std::vector<DeviceSession> &all,
                                            const std::vector<TimeRange> &recording);

struct SpotCheckRing {
    int version = 0;
    int count = 0;     // slots that hold a record
    int slotCount = 0; // slots in the file
    int nextAvailableIndex = 0;

    // Absent for a ring without records, and for one that claims more records than it has slots.
    std::optional<int> oldestRecordIndex() const;
    std::optional<int> newestRecordIndex() const;
    std::optional<int> getOrderIndex(int i) const; // slot of the i-th record, oldest first

    void printInfo() const;
};
