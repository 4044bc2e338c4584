/*
 * Runs a library on a simulated drive that fails on request, and checks that errors are reported
 * and that no half change survives. The state of the drive is switched by writing a word into a
 * file, while single failing operations are set directly. One test takes the drive away during a
 * transaction and goes on with the same library object once it is back. The other puts a half
 * written database and its journal in place and lets one operation after another fail during the
 * recovery. Both have to bring the drive back before they look at the result.
 */
#include "model/ImportDeletion.h"
#include "model/ImportStore.h"
#include "model/TrendLoader.h"
#include "support/Night.h"
#include "support/TestModel.h"
#include "support/slowdrive/SlowDrive.h"

#include <QtTest>
#include <cerrno>

// A library on a drive that is gone for a while.
class NetworkDriveTest : public QObject {
    Q_OBJECT

private slots:
    void initTestCase()
    {
        if (!SlowDrive::isThere())
            QSKIP("Not on this system");
    }

    // The row's name is also the name of the library's folder on the drive, so the two rows do not
    // share a library.
    void everythingWorksAfterAnOutage_data()
    {
        QTest::addColumn<QByteArray>("afterwards");
        QTest::newRow("open files answer again") << QByteArray("back");
        QTest::newRow("open files never answer again") << QByteArray("stale");
    }
    void everythingWorksAfterAnOutage()
    {
        QFETCH(const QByteArray, afterwards);
        become("back");
        const QString drive = qEnvironmentVariable("SLOW_DRIVE") + QLatin1Char('/') + QTest::currentDataTag();
        QVERIFY(QDir().mkpath(drive));
        TestModel model;
        DataLibrary &library = model.library;
        library.changeLibraryTo(drive);
        // The number is part of the folder and of the download time, so the two downloads differ
        // in both.
        const auto download = [&library](int number) {
            const QString folder = QStringLiteral("%1/%2").arg(library.dataTransfers()).arg(number);
            DownloadInfo info;
            info.downloadTimeMs = 1'600'000'000'000 + number;
            writeTavrekDownload(folder, nightOnMonitor({}), info);
            return folder;
        };
        const QString first = download(1);
        const QString second = download(2);
        saveImport(library, *loadTrend(first).trend);
        // This trend is loaded while the drive still answers. Storing it later therefore tests the
        // database alone and not the reading of the files.
        const std::shared_ptr<const LoadedTrend> loaded = loadTrend(second).trend; // of a download that runs
        const auto list = [&] { return library.importRepo.list(Qt::DescendingOrder, {0, 50}).total; };
        const auto comment = [&](const QString &text) {
            library.continuousRepo.updateContinuousSession(
                1, [&](ContinuousSessionRow &session) { session.comment = text; });
        };
        QCOMPARE(list(), 1);

        // In the midst of a change.
        QVERIFY_EXCEPTION_THROWN(library.database.transaction([&] {
            comment(QStringLiteral("half"));
            become("gone");
        }),
                                 DatabaseError);
        QVERIFY_EXCEPTION_THROWN(list(), DatabaseError);
        QVERIFY_EXCEPTION_THROWN(comment(QStringLiteral("never")), DatabaseError);
        QVERIFY_EXCEPTION_THROWN(saveImport(library, *loaded), DatabaseError);
        // A deletion deals with files as well as rows, so the test accepts a wider type of
        // exception here.
        QVERIFY_EXCEPTION_THROWN(static_cast<void>(deleteImports(library, {1})), std::exception);
        QCOMPARE(userText(loadTrend(first).status),
                 QStringLiteral("The data library cannot be reached (219)"));

        // The same library object goes on without being told to reopen. In the "stale" row its old
        // file handles stay dead, so it has to open the database anew by itself.
        become(afterwards);
        QCOMPARE(list(), 1);
        // The empty comment shows that "half" was taken back and that "never" did not arrive late.
        QCOMPARE(library.continuousRepo.getContinuousSession(1)->comment, QString());
        comment(QStringLiteral("whole"));
        saveImport(library, *loaded);
        QVERIFY(loadTrend(first).trend);
        // The second import has the id 2, so the refused attempt during the outage has left no row
        // behind.
        QCOMPARE(deleteImports(library, {2}), QStringList());
        library.closeDatabase();
        // A second library reads from the drive what the first one stored, which rules out a value
        // that was right only in the first one's memory.
        DataLibrary next;
        next.openSettings();
        next.openDatabase();
        QCOMPARE(next.continuousRepo.getContinuousSession(1)->comment, QStringLiteral("whole"));
        QCOMPARE(next.importRepo.getNumberOfImports(), 1);
    }

    // Another program has ended in the midst of a change, and the drive fails for a moment while the next one
    // is made. SQLite by itself takes the journal for missing then, and keeps the half change for good.
    void aHalfDoneChangeIsTakenBack()
    {
        become("back");
        const QString drive = qEnvironmentVariable("SLOW_DRIVE") + QStringLiteral("/half");
        QVERIFY(QDir().mkpath(drive));
        TestModel model;
        DataLibrary &library = model.library;
        library.changeLibraryTo(drive);
        library.database.transaction([&] {
            // 3000 labels of 200 characters are about 600 kB, far more than the cache set below
            // can hold.
            for (int i = 0; i < 3000; ++i)
                library.patientRepo.createPatient({.label = QString(200, 'x')});
        });
        const QString path = library.database.path();
        const QString journalPath = path + QStringLiteral("-journal");
        QByteArray database;
        QByteArray journal;
        QVERIFY_EXCEPTION_THROWN(library.database.transaction([&] {
            // With a cache of one page SQLite has to write changed pages into the database file
            // before the commit. The file then holds the half change, and the journal holds the
            // old pages.
            library.database.execute(QStringLiteral("PRAGMA cache_size = 1"));
            // Four characters replace four, 4 + 196 = 200, so each label keeps its length and
            // "half" marks the rows that were changed.
            library.database.execute(QStringLiteral("UPDATE patient SET label = 'half' || substr(label, 5)"));
            database = readBytesFromFile(path);
            journal = readBytesFromFile(journalPath);
            // The exception rolls back the library's own change. The two byte arrays keep the
            // moment before that, as a program that was cut off would leave it.
            throw std::runtime_error("broken off");
        }),
                                 std::runtime_error);
        // Without this text in the file, the rounds below would have nothing to take back.
        QVERIFY(database.contains("half"));

        constexpr int OPERATIONS = 50;
        for (int operation = 0; operation < OPERATIONS; ++operation) {
            // The library has to let go of the file before its bytes are replaced, so that the
            // next access opens it anew and meets the journal.
            library.database.releaseFile();
            writeBytesToFile(path, database);
            writeBytesToFile(journalPath, journal);
            SlowDrive::fail(operation, 1, EIO);
            try {
                // This is the first access after the files were replaced, so the recovery happens
                // within it. It may succeed or throw, and both are accepted.
                library.patientRepo.updatePatient(1, [](PatientRow &ada) { ada.full_name = "Ada"; });
            } catch (const DatabaseError &) { // told to the user
            }
            SlowDrive::failNoMore();
            // Counted with the drive working again. Even after an error the journal must still
            // have been there to undo the change.
            QCOMPARE(library.database.countItems<PatientRow>(QStringLiteral("label LIKE 'half%'")), 0);
        }
    }

private:
    static void become(const QByteArray &state)
    {
        constexpr int FILE_TIMES_DIFFER_MS = 20;
        // The waits before and after the write set its file time apart from that of a state
        // written just before and from what follows.
        QTest::qSleep(FILE_TIMES_DIFFER_MS);
        QFile file(qEnvironmentVariable("SLOW_DRIVE_STATE"));
        QVERIFY(file.open(QIODevice::WriteOnly) && file.write(state) == state.size());
        file.close();
        QTest::qSleep(FILE_TIMES_DIFFER_MS);
    }
};

// The test is started through SlowDrive::runTest and not by a QTest macro. SLOW_DRIVE and
// SLOW_DRIVE_STATE have to be set by the time the test functions read them.
int main(int argc, char *argv[])
{
    return SlowDrive::runTest<NetworkDriveTest>(NELVAR_SLOW_DRIVE, argc, argv);
}
#include "NetworkDriveTest.moc"
