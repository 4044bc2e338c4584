#include "Bench.h"
#include "persistence/ImportRepository.h"
#include "persistence/SessionRepositories.h"

#include <QTemporaryDir>

namespace {

constexpr int IMPORTS = 5000;
constexpr int PATIENTS = 1000;
constexpr int ROWS = 50; // of one page
constexpr qint64 START_MS = 1700000000000;
constexpr qint64 HOUR_MS = 3600000;

void addImport(DatabaseManager &database, int number)
{
    ImportVM import;
    import.import_date_milliseconds = START_MS + number * HOUR_MS;
    import.download_directory = QStringLiteral("/library/data_transfers/%1").arg(number);
    database.createNewItem(import);
    const qint64 patientId = 1 + number % PATIENTS;
    for (int i = 0; i < 4; ++i) {
        ContinuousSessionVM session;
        session.patient_id = patientId;
        session.import_id = import.import_id;
        session.start_date_milliseconds = import.import_date_milliseconds + i * HOUR_MS / 4;
        session.comment = QStringLiteral("Comment %1").arg(number * 7919 % IMPORTS);
        session.download_directory = import.download_directory;
        database.createNewItem(session);
    }
    for (int i = 0; i < 2; ++i) {
        SpotCheckVM spotCheck;
        spotCheck.spot_check_id = 1 + number * 2 + i;
        spotCheck.patient_id = patientId;
        spotCheck.import_id = import.import_id;
        spotCheck.type = i;
        spotCheck.spot_check_time_milliseconds = import.import_date_milliseconds;
        spotCheck.download_directory = import.download_directory;
        database.createNewItem(spotCheck);
    }
}

void fill(DatabaseManager &database)
{
    for (int i = 1; i <= PATIENTS; ++i) {
        PatientVM patient;
        patient.label = QStringLiteral("Patient %1").arg(i);
        database.createNewItem(patient);
    }
    for (int i = 0; i < IMPORTS; ++i)
        addImport(database, i);
}

double timeToOpen(const QString &path)
{
    return measure([&] { DatabaseManager(path).initDB(); });
}

// Any rows of the table, spread over it.
double timeToReadRows(DatabaseManager &database)
{
    QStringList ids;
    for (int i = 0; i < ROWS; ++i)
        ids += QString::number(1 + i * (IMPORTS / ROWS));
    return measure([&] {
        database.getItems<ImportVM>(QStringLiteral("import_id IN (%1)").arg(ids.join(QLatin1Char(','))));
    });
}

} // namespace

void benchLibrary()
{
    const QTemporaryDir folder;
    DatabaseManager empty(folder.filePath(QStringLiteral("empty.db")));
    empty.initDB();
    DatabaseManager database(folder.filePath(QStringLiteral("library.db")));
    database.initDB();
    database.transaction([&] { fill(database); });

    constexpr double MICROSECONDS = 1000;
    // Bare is an empty library here, and 50 rows by their ids below.
    print("Open a library of 5,000 imports", timeToOpen(database.path()) * MICROSECONDS,
          timeToOpen(empty.path()) * MICROSECONDS, "µs", 1.5);

    const double bare = timeToReadRows(database) * MICROSECONDS;
    const auto printPage = [&](const char *what, auto fetch) {
        print(what, measure(fetch) * MICROSECONDS, bare, "µs", 3.0);
    };
    ImportRepository imports(database);
    printPage("First 50 imports, newest first",
              [&] { imports.fetchImportData(0, ROWS, OrderRole::Descending); });
    printPage("Last 50 imports",
              [&] { imports.fetchImportData(IMPORTS - ROWS, ROWS, OrderRole::Descending); });
    ContinuousSessionRepository sessions(database);
    printPage("A patient's sessions by comment", [&] {
        sessions.fetchContinuousSessionDataFromPatient(
            PATIENTS / 2, 0, ROWS, ContinuousSessionFilterRole::Comments, OrderRole::Ascending);
    });
    SpotCheckSessionRepository spotChecks(database);
    printPage("A patient's spot checks of one type", [&] {
        spotChecks.fetchSpotCheckSessionDataFromPatient(PATIENTS / 2, 0, ROWS,
                                                        SpotCheckSessionFilterRole::SpotCheckStartTime,
                                                        OrderRole::Descending, SpotCheckTypeEnum::CCHD);
    });
}
