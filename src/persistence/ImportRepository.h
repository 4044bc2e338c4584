// The downloads of the local database.
#pragma once

#include "persistence/Database.h"
#include "persistence/Page.h"

class ImportRepository {
public:
    explicit ImportRepository(DatabaseManager &database) : m_database(database) {}

    std::optional<ImportVM> getImport(qint64 importId);
    // By date.
    Page<ImportVM> fetchImportData(int fromIndex, int amount, OrderRole orderRole);
    // With all of its sessions, and its patients' figures follow. The downloaded files stay.
    void deleteImport(qint64 importId);

private:
    DatabaseManager &m_database;
};
