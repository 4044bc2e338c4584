// The local database: one SQLite file, and the connection of one thread to it. Only this room knows SQL; the
// repositories beside this file answer what the program asks.
#pragma once

#include "persistence/Rows.h"

#include <QSqlQuery>
#include <QStringList>
#include <QVariant>
#include <stdexcept>
#include <vector>

// Of a database file that is gone: SQLite would write what they hold into the next file of this name.
void removeOrphanedJournals(const QString &databasePath);

// The text names tables and columns, never values.
struct DatabaseError : std::runtime_error {
    explicit DatabaseError(const QString &reason) : std::runtime_error(reason.toStdString()) {}
};
// The file does not answer: its drive is gone, or was and has forgotten who had it open.
struct DatabaseUnreachable : DatabaseError {
    using DatabaseError::DatabaseError;
};

// Conditions below follow WHERE: "patient_id = ? ORDER BY start_date_milliseconds". They are always fixed
// texts; what comes from outside is a value.
class Database {
public:
    // Stays closed until it is swapped with an open one.
    Database() = default;
    // Opens nothing yet. Throws DataLibraryPermissionsError when the file cannot be written.
    explicit Database(QString path);
    ~Database();
    Database(const Database &) = delete;
    Database &operator=(const Database &) = delete;

    // Opens the file and brings its tables up to date; true when there was none. A file of a newer program or
    // of another one is left as it is. Throws DatabaseError, or FileError when the drive does not answer, and
    // is closed then.
    bool openOrCreate();
    void closeConnection();

    // Whoever holds a reference to this object goes on with the other file.
    void swap(Database &other) noexcept
    {
        m_path.swap(other.m_path);
        m_connection.swap(other.m_connection);
        std::swap(m_isOpen, other.m_isOpen);
    }
    // Goes on with a file that another connection has brought up to date. It is opened at the first question,
    // by the thread that asks.
    void goOnWith(const QString &path);
    // Leaves the file alone until the next question.
    void releaseFile();

    const QString &path() const { return m_path; }
    bool isOpen() const { return m_isOpen; }

    template <class Row> std::vector<Row> getItems(const QString &condition, const QVariantList &values = {});
    template <class Row> std::vector<Row> getAllItems() { return getItems<Row>(QStringLiteral("1")); }
    template <class Row>
    std::optional<Row> getFirstItem(const QString &condition, const QVariantList &values = {});
    template <class Row> std::optional<Row> getItemFromPrimaryKey(qint64 id);
    template <class Row> qint64 countItems(const QString &condition, const QVariantList &values = {});

    // An id of 0 is assigned by the database and set in the row.
    template <class Row> void createNewItem(Row &row);
    // False when there is no such row.
    template <class Row> bool updateItem(const Row &row);
    // `change` alters the row as it is stored now, and nobody else writes in between: what he changed stays.
    template <class Row, class Change> bool updateItem(qint64 id, const Change &change);
    // The number of rows deleted. What depends on them is deleted by the caller.
    template <class Row> int deleteRows(const QString &condition, const QVariantList &values = {});

    // All of it happens or nothing, when `work` throws. Transactions may stand in one another.
    template <class Work> auto transaction(Work work)
    {
        return inTransaction(&Database::begin, std::move(work));
    }
    // For several questions in a row, and no change: their answers are of one moment, and the file's state is
    // checked once.
    template <class Work> auto readTogether(Work work)
    {
        return inTransaction(&Database::beginReading, std::move(work));
    }

    // For statements that no row type covers.
    QSqlQuery execute(const QString &sql, const QVariantList &values = {});

private:
    void open(const QString &path);
    bool createFile();
    QSqlQuery run(const QString &sql, const QVariantList &values);
    void requireFile() const;
    bool mayAskAgain();
    template <class Work> auto inTransaction(void (Database::*how)(), Work work);
    void begin();
    void beginReading();
    void commit();
    void rollBack() noexcept;

    QString m_path;
    bool m_isOpen = false;
    QString m_connection; // empty while nobody asks
    int m_openTransactions = 0;
    bool m_isRolledBack = false; // by SQLite itself, inside a transaction that is still to end
    bool m_isLost = false;       // the file, inside such a transaction
};

namespace Sql {

template <class T> struct IsOptional : std::false_type {};
template <class T> struct IsOptional<std::optional<T>> : std::true_type {};

// After the last row: a damaged page ends the rows early, and would pass for fewer of them.
void requireEnd(const QSqlQuery &query);

QVariant fromDate(QDate date);
std::optional<QDate> toDate(const QVariant &value);

template <class T> QVariant fromValue(const T &value)
{
    if constexpr (IsOptional<T>::value)
        return value ? fromValue(*value) : QVariant();
    else if constexpr (std::is_enum_v<T> || std::is_same_v<T, bool>)
        return static_cast<int>(value);
    else if constexpr (std::is_same_v<T, QDate>)
        return fromDate(value);
    else
        return value;
}

// NULL in a column that has no absent value here reads as that type's zero.
template <class T> T toValue(const QVariant &value)
{
    if constexpr (std::is_same_v<T, std::optional<QDate>>)
        return toDate(value);
    else if constexpr (IsOptional<T>::value)
        return value.isNull() ? T() : T(toValue<typename T::value_type>(value));
    else if constexpr (std::is_enum_v<T>)
        return static_cast<T>(value.toInt());
    else
        return value.value<T>();
}

template <class Row, class Visit> void forEachColumn(Visit visit)
{
    std::apply([&](const auto &...column) { (visit(column), ...); }, Table<Row>::columns);
}

// "label, full_name", or with a prefix "p.label, p.full_name".
template <class Row> QString columnList(const QString &prefix = {})
{
    QStringList names;
    forEachColumn<Row>([&](const auto &column) { names += prefix + QLatin1String(column.name); });
    return names.join(QLatin1String(", "));
}

// As it follows CREATE TABLE: "patient (patient_id INTEGER PRIMARY KEY, label VARCHAR)".
template <class Row> QString definition()
{
    QStringList columns;
    forEachColumn<Row>([&](const auto &column) {
        columns += QLatin1String(column.name) + QLatin1Char(' ') + QLatin1String(column.sqlType);
    });
    return QStringLiteral("%1 (%2%3)")
        .arg(QLatin1String(Table<Row>::name), columns.join(QLatin1String(", ")),
             QLatin1String(Table<Row>::constraint));
}

template <class Row> QString primaryKey()
{
    return QLatin1String(std::get<0>(Table<Row>::columns).name);
}

// `index` is the place of the row's first column in the result.
template <class Row> Row readRow(const QSqlQuery &query, int index = 0)
{
    Row row;
    forEachColumn<Row>([&](const auto &column) {
        using Value = std::remove_reference_t<decltype(row.*column.member)>;
        row.*column.member = toValue<Value>(query.value(index++));
    });
    return row;
}

template <class Row> QVariantList values(const Row &row)
{
    QVariantList values;
    forEachColumn<Row>([&](const auto &column) { values.append(fromValue(row.*column.member)); });
    return values;
}

} // namespace Sql

template <class Row> std::vector<Row> Database::getItems(const QString &condition, const QVariantList &values)
{
    QSqlQuery query = execute(QStringLiteral("SELECT %1 FROM %2 WHERE %3")
                                  .arg(Sql::columnList<Row>(), QLatin1String(Table<Row>::name), condition),
                              values);
    std::vector<Row> rows;
    while (query.next())
        rows.push_back(Sql::readRow<Row>(query));
    Sql::requireEnd(query);
    return rows;
}

template <class Row>
std::optional<Row> Database::getFirstItem(const QString &condition, const QVariantList &values)
{
    const std::vector<Row> rows = getItems<Row>(condition + QLatin1String(" LIMIT 1"), values);
    return rows.empty() ? std::nullopt : std::optional(rows.front());
}

template <class Row> std::optional<Row> Database::getItemFromPrimaryKey(qint64 id)
{
    return getFirstItem<Row>(Sql::primaryKey<Row>() + QLatin1String(" = ?"), {id});
}

template <class Row> qint64 Database::countItems(const QString &condition, const QVariantList &values)
{
    QSqlQuery query = execute(
        QStringLiteral("SELECT count(*) FROM %1 WHERE %2").arg(QLatin1String(Table<Row>::name), condition),
        values);
    query.next();
    return query.value(0).toLongLong();
}

template <class Row> void Database::createNewItem(Row &row)
{
    qint64 &id = row.*std::get<0>(Table<Row>::columns).member;
    QVariantList values = Sql::values(row);
    if (id == 0)
        values.front() = QVariant();
    QStringList places;
    for (int i = 0; i < values.size(); ++i)
        places += QStringLiteral("?");
    const QSqlQuery query = execute(
        QStringLiteral("INSERT INTO %1 (%2) VALUES (%3)")
            .arg(QLatin1String(Table<Row>::name), Sql::columnList<Row>(), places.join(QLatin1Char(','))),
        values);
    if (id == 0)
        id = query.lastInsertId().toLongLong();
}

template <class Row> bool Database::updateItem(const Row &row)
{
    QStringList assignments;
    Sql::forEachColumn<Row>(
        [&](const auto &column) { assignments += QLatin1String(column.name) + QLatin1String(" = ?"); });
    QVariantList values = Sql::values(row);
    values += values.front();
    return execute(QStringLiteral("UPDATE %1 SET %2 WHERE %3 = ?")
                       .arg(QLatin1String(Table<Row>::name), assignments.join(QLatin1String(", ")),
                            Sql::primaryKey<Row>()),
                   values)
               .numRowsAffected() > 0;
}

template <class Row, class Change> bool Database::updateItem(qint64 id, const Change &change)
{
    return transaction([&] {
        std::optional<Row> row = getItemFromPrimaryKey<Row>(id);
        if (!row)
            return false;
        change(*row);
        (*row).*std::get<0>(Table<Row>::columns).member =
            id; // `change` may have put another row in its place
        return updateItem(*row);
    });
}

template <class Row> int Database::deleteRows(const QString &condition, const QVariantList &values)
{
    return execute(QStringLiteral("DELETE FROM %1 WHERE %2").arg(QLatin1String(Table<Row>::name), condition),
                   values)
        .numRowsAffected();
}

template <class Work> auto Database::inTransaction(void (Database::*how)(), Work work)
{
    struct Guard {
        Guard(Database &manager, void (Database::*start)()) : database(manager) { (database.*start)(); }
        ~Guard()
        {
            if (!done)
                database.rollBack();
        }
        void finish()
        {
            database.commit();
            done = true;
        }
        Database &database;
        bool done = false;
    } guard(*this, how);

    if constexpr (std::is_void_v<std::invoke_result_t<Work>>) {
        work();
        guard.finish();
    } else {
        auto result = work();
        guard.finish();
        return result;
    }
}
