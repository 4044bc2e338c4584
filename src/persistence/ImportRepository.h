// The downloads of the local database.
#pragma once

#include "persistence/Database.h"
#include "persistence/Page.h"

#include <functional>
#include <span>

class ImportRepository {
public:
    explicit ImportRepository(Database &database) : m_database(database) {}

    ImportRow createImport(ImportRow import);
    // False when there is no such import.
    bool updateImport(qint64 importId, const std::function<void(ImportRow &)> &change);
    std::optional<ImportRow> getImport(qint64 importId);
    // In the order of the ids, without those that are gone.
    std::vector<ImportRow> getImports(std::span<const qint64> importIds);
    qint64 getNumberOfImports() { return m_database.countItems<ImportRow>(QStringLiteral("1")); }
    // From the sessions that are listed now.
    void updateSessionCounts(qint64 importId);

    // By date.
    Page<ImportRow> list(Qt::SortOrder order, const PageRequest &wanted = {});
    // With all of its sessions, and its patients' figures follow. The downloaded files stay.
    void deleteImport(qint64 importId);

private:
    Database &m_database;
};
