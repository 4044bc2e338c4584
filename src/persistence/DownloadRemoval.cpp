#include "persistence/DownloadRemoval.h"

#include "persistence/SettingsErrors.h"
#include "persistence/StoredPaths.h"

#include <QDir>
#include <QLoggingCategory>

using Settings::UNFINISHED_DELETION;

namespace {
Q_LOGGING_CATEGORY(logger, "persistence")

// Settings that cannot be written keep nobody from deleting: a full disk is a reason to do so.
template <class Change> void changeNote(SettingsStore &settings, const Change &change)
{
    try {
        const QStringList noted = settings.valueOf(UNFINISHED_DELETION);
        QStringList folders = noted;
        change(folders);
        if (folders.isEmpty())
            settings.removeSetting(UNFINISHED_DELETION);
        else if (folders != noted)
            settings.saveSetting(UNFINISHED_DELETION, folders);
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

} // namespace

void noteRemoval(SettingsStore &settings, const QStringList &folders)
{
    changeNote(settings, [&](QStringList &noted) {
        noted += folders;
        noted.removeDuplicates();
    });
}

QStringList removeDownloads(SettingsStore &settings, const QStringList &folders)
{
    QStringList gone;
    QStringList left;
    for (const QString &folder : folders) {
        const bool isGone = QDir(folder).removeRecursively() || !QFileInfo::exists(folder);
        (isGone ? gone : left) += folder;
    }
    forget(settings, gone);
    return left;
}

void finishRemoval(SettingsStore &settings, Database &database, const QString &dataTransfers)
{
    try {
        const QStringList noted = settings.valueOf(UNFINISHED_DELETION);
        if (noted.isEmpty())
            return;
        // In a transaction, which waits for another Nelvar that is deleting just now.
        const QStringList left = removeDownloads(settings, database.transaction([&] {
            return unusedDownloads(database, dataTransfers, noted).inLibrary;
        }));
        FolderContent downloads(dataTransfers);
        QStringList settled;
        for (const QString &folder : noted) {
            if (downloads.wayTo(folder) && !left.contains(folder))
                settled += folder;
        }
        forget(settings, settled);
    } catch (const std::exception &error) {
        qCWarning(logger, "A deletion is still to be finished: %s", error.what());
    }
}

void followMove(SettingsStore &settings, const QString &oldFolder, const QString &newFolder)
{
    FolderContent downloads(oldFolder);
    changeNote(settings, [&](QStringList &noted) {
        for (QString &folder : noted) {
            if (const auto way = downloads.wayTo(folder))
                folder = newFolder + *way;
        }
    });
}
