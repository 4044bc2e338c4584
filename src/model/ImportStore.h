// Puts a download into the library: the import with its sessions, its spot checks, and the patients whom the
// monitor names.
#pragma once

#include "model/LoadedTrend.h"
#include "persistence/DataLibrary.h"

// Both ways to save do all of it or nothing, and throw DatabaseError.

struct SavedImport {
    qint64 importId;
    // Sessions and spot checks with a patient, and those without.
    int linked;
    int notLinked;
    int withoutData = 0; // sessions that nobody can use, with a patient or without
};
SavedImport saveImport(DataLibrary &library, const LoadedTrend &trend);

// What the user reads after a download.
QString savedImportText(const SavedImport &saved);

// Recordings that were taken over from the program's former generation are known by their dates alone until
// their download is read again.
bool isReParseRequired(const ImportRow &import);

// Adds to such an import what its download holds, which must be a session at least. The one with the user's
// events, crop and patient stays, and joins the recorded sessions when there are several.
void saveReParsedImport(DataLibrary &library, qint64 importId, const LoadedTrend &trend);
