#include "reports/preview/PreviewFile.h"

#include "foundation/FileError.h"

#include <QDir>
#include <QLocale>

std::unique_ptr<QTemporaryFile> writePreviewFile(const QByteArray &pdf, const QDateTime &made)
{
    const QDir folder(QDir::tempPath());
    const QString path =
        folder.filePath(QLocale::c().toString(made, QStringLiteral("'Report_'MMMM_dd_yyyy_HH_mm_ss'.pdf'")));
    auto file = std::make_unique<QTemporaryFile>(folder.filePath(QStringLiteral("nelvar")));
    const bool isWritten = file->open() && file->write(pdf) == pdf.size() && file->flush();
    // Others may write to this folder, too: a link that they put there must not lead the PDF elsewhere.
    if (!isWritten || file->fileName().isEmpty() || (QFile::remove(path), !file->rename(path)))
        throw FileError(path, file->errorString());
    file->close();
    return file;
}
