#include "persistence/ImportRepository.h"

#include "persistence/SessionRepositories.h"

std::optional<ImportVM> ImportRepository::getImport(qint64 importId)
{
    return m_database.getItemFromPrimaryKey<ImportVM>(importId);
}

Page<ImportVM> ImportRepository::fetchImportData(int fromIndex, int amount, OrderRole orderRole)
{
    const QString order = orderRole == OrderRole::Ascending
                              ? QStringLiteral("import_date_milliseconds, import_id")
                              : QStringLiteral("import_date_milliseconds DESC, import_id DESC");
    // The index alone leads to the page. Asked for whole rows, SQLite would read all that come before it.
    const QString page =
        QStringLiteral("import_id IN (SELECT import_id FROM download ORDER BY %1 LIMIT ? OFFSET ?) "
                       "ORDER BY %1");
    QSqlQuery count = m_database.execute(QStringLiteral("SELECT count(*) FROM download"));
    count.next();
    const qint64 total = count.value(0).toLongLong();
    return {m_database.getItems<ImportVM>(page.arg(order), {amount, fromIndex}),
            total >= qint64{fromIndex} + amount, total};
}

void ImportRepository::deleteImport(qint64 importId)
{
    m_database.transaction([&] {
        ContinuousSessionRepository(m_database).deleteContinuousSessionsFromImport(importId);
        SpotCheckSessionRepository(m_database).deleteSpotCheckSessionsFromImport(importId);
        m_database.deleteRows<ImportVM>(QStringLiteral("import_id = ?"), {importId});
    });
}
