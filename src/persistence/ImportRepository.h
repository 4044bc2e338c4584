// The downloads of the local database.
#pragma once

#include "persistence/Database.h"
#include "persistence/Page.h"

#include <functional>

class ImportRepository {
public:
    explicit ImportRepository(DatabaseManager &database) : m_database(database) {}

    ImportVM createImport(ImportVM import);
    // False when there is no such import.
    bool updateImport(qint64 importId, const std::function<void(ImportVM &)> &change);
    std::optional<ImportVM> getImport(qint64 importId);
    qint64 getNumberOfImports() { return m_database.countItems<ImportVM>(QStringLiteral("1")); }
    // From the sessions that are listed now.
    void updateSessionCounts(qint64 importId);

    // By date.
    Page<ImportVM> fetchImportData(int fromIndex, int amount, OrderRole orderRole);
    // With all of its sessions, and its patients' figures follow. The downloaded files stay.
    void deleteImport(qint64 importId);

private:
    DatabaseManager &m_database;
};
