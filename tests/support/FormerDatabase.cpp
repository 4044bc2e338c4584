/*
 * Builds a small SQLite database and a settings file in the former layout for tests to start from.
 * The database goes through one named connection in a single transaction: tables first, then the
 * rows of the given content, then its extra statements. The row structs hold what tests vary; the
 * remaining columns get fixed values or values derived from them. A statement that fails ends the
 * process.
 */
#include "support/FormerDatabase.h"

#include "persistence/formergeneration/SolFile.h"

#include <QDir>
#include <QFileInfo>
#include <QSqlDatabase>
#include <QSqlError>
#include <QSqlQuery>
#include <QVariant>

namespace {

// Finds the connection by its name, so it works only while writeFormerDatabase has "former"
// registered. The values fill the question marks in their order.
void execute(const QString &sql, const QVariantList &values = {})
{
    QSqlQuery query(QSqlDatabase::database(QStringLiteral("former")));
    query.prepare(sql);
    for (const QVariant &value : values)
        query.addBindValue(value);
    if (!query.exec())
        qFatal("%s", qUtf8Printable(query.lastError().text()));
}

} // namespace

void writeFormerDatabase(const QString &path, const FormerContent &content)
{
    // SQLite creates the file but not the folders above it.
    QDir().mkpath(QFileInfo(path).path());
    {
        // This handle must go out of scope before removeDatabase, which otherwise finds the
        // connection still in use.
        QSqlDatabase file = QSqlDatabase::addDatabase(QStringLiteral("QSQLITE"), QStringLiteral("former"));
        file.setDatabaseName(path);
        file.open();
        file.transaction();
        // Without declared types each value stays what it was: the former program wrote dates as real
        // numbers.
        execute(QStringLiteral("CREATE TABLE db_info (schema_version)"));
        execute(QStringLiteral("CREATE TABLE patient (patient_id INTEGER PRIMARY KEY, full_name, "
                               "creation_date_milliseconds, last_viewed_date_milliseconds, "
                               "identification_number, physician_name)"));
        execute(QStringLiteral(
            "CREATE TABLE oximetry_data (oximetry_data_id INTEGER PRIMARY KEY, patient_id, "
            "filesystem_directory_path, download_date_milliseconds, full_start_date_milliseconds, "
            "full_end_date_milliseconds, full_duration_seconds, trimmed_start_date_milliseconds, "
            "trimmed_end_date_milliseconds, last_viewed_date_milliseconds, comment)"));
        execute(QStringLiteral("CREATE TABLE manual_event_data_point (oximetry_data_id, event_type_id, "
                               "event_category_id, event_id, creation_date_milliseconds, timeMS, "
                               "is_user_added)"));

        execute(QStringLiteral("INSERT INTO db_info VALUES (?)"), {content.schema_version});
        for (const FormerPatientRow &row : content.patients) {
            execute(QStringLiteral("INSERT INTO patient VALUES (?, ?, ?, ?, ?, 'Dr. Grey')"),
                    {row.patient_id, row.full_name, row.creation_date_milliseconds,
                     row.creation_date_milliseconds + 1000, row.identification_number});
        }
        for (const FormerRecordingRow &row : content.recordings) {
            // For a start of 1400000000000 and an end of 1400003600000 the duration is 3600 s;
            // download and last view follow the end by 60 s and 90 s.
            const double start = row.full_start_date_milliseconds;
            const double end = row.full_end_date_milliseconds;
            execute(QStringLiteral("INSERT INTO oximetry_data VALUES (?, ?, ?, ?, ?, ?, ?, ?, ?, ?, ?)"),
                    {row.oximetry_data_id, row.patient_id, row.filesystem_directory_path, end + 60000, start,
                     end, (end - start) / 1000, row.trimmed_start_date_milliseconds,
                     row.trimmed_end_date_milliseconds, end + 90000, row.comment});
        }
        for (const FormerEventRow &row : content.events) {
            execute(QStringLiteral("INSERT INTO manual_event_data_point VALUES (?, ?, ?, ?, ?, ?, 1)"),
                    {row.oximetry_data_id, row.event_type_id, row.event_category_id, row.event_id,
                     row.timeMs + 5000, row.timeMs});
        }
        // Last, so that they can alter the tables and rows above, and still within the
        // transaction.
        for (const QString &sql : content.changes)
            execute(sql);
        file.commit();
    }
    QSqlDatabase::removeDatabase(QStringLiteral("former"));
}

void writeFormerSettings(const QString &path, const QString &dataStorageLocation)
{
    // The folder stands one level down, inside app_settings.
    const QVariantMap settings{{QStringLiteral("dataStorageLocation"), dataStorageLocation}};
    writeSolFile(path, {{QStringLiteral("app_settings"), settings}}, IfPresent::Replace);
}
