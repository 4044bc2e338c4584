/*
 * Writes a database like the former program's, runs the migration and compares what has arrived in
 * this program's library. Computer sets up both sides in a temporary home: settings that lead to
 * the former folder, and a new library. FormerContent describes the former rows, and its changes
 * are SQL statements with which a test bends them. After start, the tests look at the rows, at the
 * setting that says the migration is done and at the former file, which gets the ending .bak once
 * it has been taken over. Calling start again plays the next start of the program.
 */
#include "persistence/formergeneration/FormerDatabaseMigration.h"

#include "foundation/Configuration.h"
#include "foundation/FileHelper.h"
#include "support/FormerDatabase.h"

#include <QSqlDatabase>
#include <QSqlError>
#include <QtTest>

namespace {

// Both are in milliseconds, as are the dates in the former and in the new tables.
constexpr qint64 MORNING = 1400000000000;
constexpr qint64 HOUR = 3600000;

// Recordings 1 and 5 are whole; recording 2 also has a trimmed range and a comment. The ids have
// gaps, so a row that kept its former id or was counted through would be noticed. An event holds
// its recording, three numbers that the migration turns into words, and its time.
FormerContent twoPatients()
{
    return {.patients = {{4, QStringLiteral("Ada Lovelace"), MORNING, QStringLiteral("00017")},
                         {9, QStringLiteral("Alan Turing")}},
            .recordings = {{1, 4, QStringLiteral("first"), MORNING, MORNING + HOUR},
                           {2, 9, QStringLiteral("second"), MORNING, MORNING + 2 * HOUR, MORNING + HOUR,
                            MORNING + 2 * HOUR, QStringLiteral("Turing slept")},
                           {5, 9, QStringLiteral("third"), MORNING + HOUR, MORNING + 3 * HOUR}},
            .events = {{2, 100, 200, 300, MORNING + 60000}, {5, 103, 999, 417, MORNING + HOUR}}};
}

// A computer with the former generation's data on it, and this program's library.
struct Computer {
    Computer()
    {
        // The former settings and the default place of the data are looked for below this folder,
        // so it is set before formerAppDataDir is called. The variable belongs to the whole
        // process, and each Computer points it to its own home.
        qputenv("APPDATA", home.path().toUtf8());
        QDir().mkpath(formerFolder);
        // The settings name a folder other than the default place, so the data are found only by
        // reading them.
        writeFormerSettings(formerAppDataDir() +
                                QStringLiteral("/#SharedObjects/PellumDesktop.swf/app_settings.sol"),
                            formerFolder);
        database.openOrCreate();
    }

    // Gives the former folder when its data could not be taken over, and an empty string when
    // there is nothing to tell.
    QString start() { return runDataMigration(settings, database); } // what the user is told
    // A setting that was not written yet counts as not done.
    bool isMigrationDone() const { return settings.getSetting(Settings::DATA_MIGRATION_RAN).value_or(false); }
    template <class Row> int count()
    {
        return static_cast<int>(database.countItems<Row>(QStringLiteral("1")));
    }

    // Comes first because the members below take their paths from it. It is also destroyed last,
    // so the database is closed before the folder is deleted.
    QTemporaryDir home;
    QString formerFolder = home.filePath(QStringLiteral("Former data"));
    QString formerDatabase = formerFolder + QStringLiteral("/ostrana_pellum_v5.db");
    SettingsStore settings{home.filePath(QStringLiteral("config.cfg"))};
    Database database{home.filePath(QStringLiteral("ostrana_pellum.db"))};
};

// Global because Qt takes a plain function as message handler, which cannot carry any state of its
// own.
QString messages;
void keepMessage(QtMsgType, const QMessageLogContext &, const QString &text)
{
    messages += text + QLatin1Char('\n');
}

} // namespace

class FormerDatabaseMigrationTest : public QObject {
    Q_OBJECT

private slots:
    void everythingArrives()
    {
        Computer computer;
        PatientRow present;
        // Takes an id before the migration, so that former and new ids cannot agree by chance. It
        // has no label, and the query for patients below leaves it out for that reason.
        computer.database.createNewItem(present);
        writeFormerDatabase(computer.formerDatabase, twoPatients());

        messages.clear();
        // Switches on the info messages of every category, so that those are searched for names as
        // well.
        QLoggingCategory::installFilter(
            [](QLoggingCategory *category) { category->setEnabled(QtInfoMsg, true); });
        const QtMessageHandler handler = qInstallMessageHandler(keepMessage);
        computer.start();
        // Put back before the first check, since a failing check returns and would leave
        // keepMessage in place for the tests that follow.
        qInstallMessageHandler(handler);
        // With no messages at all, the search for names would prove nothing.
        QVERIFY(!messages.isEmpty());
        QVERIFY2(!messages.contains(QStringLiteral("Lovelace")) &&
                     !messages.contains(QStringLiteral("Turing")),
                 qPrintable(messages));

        QVERIFY(computer.isMigrationDone());
        QVERIFY(!QFile::exists(computer.formerDatabase));
        QVERIFY(QFile::exists(computer.formerDatabase + QStringLiteral(".bak")));

        const auto patients = computer.database.getItems<PatientRow>(QStringLiteral("label IS NOT NULL"));
        QCOMPARE(patients.size(), 2U);
        QCOMPARE(patients[0].label, QStringLiteral("Ada Lovelace"));
        // The former full name becomes the label, and the new full name stays empty.
        QCOMPARE(patients[0].full_name, QString());
        // Kept as text; a number would lose the leading zeros.
        QCOMPARE(patients[0].identification_number, QStringLiteral("00017"));
        QCOMPARE(patients[0].created_date_milliseconds, MORNING);
        QCOMPARE(patients[0].count_continuous_sessions, 1);
        QCOMPARE(patients[1].count_continuous_sessions, 2);
        // The last recording of this patient ends at MORNING + 3 * HOUR, and its import is dated
        // one minute, 60000 ms, after that end.
        QCOMPARE(patients[1].most_recent_import_milliseconds, MORNING + 3 * HOUR + 60000);

        const auto imports = computer.database.getAllItems<ImportRow>();
        // Each recording becomes an import of its own, in the order of the former ids, so index 1
        // is recording 2.
        QCOMPARE(imports.size(), 3U);
        QCOMPARE(imports[1].download_directory,
                 computer.formerFolder + QStringLiteral("/data_transfers_v5/second"));
        QVERIFY(imports[1].isFromMigration && !imports[1].isReParsed);
        // The whole recording in seconds: 2 * 3600. The trimmed part would give 3600.
        QCOMPARE(imports[1].duration_sec, 7200);

        const auto sessions = computer.database.getAllItems<ContinuousSessionRow>();
        QCOMPARE(sessions.size(), 3U);
        // Recording 2 belonged to patient 9, so it has to follow that patient to the new id.
        QCOMPARE(*sessions[1].patient_id, patients[1].patient_id);
        QCOMPARE(sessions[1].import_id, imports[1].import_id);
        QCOMPARE(sessions[1].comment, QStringLiteral("Turing slept"));

        const auto crops = computer.database.getAllItems<ModificationRow>();
        // Only recording 2 had a trimmed range. It becomes a crop of the session, which itself
        // keeps its full length.
        QCOMPARE(crops.size(), 1U);
        QCOMPARE(crops[0].continuous_session_id, sessions[1].continuous_session_id);
        QCOMPARE(crops[0].start_date_milliseconds, MORNING + HOUR);
        QCOMPARE(crops[0].end_date_milliseconds, MORNING + 2 * HOUR);

        const auto events = computer.database.getAllItems<ManualEventRow>();
        QCOMPARE(events.size(), 2U);
        QCOMPARE(events[0].continuous_session_id, sessions[1].continuous_session_id);
        QCOMPARE(events[0].event_date_milliseconds, MORNING + 60000);
        // Each number gives its own words: 100 OR, 200 Routine, 300 Miscellaneous. In the second
        // event 103 gives NICU and 417 Decrease FiO2, while 999 is not known and becomes Unknown
        // instead of stopping the migration.
        QCOMPARE(events[0].event_data, QStringLiteral("OR Routine Miscellaneous"));
        QCOMPARE(events[1].event_data, QStringLiteral("NICU Unknown Decrease FiO2"));
        QVERIFY(events[0].is_user_added && !events[0].is_custom);
    }

    void foldersOfRecordings_data()
    {
        QTest::addColumn<int>("schemaVersion");
        QTest::addColumn<QString>("stored");
        QTest::addColumn<QString>("expected"); // below the former folder unless absolute

        // Schemas 0 and 5 stored the whole path. It is taken over as it stands, even with ".." in
        // it.
        QTest::newRow("schema 0") << 0 << "/data/1"
                                  << "/data/1";
        QTest::newRow("schema 5") << 5 << "/data/../1"
                                  << "/data/../1";
        // In schema 6 a path that is not absolute starts at data_transfers_v5 in the former
        // folder. A leading ".." leads out of that again: data_transfers_v5/../data_transfers/1
        // becomes data_transfers/1.
        QTest::newRow("relative") << 6 << "2014/1"
                                  << "data_transfers_v5/2014/1";
        QTest::newRow("beside the downloads") << 6 << "../data_transfers/1"
                                              << "data_transfers/1";
        QTest::newRow("absolute") << 6 << "/data/1"
                                  << "/data/1";
        // A recording without a folder must not end up with data_transfers_v5 itself, which would
        // hold the files of all others.
        QTest::newRow("none") << 6 << ""
                              << "";
    }

    void foldersOfRecordings()
    {
        QFETCH(int, schemaVersion);
        QFETCH(QString, stored);
        QFETCH(QString, expected);
        Computer computer;
        writeFormerDatabase(computer.formerDatabase, {.schema_version = schemaVersion,
                                                      .patients = {{1, {}}},
                                                      .recordings = {{1, 1, stored, 0, 1000}}});
        computer.start();
        const auto session = computer.database.getFirstItem<ContinuousSessionRow>(QStringLiteral("1"));
        QVERIFY(session);
        // filePath leaves an absolute path as it is, so this serves both kinds of rows. An empty
        // one is left out, because it would turn into the path of the former folder.
        if (!expected.isEmpty())
            expected = QDir(computer.formerFolder).filePath(expected);
        QCOMPARE(session->download_directory, expected);
    }

    void valuesOfOtherTypes()
    {
        Computer computer;
        FormerContent content = twoPatients();
        // SQLite accepts values of other types than a column declares, so the former file can hold
        // text or nothing where a number is expected.
        content.changes
            << QStringLiteral("UPDATE patient SET full_name = NULL, last_viewed_date_milliseconds = NULL")
            << QStringLiteral("UPDATE oximetry_data SET comment = NULL, "
                              "full_start_date_milliseconds = '1400000000000', "
                              "trimmed_start_date_milliseconds = 1400000000000, "
                              "trimmed_end_date_milliseconds = NULL")
            << QStringLiteral("UPDATE manual_event_data_point SET event_id = NULL, is_user_added = 'false'");
        writeFormerDatabase(computer.formerDatabase, content);
        computer.start();
        QVERIFY(computer.isMigrationDone());
        // The start was stored as text and has to arrive as the number, in all three imports.
        QCOMPARE(computer.database.countItems<ImportRow>(
                     QStringLiteral("start_date_milliseconds = 1400000000000")),
                 3);
        // Every recording now has a trimmed start but no trimmed end, and half a range makes no
        // crop.
        QCOMPARE(computer.count<ModificationRow>(), 0);
        const auto event = computer.database.getFirstItem<ManualEventRow>(QStringLiteral("1"));
        // A missing number is named like an unknown one, but event_id itself stays empty and does
        // not become 0.
        QCOMPARE(event->event_data, QStringLiteral("OR Routine Unknown"));
        QVERIFY(!event->event_id && !event->is_user_added);
    }

    void oneFaultStopsEverything_data()
    {
        QTest::addColumn<QString>("fault");
        QTest::addColumn<QString>("reason");

        QTest::newRow("unknown schema") << "UPDATE db_info SET schema_version = 7"
                                        << "Expected: 0, 5, 6, Actual: 7";
        // Event 417 belonged to recording 5. The recordings are 1, 2 and 5, so 3 leads nowhere.
        QTest::newRow("event without recording")
            << "UPDATE manual_event_data_point SET oximetry_data_id = 3 WHERE event_id = 417"
            << "ManualEvent has unknown oximetry_data_id: 3";
        // Leaves recordings 2 and 5 without their patient.
        QTest::newRow("recording without patient") << "DELETE FROM patient WHERE patient_id = 9"
                                                   << "Old Patient ID: 9 was not";
        // Text that is no number, unlike the digits in valuesOfOtherTypes, which can be converted.
        QTest::newRow("no date") << "UPDATE oximetry_data SET full_end_date_milliseconds = 'Turing'"
                                 << "No number in column full_end_date_milliseconds";
        QTest::newRow("no column") << "ALTER TABLE patient RENAME COLUMN full_name TO name"
                                   << "No column full_name";
    }

    void oneFaultStopsEverything()
    {
        QFETCH(QString, fault);
        QFETCH(QString, reason);
        Computer computer;
        FormerContent content = twoPatients();
        content.changes << fault;
        writeFormerDatabase(computer.formerDatabase, content);
        const QByteArray before = readBytesFromFile(computer.formerDatabase);

        // Twice, because a start that failed must leave everything so that the next one tries
        // again and meets the same fault.
        for (int i = 0; i < 2; ++i) {
            // Also a check: Qt Test fails the test if the message does not come. The pattern is
            // found anywhere in the message, and escape keeps the reason from being read as an
            // expression.
            QTest::ignoreMessage(QtCriticalMsg, QRegularExpression(QRegularExpression::escape(reason)));
            QCOMPARE(computer.start(), computer.formerFolder);
        }
        QVERIFY(!computer.isMigrationDone());
        // The sound rows must not arrive either, or the start after the repair would bring them a
        // second time.
        QCOMPARE(computer.count<PatientRow>() + computer.count<ImportRow>(), 0);
        // The former file is still the user's only complete copy, so a failure must not change a
        // byte of it.
        QCOMPARE(readBytesFromFile(computer.formerDatabase), before);

        // The next start finds it mended.
        QFile::remove(computer.formerDatabase);
        writeFormerDatabase(computer.formerDatabase, twoPatients());
        computer.start();
        QVERIFY(computer.isMigrationDone());
        QCOMPARE(computer.count<ImportRow>(), 3);
    }

    void aDamagedPageHidesNoRows()
    {
        Computer computer;
        FormerContent content;
        // Enough rows to fill several pages, so that the damage also strikes pages in the middle
        // of a table.
        for (int i = 1; i <= 200; ++i) {
            content.patients.push_back({i, QStringLiteral("Ada")});
            content.recordings.push_back({i, i, QStringLiteral("folder"), MORNING, MORNING + HOUR});
        }
        writeFormerDatabase(computer.formerDatabase, content);
        const QByteArray whole = readBytesFromFile(computer.formerDatabase);
        constexpr int PAGE = 4096;
        // Overwrites one page at a time, each round starting from the whole file. Wherever the
        // damage lies, the migration must not pass off the rows that can still be read as
        // everything there was.
        for (int place = 0; place < whole.size(); place += PAGE) {
            QByteArray damaged = whole;
            writeBytesToFile(computer.formerDatabase, damaged.replace(place, PAGE, QByteArray(PAGE, '\xFF')));
            computer.start();
            QVERIFY(!computer.isMigrationDone());
            // Counted in each round, since the library is the same throughout and rows left by one
            // round would show in the next.
            QCOMPARE(computer.count<PatientRow>(), 0);
        }
    }

    void nothingArrivesTwice_data()
    {
        QTest::addColumn<bool>("isRenamed");

        // The two rows are the two moments at which a program can end after the rows are stored:
        // before the former file is renamed, and between that and the setting.
        QTest::newRow("ended before the file was renamed") << false;
        QTest::newRow("ended before the settings knew") << true;
    }

    void nothingArrivesTwice()
    {
        QFETCH(bool, isRenamed);
        Computer computer;
        writeFormerDatabase(computer.formerDatabase, twoPatients());
        // An older generation's, whose data the newer one has as well.
        writeFormerDatabase(computer.formerFolder + QStringLiteral("/ostrana_pellum.db"),
                            {.schema_version = 0, .patients = {{1, QStringLiteral("Ada")}}});
        computer.start();
        // Undoes the last step of the finished migration. Giving the file its former name back
        // undoes the step before it as well.
        computer.settings.removeSetting(Settings::DATA_MIGRATION_RAN);
        if (!isRenamed)
            QVERIFY(QFile::rename(computer.formerDatabase + QStringLiteral(".bak"), computer.formerDatabase));

        // Has to recognise that the rows are here already and make up only for the steps that are
        // missing.
        computer.start();
        QVERIFY(computer.isMigrationDone());
        QVERIFY(!QFile::exists(computer.formerDatabase));
        // Two patients: a second run would give four, and the older generation's file one more.
        QCOMPARE(computer.count<PatientRow>(), 2);
        QCOMPARE(computer.count<ManualEventRow>(), 2);
    }

    // The former program ended in the middle of a change.
    void aJournalIsRolledBackInACopy()
    {
        Computer computer;
        writeFormerDatabase(computer.formerDatabase, twoPatients());
        const QString working = computer.home.filePath(QStringLiteral("working.db"));
        QVERIFY(QFile::rename(computer.formerDatabase, working));
        {
            QSqlDatabase file =
                QSqlDatabase::addDatabase(QStringLiteral("QSQLITE"), QStringLiteral("working"));
            file.setDatabaseName(working);
            QVERIFY(file.open());
            // The tiny cache forces changed pages out to the file before any commit, while the
            // journal keeps what they held before. BEGIN has no COMMIT, so the 5000 rows stay
            // unfinished.
            for (const char *sql :
                 {"PRAGMA cache_size = 1", "BEGIN",
                  "INSERT INTO patient (full_name) WITH RECURSIVE n (i) AS (SELECT 1 UNION ALL "
                  "SELECT i + 1 FROM n WHERE i < 5000) SELECT 'half stored' FROM n"})
                QVERIFY(!file.exec(QLatin1String(sql)).lastError().isValid());
            // Copied while the transaction is open, because closing the connection rolls it back
            // and removes the journal. The copies are what a program leaves behind when it breaks
            // off.
            for (const char *ending : {"", "-journal"})
                QVERIFY(QFile::copy(working + QLatin1String(ending),
                                    computer.formerDatabase + QLatin1String(ending)));
        }
        // Stands after the block, since Qt wants every QSqlDatabase and query of a connection gone
        // before it is removed.
        QSqlDatabase::removeDatabase(QStringLiteral("working"));
        const QByteArray before = readBytesFromFile(computer.formerDatabase);

        computer.start();
        // The half stored patients must not arrive, which takes the journal to find out.
        QCOMPARE(computer.count<PatientRow>(), 2);
        const QString backup = computer.formerDatabase + QStringLiteral(".bak");
        // The former file still holds its unfinished pages, so the rollback did not touch it.
        QCOMPARE(readBytesFromFile(backup), before);
        // SQLite finds a journal by the name of its database, so both have to be renamed together
        // or the backup could no longer be repaired.
        QVERIFY(QFile::exists(backup + QStringLiteral("-journal")));
    }

    void aLibraryOfThisProgramIsNoFormerOne()
    {
        Computer computer;
        // Has the name of an older generation's file and lies in the former folder, but its
        // content is this program's own. It must be neither imported nor renamed.
        Database other(computer.formerFolder + QStringLiteral("/ostrana_pellum.db"));
        other.openOrCreate();
        other.closeConnection();
        computer.start();
        QVERIFY(computer.isMigrationDone());
        QVERIFY(QFile::exists(other.path()));
    }

    void dataAtTheDefaultPlace()
    {
        Computer computer;
        const QString place = formerAppDataDir();
        // Removes the settings that the constructor wrote, so the data have to be found in the
        // default place.
        QVERIFY(QDir(place + QStringLiteral("/#SharedObjects")).removeRecursively());
        writeFormerDatabase(place + QStringLiteral("/ostrana_pellum_v5.db"), twoPatients());
        computer.start();
        const auto import = computer.database.getFirstItem<ImportRow>(QStringLiteral("1"));
        QVERIFY(import);
        QCOMPARE(import->download_directory, place + QStringLiteral("/data_transfers_v5/first"));
    }

    void settingsThatCannotBeReadHideNothing()
    {
        Computer computer;
        // Replaces the settings that the constructor wrote with something that cannot be read.
        writeBytesToFile(formerAppDataDir() +
                             QStringLiteral("/#SharedObjects/PellumDesktop.swf/app_settings.sol"),
                         "damaged");
        computer.start();
        // The unreadable settings may name a folder elsewhere, so finding nothing at the default
        // place does not prove that there is nothing.
        QVERIFY(!computer.isMigrationDone());

        // The next start ends before the settings know that it has found a database all the same.
        writeFormerDatabase(formerAppDataDir() + QStringLiteral("/ostrana_pellum_v5.db"), twoPatients());
        computer.start();
        computer.settings.removeSetting(Settings::DATA_MIGRATION_RAN);
        // The settings are as unreadable as at the first start and the file has been renamed, but
        // its data have been taken over by now. So this start counts as done and brings nothing
        // twice.
        QCOMPARE(computer.start(), QString());
        QVERIFY(computer.isMigrationDone());
        QCOMPARE(computer.count<PatientRow>(), 2);
    }

    void aMissingPlaceIsNoEmptyOne()
    {
        Computer computer;
        QVERIFY(QDir().rmdir(computer.formerFolder)); // a drive that is not there today, or for good
        // The user is told once. The next start keeps quiet, but the migration stays open in case
        // the folder comes back.
        QCOMPARE(computer.start(), computer.formerFolder);
        QCOMPARE(computer.start(), QString());
        QVERIFY(!computer.isMigrationDone());
        QVERIFY(QDir().mkdir(computer.formerFolder));
        // The folder is there again and empty, so now it is certain that there is nothing to take
        // over, and the migration is done.
        QCOMPARE(computer.start(), QString());
        QVERIFY(computer.isMigrationDone());
    }
};

QTEST_GUILESS_MAIN(FormerDatabaseMigrationTest)
#include "FormerDatabaseMigrationTest.moc"
