// A device keeps its spot checks, so each of its downloads holds the former ones again. The library notes
// which import holds which: so it stores each once, keeps it while any import holds it, and finds it in the
// files. For storing, deleting and loading imports.
#pragma once

#include "model/LoadedTrend.h"
#include "persistence/DataLibrary.h"

// Stored checks are known by it: the next download of the same device brings them again.
qint64 spotCheckId(const QString &serialNumber, qint64 timeMs);

// By which it is noted: the same in each download where the device is known.
qint64 recordOf(const QString &serialNumber, const SpotCheckHeader &check);

// What to note of a download.
std::vector<HeldSpotCheckRow> heldSpotChecks(const QString &serialNumber, const DeviceSpotChecks &checks);

// Of the checks that imports have stored: by the time that their files tell, the one that the library knows.
// Empty where all are the same. They differ after new rules for the device's time zone.
std::map<qint64, qint64> changedTimes(DataLibrary &library, const std::set<qint64> &importIds,
                                      const std::vector<HeldSpotCheckRow> &held);

// What imports without notes hold. Absent while their files do not answer: those are noted another time.
using HeldSpotChecks = std::optional<std::vector<HeldSpotCheckRow>>;
using FormerImports = std::map<qint64, HeldSpotChecks>;

void readFormerImports(DataLibrary &library, FormerImports &known); // adds those that are missing
void noteFormerImports(DataLibrary &library, const FormerImports &known);

// For what would be lost unless an import without notes holds it. Throws DatabaseError where there is one.
void requireNotesOfAll(DataLibrary &library);

// Stores or deletes imports: a transaction that knows what the others hold. Files are read before it begins,
// for nobody else can write to the library meanwhile.
template <class Work> auto changeImports(DataLibrary &library, Work work)
{
    FormerImports former;
    readFormerImports(library, former);
    return library.database.transaction([&] {
        readFormerImports(library, former);
        noteFormerImports(library, former);
        return work();
    });
}
