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
    const qint64 total = m_database.countItems<ImportVM>(QStringLiteral("1"));
    return {m_database.getItems<ImportVM>(QStringLiteral("1 ORDER BY %1 LIMIT ? OFFSET ?").arg(order),
                                          {amount, fromIndex}),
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
