// One device's directory of a Tavrek download while it is read: what the readers of its files share.
#pragma once

#include "trend/catalogue/TrendFiles.h"
#include "trenddb/DownloadFiles.h"
#include "trenddb/ParsedTrend.h"

// A patient's time at a device: what it recorded of him without a pause.
struct PatientStay {
    qint64 startMs = 0; // before the first sample, for the device is on for a moment
    qint64 endMs = 0;   // behind the last one; the next stay may start here
    qint64 lastSampleMs = 0;
};

struct TavrekDevice {
    QString path;
    bool isHub = false;       // else the monitor docked in it
    QString serialNumber;     // masks the device's labels; empty when unknown
    QString timeZone;         // of the device
    qint64 clockOffsetMs = 0; // from the device's clock to the computer's, by the time of the download
    TrendSummary info;
    std::vector<PatientStay> stays{}; // without those of others; ascending, on the computer's clock
    qint32 storedTimeIndex = 0; // info.timeIndex as the device wrote it, before leading pauses are cut off
    DownloadFiles files{};

    bool isPost1007() const { return TrendDBConstants::isPost1007(info.trendVersion); }

    // The records before the trend are of another recording then.
    bool beginsAfterPause() const { return info.timeIndex != storedTimeIndex; }

    const PatientStay *stayFrom(qint64 timeMs) const; // the one then, or else the next; null: none
    bool isWithOthers(qint64 timeMs) const
    {
        const PatientStay *stay = stayFrom(timeMs);
        return !stay || timeMs < stay->startMs;
    }

    // Records carry seconds on a counter that stood at twice the time index at the last sample.
    qint64 deviceTimeMs(qint32 counterSeconds) const
    {
        return info.lastCaptureMs + (counterSeconds - qint64(storedTimeIndex) * SAMPLE_PERIOD_SEC) * 1000;
    }
};

// `sessions` are those of one device.
std::vector<PatientStay> staysOf(const std::vector<DeviceSession> &sessions,
                                 const std::vector<DeviceSession> &others);

// Devices store a temperature in the unit that they show at the time. The first one gives the parameter its
// unit, and the others are converted.
double temperatureInUnitOf(Parameter &param, double temperature, ParamUnit unit);
