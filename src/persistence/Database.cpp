#include "persistence/Database.h"

#include "foundation/FileHelper.h"
#include "persistence/Indexes.h"
#include "persistence/SchemaUpgrades.h"
#include "persistence/SettingsErrors.h"
#include "persistence/YAxisConfigRepository.h"

#include <QFileInfo>
#include <QLoggingCategory>
#include <QSqlDatabase>
#include <QSqlError>
#include <QUuid>

namespace {
Q_LOGGING_CATEGORY(logger, "persistence")
}

void removeOrphanedJournals(const QString &databasePath)
{
    for (const char *ending : {"-journal", "-wal"})
        QFile::remove(databasePath + QLatin1String(ending));
}

Database::Database(QString path) : m_path(std::move(path))
{
    if (!isWritable(m_path))
        throw DataLibraryPermissionsError(QStringLiteral("Database file path is unwriteable"));
}

Database::~Database()
{
    closeConnection();
}

bool Database::initDB()
{
    const bool isNew = !QFileInfo::exists(m_path) && createFile();
    try {
        open(m_path);
        upgradeDatabaseSchema(*this);
        verifyDatabaseSchemaVersion(*this);
        giveIdsOnce(*this);
        createIndexes(*this);
    } catch (...) {
        closeConnection();
        throw;
    }
    return isNew;
}

// The file gets its name when it is complete. One that was left half made would pass for an existing database
// and never receive its first rows. False when another process made it meanwhile.
bool Database::createFile()
{
    qCInfo(logger, "Creating fresh database");
    removeOrphanedJournals(m_path);
    const QString draft = m_path + QLatin1Char('.') + QUuid::createUuid().toString(QUuid::WithoutBraces);
    try {
        open(draft);
        transaction([this] {
            upgradeDatabaseSchema(*this);
            DatabaseInfoRow info;
            createNewItem(info);
            YAxisConfigRepository(*this).addDefaultYAxisConfigs();
        });
        closeConnection();
    } catch (...) {
        closeConnection();
        QFile::remove(draft);
        throw;
    }
    if (QFile::rename(draft, m_path))
        return true;
    QFile::remove(draft);
    if (!QFileInfo::exists(m_path))
        throw DatabaseError(QStringLiteral("The database file cannot be created"));
    return false;
}

void Database::open(const QString &path)
{
    m_connection = QUuid::createUuid().toString();
    {
        QSqlDatabase file = QSqlDatabase::addDatabase(QStringLiteral("QSQLITE"), m_connection);
        file.setDatabaseName(path);
        if (!file.open())
            throw DatabaseError(file.lastError().databaseText());
    }
    // Some builds of SQLite switch them on: the links of a combined session are read after it is deleted.
    execute(QStringLiteral("PRAGMA foreign_keys = OFF"));
}

void Database::closeConnection()
{
    if (m_connection.isEmpty())
        return;
    QSqlDatabase::database(m_connection, false).close();
    QSqlDatabase::removeDatabase(m_connection);
    m_connection.clear();
}

qint64 Database::stateOfOthers()
{
    QSqlQuery query = execute(QStringLiteral("PRAGMA data_version"));
    query.next();
    return query.value(0).toLongLong();
}

QSqlQuery Database::execute(const QString &sql, const QVariantList &values)
{
    if (m_connection.isEmpty())
        throw DatabaseError(QStringLiteral("The database is closed"));
    if (m_isRolledBack)
        throw DatabaseError(QStringLiteral("The transaction was rolled back"));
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

// A savepoint outside every other one would begin a transaction as well. But when somebody reads the file
// just then, it can neither be stored nor given up, and swallows whatever is stored later.
// While somebody else writes, only a transaction that asks for its lock at once waits for it. One that reads
// first would be refused.
void Database::begin()
{
    execute(m_openTransactions == 0 ? QStringLiteral("BEGIN IMMEDIATE") : QStringLiteral("SAVEPOINT inner"));
    ++m_openTransactions;
}

void Database::commit()
{
    execute(m_openTransactions == 1 ? QStringLiteral("COMMIT") : QStringLiteral("RELEASE inner"));
    --m_openTransactions;
}

void Database::rollBack() noexcept
{
    --m_openTransactions;
    try {
        if (m_openTransactions > 0) {
            execute(QStringLiteral("ROLLBACK TO inner"));
            execute(QStringLiteral("RELEASE inner"));
        } else {
            execute(QStringLiteral("ROLLBACK"));
        }
    } catch (const std::exception &) {
        // On a full disk SQLite rolls back everything by itself. What the outer transaction did next would be
        // stored without what it did before.
        m_isRolledBack = true;
    }
    if (m_openTransactions == 0)
        m_isRolledBack = false;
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
