// One device's directory of a Tavrek download while it is read: what the readers of its files share.
#pragma once

#include "trend/catalogue/TrendFiles.h"
#include "trenddb/DownloadFiles.h"
#include "trenddb/ParsedTrend.h"

struct TavrekDevice {
    QString path;
    QString serialNumber;     // masks the device's labels; empty when unknown
    QString timeZone;         // of the device
    qint64 clockOffsetMs = 0; // from the device's clock to the computer's, by the time of the download
    TrendSummary info;
    // When it was with other patients than the one whose recording is read; ascending, on the computer's
    // clock.
    std::vector<TimeRange> timesWithOthers{};
    qint32 storedTimeIndex = 0; // info.timeIndex as the device wrote it, before leading pauses are cut off
    DownloadFiles files{};

    bool isPost1007() const { return TrendDBConstants::isPost1007(info.trendVersion); }

    // The records before the trend are of another recording then.
    bool beginsAfterPause() const { return info.timeIndex != storedTimeIndex; }

    bool isWithOthers(qint64 timeMs) const;
    bool hasBeenWithOthers(qint64 timeMs) const // by then
    {
        return !timesWithOthers.empty() && timesWithOthers.front().startMs <= timeMs;
    }

    // Records carry seconds on a counter that stood at twice the time index at the last sample.
    qint64 deviceTimeMs(qint32 counterSeconds) const
    {
        return info.lastCaptureMs + (counterSeconds - qint64(storedTimeIndex) * SAMPLE_PERIOD_SEC) * 1000;
    }
};

// When a device was with the patients of some of its sessions. It is on for a moment before the first sample
// and after the last, so half of each pause belongs to the session beside it.
std::vector<TimeRange> timesOfSessions(const std::vector<DeviceSession> &some,
                                       const std::vector<DeviceSession> &all);

// Devices store a temperature in the unit that they show at the time. The first one gives the parameter its
// unit, and the others are converted.
double temperatureInUnitOf(Parameter &param, double temperature, ParamUnit unit);
