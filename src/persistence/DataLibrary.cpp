#include "persistence/DataLibrary.h"

#include "foundation/FileError.h"
#include "foundation/FileHelper.h"
#include "persistence/FolderCopy.h"
#include "persistence/SettingsErrors.h"
#include "persistence/SettingsTexts.h"
#include "persistence/StoredPaths.h"

#include <QDateTime>
#include <QDir>
#include <QLoggingCategory>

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

// A database that moves has this name until it is whole.
QString unfinishedDatabase(const LibraryPaths &library)
{
    return library.database + QStringLiteral(".tmp");
}

QStringList contentOf(const QString &folder)
{
    return QDir(folder).entryList(QDir::AllEntries | QDir::Hidden | QDir::System | QDir::NoDotAndDotDot);
}

QString timeOfFile(const QString &path)
{
    return QString::number(QFileInfo(path).lastModified().toMSecsSinceEpoch());
}

// With the journal of a program that was killed: SQLite would write it into the next file of this name.
void removeDatabase(const QString &path)
{
    for (const QString &file : {path, path + QStringLiteral("-journal")}) {
        if (QFileInfo::exists(file) && !QFile::remove(file))
            qCWarning(logger, "Unable to remove old Database File");
    }
}

void createProgramDirectories()
{
    const std::pair<const char *, QString> directories[] = {
        {"AppData", appDataDir()}, {"ProgramData", appProgramDataDir()}, {"AppConfig", appConfigDir()}};
    for (const auto &[name, path] : directories) {
        if (QFileInfo(path).isDir())
            continue;
        qCInfo(logger, "Creating %s directory", name);
        if (!QDir().mkpath(path)) {
            throw SystemAppDataPermissionsError(
                QStringLiteral("Unable to create AppData/ProgramData/Config directories"));
        }
    }
}

void requireWritable(bool isPlaceThere, const char *name, const QString &path)
{
    if (!isPlaceThere || !isWritable(path))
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

QString libraryFolder(UserAppSettingsRepo &settings)
{
    try {
        return settings.getSetting(USER_DEFINED_APP_DATA_PATH, appDataDir());
    } catch (const AppDataPermissionsError &) {
        throw SystemAppDataPermissionsError(QStringLiteral("Unable to create/modify AppSettings repository"));
    } catch (const AppSettingsPersistenceError &) {
        settings.resetSettings();
        return settings.getSetting(USER_DEFINED_APP_DATA_PATH, appDataDir());
    }
}

QString defaultReportFolder()
{
    QString profile = QDir::fromNativeSeparators(qEnvironmentVariable("USERPROFILE"));
    if (profile == QLatin1String("~") || profile.startsWith(QLatin1String("~/")))
        profile.replace(0, 1, QDir::homePath());
    return profile.isEmpty() ? QDir::tempPath() : profile;
}

} // namespace

void removeLibraryData(const LibraryPaths &library)
{
    // The database first: what is left without one is no library that somebody could open half deleted.
    removeDatabase(library.database);
    for (const QString &folder : {library.dataTransfers, library.reportConfigurations}) {
        // Qt takes an empty path for the working directory.
        if (!folder.isEmpty() && !QDir(folder).removeRecursively())
            qCWarning(logger, "Unable to remove old DataLibrary");
    }
}

void DataLibrary::initAppSettingsAndDirectories()
{
    createProgramDirectories();
    if (!QDir().mkpath(libraryFolder(settings))) {
        qCCritical(logger, "User AppData Path is inaccessible");
        throw AppDataInsufficientDataLibraryLocation(LocationCannotBeFoundMsg, LocationCannotBeFound);
    }
    const LibraryPaths library = storedPaths();
    createLibraryDirectories(library);
    settings.saveSettings(std::pair(LOCAL_DB_PATH, library.database),
                          std::pair(DATA_TRANSFERS_PATH, library.dataTransfers),
                          std::pair(REPORT_CONFIG_DIR_PATH, library.reportConfigurations));

    settings.getSetting(HOSPITAL_INFORMATION, QStringLiteral(""));
    settings.getSetting(REPORT_THRESHOLD_COMPARATOR, ThresholdComparator::GREATER_LESS_THAN);
    settings.getSetting(REPORT_PDF_DIR_PATH, defaultReportFolder());
    settings.getSetting(DATE_TIME_FORMAT, DateTimeFormat());
    settings.getSetting(DATA_EXPORT_FORMAT, ExportType::CSV);
    settings.getSetting(DATA_MIGRATION_RAN, false);
}

void DataLibrary::initPersistenceStore()
{
    if (database.isOpen())
        return;
    DatabaseManager opened(storedPaths().database);
    opened.initDB();
    database.swap(opened);
}

void DataLibrary::closeDatabase()
{
    qCInfo(logger, "Closing database connection");
    database.closeConnection();
}

// The downloads may lie elsewhere: those of the program's former generation stay where they are.
LibraryPaths DataLibrary::storedPaths() const
{
    LibraryPaths library =
        libraryPaths(settings.getSetting(USER_DEFINED_APP_DATA_PATH).value_or(appDataDir()));
    if (const auto stored = settings.getSetting(DATA_TRANSFERS_PATH); stored && !stored->isEmpty())
        library.dataTransfers = *stored;
    return library;
}

void DataLibrary::verifyUserDefinedRootPath(const QString &folder, LibraryAction action) const
{
    const bool isMoving = action == LibraryAction::Move;
    const QString newDatabase = libraryPaths(folder).database;
    if (!QFileInfo(folder).isDir())
        throw AppDataInsufficientDataLibraryLocation(LocationCannotBeFoundMsg, LocationCannotBeFound);

    QStringList copied;
    if (isMoving) {
        if (QFileInfo::exists(newDatabase))
            throw ::DataAlreadyExist(AppSettingMsgConstants::DataAlreadyExist, DataAlreadyExistStatus);
        const LibraryPaths library = storedPaths();
        copied = QStringList{library.folder, library.database, library.dataTransfers,
                             library.reportConfigurations};
    }
    if (!checkFreeDiskSpaceOverGivenPath(copied, folder, FREE_SPACE_MARGIN_BYTES)) {
        throw AppDataInsufficientStorageSize(isMoving ? InsufficientStorageSize_DataMove
                                                      : InsufficientStorageSize,
                                             InsufficientStorageSizeStatus);
    }
    if (!isWritable(folder) || !isWritable(newDatabase) || !QDir(folder).mkpath(QStringLiteral("config"))) {
        throw AppDataPermissionsError(isMoving ? InsufficientUserAccessMsg_DataMove : AccessDeniedMsg,
                                      AccessDeniedStatus);
    }
    const bool isOurs = database.isOpen() && canonicalPath(newDatabase) == canonicalPath(database.path());
    if (!isOurs && isFileBeingUsedByOtherUser(newDatabase))
        throw AppDataFileBeingUsed(FileBeingUsedOtherUser, FileBeingUsedOtherUserStatus);
}

void DataLibrary::changeDataLibraryLocation(const QString &folder)
{
    discardUnfinishedMove();
    requirePlaceOutside(folder);
    verifyUserDefinedRootPath(folder, LibraryAction::Change);
}

// Settings change last, when the database has proved to be usable and is in order.
void DataLibrary::initAppSettingsAndDirectories(const QString &folder)
{
    const LibraryPaths library = libraryPaths(folder);
    DatabaseManager opened(library.database);
    opened.initDB();
    createLibraryDirectories(library);
    settings.saveSettings(
        std::pair(USER_DEFINED_APP_DATA_PATH, library.folder), std::pair(LOCAL_DB_PATH, library.database),
        std::pair(DATA_TRANSFERS_PATH, library.dataTransfers),
        std::pair(REPORT_CONFIG_DIR_PATH, library.reportConfigurations), std::pair(MOVE_TARGET, QString()));
    database.swap(opened);
}

// A move, step by step. The old library is in force up to step 6 and whole up to step 7, and what an attempt
// left in the new folder goes before the next one.
//   1. Settings name the new folder as the place of copies.
//   2. Downloads and report configurations are copied.
//   3. The database is copied under another name, and its paths are turned to the new place.
//   4. Settings note the time of that copy, by which it is known again.
//   5. It takes its name and is opened.
//   6. Settings name the new folder as library, in one write.
//   7. The old data is removed.
void DataLibrary::moveDataLibraryLocation(const QString &folder)
{
    discardUnfinishedMove();
    requirePlaceOutside(folder);
    const LibraryPaths target = libraryPaths(folder);
    for (const QString &path : {target.database, target.dataTransfers, target.reportConfigurations}) {
        if (QFileInfo::exists(path))
            throw AppDataInsufficientDataLibraryLocation(AppSettingMsgConstants::DataAlreadyExist,
                                                         DataAlreadyExistStatus);
    }
    verifyUserDefinedRootPath(folder, LibraryAction::Move);

    const LibraryPaths library = storedPaths();
    settings.saveSettings(std::pair(MOVE_TARGET, folder), std::pair(MOVED_DATABASE_TIME, QString()));
    try {
        // Both are there since start-up. One that is gone, with its drive perhaps, must not count as empty.
        copyFolder(library.dataTransfers, target.dataTransfers);
        copyFolder(library.reportConfigurations, target.reportConfigurations);
    } catch (...) {
        discardUnfinishedMove();
        throw;
    }
}

LibraryPaths DataLibrary::finalizeMoveData(const QString &folder)
{
    const LibraryPaths library = storedPaths();
    LibraryPaths removable = library;
    // What is still to be taken over from the program's former generation names its downloads where they are.
    if (library.dataTransfers != libraryPaths(library.folder).dataTransfers &&
        !settings.getSetting(DATA_MIGRATION_RAN).value_or(false))
        removable.dataTransfers.clear();

    const LibraryPaths target = libraryPaths(folder);
    const QString copy = unfinishedDatabase(target);
    try {
        if (contentOf(library.dataTransfers) != contentOf(target.dataTransfers))
            throw FileError(target.dataTransfers, QStringLiteral("Downloads changed while they were copied"));
        database.execute(QStringLiteral("VACUUM INTO ?"), {QDir::toNativeSeparators(copy)});
        {
            DatabaseManager copied(copy);
            copied.initDB();
            updateDownloadDirectories(copied, library.dataTransfers, target.dataTransfers);
        }
        flushToDisk(copy);
        settings.saveSetting(MOVED_DATABASE_TIME, timeOfFile(copy));
        if (!QFile::rename(copy, target.database))
            throw FileError(target.database, QStringLiteral("The database cannot be placed"));
        initAppSettingsAndDirectories(folder);
    } catch (...) {
        discardUnfinishedMove();
        throw;
    }
    return removable;
}

// The target of a move that did not end must be free for another attempt.
void DataLibrary::discardUnfinishedMove()
{
    const QString folder = settings.getSetting(MOVE_TARGET).value_or(QString());
    if (folder.isEmpty() || !QFileInfo(folder).isDir())
        return;
    const LibraryPaths copies = libraryPaths(folder);
    removeDatabase(unfinishedDatabase(copies));
    // A database of another time is somebody's library by now.
    if (!QFileInfo::exists(copies.database) ||
        settings.getSetting(MOVED_DATABASE_TIME) == timeOfFile(copies.database)) {
        removeLibraryData(copies);
    }
    settings.removeSetting(MOVE_TARGET);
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
