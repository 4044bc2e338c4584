/*
 * Keeps a list in the settings of folders that are to be deleted, so that a deletion outlasts the
 * program that began it. A folder gets on the list before its files go, and leaves it once they
 * are gone or something claims the folder. finishRemoval() takes a lock for each noted folder,
 * asks the database which of them are unused and deletes those. NewDownload notes its folder in
 * the same list and holds the same lock meanwhile, which makes finishRemoval() pass it over.
 */
#include "persistence/DownloadRemoval.h"

#include "foundation/FileHelper.h"
#include "persistence/ProgramLock.h"
#include "persistence/SettingsErrors.h"
#include "persistence/StoredPaths.h"

#include <QFileInfo>
#include <QLoggingCategory>

using Settings::UNFINISHED_DELETION;

namespace {
Q_LOGGING_CATEGORY(logger, "persistence")

// Settings that cannot be written keep nobody from deleting: a full disk is a reason to do so.
template <class Change> void changeNote(SettingsStore &settings, const Change &change)
{
    try {
        // An emptied list is stored as no value at all, and a missing one reaches the change as an
        // empty list.
        settings.changeSetting(UNFINISHED_DELETION, [&](std::optional<QStringList> &noted) {
            QStringList folders = noted.value_or(QStringList());
            change(folders);
            noted = folders.isEmpty() ? std::nullopt : std::optional(folders);
        });
    } catch (const SettingsError &error) {
        qCWarning(logger, "%s", error.what());
    }
}

void forget(SettingsStore &settings, const QStringList &folders)
{
    changeNote(settings, [&](QStringList &noted) {
        for (const QString &folder : folders)
            noted.removeAll(folder);
    });
}

// Null while a download is written into it.
std::unique_ptr<QLockFile> tryLock(const QString &folder)
{
    // Only the last part of the path names the lock, so equally named folders of two libraries
    // share one.
    return tryProgramLock(QFileInfo(folder).fileName() + QStringLiteral(".download"));
}

} // namespace

void noteRemoval(SettingsStore &settings, const QStringList &folders)
{
    changeNote(settings, [&](QStringList &noted) {
        noted += folders;
        noted.removeDuplicates();
    });
}

void keepFolder(SettingsStore &settings, const QString &folder)
{
    changeNote(settings, [&](QStringList &noted) {
        // With /a/b noted, keeping /a/b/c drops the note, since deleting /a/b would take c along.
        // A noted /a/b/c/d stays.
        const auto holdsIt = [&](const QString &left) {
            return FolderContent(left).wayTo(folder).has_value();
        };
        noted.erase(std::remove_if(noted.begin(), noted.end(), holdsIt), noted.end());
    });
}

QStringList removeDownloads(SettingsStore &settings, const QStringList &folders)
{
    QStringList gone;
    QStringList left;
    for (const QString &folder : folders)
        (removeFolder(folder) ? gone : left) += folder;
    // Only what is gone loses its note; the folders in left keep theirs for another attempt.
    forget(settings, gone);
    return left;
}

void finishRemoval(SettingsStore &settings, Database &database, const QString &dataTransfers)
{
    try {
        FolderContent downloads(dataTransfers);
        QStringList abandoned;
        std::vector<std::unique_ptr<QLockFile>> locks; // before rows are looked for: who writes has none yet
        for (const QString &folder : settings.valueOf(UNFINISHED_DELETION)) {
            if (!downloads.wayTo(folder))
                continue;
            if (auto lock = tryLock(folder)) {
                abandoned += folder;
                locks.push_back(std::move(lock));
            }
        }
        if (abandoned.isEmpty())
            return;
        // In a transaction, which waits for another Nelvar that is deleting just now.
        const QStringList left = removeDownloads(settings, database.transaction([&] {
            return unusedDownloads(database, dataTransfers, abandoned).inLibrary;
        }));
        for (const QString &folder : left)
            abandoned.removeAll(folder);
        // Of A, B and C, say A is in use, B was deleted and C failed. A and B are forgotten here,
        // and only C stays noted.
        forget(settings, abandoned);
    } catch (const std::exception &error) {
        qCWarning(logger, "A deletion is still to be finished: %s", error.what());
    }
}

void NewDownload::willMake(const QString &folder)
{
    // The note goes while the lock is still held. The other way round, another program could lock
    // the noted folder in between and delete it.
    if (!m_folder.isEmpty())
        forget(m_settings, {m_folder});
    m_folder.clear();
    m_lock.reset();
    if (folder.isEmpty())
        return;
    m_lock = tryLock(folder);
    if (!m_lock)
        return;                       // what is noted without a lock could be deleted while it comes
    m_folder = canonicalPath(folder); // as those of deleted rows
    noteRemoval(m_settings, {m_folder});
}

void NewDownload::remove(Database &database, const QString &dataTransfers)
{
    // finishRemoval() needs this very lock and would otherwise skip the folder.
    m_lock.reset();
    finishRemoval(m_settings, database, dataTransfers);
}

void followMove(SettingsStore &settings, const QString &oldFolder, const QString &newFolder)
{
    FolderContent downloads(oldFolder);
    changeNote(settings, [&](QStringList &noted) {
        for (QString &folder : noted) {
            // The way is appended as it is, so /old/x becomes /new/x. Notes outside the old folder
            // stay unchanged.
            if (const auto way = downloads.wayTo(folder))
                folder = newFolder + *way;
        }
    });
}
