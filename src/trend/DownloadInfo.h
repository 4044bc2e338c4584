// What is known of a download beside the trend itself: when it was made and from which devices. It is written
// into the download's folder once all files have come, and the parsers read it there.
#pragma once

#include "foundation/DateTimeFormatter.h"
#include "foundation/RecordFile.h"

struct DownloadInfo {
    std::optional<qint64> downloadTimeMs; // absent: no parser can place the trend in time
    QString serialNumber;                 // empty when unknown
    QString deviceTimeZone = QLatin1String(GMT);
    std::optional<QString> attachedCorvin4SerialNumber;
    std::optional<QString> attachedZmSerialNumber;
};

struct DownloadInfoContent {
    RecordState state; // Foreign: neither a record nor the older form
    DownloadInfo info; // what the file tells, when it was read
};

// Both throw FileError; for reading, a missing file is none.
DownloadInfoContent readDownloadInfo(const QString &downloadFolder);
void writeDownloadInfo(const QString &downloadFolder, const DownloadInfo &info);
