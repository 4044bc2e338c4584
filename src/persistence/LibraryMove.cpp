#include "persistence/LibraryMove.h"

#include "foundation/FileError.h"
#include "foundation/FileHelper.h"
#include "persistence/DownloadRemoval.h"
#include "persistence/FolderCopy.h"
#include "persistence/ProgramLock.h"
#include "persistence/SettingsErrors.h"
#include "persistence/StoredPaths.h"

#include <QDir>
#include <QLoggingCategory>

using namespace Settings;

namespace {
Q_LOGGING_CATEGORY(logger, "persistence")

const QString CHANGED_MEANWHILE = QStringLiteral("The library changed while it was copied");

// Held during a move, so that another Nelvar that starts does not take its copies for forgotten ones. Null
// while another one holds it.
std::unique_ptr<QLockFile> lockMoves()
{
    return tryProgramLock(QStringLiteral("move.lock"), std::chrono::hours(24));
}

LibraryPaths unfinishedLibrary(const QString &newFolder)
{
    return libraryPaths(newFolder + QStringLiteral("/nelvar_unfinished_move"));
}

QString elsewhereIn(const LibraryPaths &unfinished)
{
    return unfinished.folder + QStringLiteral("/elsewhere");
}

void keepRights(const QString &original, const QString &copy)
{
    QFile::setPermissions(copy, QFile::permissions(original)); // memory sticks know none
}

void rename(const QString &from, const QString &to)
{
    if (!QDir().mkpath(QFileInfo(to).path()) || !QFile::rename(from, to))
        throw FileError(to, QStringLiteral("The library's data cannot be put in its place"));
}

// One that is gone is not made anew: somebody else may have moved it away.
std::unique_ptr<Database> lockAgainstWriting(const QString &path)
{
    auto database = std::make_unique<Database>();
    database->goOnWith(path);
    database->execute(QStringLiteral("BEGIN IMMEDIATE"));
    return database;
}

bool removeDatabase(const QString &path, std::unique_ptr<Database> lock)
{
    const bool isGone = QFile::remove(path); // while nobody can write into it
    lock.reset();
    return isGone || QFile::remove(path); // Windows deletes no file that is open
}

// False when it is to be tried again.
bool removeOriginals(const QStringList &movedFrom, const LibraryPaths &copies)
{
    const LibraryPaths originals = libraryPaths(movedFrom.front());
    if (!QFileInfo(originals.folder).isDir() || !QFileInfo::exists(copies.database))
        return false; // a drive is missing today
    if (!isMissing(originals.database))
        return true; // a whole library, which somebody may go on with
    bool areGone = removeCopied(originals.reportConfigurations, copies.reportConfigurations);
    for (const QString &downloads : movedFrom.mid(1))
        areGone = removeCopied(downloads, copies.dataTransfers) && areGone;
    return areGone;
}

// Deletes the copies of a move that was not finished, and the originals of one that was.
void settle(SettingsStore &settings)
{
    try {
        const QString folder = settings.valueOf(UNFINISHED_MOVE);
        if (folder.isEmpty() || !QFileInfo(folder).isDir())
            return;
        const QStringList movedFrom = settings.valueOf(MOVED_FROM);
        const bool areOriginalsGone = movedFrom.isEmpty() || removeOriginals(movedFrom, libraryPaths(folder));
        if (removeFolder(unfinishedLibrary(folder).folder) && areOriginalsGone)
            settings.saveSettings(std::pair(UNFINISHED_MOVE, QString()),
                                  std::pair(MOVED_FROM, QStringList()));
    } catch (const std::exception &error) {
        qCWarning(logger, "What a move has left waits for the next start: %s", error.what());
    }
}

} // namespace

QStringList downloadsToTakeAlong(Database &rows, const QString &dataTransfers, const QString &newFolder)
{
    QStringList folders;
    for (const QString &folder : downloadsElsewhere(rows, dataTransfers)) {
        if (!FolderContent(folder).wayTo(newFolder)) // else it cannot be copied there, and stays where it is
            folders += folder;
    }
    folders.sort();
    return folders;
}

void settleUnfinishedMove(SettingsStore &settings)
{
    if (const auto lock = lockMoves()) // else another Nelvar is at it
        settle(settings);
}

// A move, step by step. The old library is in force up to step 4 and whole up to step 5.
//   1. Downloads, also those that rows name elsewhere, and report configurations are copied to a folder of
//      their own in the new place.
//   2. The database is copied there, and its paths are turned to the new place. From now on nobody can write
//      into the old one.
//   3. The copies get their names, the database last.
//   4. The new database has proved to be usable, and settings name the new library, in one write.
//   5. When all of this is on the disks, the originals are removed. The database first: without one, what is
//      left is no library that somebody could open half deleted. The settings note it, for the next start.
LibraryMove::LibraryMove(const DataLibrary &library, const QString &folder)
    : m_lock(lockMoves()), m_library(library.openPaths()), m_old(library.openPaths()),
      m_new(libraryPaths(folder)), m_copy(unfinishedLibrary(folder))
{
    if (!m_lock)
        throw AppDataFileBeingUsed(LibraryProblems::IN_USE);
}

LibraryMove::~LibraryMove()
{
    for (const QString &path : m_placed) {
        if (!QFile::remove(path))
            removeFolder(path);
    }
    if (!m_placed.empty())
        QDir().rmdir(QFileInfo(m_new.reportConfigurations).path()); // if nothing else is in it
    settle(m_library.settings);
}

void LibraryMove::copy(const std::stop_token &stop)
{
    removeFolder(m_copy.folder); // of a program that was killed and lost its settings
    m_library.requireSuitableFolder(m_new.folder, LibraryAction::Move);
    m_library.settings.saveSettings(std::pair(UNFINISHED_MOVE, m_new.folder),
                                    std::pair(MOVED_FROM, QStringList()));
    // Both are there since start-up. One that is gone, with its drive perhaps, must not count as empty.
    copyFolder(m_old.dataTransfers, m_copy.dataTransfers, stop);
    copyFolder(m_old.reportConfigurations, m_copy.reportConfigurations, stop);
    copyDownloadsFromElsewhere(stop);
}

void LibraryMove::copyDownloadsFromElsewhere(const std::stop_token &stop)
{
    Database rows;
    rows.goOnWith(m_old.database);
    const QDir own(m_copy.dataTransfers);
    const QDir copies(elsewhereIn(m_copy));
    for (const QString &folder : downloadsToTakeAlong(rows, m_old.dataTransfers, m_new.folder)) {
        QString name = QFileInfo(folder).fileName();
        for (int number = 1; name.isEmpty() || own.exists(name) || copies.exists(name); ++number)
            name = QStringLiteral("%1_%2").arg(QFileInfo(folder).fileName()).arg(number);
        copyFolder(folder, copies.filePath(name), stop);
        m_takenAlong.insert(folder, name);
    }
}

// Among the others, and answers where they will be found in the new library.
QMap<QString, QString> LibraryMove::placeDownloadsFromElsewhere(Database &rows)
{
    if (downloadsToTakeAlong(rows, m_old.dataTransfers, m_new.folder) != m_takenAlong.keys())
        throw FileError(m_new.folder, CHANGED_MEANWHILE);
    QMap<QString, QString> places;
    for (auto taken = m_takenAlong.begin(); taken != m_takenAlong.end(); ++taken) {
        const QString name = QLatin1Char('/') + taken.value();
        if (!isStillCopied(taken.key(), elsewhereIn(m_copy) + name))
            throw FileError(m_new.folder, CHANGED_MEANWHILE);
        rename(elsewhereIn(m_copy) + name, m_copy.dataTransfers + name);
        places.insert(taken.key(), m_new.dataTransfers + name);
    }
    return places;
}

bool LibraryMove::finish()
{
    std::unique_ptr<Database> lock = lockAgainstWriting(m_old.database);
    // Another Nelvar may have finished a download, or changed reports.
    if (!isStillCopied(m_old.dataTransfers, m_copy.dataTransfers) ||
        !isStillCopied(m_old.reportConfigurations, m_copy.reportConfigurations))
        throw FileError(m_new.folder, CHANGED_MEANWHILE);
    QMap<QString, QString> takenAlong;
    {
        Database rows; // SQLite copies no database inside the transaction that locks it
        rows.goOnWith(m_old.database);
        takenAlong = placeDownloadsFromElsewhere(rows);
        rows.execute(QStringLiteral("VACUUM INTO ?"), {QDir::toNativeSeparators(m_copy.database)});
    }
    {
        Database copied(m_copy.database);
        copied.openOrCreate();
        updateDownloadDirectories(copied, m_old.dataTransfers, m_new.dataTransfers, takenAlong);
    }
    keepRights(m_old.database, m_copy.database);
    flushToDisk(m_copy.folder);

    place(m_copy.dataTransfers, m_new.dataTransfers);
    place(m_copy.reportConfigurations, m_new.reportConfigurations);
    keepRights(QFileInfo(m_old.reportConfigurations).path(), QFileInfo(m_new.reportConfigurations).path());
    if (!isMissing(m_new.database))
        throw DataAlreadyExist(LibraryProblems::HOLDS_DATA);
    removeOrphanedJournals(m_new.database);
    place(m_copy.database, m_new.database);
    m_library.changeLibraryTo(m_new.folder);
    m_placed.clear(); // the library has moved, whatever happens now

    followMove(m_library.settings, m_old.dataTransfers, m_new.dataTransfers);
    const bool isOldGone = removeOldDatabase(std::move(lock));
    settle(m_library.settings);
    return isOldGone;
}

void LibraryMove::place(const QString &copy, const QString &path)
{
    rename(copy, path);
    m_placed.push_back(path);
}

bool LibraryMove::removeOldDatabase(std::unique_ptr<Database> lock)
{
    try {
        QStringList movedFrom{m_old.folder};
        // What is still to be taken over from the program's former generation names its downloads where they
        // are.
        if (m_old.dataTransfers == libraryPaths(m_old.folder).dataTransfers ||
            m_library.settings.valueOf(DATA_MIGRATION_RAN))
            movedFrom += m_old.dataTransfers;
        m_library.settings.saveSetting(MOVED_FROM, movedFrom);
        // Else a power cut could bring back the settings that name the old library, or take the new names.
        flushToDisk(m_new.folder);
        flushToDisk(appConfigDir());
        if (removeDatabase(m_old.database, std::move(lock)))
            return true;
        qCWarning(logger, "Unable to remove old Database File");
    } catch (const std::exception &error) {
        qCWarning(logger, "The old library stays: %s", error.what());
    }
    return false;
}
