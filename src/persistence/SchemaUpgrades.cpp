#include "persistence/SchemaUpgrades.h"

namespace {

template <class Row> void createTable(DatabaseManager &database)
{
    QStringList columns;
    Sql::forEachColumn<Row>([&](const auto &column) {
        columns += QLatin1String(column.name) + QLatin1Char(' ') + QLatin1String(column.sqlType);
    });
    database.execute(QStringLiteral("CREATE TABLE IF NOT EXISTS %1 (%2%3)")
                         .arg(QLatin1String(Table<Row>::name), columns.join(QLatin1String(", ")),
                              QLatin1String(Table<Row>::constraint)));
}

template <class... Rows> void createTables(DatabaseManager &database)
{
    (createTable<Rows>(database), ...);
}

} // namespace

std::optional<int> getDatabaseVersionInfo(DatabaseManager &database)
{
    QSqlQuery table = database.execute(
        QStringLiteral("SELECT 1 FROM sqlite_master WHERE type = 'table' AND name = 'version_info'"));
    if (!table.next())
        return std::nullopt;
    const auto row = database.getFirstItem<DatabaseVersionInfo>(QStringLiteral("1"));
    return row ? std::optional(static_cast<int>(row->version)) : std::nullopt;
}

void upgradeDatabaseSchema(DatabaseManager &database)
{
    database.transaction([&] {
        if (getDatabaseVersionInfo(database))
            return;
        createTables<DatabaseInfoVM, DatabaseVersionInfo, PatientVM, ImportVM, ContinousSessionVM,
                     CombinedSession, SpotCheckVM, YAxisConfigs, ModificationVM, ManualEventVM, RegOxConfigVM,
                     CustomEvent>(database);
        DatabaseVersionInfo version{DATABASE_SCHEMA_VERSION};
        database.createNewItem(version);
    });
}
