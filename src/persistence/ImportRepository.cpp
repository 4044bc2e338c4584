/*
 * Stores imports as rows of the table download and reads them singly, by ids or in pages. The
 * session counts in a row are copies of what the session tables hold, so updateSessionCounts() has
 * to follow a change there.
 */
#include "persistence/ImportRepository.h"

#include "persistence/SessionRepositories.h"
#include "persistence/SortedList.h"

ImportRow ImportRepository::createImport(ImportRow import)
{
    m_database.createNewItem(import);
    return import;
}

bool ImportRepository::updateImport(qint64 importId, const std::function<void(ImportRow &)> &change)
{
    return m_database.updateItem<ImportRow>(importId, change);
}

std::optional<ImportRow> ImportRepository::getImport(qint64 importId)
{
    return m_database.getItemFromPrimaryKey<ImportRow>(importId);
}

std::vector<ImportRow> ImportRepository::getImports(std::span<const qint64> importIds)
{
    return readByIds<ImportRow>(m_database, importIds);
}

void ImportRepository::updateSessionCounts(qint64 importId)
{
    // Counts anew instead of adding, so repeating it does no harm. Of the continuous sessions only
    // visible ones count, of the spot checks all.
    m_database.execute(QStringLiteral(R"(
        UPDATE download SET
            count_continuous_sessions =
                (SELECT count(*) FROM continuous_session AS s WHERE s.import_id = download.import_id AND isVisible),
            count_spotcheck_sessions =
                (SELECT count(*) FROM spot_check AS s WHERE s.import_id = download.import_id)
        WHERE import_id = ?)"),
                       {importId});
}

// The import_id decides between equal dates; without it, a row could show up on two pages or on
// none.
Page<ImportRow> ImportRepository::list(Qt::SortOrder order, const PageRequest &wanted)
{
    // Asked for whole rows, SQLite would read all that come before the page.
    const QString page =
        QStringLiteral("import_id IN (SELECT import_id FROM download ORDER BY %1 LIMIT ? OFFSET ?) "
                       "ORDER BY %1")
            .arg(order == Qt::AscendingOrder
                     ? QStringLiteral("import_date_milliseconds, import_id")
                     : QStringLiteral("import_date_milliseconds DESC, import_id DESC"));
    // Total and rows are read together, so that a change in between cannot make them disagree.
    return m_database.readTogether([&] {
        const qint64 total = getNumberOfImports();
        // True if the rows fill the page: from 40 with 20 wanted, a total of 60 does and 45 does
        // not. qint64 keeps the sum from overflowing.
        return Page<ImportRow>{m_database.getItems<ImportRow>(page, {wanted.amount, wanted.fromIndex}),
                               total >= qint64{wanted.fromIndex} + wanted.amount, total};
    });
}

void ImportRepository::deleteImport(qint64 importId)
{
    // One transaction, so that no import is left with only part of its sessions.
    m_database.transaction([&] {
        ContinuousSessionRepository(m_database).deleteContinuousSessionsFromImport(importId);
        SpotCheckSessionRepository(m_database).deleteSpotCheckSessionsFromImport(importId);
        m_database.deleteRows<ImportRow>(QStringLiteral("import_id = ?"), {importId});
    });
}
