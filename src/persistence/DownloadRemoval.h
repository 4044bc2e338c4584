// Deletes the files of downloads that no row names, even when the program ends in the middle: the settings
// note the folders before their rows go, and before a new download has any. The next start finishes. For the
// deletion of imports, new ones and the data library.
#pragma once

#include "persistence/Database.h"
#include "persistence/Settings.h"

#include <QLockFile>

// For the transaction that deletes the rows.
void noteRemoval(SettingsStore &settings, const QStringList &folders);

// Answers the folders that could not be deleted. The next start tries again.
QStringList removeDownloads(SettingsStore &settings, const QStringList &folders);

// The user works with this folder: whatever is noted of it or around it stays.
void keepFolder(SettingsStore &settings, const QString &folder);

// Deletes what was noted and is still there, unless it has rows or a program is still writing it. Folders of
// another library wait until that one is open. A failure waits for the next start.
void finishRemoval(SettingsStore &settings, Database &database, const QString &dataTransfers);

// The library has moved, and what is left of deleted recordings with it.
void followMove(SettingsStore &settings, const QString &oldFolder, const QString &newFolder);

// A download on its way into the library. Its folder is noted until an import names it. As long as this
// object lives, every Nelvar that reads the note leaves the folder alone.
class NewDownload {
public:
    explicit NewDownload(SettingsStore settings) : m_settings(std::move(settings)) {}

    // Before the folder is made. Takes back what was said before; an empty path does only that.
    void willMake(const QString &folder);
    void keep() { willMake({}); } // an import names it
    // None ever will. Where it has rows after all, it stays.
    void remove(Database &database, const QString &dataTransfers);

private:
    SettingsStore m_settings;
    QString m_folder;
    std::unique_ptr<QLockFile> m_lock;
};
