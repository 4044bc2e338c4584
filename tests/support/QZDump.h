// Writes the dumps of QZ devices. Each function gives the bytes of one record; a test strings them together.
#pragma once

#include "trend/DownloadInfo.h"
#include "trenddb/QZFormat.h"

struct QZValues {
    int spo2 = 97;
    int pr = 60;
    int piHundredths = 150;
    int ulvo = 20;
    int brenn = 14;
};

struct QZDifference {
    int spo2 = 0;
    int pr = 0;
    int piHundredths = 0;
    int ulvo = 0;
    int brenn = 0;
};

struct QZStart {
    QString time; // "2024-03-05 12:00:00" on the device's clock
    QZValues values{};
    QZFlagWords flags{};
    int samplePeriodSec = 2;
    DataRecordType type = DataRecordType::HOST_START_WITH_TIMESTAMP;
};

QByteArray qzHostStart(const QZStart &start);
QByteArray qzSample(const QZValues &values = {});
QByteArray qzCompressed(const std::vector<QZDifference> &samples); // 1 to 6
QByteArray qzBoardException(const QZFlagWords &flags);             // without host events
QByteArray qzHostEvents(int temperatureTenths, quint32 flags = 0);
QByteArray qzNop();

// With the header before the records.
QByteArray qzDump(const QByteArray &records);
QByteArray qzDumpOfAllRecordTypes();

void writeQZDownload(const QString &folder, const QByteArray &dump);
