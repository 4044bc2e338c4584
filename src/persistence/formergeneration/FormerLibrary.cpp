/*
 * Locates the former library through the settings file in the former app data folder, and on
 * request takes its paths over into this program's settings. findFormerLibrary begins with the app
 * data folder and moves on to the folder named in the settings, if there is one.
 * takeOverFormerPaths does its work once: the flag is saved together with the new paths on
 * success, and alone when there was nothing to take over or it failed.
 */
#include "persistence/formergeneration/FormerLibrary.h"

#include "foundation/Configuration.h"
#include "foundation/FileError.h"
#include "foundation/FileHelper.h"
#include "persistence/formergeneration/SolFile.h"

#include <QDir>
#include <QLoggingCategory>

namespace {
Q_LOGGING_CATEGORY(logger, "migration")

// Such a library is never left behind, not even when the settings were lost.
bool mayBeInUse(const QString &library)
{
    try {
        return !isMissing(library + QLatin1Char('/') + QLatin1String(RELATIVE_LOCAL_DB_PATH));
    } catch (const FileError &) {
        // When it cannot be told, the library counts as used and is kept.
        return true;
    }
}

// Each folder on the way has to be missing from one that is there.
bool hasSettings(const QString &settings)
{
    // For a start of "/a" and settings in "/a/b/c.sol" this tests "/a", "/a/b" and finally the
    // file. The settings path has to begin with the start folder.
    const QString start = formerAppDataDir();
    for (int end = start.size(); end > 0; end = settings.indexOf(QLatin1Char('/'), end + 1)) {
        if (isMissing(settings.left(end)))
            return false;
    }
    return !isMissing(settings);
}

bool takeOver(const FormerLibrary &former, SettingsStore &settings)
{
    if (!former.hasSettings) {
        qCInfo(logger, "No previous Nelvar app data was found, skipping path import");
        return false;
    }
    if (mayBeInUse(settings.getSetting(Settings::LIBRARY_FOLDER).value_or(QString())))
        return false;
    const QString dataTransfers = findFormerDataTransfers(former);
    if (dataTransfers.isEmpty()) {
        qCCritical(logger, "DataTransfers path was not found in old Nelvar settings or is invalid");
        return false;
    }
    const QString library = former.path + QStringLiteral("/Nelvar");
    // From left to right: no folder is created unless the downloads are writable, and the library
    // has to exist before it can be tested.
    if (!isWritable(dataTransfers) || !QDir().mkpath(library) || !isWritable(library)) {
        qCCritical(logger,
                   "Failed to set DataTransfers path to setting from old Nelvar, directory not writable");
        return false;
    }
    settings.saveSettings(std::pair(Settings::DATA_TRANSFERS_PATH, dataTransfers),
                          std::pair(Settings::LIBRARY_FOLDER, library),
                          std::pair(Settings::FORMER_PATHS_TAKEN_OVER, true));
    return true;
}

} // namespace

FormerLibrary findFormerLibrary()
{
    FormerLibrary library{formerAppDataDir()};
    const QString settings =
        library.path + QStringLiteral("/#SharedObjects/PellumDesktop.swf/app_settings.sol");
    try {
        // Set before the file is read, so settings that turn out unreadable still count as
        // present, though not as reachable.
        library.hasSettings = hasSettings(settings);
        if (!library.hasSettings)
            return library;
        const QVariantMap values = readSolFile(settings).value(QStringLiteral("app_settings")).toMap();
        const QString path = values.value(QStringLiteral("dataStorageLocation")).toString();
        // Without a stored location the app data folder remains the library.
        if (!path.isEmpty()) {
            library.path = QDir::cleanPath(QDir::fromNativeSeparators(path));
            library.isReachable = QFileInfo(library.path).isDir();
        }
    } catch (const std::exception &error) {
        qCCritical(logger, "The former settings cannot be read: %s", error.what());
        library.isReachable = false;
    }
    return library;
}

QString findFormerDataTransfers(const FormerLibrary &library)
{
    for (const char *name : {"/data_transfers_v5", "/data_transfers"}) {
        QString path = library.path + QLatin1String(name);
        if (QFileInfo(path).isDir())
            return path;
    }
    return {};
}

bool takeOverFormerPaths(SettingsStore &settings)
{
    if (settings.valueOf(Settings::FORMER_PATHS_TAKEN_OVER))
        return false;
    if (takeOver(findFormerLibrary(), settings))
        return true;
    // Also after a refusal, so that later starts do not move the library.
    settings.saveSetting(Settings::FORMER_PATHS_TAKEN_OVER, true);
    return false;
}
