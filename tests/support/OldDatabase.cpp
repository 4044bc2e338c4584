/*
 * Builds SQLite files with the tables of a chosen schema version and reads SQLite files back as
 * plain text. writeOldDatabase() takes the definitions from tables() and runs them, the version
 * number and the caller's statements in one transaction. runSql() and allRows() open the file anew
 * for each statement. All of them go through SqliteFile, whose connection has one fixed name, so
 * two of its objects must not live at once. A failure to open or to run ends the process with the
 * SQL error.
 */
#include "support/OldDatabase.h"

#include <QSqlDatabase>
#include <QSqlError>
#include <QSqlQuery>
#include <QSqlRecord>
#include <QVariant>

namespace {

// What changed between the versions has a number.
constexpr const char *TABLES = R"(
version_info (version INTEGER NOT NULL, PRIMARY KEY (version));

db_info (id INTEGER NOT NULL, created_date_milliseconds BIGINT, %1 PRIMARY KEY (id));

patient (patient_id INTEGER NOT NULL, label VARCHAR, created_date_milliseconds BIGINT,
    identification_number VARCHAR, physician_name VARCHAR, %2 date_of_birth DATETIME,
    last_viewed_milliseconds BIGINT, most_recent_import_milliseconds BIGINT,
    count_continuous_sessions BIGINT, count_spotcheck_sessions BIGINT, PRIMARY KEY (patient_id));

download (import_id INTEGER NOT NULL, import_date_milliseconds BIGINT, start_date_milliseconds BIGINT,
    end_date_milliseconds BIGINT, duration_sec BIGINT, download_directory VARCHAR,
    count_continuous_sessions BIGINT, count_spotcheck_sessions BIGINT, %3 %4 PRIMARY KEY (import_id));

continuous_session (continuous_session_id INTEGER NOT NULL, patient_id INTEGER, import_id INTEGER,
    start_date_milliseconds BIGINT, end_date_milliseconds BIGINT, duration_sec BIGINT,
    last_viewed_milliseconds BIGINT, comment VARCHAR, download_directory VARCHAR, "isEmpty" BOOLEAN,
    "isVisible" BOOLEAN, "isOriginal" BOOLEAN, PRIMARY KEY (continuous_session_id),
    FOREIGN KEY(patient_id) REFERENCES patient (patient_id),
    FOREIGN KEY(import_id) REFERENCES download (import_id));

spot_check (spot_check_id BIGINT NOT NULL, patient_id INTEGER, import_id INTEGER, type INTEGER,
    download_directory VARCHAR, comment VARCHAR, spot_check_time_milliseconds BIGINT,
    PRIMARY KEY (spot_check_id), FOREIGN KEY(patient_id) REFERENCES patient (patient_id),
    FOREIGN KEY(import_id) REFERENCES download (import_id));

y_axis_config (config_id INTEGER NOT NULL, channel_uuid VARCHAR, parameter_uuid VARCHAR,
    current_min_value FLOAT, current_max_value FLOAT, PRIMARY KEY (config_id));

modification (modification_id INTEGER NOT NULL, continuous_session_id INTEGER,
    start_date_milliseconds BIGINT, end_date_milliseconds BIGINT, modification_channel_uuid VARCHAR,
    modification_type INTEGER, PRIMARY KEY (modification_id),
    FOREIGN KEY(continuous_session_id) REFERENCES continuous_session (continuous_session_id));

manual_event (manual_event_id INTEGER NOT NULL, continuous_session_id INTEGER, event_id INTEGER,
    event_type_id INTEGER, event_category_id INTEGER, event_creation_date_milliseconds BIGINT,
    event_date_milliseconds BIGINT, is_user_added BOOLEAN, is_custom BOOLEAN, event_data VARCHAR,
    PRIMARY KEY (manual_event_id),
    FOREIGN KEY(continuous_session_id) REFERENCES continuous_session (continuous_session_id));

regox_config (regox_config_id INTEGER NOT NULL, continuous_session_id INTEGER, sensor_id INTEGER,
    base_line_value INTEGER, auc_limit_value INTEGER, PRIMARY KEY (regox_config_id),
    FOREIGN KEY(continuous_session_id) REFERENCES continuous_session (continuous_session_id)))";

// The leading semicolon ends the last definition of TABLES once this text is appended; without it
// tables() would hand out both definitions as one broken statement.
constexpr const char *CUSTOM_EVENT = R"(;
custom_event (custom_event_id INTEGER NOT NULL, created_date_milliseconds BIGINT, description VARCHAR(20),
    PRIMARY KEY (custom_event_id)))";

// Starts with a semicolon for the same reason as CUSTOM_EVENT.
constexpr const char *COMBINED_SESSION = R"(;
combined_session (combined_session_id INTEGER NOT NULL, continuous_session_id INTEGER NOT NULL,
    PRIMARY KEY (combined_session_id, continuous_session_id),
    FOREIGN KEY(combined_session_id) REFERENCES continuous_session (continuous_session_id) ON DELETE CASCADE,
    FOREIGN KEY(continuous_session_id) REFERENCES continuous_session (continuous_session_id)
    ON DELETE CASCADE))";

// Fills the four markers with the columns of the version, appends the later tables and cuts the
// text at the semicolons, so a definition must not contain one itself. Version 9, for example,
// gets full_name and isFromMigration but no capture time and neither extra table, which makes 10
// definitions; version 11 makes 12.
QStringList tables(int version)
{
    QString tables =
        QString(TABLES).arg(version < 8 ? "schema_version INTEGER," : "",
                            version < 9 ? "first_name VARCHAR, last_name VARCHAR," : "full_name VARCHAR,",
                            version < 8 ? "" : R"("isFromMigration" BOOLEAN, "isReParsed" BOOLEAN,)",
                            version < 12 ? "" : "data_capture_time_milliseconds BIGINT,");
    if (version >= 10)
        tables += CUSTOM_EVENT;
    if (version >= 11)
        tables += COMBINED_SESSION;
    return tables.split(';');
}

class SqliteFile {
public:
    explicit SqliteFile(const QString &path)
    {
        QSqlDatabase file = QSqlDatabase::addDatabase("QSQLITE", CONNECTION);
        file.setDatabaseName(path);
        if (!file.open())
            qFatal("%s", qPrintable(file.lastError().text()));
    }
    // Qt wants no QSqlDatabase or QSqlQuery of a connection alive when it is removed. The
    // constructor and run() keep theirs in local variables, so none is left here.
    ~SqliteFile() { QSqlDatabase::removeDatabase(CONNECTION); }
    SqliteFile(const SqliteFile &) = delete;
    SqliteFile &operator=(const SqliteFile &) = delete;

    // Takes a single statement, as the SQLite driver refuses several in one call. A statement
    // without a result, such as INSERT, gives an empty list.
    QStringList run(const QString &statement)
    {
        QSqlQuery query(QSqlDatabase::database(CONNECTION));
        if (!query.exec(statement))
            qFatal("%s: %s", qPrintable(statement), qPrintable(query.lastError().text()));
        QStringList rows;
        while (query.next()) {
            QStringList values;
            // isNull() is asked first because toString() would turn NULL into an empty string, the
            // same as empty text.
            for (int column = 0; column < query.record().count(); ++column)
                values += query.isNull(column) ? "NULL" : query.value(column).toString();
            rows += values.join('|');
        }
        return rows;
    }

private:
    static inline const QString CONNECTION = "test data";
};

} // namespace

// The file should be new or without these tables, since CREATE TABLE fails on one that exists. The
// caller's statements run inside the open transaction, so they must not begin or commit one
// themselves.
void writeOldDatabase(const QString &path, int version, const QStringList &statements)
{
    SqliteFile file(path);
    file.run("BEGIN");
    for (const QString &table : tables(version))
        file.run("CREATE TABLE " + table);
    file.run(QStringLiteral("INSERT INTO version_info VALUES (%1)").arg(version));
    for (const QString &statement : statements)
        file.run(statement);
    file.run("COMMIT");
}

QStringList runSql(const QString &path, const QString &statement)
{
    return SqliteFile(path).run(statement);
}

QStringList allRows(const QString &path)
{
    QStringList rows;
    // The list of tables is complete and its connection closed before the loop opens the next one.
    for (const QString &table :
         runSql(path, QStringLiteral("SELECT name FROM sqlite_master WHERE type = 'table'")))
        rows += runSql(path, QStringLiteral("SELECT * FROM ") + table);
    return rows;
}
