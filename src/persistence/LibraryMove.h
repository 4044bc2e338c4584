// The data library moves to another folder, with all that it holds. The settings screen does that.
#pragma once

#include "persistence/DataLibrary.h"

#include <QMap>
#include <stop_token>

class QLockFile;

// One move, to a folder that holds no data. Recordings that lie outside the library are copied into it. Until
// all is in its new place, the next start works with the old library, whatever happens. Throws as DataLibrary
// does.
class LibraryMove {
public:
    // Keeps other programs from moving their library while it lives.
    LibraryMove(const DataLibrary &library, const QString &folder);
    ~LibraryMove(); // undoes what is not finished
    LibraryMove(const LibraryMove &) = delete;
    LibraryMove &operator=(const LibraryMove &) = delete;

    // Both are slow, and a worker does them while nobody uses the library. Before the second one its database
    // releases the file, which is removed with all that was copied. Afterwards the program goes on with the
    // new library. False when the old one stays as well, whole: somebody uses it, or its drive does not
    // answer.
    void copy(const std::stop_token &stop = {});
    bool finish();

private:
    void copyDownloadsFromElsewhere(const std::stop_token &stop);
    QMap<QString, QString> placeDownloadsFromElsewhere(Database &rows);
    void place(const QString &copy, const QString &path);
    bool removeOldDatabase(std::unique_ptr<Database> lock);

    const std::unique_ptr<QLockFile> m_lock;
    DataLibrary m_library; // not the program's own, which stays with the old one until the end
    const LibraryPaths m_old;
    const LibraryPaths m_new;
    const LibraryPaths m_copy; // gets its names when it is whole
    // Of downloads outside the library, with the names that they get among its own ones.
    QMap<QString, QString> m_takenAlong;
    std::vector<QString> m_placed;
};

// The recordings outside the library that move along, sorted.
QStringList downloadsToTakeAlong(Database &rows, const QString &dataTransfers, const QString &newFolder);

// Patients' data is not left behind, not even by a program that was killed: neither copies of a library that
// stays nor the originals of one that has moved. What lies on a drive that is not there today waits for it.
void settleUnfinishedMove(SettingsStore &settings);
