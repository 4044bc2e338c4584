/*
 * Keeps a table with a row for each spot check that an import holds, and a mark for each import
 * that has been noted. The spot_check_id of a row leads to the stored check, while the record
 * tells which check it is, even where imports give it different ids. note() fills the table, and
 * the other methods compare it with what spot_check has stored. note(), getUnknownIds() and
 * prepareHolders() need makeTable() to have run, whereas getImportsWithoutNotes() and
 * getStoredRecords() also answer without the table.
 */
#include "persistence/HeldSpotChecks.h"

namespace {

// Says that an import was noted, also where it holds no check. Each has a record of its own, which no check
// has: with one for all, whoever looks for a record would come by every import.
HeldSpotCheckRow markOf(qint64 importId)
{
    // Import 7 gets the record -7. Queries tell marks from checks by the sign alone, so records of
    // checks must not be negative.
    return {.import_id = importId, .record = -importId};
}

bool isTableThere(Database &database)
{
    return database
        .execute(QStringLiteral("SELECT 1 FROM sqlite_master WHERE name = ?"),
                 {QLatin1String(Table<HeldSpotCheckRow>::name)})
        .next();
}

} // namespace

void HeldSpotCheckRepository::makeTable()
{
    if (isTableThere(m_database))
        return;
    m_database.execute(
        QStringLiteral("CREATE TABLE %1 WITHOUT ROWID").arg(Sql::definition<HeldSpotCheckRow>()));
    // Marks, holders and stored counterparts are all looked up by record, without an import.
    m_database.execute(QStringLiteral("CREATE INDEX held_spot_check_by_record ON held_spot_check (record)"));
    m_database.execute(
        QStringLiteral("CREATE TRIGGER download_takes_its_notes AFTER DELETE ON download BEGIN "
                       "DELETE FROM held_spot_check WHERE import_id = old.import_id; END"));
}

std::vector<ImportRow> HeldSpotCheckRepository::getImportsWithoutNotes()
{
    // To read alone, a new connection would lock the file twice.
    return m_database.transaction([&] {
        // Without the table no import can have been noted, so all of them are due.
        if (!isTableThere(m_database))
            return m_database.getAllItems<ImportRow>();
        return m_database.getItems<ImportRow>(
            QStringLiteral("import_id IN (SELECT import_id FROM download WHERE -import_id NOT IN "
                           "(SELECT record FROM held_spot_check WHERE record < 0))"));
    });
}

void HeldSpotCheckRepository::note(qint64 importId, const std::vector<HeldSpotCheckRow> &checks)
{
    m_database.transaction([&] {
        // The new notes replace the old ones, so noting an import twice leaves no doubles.
        m_database.deleteRows<HeldSpotCheckRow>(QStringLiteral("import_id = ?"), {importId});
        HeldSpotCheckRow mark = markOf(importId);
        m_database.createNewItem(mark);
        for (HeldSpotCheckRow check : checks) {
            check.import_id = importId;
            m_database.createNewItem(check);
        }
        // Comes last, since it can only correct rows that are already in the table.
        separateIds("import_id", importId);
    });
}

// Where the import that stored an id holds it for another record, the row takes its own record as
// id. If import 1 stored id 500 for record 500 and import 2 holds record 900 under 500, the
// latter's id becomes 900.
void HeldSpotCheckRepository::separateIds(const char *column, qint64 value)
{
    m_database.execute(QStringLiteral(R"(
        UPDATE held_spot_check AS own SET spot_check_id = record WHERE %1 = ? AND EXISTS (
            SELECT 1 FROM spot_check JOIN held_spot_check AS other USING (import_id, spot_check_id)
            WHERE spot_check_id = own.spot_check_id AND other.record <> own.record))")
                           .arg(QLatin1String(column)),
                       {value});
}

std::map<QString, std::map<qint64, qint64>> HeldSpotCheckRepository::getUnknownIds(qint64 importId)
{
    // If the import holds record 900 under the unstored id 905, and import 4 has stored that
    // record in folder F, the answer lists 900 with 905 under F. Without a stored counterpart the
    // folder is null and becomes the empty text. The condition on record leaves out the mark.
    QSqlQuery query = m_database.execute(QStringLiteral(R"(
        SELECT (SELECT stored.download_directory FROM held_spot_check AS other
                JOIN spot_check AS stored USING (import_id, spot_check_id)
                WHERE other.record = own.record ORDER BY other.import_id LIMIT 1), record, spot_check_id
        FROM held_spot_check AS own
        WHERE import_id = ? AND record >= 0 AND spot_check_id NOT IN (SELECT spot_check_id FROM spot_check))"),
                                         {importId});
    std::map<QString, std::map<qint64, qint64>> ids;
    while (query.next())
        ids[query.value(0).toString()].emplace(query.value(1).toLongLong(), query.value(2).toLongLong());
    // next() answers false at the end and after an error alike.
    Sql::requireEnd(query);
    return ids;
}

std::map<qint64, SpotCheckRow> HeldSpotCheckRepository::getStoredRecords(qint64 importId)
{
    std::map<qint64, SpotCheckRow> checks; // by id, until their records are found
    for (const SpotCheckRow &check :
         m_database.getItems<SpotCheckRow>(QStringLiteral("import_id = ?"), {importId}))
        checks.emplace(check.spot_check_id, check);
    if (!isTableThere(m_database))
        return checks;
    std::map<qint64, SpotCheckRow> stored;
    const auto find = [&](const QString &notes) {
        for (const HeldSpotCheckRow &held : m_database.getItems<HeldSpotCheckRow>(notes, {importId})) {
            // extract() takes the check out, so each is assigned once and the second search deals
            // only with what the first left over.
            if (auto check = checks.extract(held.spot_check_id))
                stored.emplace(held.record, std::move(check.mapped()));
        }
    };
    find(QStringLiteral("import_id = ?"));
    // Its files were gone when it was noted. Others know by the id what it brought.
    if (!checks.empty())
        find(QStringLiteral("spot_check_id IN (SELECT spot_check_id FROM spot_check WHERE import_id = ?)"));
    // What nobody holds keeps its id as key. merge() does not replace a record that was already
    // found.
    stored.merge(checks);
    return stored;
}

std::vector<HeldSpotCheckRow> HeldSpotCheckRepository::prepareHolders(qint64 record)
{
    // Has to come before reading, so that the rows carry the corrected ids.
    separateIds("record", record);
    return m_database.getItems<HeldSpotCheckRow>(QStringLiteral("record = ? ORDER BY import_id DESC"),
                                                 {record});
}
