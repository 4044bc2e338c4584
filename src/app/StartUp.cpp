/*
 * Opens the data library once at the start, on a worker, and then lets the program's own library
 * go on with the paths found. A failure is matched against a table that gives its texts and
 * decides whether the program ends or the window is locked. Either way finished() is emitted. The
 * steps that complete a library are shared with the settings screen, which needs them when the
 * first attempt failed.
 */
#include "app/StartUp.h"

#include "foundation/FileError.h"
#include "persistence/SchemaUpgrades.h"
#include "persistence/SettingsErrors.h"
#include "persistence/formergeneration/FormerDatabaseMigration.h"
#include "reports/configuration/ReportConfigurationStore.h"
#include "reports/preview/PreviewFile.h"
#include "ui/OverlayTexts.h"
#include "ui/WorkBehindOverlay.h"

#include <QCoreApplication>
#include <QDir>
#include <QLockFile>
#include <QLoggingCategory>

namespace {
Q_LOGGING_CATEGORY(logger, "startup")

const QString UNKNOWN = QStringLiteral("UNKNOWN");

constexpr char NO_ACCESS[] = "You don't have access to current data location.\nPlease change location.";

constexpr char NO_ANSWER[] =
    "Its drive does not answer at the moment.\nPlease start Nelvar again, or change location.";

// One row of the table by which tell() turns an exception into a log entry, a message and a
// consequence.
struct FailureText {
    bool (*isOfKind)(const std::exception &failure);
    const char *name; // in the log
    const char *title;
    // A row with null here must match only kinds of SettingsError, because tell() casts the
    // failure to that type to get its message.
    const char *text; // null: what the failure itself tells the user
    bool endsProgram;
};
// The cast also accepts derived classes, so a row for a base class must stand below the rows for
// its descendants.
template <class Failure> bool is(const std::exception &failure)
{
    return dynamic_cast<const Failure *>(&failure) != nullptr;
}
// The first that applies.
constexpr FailureText FAILURES[] = {
    {is<DataLibraryPermissionsError>, "DataLibraryPermissionsError", "ERROR", NO_ACCESS, false},
    {is<AppDataPermissionsError>, "AppDataPermissionsError", "ACCESS DENIED", NO_ACCESS, false},
    {is<SystemAppDataPermissionsError>, "SystemAppDataPermissionsError", "ERROR",
     "Installation issue, %APPDATA% path is locked, or User does not have file permissions.\n"
     "Please contact support.",
     true},
    {is<AppDataInsufficientDataLibraryLocation>, "AppDataInsufficientDataLibraryLocationError",
     "NO ACCESS TO THE DATA LIBRARY", nullptr, false},
    {is<AppDataInsufficientStorageSize>, "AppDataInsufficientStorageSizeError", "INSUFFICIENT DATA STORAGE",
     nullptr, false},
    {is<AppDataFileBeingUsed>, "AppDataFileBeingUsedError", "ACCESS DENIED", nullptr, false},
    {is<FileError>, "FileError", "NO ACCESS TO THE DATA LIBRARY", NO_ANSWER, false},
    {is<DatabaseError>, "unhandled database init error", "ERROR", OverlayTexts::DB_INIT_ERROR_MSG, false},
    {[](const std::exception &) { return true; }, "unhandled error", "ERROR",
     OverlayTexts::APP_INIT_ERROR_MSG, false},
};

// They were made a moment ago at the default place, and the former generation's place is used instead. What
// is not empty stays.
void removeDefaultDirectories()
{
    qCInfo(logger, "Removing default directories");
    for (const char *path : {RELATIVE_DATA_TRANSFERS_PATH, RELATIVE_REPORT_CONFIG_DIR_PATH}) {
        // rmdir() removes only an empty directory, and a refusal is merely logged.
        if (!QDir(appDataDir()).rmdir(QLatin1String(path)))
            qCWarning(logger, "Unable to remove %s", path);
    }
}

void logConfiguration(const SettingsStore &settings)
{
    // An unset path is logged as empty, and one that cannot be read as the text of its error, so
    // the log never stops the start.
    const auto stored = [&](const Setting<QString> &setting) {
        try {
            return settings.getSetting(setting).value_or(QString());
        } catch (const SettingsError &error) {
            return error.message; // the library is open all the same
        }
    };
    const std::pair<const char *, QString> paths[] = {
        {"AppDataPath", appDataDir()},
        {"AppLogPath", appLogDir()},
        {"AppConfigFile", userAppSettingsFilePath()},
        {"DataTransfersPath", stored(Settings::DATA_TRANSFERS_PATH)},
        {"DatabasePath", stored(Settings::LOCAL_DB_PATH)},
        {"ReportConfigsPath", stored(Settings::REPORT_CONFIG_DIR_PATH)}};
    for (const auto &[name, path] : paths)
        qCInfo(logger, "%s: %s", name, qUtf8Printable(path));
    QStringList flags;
    // Gives entries such as "someFlag true", which are joined by commas below.
    for (const FeatureFlag &flag : FEATURE_FLAGS)
        flags += QStringLiteral("%1 %2").arg(QLatin1String(flag.key), QVariant(flag.enabled).toString());
    qCInfo(logger, "Feature Flags: %s", qUtf8Printable(flags.join(QStringLiteral(", "))));
}

struct OpenedLibrary {
    LibraryPaths paths;
    QString missedFormerData; // its place
};

// Of two programs that start together, by a double click, the second finds what the first has made. But no
// crashed program and no lost drive keeps anybody out: without the lock the start goes on all the same.
OpenedLibrary openLibrary()
{
    constexpr int HALF_A_MINUTE_MS = 30'000;
    // The folder must exist before the lock file can be made in it.
    makeProgramFolder(appConfigDir());
    QLockFile otherStarts(appConfigDir() + QStringLiteral("/start.lock"));
    // Waits up to 30 seconds, and the result is ignored on purpose. The lock is a local object, so
    // it is held until this function returns and covers the migration too.
    otherStarts.tryLock(HALF_A_MINUTE_MS);

    DataLibrary library;
    library.openSettings();
    if (takeOverFormerPaths(library.settings)) {
        removeDefaultDirectories();
        // The paths have just been taken over from the former generation, so the settings are
        // opened a second time to work with those.
        library.openSettings();
    }
    // The folder must be stored by now, since value() throws when it is absent. The check comes
    // before the database is opened in that folder.
    library.requireSuitableFolder(library.settings.getSetting(Settings::LIBRARY_FOLDER).value(),
                                  LibraryAction::Change);
    library.openDatabase();
    const QString missed = completeLibrary(library);
    // Only the paths and the missed place leave the worker. This library closes here, and run()
    // lets m_library go on with the same paths.
    return {library.openPaths(), missed};
}

} // namespace

// Needs an open database. It returns the place of former data that could not be taken over, or an
// empty text when there is nothing to tell.
QString completeLibrary(DataLibrary &library)
{
    QString missed = runDataMigration(library.settings, library.database);
    ReportConfigurationStore(library).load();
    return missed;
}

void tellOfMissedData(IOverlays &overlays, const QString &place)
{
    if (place.isEmpty())
        return;
    overlays.showMessageOverlay(
        MessageOverlayType::Caution, QStringLiteral("FORMER DATA MISSING"),
        QStringLiteral("The patients and recordings of the former Nelvar could not be taken "
                       "over.\nThe next start tries again. Their place is:\n%1")
            .arg(QDir::toNativeSeparators(place)),
        {});
}

void StartUp::run()
{
    // The flag is set and tested in one step, so a second call does nothing, even while the first
    // still runs or after it has failed.
    if (std::exchange(m_hasRun, true))
        return;
    removeAbandonedPreviews();
    m_opening = workBehindOverlay(
        m_overlays, QStringLiteral("Loading.."), [](const std::stop_token &) { return openLibrary(); },
        [this](const OpenedLibrary &opened) {
            // This comes first, because the lines below read the settings of m_library.
            m_library.goOnWith(opened.paths);
            tellOfMissedData(m_overlays, opened.missedFormerData);
            if (m_library.settings.getSetting(Settings::SETTINGS_LOST))
                tellOfLostSettings(opened.paths.folder);
            logConfiguration(m_library.settings);
            emit finished();
        },
        [this](const std::exception &failure) {
            tell(failure);
            // Emitted after a failure as well, so that whoever waits for the end of the start goes
            // on.
            emit finished();
        });
}

void StartUp::tellOfLostSettings(const QString &folder)
{
    // The mark is removed only when the message calls back. If the program ends before that, the
    // next start tells of the loss again.
    const auto remember = [&settings = m_library.settings, &overlays = m_overlays] {
        attempt(overlays, [&] { settings.removeSetting(Settings::SETTINGS_LOST); });
    };
    m_overlays.showMessageOverlay(MessageOverlayType::Caution, QStringLiteral("SETTINGS LOST"),
                                  QStringLiteral("The settings could not be read and begin anew.\n"
                                                 "This data library is open now:\n%1")
                                      .arg(QDir::toNativeSeparators(folder)),
                                  remember);
}

QString StartUp::databaseSchemaVersion() const
{
    try {
        // Without a version, and likewise after a DatabaseError, the answer is UNKNOWN, so QML has
        // a text to show even when no library could be opened.
        if (const std::optional<int> version = getDatabaseVersionInfo(m_library.database))
            return QString::number(*version);
    } catch (const DatabaseError &error) {
        qCWarning(logger, "Unable to get NelvarDatabaseSchemaVersion: %s", error.what());
    }
    return UNKNOWN;
}

QString StartUp::reportConfigSetSchemaVersion() const
{
    try {
        if (const std::optional<int> version = ReportConfigurationStore(m_library).schemaVersion())
            return QString::number(*version);
    } catch (const std::exception &error) {
        // Caught more widely than for the database: any standard exception leads to UNKNOWN.
        qCWarning(logger, "Unable to get ReportConfigurationSetSchemaVersion: %s", error.what());
    }
    return UNKNOWN;
}

void StartUp::tell(const std::exception &failure)
{
    // The search always finds a row, because the last one accepts every exception; it must stay
    // last, or the rows after it would not be reached.
    const FailureText &row = *std::find_if(std::begin(FAILURES), std::end(FAILURES),
                                           [&](const FailureText &text) { return text.isOfKind(failure); });
    qCCritical(logger, "%s: %s", row.name, failure.what());
    qCCritical(logger, "Init AppSettings and Persistence failed, skipping rest of app startup");
    const QString text =
        row.text ? QString::fromUtf8(row.text) : dynamic_cast<const SettingsError &>(failure).message;
    constexpr int FAILED = 1;
    const std::function<void()> endProgram = [] { QCoreApplication::exit(FAILED); };
    // A row that ends the program exits with code 1 once the message calls back. The others lock
    // the window, where the user can choose another library in the settings.
    m_overlays.showMessageOverlay(MessageOverlayType::Fail, QLatin1String(row.title), text,
                                  row.endsProgram ? endProgram : m_lockWindow);
}
