/*
 * Checks that opening a database file creates it, upgrades it to schema version 12 or refuses it,
 * and that nothing stored is lost on the way. A typical test writes an old file, fills each table
 * with telling values, takes a snapshot with contents, opens the file through Database and
 * compares snapshots. The helpers read and write the file by its path with runSql, apart from the
 * Database under test. Each test starts in an empty folder of its own, so that files left behind
 * can be noticed too.
 */
#include "persistence/SchemaUpgrades.h"

#include "foundation/FileHelper.h"
#include "support/DisturbedProcess.h"
#include "support/OldDatabase.h"

#include <QtTest>

#ifdef Q_OS_UNIX
#include <csignal>
#include <sys/resource.h>
#endif

namespace {

// "patient|label|VARCHAR" and so on.
QStringList columns(const QString &path)
{
    // Sorting by name makes two files compare equal even if their columns stand in a different
    // order. The pattern leaves out SQLite's own tables, such as sqlite_sequence.
    return runSql(path, "SELECT m.name, c.name, c.type FROM sqlite_master m, pragma_table_info(m.name) c "
                        "WHERE m.type = 'table' AND m.name NOT LIKE 'sqlite%' ORDER BY m.name, c.name");
}

QStringList references(const QString &path)
{
    return runSql(path, "SELECT m.name, k.\"from\", k.\"table\", k.\"to\", k.on_delete FROM sqlite_master m, "
                        "pragma_foreign_key_list(m.name) k ORDER BY m.name, k.\"from\"");
}

// Puts a row into every table, with a value of its own in each column.
void fillTables(const QString &path)
{
    // A text column holds its own name, so a first and a last name later become "first_name
    // last_name". Numbers count up from 1600000001, so a value that lands in the wrong column
    // shows. Dates are all alike, and booleans can only be 0 or 1. Columns ending in _uuid get a
    // number even where their type is VARCHAR.
    QMap<QString, QStringList> names;
    QMap<QString, QStringList> values;
    int number = 1600000000;
    for (const QString &column : columns(path)) {
        const QStringList parts = column.split('|');
        // The version has to stay as it is, because it decides which upgrade the file gets.
        if (parts[0] == "version_info")
            continue;
        names[parts[0]] += parts[1];
        values[parts[0]] += parts[2] == "DATETIME"  ? "'1815-12-10 00:00:00.000000'"
                            : parts[2] == "BOOLEAN" ? QString::number(++number % 2)
                            : parts[2].startsWith("VARCHAR") && !parts[1].endsWith("_uuid")
                                ? '\'' + parts[1] + '\''
                                : QString::number(++number);
    }
    for (const QString &table : names.keys())
        runSql(path, QStringLiteral("INSERT INTO %1 (%2) VALUES (%3)")
                         .arg(table, names[table].join(','), values[table].join(',')));
}

// The value of each column, where every table has one row.
QMap<QString, QString> contents(const QString &path)
{
    QMap<QString, QString> contents;
    for (const QString &column : columns(path)) {
        const QStringList parts = column.split('|');
        // Further rows would be joined with a comma, and an empty table gives an empty string.
        contents[parts[0] + '.' + parts[1]] =
            runSql(path, QStringLiteral("SELECT %2 FROM %1").arg(parts[0], parts[1])).join(", ");
    }
    return contents;
}

// Opens the file and gives the message of the DatabaseError, or an empty string if it opened.
// Other exceptions pass through and fail the test.
QString reasonOfFailure(const QString &path)
{
    try {
        Database(path).openOrCreate();
    } catch (const DatabaseError &error) {
        return QString::fromUtf8(error.what());
    }
    return {};
}

} // namespace

class SchemaUpgradesTest : public QObject {
    Q_OBJECT

private:
    std::optional<QTemporaryDir> m_folder;
    QString m_path;

private slots:
    void initTestCase() { keepFoldersInMemory(); }
    void init()
    {
        // Replacing the former folder deletes it with its files. The path names a file that does
        // not exist yet, so a test that wants an old one has to write it first.
        m_folder.emplace();
        m_path = m_folder->filePath("a.db");
    }

    void aNewDatabaseIsComplete()
    {
        // True tells that the file was made by this call, false that it was there before.
        QVERIFY(Database(m_path).openOrCreate());
        QVERIFY(!Database(m_path).openOrCreate());
        QCOMPARE(runSql(m_path, "SELECT count(*) FROM sqlite_master WHERE type = 'table' AND "
                                "name <> 'sqlite_sequence'"),
                 {"12"});
        QCOMPARE(runSql(m_path, "SELECT version FROM version_info"), {"12"});
        // A value in seconds would be about a thousand times too small to pass.
        QCOMPARE(runSql(m_path, "SELECT created_date_milliseconds > 1600000000000 FROM db_info"), {"1"});
        QCOMPARE(runSql(m_path, "SELECT count(*) FROM y_axis_config"), {"77"});
        QCOMPARE(QDir(m_folder->path()).entryList(QDir::Files), {"a.db"});
    }

    // SQLite would write what a journal holds into any database that stands beside it.
    void theJournalOfALostFileIsNoHarm()
    {
        Database lost(m_path);
        lost.openOrCreate();
        lost.execute("PRAGMA cache_size = 1"); // writes before the end of the transaction
        lost.transaction([&] {
            // Each of the 77 rows grows to 8000 characters, over 600 kB in all. A cache of one
            // page can't hold that, so SQLite has to write to the file early, and the journal must
            // by then hold the former pages.
            lost.execute("UPDATE y_axis_config SET channel_uuid = hex(zeroblob(4000))");
            // The copy has to be made inside the transaction, as the journal is deleted or made
            // void when that ends.
            QVERIFY(QFile::copy(m_path + "-journal", m_path + ".kept"));
        });
        lost.closeConnection();
        QVERIFY(QFile::remove(m_path) && QFile::rename(m_path + ".kept", m_path + "-journal"));

        // Were the old journal played back into the new file, its pages would overwrite the new
        // ones. The checks below look for damage and for an index of the complete schema.
        QVERIFY(Database(m_path).openOrCreate());
        QCOMPARE(runSql(m_path, "PRAGMA integrity_check"), {"ok"});
        QCOMPARE(runSql(m_path, "SELECT count(*) FROM sqlite_master WHERE name = 'download_by_date'"), {"1"});
    }

    void anEmptyFileGetsTablesAlone()
    {
        writeBytesToFile(m_path, {});
        // The file was there already, so the result is false. It gets the tables and the version,
        // but not the rows that a new file starts with.
        QVERIFY(!Database(m_path).openOrCreate());
        QCOMPARE(runSql(m_path, "SELECT version FROM version_info"), {"12"});
        QCOMPARE(runSql(m_path, "SELECT * FROM db_info"), {});
        QCOMPARE(runSql(m_path, "SELECT * FROM y_axis_config"), {});
    }

    void anUpgradeLosesNothing_data()
    {
        QTest::addColumn<int>("version");
        for (int version = 7; version <= 12; ++version)
            QTest::addRow("version %d", version) << version;
    }
    void anUpgradeLosesNothing()
    {
        QFETCH(int, version);
        writeOldDatabase(m_path, version);
        fillTables(m_path);
        QMap<QString, QString> expected = contents(m_path);
        QVERIFY(!Database(m_path).openOrCreate());

        // From here on the snapshot of the old file is turned into what the upgrade should make of
        // it. Each condition names the first version that has the change: a file of version 8
        // skips the first block but still gets its names joined and an empty capture time.
        expected["version_info.version"] = "12";
        if (version < 8) {
            expected.remove("db_info.schema_version");
            expected["download.isFromMigration"] = expected["download.isReParsed"] = "0";
        }
        if (version < 9) {
            expected["patient.full_name"] =
                expected.take("patient.first_name") + ' ' + expected.take("patient.last_name");
        }
        if (version < 12)
            expected["download.data_capture_time_milliseconds"] = "NULL";
        const QMap<QString, QString> upgraded = contents(m_path);
        // Only what the old file leads one to expect is compared here; the columns as a whole are
        // compared below. The key is part of both texts so that a failure names the column.
        for (auto value = expected.cbegin(); value != expected.cend(); ++value)
            QCOMPARE(value.key() + ": " + upgraded[value.key()], value.key() + ": " + value.value());

        const QString newPath = m_folder->filePath("new.db");
        Database(newPath).openOrCreate();
        // An upgraded file must not differ from a new one in its columns or references, or later
        // upgrades would have to tell them apart.
        QCOMPARE(columns(m_path), columns(newPath));
        QCOMPARE(references(m_path), references(newPath));
    }

    // Somebody may still show the deleted row. Ids are given by the file, to earlier releases as well.
    void anIdIsGivenOnce_data()
    {
        QTest::addColumn<int>("version");
        for (const int version : {0, 7, 12})
            QTest::addRow("version %d", version) << version;
    }
    void anIdIsGivenOnce()
    {
        QFETCH(int, version);
        // Version 0 stands for a new file. The old ones start with two patients, so the upgrade
        // has to carry on from ids that are already in use.
        if (version > 0)
            writeOldDatabase(m_path, version, {"INSERT INTO patient (label) VALUES ('a'), ('b')"});
        Database(m_path).openOrCreate();
        for (const char *table :
             {"patient", "download", "continuous_session", "manual_event", "custom_event"}) {
            const auto add = [&] {
                return runSql(m_path, QStringLiteral("INSERT INTO %1 DEFAULT VALUES RETURNING *").arg(table))
                    .join("")
                    .section('|', 0, 0)
                    .toInt();
            };
            // Without a lasting counter SQLite gives the highest id plus one, and would start
            // again at 1 once the table is empty. With patients 1 and 2 in the file this add gives
            // at least 3, and the one after the deletion has to give more.
            const int deleted = add();
            runSql(m_path, QStringLiteral("DELETE FROM %1").arg(table));
            QVERIFY2(add() > deleted, table);
        }
    }

    // A column that is read into the member of another one would change here.
    void rowsAreWrittenBackAsTheyWereRead()
    {
        Database database(m_path);
        database.openOrCreate();
        // A new file brings rows of its own in these two tables. They have to go, since contents
        // and writeBack both count on one row in each table.
        runSql(m_path, "DELETE FROM db_info");
        runSql(m_path, "DELETE FROM y_axis_config");
        fillTables(m_path);
        const QMap<QString, QString> before = contents(m_path);
        // The empty Table values only carry the row type into the lambda. The fold stops at the
        // first type that doesn't have exactly one row or can't be updated. Eleven types are
        // passed, as many as there are tables besides version_info.
        const auto writeBack = [&database](auto... tables) {
            const auto one = [&database]<class Row>(Table<Row>) {
                const std::vector<Row> rows = database.getAllItems<Row>();
                return rows.size() == 1 && database.updateItem(rows.front());
            };
            return (one(tables) && ...);
        };
        QVERIFY(writeBack(Table<DatabaseInfoRow>(), Table<PatientRow>(), Table<ImportRow>(),
                          Table<ContinuousSessionRow>(), Table<CombinedSession>(), Table<SpotCheckRow>(),
                          Table<YAxisConfigRow>(), Table<ModificationRow>(), Table<ManualEventRow>(),
                          Table<RegOxConfigRow>(), Table<CustomEvent>()));
        QCOMPARE(contents(m_path), before);
    }

    void firstAndLastNameBecomeOne_data()
    {
        QTest::addColumn<QString>("names");
        QTest::addColumn<QString>("fullName");
        QTest::newRow("both") << "'Ada', 'Lovelace'"
                              << "Ada Lovelace";
        // Blanks around each name go, those within stay. An empty name counts like NULL, and two
        // of them give NULL rather than an empty text.
        QTest::newRow("blanks") << "' Ada ', ' King Noel '"
                                << "Ada King Noel";
        QTest::newRow("first") << "'Ada', NULL"
                               << "Ada";
        QTest::newRow("last") << "'', 'Lovelace'"
                              << "Lovelace";
        QTest::newRow("none") << "'', NULL"
                              << "NULL";
    }
    void firstAndLastNameBecomeOne()
    {
        QFETCH(QString, names);
        writeOldDatabase(m_path, 7, {"INSERT INTO patient (first_name, last_name) VALUES (" + names + ')'});
        Database(m_path).openOrCreate();
        QTEST(runSql(m_path, "SELECT full_name FROM patient").join(", "), "fullName");
    }

    void whatOtherToolsAddedStays()
    {
        // The index on last_name has to go with its column, while the one on label stays. The
        // trigger would empty db_info if it fired while the upgrade copies patients.
        writeOldDatabase(
            m_path, 7,
            {"ALTER TABLE patient ADD COLUMN \"ward no.\" INTEGER NOT NULL DEFAULT 4",
             "INSERT INTO patient (label) VALUES ('a')", "INSERT INTO db_info (id) VALUES (1)",
             "CREATE INDEX by_label ON patient (label)", "CREATE INDEX by_name ON patient (last_name)",
             "CREATE INDEX by_comment ON continuous_session (comment)",
             "CREATE VIEW names AS SELECT first_name FROM patient",
             "CREATE TRIGGER seen AFTER INSERT ON patient BEGIN DELETE FROM db_info; END", "ANALYZE"});
        Database(m_path).openOrCreate();
        // Finding id 1 shows that the trigger did not fire. This has to be asked before the next
        // insert, which does fire it and empties db_info.
        QCOMPARE(runSql(m_path, "SELECT label, \"ward no.\", id FROM patient, db_info"), {"a|4|1"});
        QCOMPARE(runSql(m_path, "INSERT INTO patient (label) VALUES ('b') RETURNING \"ward no.\""), {"4"});
        QCOMPARE(runSql(m_path, "SELECT name FROM sqlite_master WHERE tbl_name = 'patient' ORDER BY name"),
                 QStringList({"by_label", "patient", "patient_by_label", "seen"}));
        QCOMPARE(runSql(m_path, "SELECT tbl_name FROM sqlite_master WHERE name = 'by_comment'"),
                 {"continuous_session"});
    }

    void filesOfOthersStayAsTheyAre_data()
    {
        QTest::addColumn<int>("version");
        QTest::addColumn<QString>("reason");
        QTest::newRow("newer version") << 13 << "Unexpected schema version";
        QTest::newRow("former generation") << 0 << "Failed to retrieve database version info";
        QTest::newRow("no database") << -1 << "file is not a database";
    }
    void filesOfOthersStayAsTheyAre()
    {
        QFETCH(int, version);
        // The version picks the kind of file: -1 is no database at all, 0 has tables but no
        // version_info, and 13 is one above the newest known version.
        if (version == -1) {
            writeBytesToFile(m_path, QByteArray(5000, 'x'));
        } else if (version == 0) {
            runSql(m_path, "CREATE TABLE db_info (schema_version INTEGER)");
            runSql(m_path, "CREATE TABLE patient (patient_id INTEGER PRIMARY KEY, full_name TEXT)");
            runSql(m_path, "CREATE TABLE oximetry_data (oximetry_data_id INTEGER PRIMARY KEY)");
        } else {
            writeOldDatabase(m_path, version);
        }
        const QByteArray bytes = readBytesFromFile(m_path);
        QTEST(reasonOfFailure(m_path), "reason");
        // The refusal has to come before the first write. Equal bytes show more than equal
        // contents would, and the folder must hold no journal either.
        QCOMPARE(readBytesFromFile(m_path), bytes);
        QCOMPARE(QDir(m_folder->path()).entryList(QDir::Files), {"a.db"});
    }

    void aFailedUpgradeChangesNothing()
    {
        // An index of this name stops the last change but one.
        writeOldDatabase(m_path, 7, {"CREATE INDEX combined_session ON patient (label)"});
        fillTables(m_path);
        const QMap<QString, QString> before = contents(m_path);
        QVERIFY(!reasonOfFailure(m_path).isEmpty());
        QCOMPARE(contents(m_path), before);

        // With the obstacle gone, the same file has to upgrade in full, which shows that the
        // failure left it in a usable state.
        runSql(m_path, "DROP INDEX combined_session");
        Database(m_path).openOrCreate();
        QCOMPARE(runSql(m_path, "SELECT full_name FROM patient"), {"first_name last_name"});
    }

    // Tables are made anew, with all that a library holds.
    void anUpgradeMayBreakOffAnywhere()
    {
        if (!canDisturbProcesses())
            QSKIP("Not on this system");
        writeOldDatabase(m_path, 12);
        fillTables(m_path);
        const QMap<QString, QString> before = contents(m_path);
        const QByteArray stored = readBytesFromFile(m_path);
        const auto open = [this] { return reasonOfFailure(m_path).isEmpty() ? 0 : 1; };
        for (const Disturbance disturbance : {Disturbance::Kill, Disturbance::Refuse}) {
            // Disturbs the first change, then the second, and so on, until a run gets to its end
            // undisturbed. That way no change has to be counted or named here.
            for (int change = 0; runDisturbed(open, change, disturbance).wasDisturbed; ++change) {
                // Opening once more, now undisturbed, has to recover the file and finish the
                // upgrade. Going from version 12 changes no values, so the first snapshot still
                // holds.
                QCOMPARE(open(), 0);
                QCOMPARE(contents(m_path), before);
                // Each round starts from the same bytes. A journal left from this round would
                // belong to another state of the file, so it goes before they are written back.
                removeOrphanedJournals(m_path);
                writeBytesToFile(m_path, stored);
            }
        }
    }

#ifdef Q_OS_UNIX
    void aFullDiskLeavesNoHalfMadeFile()
    {
        // Exceeding the limit sends this signal, which would end the process. Once it is ignored,
        // the write fails with an error instead, as on a full disk.
        signal(SIGXFSZ, SIG_IGN);
        rlimit before{};
        getrlimit(RLIMIT_FSIZE, &before);
        // Only the soft limit is lowered. The hard one stays, so the process may raise the soft
        // one again.
        const rlimit full{20'000, before.rlim_max};
        setrlimit(RLIMIT_FSIZE, &full);
        const QString reason = reasonOfFailure(m_path);
        // This has to come before the checks, since a failing QVERIFY leaves the function at once
        // and the limit would stay for the tests that follow.
        setrlimit(RLIMIT_FSIZE, &before);
        QVERIFY(!reason.isEmpty());
        QVERIFY(QDir(m_folder->path()).isEmpty());
    }
#endif

    void aDowngradeKeepsNames()
    {
        Database database(m_path);
        database.openOrCreate();
        PatientRow ada{.full_name = "Ada Lovelace"};
        database.createNewItem(ada);
        downgradeDatabaseSchema(database, 7);
        database.closeConnection();

        const QString oldPath = m_folder->filePath("old.db");
        writeOldDatabase(oldPath, 7);
        // A downgraded file has to look like one that was written as version 7, or an earlier
        // release could not be expected to read it. Opening it again then joins the split name as
        // before.
        QCOMPARE(columns(m_path), columns(oldPath));
        QCOMPARE(runSql(m_path, "SELECT version FROM version_info"), {"7"});
        Database(m_path).openOrCreate();
        QCOMPARE(runSql(m_path, "SELECT full_name FROM patient"), {"Ada Lovelace"});
    }
};

QTEST_GUILESS_MAIN(SchemaUpgradesTest)
#include "SchemaUpgradesTest.moc"
