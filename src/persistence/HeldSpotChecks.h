// Which import holds which spot checks. A monitor keeps its own, so that several imports hold each, and one
// of them has stored it. For storing and deleting imports.
#pragma once

#include "persistence/Database.h"

#include <map>
#include <set>

class HeldSpotCheckRepository {
public:
    explicit HeldSpotCheckRepository(Database &database) : m_database(database) {}

    // Within the transaction that needs it first. It is no part of the schema's version: earlier versions go
    // on using the library, and with an import that they delete its notes go, too.
    void makeTable();

    // Those that an earlier version added, or that were taken over from one.
    std::vector<ImportRow> getImportsWithoutNotes();
    // All that the import holds.
    void note(qint64 importId, const std::vector<HeldSpotCheckRow> &checks);

    // The ids that are not stored, of what the import holds, by record. Where another import has stored the
    // same check with another time, they are listed by its folder; those of new checks by an empty text.
    std::map<QString, std::map<qint64, qint64>> getUnknownIds(qint64 importId);

    // What the import has stored, by its record, or by its id where no import is known to hold it.
    std::map<qint64, SpotCheckRow> getStoredRecords(qint64 importId);
    // Which imports can store a record, the newest first, each under an id that no other check has.
    std::vector<HeldSpotCheckRow> prepareHolders(qint64 record);

private:
    // An id tells the time, and where a clock went back another check may have been stored under it.
    void separateIds(const char *column, qint64 value);

    Database &m_database;
};
