// Writes the downloads of Tavrek devices: a test says in a few lines what the device recorded.
#pragma once

#include "trend/DownloadInfo.h"
#include "trend/catalogue/TrendEnums.h"
#include "trend/catalogue/TrendFiles.h"
#include "trend/catalogue/ValueTypes.h"

#include <vector>

struct TavrekParam {
    quint32 infoType;
    std::vector<double> samples; // as the device stores them (375 for 37.5), oldest first
    TrendDBDataTypeEnum type = TrendDBDataTypeEnum::UINT16;
    double invalidValue = 0; // also fills the unused slots of the ring
};

struct TavrekEvent {
    quint32 infoType;
    qint32 counterSec; // on the device's counter, which stands at 2 x timeIndex at the last sample
    EventStateEnum state = EventStateEnum::ONE_SHOT;
    qint32 payload = 0;
    TrendDBDataTypeEnum payloadType = TrendDBDataTypeEnum::INT32;
    EventTypeEnum type = EventTypeEnum::ALARM;
    EventStatusEnum status = EventStatusEnum::AUDIO_AND_VISUAL;
    qint16 previousRepeat = 0; // how many records before this one the same kind was reported; 0: none
};

struct TavrekChannel {
    quint32 key;
    std::vector<TavrekParam> params{};
    std::vector<TavrekEvent> events{};         // in the order of the ring's slots
    std::optional<quint32> eventRecordIndex{}; // unless the ring ends with the last event
    std::vector<QByteArray> payloadTexts{};    // Payload.dat, 128 bytes each
    bool hasEventFiles = true;
};

struct TavrekSession {
    qint32 on;
    qint32 off = 0;
    QString patientLabel{};
    QString sessionLabel{};
    TrendMode mode = TrendMode::CONTINUOUS;
    bool isLost = false; // the device left its record blank
};

struct TavrekDirectory {
    std::vector<TavrekSession> sessions;
    std::vector<TavrekChannel> channels{};
    qint32 lastCaptureSec = 1600000000;
    std::optional<qint32> timeIndex{};  // unless the device counted from the first session on
    std::optional<qint32> writeIndex{}; // unless the rings were filled from their first slot on
    int version = TrendDBConstants::TREND_VERSION_1010;
    QString serialNumber{};                              // masks the labels
    std::vector<std::pair<quint32, QByteArray>> names{}; // of info types, beside a plain one for each in use
    QByteArray zraParameters{};                          // describe connectivity devices, if there are any
};

// `path` is that of the device's directory: Trend or TrendRemote in the download.
void writeTavrekDirectory(const QString &path, const TavrekDirectory &device);

// A download with the hub's directory alone. Unless `info` says otherwise, it was made as the recording
// ended.
void writeTavrekDownload(const QString &folder, const TavrekDirectory &hub);
void writeTavrekDownload(const QString &folder, const TavrekDirectory &hub, const DownloadInfo &info);

QByteArray maskedLabel(const QString &serialNumber, const QString &label, int size);
