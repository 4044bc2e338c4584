/*
 * Checks, writes and reports one export. The location is tested first, then the estimated size
 * against the free space, and only after that are the rows written into a QSaveFile. It replaces
 * the target on commit alone, so an export that is stopped or fails before then leaves an older
 * file as it was. The inner functions report trouble as FileError, which exportToFile() turns into
 * a message for the user.
 */
#include "model/export/TrendExport.h"

#include "foundation/DurationText.h"
#include "foundation/FileError.h"
#include "foundation/FileHelper.h"
#include "model/export/ExportTable.h"

#include <QFileInfo>
#include <QLocale>
#include <QLoggingCategory>
#include <QSaveFile>

namespace {

Q_LOGGING_CATEGORY(logger, "model.export")

constexpr qint64 EXPORT_DISK_FREE_SPACE_REQ_BYTES = 30'000'000;
constexpr char NO_SPACE[] = "Output location doesn't have enough free space";

// Why no export can be written there; empty when it can.
QString checkValidOutputLocation(const QString &path)
{
    // A folder that does not exist has no free space to measure, so that case is left to
    // isWritable().
    const QString folder = QFileInfo(path).path();
    if (QFileInfo::exists(folder) && !hasFreeSpace(folder, EXPORT_DISK_FREE_SPACE_REQ_BYTES))
        return NO_SPACE; // a full disk refuses every new file
    return isWritable(path) ? QString() : QStringLiteral("Output location is not writable: ") + path;
}

// It should not fill the disk first.
void checkRoom(const TrendExport &data, const QString &path, ExportType type)
{
    const ExportSize size = expectedSize(data, type);
    // 1,048,575 rows still pass, since the header makes them 1,048,576.
    if (type == ExportType::EXCEL && size.rows >= MOST_ROWS_OF_XLSX) // with the headers
        throw FileError({}, QStringLiteral("The trend has more rows than a spreadsheet can hold."));
    // The reserve comes on top of the estimate: a file of about 500 MB needs 530 MB free.
    if (hasFreeSpace(QFileInfo(path).path(), size.bytes + EXPORT_DISK_FREE_SPACE_REQ_BYTES))
        return;
    // Both ends belong to the range, hence the + 1: from 0 to 59,999 ms are 60 seconds, not 59.
    const auto &[startMs, endMs] = data.window.range;
    throw FileError(path, QStringLiteral("%1.\nThe export covers %2 and needs about %3.")
                              .arg(QLatin1String(NO_SPACE), durationInWords((endMs - startMs + 1) / 1000),
                                   size.bytesText()));
}

void exportDataToFile(const TrendExport &data, const QString &path, ExportType type,
                      const std::stop_token &stop)
{
    checkRoom(data, path, type);
    // A new table, because estimating the size has used up the one in expectedSize().
    const ExportTable table = makeExportTable(data, type);
    QSaveFile file(path);
    if (!file.open(QIODevice::WriteOnly))
        throw FileError(path, file.errorString());
    const auto write = type == ExportType::CSV ? exportDataToCSV : exportDataToXLSX;
    write(table, file, stop);
    // commit() alone does not notice when the last bytes find no room.
    if (!file.flush() || !file.commit())
        throw FileError(path, file.errorString());
}

} // namespace

QString ExportSize::bytesText() const
{
    // The C locale keeps the decimal point in every language, and SI units count in thousands:
    // 1,500,000 bytes become "1.5 MB".
    return QLocale::c().formattedDataSize(bytes, 1, QLocale::DataSizeSIFormat);
}

ExportSize expectedSize(const TrendExport &data, ExportType type)
{
    const ExportTable table = makeExportTable(data, type);
    return {table.rows.count(), expectedBytesOfCSV(table)}; // an XLSX file takes some three quarters
}

ExportOutcome exportToFile(const TrendExport &data, const QString &path, ExportType type,
                           const std::stop_token &stop)
{
    const QString name = QLatin1String(exportName(type));
    const QString failure = QStringLiteral("Exporting %1 file failed.").arg(name);
    const auto failed = [&failure](const QString &reason) {
        return ExportOutcome{false, failure + QLatin1Char('\n') + reason};
    };
    try {
        // `data.trend` must not be null. Without channels no file is touched.
        if (data.trend->channelDataMap.channels.isEmpty())
            return failed(QStringLiteral("There is no trend data to export."));
        const QString obstacle = checkValidOutputLocation(path);
        if (!obstacle.isEmpty())
            return failed(obstacle);
        exportDataToFile(data, path, type, stop);
        return {true, name + QStringLiteral(" file exported successfully.")};
    } catch (const FileError &error) {
        // The text of a FileError reaches the user as the second line of the message; that of
        // other exceptions goes to the log alone.
        qCWarning(logger, "Data export failed: %s", error.what());
        return failed(QString::fromUtf8(error.what()));
    } catch (const std::exception &error) {
        qCWarning(logger, "Data export failed: %s", error.what());
        return {false, failure};
    }
}
