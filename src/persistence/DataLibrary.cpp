#include "persistence/DataLibrary.h"

#include "foundation/FileError.h"
#include "foundation/FileHelper.h"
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

constexpr qint64 FREE_SPACE_MARGIN_BYTES = 150'000'000;

LibraryPaths libraryPaths(const QString &folder)
{
    const QDir library(folder);
    return {folder, library.filePath(QLatin1String(RELATIVE_LOCAL_DB_PATH)),
            library.filePath(QLatin1String(RELATIVE_DATA_TRANSFERS_PATH)),
            library.filePath(QLatin1String(RELATIVE_REPORT_CONFIG_DIR_PATH))};
}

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
void requireRoom(const QString &path)
{
    QFileInfo place(path);
    while (!place.exists() && !place.isRoot())
        place.setFile(place.path());
    constexpr qint64 SMALL_FILE_BYTES = 1'000'000;
    if (place.exists() && !hasFreeSpace(place.filePath(), SMALL_FILE_BYTES))
        throw AppDataInsufficientStorageSize(InsufficientStorageSize, InsufficientStorageSizeStatus);
}

void createProgramDirectories()
{
    const std::pair<const char *, QString> directories[] = {
        {"AppData", appDataDir()}, {"ProgramData", appProgramDataDir()}, {"AppConfig", appConfigDir()}};
    for (const auto &[name, path] : directories) {
        if (QFileInfo(path).isDir())
            continue;
        qCInfo(logger, "Creating %s directory", name);
        if (!makeProgramFolder(path)) {
            requireRoom(path);
            throw SystemAppDataPermissionsError(
                QStringLiteral("Unable to create AppData/ProgramData/Config directories"));
        }
    }
}

void requireWritable(bool isPlaceThere, const char *name, const QString &path)
{
    if (isPlaceThere && isWritable(path))
        return;
    requireRoom(path);
    throw DataLibraryPermissionsError(
        QStringLiteral("Invalid write permissions to %1: %2").arg(QLatin1String(name), path));
}

void createLibraryDirectories(const LibraryPaths &library)
{
    const auto make = [](const QString &path) { return QDir().mkpath(path); };
    requireWritable(true, "Database", library.database);
    requireWritable(make(library.dataTransfers), "DataTransfers path", library.dataTransfers);
    requireWritable(make(library.reportConfigurations), "ReportConfigurations path",
                    library.reportConfigurations);
}

void replaceDamagedSettings(SettingsStore &settings)
{
    try {
        settings.getSetting(USER_DEFINED_APP_DATA_PATH);
    } catch (const AppSettingsPersistenceError &) {
        settings.resetSettings();
    }
}

QString defaultReportFolder()
{
    QString profile = QDir::fromNativeSeparators(qEnvironmentVariable("USERPROFILE"));
    if (profile == QLatin1String("~") || profile.startsWith(QLatin1String("~/")))
        profile.replace(0, 1, QDir::homePath());
    if (!profile.isEmpty())
        return profile;
    return isWritable(QDir::homePath()) ? QDir::homePath() : QDir::tempPath();
}

// Also where the temporary folder is stored as the default: a restart empties it.
void proposeReportFolder(SettingsStore &settings)
{
    if (settings.getSetting(REPORT_PDF_DIR_PATH).value_or(QDir::tempPath()) != QDir::tempPath())
        return;
    try {
        settings.saveSetting(REPORT_PDF_DIR_PATH, defaultReportFolder());
    } catch (const AppSettingsPersistenceError &error) { // a full disk is no reason not to start
        qCWarning(logger, "%s", error.what());
    }
}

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

DataLibrary::DataLibrary()
{
    // That a program has died is seen at once on its own computer. On another one that shares these settings,
    // its lock counts for a day.
    constexpr int A_DAY_MS = 24 * 60 * 60 * 1000;
    m_moving.setStaleLockTime(A_DAY_MS);
}

void DataLibrary::openSettings()
{
    createProgramDirectories();
    QString folder;
    try {
        replaceDamagedSettings(settings);
        folder = settings.getSetting(USER_DEFINED_APP_DATA_PATH, appDataDir());
    } catch (const AppDataPermissionsError &) {
        requireRoom(appConfigDir());
        throw SystemAppDataPermissionsError(QStringLiteral("Unable to create/modify AppSettings repository"));
    }
    discardUnfinishedMove();
    // These do not wait for a library that cannot be used: the user may choose another one right away.
    settings.getSetting(HOSPITAL_INFORMATION, QStringLiteral(""));
    settings.getSetting(REPORT_THRESHOLD_COMPARATOR, ThresholdComparator::GREATER_LESS_THAN);
    proposeReportFolder(settings);
    settings.getSetting(DATE_TIME_FORMAT, DateTimeFormat());
    settings.getSetting(DATA_EXPORT_FORMAT, ExportType::CSV);
    settings.getSetting(DATA_MIGRATION_RAN, false);

    const LibraryPaths library = storedPaths();
    requireKnownDatabase(library);
    if (!QDir().mkpath(folder)) {
        qCCritical(logger, "User AppData Path is inaccessible");
        throw AppDataInsufficientDataLibraryLocation(LocationCannotBeFoundMsg, LocationCannotBeFound);
    }
    createLibraryDirectories(library);
    settings.saveSettings(std::pair(DATA_TRANSFERS_PATH, library.dataTransfers),
                          std::pair(REPORT_CONFIG_DIR_PATH, library.reportConfigurations));
}

// A database that was opened before and is gone lies elsewhere: on a drive that is missing today, or in a
// folder with another name. A new one in its place would look as if all patients were lost.
void DataLibrary::requireKnownDatabase(const LibraryPaths &library) const
{
    if (settings.getSetting(LOCAL_DB_PATH) == library.database && !QFileInfo::exists(library.database)) {
        qCCritical(logger, "The database of the library is gone");
        throw AppDataInsufficientDataLibraryLocation(LocationCannotBeFoundMsg, LocationCannotBeFound);
    }
}

void DataLibrary::openDatabase()
{
    if (database.isOpen())
        return;
    const LibraryPaths library = storedPaths();
    Database opened(library.database);
    opened.initDB();
    if (areDownloadsToBeFound(opened, library.dataTransfers))
        findDownloadsAgain(opened, library.dataTransfers);
    settings.saveSetting(LOCAL_DB_PATH, opened.path());
    database.swap(opened);
    m_opened = library;
    finishRemoval(settings, database, library.dataTransfers);
}

void DataLibrary::closeDatabase()
{
    qCInfo(logger, "Closing database connection");
    database.closeConnection();
    m_opened.reset();
}

// The downloads may lie elsewhere: those of the program's former generation stay where they are.
LibraryPaths DataLibrary::storedPaths() const
{
    if (m_opened)
        return *m_opened;
    LibraryPaths library =
        libraryPaths(settings.getSetting(USER_DEFINED_APP_DATA_PATH).value_or(appDataDir()));
    if (const auto stored = settings.getSetting(DATA_TRANSFERS_PATH); stored && !stored->isEmpty())
        library.dataTransfers = *stored;
    return library;
}

void DataLibrary::requireSuitableFolder(const QString &folder, LibraryAction action) const
{
    requirePlaceOutside(folder);
    const bool isMoving = action == LibraryAction::Move;
    const LibraryPaths target = libraryPaths(folder);
    if (!QFileInfo(folder).isDir())
        throw AppDataInsufficientDataLibraryLocation(LocationCannotBeFoundMsg, LocationCannotBeFound);

    QStringList copied;
    if (isMoving) {
        for (const QString &path : {target.database, target.dataTransfers, target.reportConfigurations}) {
            if (QFileInfo::exists(path))
                throw ::DataAlreadyExist(AppSettingMsgConstants::DataAlreadyExist, DataAlreadyExistStatus);
        }
        const LibraryPaths library = storedPaths();
        copied = QStringList{library.folder, library.database, library.dataTransfers,
                             library.reportConfigurations} +
                 downloadsToTakeAlong(folder);
    }
    if (!hasFreeSpaceForCopy(copied, folder, FREE_SPACE_MARGIN_BYTES)) {
        throw AppDataInsufficientStorageSize(isMoving ? InsufficientStorageSize_DataMove
                                                      : InsufficientStorageSize,
                                             InsufficientStorageSizeStatus);
    }
    const bool isPlaceTaken = QFileInfo(target.dataTransfers).isFile() ||
                              QFileInfo(QFileInfo(target.reportConfigurations).path()).isFile();
    if (!isWritable(folder) || !isWritable(target.database) || isPlaceTaken) {
        throw AppDataPermissionsError(
            isMoving ? InsufficientUserAccessMsg_DataMove : InsufficientUserAccessMsg, AccessDeniedStatus);
    }
    const bool isOurs = database.isOpen() && canonicalPath(target.database) == canonicalPath(database.path());
    if (!isOurs && isInUseElsewhere(target.database))
        throw AppDataFileBeingUsed(FileBeingUsedOtherUser, FileBeingUsedOtherUserStatus);
}

void DataLibrary::changeLibraryTo(const QString &folder)
{
    goOnWith(prepareChangeTo(folder));
}

// Settings change last, when the database has proved to be usable and is in order.
LibraryPaths DataLibrary::prepareChangeTo(const QString &folder)
{
    requirePlaceOutside(folder);
    const LibraryPaths library = libraryPaths(folder);
    Database opened(library.database);
    opened.initDB();
    findDownloadsAgain(opened, library.dataTransfers);
    createLibraryDirectories(library);
    settings.saveSettings(std::pair(USER_DEFINED_APP_DATA_PATH, library.folder),
                          std::pair(LOCAL_DB_PATH, library.database),
                          std::pair(DATA_TRANSFERS_PATH, library.dataTransfers),
                          std::pair(REPORT_CONFIG_DIR_PATH, library.reportConfigurations));
    return library;
}

void DataLibrary::goOnWith(const LibraryPaths &library)
{
    database.goOnWith(library.database);
    m_opened = library;
}

LibraryPaths DataLibrary::openPaths() const
{
    if (!database.isOpen())
        throw DatabaseError(QStringLiteral("The database is closed"));
    LibraryPaths library = storedPaths();
    library.database = database.path();
    return library;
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

// Data that moves or is deleted would take a library among it along.
void DataLibrary::requirePlaceOutside(const QString &folder) const
{
    const LibraryPaths library = storedPaths();
    for (const QString &data : {library.dataTransfers, library.reportConfigurations}) {
        if (FolderContent(data).wayTo(folder))
            throw AppDataInsufficientDataLibraryLocation(InvalidDirectorySelectedMsg, AccessDeniedStatus);
    }
}
