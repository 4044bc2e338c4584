// Where stored paths lead: on this computer, once the folder that holds them has moved, and when their rows
// are deleted. Used by the data library, when it moves, and by whoever reads or deletes downloads.
#pragma once

#include "persistence/Database.h"

#include <QHash>
#include <QMap>

// Links and ".." are followed as far as the path exists, so that equal places have equal texts.
QString canonicalPath(const QString &path);

// Tells what lies in a folder, however the way there is written: through links or "..", or in another case on
// Windows.
class FolderContent {
public:
    explicit FolderContent(const QString &folder);

    // The way on from the folder, "/a/b", and an empty text for the folder itself. Nothing for a path that
    // leads elsewhere, and for one that is not absolute.
    std::optional<QString> wayTo(const QString &path);

private:
    QString m_folder;
    QHash<QString, std::optional<QString>>
        m_known; // paths share their beginnings, and asking a disk takes time
};

// Where the download lies that a row names. Other computers may know the library by another path, and it may
// have been renamed, copied or restored: its own downloads come first, and what the row says only when they
// have no folder of that name. While their drive does not answer, they may have it.
QString placeOfDownload(const QString &stored, const QString &dataTransfers);

// What a row has to name for a folder that the user chose, so that placeOfDownload() leads there and not to a
// download of the same name.
QString pathToStore(const QString &folder, const QString &dataTransfers);

// The folders outside the library's downloads that rows name, as real paths: recordings that were taken over
// from the program's former generation, or read where they lay. Without those that nobody can read any more.
QStringList downloadsElsewhere(Database &database, const QString &dataTransfers);

// Makes every row whose download lay in the old folder name its place in the new one, and those of downloads
// elsewhere the place that `copies` gives them. The old places must still be there.
void updateDownloadDirectories(Database &database, const QString &oldFolder, const QString &newFolder,
                               const QMap<QString, QString> &copies = {});

// Of the folders of deleted rows those that hold nothing but what those named: no row that is left names one
// of them, what is in it or what it is in. The paths are real ones, without links.
struct UnusedDownloads {
    QStringList inLibrary;
    QStringList elsewhere; // not the library's to delete, and not known to be gone
};
UnusedDownloads unusedDownloads(Database &database, const QString &dataTransfers, const QStringList &folders);
