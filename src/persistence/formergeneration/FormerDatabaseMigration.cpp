/*
 * Reads the former database completely into memory, closes it, stores everything in one
 * transaction and then renames the file. In between, rows are tied together by their former ids,
 * the keys of the maps in FormerData; store replaces these with the new ids as it inserts. Because
 * the rename comes last, a start that was cut short is recognised either by the backup file or by
 * rows that are already stored. runDataMigration wraps this for each start, and remembers in the
 * settings whether it is done and which unreachable folder was reported.
 */
#include "persistence/formergeneration/FormerDatabaseMigration.h"

#include "foundation/Configuration.h"
#include "foundation/FileHelper.h"
#include "persistence/SchemaUpgrades.h"
#include "persistence/formergeneration/FormerDatabase.h"
#include "trend/catalogue/ManualEvents.h"

#include <QDir>
#include <QFile>
#include <QLoggingCategory>

namespace {
Q_LOGGING_CATEGORY(logger, "migration")

const QString BACKUP = QStringLiteral(".bak");

[[noreturn]] void fail(const QString &reason)
{
    throw std::runtime_error(reason.toStdString());
}

// One former row is split into these: an import, its single session and, if the user had trimmed
// it, a modification.
struct Recording {
    qint64 patientId; // the former one, as in the maps below
    ImportRow import;
    ContinuousSessionRow session;
    std::optional<ModificationRow> crop;
};
struct Event {
    qint64 recordingId;
    ManualEventRow event;
};
// Filled by readData, which makes sure that each patientId and recordingId in here has its entry
// in the maps. store relies on that.
struct FormerData {
    std::map<qint64, PatientRow> patients;
    std::map<qint64, Recording> recordings;
    std::vector<Event> events;
};

void requireSchemaVersion(const char *databaseName, const std::vector<int> &expected, qint64 actual)
{
    if (std::find(expected.begin(), expected.end(), actual) != expected.end())
        return;
    QStringList versions;
    for (const int version : expected)
        versions += QString::number(version);
    const QString reason = QStringLiteral("Unable to verify database schema versions for database %1: "
                                          "Expected: %2, Actual: %3")
                               .arg(QLatin1String(databaseName), versions.join(QLatin1String(", ")))
                               .arg(actual);
    throw UnexpectedSchemaError(reason.toStdString(), expected, actual);
}

// Only the first row of the table counts. An empty table, or a first row without a number, ends
// the migration.
qint64 readSchemaVersion(const FormerDatabase &former)
{
    std::optional<qint64> version;
    former.forEachRow("db_info", [&](const FormerRow &row) {
        if (!version)
            version = row.requiredNumber("schema_version");
    });
    if (!version)
        fail(QStringLiteral("The former database has no schema version"));
    return *version;
}

// Version 6 stored paths relative to its downloads, the others absolute ones.
QString convertPath(const QString &path, qint64 schemaVersion, const FormerLibrary &library)
{
    if (schemaVersion != 6 || path.isEmpty())
        return path;
    // With the library in "/old", the stored "a/b" becomes "/old/data_transfers_v5/a/b". A path
    // that is absolute already keeps its place.
    const QDir downloads(library.path + QStringLiteral("/data_transfers_v5"));
    return QDir::cleanPath(downloads.absoluteFilePath(QDir::fromNativeSeparators(path)));
}

PatientRow readPatient(const FormerRow &row)
{
    PatientRow patient;
    patient.label = row.text("full_name"); // which the monitor recorded
    patient.full_name = QStringLiteral("");
    // These two dates may be absent in the former data and then become 0, whereas the dates of a
    // recording are required.
    patient.created_date_milliseconds = row.number("creation_date_milliseconds").value_or(0);
    patient.last_viewed_milliseconds = row.number("last_viewed_date_milliseconds").value_or(0);
    patient.identification_number = row.text("identification_number");
    patient.physician_name = row.text("physician_name");
    return patient;
}

Recording readRecording(const FormerRow &row, qint64 schemaVersion, const FormerLibrary &library)
{
    // A missing required number throws, which gives up the whole migration and not just this
    // recording.
    Recording recording{row.requiredNumber("patient_id"), {}, {}, {}};
    ImportRow &import = recording.import;
    import.import_date_milliseconds = row.requiredNumber("download_date_milliseconds");
    import.start_date_milliseconds = row.requiredNumber("full_start_date_milliseconds");
    import.end_date_milliseconds = row.requiredNumber("full_end_date_milliseconds");
    import.duration_sec = row.requiredNumber("full_duration_seconds");
    import.download_directory = convertPath(row.text("filesystem_directory_path"), schemaVersion, library);
    import.count_continuous_sessions = 1;
    import.isFromMigration = true;

    ContinuousSessionRow &session = recording.session;
    session.start_date_milliseconds = import.start_date_milliseconds;
    session.end_date_milliseconds = import.end_date_milliseconds;
    session.duration_sec = import.duration_sec;
    session.last_viewed_milliseconds = row.number("last_viewed_date_milliseconds").value_or(0);
    session.comment = row.text("comment");
    session.download_directory = import.download_directory;

    // A trimmed end that was not stored falls back to the session's own. For a session from 1000
    // to 9000, a trimmed start of 2000 alone gives a crop from 2000 to 9000; with neither end
    // stored, or both equal to the session's, there is no crop.
    ModificationRow crop;
    crop.start_date_milliseconds =
        row.number("trimmed_start_date_milliseconds").value_or(session.start_date_milliseconds);
    crop.end_date_milliseconds =
        row.number("trimmed_end_date_milliseconds").value_or(session.end_date_milliseconds);
    if (crop.start_date_milliseconds != session.start_date_milliseconds ||
        crop.end_date_milliseconds != session.end_date_milliseconds)
        recording.crop = crop;
    return recording;
}

Event readManualEvent(const FormerRow &row)
{
    Event read{row.requiredNumber("oximetry_data_id"), {}};
    ManualEventRow &event = read.event;
    event.event_type_id = row.number("event_type_id");
    event.event_category_id = row.number("event_category_id");
    event.event_id = row.number("event_id");
    event.event_creation_date_milliseconds = row.number("creation_date_milliseconds");
    event.event_date_milliseconds = row.requiredNumber("timeMS");
    event.is_user_added = row.flag("is_user_added");

    // The catalogue takes int, the database holds 64 bits. An id that does not survive the round
    // trip counts as unknown: 4294967297 would be cut to 1, differs from it, and so gives 0
    // instead of the text of event type 1.
    const auto catalogueId = [](std::optional<qint64> id) {
        return id && *id == static_cast<int>(*id) ? static_cast<int>(*id) : 0; // 0 is "unknown"
    };
    event.event_data = getFormattedEventData(
        catalogueId(event.event_type_id), catalogueId(event.event_category_id), catalogueId(event.event_id));
    return read;
}

FormerData readData(const FormerDatabase &former, const FormerLibrary &library)
{
    // Comes first, because the version decides whether the tables can be read at all and how paths
    // are converted.
    const qint64 schemaVersion = readSchemaVersion(former);
    requireSchemaVersion("former", {0, 5, 6}, schemaVersion);
    qCInfo(logger, "Performing migration from schema %lld", schemaVersion);

    FormerData data;
    // The order of the tables matters: recordings look up their patient, and events their
    // recording, among what has been read before.
    former.forEachRow("patient", [&](const FormerRow &row) {
        // emplace does not replace an existing entry but answers with false, which is how a
        // duplicate id shows.
        if (!data.patients.emplace(row.requiredNumber("patient_id"), readPatient(row)).second)
            fail(QStringLiteral("Invalid OldDB State, duplicate patient_ids"));
    });
    former.forEachRow("oximetry_data", [&](const FormerRow &row) {
        const qint64 id = row.requiredNumber("oximetry_data_id");
        Recording recording = readRecording(row, schemaVersion, library);
        const auto patient = data.patients.find(recording.patientId);
        if (patient == data.patients.end())
            fail(QStringLiteral("Old Patient ID: %1 was not properly INSERTed into new Patient table")
                     .arg(recording.patientId));
        ++patient->second.count_continuous_sessions;
        std::optional<qint64> &mostRecent = patient->second.most_recent_import_milliseconds;
        // An empty optional compares as less than any date, so the first recording sets the value
        // and later ones only raise it.
        mostRecent = std::max(mostRecent, std::optional(recording.import.import_date_milliseconds));
        // The recording is moved away here, so whatever needs its patient or its import date has
        // to stand above.
        if (!data.recordings.emplace(id, std::move(recording)).second)
            fail(
                QStringLiteral(
                    "Old DB OximetryDataID: %1 is duplicated, unable to map to two New DB ContinuousSessions")
                    .arg(id));
    });
    former.forEachRow("manual_event_data_point", [&](const FormerRow &row) {
        data.events.push_back(readManualEvent(row));
        const qint64 id = data.events.back().recordingId;
        if (!data.recordings.contains(id))
            fail(QStringLiteral("ManualEvent has unknown oximetry_data_id: %1").arg(id));
    });
    return data;
}

// A start that ended before the former database was renamed has stored all of it: one recording tells.
bool isStored(const FormerData &data, Database &database)
{
    // Rows of the user's own imports do not count, only those that came from a migration with the
    // same three dates.
    const auto isRecordingStored = [&](const auto &entry) {
        const ImportRow &import = entry.second.import;
        return database.countItems<ImportRow>(
                   QStringLiteral("isFromMigration AND import_date_milliseconds = ? AND "
                                  "start_date_milliseconds = ? AND end_date_milliseconds = ?"),
                   {import.import_date_milliseconds, import.start_date_milliseconds,
                    import.end_date_milliseconds}) > 0;
    };
    // "IS" also matches a label that is NULL, which "=" would never do.
    const auto isPatientStored = [&](const auto &entry) {
        const PatientRow &patient = entry.second;
        return database.countItems<PatientRow>(QStringLiteral("label IS ? AND created_date_milliseconds = ?"),
                                               {patient.label, patient.created_date_milliseconds}) > 0;
    };
    // Since store runs in one transaction, a single hit proves that the rest is there as well.
    // Patients are asked only when there are no recordings to go by. With neither, the answer is
    // false and store has nothing to write.
    return std::any_of(data.recordings.begin(), data.recordings.end(), isRecordingStored) ||
           (data.recordings.empty() &&
            std::any_of(data.patients.begin(), data.patients.end(), isPatientStored));
}

// Relies on createNewItem writing the new key into the row it is given, hence the references that
// are not const. Parents are inserted before the rows that point to them: patient, import,
// session, then crop and events.
void store(FormerData &data, Database &database)
{
    for (auto &[id, patient] : data.patients)
        database.createNewItem(patient);
    for (auto &[id, recording] : data.recordings) {
        database.createNewItem(recording.import);
        recording.session.import_id = recording.import.import_id;
        // The key is the former id, the member patient_id the one just given by this database.
        recording.session.patient_id = data.patients.at(recording.patientId).patient_id;
        database.createNewItem(recording.session);
        if (recording.crop) {
            recording.crop->continuous_session_id = recording.session.continuous_session_id;
            database.createNewItem(*recording.crop);
        }
    }
    for (auto &[recordingId, event] : data.events) {
        event.continuous_session_id = data.recordings.at(recordingId).session.continuous_session_id;
        database.createNewItem(event);
    }
}

// The newer of the former generation's databases; empty when there is none, and nothing when it was copied
// already. The older one has the same name as this program's, and its library may lie in the same folder.
std::optional<QString> findFormerDatabase(const FormerLibrary &former, const Database &database)
{
    if (isMissing(former.path))
        return QString();
    // The newer name is tried first and with its backup, so the older database is considered only
    // when there is no trace of the newer.
    for (const char *name : {"ostrana_pellum_v5.db", RELATIVE_LOCAL_DB_PATH}) {
        QString path = former.path + QLatin1Char('/') + QLatin1String(name);
        if (!isMissing(path + BACKUP)) {
            qCInfo(logger, "Database has already been migrated");
            return std::nullopt;
        }
        // Compares the files instead of the texts of the paths, so that this program's open
        // database is not taken for a former one when it is spelled differently.
        if (!isMissing(path) && QFileInfo(path) != QFileInfo(database.path()))
            return path;
    }
    return QString();
}

void renameToBackup(const QString &path)
{
    // The database itself comes first, and if that fails, its journals stay beside it. The ending
    // follows ".bak", as in "x.db.bak-wal", so that SQLite still finds the journal of the backup.
    // A failure is only worth a warning, since the data has been stored by now.
    for (const char *ending : DATABASE_FILE_ENDINGS) {
        const QString file = path + QLatin1String(ending);
        if (QFile::exists(file) && !QFile::rename(file, path + BACKUP + QLatin1String(ending))) {
            qCWarning(logger, "The former database cannot be renamed");
            return;
        }
    }
}

bool tryMigration(const FormerLibrary &former, Database &database)
{
    try {
        migrateData(former, database);
        return true;
    } catch (const std::exception &error) {
        qCCritical(logger, "Failed to migrate old database: %s", error.what());
        return false;
    }
}

} // namespace

void migrateData(const FormerLibrary &former, Database &database)
{
    // Three answers: nothing means copied already, an empty path means no database there, and
    // otherwise it is the file to copy.
    const std::optional<QString> found = findFormerDatabase(former, database);
    if (!found)
        return;
    const QString &path = *found;
    if (path.isEmpty()) {
        // An empty path is a failure only if the folder could not be looked into; then a later
        // start shall try again. In a reachable folder there is simply nothing to copy.
        if (!former.isReachable)
            fail(QStringLiteral("Old Nelvar DB was not found"));
        return;
    }
    if (isInUseElsewhere(path))
        fail(QStringLiteral("Old Database file is currently in use, abort migration"));

    // Declared outside the block, which closes the connection and deletes the temporary copy
    // before the rename below. Windows does not let a file be renamed while it is open in the
    // usual way.
    FormerData data;
    {
        const FormerDatabase file(path, QFileInfo(database.path()).absolutePath());
        // The older database shares its name with this program's, so this table tells the two
        // apart.
        if (file.hasTable(Table<DatabaseVersionRow>::name))
            return; // another library of this program
        data = readData(file, former);
    }
    // Checked before anything is written. A database without version information counts as version
    // 0.
    requireSchemaVersion("current", {DATABASE_SCHEMA_VERSION}, getDatabaseVersionInfo(database).value_or(0));
    database.transaction([&] {
        // Asked inside the transaction, so that the check and the insert see the same state.
        if (!isStored(data, database))
            store(data, database);
    });
    // Only after the commit: a rename before it could mark data as copied that never arrived.
    renameToBackup(path);
}

QString runDataMigration(SettingsStore &settings, Database &database)
{
    if (!FF_OLD_DATA_MIGRATION_ENABLED)
        return {};
    try {
        if (settings.valueOf(Settings::DATA_MIGRATION_RAN))
            return {};
        const FormerLibrary former = findFormerLibrary();
        // True also when there was nothing to copy, so the flag then keeps later starts from
        // searching again.
        if (tryMigration(former, database)) {
            settings.saveSetting(Settings::DATA_MIGRATION_RAN, true);
            return {};
        }
        // The folder is there but its data could not be copied, which is worth telling at each
        // start until it works.
        if (former.isReachable)
            return former.path;
        // It may be gone for good.
        const bool isKnown = settings.getSetting(Settings::FORMER_DATA_MISSED) == former.path;
        // Has to follow the comparison above, which would otherwise always find its own path. The
        // first start without the folder answers with it, the second with an empty text, and a
        // different missing folder is reported anew.
        settings.saveSetting(Settings::FORMER_DATA_MISSED, former.path);
        return isKnown ? QString() : former.path;
    } catch (const std::exception &error) {
        qCCritical(logger, "%s", error.what());
        return {};
    }
}
