#include "persistence/Database.h"

#include "foundation/FileHelper.h"
#include "persistence/SchemaUpgrades.h"
#include "persistence/SettingsErrors.h"

#include <QFileInfo>
#include <QLoggingCategory>
#include <QSqlDatabase>
#include <QSqlError>
#include <QUuid>

namespace {
Q_LOGGING_CATEGORY(logger, "persistence")
}

DatabaseManager::DatabaseManager(QString path) : m_path(std::move(path))
{
    if (!isWritable(m_path))
        throw DataLibraryPermissionsError(QStringLiteral("Database file path is unwriteable"));
}

DatabaseManager::~DatabaseManager()
{
    closeConnection();
}

bool DatabaseManager::initDB()
{
    const bool isNew = !QFileInfo::exists(m_path);
    m_connection = QUuid::createUuid().toString();
    {
        QSqlDatabase file = QSqlDatabase::addDatabase(QStringLiteral("QSQLITE"), m_connection);
        file.setDatabaseName(m_path);
        if (!file.open())
            throw DatabaseError(file.lastError().databaseText());
    }
    upgradeDatabaseSchema(*this);
    return isNew;
}

void DatabaseManager::closeConnection()
{
    if (m_connection.isEmpty())
        return;
    QSqlDatabase::database(m_connection, false).close();
    QSqlDatabase::removeDatabase(m_connection);
    m_connection.clear();
}

QSqlQuery DatabaseManager::execute(const QString &sql, const QVariantList &values)
{
    if (m_connection.isEmpty())
        throw DatabaseError(QStringLiteral("The database is closed"));
    QSqlQuery query(QSqlDatabase::database(m_connection, false));
    query.setForwardOnly(true);
    bool isDone = query.prepare(sql);
    if (isDone) {
        for (const QVariant &value : values)
            query.addBindValue(value);
        isDone = query.exec();
    }
    if (!isDone) {
        const QString reason = query.lastError().databaseText();
        qCWarning(logger, "%s", qUtf8Printable(reason));
        throw DatabaseError(reason);
    }
    return query;
}

// A savepoint outside every other one is a transaction.
void DatabaseManager::begin()
{
    execute(QStringLiteral("SAVEPOINT work"));
}

void DatabaseManager::commit()
{
    execute(QStringLiteral("RELEASE work"));
}

void DatabaseManager::rollBack() noexcept
{
    try {
        execute(QStringLiteral("ROLLBACK TO work"));
        execute(QStringLiteral("RELEASE work"));
    } catch (const std::exception &) {
        // SQLite has rolled back by itself, or the connection is gone; execute() has told the log.
    }
}

void Sql::requireEnd(const QSqlQuery &query)
{
    if (query.lastError().isValid())
        throw DatabaseError(query.lastError().databaseText());
}

QVariant Sql::fromDate(QDate date)
{
    return QString(date.toString(Qt::ISODate) + QLatin1String(" 00:00:00.000000"));
}

std::optional<QDate> Sql::toDate(const QVariant &value)
{
    const QDate date = QDate::fromString(value.toString().left(10), Qt::ISODate);
    return date.isValid() ? std::optional(date) : std::nullopt;
}
