/*
 * Times what the library's database does: opening, reading one page of a list, and saving an
 * import. benchLibrary() fills a new database in a temporary folder, then sets each figure beside
 * plainer work on similar data, so that the limits are ratios and hold on slow machines, too. The
 * queries count on ids that begin at 1 and follow the order in which fillLibrary() creates the
 * rows.
 */
#include "Bench.h"
#include "model/ImportStore.h"
#include "support/TestLibrary.h"

#include <QTemporaryDir>

namespace {

constexpr int IMPORTS = 5000;
constexpr int PATIENTS = 10000;
constexpr int PATIENTS_WITH_SESSIONS = 1000;
constexpr int SESSIONS = 200; // of one large download
constexpr int ROWS = 50;      // of one page

void addImport(Database &database, int number)
{
    // Imports are an hour apart, and the four sessions of each begin at its quarters, so no two
    // sessions in the library start together.
    const qint64 dateMs = START_MS + number * HOUR_MS;
    const QString folder = QStringLiteral("/library/data_transfers/%1").arg(number);
    ImportRow import{.import_date_milliseconds = dateMs, .download_directory = folder};
    // Created first, since the sessions and spot checks below take their import_id from it.
    database.createNewItem(import);
    // Only the first 1,000 patients have sessions. Each gets five imports, and so 20 continuous
    // sessions and 10 spot checks.
    const qint64 patientId = 1 + number % PATIENTS_WITH_SESSIONS;
    for (int i = 0; i < 4; ++i) {
        // 7919 has no factor in common with 5,000, so each import has another number in its
        // comments, out of order: import 1 has 2919, import 2 has 838. Sorting by comment thus
        // gets no help from the order of the rows.
        ContinuousSessionRow session{.patient_id = patientId,
                                     .import_id = import.import_id,
                                     .start_date_milliseconds = dateMs + i * HOUR_MS / 4,
                                     .comment = QStringLiteral("Comment %1").arg(number * 7919 % IMPORTS),
                                     .download_directory = folder};
        database.createNewItem(session);
    }
    for (int i = 0; i < 2; ++i) {
        // Two ids for each import without a gap: import 3 has 7 and 8.
        SpotCheckRow spotCheck{.spot_check_id = 1 + number * 2 + i,
                               .patient_id = patientId,
                               .import_id = import.import_id,
                               .type = i,
                               .download_directory = folder,
                               .spot_check_time_milliseconds = dateMs};
        database.createNewItem(spotCheck);
    }
}

double timeToOpen(const QString &path)
{
    // The Database is a temporary, gone at the end of the statement, so each run opens the file
    // anew.
    return measure([&] { Database(path).openOrCreate(); });
}

// Any rows of the table, spread over it.
double timeToReadRows(Database &database)
{
    QStringList ids;
    // Every hundredth import: 1, 101 and so on up to 4901, all of which exist.
    for (int i = 0; i < ROWS; ++i)
        ids += QString::number(1 + i * (IMPORTS / ROWS));
    return measure([&] {
        database.getItems<ImportRow>(QStringLiteral("import_id IN (%1)").arg(ids.join(QLatin1Char(','))));
    });
}

double timeToFindNames(Database &database)
{
    // A pattern that begins with % can't use an index, so each name is looked at. Keep the 77 the
    // same as the filter in benchLibrary().
    return measure([&] { database.countItems<PatientRow>(QStringLiteral("full_name LIKE '%77%'")); });
}

double timeToReadNames(Database &database)
{
    return measure([&] {
        QSqlQuery names = database.execute(QStringLiteral("SELECT patient_id, full_name FROM patient"));
        QStringList read;
        while (names.next())
            read += names.value(1).toString();
    });
}

double timeToSaveImport(DataLibrary &library)
{
    LoadedTrend trend;
    trend.folder = QStringLiteral("/library/data_transfers/1");
    for (int i = 0; i < SESSIONS; ++i) {
        // 1,800 records are one hour, so the sessions follow each other without a pause. They
        // share ten labels, 20 sessions each.
        trend.sessions.push_back({.numOfRecords = 1800,
                                  .startTimeMs = START_MS + i * HOUR_MS,
                                  .patientLabel = QStringLiteral("Patient %1").arg(i % 10)});
    }
    return measure([&] { saveImport(library, trend); });
}

double timeToWriteSessions(Database &database)
{
    const QString folder = QStringLiteral("/library/data_transfers/1");
    return measure([&] {
        // One commit for all 200 rows. With a commit for each, the bare work would be slow and the
        // limit easy to keep.
        database.transaction([&] {
            for (int i = 0; i < SESSIONS; ++i) {
                ContinuousSessionRow session{.download_directory = folder};
                database.createNewItem(session);
            }
        });
    });
}

} // namespace

void fillLibrary(Database &database)
{
    database.transaction([&] {
        for (int i = 1; i <= PATIENTS; ++i) {
            // The numbers 0 to 9999 in mixed order, each once: patient 1 is Name 7919, patient 2
            // is Name 5838. So the order by name is not the order of the ids.
            PatientRow patient{.label = QStringLiteral("Patient %1").arg(i),
                               .full_name = QStringLiteral("Name %1").arg(i * 7919 % PATIENTS)};
            database.createNewItem(patient);
        }
        for (int i = 0; i < IMPORTS; ++i)
            addImport(database, i);
    });
}

void benchLibrary()
{
    const QTemporaryDir folder;
    Database empty(folder.filePath(QStringLiteral("empty.db")));
    // Creates the tables now, so that timeToOpen() finds a finished library and times only the
    // opening.
    empty.openOrCreate();
    Database database(folder.filePath(QStringLiteral("library.db")));
    database.openOrCreate();
    fillLibrary(database);

    constexpr double MICROSECONDS = 1000;
    // Bare is an empty library here, and 50 rows by their ids below.
    printBeside("Open a library of 5,000 imports", timeToOpen(database.path()) * MICROSECONDS,
                timeToOpen(empty.path()) * MICROSECONDS, "µs", 1.5);

    const double bare = timeToReadRows(database) * MICROSECONDS;
    const auto printPage = [&](const char *what, auto fetch) {
        printBeside(what, measure(fetch) * MICROSECONDS, bare, "µs", 3.0);
    };
    ImportRepository imports(database);
    printPage("First 50 imports, newest first", [&] { imports.list(Qt::DescendingOrder, {0, ROWS}); });
    // The page starts at row 4,950 and has the same limit as the first one, so skipping the rows
    // before it must cost little.
    printPage("Last 50 imports", [&] { imports.list(Qt::DescendingOrder, {IMPORTS - ROWS, ROWS}); });
    ContinuousSessionRepository sessions(database);
    // Patient 500 has 20 sessions, fewer than a page holds.
    printPage("A patient's sessions by comment", [&] {
        sessions.list({.patientId = PATIENTS_WITH_SESSIONS / 2, .column = ContinuousSessionColumn::Comments},
                      {0, ROWS});
    });
    SpotCheckSessionRepository spotChecks(database);
    printPage("A patient's spot checks of one type", [&] {
        spotChecks.list({.patientId = PATIENTS_WITH_SESSIONS / 2,
                         .type = SpotCheckTypeEnum::CCHD,
                         .order = Qt::DescendingOrder},
                        {0, ROWS});
    });

    // Bare is one look at every name, reading them all, and the rows of the sessions alone.
    PatientRepository patients(database);
    const auto printPatients = [&](const char *what, int fromIndex, const char *filter, double bareMs) {
        const auto fetch = [&] {
            patients.list({.column = PatientColumn::Name, .filter = QLatin1String(filter)},
                          {fromIndex, ROWS});
        };
        printBeside(what, measure(fetch) * MICROSECONDS, bareMs * MICROSECONDS, "µs", 3.0);
    };
    // 280 of the names contain 77, so the filter leaves more than the one page that is read.
    printPatients("50 patients of 10,000 by name", 0, "77", timeToFindNames(database));
    printPatients("Last 50 of all 10,000 by name", PATIENTS - ROWS, "", timeToReadNames(database));
    // A library apart from the large one. The import and the bare rows beside it both go here.
    TestLibrary library;
    printBeside("Save an import of 200 sessions", timeToSaveImport(library),
                timeToWriteSessions(library.database), "ms", 3.0);
}
