// The library moves to another folder.
#include "foundation/FileError.h"
#include "foundation/FileHelper.h"
#include "persistence/DataLibrary.h"
#include "persistence/DownloadRemoval.h"
#include "persistence/FolderCopy.h"
#include "persistence/SettingsErrors.h"
#include "persistence/SettingsTexts.h"
#include "persistence/StoredPaths.h"

#include <QDir>
#include <QLoggingCategory>
#include <QScopeGuard>

using namespace AppSettingMsgConstants;
using namespace AppSettingStatusConstants;
using namespace Settings;

namespace {
Q_LOGGING_CATEGORY(logger, "persistence")

// A library that moves is put together here, in its new folder, and gets its names when it is whole.
LibraryPaths unfinishedLibrary(const QString &newFolder)
{
    return libraryPaths(newFolder + QStringLiteral("/nelvar_unfinished_move"));
}

QString elsewhereIn(const LibraryPaths &unfinished)
{
    return unfinished.folder + QStringLiteral("/elsewhere");
}

// One that holds the new place cannot be copied into it, and stays where it is.
QStringList downloadsOutside(Database &rows, const QString &dataTransfers, const QString &newFolder)
{
    QStringList folders;
    for (const QString &folder : downloadsElsewhere(rows, dataTransfers)) {
        if (!FolderContent(folder).wayTo(newFolder))
            folders += folder;
    }
    folders.sort();
    return folders;
}

const QString CHANGED_MEANWHILE = QStringLiteral("The library changed while it was copied");

void keepRights(const QString &original, const QString &copy)
{
    QFile::setPermissions(copy, QFile::permissions(original)); // memory sticks know none
}

bool removeFolder(const QString &path)
{
    const bool isGone = !QFileInfo::exists(path) || QDir(path).removeRecursively();
    if (!isGone)
        qCWarning(logger, "Unable to remove an unfinished move");
    return isGone;
}

void rename(const QString &from, const QString &to)
{
    if (!QDir().mkpath(QFileInfo(to).path()) || !QFile::rename(from, to))
        throw FileError(to, QStringLiteral("The library's data cannot be put in its place"));
}

// Before a place is called unwritable: a full disk refuses everybody.
std::unique_ptr<Database> lockAgainstWriting(const QString &path)
{
    auto database = std::make_unique<Database>(path);
    database->initDB();
    database->execute(QStringLiteral("BEGIN IMMEDIATE"));
    return database;
}

bool removeDatabase(const QString &path, std::unique_ptr<Database> lock)
{
    const bool isGone = QFile::remove(path); // while nobody can write into it
    lock.reset();
    return isGone || QFile::remove(path); // Windows deletes no file that is open
}

} // namespace

void removeOriginals(const MovedLibrary &library)
{
    const auto remove = [](const QString &original, const QString &copy) {
        try {
            if (!original.isEmpty())
                removeCopied(original, copy);
        } catch (const FileError &error) {
            qCWarning(logger, "Unable to remove old DataLibrary: %s", error.what());
        }
    };
    remove(library.from.dataTransfers, library.to.dataTransfers);
    remove(library.from.reportConfigurations, library.to.reportConfigurations);
}

// A move, step by step. The old library is in force up to step 4 and whole up to step 5.
//   1. Downloads, also those that rows name elsewhere, and report configurations are copied to a folder of
//      their own in the new place.
//   2. The database is copied there, and its paths are turned to the new place. From now on nobody can write
//      into the old one.
//   3. The copies get their names, the database last.
//   4. The new database has proved to be usable, and settings name the new library, in one write.
//   5. When all of this is on the disks, the originals are removed. The database first: without one, what is
//      left is no library that somebody could open half deleted.
void DataLibrary::copyLibraryTo(const QString &folder, const std::stop_token &stop)
{
    if (!mayMove())
        throw AppDataFileBeingUsed(FileBeingUsedOtherUser, FileBeingUsedOtherUserStatus);
    try {
        const LibraryPaths copy = unfinishedLibrary(folder);
        removeFolder(copy.folder); // of a program that was killed and lost its settings
        requireSuitableFolder(folder, LibraryAction::Move);

        const LibraryPaths library = storedPaths();
        settings.saveSetting(UNFINISHED_MOVE, folder);
        // Both are there since start-up. One that is gone, with its drive perhaps, must not count as empty.
        copyFolder(library.dataTransfers, copy.dataTransfers, stop);
        copyFolder(library.reportConfigurations, copy.reportConfigurations, stop);
        copyDownloadsFromElsewhere(folder, stop);
    } catch (...) {
        discardUnfinishedMove();
        throw;
    }
}

// By a connection of its own, for a worker may ask.
QStringList DataLibrary::downloadsToTakeAlong(const QString &newFolder) const
{
    if (!database.isOpen())
        return {};
    Database rows;
    rows.goOnWith(database.path());
    return downloadsOutside(rows, storedPaths().dataTransfers, newFolder);
}

void DataLibrary::copyDownloadsFromElsewhere(const QString &newFolder, const std::stop_token &stop)
{
    const QDir own(unfinishedLibrary(newFolder).dataTransfers);
    const QDir copies(elsewhereIn(unfinishedLibrary(newFolder)));
    m_takenAlong.clear();
    for (const QString &folder : downloadsToTakeAlong(newFolder)) {
        QString name = QFileInfo(folder).fileName();
        for (int number = 1; name.isEmpty() || own.exists(name) || copies.exists(name); ++number)
            name = QStringLiteral("%1_%2").arg(QFileInfo(folder).fileName()).arg(number);
        copyFolder(folder, copies.filePath(name), stop);
        m_takenAlong.insert(folder, name);
    }
}

// Among the others, and answers where they will be found in the new library.
QMap<QString, QString> DataLibrary::placeDownloadsFromElsewhere(Database &rows, const QString &newFolder)
{
    const LibraryPaths copy = unfinishedLibrary(newFolder);
    if (downloadsOutside(rows, storedPaths().dataTransfers, newFolder) != m_takenAlong.keys())
        throw FileError(newFolder, CHANGED_MEANWHILE);
    QMap<QString, QString> places;
    for (auto taken = m_takenAlong.begin(); taken != m_takenAlong.end(); ++taken) {
        const QString name = QLatin1Char('/') + taken.value();
        if (!isStillCopied(taken.key(), elsewhereIn(copy) + name))
            throw FileError(newFolder, CHANGED_MEANWHILE);
        rename(elsewhereIn(copy) + name, copy.dataTransfers + name);
        places.insert(taken.key(), libraryPaths(newFolder).dataTransfers + name);
    }
    return places;
}

MovedLibrary DataLibrary::finishMove(const QString &folder)
{
    MovedLibrary moved{storedPaths(), libraryPaths(folder)};
    const LibraryPaths &target = moved.to;
    const LibraryPaths copy = unfinishedLibrary(folder);
    std::vector<QString> placed;
    const auto place = [&placed](const QString &from, const QString &to) {
        rename(from, to);
        placed.push_back(to);
    };
    std::unique_ptr<Database> lock;
    try {
        lock = lockAgainstWriting(moved.from.database);
        // Another Nelvar may have finished a download, or changed reports.
        if (!isStillCopied(moved.from.dataTransfers, copy.dataTransfers) ||
            !isStillCopied(moved.from.reportConfigurations, copy.reportConfigurations))
            throw FileError(target.folder, CHANGED_MEANWHILE);
        QMap<QString, QString> takenAlong;
        {
            Database rows; // SQLite copies no database inside the transaction that locks it
            rows.goOnWith(moved.from.database);
            takenAlong = placeDownloadsFromElsewhere(rows, folder);
            rows.execute(QStringLiteral("VACUUM INTO ?"), {QDir::toNativeSeparators(copy.database)});
        }
        {
            Database copied(copy.database);
            copied.initDB();
            updateDownloadDirectories(copied, moved.from.dataTransfers, target.dataTransfers, takenAlong);
        }
        keepRights(moved.from.database, copy.database);
        flushToDisk(copy.folder);
        place(copy.dataTransfers, target.dataTransfers);
        place(copy.reportConfigurations, target.reportConfigurations);
        keepRights(QFileInfo(moved.from.reportConfigurations).path(),
                   QFileInfo(target.reportConfigurations).path());
        removeOrphanedJournals(target.database);
        place(copy.database, target.database);
        prepareChangeTo(folder);
    } catch (...) {
        for (const QString &path : placed)
            QFileInfo(path).isDir() ? removeFolder(path) : QFile::remove(path);
        discardUnfinishedMove();
        throw;
    }
    followMove(settings, moved.from.dataTransfers, target.dataTransfers);
    discardUnfinishedMove();
    return removeOldDatabase(moved, std::move(lock));
}

bool DataLibrary::mayMove()
{
    if (m_moving.isLocked())
        return true;
    if (QFileInfo(m_lockFile).size() == 0)
        QFile::remove(m_lockFile); // of a program that was killed while it wrote its name into it
    return m_moving.tryLock();
}

// Copies of patients' data are not left behind, not even by a program that was killed. Those on a drive that
// is not there today wait for it.
void DataLibrary::discardUnfinishedMove()
{
    if (!mayMove())
        return; // another Nelvar is at it
    const auto letGo = qScopeGuard([this] { m_moving.unlock(); });
    try {
        const QString folder = settings.getSetting(UNFINISHED_MOVE).value_or(QString());
        if (folder.isEmpty() || !QFileInfo(folder).isDir())
            return;
        if (removeFolder(unfinishedLibrary(folder).folder))
            settings.removeSetting(UNFINISHED_MOVE);
    } catch (const SettingsError &error) {
        qCWarning(logger, "%s", error.what());
    }
}

// The data has moved, whatever happens here.
MovedLibrary DataLibrary::removeOldDatabase(MovedLibrary moved, std::unique_ptr<Database> lock) const
{
    try {
        // Else a power cut could bring back the settings that name the old library, or take the new names.
        flushToDisk(moved.to.folder);
        flushToDisk(appConfigDir());
        // What is still to be taken over from the program's former generation names its downloads where they
        // are.
        if (moved.from.dataTransfers != libraryPaths(moved.from.folder).dataTransfers &&
            !settings.getSetting(DATA_MIGRATION_RAN).value_or(false))
            moved.from.dataTransfers.clear();
        if (removeDatabase(moved.from.database, std::move(lock)))
            return moved;
        qCWarning(logger, "Unable to remove old Database File");
    } catch (const std::exception &error) {
        qCWarning(logger, "The old library stays: %s", error.what());
    }
    return {{}, moved.to};
}
