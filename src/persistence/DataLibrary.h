// The data library: a folder with the database, the downloads and the report configurations. Start-up opens
// it, the settings screen exchanges it for another one or moves it, and everybody works on its repositories.
// The application model owns the one object.
#pragma once

#include "foundation/Configuration.h"
#include "persistence/CustomEventRepository.h"
#include "persistence/HeldSpotChecks.h"
#include "persistence/ImportRepository.h"
#include "persistence/PatientRepository.h"
#include "persistence/SessionEditRepository.h"
#include "persistence/SessionRepositories.h"
#include "persistence/Settings.h"
#include "persistence/YAxisConfigRepository.h"

struct LibraryPaths {
    QString folder;
    QString database;
    QString dataTransfers;
    QString reportConfigurations;
};

LibraryPaths libraryPaths(const QString &folder); // where all of it lies in a library

enum class LibraryAction { Change, Move };

// Everything here throws the errors of SettingsErrors.h, whose text and title are for the user; FileError and
// DatabaseError are left for what has no words of its own.
class DataLibrary {
public:
    DataLibrary() = default;
    // What another object has open, through a connection of its own: for a worker.
    explicit DataLibrary(const LibraryPaths &open) { goOnWith(open); }
    LibraryPaths openPaths() const; // throws DatabaseError when it is closed

    // Start-up, in this order. The first makes the program's folders and gives every setting its value.
    // Damaged settings begin anew, without the library that the user chose.
    void openSettings();
    void openDatabase();
    void closeDatabase();

    // Whether a folder may serve as library. Leaves no trace there. Asking for a move may take long: a worker
    // may do it.
    void requireSuitableFolder(const QString &folder, LibraryAction action) const;

    // To the data that lies there, or to a new library. Until this returns, the program works with the old
    // one, and so does the next start, whatever happens. Afterwards row ids are those of another library.
    void changeLibraryTo(const QString &folder);
    // What another object has opened or moved.
    void goOnWith(const LibraryPaths &library);

    // Where the downloads of the open library lie. Another window of the same user may have changed or moved
    // his library: the settings name that one then.
    QString dataTransfers() const { return storedPaths().dataTransfers; }
    // Where the download lies that a row of it names.
    QString placeOfDownload(const QString &stored) const;

    // In which lists, charts and reports write dates and times.
    DateTimeFormat dateTimeFormat() const { return settings.valueOf(Settings::DATE_TIME_FORMAT); }

    SettingsStore settings{userAppSettingsFilePath()};
    Database database; // stays the same object when the library changes
    ContinuousSessionRepository continuousRepo{database};
    CombinedSessionRepository combinedSessionRepo{database};
    SpotCheckSessionRepository spotCheckRepo{database};
    HeldSpotCheckRepository heldSpotCheckRepo{database};
    SessionEditRepository editRepo{database};
    PatientRepository patientRepo{database};
    ImportRepository importRepo{database};
    CustomEventRepository customEventRepo{database};
    YAxisConfigRepository yAxisConfigRepo{database};

private:
    LibraryPaths storedPaths() const; // of the open library, if there is one
    void requirePlaceOutside(const QString &folder) const;
    void requireKnownDatabase(const LibraryPaths &library) const;

    std::optional<LibraryPaths> m_opened;
};
