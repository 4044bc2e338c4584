/*
 * Opens an SQLite file through a Qt connection of its own and hands the rows of a table to a
 * visitor one by one. A file without journals is opened read-only where it lies; otherwise a
 * temporary copy is opened in its place. Each FormerRow borrows the running query, so it is only
 * good during the visit, and it checks values as they are asked for by column name.
 */
#include "persistence/formergeneration/FormerDatabase.h"

#include "foundation/FileHelper.h"
#include "persistence/Database.h"

#include <QFile>
#include <QSqlDatabase>
#include <QSqlError>
#include <QTemporaryDir>
#include <QUuid>

namespace {

[[noreturn]] void fail(const char *reason, const char *column)
{
    throw std::runtime_error(std::string(reason) + " in column " + column);
}

} // namespace

QVariant FormerRow::value(const char *column) const
{
    const int index = m_columns.indexOf(QLatin1String(column));
    if (index < 0)
        throw std::runtime_error(std::string("No column ") + column);
    return m_query.value(index);
}

std::optional<qint64> FormerRow::number(const char *column) const
{
    const QVariant stored = value(column);
    if (stored.isNull())
        return std::nullopt;
    bool isNumber = false;
    const double number = stored.toDouble(&isNumber);
    constexpr double HIGHEST = 1LL << 53; // whole numbers are exact up to here
    // Written as a negation so that NaN, which fails every comparison, is refused too. The cast
    // below then stays in range and cuts fractions: 12.9 becomes 12.
    if (!isNumber || !(std::abs(number) <= HIGHEST))
        fail("No number", column);
    return static_cast<qint64>(number);
}

qint64 FormerRow::requiredNumber(const char *column) const
{
    const std::optional<qint64> stored = number(column);
    if (!stored)
        fail("Nothing", column);
    return *stored;
}

// Qt registers connections by name for the whole process, so a fresh UUID keeps two open databases
// apart.
FormerDatabase::Connection::Connection() : name(QUuid::createUuid().toString()) {}

FormerDatabase::Connection::~Connection()
{
    // Runs also when the constructor of FormerDatabase throws, as this member is complete by then
    // and the local handle there is already gone.
    QSqlDatabase::removeDatabase(name);
}

FormerDatabase::FormerDatabase(const QString &path, const QString &workFolder)
{
    QString readPath = path;
    QString options = QStringLiteral("QSQLITE_OPEN_READONLY");
    if (!isMissing(path + QStringLiteral("-journal")) || !isMissing(path + QStringLiteral("-wal"))) {
        m_copy = std::make_unique<QTemporaryDir>(workFolder + QStringLiteral("/former-XXXXXX"));
        readPath = m_copy->filePath(QStringLiteral("copy.db"));
        // The copy has to be writable, or SQLite could not work the journal into it.
        options.clear();
        for (const char *ending : DATABASE_FILE_ENDINGS) {
            // The endings are kept on the copy, because SQLite finds a journal by the name of its
            // database.
            if (const QString file = path + QLatin1String(ending); !isMissing(file))
                writeBytesToFile(readPath + QLatin1String(ending), readBytesFromFile(file));
        }
    }
    QSqlDatabase file = QSqlDatabase::addDatabase(QStringLiteral("QSQLITE"), m_connection.name);
    file.setDatabaseName(readPath);
    file.setConnectOptions(options);
    if (!file.open())
        throw DatabaseError(file.lastError().databaseText());
}

FormerDatabase::~FormerDatabase() = default;

bool FormerDatabase::hasTable(const char *name) const
{
    return QSqlDatabase::database(m_connection.name).tables().contains(QLatin1String(name));
}

void FormerDatabase::forEachRow(const char *table, const std::function<void(const FormerRow &)> &visit) const
{
    QSqlQuery query(QSqlDatabase::database(m_connection.name));
    query.setForwardOnly(true);
    // A table name cannot be bound as a parameter, so it goes into the text and has to be a fixed
    // name.
    if (!query.exec(QStringLiteral("SELECT * FROM %1").arg(QLatin1String(table))))
        throw DatabaseError(query.lastError().databaseText());
    const FormerRow row(query);
    while (query.next())
        visit(row);
    if (query.lastError().isValid()) // a damaged page ends the rows early
        throw DatabaseError(query.lastError().databaseText());
}
