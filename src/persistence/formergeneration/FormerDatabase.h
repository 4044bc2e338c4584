// Reads the database of the program's former generation without changing it.
#pragma once

#include <QSqlQuery>
#include <QSqlRecord>
#include <QVariant>
#include <functional>
#include <memory>
#include <optional>

class QTemporaryDir;

// A database and the journals that SQLite keeps beside it.
inline constexpr const char *DATABASE_FILE_ENDINGS[] = {"", "-journal", "-wal"};

// SQLite keeps what it was given, whatever a column declares: dates are whole or real numbers or texts. All
// of these throw std::runtime_error, with the column's name, for values that cannot be what is asked.
class FormerRow {
public:
    explicit FormerRow(const QSqlQuery &query) : m_query(query), m_columns(query.record()) {}

    QString text(const char *column) const { return value(column).toString(); }
    bool flag(const char *column) const { return value(column).toBool(); }
    std::optional<qint64> number(const char *column) const;
    qint64 requiredNumber(const char *column) const;

private:
    QVariant value(const char *column) const;

    const QSqlQuery &m_query;
    QSqlRecord m_columns;
};

class FormerDatabase {
public:
    // When there is a journal, a copy in `workFolder` is read: the journal holds changes that SQLite has to
    // finish or undo first. Throws DatabaseError or FileError.
    FormerDatabase(const QString &path, const QString &workFolder);
    ~FormerDatabase();

    bool hasTable(const char *name) const;
    // Throws DatabaseError.
    void forEachRow(const char *table, const std::function<void(const FormerRow &)> &visit) const;

private:
    struct Connection {
        Connection();
        ~Connection();
        Connection(const Connection &) = delete;
        Connection &operator=(const Connection &) = delete;
        const QString name;
    };
    std::unique_ptr<QTemporaryDir> m_copy; // outlives the connection
    Connection m_connection;
};
