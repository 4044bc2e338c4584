// A drive that fails for a moment, or goes: what the user asked for is refused with a word and nothing has
// changed, or it is done right. And nothing of a patient stays where nobody finds it.
//
// The test tries a part of all cases. With NELVAR_ALL_FAILURES=1 (and QTEST_FUNCTION_TIMEOUT=9999999) it
// tries each of them, which takes a quarter of an hour.
#include "app/Importer.h"
#include "app/StartUp.h"
#include "foundation/RecordFile.h"
#include "model/ImportDeletion.h"
#include "model/ImportStore.h"
#include "model/SpotCheckNotes.h"
#include "model/TrendLoader.h"
#include "persistence/LibraryMove.h"
#include "reports/configuration/ReportConfigurationStore.h"
#include "support/DisturbedProcess.h"
#include "support/FormerDatabase.h"
#include "support/OldDatabase.h"
#include "support/RememberedOverlays.h"
#include "support/SimulatedInstrument.h"
#include "support/TavrekFolder.h"
#include "support/ZipArchive.h"
#include "support/slowdrive/SlowDrive.h"
#include "trend/catalogue/InfoTypes.h"
#include "ui/ProposedFile.h"

#include <QDirIterator>
#include <QtTest>
#include <cerrno>
#include <filesystem>

using namespace std::chrono_literals;
using namespace TrendDBConstants;
namespace fs = std::filesystem;

// Refused is held against the state before the action, the others against the state after an
// undisturbed one. With FilesLeft there may be more than that, but nothing may be missing.
enum class End { Refused, Done, FilesLeft, Wrong }; // the user hears of the first and the third
using Action = std::function<End()>;
// Lets a std::function travel through the columns of a test table, which hold their values as
// QVariant.
Q_DECLARE_METATYPE(Action)

class FailingDriveTest : public QObject {
    Q_OBJECT

private slots:
    // The settings lie on the failing drive too, so that their files are hit like those of the
    // library. Each prepare function fills the drive and copies it to a temporary folder, from
    // which restore() brings it back before every try.
    void initTestCase()
    {
        if (!SlowDrive::isThere())
            QSKIP("Not on this system");
        QLoggingCategory::setFilterRules(QStringLiteral("*=false"));
        qputenv("APPDATA", QFile::encodeName(in("appdata")));
        prepareFirstDay();
        prepareLibrary();
    }

    // The second column is the distance between the operations at which a failure is tried. With
    // 17, the drive fails after 0, 17, 34 and so on operations, until the action ends before its
    // failure comes. A thorough run goes by 1 instead.
    void aFailureIsToldOrDoesNoHarm_data()
    {
        QTest::addColumn<Action>("action");
        QTest::addColumn<int>("step");
        QTest::newRow("start") << Action(start) << 2;
        QTest::newRow("import from a folder")
            << Action([] { return import(&Importer::importFromFolder, in("stick")); }) << 2;
        QTest::newRow("import from a monitor")
            << Action([] { return import(&Importer::importFromInstrument); }) << 17;
        QTest::newRow("deletion") << Action(deleteTwoImports) << 2;
        // Of a drive that goes for good, copies stay in the new place, which the user has chosen and knows.
        QTest::newRow("move") << Action(move) << 41;
        QTest::newRow("file of a used name") << Action(saveOverAFile) << 1;
        QTest::newRow("choice of reports") << Action(chooseReports) << 1;
    }
    // Runs the action undisturbed first to learn how the drive looks before and after it, then
    // compares each disturbed run with one of the two.
    void aFailureIsToldOrDoesNoHarm()
    {
        QFETCH(const Action, action);
        QFETCH(const int, step);
        restore(m_library);
        const QStringList before = state();
        // state() has started the program and so changed the drive. The action has to begin from
        // the prepared files again.
        restore(m_library);
        QVERIFY(action() == End::Done);
        const QStringList after = state();
        const auto fault = [&](End end) {
            const QStringList now = state();
            const QStringList &expected = end == End::Refused ? before : after;
            // std::ranges::includes needs both lists sorted, which state() sees to.
            const bool isRight =
                end == End::FilesLeft ? std::ranges::includes(now, expected) : now == expected;
            return isRight && end != End::Wrong ? QString() : difference(expected, now);
        };
        // If the target of a move goes for good, the copies cannot be cleared away, so that case
        // is left out for this row.
        const bool mayVanish = QTest::currentDataTag() != QByteArray("move");
        const QString faults = faultsOf(m_library, action, step, mayVanish, fault);
        QVERIFY2(faults.isEmpty(), qPrintable(faults));
    }

    // The first start takes over the data of the former generation. Whatever it answers when the
    // drive fails, later starts must have Ada in the new database exactly once, neither lost nor
    // doubled.
    void formerPatientsAreNotForgotten()
    {
        const auto fault = [](End) {
            // Called for the start within it. Its list is dropped, and Ada is looked for after one
            // more start.
            state();
            static const QRegularExpression ada(QStringLiteral("/ostrana_pellum.db .*\\|Ada\\|"));
            return state().filter(ada).size() == 1 ? QString() : QStringLiteral("Ada is missing");
        };
        const QString faults = faultsOf(m_firstDay, start, 5, true, fault);
        QVERIFY2(faults.isEmpty(), qPrintable(faults));
    }

    // The program is killed at one of its changes to files.
    void noDownloadIsLeftOver()
    {
        if (!canDisturbProcesses())
            QSKIP("Not on this system");
        const auto work = [] { return static_cast<int>(import(&Importer::importFromInstrument)); };
        const int step = isThorough() ? 1 : 5;
        // There is no count of the changes to go by: the loop ends with the first run that
        // finishes before its change number is reached.
        for (int change = 0;; change += step) {
            restore(m_library);
            if (!runDisturbed(work, change, Disturbance::Kill).wasDisturbed)
                break;
            // Starts the program on what the killed one has left, which is its chance to clear up.
            // Only then are the folders held against the imports.
            state(); // the next start
            DataLibrary library;
            library.openSettings();
            library.openDatabase();
            QStringList named;
            // Just the last part of each path is compared, as the folders below are listed by
            // name.
            for (const ImportRow &import : library.database.getAllItems<ImportRow>())
                named += QFileInfo(import.download_directory).fileName();
            for (const QString &folder :
                 QDir(library.dataTransfers()).entryList(QDir::Dirs | QDir::NoDotAndDotDot))
                QVERIFY2(named.contains(folder),
                         qPrintable(QStringLiteral("change %1: %2").arg(change).arg(folder)));
        }
    }

private:
    // An empty path gives the root of the drive with its slash at the end. state() cuts off that
    // length to get relative names.
    static QString in(const char *path)
    {
        return qEnvironmentVariable("SLOW_DRIVE") + QLatin1Char('/') + QLatin1String(path);
    }
    static bool isThorough() { return qEnvironmentVariableIsSet("NELVAR_ALL_FAILURES"); }

    // Leaves settings, a database and a download folder of the former generation on the drive, and
    // nothing of the present one. No library link exists here, so start() does not ask which
    // library was opened.
    void prepareFirstDay() const
    {
        writeFormerSettings(formerAppDataDir() + "/#SharedObjects/PellumDesktop.swf/app_settings.sol",
                            in("former"));
        QDir().mkpath(in("former/data_transfers_v5"));
        writeFormerDatabase(in("former/ostrana_pellum_v5.db"), {.patients = {{1, QStringLiteral("Ada")}}});
        copyTree(in(""), m_firstDay.path());
    }

    // Behind a link, with three imports of which two share their files, one by another computer's path, as a
    // program left it that ended in the midst of a change.
    void prepareLibrary()
    {
        // m_library is still empty at this point, so this only clears away what prepareFirstDay()
        // has left on the drive.
        restore(m_library);
        QDir().mkpath(in("real"));
        QFile::link(in("real"), in("library"));
        QDir().mkpath(in("new"));
        // A first start on the bare drive, before the library is changed to the link. Its answer
        // is not looked at, since the link is there already but not chosen yet.
        start();
        DataLibrary library;
        library.openSettings();
        library.changeLibraryTo(in("library"));
        for (const char *name : {"1", "2"}) {
            const QString folder = library.dataTransfers() + QLatin1Char('/') + QLatin1String(name);
            // The number shifts the time of the last capture, so that the downloads differ from
            // each other.
            writeDownload(folder, QByteArray(name).toInt());
            saveImport(library, *loadTrend(folder).trend);
        }
        // The third import is a copy of the second under an id of its own, and its path ends in
        // the same folder 2. When deleteTwoImports() removes 1 and 2, this row still names that
        // folder.
        ImportRow again = *library.importRepo.getImport(2);
        again.import_id = 0;
        again.download_directory = QStringLiteral("N:\\library\\data_transfers\\2");
        library.importRepo.createImport(again);
        writeDownload(in("stick"), 3);
        // Has to come before the tree is copied below, since the address of the monitor is part of
        // the saved settings.
        prepareMonitor(library.settings);

        ReportConfigurationStore reports(library);
        ReportConfigurationSet choices = reports.load();
        // The first report is switched on here and the last one by chooseReports(), so that a lost
        // choice of either kind shows in the settings.
        choices.configurations.front().enabled = true;
        reports.save(choices);
        try {
            library.database.transaction([&] {
                // With room for one page in its cache, SQLite must write changed pages to the file
                // before the commit. The 300 rows of 200 characters are some 60,000 bytes, far
                // more than a page, so the copy gets a half-changed database together with the
                // journal that undoes it.
                library.database.execute("PRAGMA cache_size = 1");
                for (int i = 0; i < 300; ++i)
                    library.database.execute("INSERT INTO patient (label) VALUES (?)", {QString(200, 'x')});
                // This is where m_library is filled, in the middle of the transaction. What is
                // done to the drive afterwards is not part of the copy.
                copyTree(in(""), m_library.path());
                // Rolls back the open database. The copy keeps its unfinished change, which
                // whoever opens it next has to undo.
                throw std::runtime_error("broken off");
            });
        } catch (const std::runtime_error &) {
        }
    }

    // Packs a download into an archive that a simulated instrument hands out, and saves that
    // instrument as the chosen connection. It is held in a member so that it still answers when
    // the tests run.
    void prepareMonitor(SettingsStore &settings)
    {
        const QTemporaryDir served;
        writeDownload(served.path(), 4);
        const QString archive = served.filePath(QStringLiteral("archive"));
        writeBytesToFile(archive, zippedFolder(served.filePath(QStringLiteral("Trend"))));
        m_monitor.emplace(QStringList{"--file", "Trend.zip=" + archive});
        settings.saveSetting(Settings::CONNECTION_CONFIGS,
                             {"Arbel",
                              ConnectionTypeEnum::Tcp,
                              {{"Arbel", {{}, TcpConfig{.ip = m_monitor->name(), .sslOption = false}}}}});
    }

    // Of a hub with a monitor docked in it.
    static void writeDownload(const QString &folder, int number)
    {
        // The session is as long as the list of values given with it: three for the hub, four for
        // the monitor. Keep both in step when adding values. Number 2 ends at 1'600'002'000
        // seconds.
        const auto device = [number](int samples, const TavrekChannel &channel) {
            return TavrekDirectory{.sessions = {{.on = samples}},
                                   .channels = {channel},
                                   .lastCaptureSec = 1'600'000'000 + number * 1000};
        };
        writeTavrekDownload(
            folder, device(3, {TAVREK_KEY_ARBEL_GRAVLIN, {{INFOTYPE_PARAM_GRAVLIN_RR, {12, 13, 12}}}}));
        writeTavrekDirectory(
            folder + QStringLiteral("/TrendRemote"),
            device(4, {TAVREK_KEY_CORVIN_4_TANDEL, {{INFOTYPE_PARAM_SPO2, {98, 97, 96, 95}}}}));
    }

    static void copyTree(const QString &from, const QString &to)
    {
        // The library link has to stay a link. Followed, it would become a second folder full of
        // files. It holds an absolute path on the drive, so it is right again as soon as the tree
        // is back there.
        fs::copy(from.toStdString(), to.toStdString(),
                 fs::copy_options::recursive | fs::copy_options::copy_symlinks);
    }
    // Removes what lies on the drive but not its root. The drive must be empty before the copy,
    // because fs::copy without an overwrite option fails on a file that exists already.
    static void restore(const QTemporaryDir &files)
    {
        for (const fs::directory_entry &entry : fs::directory_iterator(in("").toStdString()))
            fs::remove_all(entry.path());
        copyTree(files.path(), in(""));
    }

    // `fault` answers what is wrong after an action. Where the drive may vanish, it is also gone until the
    // end.
    template <class Fault>
    static QString faultsOf(const QTemporaryDir &files, const Action &action, int step, bool mayVanish,
                            const Fault &fault)
    {
        QString faults;
        // One try, which answers whether the action got as far as the failure. The files are
        // restored before the drive begins to fail, and it works again before `fault` looks at
        // them, so that the action alone is disturbed.
        const auto fails = [&](long after, long inARow, int error) {
            restore(files);
            SlowDrive::fail(after, inARow, error);
            const End end = action();
            // Asked before failNoMore(), while the failure is still set.
            const bool hasFailed = SlowDrive::hasFailed();
            SlowDrive::failNoMore();
            if (const QString text = fault(end); !text.isEmpty())
                faults += QStringLiteral("\n%1 after %2, error %3, end %4:\n%5")
                              .arg(inARow)
                              .arg(after)
                              .arg(error)
                              .arg(static_cast<int>(end))
                              .arg(text);
            return hasFailed;
        };
        constexpr long UNTIL_THE_END = 1'000'000;
        // The order matters: a quick run takes the first pair alone, and an action for which the
        // drive may not vanish stops after the third, before the two that last until the end.
        for (const auto &[inARow, error] :
             {std::pair(2L, EIO), {1L, EIO}, {3L, EIO}, {UNTIL_THE_END, EIO}, {UNTIL_THE_END, ENOENT}}) {
            // The condition does the work, so the body is empty. The run that ends the loop, which
            // met no failure, has been checked like the others.
            for (long operation = 0; fails(operation, inARow, error); operation += isThorough() ? 1 : step) {
            }
            if (!isThorough() || (inARow == 3 && !mayVanish))
                break;
        }
        return faults.left(5000);
    }

    // All files after the next start, with what stands in them.
    static QStringList state()
    {
        QDir config(appConfigDir());
        for (const QString &lock : config.entryList(
                 {QStringLiteral("*.lock"), QStringLiteral("*.download")})) // their program has ended
            config.remove(lock);
        // What counts is what the user finds at the next start, after the program has had its
        // chance to tidy up. So this changes the drive, and callers restore it before the next
        // action.
        start();
        noteSpotChecks();
        QStringList lines;
        QDirIterator files(in(""), QDir::AllEntries | QDir::Hidden | QDir::NoDotAndDotDot,
                           QDirIterator::Subdirectories);
        while (files.hasNext()) {
            const QString path = files.next();
            const QString name = path.mid(in("").size());
            // The first is what QSaveFile could neither finish nor remove. SQLite empties the second.
            static const QRegularExpression left(QStringLiteral("\\.[A-Za-z]{6}$|-journal$"));
            if (name.contains(left))
                continue;
            // Databases are compared by their rows and settings by their fields, since equal
            // content may lie differently in the bytes. Each row gets the name of its file in
            // front.
            if (name.endsWith(QLatin1String(".db")))
                lines += allRows(path).replaceInStrings(QRegularExpression("^"), name + QLatin1Char(' '));
            else if (name.endsWith(QLatin1String("config.cfg")))
                lines += settingsIn(path);
            else if (files.fileInfo().isFile() &&
                     !name.endsWith(QLatin1String(".info"))) // which has the time
                lines += name + QLatin1Char(' ') + readBytesFromFile(path).toHex();
            else
                lines += name;
        }
        // Matches thirteen digits that begin with 17, 18 or 19, the milliseconds of a clock from
        // late 2023 on. The recorded times begin with 16, as 1'600'001'000'000 does, and are still
        // compared.
        static const QRegularExpression now(QStringLiteral("\\b1[7-9]\\d{11}\\b"));
        lines.replaceInStrings(now, QStringLiteral("now"));
        // Sorted last, because the replacement above can change the order and a folder is listed
        // in no fixed one.
        lines.sort();
        return lines;
    }
    // Of former imports whose files failed when they were to be noted.
    static void noteSpotChecks()
    {
        DataLibrary library;
        library.openSettings();
        library.openDatabase();
        changeImports(library, [] {});
    }
    static QStringList settingsIn(const QString &path)
    {
        QStringList lines;
        for (const auto [key, value] : readRecordFile(path).fields) {
            // An empty text or list counts like a setting that was never saved, so the two do not
            // make a difference.
            if (value != QCborValue(QString()) && value != QCborValue(QCborArray()))
                lines += key.toString() + QLatin1Char(' ') + QCborValue(value).toDiagnosticNotation();
        }
        return lines;
    }

    // A minus stands before lines that should be there, a plus before lines that should not.
    static QString difference(const QStringList &expected, const QStringList &now)
    {
        QString text;
        const auto add = [&text](const char *sign, const QStringList &lines, const QStringList &others) {
            for (const QString &line : lines) {
                if (!others.contains(line))
                    text += QLatin1String(sign) + line.left(200) + QLatin1Char('\n');
            }
        };
        add("- ", expected, now);
        add("+ ", now, expected);
        return text.left(1000);
    }

    // Runs the start-up as the program does. Any message to the user counts as a refusal. Where
    // the library link exists, the start must have opened the library by the path of the link and
    // not by that of the folder behind it.
    static End start()
    {
        DataLibrary library;
        RememberedOverlays overlays;
        StartUp startUp(library, overlays, [] {});
        startUp.run();
        if (!overlays.messages.empty())
            return End::Refused;
        const bool isChosen = QFileInfo::exists(in("library"));
        return !isChosen || library.openPaths().folder == in("library") ? End::Done : End::Wrong;
    }

    // Opens the library without a start-up, and takes an exception from the work as a refusal. The
    // model ends with this call, before state() opens the same files.
    template <class Work> static End withLibrary(Work work)
    {
        MainModel model;
        model.library.goOnWith(libraryPaths(in("library")));
        try {
            return work(model);
        } catch (const std::exception &) {
            return End::Refused;
        }
    }

    // Takes the method as a pointer, so that the import from a folder, with its path, and the one
    // from the instrument, without, go the same way. The new model has no current import, so an id
    // in it afterwards tells of success.
    template <class Method, class... Argument> static End import(Method how, const Argument &...folder)
    {
        return withLibrary([&](MainModel &model) {
            RememberedOverlays overlays;
            Importer importer(model, overlays);
            importer.timings.extraReply = importer.timings.keepAlive = 5ms;
            (importer.*how)(folder...);
            // The import goes on in the event loop, which has to turn here. One that is still
            // running after a minute counts as Wrong.
            if (!QTest::qWaitFor([&] { return !importer.isRunning(); }, 60'000))
                return End::Wrong;
            return model.currentImportId ? End::Done : End::Refused;
        });
    }

    static End deleteTwoImports()
    {
        return withLibrary([](MainModel &model) {
            // The answer lists what could not be removed. If it is not empty, the imports must be
            // gone all the same, and only files may be left over.
            return deleteImports(model.library, {1, 2}).isEmpty() ? End::Done : End::FilesLeft;
        });
    }

    static End move()
    {
        return withLibrary([](MainModel &model) {
            LibraryMove move(model.library, in("new"));
            move.copy();
            // The database lets go of its file after the copy and before finish(), which settles
            // whether something had to be left behind.
            model.library.database.releaseFile();
            return move.finish() ? End::Done : End::FilesLeft;
        });
    }

    // The file exists, so the user has to be asked before it is written. The question is
    // remembered and not answered, so writing at this point would mean that nobody was asked.
    // Without a question it counts as refused.
    static End saveOverAFile()
    {
        RememberedOverlays overlays;
        bool isReplaced = false;
        saveAs(QUrl::fromLocalFile(in("stick/TrendDatabase.info")), QStringLiteral("info"), overlays,
               [&](const QString &) { isReplaced = true; });
        if (isReplaced)
            return End::Wrong;
        return overlays.questions.empty() ? End::Refused : End::Done;
    }

    static End chooseReports()
    {
        return withLibrary([](MainModel &model) {
            ReportConfigurationStore reports(model.library);
            const ReportConfigurationSet known = reports.load();
            ReportConfigurationSet choices = known;
            choices.configurations.back().enabled = true;
            // Gets the choices as they were loaded besides the new ones, and so can tell what was
            // changed. An exception from here becomes a refusal in withLibrary().
            reports.saveChanges(choices, known);
            return End::Done;
        });
    }

    const QTemporaryDir m_firstDay; // with data of the program's former generation
    // The prepared drive, kept outside it. Empty until the end of prepareLibrary().
    const QTemporaryDir m_library;
    std::optional<SimulatedInstrument> m_monitor;
};

int main(int argc, char *argv[])
{
    keepFoldersInMemory();
    return SlowDrive::runTest<FailingDriveTest>(NELVAR_SLOW_DRIVE, argc, argv);
}
#include "FailingDriveTest.moc"
