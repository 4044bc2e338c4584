// The data library: a folder with the database, the downloads and the report configurations. Start-up opens
// it, the settings screen exchanges it for another one or moves it, and everybody works on its repositories.
// The application model owns the one object.
#pragma once

#include "foundation/Configuration.h"
#include "persistence/CustomEventRepository.h"
#include "persistence/ImportRepository.h"
#include "persistence/PatientRepository.h"
#include "persistence/SessionEditRepository.h"
#include "persistence/SessionRepositories.h"
#include "persistence/Settings.h"
#include "persistence/YAxisConfigRepository.h"

#include <QLockFile>
#include <stop_token>

struct LibraryPaths {
    QString folder;
    QString database;
    QString dataTransfers;
    QString reportConfigurations;
};

LibraryPaths libraryPaths(const QString &folder); // where all of it lies in a library

struct MovedLibrary {
    LibraryPaths from; // empty where the originals stay
    LibraryPaths to;
};
// Deletes the original files of what has moved and nothing else. This may take long; any thread may do it.
void removeOriginals(const MovedLibrary &library);

enum class LibraryAction { Change, Move };

// Everything here throws the errors of SettingsErrors.h, whose text and title are for the user; FileError and
// DatabaseError are left for what has no words of its own.
class DataLibrary {
public:
    DataLibrary();
    // What another object has open, through a connection of its own: for a worker.
    explicit DataLibrary(const LibraryPaths &open) : DataLibrary() { goOnWith(open); }
    LibraryPaths openPaths() const; // throws DatabaseError when it is closed

    // Start-up, in this order. The first makes the program's folders and gives every setting its value.
    // Damaged settings begin anew, without the library that the user chose.
    void openSettings();
    void openDatabase();
    void closeDatabase();

    // Whether a folder may serve as library. Leaves no trace there. Asking for a move may take long: a worker
    // may do it.
    void requireSuitableFolder(const QString &folder, LibraryAction action) const;

    // Until these return, the program works with the old library, and so does the next start, whatever
    // happens.

    // To the data that lies there, or to a new library. Afterwards row ids are those of another library.
    void changeLibraryTo(const QString &folder);

    // With all data, to a folder that holds none. Recordings that lie outside the library are copied into it.
    // Both halves are slow, and a worker runs them while nobody uses the library. Before the second one its
    // database lets go of the file, which is removed. Then the GUI thread goes on with the new library, and
    // what is left of the old one may go.
    void copyLibraryTo(const QString &folder, const std::stop_token &stop = {});
    [[nodiscard]] MovedLibrary finishMove(const QString &folder);
    void goOnWith(const LibraryPaths &library);

    // Where the downloads of the open library lie. Another window of the same user may have changed or moved
    // his library: the settings name that one then.
    QString dataTransfers() const { return storedPaths().dataTransfers; }

    // In which lists, charts and reports write dates and times.
    DateTimeFormat dateTimeFormat() const { return settings.valueOf(Settings::DATE_TIME_FORMAT); }

    SettingsStore settings{userAppSettingsFilePath()};
    Database database; // stays the same object when the library changes
    ContinuousSessionRepository continuousRepo{database};
    CombinedSessionRepository combinedSessionRepo{database};
    SpotCheckSessionRepository spotCheckRepo{database};
    SessionEditRepository editRepo{database};
    PatientRepository patientRepo{database};
    ImportRepository importRepo{database};
    CustomEventRepository customEventRepo{database};
    YAxisConfigRepository yAxisConfigRepo{database};

private:
    LibraryPaths storedPaths() const; // of the open library, if there is one
    void requirePlaceOutside(const QString &folder) const;
    void requireKnownDatabase(const LibraryPaths &library) const;
    QStringList downloadsToTakeAlong(const QString &newFolder) const;
    void copyDownloadsFromElsewhere(const QString &newFolder, const std::stop_token &stop);
    QMap<QString, QString> placeDownloadsFromElsewhere(Database &rows, const QString &newFolder);
    LibraryPaths prepareChangeTo(const QString &folder);
    bool mayMove();
    void discardUnfinishedMove();
    MovedLibrary removeOldDatabase(MovedLibrary moved, std::unique_ptr<Database> lock) const;

    std::optional<LibraryPaths> m_opened;
    // Held during a move, so that another Nelvar that starts does not take its copies for forgotten ones.
    const QString m_lockFile = appConfigDir() + QStringLiteral("/move.lock");
    QLockFile m_moving{m_lockFile};
    // Of downloads outside the library, with the names that they get among its own ones.
    QMap<QString, QString> m_takenAlong;
};
