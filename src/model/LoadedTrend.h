// A download as the program shows it: what its parser read, filtered, paired and checked. TrendLoader makes
// it on a worker thread; nobody changes it afterwards, and whoever needs it longer keeps the pointer.
#pragma once

#include "model/DeclaredEvents.h"
#include "trend/ChannelDataMap.h"
#include "trend/DeviceRecords.h"
#include "trend/SpotChecks.h"

struct LoadedTrend {
    QString folder;       // the download folder
    bool isWhole = true;  // false: the drive did not answer for one of two devices
    QString serialNumber; // of the device; empty when it told none
    QString timeZone;     // of the device
    qint64 downloadDateMs = 0;
    qint64 startMs = 0; // the first sample
    qint64 endMs = 0;   // the download; of a QZ trend the last sample
    int samplePeriodSec = SAMPLE_PERIOD_SEC;
    int longestPeriodSec = 0; // where samples came at several rates: each stands for all of its period
    qint64 dataCaptureTimeMs = 0;

    ChannelDataMap channelDataMap;     // the channels that can be shown
    std::vector<int> excludedChannels; // they hold data, and lack the events without which it means nothing
    // Of channels that recorded events and no data. The export lists them.
    std::map<int, std::vector<DeviceEvent>> eventsOfEmptyChannels;
    std::vector<DeviceEvent> systemEventList;
    std::vector<PlacedEvent> deviceAddedManualEventList; // without those that the user added

    std::vector<DeviceSession> sessions; // each once, also when several devices recorded it
    DeviceSpotChecks spotChecks;
    DeclaredEvents declaredEvents;

    // Two devices may have recorded different patients at a time. A trend is loaded for one recording, then,
    // and has nothing of the others. Empty: for an import, with all.
    std::vector<TimeRange> recording;
    std::vector<DeviceSession> everySession; // of each device, by the names that either of them knows
    std::vector<TimeRange> emptySessions;    // of an import: all that was measured then is another patient's

    bool serves(const std::vector<TimeRange> &otherRecording) const; // as it is
    bool holdsSamplesOf(TimeRange session) const;
};

// The device's events and the user's, by time.
std::vector<PlacedEvent> allManualEvents(const LoadedTrend &trend, const std::vector<PlacedEvent> &userAdded);
