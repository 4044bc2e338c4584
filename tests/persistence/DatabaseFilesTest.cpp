/*
 * Tests the way this program reads and writes database files against SQLite's own. One test lets
 * both change the same file in turn and compares each result with a map kept in memory; the other
 * lets a transaction run out of room and looks at what is left. Both go through TestDatabase,
 * whose execute() and transaction() report failures as DatabaseError.
 */
#include "support/DisturbedProcess.h"
#include "support/TestDatabase.h"

#include <QRandomGenerator>
#include <QSqlDatabase>
#include <QSqlError>
#include <QUrl>
#include <QtTest>

#ifdef Q_OS_LINUX
#include <csignal>
#include <sys/resource.h>
#endif

class DatabaseFilesTest : public QObject {
    Q_OBJECT

private slots:
    void initTestCase() { keepFoldersInMemory(); }

    // One reads and writes as this program does, the other as SQLite does by itself. Neither can keep the
    // table in memory, so that much of it is read again and a change reaches the file before it is stored.
    void twoProgramsChangeOneFileInTurn()
    {
        TestDatabase ours;
        QSqlDatabase file = QSqlDatabase::addDatabase(QStringLiteral("QSQLITE"), QStringLiteral("plain"));
        // Without this option the vfs parameter would be taken as part of the file name. It has to
        // be set before the file is opened.
        file.setConnectOptions(QStringLiteral("QSQLITE_OPEN_URI"));
        file.setDatabaseName(QUrl::fromLocalFile(ours.path()).toString() + QLatin1String("?vfs=") +
                             QLatin1String(SYSTEM_FILES));
        QVERIFY2(file.open(), qPrintable(file.lastError().text()));
        const auto asOurs = [&](const QString &sql) { return ours.execute(sql); };
        // Turns a failed statement into an exception, so that a failure of either program ends the
        // test.
        const auto asPlain = [&](const QString &sql) {
            QSqlQuery query(file);
            if (!query.exec(sql))
                throw DatabaseError(query.lastError().text());
            return query;
        };
        const std::function<QSqlQuery(const QString &)> programs[] = {asOurs, asPlain};
        // The setting belongs to a connection, not to the file, so both programs need it. Ten
        // pages are far fewer than the table fills.
        for (const auto &run : programs)
            run(QStringLiteral("PRAGMA cache_size = 10"));
        asOurs(QStringLiteral("CREATE TABLE notes (id INTEGER PRIMARY KEY, version INTEGER, text BLOB)"));

        std::map<int, int> stored;
        // The fixed seed gives the same changes in each run, so a failure can be repeated.
        QRandomGenerator random(7);
        for (int version = 1; version <= 300; ++version) {
            const auto &run = programs[random.bounded(2)];
            // Takes the map by value and returns the changed copy, so the caller decides whether
            // the changes count. Up to 39 steps touch ids from 0 to 399, about a quarter of them
            // deletions, with texts of up to 5999 bytes.
            const auto changeSome = [&](std::map<int, int> notes) {
                for (int left = random.bounded(40); left > 0; --left) {
                    const int id = random.bounded(400);
                    if (random.bounded(4) == 0) {
                        run(QStringLiteral("DELETE FROM notes WHERE id = %1").arg(id));
                        notes.erase(id);
                    } else {
                        run(QStringLiteral("INSERT OR REPLACE INTO notes VALUES (%1, %2, randomblob(%3))")
                                .arg(id)
                                .arg(version)
                                .arg(random.bounded(6000)));
                        notes[id] = version;
                    }
                }
                return notes;
            };
            // Takes the lock for writing at once and not at the first change.
            run(QStringLiteral("BEGIN IMMEDIATE"));
            const std::map<int, int> changed = changeSome(stored);
            run(QStringLiteral("SAVEPOINT inner"));
            // The result is dropped on purpose: these changes are rolled back to the savepoint, so
            // the map before them must still hold.
            changeSome(changed);
            run(QStringLiteral("ROLLBACK TO inner"));
            // About two rounds in three are stored. After the others the file must read as before
            // the round.
            const bool isKept = random.bounded(3) > 0;
            run(isKept ? QStringLiteral("COMMIT") : QStringLiteral("ROLLBACK"));
            if (isKept)
                stored = changed;
            // The program that did not write must notice that the pages it remembers are out of
            // date.
            for (const auto &read : programs)
                QCOMPARE(readNotes(read(QStringLiteral("SELECT id, version FROM notes"))), stored);
        }
        for (const auto &run : programs) {
            QSqlQuery check = run(QStringLiteral("PRAGMA integrity_check"));
            QVERIFY(check.next());
            QCOMPARE(check.value(0).toString(), QStringLiteral("ok"));
        }
    }

#ifdef Q_OS_LINUX
    void whatFindsNoRoomIsTakenBackAtOnce()
    {
        // By default this signal ends the process when a file grows past its limit. Ignored, it
        // lets the write fail with an error.
        signal(SIGXFSZ, SIG_IGN);
        TestDatabase database;
        database.execute(QStringLiteral("CREATE TABLE notes (id INTEGER PRIMARY KEY, text BLOB)"));
        database.transaction([&] {
            for (int id = 0; id < 1000; ++id)
                database.execute(QStringLiteral("INSERT INTO notes VALUES (%1, zeroblob(1000))").arg(id));
        });
        const auto sum = [&] {
            QSqlQuery query = database.execute(QStringLiteral("SELECT sum(length(text)) FROM notes"));
            query.next();
            return query.value(0).toInt();
        };

        rlimit before{};
        getrlimit(RLIMIT_FSIZE, &before);
        rlimit full = before;
        // The soft limit alone is lowered, so it may be raised again without special rights. It
        // holds for each file the process writes.
        full.rlim_cur = 300'000; // for the journal of a million bytes
        setrlimit(RLIMIT_FSIZE, &full);
        // Restores the limit even when a check below leaves the test early.
        const auto restore = qScopeGuard([&] { setrlimit(RLIMIT_FSIZE, &before); });
        QVERIFY_EXCEPTION_THROWN(database.transaction([&] {
            database.execute(QStringLiteral("UPDATE notes SET text = 'short'"));
        }),
                                 DatabaseError);
        QVERIFY(!QFileInfo::exists(database.path() + "-journal"));
        // Had the update stayed, the sum would be 1000 times 5, or 5000. This is read while the
        // limit still holds, so the rollback needed no further room.
        QCOMPARE(sum(), 1'000'000);
    }
#endif

private:
#ifdef Q_OS_WIN
    // The names under which SQLite registers its standard file access on each platform.
    static constexpr const char *SYSTEM_FILES = "win32";
#else
    static constexpr const char *SYSTEM_FILES = "unix";
#endif

    static std::map<int, int> readNotes(QSqlQuery query)
    {
        std::map<int, int> notes;
        while (query.next())
            notes[query.value(0).toInt()] = query.value(1).toInt();
        // next() returns false at the end and after an error alike, so the loop alone would take a
        // broken read for a shorter table.
        Sql::requireEnd(query);
        return notes;
    }
};

QTEST_GUILESS_MAIN(DatabaseFilesTest)
#include "DatabaseFilesTest.moc"
