// Deletes the files of downloads that no row names any more, even when the program ends in the middle: the
// settings note the folders before their rows go, and the next start finishes. For the deletion of imports
// and the data library.
#pragma once

#include "persistence/Database.h"
#include "persistence/Settings.h"

// For the transaction that deletes the rows.
void noteRemoval(SettingsStore &settings, const QStringList &folders);

// Answers the folders that could not be deleted. The next start tries again.
QStringList removeDownloads(SettingsStore &settings, const QStringList &folders);

// Deletes what was noted and is still there, unless its rows are, too: then nothing was deleted. Folders of
// another library wait until that one is open. A failure waits for the next start.
void finishRemoval(SettingsStore &settings, Database &database, const QString &dataTransfers);

// The library has moved, and what is left of deleted recordings with it.
void followMove(SettingsStore &settings, const QString &oldFolder, const QString &newFolder);
