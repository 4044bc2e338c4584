#include "reports/preview/PreviewFile.h"

#include "foundation/FileError.h"
#include "foundation/FileHelper.h"

#include <QDir>
#include <QFile>
#include <QLocale>

namespace {

// Whatever already has the name stays: it may be the preview of another Nelvar, or a link that leads
// elsewhere.
QString newFile(QDateTime made)
{
    const QDir folder(QDir::tempPath());
    for (;; made = made.addSecs(1)) {
        QFile file(folder.filePath(
            QLocale::c().toString(made, QStringLiteral("'Report_'MMMM_dd_yyyy_HH_mm_ss'.pdf'"))));
        if (file.open(QIODevice::WriteOnly | QIODevice::NewOnly))
            return file.fileName();
        const QFileInfo place(file);
        if (!place.exists() && !place.isSymLink())
            throw FileError(file.fileName(), file.errorString());
    }
}

} // namespace

PreviewFile::PreviewFile(const QByteArray &pdf, QDateTime made) : m_path(newFile(std::move(made)))
{
    try {
        QFile::setPermissions(m_path, QFile::ReadOwner | QFile::WriteOwner);
        writeBytesToFile(m_path, pdf); // keeps the permissions
    } catch (...) {
        QFile::remove(m_path);
        throw;
    }
}

PreviewFile::~PreviewFile()
{
    if (!m_isKept)
        QFile::remove(m_path);
}
