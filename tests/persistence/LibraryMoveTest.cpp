/*
 * Tests how LibraryMove brings a data library to another folder: copy() first, then finish(),
 * which makes the new folder the one in use. Most tests let something happen between or during
 * these two steps, such as a late file, a vanished recording, a second start or a killed process.
 * Afterwards isWhole() tells whether all recordings and report configurations still open, and
 * folderOf() which folder the settings name.
 */
#include "LibraryFixture.h"
#include "persistence/SettingsErrors.h"
#include "support/DisturbedProcess.h"

#include "foundation/BackgroundJob.h"
#include "foundation/FileError.h"

#include <filesystem>

Q_DECLARE_METATYPE(Disturbance)

class LibraryMoveTest : public LibraryTest {
    Q_OBJECT

private slots:
    // Qt Test calls this before each test function and each data row, so a move in one test never
    // affects the next.
    void init() { begin(); }

    void aMoveTakesEverythingAlong()
    {
        DataLibrary library;
        start(library);
        const QString oldFolder = folderOf(library);
        const QString download = oldFolder + QStringLiteral("/data_transfers/Müller 1/trend.prn");
        // A time long past, so a copy stamped with the time of copying would be noticed.
        const QDateTime time(QDate(2020, 2, 29), QTime(12, 0));
        QFile file(download);
        // QFile sets a file time only while the file is open.
        QVERIFY(file.open(QIODevice::ReadWrite) && file.setFileTime(time, QFileDevice::FileModificationTime));
        file.close();
        // Rights for the owner alone differ from the usual defaults, so a move that created the
        // folder and the database anew without copying their rights would fail the comparison
        // below.
        const QString closed = oldFolder + QStringLiteral("/data_transfers");
        QVERIFY(QFile::setPermissions(closed, QFile::ReadOwner | QFile::WriteOwner | QFile::ExeOwner));
        QVERIFY(QFile::setPermissions(library.database.path(), QFile::ReadOwner | QFile::WriteOwner));
        const auto rights = [](const QString &path) { return QFile::permissions(path); };
        const auto before = std::pair(rights(closed), rights(library.database.path()));

        move(library, in("new"));

        QVERIFY(isWhole(library));
        QCOMPARE(folderOf(library), in("new"));
        // This includes the recording from outside. Its folder is also called Müller 1, so two
        // recordings compete for one name in the new folder; isWhole() has checked that each row
        // still opens its own trend.prn.
        for (const ImportRow &import : library.database.getAllItems<ImportRow>())
            QVERIFY(import.download_directory.startsWith(in("new/data_transfers/")));
        QCOMPARE(QFileInfo(in("new/data_transfers/Müller 1/trend.prn")).lastModified(), time);
        QVERIFY(before == std::pair(rights(in("new/data_transfers")), rights(in("new/ostrana_pellum.db"))));
        QVERIFY(QFileInfo::exists(in("outside/Müller 1/trend.prn"))); // it is not the library's to delete
        // The database and the downloads have left the old folder; config is all that may stay.
        QCOMPARE(QDir(oldFolder).entryList(QDir::AllEntries | QDir::NoDotAndDotDot),
                 QStringList(QStringLiteral("config")));

        // A second DataLibrary reads the settings from the disk, which shows that the new folder
        // was stored and not just set in memory.
        DataLibrary next;
        start(next);
        QVERIFY(isWhole(next));
    }

    // Whatever happens to a move at any of its changes to the disk: the library stays whole, in the running
    // program and at the next start, and the move can be tried again.
    void aMoveSurvives_data()
    {
        QTest::addColumn<Disturbance>("disturbance");
        QTest::newRow("being killed") << Disturbance::Kill;
        QTest::newRow("a full disk") << Disturbance::Refuse;
    }
    void aMoveSurvives()
    {
        QFETCH(const Disturbance, disturbance);
        if (!canDisturbProcesses())
            QSKIP("Not on this system");
        // Runs in the disturbed process. Its result becomes the exit code: 0 when the library is
        // whole and the settings agree with the outcome of the move, otherwise 1.
        const auto work = [this] {
            DataLibrary library;
            try {
                start(library);
            } catch (const SettingsError &) {
                // The disturbance can hit the start itself. No move has begun then, so there is
                // nothing to judge.
                return 0;
            }
            bool isMoved = true;
            try {
                move(library, in("new"));
            } catch (const std::exception &) {
                isMoved = false;
            }
            // A move that threw must leave the old folder set, and one that returned must have set
            // the new one; a mix of both gives 1.
            return isWhole(library) && (folderOf(library) == in("new")) == isMoved ? 0 : 1;
        };

        namespace fs = std::filesystem;
        // Keeps the library as begin() made it, because each round damages or moves the one in use
        // and the next round needs the same starting point.
        const QTemporaryDir untouchedFolder(FOLDER_PATTERN);
        const fs::path used = m_folder->path().toStdU16String();
        const fs::path untouched = untouchedFolder.path().toStdU16String();
        fs::copy(used, untouched, fs::copy_options::recursive);
        int change = 0;
        // Each round disturbs the next change to the disk. The loop ends with the first run that
        // finishes undisturbed, since no change is left to disturb by then.
        for (;; ++change) {
            const DisturbedEnd end = runDisturbed(work, change, disturbance);
            if (!end.wasDisturbed)
                break;
            const QByteArray where = "change " + QByteArray::number(change);
            // A killed process leaves no exit code, so only the checks of the disk below apply to
            // it.
            if (end.exitCode)
                QVERIFY2(*end.exitCode == 0, where.constData());

            // Plays the next start after the disturbance, now undisturbed.
            DataLibrary library;
            start(library);
            QVERIFY2(isWhole(library), where.constData());
            // The start has to clear away the half-made copy.
            QVERIFY2(!QFileInfo::exists(in("new/nelvar_unfinished_move")), where.constData());
            // Somebody may go on with an old library that is still there.
            const LibraryPaths old = libraryPaths(appDataDir());
            // The old library must be there completely or not at all: if its database is gone,
            // both folders must be gone too, and if it remains, both must remain.
            for (const QString &folder : {old.dataTransfers, old.reportConfigurations})
                QVERIFY2(QFileInfo::exists(folder) == QFileInfo::exists(old.database), where.constData());
            try {
                // A run disturbed after the switch to the new folder has nothing left to repeat.
                if (folderOf(library) != in("new"))
                    move(library, in("new"));
            } catch (const DataAlreadyExist &) { // the copies have their names already
                move(library, in("other"));
            }
            QVERIFY2(isWhole(library), where.constData());

            // The database must be closed before its files are deleted and replaced, as library
            // lives on until the end of the round.
            library.closeDatabase();
            fs::remove_all(used);
            fs::copy(untouched, used, fs::copy_options::recursive);
        }
        // A count of 0 in the log would mean that no round has tested anything.
        qInfo("%d changes", change);
    }

    void whatCameMeanwhileIsNotLost()
    {
        DataLibrary library;
        start(library);
        const QString files[] = {"data_transfers/late/trend.prn",
                                 "data_transfers/Müller 1/late.prn", // the rest of a download
                                 "config/report_configuration_set/late"};
        for (const QString &file : files) {
            // Each round uses the same target again, so a failed finish() must not leave anything
            // in new that blocks the next copy.
            LibraryMove move(library, in("new"));
            move.copy();
            writeBytesToFile(QDir(folderOf(library)).filePath(file), "late");
            // The late file is missing from the copy. Going on would lose it with the old folder,
            // so finish() has to refuse.
            QVERIFY_EXCEPTION_THROWN(move.finish(), FileError);
            QVERIFY(isWhole(library));
        }
        // With nothing arriving between the two steps the move succeeds and takes all three late
        // files along.
        move(library, in("new"));
        for (const QString &file : files)
            QCOMPARE(readBytesFromFile(in("new/") + file), QByteArray("late"));
    }

    // Another program had them open when their recording was deleted.
    void filesThatAreStillToBeDeletedAreFoundAgain()
    {
        DataLibrary library;
        start(library);
        writeBytesToFile(folderOf(library) + QStringLiteral("/data_transfers/deleted/trend"), "in use");
        // The setting holds a full path in the old folder. Unless the move adapts it, the next
        // start looks in the wrong place and the files stay forever.
        library.settings.saveSetting(Settings::UNFINISHED_DELETION,
                                     {folderOf(library) + QStringLiteral("/data_transfers/deleted")});
        move(library, in("new"));
        // The move itself only carries the files over; the next start deletes them.
        QVERIFY(QFileInfo::exists(in("new/data_transfers/deleted/trend")));
        DataLibrary next;
        start(next);
        QVERIFY(isWhole(next));
        QVERIFY(!QFileInfo::exists(in("new/data_transfers/deleted")));
    }

    void aRecordingElsewhereThatVanishesMeanwhileIsNotForgotten()
    {
        DataLibrary library;
        start(library);
        {
            LibraryMove move(library, in("new"));
            move.copy();
            // Renaming the folder makes the recording unreachable, like a drive that is unplugged
            // after copying.
            QVERIFY(QDir().rename(in("outside"), in("pulled out")));
            QVERIFY_EXCEPTION_THROWN(move.finish(), FileError);
        }
        // The block has ended the life of the LibraryMove, and its copies must be gone with it.
        QVERIFY(isEmptyDir(in("new")));
        QVERIFY(QDir().rename(in("pulled out"), in("outside")));
        QVERIFY(isWhole(library));
    }

    // SQLite would write them into the database that takes this name.
    void journalsInTheNewFolderAreNoHarm()
    {
        DataLibrary library;
        start(library);
        writeBytesToFile(in("new/ostrana_pellum.db-wal"), "left behind");
        writeBytesToFile(in("new/ostrana_pellum.db-journal"), "left behind");
        move(library, in("new"));
        QVERIFY(isWhole(library));
        QCOMPARE(QDir(in("new")).entryList(QDir::Files), {QStringLiteral("ostrana_pellum.db")});
    }

    // Who still has it set would see no patients in an empty one.
    void aLibraryThatSomebodyElseMovedMeanwhileIsNotReplaced()
    {
        DataLibrary library;
        start(library);
        LibraryMove move(library, in("new"));
        move.copy();
        // Same order as in the fixture's finish(): the program lets go of the file before the move
        // is finished.
        library.database.releaseFile();
        QVERIFY(QFile::remove(library.database.path()));
        QVERIFY_EXCEPTION_THROWN(move.finish(), DatabaseUnreachable);
        // SQLite by default creates a missing file on opening, so a careless look at the old
        // database would leave an empty one here.
        QVERIFY(!QFileInfo::exists(library.database.path()));
    }

    void aMoveCanBeCancelled()
    {
        DataLibrary library;
        start(library);
        std::stop_source stop;
        stop.request_stop();
        // The stop is requested beforehand, so copy() must give up by itself. The temporary
        // LibraryMove is gone at the end of this statement, before the folder is checked.
        QVERIFY_EXCEPTION_THROWN(LibraryMove(library, in("new")).copy(stop.get_token()), JobCancelled);
        QVERIFY(isWhole(library));
        QVERIFY(isEmptyDir(in("new")));
    }

    void anotherStartLeavesAMoveAlone()
    {
        DataLibrary library;
        start(library);
        {
            LibraryMove move(library, in("new"));
            move.copy();
            {
                // Stands for the program being started again during the move. This start must not
                // clear away the copy as the remains of a dead move, or finish() below would fail.
                DataLibrary other;
                start(other);
                // The constructor already refuses, before anything is copied.
                QVERIFY_EXCEPTION_THROWN(LibraryMove(other, in("other")), AppDataFileBeingUsed);
            }
            finish(move, library);
        }
        QVERIFY(isWhole(library));
        // Once the first LibraryMove is gone, another move is possible again.
        move(library, in("other"));
        QVERIFY(isWhole(library));
    }

#ifndef Q_OS_WIN // which does not delete what another program has open
    void whatAnotherProgramStoresMeanwhileIsNotLost()
    {
        DataLibrary library;
        start(library);
        std::atomic<int> stored = 0;
        // The thread has a connection of its own and its own copy of the path, since the library's
        // path changes during the move.
        const auto other = std::async(std::launch::async, [&stored, path = library.database.path()] {
            Database database(path);
            database.openOrCreate();
            // stored rises only after an INSERT has returned, so it counts exactly the rows that
            // must not get lost.
            for (constexpr int ENOUGH = 5000; stored < ENOUGH; ++stored) { // ends with an error before
                database.execute(QStringLiteral("INSERT INTO patient DEFAULT VALUES"));
                QThread::msleep(1); // else nobody else has a turn
            }
        });
        // Waits for the first row, so that the move really meets a program that is writing.
        QTRY_VERIFY(stored > 0);
        move(library, in("new"));
        // wait() and not get(), which would rethrow the error that is expected to end the thread.
        other.wait();
        // The library began without patients, so the moved database must hold one for each
        // successful INSERT, including those made while copying.
        QCOMPARE(library.database.countItems<PatientRow>(QStringLiteral("1")), stored.load());
    }
#endif
};

QTEST_GUILESS_MAIN(LibraryMoveTest)
#include "LibraryMoveTest.moc"
