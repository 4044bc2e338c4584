/*
 * Opens the data library and decides where its database, downloads and report configurations lie.
 * openSettings comes first: it prepares the program's folders and settings and checks the
 * library's place; openDatabase then connects to the database there. While a library is open,
 * m_opened holds its paths and storedPaths answers from it; otherwise they come from the settings.
 * A change of library goes through changeLibraryTo, which tries the new database before it stores
 * anything. Failures are thrown as exceptions whose type and text tell what is wrong with the
 * place.
 */
#include "persistence/DataLibrary.h"

#include "foundation/FileError.h"
#include "foundation/FileHelper.h"
#include "persistence/DownloadRemoval.h"
#include "persistence/LibraryMove.h"
#include "persistence/SettingsErrors.h"
#include "persistence/StoredPaths.h"

#include <QDir>
#include <QLoggingCategory>

using namespace Settings;

namespace {
Q_LOGGING_CATEGORY(logger, "persistence")

constexpr qint64 FREE_SPACE_MARGIN_BYTES = 150'000'000;

// Before a place is called unwritable: a full disk refuses everybody.
void requireRoom(const QString &path)
{
    QFileInfo place(path);
    // Climbs to the nearest folder that exists, since free space can only be asked of a real
    // place. For /a/b/c with only /a present, /a is asked. The root ends the climb even if it is
    // missing, as an absent drive is.
    while (!place.exists() && !place.isRoot())
        place.setFile(place.path());
    constexpr qint64 SMALL_FILE_BYTES = 1'000'000;
    if (place.exists() && !hasFreeSpace(place.filePath(), SMALL_FILE_BYTES))
        throw AppDataInsufficientStorageSize(LibraryProblems::TOO_SMALL);
}

void createProgramDirectories()
{
    const std::pair<const char *, QString> directories[] = {
        {"AppData", appDataDir()}, {"ProgramData", appProgramDataDir()}, {"AppConfig", appConfigDir()}};
    for (const auto &[name, path] : directories) {
        // Folders that exist are left alone, and nothing is logged for them.
        if (QFileInfo(path).isDir())
            continue;
        qCInfo(logger, "Creating %s directory", name);
        if (!makeProgramFolder(path)) {
            // Throws the storage error if the disk is full; only otherwise is the failure put down
            // to permissions.
            requireRoom(path);
            throw SystemAppDataPermissionsError(
                QStringLiteral("Unable to create AppData/ProgramData/Config directories"));
        }
    }
}

void requireWritable(bool isPlaceThere, const char *name, const QString &path)
{
    // `isPlaceThere` is the result of making the folder; where that failed, the place is not even
    // tested for writing.
    if (isPlaceThere && isWritable(path))
        return;
    requireRoom(path);
    throw DataLibraryPermissionsError(
        QStringLiteral("Invalid write permissions to %1: %2").arg(QLatin1String(name), path));
}

void createLibraryDirectories(const LibraryPaths &library)
{
    // Also true for a folder that is there already, so this can run at each start.
    const auto make = [](const QString &path) { return QDir().mkpath(path); };
    // The database is not made here, hence the plain true: only its being writable is tested.
    requireWritable(true, "Database", library.database);
    requireWritable(make(library.dataTransfers), "DataTransfers path", library.dataTransfers);
    requireWritable(make(library.reportConfigurations), "ReportConfigurations path",
                    library.reportConfigurations);
}

void replaceDamagedSettings(SettingsStore &settings)
{
    try {
        // The value is not needed: reading one setting shows whether the store can be read at all.
        // If not, all settings are reset.
        settings.getSetting(LIBRARY_FOLDER);
    } catch (const AppSettingsPersistenceError &) {
        settings.resetSettings();
    }
}

QString defaultReportFolder()
{
    QString profile = QDir::fromNativeSeparators(qEnvironmentVariable("USERPROFILE"));
    // Only "~" itself and "~/..." stand for the home folder: "~/reports" becomes the home path
    // followed by "/reports", while "~name" stays as it is.
    if (profile == QLatin1String("~") || profile.startsWith(QLatin1String("~/")))
        profile.replace(0, 1, QDir::homePath());
    if (!profile.isEmpty())
        return profile;
    // The temporary folder is the last resort, when the home folder cannot be written to.
    return isWritable(QDir::homePath()) ? QDir::homePath() : QDir::tempPath();
}

// Also where the temporary folder is stored as the default: a restart empties it.
void proposeReportFolder(SettingsStore &settings)
{
    // A setting that is missing counts as the temporary folder, so both get a proposal. Any other
    // folder is the user's choice and stays.
    if (settings.getSetting(REPORT_PDF_DIR_PATH).value_or(QDir::tempPath()) != QDir::tempPath())
        return;
    try {
        settings.saveSetting(REPORT_PDF_DIR_PATH, defaultReportFolder());
    } catch (const AppSettingsPersistenceError &error) { // a full disk is no reason not to start
        qCWarning(logger, "%s", error.what());
    }
}

} // namespace

LibraryPaths libraryPaths(const QString &folder)
{
    const QDir library(folder);
    // The three places are fixed relative to the folder. Nothing is created or checked here.
    return {folder, library.filePath(QLatin1String(RELATIVE_LOCAL_DB_PATH)),
            library.filePath(QLatin1String(RELATIVE_DATA_TRANSFERS_PATH)),
            library.filePath(QLatin1String(RELATIVE_REPORT_CONFIG_DIR_PATH))};
}

void DataLibrary::openSettings()
{
    createProgramDirectories();
    try {
        // Has to come before the first default is stored, which needs settings that can be read.
        replaceDamagedSettings(settings);
        settings.storeDefault(LIBRARY_FOLDER);
    } catch (const AppDataPermissionsError &) {
        requireRoom(appConfigDir());
        throw SystemAppDataPermissionsError(QStringLiteral("Unable to create/modify AppSettings repository"));
    }
    // Done before the paths are read below, because a move that was cut short bears on where the
    // library lies.
    settleUnfinishedMove(settings);
    // These do not wait for a library that cannot be used: the user may choose another one right away.
    settings.storeDefault(HOSPITAL_INFORMATION);
    settings.storeDefault(REPORT_THRESHOLD_COMPARATOR);
    proposeReportFolder(settings);
    settings.storeDefault(DATE_TIME_FORMAT);
    settings.storeDefault(DATA_EXPORT_FORMAT);
    settings.storeDefault(DATA_MIGRATION_RAN);

    const LibraryPaths library = storedPaths();
    // Checked before any folder is made, so that a library that is missing does not get an empty
    // folder in its place.
    requireKnownDatabase(library);
    if (!QDir().mkpath(library.folder)) {
        qCCritical(logger, "User AppData Path is inaccessible");
        throw AppDataInsufficientDataLibraryLocation(LibraryProblems::NOT_FOUND);
    }
    createLibraryDirectories(library);
    settings.saveSettings(std::pair(DATA_TRANSFERS_PATH, library.dataTransfers),
                          std::pair(REPORT_CONFIG_DIR_PATH, library.reportConfigurations));
}

// A database that was opened before and is gone lies elsewhere: on a drive that is missing today, or in a
// folder with another name. A new one in its place would look as if all patients were lost.
void DataLibrary::requireKnownDatabase(const LibraryPaths &library) const
{
    // openDatabase and changeLibraryTo store this path only after a database was opened there. On
    // a first start the two paths differ, so a missing file is no error then.
    if (settings.getSetting(LOCAL_DB_PATH) == library.database && !QFileInfo::exists(library.database)) {
        qCCritical(logger, "The database of the library is gone");
        throw AppDataInsufficientDataLibraryLocation(LibraryProblems::NOT_FOUND);
    }
}

void DataLibrary::openDatabase()
{
    if (database.isOpen())
        return;
    const LibraryPaths library = storedPaths();
    // Opened in a local object and swapped in at the end: if opening or saving throws, the members
    // stay as they were.
    Database opened(library.database);
    opened.openOrCreate();
    settings.saveSetting(LOCAL_DB_PATH, opened.path());
    database.swap(opened);
    m_opened = library;
    // Needs the open database, so it comes after the swap.
    finishRemoval(settings, database, library.dataTransfers);
}

void DataLibrary::closeDatabase()
{
    qCInfo(logger, "Closing database connection");
    database.closeConnection();
    // From here on storedPaths reads the settings again.
    m_opened.reset();
}

// The downloads may lie elsewhere: those of the program's former generation stay where they are.
LibraryPaths DataLibrary::storedPaths() const
{
    // As long as a library is open, its paths hold, whatever the settings say meanwhile.
    if (m_opened)
        return *m_opened;
    LibraryPaths library = libraryPaths(settings.valueOf(LIBRARY_FOLDER));
    // Only the downloads have a stored place that overrides the one derived from the folder.
    if (const auto stored = settings.getSetting(DATA_TRANSFERS_PATH); stored && !stored->isEmpty())
        library.dataTransfers = *stored;
    return library;
}

QString DataLibrary::placeOfDownload(const QString &stored) const
{
    return ::placeOfDownload(stored, dataTransfers());
}

void DataLibrary::requireSuitableFolder(const QString &folder, LibraryAction action) const
{
    // The checks run in a fixed order, and the first that fails decides which problem is reported.
    // Nothing in the settings or the open library is changed.
    requirePlaceOutside(folder);
    const bool isMoving = action == LibraryAction::Move;
    const LibraryPaths target = libraryPaths(folder);
    if (!QFileInfo(folder).isDir())
        throw AppDataInsufficientDataLibraryLocation(LibraryProblems::NOT_FOUND);

    // Stays empty unless the library moves: opening one elsewhere copies nothing.
    QStringList copied;
    if (isMoving) {
        // A move must not run into data that is already there. When a library is merely opened,
        // such data is what the user wants.
        for (const QString &path : {target.database, target.dataTransfers, target.reportConfigurations}) {
            if (presenceOf(path) == Presence::There)
                throw DataAlreadyExist(LibraryProblems::HOLDS_DATA);
        }
        const LibraryPaths library = storedPaths();
        // The current paths, whose contents need room at the target. Downloads named in the
        // database are added below if it is open.
        copied = QStringList{library.folder, library.database, library.dataTransfers,
                             library.reportConfigurations};
        if (database.isOpen()) {
            Database rows; // a connection of its own, for a worker may ask
            rows.goOnWith(database.path());
            copied += downloadsToTakeAlong(rows, library.dataTransfers, folder);
        }
    }
    if (!hasFreeSpaceForCopy(copied, folder, FREE_SPACE_MARGIN_BYTES)) {
        throw AppDataInsufficientStorageSize(isMoving ? LibraryProblems::TOO_SMALL_TO_MOVE
                                                      : LibraryProblems::TOO_SMALL);
    }
    // A file bearing the name of a needed folder would keep that folder from being made.
    const bool isPlaceTaken = QFileInfo(target.dataTransfers).isFile() ||
                              QFileInfo(QFileInfo(target.reportConfigurations).path()).isFile();
    if (!isWritable(folder) || !isWritable(target.database) || isPlaceTaken) {
        throw AppDataPermissionsError(isMoving ? LibraryProblems::NO_ACCESS_TO_MOVE
                                               : LibraryProblems::NO_ACCESS);
    }
    // The database this program holds open itself is not in use elsewhere. Canonical paths are
    // compared because one file can be written in several ways.
    const bool isOurs = database.isOpen() && canonicalPath(target.database) == canonicalPath(database.path());
    if (!isOurs && isInUseElsewhere(target.database))
        throw AppDataFileBeingUsed(LibraryProblems::IN_USE);
}

// Settings change last, when the database has proved to be usable and is in order.
void DataLibrary::changeLibraryTo(const QString &folder)
{
    requirePlaceOutside(folder);
    const LibraryPaths library = libraryPaths(folder);
    // If this throws, the settings still name the former library and the open one remains in use.
    Database opened(library.database);
    opened.openOrCreate();
    createLibraryDirectories(library);
    // Saved in one call, since the four paths belong together.
    settings.saveSettings(std::pair(LIBRARY_FOLDER, library.folder),
                          std::pair(LOCAL_DB_PATH, library.database),
                          std::pair(DATA_TRANSFERS_PATH, library.dataTransfers),
                          std::pair(REPORT_CONFIG_DIR_PATH, library.reportConfigurations));
    goOnWith(library);
}

void DataLibrary::goOnWith(const LibraryPaths &library)
{
    // The connection and m_opened change together; storedPaths would otherwise name another
    // library than the one that is open.
    database.goOnWith(library.database);
    m_opened = library;
}

LibraryPaths DataLibrary::openPaths() const
{
    if (!database.isOpen())
        throw DatabaseError(QStringLiteral("The database is closed"));
    LibraryPaths library = storedPaths();
    // The connection itself knows best which file is open.
    library.database = database.path();
    return library;
}

// Data that moves or is deleted would take a library among it along.
void DataLibrary::requirePlaceOutside(const QString &folder) const
{
    const LibraryPaths library = storedPaths();
    // The library's own folder is accepted without looking into its data.
    if (folder == library.folder)
        return;
    for (const QString &data : {library.dataTransfers, library.reportConfigurations}) {
        // Finding a way from the data folder to the chosen one means that the choice lies within
        // the data.
        if (FolderContent(data).wayTo(folder))
            throw AppDataInsufficientDataLibraryLocation(LibraryProblems::AMONG_ITS_DATA);
    }
}
