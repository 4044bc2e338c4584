// A download as a user sees it: the program's window, and an instrument that answers or misbehaves.
#include "ProgramTest.h"
#include "foundation/FileHelper.h"
#include "support/Night.h"
#include "support/SimulatedInstrument.h"
#include "support/ZipArchive.h"

#include <QApplication>
#include <QSerialPort>

using namespace std::chrono_literals;

// In the midst of the transfer there is time to look at it or to break it off.
const QStringList SLOW{"--answer", "73 05#2=2000ms usual"};

// Each test gets a program of its own through init(), drives it by the texts in its window, and
// waits for texts to appear, since imports go on in the event loop. Simulated instruments take the
// place of real ones.
class ImporterTest : public ProgramTest {
    Q_OBJECT

private slots:
    // The tests bring about these failures on purpose, so their warnings would say nothing new.
    void initTestCase()
    {
        QLoggingCategory::setFilterRules(
            "instruments*.warning=false\ntrenddb*.warning=false\ndownload.warning=false\n"
            "persistence.warning=false");
    }
    // begin() comes once for each test, while start() may be called again within one, to find what
    // an earlier run of the program has left.
    void init()
    {
        begin();
        start();
    }
    void cleanup() { end(); }

    void aNightIsListedAndOpened()
    {
        const SimulatedInstrument instrument(SLOW);
        chooseArbel(instrument);
        click(find("Start Imports"));
        QTRY_VERIFY(find("Ready to import."));
        settle();
        click(find("Import"));
        QTRY_VERIFY_WITH_TIMEOUT(find("Downloading Trend File"), 20'000);
        QVERIFY(!find("OK"));
        look("download running");
        QTRY_VERIFY_WITH_TIMEOUT(find("Import Successful"), 20'000);
        look("download successful");
        // The import is announced after the user has read the outcome, not when the transfer ends.
        QVERIFY(m_imported.empty());
        readOutcome();
        QCOMPARE(m_imported.size(), size_t(1));

        MainModel &model = m_program->model;
        // Three things have to agree: the import that was announced, the one that is current, and
        // the folder of the trend on display.
        QCOMPARE(model.currentImportId, m_imported.front());
        QCOMPARE(model.library.importRepo.getImport(m_imported.front())->download_directory,
                 model.trend->folder);
        QVERIFY(model.library.patientRepo.getPatientByLabel("Doe, Jane"));
        QTRY_VERIFY(find("Doe, Jane")); // among the sessions of the import
        look("download opened");
    }

    void everyFailureIsToldAndTheNextDownloadWorks()
    {
        const QString archive = m_folder->filePath("archive");
        // A sound archive without a trend in it. It gets through the unpacking and fails at the
        // reading, unlike the file in the row of the damaged archive, which is no archive at all.
        writeBytesToFile(archive, zipArchive({{"no trend"}}));
        // What an instrument is told to do, and how the message to the user must begin. The first
        // argument also decides the kind of connection.
        struct Failure {
            const char *name;
            QStringList arguments; // of an instrument on a serial port when they begin so
            const char *text;
            bool isEncrypted = false;
        };
        const Failure failures[] = {
            {"lost", {"--answer", "73 05#3=cut"}, "Lost communication to device (408)\n\nThe connection to"},
            {"another device",
             {"--instrument", "Velto-31"},
             "Please setup connection to communicate with Arbel (500)\n\nThe device that answered"},
            {"without keys", {}, "Unable to communicate to device (400)\n\nThe device was not asked", true},
            {"silent", {"--serial", "--answer", "10="}, "Lost communication to device (408)\n\npts/"},
            {"port in use", {"--serial"}, "Unable to communicate to device (400)\n\nAnother program"},
            {"damaged archive",
             {"--file", "/etc/hostname"},
             "Unable to communicate to device (400)\n\nThe device answered, but sent a damaged file."},
            {"nothing recorded",
             {"--answer", "73 01=[73 0B 04 01 00]"},
             "The device answered that it has no recording. (200)"},
            {"no trend", {"--file", "Trend.zip=" + archive}, "Unable to parse data directory (207)"},
        };
        for (const auto &[name, arguments, text, isEncrypted] : failures) {
            // Lives for one round of the loop, so the connection is saved anew with the name of
            // each instrument.
            const SimulatedInstrument instrument(arguments);
            QSerialPort other(instrument.name());
            if (arguments.startsWith("--serial"))
                choose("Arbel", ConnectionTypeEnum::Serial,
                       {SerialConfig{.port = instrument.name(), .baudRate = 9600}, {}});
            else
                chooseArbel(instrument, isEncrypted);
            // Only the row whose sole argument is --serial has its port taken by the test itself.
            // `other` holds it open until the round is over. The silent one begins with --serial
            // too, but has more arguments and keeps its port free.
            QVERIFY(arguments != QStringList("--serial") || other.open(QIODevice::ReadWrite));
            m_program->importer.importFromInstrument();
            QTRY_VERIFY2_WITH_TIMEOUT(find("OK"), name, 20'000);
            // Compares the beginning alone, as the messages go on with details.
            const auto tellsIt = [start = QLatin1String(text)](const QQuickItem *item) {
                return item->property("text").toString().startsWith(start);
            };
            look(QStringLiteral("import failed, ") + QLatin1String(name));
            QVERIFY2(findItem(*m_window, tellsIt), name);
            // Closes the message. Otherwise the next round would find this OK button and take the
            // old outcome for its own.
            readOutcome();
        }
        QVERIFY(m_imported.empty());
        // The monitor still has what came in vain.
        QVERIFY(isEmptyDir(*m_program->model.library.settings.getSetting(Settings::DATA_TRANSFERS_PATH)));

        const SimulatedInstrument instrument({});
        chooseArbel(instrument);
        m_program->importer.importFromInstrument();
        QTRY_VERIFY_WITH_TIMEOUT(find("Import Successful"), 20'000);
        // One import in all, so the failures before have left no rows behind.
        QCOMPARE(m_program->model.library.importRepo.getNumberOfImports(), 1);
    }

    // Nobody would find the copy. The monitor has the data, and a folder is the user's own.
    void aRefusedImportLeavesNoCopy()
    {
        DataLibrary &library = m_program->model.library;
        // Makes the database refuse the new row, so that the transfer succeeds and the saving
        // fails.
        library.database.execute("CREATE TRIGGER refuse BEFORE INSERT ON download "
                                 "BEGIN SELECT RAISE(ABORT, 'refused'); END");
        const auto isTold = [this] {
            return findItem(*m_window, [](const QQuickItem *item) {
                return item->property("text").toString().contains("The monitor still has the data.");
            });
        };
        const SimulatedInstrument instrument({});
        chooseArbel(instrument);
        m_program->importer.importFromInstrument();
        QTRY_VERIFY_WITH_TIMEOUT(find("Import Failed"), 20'000);
        look("download not saved");
        QVERIFY(isTold());
        readOutcome();
        QVERIFY(isEmptyDir(library.dataTransfers()));
        // No deletion is noted for later either: the copy is gone already.
        QVERIFY(!library.settings.getSetting(Settings::UNFINISHED_DELETION));

        const QString night = m_folder->filePath("night");
        writeTavrekDownload(night, nightOnMonitor({}), {1'600'000'000'000, {}, {}, {}, {}});
        m_program->importer.importFromFolder(night);
        QTRY_VERIFY_WITH_TIMEOUT(find("Import Failed"), 20'000);
        // The data came from a folder, so the hint at the monitor would be wrong here.
        QVERIFY(!isTold());
        readOutcome();
        library.database.execute("DROP TRIGGER refuse");
        // Works with the same folder, which shows that the refused import has not touched the
        // user's files.
        m_program->importer.importFromFolder(night);
        QTRY_VERIFY_WITH_TIMEOUT(find("Import Successful"), 20'000);
    }

    // The library's own folder of that name may be damaged.
    void aBackupIsReadWhereItLies()
    {
        DataLibrary &library = m_program->model.library;
        // An empty folder that ends in data_transfers/1 like the backup. If the import were looked
        // up by these last parts, it would lead here and find nothing.
        QVERIFY(QDir().mkpath(library.dataTransfers() + "/1"));
        const QString backup = m_folder->filePath("data_transfers/1");
        writeTavrekDownload(backup, nightOnMonitor({}), {1'600'000'000'000, {}, {}, {}, {}});
        m_program->importer.importFromFolder(backup);
        QTRY_VERIFY_WITH_TIMEOUT(find("Import Successful"), 20'000);
        const ImportRow import = library.database.getAllItems<ImportRow>().front();
        QCOMPARE(QFileInfo(library.placeOfDownload(import.download_directory)), QFileInfo(backup));
    }

    void whatIsOpenOutlivesADamagedReParse()
    {
        const QString night = m_folder->filePath("night");
        writeTavrekDownload(night, nightOnMonitor({}), {1'600'000'000'000, {}, {}, {}, {}});
        m_program->importer.importFromFolder(night);
        QTRY_VERIFY(find("Import Successful"));
        readOutcome();
        // Forgets the first import, so that the list shows what the re-parsing alone announces.
        m_imported.clear();
        MainModel &model = m_program->model;
        const auto open = std::pair(model.currentImportId, model.trend);
        // Points to the folder above the night, which holds no trend itself, so that re-parsing it
        // must fail.
        const qint64 migrated = addMigratedImport(m_folder->path());
        m_program->importer.reParse(migrated);
        QTRY_VERIFY_WITH_TIMEOUT(find("Import Failed"), 20'000);
        look("reparse failed");
        readOutcome();
        // A failed re-parse leaves both the current import and its trend as they were.
        QVERIFY(open == std::pair(model.currentImportId, model.trend));
        QVERIFY(m_imported.empty());

        const qint64 whole = addMigratedImport(night);
        m_program->importer.reParse(whole);
        QTRY_VERIFY_WITH_TIMEOUT(find("Successfully Re-Parsed Data"), 20'000);
        readOutcome();
        QCOMPARE(m_imported, {whole});
        QCOMPARE(model.currentImportId, whole);
    }

    // The window is closed while the instrument holds back an answer. In the midst of the trend
    // nothing can be kept, so no import is expected. At the policy the trend has come already, and
    // its import must be there after the next start.
    void aTransferThatClosingBrokeOffHindersNoOther_data()
    {
        QTest::addColumn<QString>("slowAnswer");
        QTest::addColumn<QString>("lastHeard");
        QTest::addColumn<int>("imports");
        QTest::newRow("in the trend") << "73 05#3=2000ms usual"
                                      << "C3 07 73 05 01 00 00 08 00 81 C6" << 0;
        QTest::newRow("in the policy") << "73 03 09=2000ms usual"
                                       << "C3 04 73 03 09 01 80 C6" << 1;
    }
    void aTransferThatClosingBrokeOffHindersNoOther()
    {
        QFETCH(QString, slowAnswer);
        QFETCH(QString, lastHeard);
        QFETCH(int, imports);
        SimulatedInstrument instrument({"--answer", slowAnswer});
        chooseArbel(instrument);
        m_program->importer.importFromInstrument();
        // Waits until the instrument has heard this request, so that the window closes at the same
        // point of the transfer each time.
        instrument.linesUntil(lastHeard);
        m_window->close();
        // The same data with a new program. The connection was saved, so it need not be chosen
        // again, and the instrument is still the one that was cut off.
        start();
        QCOMPARE(m_program->model.library.importRepo.getNumberOfImports(), imports);
        m_program->importer.importFromInstrument();
        QTRY_VERIFY_WITH_TIMEOUT(find("Import Successful"), 20'000);
    }

    void closingTheWindowLosesNothingThatHasCome()
    {
        const QString night = m_folder->filePath("night");
        writeTavrekDownload(night, nightOnMonitor({}), {1'600'000'000'000, {}, {}, {}, {}});
        m_program->importer.importFromFolder(night);
        // Follows the import at once, without a turn of the event loop between. Closing has to
        // bring it to its end.
        m_window->close();
        QCOMPARE(m_program->model.library.importRepo.getNumberOfImports(), 1);
    }

    // Whoever closes the window waits for no time-out, and the handheld can be reached afterwards.
    void closingTheWindowEndsTheDumpOfAHandheld()
    {
        const QString beginDump = QStringLiteral("A1 01 54 54 AF");
        const QString restoreRate = QStringLiteral("A1 02 23 00 23 AF");
        SimulatedInstrument instrument({"--instrument", "VeltoK", "--answer", "56#3="});
        choose("VeltoK", ConnectionTypeEnum::Serial,
               {SerialConfig{.port = instrument.name(), .baudRate = 9600}, {}});
        m_program->importer.importFromInstrument();
        instrument.linesUntil(beginDump);

        QElapsedTimer sinceClosing;
        // Closes the window from within exec(), as a user would, so that the loop must end by
        // itself and return 0.
        QTimer::singleShot(0, this, [&] {
            sinceClosing.start();
            m_window->close();
        });
        QCOMPARE(QApplication::exec(), 0);
        // Ends the program before the time is taken, so the five seconds cover whatever its
        // destructor waits for. The instrument reports the port as closed only after that.
        m_program.reset();
        QVERIFY(sinceClosing.elapsed() < 5000);
        // The command that restores the rate must come before the port is closed, or the handheld
        // would stay at the rate of the dump.
        QVERIFY(instrument.linesUntil(QStringLiteral("closed")).contains(restoreRate));
    }

private:
    void start()
    {
        // The old program must be gone before the new one is built. The assignment alone would
        // build the new one first, and for a while both would have the same library open.
        m_program.reset();
        m_program = std::make_unique<Application>();
        ProtocolTimings &timings = m_program->importer.timings;
        timings.extraReply = timings.keepAlive = 50ms; // a simulated instrument needs no more
        timings.serialTimeout = 3s;
        open();
        // The importer is a new one after each start, so the connection has to be made again.
        connect(&m_program->importer, &Importer::imported, this,
                [this](qint64 importId) { m_imported.push_back(importId); });
        m_imported.clear();
    }

    // Saves one instrument as both the chosen one and the only one known, in place of what was
    // saved before. The configuration has a part for the serial port and one for the network, and
    // callers fill the one that fits the type.
    void choose(const QString &name, ConnectionTypeEnum type, const ConnectionConfig &config)
    {
        m_program->model.library.settings.saveSetting(Settings::CONNECTION_CONFIGS,
                                                      {name, type, {{name, config}}});
    }
    void chooseArbel(const SimulatedInstrument &instrument, bool isEncrypted = false)
    {
        choose("Arbel", ConnectionTypeEnum::Tcp,
               {{}, TcpConfig{.ip = instrument.name(), .sslOption = isEncrypted}});
    }

    // Settles before the click, so that the button is where it will stay, and waits until it is
    // gone, so that a later search for OK finds a new message.
    void readOutcome()
    {
        settle();
        click(find("OK"));
        QTRY_VERIFY(!find("OK"));
        settle();
    }

    // Adds an import as a migration leaves it: a row marked as such and a session, without reading
    // the folder. The folder may therefore be one that cannot be read.
    qint64 addMigratedImport(const QString &folder)
    {
        DataLibrary &library = m_program->model.library;
        const ImportRow import =
            library.importRepo.createImport({.download_directory = folder, .isFromMigration = true});
        library.continuousRepo.createContinuousSession({.import_id = import.import_id});
        return import.import_id;
    }

    void look(const QString &name)
    {
        settle();
        ProgramTest::look(name);
    }

    // The ids that the running program has announced, in their order. start() empties it.
    std::vector<qint64> m_imported;
};

QTEST_MAIN(ImporterTest)
#include "ImporterTest.moc"
