#include "trend/DownloadInfo.h"

#include "foundation/ByteReader.h"
#include "trend/catalogue/TrendFiles.h"

namespace {

const QString DOWNLOAD_TIME = QStringLiteral("downloadTimeMS");
const QString SERIAL_NUMBER = QStringLiteral("serialNumber");
const QString TIME_ZONE = QStringLiteral("deviceTimeZone");
const QString CORVIN_4_SERIAL_NUMBER = QStringLiteral("attachedVennetSerialNumber");
const QString ZM_SERIAL_NUMBER = QStringLiteral("attachedZmSerialNumber");

QString infoFile(const QString &downloadFolder)
{
    return downloadFolder + QLatin1Char('/') + QLatin1String(TrendDBConstants::TREND_DATA_INFO_FILE_NAME);
}

// Zero and NaN were written where no time was known; what lies beyond the year 9999 is no time at all.
std::optional<qint64> checkedTime(double ms)
{
    constexpr double END_OF_YEAR_9999 = 253402300799999;
    if (!(ms >= 1 && ms <= END_OF_YEAR_9999))
        return std::nullopt;
    return static_cast<qint64>(ms);
}

template <class T> QCborValue valueOrNull(const std::optional<T> &value)
{
    return value ? QCborValue(*value) : QCborValue(nullptr);
}

} // namespace

DownloadInfoContent readDownloadInfo(const QString &downloadFolder)
{
    const RecordContent content = readRecordFile(infoFile(downloadFolder));
    DownloadInfo info;

    // The older form ends in the bare download time.
    constexpr int TIME_BYTES = sizeof(double);
    if (content.state == RecordState::Foreign && content.bytes.size() >= TIME_BYTES) {
        const QByteArray time = content.bytes.right(TIME_BYTES);
        info.downloadTimeMs = checkedTime(ByteReader(time).readBigEndian<double>());
        return {RecordState::Read, info};
    }
    if (content.state != RecordState::Read)
        return {content.state, info};

    info.downloadTimeMs = checkedTime(numberField(content.fields, DOWNLOAD_TIME).value_or(0));
    info.serialNumber = textField(content.fields, SERIAL_NUMBER).value_or(info.serialNumber);
    info.deviceTimeZone = textField(content.fields, TIME_ZONE).value_or(info.deviceTimeZone);
    info.attachedCorvin4SerialNumber = textField(content.fields, CORVIN_4_SERIAL_NUMBER);
    info.attachedZmSerialNumber = textField(content.fields, ZM_SERIAL_NUMBER);
    return {RecordState::Read, info};
}

void writeDownloadInfo(const QString &downloadFolder, const DownloadInfo &info)
{
    writeRecordFile(infoFile(downloadFolder),
                    {{DOWNLOAD_TIME, valueOrNull(info.downloadTimeMs)},
                     {SERIAL_NUMBER, info.serialNumber},
                     {TIME_ZONE, info.deviceTimeZone},
                     {CORVIN_4_SERIAL_NUMBER, valueOrNull(info.attachedCorvin4SerialNumber)},
                     {ZM_SERIAL_NUMBER, valueOrNull(info.attachedZmSerialNumber)}});
}
