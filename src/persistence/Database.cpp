#include "persistence/Database.h"

#include "foundation/FileHelper.h"
#include "persistence/DatabaseFiles.h"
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

// What SQLite answers about a file on a drive that is gone, or that came back while the file was open. It
// takes a read error for damage, and a file with another number for one that was replaced.
bool isOfDrive(const QSqlError &error)
{
    enum { READONLY = 8, IOERR = 10, CORRUPT = 11, CANTOPEN = 14, NOTADB = 26 };
    constexpr int MAIN_CODE = 0xff;
    switch (error.nativeErrorCode().toInt() & MAIN_CODE) {
    case READONLY:
    case IOERR:
    case CORRUPT:
    case CANTOPEN:
    case NOTADB:
        return true;
    default:
        return false;
    }
}

[[noreturn]] void fail(const QSqlError &error)
{
    const QString reason = error.databaseText();
    if (isOfDrive(error))
        throw DatabaseUnreachable(reason);
    throw DatabaseError(reason);
}

} // namespace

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

bool Database::openOrCreate()
{
    const bool isNew = isMissing(m_path) && createFile();
    try {
        open(m_path);
        transaction([this] {
            upgradeDatabaseSchema(*this);
            verifyDatabaseSchemaVersion(*this);
            giveIdsOnce(*this);
            createIndexes(*this);
        });
        m_isOpen = true;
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
    if (isMissing(m_path))
        throw DatabaseError(QStringLiteral("The database file cannot be created"));
    return false;
}

void Database::open(const QString &path)
{
    useBlockwiseFiles();
    m_connection = QUuid::createUuid().toString();
    QSqlError error;
    {
        QSqlDatabase file = QSqlDatabase::addDatabase(QStringLiteral("QSQLITE"), m_connection);
        file.setDatabaseName(path);
        if (!file.open())
            error = file.lastError();
    }
    if (error.isValid()) {
        releaseFile();
        fail(error);
    }
    // Some builds of SQLite switch them on: the links of a combined session are read after it is deleted.
    execute(QStringLiteral("PRAGMA foreign_keys = OFF"));
}

void Database::closeConnection()
{
    releaseFile();
    m_isOpen = false;
}

void Database::releaseFile()
{
    if (m_connection.isEmpty())
        return;
    QSqlDatabase::database(m_connection, false).close();
    QSqlDatabase::removeDatabase(m_connection);
    m_connection.clear();
}

void Database::goOnWith(const QString &path)
{
    releaseFile();
    m_path = path;
    m_isOpen = true;
}

void Database::requireFile() const
{
    if (!QFileInfo::exists(m_path))
        throw DatabaseUnreachable(QStringLiteral("Its drive cannot be reached."));
}

// A file that was opened before its drive was gone for a while may never answer again. While the drive is
// gone SQLite speaks of damage, which would frighten the user.
bool Database::mayAskAgain()
{
    if (!m_isOpen)
        return false;
    requireFile();
    if (m_openTransactions > 0)
        return false;
    qCWarning(logger, "Opening the database again");
    releaseFile();
    return true;
}

QSqlQuery Database::execute(const QString &sql, const QVariantList &values)
{
    try {
        return run(sql, values);
    } catch (const DatabaseUnreachable &) {
        m_isLost = m_openTransactions > 0;
        if (!mayAskAgain())
            throw;
        return run(sql, values);
    }
}

QSqlQuery Database::run(const QString &sql, const QVariantList &values)
{
    if (m_isRolledBack)
        throw DatabaseError(QStringLiteral("The transaction was rolled back"));
    if (m_connection.isEmpty()) {
        if (!m_isOpen)
            throw DatabaseError(QStringLiteral("The database is closed"));
        requireFile(); // SQLite would make an empty one
        open(m_path);
    }
    QSqlQuery query(QSqlDatabase::database(m_connection, false));
    query.setForwardOnly(true);
    bool isDone = query.prepare(sql);
    if (isDone) {
        for (const QVariant &value : values)
            query.addBindValue(value);
        isDone = query.exec();
    }
    if (!isDone) {
        qCWarning(logger, "%s", qUtf8Printable(query.lastError().databaseText()));
        fail(query.lastError());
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

// The first question is asked here, where the file can still be opened again.
void Database::beginReading()
{
    if (m_openTransactions > 0)
        return begin();
    const auto start = [this] {
        run(QStringLiteral("BEGIN"), {});
        try {
            run(QStringLiteral("SELECT 1 FROM sqlite_master LIMIT 1"), {});
        } catch (...) {
            releaseFile(); // ends the transaction
            throw;
        }
    };
    try {
        start();
    } catch (const DatabaseUnreachable &) {
        if (!mayAskAgain())
            throw;
        start();
    }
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
    if (m_openTransactions > 0)
        return;
    m_isRolledBack = false;
    if (std::exchange(m_isLost, false))
        releaseFile(); // the next transaction finds the file again
}

void Sql::requireEnd(const QSqlQuery &query)
{
    if (query.lastError().isValid())
        fail(query.lastError());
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
