// A device keeps its spot checks, so each of its downloads holds the former ones again. The library notes
// which import holds which: so it stores each once, and keeps it while any import holds it. For storing and
// deleting imports.
#pragma once

#include "model/LoadedTrend.h"
#include "persistence/DataLibrary.h"

// Stored checks are known by it: the next download of the same device brings them again.
qint64 spotCheckId(const QString &serialNumber, qint64 timeMs);

// What to note of a download.
std::vector<HeldSpotCheckRow> heldSpotChecks(const QString &serialNumber, const DeviceSpotChecks &checks);

// What imports without notes hold.
using FormerImports = std::map<qint64, std::vector<HeldSpotCheckRow>>;

// Adds those that are missing in `known`. Throws DatabaseError when the files of one do not answer, unless
// that import is about to be deleted.
void readFormerImports(DataLibrary &library, const std::set<qint64> &toBeDeleted, FormerImports &known);
void noteFormerImports(DataLibrary &library, const FormerImports &known);

// Stores or deletes imports: a transaction that knows what the others hold. Files are read before it begins,
// for nobody else can write to the library meanwhile.
template <class Work> auto changeImports(DataLibrary &library, const std::set<qint64> &toBeDeleted, Work work)
{
    FormerImports former;
    readFormerImports(library, toBeDeleted, former);
    return library.database.transaction([&] {
        readFormerImports(library, toBeDeleted, former);
        noteFormerImports(library, former);
        return work();
    });
}
