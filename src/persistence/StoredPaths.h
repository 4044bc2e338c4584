// Where stored paths lead: once the folder that holds them has moved, and when their rows are deleted. Used
// by the data library, before and after it moves, and for the deletion of imports.
#pragma once

#include "persistence/Database.h"

#include <QHash>

// Links and ".." are followed as far as the path exists, so that equal places have equal texts.
QString canonicalPath(const QString &path);

// Tells what lies in a folder, however the way there is written: through links or "..", or in another case on
// Windows.
class FolderContent {
public:
    explicit FolderContent(const QString &folder) : m_folder(canonicalPath(folder)) {}

    // The way on from the folder, "/a/b", and an empty text for the folder itself. Nothing for a path that
    // leads elsewhere, and for one that is not absolute.
    std::optional<QString> wayTo(const QString &path);

private:
    QString m_folder;
    QHash<QString, std::optional<QString>>
        m_known; // paths share their beginnings, and asking a disk takes time
};

// Makes every row whose download lay in the old folder name its place in the new one. The old one must still
// be there.
void updateDownloadDirectories(Database &database, const QString &oldFolder, const QString &newFolder);

// For a library that was renamed, copied, restored from a backup, or lies on a drive with another letter
// today: rows whose downloads are gone name those of the same way in its downloads folder. Asks the disk
// about every download that is named elsewhere.
void findDownloadsAgain(Database &database, const QString &dataTransfers);

// Whether that is worth its time: of the imports that name another place, the oldest or the newest would be
// found. What somebody deleted by hand would not.
bool areDownloadsToBeFound(Database &database, const QString &dataTransfers);

// Which of the folders, of rows that are deleted, hold nothing but what those named: they lie below the
// library's downloads, and no row that is left names one of them, what is in it or what it is in. The paths
// are real ones, without links.
QStringList unusedDownloads(Database &database, const QString &dataTransfers, const QStringList &folders);
