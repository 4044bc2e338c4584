/*
 * Supplies what a save dialog starts with, and carries out the saving once a file is chosen.
 * saveAs() completes the name, looks whether the file exists, and then calls `save` at once or
 * leaves it to the answer of a question. It may therefore return before anything is written, so
 * what depends on the file belongs into `save`.
 */
#include "ui/ProposedFile.h"

#include "foundation/FileError.h"
#include "foundation/FileHelper.h"
#include "ui/OverlayTexts.h"

#include <QDir>

QUrl proposedFolder(const DataLibrary &library, IOverlays &overlays)
{
    QString folder;
    // If the setting cannot be read, the user is told, `folder` stays empty and the home folder is
    // used.
    attempt(overlays, [&] { folder = library.settings.valueOf(Settings::REPORT_PDF_DIR_PATH); });
    return QUrl::fromLocalFile(folder.isEmpty() ? QDir::homePath() : folder);
}

QString proposedFileName(const QString &label, const DateTimeFormatter &formatter)
{
    const QString now = formatter.formatDatetime(QDateTime::currentDateTime());
    return validFileName(label + QLatin1Char(' ') + now);
}

void saveAs(const QUrl &chosen, const QString &extension, IOverlays &overlays,
            const std::function<void(const QString &path)> &save)
{
    const QString ending = QLatin1Char('.') + extension;
    QString path = chosen.toLocalFile();
    // With "pdf", scan.PDF stays as it is and scan.v2 becomes scan.v2.pdf. This comes before the
    // check below, which has to see the final name.
    if (!path.endsWith(ending, Qt::CaseInsensitive))
        path += ending;
    bool isNew = false;
    try {
        isNew = isMissing(path);
    } catch (const FileError &) {
        overlays.showMessageOverlay(
            MessageOverlayType::Fail, QStringLiteral("ERROR"),
            QStringLiteral("Nothing was saved. This folder cannot be reached now:\n%1")
                .arg(QDir::toNativeSeparators(QFileInfo(path).path())),
            {});
        return;
    }
    if (isNew) {
        save(path);
        return;
    }
    // The lambda copies `path` and `save`, because the answer may come after this function has
    // returned. After a Cancel nothing is written.
    overlays.showQuestionOverlay(MessageOverlayType::Caution, QLatin1String(OverlayTexts::REPLACE_FILE_TITLE),
                                 QString(OverlayTexts::REPLACE_FILE_MSG).arg(QFileInfo(path).fileName()),
                                 [=] { save(path); }, {});
}
