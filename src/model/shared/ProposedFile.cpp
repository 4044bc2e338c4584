/*
 * Puts together the folder and the name that a save dialog starts with, from a stored setting and
 * the current time.
 */
#include "model/shared/ProposedFile.h"

#include "foundation/FileHelper.h"

#include <QDir>

QUrl proposedFolder(const DataLibrary &library, IOverlays &overlays)
{
    // Stays empty if the setting is missing or cannot be read; the home folder then steps in.
    QString folder;
    attempt(overlays,
            [&] { folder = library.settings.getSetting(Settings::REPORT_PDF_DIR_PATH).value_or(QString()); });
    return QUrl::fromLocalFile(folder.isEmpty() ? QDir::homePath() : folder);
}

QString proposedFileName(const QString &label, const DateTimeFormatter &formatter)
{
    const QString now = formatter.formatDatetime(QDateTime::currentDateTime());
    return validFileName(label + QLatin1Char(' ') + now);
}
