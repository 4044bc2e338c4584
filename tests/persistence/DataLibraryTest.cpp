/*
 * Checks where a data library may be opened or moved to, and that a refusal leaves both the
 * current library and the other folder as they were. Each test begins with a folder of its own, in
 * which in() names paths, and start() opens a library from the stored settings. The settings are
 * shared by all DataLibrary objects of a test, so a second object shows what the next start of the
 * program would find. isWhole() is the common measure of whether a library survived.
 */
#include "LibraryFixture.h"
#include "persistence/SchemaUpgrades.h"
#include "persistence/SettingsErrors.h"
#include "persistence/StoredPaths.h"
#include "support/OldDatabase.h"

#ifdef Q_OS_LINUX
#include <fcntl.h>
#endif

// Needed for these types to be columns of a test table and to be fetched back from it.
Q_DECLARE_METATYPE(ErrorText)
Q_DECLARE_METATYPE(LibraryAction)

class DataLibraryTest : public LibraryTest {
    Q_OBJECT

private slots:
    void init() { begin(); }

    // What the settings screen is told, with nothing changed.
    void unsuitableFoldersAreRefused_data()
    {
        QTest::addColumn<LibraryAction>("action");
        QTest::addColumn<QString>("folder");
        QTest::addColumn<ErrorText>("reason");

        // The folder is given relative to the test's own. The names refer to what the test
        // function sets up before it tries the folder.
        const auto row = [](const char *name, LibraryAction action, const char *folder,
                            const ErrorText &reason) {
            QTest::newRow(name) << action << QString::fromUtf8(folder) << reason;
        };
        using enum LibraryAction;
        using namespace LibraryProblems;
        row("no such folder", Change, "missing", NOT_FOUND);
        row("a file", Change, "file", NOT_FOUND);
        row("no place for its folders", Change, "closed", NO_ACCESS);
        row("a database in use", Change, "used", IN_USE);
        // The way leads through a link into the library's own downloads, so comparing the paths as
        // text would not notice it.
        row("among the downloads", Change, "link/data_transfers/Müller 1", AMONG_ITS_DATA);
#ifdef Q_OS_LINUX
        // An absolute path passes through QDir::filePath() unchanged. /proc offers no space to
        // store anything.
        row("a full volume", Change, "/proc", TOO_SMALL);
#endif
        row("move: no such folder", Move, "missing", NOT_FOUND);
        row("move: no place for its folders", Move, "closed", NO_ACCESS_TO_MOVE);
        row("move: a database", Move, "used", HOLDS_DATA);
        row("move: report configurations", Move, "reports", HOLDS_DATA);
        row("move: the library itself", Move, "link", HOLDS_DATA);
        row("move: among the downloads", Move, "link/data_transfers/Müller 1", AMONG_ITS_DATA);
        row("move: larger than the volume", Move, "new", TOO_SMALL_TO_MOVE);
    }
    void unsuitableFoldersAreRefused()
    {
        QFETCH(const LibraryAction, action);
        QFETCH(const QString, folder);
        QFETCH(const ErrorText, reason);

        DataLibrary library;
        start(library);
        const QString current = folderOf(library);
        writeBytesToFile(in("file"), "x");
        // A file named config takes the place where a folder of that name would have to be made.
        writeBytesToFile(in("closed/config"), "a file of this name");
        QVERIFY(QDir(in("reports/config/report_configuration_set")).mkpath(QStringLiteral(".")));
        QVERIFY(QFile::link(current, in("link")));
        // Present in all cases but empty, except in the one about size.
        QFile huge(current + QStringLiteral("/data_transfers/huge"));
        QVERIFY(huge.open(QIODevice::WriteOnly));
        // With 100 GB available the file claims 60, which counted twice is 120 and more than there
        // is. Dividing before multiplying keeps the number from growing past the available bytes
        // on the way.
        if (folder == QLatin1String("new")) // sizes count twice, and this one takes no room
            QVERIFY(huge.resize(QStorageInfo(in("new")).bytesAvailable() / 10 * 6));
        writeBytesToFile(in("used/ostrana_pellum.db"), "x");
        // Has to stay open to the end of the test, since closing the file would release the lock
        // below.
        QFile user(in("used/ostrana_pellum.db"));
        QVERIFY(user.open(QIODevice::ReadWrite));
#ifdef Q_OS_LINUX
        // The zeros set here make the lock cover the whole file, and this kind of lock requires
        // l_pid to be zero.
        struct flock lock {}; // this kind of lock counts as another process's even within this one
        lock.l_type = F_RDLCK;
        QCOMPARE(fcntl(user.handle(), F_OFD_SETLK, &lock), 0);
#endif

        // A change is judged by the check alone, a move by carrying out its copy. QFAIL is reached
        // when neither throws.
        try {
            const QString path = QDir(m_folder->path()).filePath(folder);
            if (action == LibraryAction::Change)
                library.requireSuitableFolder(path, action);
            else
                LibraryMove(library, path).copy();
            QFAIL("The folder was accepted");
        } catch (const SettingsError &error) {
            QCOMPARE(error.title, QString::fromUtf8(reason.title));
            QCOMPARE(error.message, QString::fromUtf8(reason.message));
        }
        // After each refusal the library is complete, still the current one, and nothing has been
        // left in the folder "new".
        QVERIFY(isWhole(library));
        QCOMPARE(folderOf(library), current);
        QVERIFY(isEmptyDir(in("new")));
    }

    void aChangeOpensWhatLiesThere()
    {
        DataLibrary library;
        start(library);
        const QString first = folderOf(library);
        const size_t charts = library.yAxisConfigRepo.getAllYAxisConfigs().size();
        QVERIFY(charts > 0);

        library.changeLibraryTo(in("new"));
        // The new folder begins with no imports but with the same number of chart axes as the
        // first library had, which shows that the defaults were laid down there.
        QCOMPARE(library.importRepo.list(Qt::AscendingOrder).total, 0);
        QCOMPARE(library.yAxisConfigRepo.getAllYAxisConfigs().size(), charts);
        QCOMPARE(folderOf(library), in("new"));
        // The path of the downloads has to follow the library, or new downloads would land in the
        // old one.
        QCOMPARE(*library.settings.getSetting(Settings::DATA_TRANSFERS_PATH), in("new/data_transfers"));

        // Going back finds everything, as a change leaves the former library where it was.
        library.changeLibraryTo(first);
        QVERIFY(isWhole(library));
    }

    void databasesOfOtherProgramsLockNobodyOut_data()
    {
        QTest::addColumn<int>("version");
        // Positive numbers are written as the schema version, 0 makes a database with a table of
        // the former generation, and -1 writes bytes that are no database.
        QTest::newRow("a newer version") << DATABASE_SCHEMA_VERSION + 1;
        QTest::newRow("the former generation") << 0;
        QTest::newRow("no database") << -1;
    }
    void databasesOfOtherProgramsLockNobodyOut()
    {
        QFETCH(const int, version);
        const QString path = in("new/ostrana_pellum.db");
        if (version > 0)
            writeOldDatabase(path, version);
        else if (version == 0)
            runSql(path, QStringLiteral("CREATE TABLE oximetry_data (oximetry_data_id INTEGER PRIMARY KEY)"));
        else
            writeBytesToFile(path, QByteArray(5000, 'x'));
        // Taken before the attempt, to show that not one byte is changed by it.
        const QByteArray before = readBytesFromFile(path);

        DataLibrary library;
        start(library);
        QVERIFY_EXCEPTION_THROWN(library.changeLibraryTo(in("new")), DatabaseError);
        QVERIFY(isWhole(library));
        // A second library reads the stored settings afresh. Had the refused folder been stored,
        // this start would fail.
        DataLibrary next;
        start(next);
        QVERIFY(isWhole(next));
        QCOMPARE(readBytesFromFile(path), before);
        // Hidden entries are listed too, so neither a journal nor a folder may have been added
        // beside the database.
        QCOMPARE(QDir(in("new")).entryList(QDir::AllEntries | QDir::Hidden | QDir::NoDotAndDotDot),
                 QStringList(QStringLiteral("ostrana_pellum.db")));
    }

    // Of the same user, who has the same settings.
    void eachWindowKeepsToTheLibraryThatItOpened()
    {
        DataLibrary library;
        DataLibrary other;
        start(library);
        start(other);
        // This changes the settings that both share. The first library must go on with its own
        // paths, and moving it must take its own data and not that of the other.
        other.changeLibraryTo(in("other"));
        QVERIFY(QFileInfo::exists(library.dataTransfers() + "/Müller 0"));
        move(library, in("new"));
        QVERIFY(isWhole(library));
        QVERIFY(QFileInfo::exists(other.database.path()));
    }

    // Downloads of the program's former generation stay where they were until the library moves, and longer
    // when its recordings are still to be taken over.
    void downloadsMayLieElsewhere_data()
    {
        QTest::addColumn<bool>("areTakenOver");
        QTest::newRow("taken over") << true;
        QTest::newRow("still to be taken over") << false;
    }
    void downloadsMayLieElsewhere()
    {
        QFETCH(const bool, areTakenOver);
        DataLibrary library;
        start(library);
        const QString downloads = *library.settings.getSetting(Settings::DATA_TRANSFERS_PATH);
        // The folder is renamed first, then the database and the settings are pointed to it, as if
        // the downloads had always been there. The library opened next reads all this from the
        // start.
        QVERIFY(QDir().rename(downloads, in("former")));
        updateDownloadDirectories(library.database, downloads, in("former"));
        library.settings.saveSettings(std::pair(Settings::DATA_TRANSFERS_PATH, in("former")),
                                      std::pair(Settings::DATA_MIGRATION_RAN, areTakenOver));

        DataLibrary next;
        start(next);
        QVERIFY(isWhole(next));
        QCOMPARE(*next.settings.getSetting(Settings::DATA_TRANSFERS_PATH), in("former"));
        move(next, in("new"));
        QVERIFY(isWhole(next));
        // After the move the old folder is gone if its recordings were taken over and still there
        // if not.
        QCOMPARE(QFileInfo::exists(in("former")), !areTakenOver);
    }

    void aLibraryThatIsGoneIsNotReplaced()
    {
        const QString folder = appDataDir();
        SettingsStore settings(userAppSettingsFilePath());
        // The settings name a library in a folder that does not exist, like one on a drive that is
        // not plugged in.
        settings.saveSettings(std::pair(Settings::LIBRARY_FOLDER, in("stick")),
                              std::pair(Settings::LOCAL_DB_PATH, in("stick/ostrana_pellum.db")),
                              std::pair(Settings::DATA_TRANSFERS_PATH, in("stick/data_transfers")));
        QVERIFY_EXCEPTION_THROWN(DataLibrary().openSettings(), AppDataInsufficientDataLibraryLocation);
        // Creating an empty library there would hide the loss of the real one.
        QVERIFY(!QFileInfo::exists(in("stick")));

        // The user looks for it and finds it, under another name.
        QVERIFY(QDir().rename(folder, in("found")));
        // The rename took the whole application folder away, so the one for the configuration is
        // made sure of again before a new library is set up.
        QVERIFY(QDir().mkpath(appConfigDir()));
        DataLibrary library;
        library.changeLibraryTo(in("found"));
        QVERIFY(isWhole(library));
    }

    void startUpSaysWhatItCannotUse()
    {
        writeBytesToFile(in("file"), "x");
        DataLibrary library;
        // A path below a plain file can never be created, whatever the rights of the user.
        library.settings.saveSetting(Settings::DATA_TRANSFERS_PATH, in("file/downloads"));
        library.settings.removeSetting(Settings::DATE_TIME_FORMAT);
        QVERIFY_EXCEPTION_THROWN(library.openSettings(), DataLibraryPermissionsError);
        // The missing format is filled in although openSettings() threw.
        QVERIFY(
            library.settings.getSetting(Settings::DATE_TIME_FORMAT)); // the program goes on with another one
        // The path of the downloads is still unusable, yet now the library folder is what gets
        // reported, so it comes first.
        library.settings.saveSetting(Settings::LIBRARY_FOLDER, in("file/library"));
        QVERIFY_EXCEPTION_THROWN(library.openSettings(), AppDataInsufficientDataLibraryLocation);
        qputenv("APPDATA", QFile::encodeName(in("file")));
        QVERIFY_EXCEPTION_THROWN(DataLibrary().openSettings(), SystemAppDataPermissionsError);
    }

    void damagedSettingsBeginAnew()
    {
        writeBytesToFile(userAppSettingsFilePath(), "no settings");
        DataLibrary library;
        start(library);
        QVERIFY(isWhole(library)); // it lies at the place of a first start
        QCOMPARE(*library.settings.getSetting(Settings::DATA_EXPORT_FORMAT), ExportType::CSV);
        // The unreadable text is kept beside the new settings and not overwritten.
        QCOMPARE(readBytesFromFile(userAppSettingsFilePath() + QStringLiteral(".bad")),
                 QByteArray("no settings"));
    }
};

QTEST_GUILESS_MAIN(DataLibraryTest)
#include "DataLibraryTest.moc"
