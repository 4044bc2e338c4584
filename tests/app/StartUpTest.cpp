/*
 * Starts the program's data side in a temporary folder and checks what each start leaves behind:
 * database, report configuration, settings and messages. A test first lays out the folder as a
 * user's disk might look, then calls run(), then looks at the library and the recorded overlays.
 * Running again with the same folder plays the next start of the program. Messages are answered by
 * calling their accepted function, and the callback given to StartUp records in m_isLocked that
 * the window would be locked.
 */
#include "app/StartUp.h"
#include "app/SettingsScreen.h"
#include "foundation/FileHelper.h"
#include "persistence/SchemaUpgrades.h"
#include "reports/configuration/ReportConfiguration.h"
#include "support/DisturbedProcess.h"
#include "support/FormerDatabase.h"
#include "support/OldDatabase.h"
#include "support/RememberedOverlays.h"

#include <QtTest>

class StartUpTest : public QObject {
    Q_OBJECT

private slots:
    // APPDATA has to be set before a test makes its library. It is set anew each time, so a test
    // may point it elsewhere without restoring it.
    void init()
    {
        m_folder = std::make_unique<QTemporaryDir>();
        qputenv("APPDATA", QFile::encodeName(m_folder->path()));
        m_overlays = {};
        m_isLocked = false;
    }

    void aSecondStartFindsTheLibraryOfTheFirst()
    {
        {
            DataLibrary library;
            StartUp startUp(library, m_overlays, [] {});
            QCOMPARE(startUp.databaseSchemaVersion(), QStringLiteral("UNKNOWN"));
            startUp.run();
            QCOMPARE(startUp.databaseSchemaVersion(), QString::number(DATABASE_SCHEMA_VERSION));
            library.patientRepo.createPatient({.label = "Müller"});
        }
        DataLibrary library;
        run(library);
        QCOMPARE(library.database.getAllItems<PatientRow>().size(), 1u);
        QVERIFY(m_overlays.messages.empty());
    }

    void everyLibraryHasReportsToChooseFrom()
    {
        const QString file = appDataDir() + "/config/report_configuration_set/config.pypkl";
        MainModel model;
        StartUp startUp(model.library, m_overlays, [] {});
        QCOMPARE(startUp.reportConfigSetSchemaVersion(), QStringLiteral("UNKNOWN"));
        startUp.run();
        QCOMPARE(startUp.reportConfigSetSchemaVersion(),
                 QString::number(ReportConfigurationSet::CURRENT_SCHEMA_VERSION));
        // An unchanged time of writing shows that a second start leaves an existing configuration
        // alone.
        const QDateTime written = QFileInfo(file).lastModified();
        run(model.library);
        QCOMPARE(QFileInfo(file).lastModified(), written);

        SettingsScreen settings(model, m_overlays);
        settings.open();
        QVERIFY(QDir().mkpath(m_folder->filePath("other")));
        model.library.changeLibraryTo(m_folder->filePath("other"));
        // The new library has no configuration until the signal is emitted. The settings screen,
        // made above on the same model, has to react to it, since startUp is not run again.
        QCOMPARE(startUp.reportConfigSetSchemaVersion(), QStringLiteral("UNKNOWN"));
        emit settings.menu()->libraryChanged();
        QCOMPARE(startUp.reportConfigSetSchemaVersion(),
                 QString::number(ReportConfigurationSet::CURRENT_SCHEMA_VERSION));
    }

    void reportsThatCannotBeReadKeepNobodyOut()
    {
        // A folder with the name of the file can be neither read nor overwritten as a file, so the
        // configuration fails for good while the database can still open.
        QVERIFY(QDir().mkpath(appDataDir() + "/config/report_configuration_set/config.pypkl"));
        DataLibrary library;
        run(library);
        QVERIFY(library.database.isOpen());
        QVERIFY(m_overlays.messages.empty());
    }

    // The message has to return at each start until it is accepted. The overlays add up within a
    // test: one after the first run, two after the second, and still two after the third, because
    // the second was accepted.
    void lostSettingsAreNotKeptQuiet()
    {
        QVERIFY(QDir().mkpath(appConfigDir()));
        writeBytesToFile(userAppSettingsFilePath(), "damaged");
        DataLibrary library;
        run(library);
        QVERIFY(library.database.isOpen());
        QCOMPARE(m_overlays.messages.size(), 1u);
        QVERIFY(m_overlays.messages.front().text.endsWith(QDir::toNativeSeparators(appDataDir())));
        run(library); // the program ended before the user read it
        QCOMPARE(m_overlays.messages.size(), 2u);
        m_overlays.messages.back().accepted();
        run(library);
        QCOMPARE(m_overlays.messages.size(), 2u);
    }

    void formerPatientsDoNotStayAwayInSilence()
    {
        const QString former =
            writeFormerData({QStringLiteral("UPDATE patient SET creation_date_milliseconds = 'odd'")});
        DataLibrary library;
        run(library);
        QVERIFY(library.database.isOpen());
        QCOMPARE(m_overlays.messages.size(), 1u);
        QVERIFY(m_overlays.messages.front().text.endsWith(QDir::toNativeSeparators(former)));
    }

    void formerPatientsComeIntoALibraryThatWasFoundLater()
    {
        writeFormerData();
        QVERIFY(QDir().mkpath(appConfigDir()));
        QVERIFY(QDir().mkpath(m_folder->filePath("found")));
        MainModel model;
        SettingsScreen settings(model, m_overlays);
        settings.openLocked();
        model.library.changeLibraryTo(m_folder->filePath("found"));
        // No StartUp is run by this test. The signal alone has to unlock the screen and bring the
        // former patient into the library that was just chosen.
        emit settings.menu()->libraryChanged();
        QVERIFY(!settings.isLocked());
        QCOMPARE(model.library.database.getAllItems<PatientRow>().size(), 1u);
    }

    // By a double click.
    void twoProgramsThatStartTogetherShareOneLibrary_data()
    {
        QTest::addColumn<bool>("isFirstDay");
        QTest::newRow("the first day") << true;
        QTest::newRow("an older library") << false;
    }
    void twoProgramsThatStartTogetherShareOneLibrary()
    {
        QFETCH(const bool, isFirstDay);
        if (!canDisturbProcesses())
            QSKIP("Not on this system");
        // On the first day both programs find former data to take over; otherwise both find an old
        // database to bring up to date.
        if (isFirstDay)
            writeFormerData();
        else
            writeOldLibrary();
        const auto [first, second] = runTwice(countMessages);
        // The optional must hold a value, and that value must be 0 messages. A program that gave
        // no answer fails here as well.
        QCOMPARE(first, std::optional(0));
        QCOMPARE(second, std::optional(0));

        DataLibrary library;
        run(library);
        // Two patients would mean that both programs took over the same former data.
        QCOMPARE(library.database.getAllItems<PatientRow>().size(), 1u);
    }

    void onlyTheFirstRunDoesSomething()
    {
        DataLibrary library;
        StartUp startUp(library, m_overlays, [] {});
        startUp.run();
        // Closing the database makes a second run visible: had it done its work again, the
        // database would be open.
        library.closeDatabase();
        startUp.run();
        QVERIFY(!library.database.isOpen());
    }

    void aLibraryThatCannotBeUsedLocksTheWindow_data()
    {
        QTest::addColumn<QString>("obstacle"); // a plain file where a folder should be, or no database
        QTest::addColumn<QString>("title");
        QTest::addColumn<QString>("text");
        QTest::newRow("downloads")
            << "library/data_transfers"
            << "ERROR"
            << "You don't have access to current data location.\nPlease change location.";
        QTest::newRow("folder") << "library"
                                << "NO ACCESS TO THE DATA LIBRARY"
                                << "The selected location cannot be found.\nPlease change location.";
        QTest::newRow("database") << "library/ostrana_pellum.db"
                                  << "ERROR"
                                  << "Unhandled error.  Unable to launch Ostrana Nelvar.\n"
                                     "Unable to initialize Database.";
    }
    void aLibraryThatCannotBeUsedLocksTheWindow()
    {
        QFETCH(QString, obstacle);
        QFETCH(QString, title);
        QFETCH(QString, text);
        DataLibrary library;
        QVERIFY(QDir().mkpath(appConfigDir()));
        // The library folder is chosen before the obstacle is written and the start is run, so the
        // start meets both.
        library.settings.saveSetting(Settings::LIBRARY_FOLDER, m_folder->filePath("library"));
        writeBytesToFile(m_folder->filePath(obstacle), "no database");

        run(library);
        QCOMPARE(m_overlays.messages.size(), 1u);
        const Overlay &message = m_overlays.messages.front();
        QCOMPARE(message.title, title);
        QCOMPARE(message.text, text);
        // The window is locked by the answer to the message, not by its appearance.
        QVERIFY(!m_isLocked);
        message.accepted();
        QVERIFY(m_isLocked);
    }

#ifdef Q_OS_LINUX
    void aFullDiskIsNoMissingRight_data()
    {
        QTest::addColumn<bool>("isLibrary");
        QTest::newRow("of the library") << true;
        QTest::newRow("of the settings") << false;
    }
    void aFullDiskIsNoMissingRight()
    {
        QFETCH(const bool, isLibrary);
        // On Linux /proc reports no free space and takes no new folders, so it can play a full
        // disk without one being filled.
        const QString fullVolume = QStringLiteral("/proc");
        if (isLibrary) {
            QVERIFY(QDir().mkpath(appConfigDir()));
            // This library exists for the one statement; the setting reaches the start below
            // through the settings file.
            DataLibrary().settings.saveSetting(Settings::LIBRARY_FOLDER, fullVolume);
        } else {
            // Here the program's own folders would lie on the full volume, not just the library.
            qputenv("APPDATA", QFile::encodeName(fullVolume));
        }
        DataLibrary library;
        run(library);
        QCOMPARE(m_overlays.messages.size(), 1u);
        QCOMPARE(m_overlays.messages.front().title, QStringLiteral("INSUFFICIENT DATA STORAGE"));
    }
#endif

    void reportsAreNotProposedForTheTemporaryFolder()
    {
        const QByteArray home = qgetenv("HOME");
        // A failed comparison returns from the test at once, so HOME is restored by a guard and
        // not by a last line.
        const auto restore = qScopeGuard([&] { qputenv("HOME", home); });
        qputenv("HOME", QFile::encodeName(m_folder->path()));
        const QString chosen = m_folder->filePath("reports");
        // The empty entry has to come first: all rounds share one settings file, and later rounds
        // would find a folder stored. Nothing stored and the temporary folder itself both lead to
        // HOME. The chosen folder is kept, even though QTemporaryDir normally places it below the
        // temporary folder, so lying below it is no reason for a replacement.
        for (const QString &stored : {QString(), QDir::tempPath(), chosen}) {
            DataLibrary library;
            if (!stored.isEmpty())
                library.settings.saveSetting(Settings::REPORT_PDF_DIR_PATH, stored);
            run(library);
            QCOMPARE(*library.settings.getSetting(Settings::REPORT_PDF_DIR_PATH),
                     stored == chosen ? chosen : m_folder->path());
        }
    }

    void withoutFoldersOfItsOwnTheProgramEnds()
    {
        writeBytesToFile(m_folder->filePath("file"), {});
        // Nothing can be created below a plain file, whatever rights the user has.
        qputenv("APPDATA", QFile::encodeName(m_folder->filePath("file/below")));
        DataLibrary library;
        run(library);
        QCOMPARE(m_overlays.messages.size(), 1u);
        const Overlay &message = m_overlays.messages.front();
        QCOMPARE(message.title, QStringLiteral("ERROR"));
        QVERIFY(message.text.startsWith(QStringLiteral("Installation issue, %APPDATA% path is locked")));
        // Leaving has an effect only while the event loop runs, so the answer is queued to be
        // given once exec() has started. The program then ends with code 1.
        QTimer::singleShot(0, message.accepted);
        QCOMPARE(QCoreApplication::exec(), 1);
        QVERIFY(!m_isLocked);
    }

private:
    void run(DataLibrary &library)
    {
        // The StartUp is gone when this line ends, while tests call accepted later. What that
        // function uses must therefore outlive the StartUp.
        StartUp(library, m_overlays, [this] { m_isLocked = true; }).run();
    }

    // Of a program that starts.
    static int countMessages()
    {
        // Library and overlays are its own, since two of these run at the same time and share
        // nothing but the files.
        DataLibrary library;
        RememberedOverlays overlays;
        StartUp(library, overlays, [] {}).run();
        return static_cast<int>(overlays.messages.size());
    }

    // One patient. Answers with the folder.
    QString writeFormerData(const QStringList &changes = {}) const
    {
        const QString folder = m_folder->filePath("former");
        QDir().mkpath(folder + "/data_transfers_v5");
        // The former settings name the folder of the former data, which is how a start finds it
        // outside the usual place.
        writeFormerSettings(formerAppDataDir() + "/#SharedObjects/PellumDesktop.swf/app_settings.sol",
                            folder);
        writeFormerDatabase(folder + "/ostrana_pellum_v5.db",
                            {.patients = {{1, QStringLiteral("Ada")}}, .changes = changes});
        return folder;
    }

    static void writeOldLibrary()
    {
        // This is where a start looks for the database when no library folder was chosen.
        QDir().mkpath(appDataDir());
        writeOldDatabase(appDataDir() + "/ostrana_pellum.db", 7,
                         {"INSERT INTO patient (label) VALUES ('Ada')"});
    }

    // Replacing the pointer in init deletes the folder of the test before.
    std::unique_ptr<QTemporaryDir> m_folder;
    RememberedOverlays m_overlays;
    bool m_isLocked = false;
};

// Overlays are recorded and not drawn, so an application without a user interface is enough.
QTEST_GUILESS_MAIN(StartUpTest)
#include "StartUpTest.moc"
