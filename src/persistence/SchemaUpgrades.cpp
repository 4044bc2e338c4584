/*
 * Brings the tables of an SQLite file from one schema version to another and keeps the number of
 * that version in version_info. CHANGES lists the steps by rising version: upgradeDatabaseSchema()
 * walks it forwards from the stored version, downgradeDatabaseSchema() backwards. A step adds
 * columns in place, but to drop one it reads the table's description with partsOf() and has
 * makeAnew() build the table again around its rows. giveIdsOnce() uses the same rebuilding to add
 * AUTOINCREMENT. The upgrade has to come before giveIdsOnce() and verifyDatabaseSchemaVersion(),
 * which expect the current version.
 */
#include "persistence/SchemaUpgrades.h"

#include <QLoggingCategory>

namespace {

Q_LOGGING_CATEGORY(logger, "persistence.schema")

bool hasTable(Database &database, const QString &table)
{
    return database
        .execute(QStringLiteral("SELECT 1 FROM sqlite_master WHERE type = 'table' AND name = ?"), {table})
        .next();
}

template <class Row> void createTable(Database &database)
{
    // IF NOT EXISTS leaves a table that is already there as it is, even when its columns differ
    // from those of Row, so new columns need addColumn().
    database.execute(QStringLiteral("CREATE TABLE IF NOT EXISTS ") + Sql::definition<Row>());
}

template <class... Rows> void createTables(Database &database)
{
    (createTable<Rows>(database), ...);
}

template <class Row> void dropTable(Database &database)
{
    database.execute(QStringLiteral("DROP TABLE IF EXISTS %1").arg(QLatin1String(Table<Row>::name)));
}

bool hasColumn(Database &database, const QString &table, const QString &column)
{
    return database
        .execute(QStringLiteral("SELECT 1 FROM pragma_table_info(?) WHERE name = ?"), {table, column})
        .next();
}

void addColumn(Database &database, const QString &table, const QString &column, const QString &type)
{
    // SQLite refuses a second column of the same name, so this check lets a step run on tables
    // that already have it. Names and types cannot be bound as parameters and go into the text as
    // they are.
    if (!hasColumn(database, table, column))
        database.execute(QStringLiteral("ALTER TABLE %1 ADD COLUMN %2 %3").arg(table, column, type));
}

QString quoted(QString name)
{
    // A quote within the name is doubled, as SQL wants it: a"b becomes "a""b".
    return '"' + name.replace('"', "\"\"") + '"';
}

struct TableParts {
    QStringList columns;
    QStringList definitions; // of these columns
    QStringList attachments; // statements for its indexes and triggers, which vanish with the table
};

// Reads back from SQLite what is needed to create the table again without columnToDrop, so it must
// run before the table is dropped. A null columnToDrop, bound as NULL, leaves out nothing: IS NOT
// is then true for each name, and ifnull() turns the NULL from instr() into 0.
TableParts partsOf(Database &database, const QString &table, const QString &columnToDrop = {})
{
    TableParts parts;
    // The join adds the foreign key of a column, or NULLs when it has none. A column in two
    // foreign keys would come twice; GROUP BY cid leaves one row for it, so that it is not defined
    // twice.
    QSqlQuery query = database.execute(
        QStringLiteral("SELECT name, type, pk, \"notnull\", dflt_value, k.\"table\", k.\"to\", k.on_delete "
                       "FROM pragma_table_info(?) LEFT JOIN pragma_foreign_key_list(?) AS k "
                       "ON k.\"from\" = name COLLATE NOCASE WHERE name IS NOT ? GROUP BY cid"),
        {table, table, columnToDrop});
    while (query.next()) {
        const QString name = quoted(query.value(0).toString());
        parts.columns += name;
        QString definition = name + ' ' + query.value(1).toString();
        // SQLite takes AUTOINCREMENT only on a single INTEGER PRIMARY KEY, so a table described
        // here must have such a key or none.
        if (query.value(2).toBool())
            definition += " PRIMARY KEY AUTOINCREMENT";
        if (query.value(3).toBool())
            definition += " NOT NULL";
        // This is the SQL text of the default, so a string comes with its quotes and must not be
        // quoted again.
        if (!query.isNull(4))
            definition += " DEFAULT " + query.value(4).toString();
        if (!query.isNull(5))
            definition += " REFERENCES " + quoted(query.value(5).toString());
        // NULL when the foreign key names no column of the other table; REFERENCES with the table
        // alone then means its primary key.
        if (!query.isNull(6))
            definition +=
                " (" + quoted(query.value(6).toString()) + ") ON DELETE " + query.value(7).toString();
        parts.definitions += definition;
    }
    // Indexes that SQLite makes itself for constraints have no SQL and come back with the table,
    // so they are skipped. An index or trigger whose text contains columnToDrop is left out too,
    // as it could not be created without the column.
    query = database.execute(
        QStringLiteral("SELECT sql FROM sqlite_master WHERE tbl_name = ? AND "
                       "type <> 'table' AND sql IS NOT NULL AND ifnull(instr(sql, ?), 0) = 0"),
        {table, columnToDrop});
    while (query.next())
        parts.attachments += query.value(0).toString();
    return parts;
}

// With the columns and indexes that other tools added. No table is renamed: what refers to it would be
// changed or refused, by each version of SQLite differently.
void makeAnew(Database &database, const QString &table, const TableParts &parts)
{
    // Needs a transaction around it, which the upgrade, the downgrade and giveIdsOnce() open:
    // between DROP TABLE and INSERT the rows exist in rows_kept alone.
    const QString columns = parts.columns.join(QLatin1String(", "));
    // CREATE TABLE AS copies names and values but no keys or defaults, so this table can only hold
    // the rows for a while. Both texts go into one arg() call, so that a percent sign in a column
    // name is not taken for a place marker.
    database.execute(QStringLiteral("CREATE TABLE rows_kept AS SELECT %1 FROM %2").arg(columns, table));
    database.execute(QStringLiteral("DROP TABLE %1").arg(table));
    database.execute(
        QStringLiteral("CREATE TABLE %1 (%2)").arg(table, parts.definitions.join(QLatin1String(", "))));
    // Ids are copied like other values, so rows elsewhere that refer to them still match, and
    // AUTOINCREMENT goes on after the highest one.
    database.execute(QStringLiteral("INSERT INTO %1 (%2) SELECT %2 FROM rows_kept").arg(table, columns));
    database.execute(QStringLiteral("DROP TABLE rows_kept"));
    // Last, so that insert triggers do not fire for rows that are merely put back.
    for (const QString &statement : parts.attachments)
        database.execute(statement);
}

// SQLite drops columns since 3.35 only, and Qt brings older versions to some systems.
void dropColumn(Database &database, const QString &table, const QString &column)
{
    if (hasColumn(database, table, column))
        makeAnew(database, table, partsOf(database, table, column));
}

// Rebuilds the table unless its CREATE statement has AUTOINCREMENT. partsOf() writes that word for
// the key, so the next call finds nothing to do. A table that does not exist gives no row and is
// skipped.
template <class Row> void giveIdsOnceIn(Database &database)
{
    const QString table = QLatin1String(Table<Row>::name);
    const QString madeBefore =
        QStringLiteral("SELECT 1 FROM sqlite_master WHERE type = 'table' AND name = ? AND sql NOT LIKE ?");
    if (database.execute(madeBefore, {table, QStringLiteral("% AUTOINCREMENT%")}).next())
        makeAnew(database, table, partsOf(database, table));
}

void createAllTables(Database &database)
{
    createTables<DatabaseInfoRow, DatabaseVersionRow, PatientRow, ImportRow, ContinuousSessionRow,
                 CombinedSession, SpotCheckRow, YAxisConfigRow, ModificationRow, ManualEventRow,
                 RegOxConfigRow, CustomEvent>(database);
}

void addImportFlags(Database &database)
{
    dropColumn(database, "db_info", "schema_version");
    addColumn(database, "download", "isFromMigration", "BOOLEAN DEFAULT 0");
    addColumn(database, "download", "isReParsed", "BOOLEAN DEFAULT 0");
}

void removeImportFlags(Database &database)
{
    dropColumn(database, "download", "isReParsed");
    dropColumn(database, "download", "isFromMigration");
    // Existing rows take the default and so say 7, the version before this step.
    addColumn(database, "db_info", "schema_version", "INTEGER DEFAULT 7");
}

// One column at a time, because an upgrade by an earlier release may have ended between the two.
void joinPatientNames(Database &database)
{
    addColumn(database, "patient", "full_name", "VARCHAR");
    for (const char *part : {"last_name", "first_name"}) {
        if (!hasColumn(database, "patient", part))
            continue;
        // Each part goes in front of what full_name holds, so the last name must be first in the
        // list: "Lee" is stored, then "Ann" before it gives "Ann Lee". Joining with NULL would
        // give NULL, hence coalesce(). The outer trim() removes the space beside an empty part,
        // and nullif() stores NULL when nothing remains.
        database.execute(QStringLiteral("UPDATE patient SET full_name = nullif(trim("
                                        "coalesce(trim(%1), '') || ' ' || coalesce(full_name, '')), '')")
                             .arg(QLatin1String(part)));
        // Once the column is gone, hasColumn() keeps a later run from joining its value twice.
        dropColumn(database, "patient", part);
    }
}

// The whole name stays together: nobody knows where it was joined.
void splitPatientNames(Database &database)
{
    addColumn(database, "patient", "first_name", "VARCHAR");
    addColumn(database, "patient", "last_name", "VARCHAR");
    if (!hasColumn(database, "patient", "full_name"))
        return;
    // A last_name added above holds NULL, so joinPatientNames() finds the whole name in first_name
    // when the file is upgraded again.
    database.execute(QStringLiteral("UPDATE patient SET first_name = full_name"));
    dropColumn(database, "patient", "full_name");
}

void addCaptureTime(Database &database)
{
    addColumn(database, "download", "data_capture_time_milliseconds", "BIGINT");
}

void removeCaptureTime(Database &database)
{
    dropColumn(database, "download", "data_capture_time_milliseconds");
}

// Each looks at the tables before it changes anything: those of a new file have every change from the start.
struct SchemaChange {
    // The version that upgrade leads to; downgrade leads back to the one before.
    int version;
    void (*upgrade)(Database &);
    void (*downgrade)(Database &);
};
// Must stay in rising order, because both directions follow the order of the array. Undoing
// version 7 does nothing, so a downgrade below it leaves those tables in place.
constexpr SchemaChange CHANGES[] = {
    // clang-format off
    { 7, createAllTables,               [](Database &) {}},
    { 8, addImportFlags,                removeImportFlags},
    { 9, joinPatientNames,              splitPatientNames},
    {10, createTables<CustomEvent>,     dropTable<CustomEvent>},
    {11, createTables<CombinedSession>, dropTable<CombinedSession>},
    {12, addCaptureTime,                removeCaptureTime},
    // clang-format on
};
// A new step and the constant have to change together, or the build stops here.
static_assert(std::rbegin(CHANGES)->version == DATABASE_SCHEMA_VERSION);

void storeVersion(Database &database, int version)
{
    // The condition 1 is true for every row, so one row remains after the insert, the one
    // getDatabaseVersionInfo() reads.
    database.deleteRows<DatabaseVersionRow>(QStringLiteral("1"));
    database.execute(QStringLiteral("INSERT INTO version_info (version) VALUES (?)"), {version});
}

// The program's former generation gave its database the same file name.
bool isOfFormerGeneration(Database &database)
{
    return hasTable(database, "oximetry_data") && !hasTable(database, "version_info");
}

} // namespace

std::optional<int> getDatabaseVersionInfo(Database &database)
{
    // A new file has no such table, and SQLite would refuse to read from it. A table without a row
    // gives nothing as well.
    if (!hasTable(database, "version_info"))
        return std::nullopt;
    const auto row = database.getFirstItem<DatabaseVersionRow>(QStringLiteral("1"));
    return row ? std::optional(static_cast<int>(row->version)) : std::nullopt;
}

void upgradeDatabaseSchema(Database &database)
{
    database.transaction([&] {
        // A file without a version counts as 0 and gets each change from 7 on; one at 9 gets 10,
        // 11 and 12.
        const int stored = getDatabaseVersionInfo(database).value_or(0);
        // Without the second test a file of the former generation would count as 0 and be given
        // this program's tables.
        if (stored >= DATABASE_SCHEMA_VERSION || isOfFormerGeneration(database))
            return;
        for (const SchemaChange &change : CHANGES) {
            if (change.version <= stored)
                continue;
            qCInfo(logger, "Running DB Upgrade for version %d", change.version);
            change.upgrade(database);
        }
        // In the same transaction as the steps, so that the number goes with the tables it
        // describes.
        storeVersion(database, DATABASE_SCHEMA_VERSION);
    });
}

void giveIdsOnce(Database &database)
{
    // The five tables share one transaction. A DatabaseError ends here, so the caller goes on
    // without learning of it.
    try {
        database.transaction([&] {
            giveIdsOnceIn<PatientRow>(database);
            giveIdsOnceIn<ImportRow>(database);
            giveIdsOnceIn<ContinuousSessionRow>(database);
            giveIdsOnceIn<ManualEventRow>(database);
            giveIdsOnceIn<CustomEvent>(database);
        });
    } catch (const DatabaseError &error) {
        qCWarning(logger, "The ids of deleted rows are given again: %s", error.what());
    }
}

void downgradeDatabaseSchema(Database &database, int targetVersion)
{
    database.transaction([&] {
        const std::optional<int> stored = getDatabaseVersionInfo(database);
        if (!stored)
            throw DatabaseError(QStringLiteral("Unable to downgrade database, no version info"));
        // A target at or above the stored version leaves nothing to undo, and CHANGES has no steps
        // to undo those of a newer file.
        if (*stored <= targetVersion || *stored > DATABASE_SCHEMA_VERSION)
            return;
        // Newest first, the reverse of the upgrade. From 12 to 9, the steps 12, 11 and 10 are
        // undone and 9 stays.
        for (auto change = std::rbegin(CHANGES); change != std::rend(CHANGES); ++change) {
            if (change->version > *stored || change->version <= targetVersion)
                continue;
            qCInfo(logger, "Running DB Downgrade from version %d", change->version);
            change->downgrade(database);
        }
        storeVersion(database, targetVersion);
    });
}

void verifyDatabaseSchemaVersion(Database &database)
{
    const std::optional<int> stored = getDatabaseVersionInfo(database);
    // An empty optional equals no number, so a missing version ends in the error below, as do an
    // older and a newer one.
    if (stored == DATABASE_SCHEMA_VERSION) {
        qCInfo(logger, "Database Schema Version: %d", *stored);
        return;
    }
    const QString reason = stored ? QStringLiteral("Unexpected schema version")
                                  : QStringLiteral("Failed to retrieve database version info");
    qCCritical(logger, "%s", qUtf8Printable(reason));
    throw DatabaseError(reason);
}
