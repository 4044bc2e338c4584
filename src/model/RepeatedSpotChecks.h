// A device keeps its spot checks, so each of its downloads holds the former ones again. Their ids hang on the
// device's clock; when that was set in between, they are recognised by what the device recorded. For
// storing and deleting imports.
#pragma once

#include "model/LoadedTrend.h"
#include "persistence/DataLibrary.h"

#include <set>

// Stored checks are known by it: the next download of the same device brings them again.
qint64 spotCheckId(const QString &serialNumber, qint64 timeMs);

// Which of the import's checks the library has with another time. Reads the folders that may tell.
std::set<const SpotCheck *> storedWithOtherTimes(DataLibrary &library, qint64 importId,
                                                 const QString &serialNumber,
                                                 const std::vector<const SpotCheck *> &checks);

// The spot checks of these imports that others hold as well, as rows of the newest of them.
std::vector<SpotCheckRow> spotChecksHeldByOthers(DataLibrary &library, const std::set<qint64> &importIds);
