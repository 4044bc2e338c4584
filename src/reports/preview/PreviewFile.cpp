/*
 * Keeps a preview as a PDF in the temporary folder until its PreviewFile is destroyed. A lock file
 * beside it marks it as in use, and removeAbandonedPreviews deletes previews whose lock can be
 * taken because no running program holds it.
 */
#include "reports/preview/PreviewFile.h"

#include "foundation/FileError.h"
#include "foundation/FileHelper.h"

#include <QDir>
#include <QFile>
#include <QLocale>

namespace {

const QString LOCK = QStringLiteral(".lock");

std::unique_ptr<QLockFile> lockOf(const QString &preview)
{
    auto lock = std::make_unique<QLockFile>(preview + LOCK);
    lock->setStaleLockTime(0); // it counts as long as its program runs
    return lock;
}

} // namespace

// Whatever already has the name stays: it may be the preview of another Nelvar, or a link that leads
// elsewhere.
PreviewFile::PreviewFile(const QByteArray &pdf, QDateTime made)
{
    const QDir folder(QDir::tempPath());
    for (;; made = made.addSecs(1)) {
        m_path = folder.filePath(
            QLocale::c().toString(made, QStringLiteral("'Report_'MMMM_dd_yyyy_HH_mm_ss'.pdf'")));
        const QFileInfo place(m_path);
        // exists() is false for a link that leads nowhere, hence the second test.
        if (place.exists() || place.isSymLink())
            continue;
        m_lock = lockOf(m_path);
        if (m_lock->tryLock(0))
            break;
        // A lock held elsewhere means trying the next second; another error could recur for every
        // name and keep the loop going.
        if (m_lock->error() != QLockFile::LockFailedError)
            throw FileError(m_path, QStringLiteral("The preview cannot be written"));
    }
    QFile file(m_path);
    if (!file.open(QIODevice::WriteOnly | QIODevice::NewOnly))
        throw FileError(m_path, file.errorString());
    file.close();
    // The permissions are narrowed while the file is still empty. After a throw in the constructor
    // the destructor does not run, so the file is removed here.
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
    if (m_lock)
        QFile::remove(m_path);
}

void removeAbandonedPreviews()
{
    const QDir folder(QDir::tempPath());
    for (const QString &name : folder.entryList({QStringLiteral("Report_*.pdf") + LOCK}, QDir::Files)) {
        const QString lock = folder.filePath(name);
        const QString preview = lock.chopped(LOCK.size());
        const auto ours = lockOf(preview);
        // Once taken, the lock file is this program's own, so comparing the owners leaves other
        // users' previews alone.
        if (ours->tryLock(0) && QFileInfo(preview).ownerId() == QFileInfo(lock).ownerId())
            QFile::remove(preview);
    }
}
