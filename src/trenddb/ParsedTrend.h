// What a download folder holds, read and turned into the catalogue's channels. The application model takes it
// over and makes of it what screens show.
#pragma once

#include "trend/ChannelDataMap.h"
#include "trend/DeviceRecords.h"
#include "trend/SpotChecks.h"

#include <map>

enum class TrendProtocol {
    TAVREK = 1, // a directory for each device
    QZ = 2      // one file of records, trend.prn
};

// A trend database in numbers, read without its samples.
struct TrendSummary {
    int trendVersion = 0;
    qint32 writeIndex = 0; // slot of every sample ring that the device writes next
    qint32 timeIndex = 0;  // samples that the device had counted at the last one
    qint64 lastCaptureMs = 0;
    qint32 currentOnlineSampleCount = 0;
    qint32 totalOnlineSampleCount = 0;           // taken while monitoring
    qint32 totalOnlineAndOfflineSampleCount = 0; // with the periods in which the device was off
    int numOfChannels = 0;
    qint64 startMs = 0; // of the first sample, on the device's clock
    qint64 totalDurationSec = 0;
    std::vector<DeviceSession> sessions;
    int samplePeriodMs = SAMPLE_PERIOD_MS;

    qint64 dataCaptureTimeMs() const { return qint64(totalOnlineSampleCount) * samplePeriodMs; }
};

struct ParsedTrend {
    TrendProtocol protocol = TrendProtocol::TAVREK;
    bool isWhole = true;  // false: the drive did not answer for one of two devices
    QString serialNumber; // of the device; empty when it told none
    QString deviceTimeZone;
    qint64 downloadDateMs = 0;
    qint64 startDateMs = 0;
    qint64 endDateMs = 0; // the download; of a QZ trend the last sample, on the device's clock
    int samplePeriodSec = SAMPLE_PERIOD_SEC;
    int longestPeriodSec = 0; // where samples came at several rates: each stands for all of its period
    qint64 dataCaptureTimeMs = 0;

    ChannelDataMap channelDataMap;
    std::vector<DeviceSession> sessions; // of all devices
    // Tavrek only: the same, and those before a lost one, of which the samples are there.
    std::vector<DeviceSession> everySession;
    DeviceSpotChecks spotChecks;

    TrendSummary summary; // of the hub where two devices were docked
    // Tavrek only: what the devices say of their channels, by channel key, and their names for info types.
    std::map<quint32, DeviceChannel> deviceChannels;
    std::map<quint32, QString> infoTypeNames;
};
