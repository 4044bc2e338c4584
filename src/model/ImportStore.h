// Puts a download into the library: the import with its sessions, its spot checks, and the patients whom the
// monitor names.
#pragma once

#include "model/LoadedTrend.h"
#include "persistence/DataLibrary.h"

struct SavedImport {
    qint64 importId;
    // Sessions and spot checks with a patient, and those without.
    int linked;
    int notLinked;
};
// All of it or nothing. Throws DatabaseError.
SavedImport processCurrentOximetryDB(DataLibrary &library, const LoadedTrend &trend);

// What the user reads after a download.
QString getCurrentOximetrySessionInfo(int linked, int notLinked);
