#include "persistence/DataLibrary.h"
#include "persistence/SchemaUpgrades.h"
#include "persistence/SettingsErrors.h"
#include "persistence/SettingsTexts.h"
#include "persistence/StoredPaths.h"
#include "support/DisturbedProcess.h"
#include "support/OldDatabase.h"

#include "foundation/BackgroundJob.h"
#include "foundation/FileError.h"
#include "foundation/FileHelper.h"

#include <QStorageInfo>
#include <QtTest>
#include <filesystem>
#include <future>

#ifdef Q_OS_LINUX
#include <fcntl.h>
#endif

using namespace AppSettingMsgConstants;
using namespace AppSettingStatusConstants;

namespace {

constexpr int IMPORTS = 3;

// In memory where there is room: hundreds of moves wait for the disk otherwise.
const QString FOLDER_PATTERN =
    (QStorageInfo(QStringLiteral("/dev/shm")).bytesAvailable() > 1'000'000'000 ? QStringLiteral("/dev/shm")
                                                                               : QDir::tempPath()) +
    QStringLiteral("/nelvar-XXXXXX");

// What the user sees of a library: imports and spot checks that open, and the report configurations.
bool isWhole(DataLibrary &library)
{
    const auto opens = [](const QString &downloadFolder, qint64 importId) {
        return readBytesFromFile(downloadFolder + QStringLiteral("/trend.prn")) ==
               QByteArray::number(importId);
    };
    const auto imports = library.database.getAllItems<ImportRow>();
    const auto checks = library.database.getAllItems<SpotCheckRow>();
    const QString reports = *library.settings.getSetting(Settings::REPORT_CONFIG_DIR_PATH);
    return imports.size() == IMPORTS && checks.size() == 1 && opens(checks.front().download_directory, 1) &&
           std::all_of(imports.begin(), imports.end(),
                       [&](const ImportRow &row) { return opens(row.download_directory, row.import_id); }) &&
           readBytesFromFile(reports + QStringLiteral("/set")) == "reports";
}

void start(DataLibrary &library)
{
    library.openSettings();
    library.openDatabase();
}

QString folderOf(const DataLibrary &library)
{
    return *library.settings.getSetting(Settings::USER_DEFINED_APP_DATA_PATH);
}

// The second half of a move, as the settings screen runs it.
void finishMove(DataLibrary &library, const QString &folder)
{
    const auto onWorker = [](auto work) { return std::async(std::launch::async, work).get(); };
    library.database.letGo();
    const MovedLibrary moved = onWorker([&] { return library.finishMove(folder); });
    library.goOnWith(moved.to);
    onWorker([&] { removeOriginals(moved); });
}

void move(DataLibrary &library, const QString &folder)
{
    library.copyLibraryTo(folder);
    finishMove(library, folder);
}

} // namespace

Q_DECLARE_METATYPE(Disturbance)
Q_DECLARE_METATYPE(LibraryAction)

class DataLibraryTest : public QObject {
    Q_OBJECT

private slots:
    void initTestCase() { QLoggingCategory::setFilterRules(QStringLiteral("persistence*.info=false")); }

    // A library at the place that a first start gives it. One recording lies elsewhere, in a folder with the
    // name of another one.
    void init()
    {
        m_folder = std::make_unique<QTemporaryDir>(FOLDER_PATTERN);
        qputenv("APPDATA", QFile::encodeName(in("appdata")));
        for (const QString &name : {QStringLiteral("new"), QStringLiteral("other")})
            QVERIFY(QDir(m_folder->path()).mkdir(name));

        DataLibrary library;
        start(library);
        const QString downloads = *library.settings.getSetting(Settings::DATA_TRANSFERS_PATH);
        for (int i = 0; i < IMPORTS; ++i) {
            ImportRow import;
            import.download_directory = i < 2 ? QStringLiteral("%1/Müller %2").arg(downloads).arg(i)
                : in("outside/Müller 1");
            library.database.createNewItem(import);
            writeBytesToFile(import.download_directory + QStringLiteral("/trend.prn"),
                             QByteArray::number(import.import_id));
            if (i == 0) {
                SpotCheckRow check;
                check.spot_check_id = 1;
                check.download_directory = import.download_directory;
                library.database.createNewItem(check);
            }
        }
        writeBytesToFile(*library.settings.getSetting(Settings::REPORT_CONFIG_DIR_PATH) +
                             QStringLiteral("/set"),
                         "reports");
        QVERIFY(isWhole(library));
    }

    void aMoveTakesEverythingAlong()
    {
        DataLibrary library;
        start(library);
        const QString oldFolder = folderOf(library);
        const QString download = oldFolder + QStringLiteral("/data_transfers/Müller 1/trend.prn");
        const QDateTime time(QDate(2020, 2, 29), QTime(12, 0));
        QFile file(download);
        QVERIFY(file.open(QIODevice::ReadWrite) && file.setFileTime(time, QFileDevice::FileModificationTime));
        file.close();
        const QString closed = oldFolder + QStringLiteral("/data_transfers");
        QVERIFY(QFile::setPermissions(closed, QFile::ReadOwner | QFile::WriteOwner | QFile::ExeOwner));
        QVERIFY(QFile::setPermissions(library.database.path(), QFile::ReadOwner | QFile::WriteOwner));
        const auto rights = [](const QString &path) { return QFile::permissions(path); };
        const auto before = std::pair(rights(closed), rights(library.database.path()));

        std::async(std::launch::async, [&] { library.copyLibraryTo(in("new")); }).get();
        finishMove(library, in("new"));

        QVERIFY(isWhole(library));
        QCOMPARE(folderOf(library), in("new"));
        for (const ImportRow &import : library.database.getAllItems<ImportRow>())
            QVERIFY(import.download_directory.startsWith(in("new/data_transfers/")));
        QCOMPARE(QFileInfo(in("new/data_transfers/Müller 1/trend.prn")).lastModified(), time);
        QVERIFY(before == std::pair(rights(in("new/data_transfers")), rights(in("new/ostrana_pellum.db"))));
        QVERIFY(QFileInfo::exists(in("outside/Müller 1/trend.prn"))); // it is not the library's to delete
        QCOMPARE(QDir(oldFolder).entryList(QDir::AllEntries | QDir::NoDotAndDotDot),
                 QStringList(QStringLiteral("config")));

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
        const auto work = [this] {
            DataLibrary library;
            try {
                start(library);
            } catch (const SettingsError &) {
                return 0;
            }
            bool isMoved = true;
            try {
                move(library, in("new"));
            } catch (const std::exception &) {
                isMoved = false;
            }
            return isWhole(library) && (folderOf(library) == in("new")) == isMoved ? 0 : 1;
        };

        namespace fs = std::filesystem;
        const QTemporaryDir untouchedFolder(FOLDER_PATTERN);
        const fs::path used = m_folder->path().toStdU16String();
        const fs::path untouched = untouchedFolder.path().toStdU16String();
        fs::copy(used, untouched, fs::copy_options::recursive);
        int change = 0;
        for (;; ++change) {
            const DisturbedEnd end = runDisturbed(work, change, disturbance);
            if (!end.wasDisturbed)
                break;
            const QByteArray where = "change " + QByteArray::number(change);
            if (end.exitCode)
                QVERIFY2(*end.exitCode == 0, where.constData());

            DataLibrary library;
            start(library);
            QVERIFY2(isWhole(library), where.constData());
            QVERIFY2(!QFileInfo::exists(in("new/nelvar_unfinished_move")), where.constData());
            try {
                if (folderOf(library) != in("new"))
                    move(library, in("new"));
            } catch (const struct DataAlreadyExist &) { // the copies have their names already
                move(library, in("other"));
            }
            QVERIFY2(isWhole(library), where.constData());

            library.closeDatabase();
            fs::remove_all(used);
            fs::copy(untouched, used, fs::copy_options::recursive);
        }
        qInfo("%d changes", change);
    }

    // What the settings screen is told, with nothing changed.
    void unsuitableFoldersAreRefused_data()
    {
        QTest::addColumn<LibraryAction>("action");
        QTest::addColumn<QString>("folder");
        QTest::addColumn<QString>("message");
        QTest::addColumn<QString>("status");

        const auto row = [](const char *name, LibraryAction action, const char *folder, const char *message,
                            const char *status) {
            QTest::newRow(name) << action << QString::fromUtf8(folder) << QString::fromUtf8(message)
                                << QString::fromUtf8(status);
        };
        using enum LibraryAction;
        row("no such folder", Change, "missing", LocationCannotBeFoundMsg, LocationCannotBeFound);
        row("a file", Change, "file", LocationCannotBeFoundMsg, LocationCannotBeFound);
        row("no place for its folders", Change, "closed", InsufficientUserAccessMsg, AccessDeniedStatus);
        row("a database in use", Change, "used", FileBeingUsedOtherUser, FileBeingUsedOtherUserStatus);
        row("among the downloads", Change, "link/data_transfers/Müller 1", InvalidDirectorySelectedMsg,
            AccessDeniedStatus);
#ifdef Q_OS_LINUX
        row("a full volume", Change, "/proc", InsufficientStorageSize, InsufficientStorageSizeStatus);
#endif
        row("move: no such folder", Move, "missing", LocationCannotBeFoundMsg, LocationCannotBeFound);
        row("move: no place for its folders", Move, "closed", InsufficientUserAccessMsg_DataMove,
            AccessDeniedStatus);
        row("move: a database", Move, "used", AppSettingMsgConstants::DataAlreadyExist,
            DataAlreadyExistStatus);
        row("move: report configurations", Move, "reports", AppSettingMsgConstants::DataAlreadyExist,
            DataAlreadyExistStatus);
        row("move: the library itself", Move, "link", AppSettingMsgConstants::DataAlreadyExist,
            DataAlreadyExistStatus);
        row("move: among the downloads", Move, "link/data_transfers/Müller 1", InvalidDirectorySelectedMsg,
            AccessDeniedStatus);
        row("move: larger than the volume", Move, "new", InsufficientStorageSize_DataMove,
            InsufficientStorageSizeStatus);
    }
    void unsuitableFoldersAreRefused()
    {
        QFETCH(const LibraryAction, action);
        QFETCH(const QString, folder);
        QFETCH(const QString, message);
        QFETCH(const QString, status);

        DataLibrary library;
        start(library);
        const QString current = folderOf(library);
        writeBytesToFile(in("file"), "x");
        writeBytesToFile(in("closed/config"), "a file of this name");
        QVERIFY(QDir(in("reports/config/report_configuration_set")).mkpath(QStringLiteral(".")));
        QVERIFY(QFile::link(current, in("link")));
        QFile huge(current + QStringLiteral("/data_transfers/huge"));
        QVERIFY(huge.open(QIODevice::WriteOnly));
        if (folder == QLatin1String("new")) // sizes count twice, and this one takes no room
            QVERIFY(huge.resize(QStorageInfo(in("new")).bytesAvailable() / 10 * 6));
        writeBytesToFile(in("used/ostrana_pellum.db"), "x");
        QFile user(in("used/ostrana_pellum.db"));
        QVERIFY(user.open(QIODevice::ReadWrite));
#ifdef Q_OS_LINUX
        struct flock lock {}; // this kind of lock counts as another process's even within this one
        lock.l_type = F_RDLCK;
        QCOMPARE(fcntl(user.handle(), F_OFD_SETLK, &lock), 0);
#endif

        try {
            const QString path = QDir(m_folder->path()).filePath(folder);
            if (action == LibraryAction::Change)
                library.requireSuitableFolder(path, action);
            else
                library.copyLibraryTo(path);
            QFAIL("The folder was accepted");
        } catch (const SettingsError &error) {
            QCOMPARE(error.message, message);
            QCOMPARE(error.status, status);
        }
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
        QCOMPARE(library.importRepo.pageOfImports(0, 10, Qt::AscendingOrder).total, 0);
        QCOMPARE(library.yAxisConfigRepo.getAllYAxisConfigs().size(), charts);
        QCOMPARE(folderOf(library), in("new"));
        QCOMPARE(*library.settings.getSetting(Settings::DATA_TRANSFERS_PATH), in("new/data_transfers"));

        library.changeLibraryTo(first);
        QVERIFY(isWhole(library));
    }

    void databasesOfOtherProgramsLockNobodyOut_data()
    {
        QTest::addColumn<int>("version");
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
        const QByteArray before = readBytesFromFile(path);

        DataLibrary library;
        start(library);
        QVERIFY_EXCEPTION_THROWN(library.changeLibraryTo(in("new")), DatabaseError);
        QVERIFY(isWhole(library));
        DataLibrary next;
        start(next);
        QVERIFY(isWhole(next));
        QCOMPARE(readBytesFromFile(path), before);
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
        QCOMPARE(QFileInfo::exists(in("former")), !areTakenOver);
    }

    void whatCameMeanwhileIsNotLost()
    {
        DataLibrary library;
        start(library);
        const QString files[] = {"data_transfers/late/trend.prn",
                                 "data_transfers/Müller 1/late.prn", // the rest of a download
                                 "config/report_configuration_set/late"};
        for (const QString &file : files) {
            library.copyLibraryTo(in("new"));
            writeBytesToFile(QDir(folderOf(library)).filePath(file), "late");
            QVERIFY_EXCEPTION_THROWN(static_cast<void>(library.finishMove(in("new"))), FileError);
            QVERIFY(isWhole(library));
        }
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
        library.settings.saveSetting(Settings::UNFINISHED_DELETION,
                                     {folderOf(library) + QStringLiteral("/data_transfers/deleted")});
        move(library, in("new"));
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
        library.copyLibraryTo(in("new"));
        QVERIFY(QDir().rename(in("outside"), in("pulled out")));
        QVERIFY_EXCEPTION_THROWN(static_cast<void>(library.finishMove(in("new"))), FileError);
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

    void aMoveCanBeCancelled()
    {
        DataLibrary library;
        start(library);
        std::stop_source stop;
        stop.request_stop();
        QVERIFY_EXCEPTION_THROWN(library.copyLibraryTo(in("new"), stop.get_token()), JobCancelled);
        QVERIFY(isWhole(library));
        QVERIFY(isEmptyDir(in("new")));
    }

    void anotherStartLeavesAMoveAlone()
    {
        DataLibrary library;
        start(library);
        library.copyLibraryTo(in("new"));
        {
            DataLibrary other;
            start(other);
            QVERIFY_EXCEPTION_THROWN(other.copyLibraryTo(in("other")), AppDataFileBeingUsed);
        }
        finishMove(library, in("new"));
        QVERIFY(isWhole(library));
        move(library, in("other"));
        QVERIFY(isWhole(library));
    }

#ifndef Q_OS_WIN // which does not delete what another program has open
    void whatAnotherProgramStoresMeanwhileIsNotLost()
    {
        DataLibrary library;
        start(library);
        std::atomic<int> stored = 0;
        const auto other = std::async(std::launch::async, [&stored, path = library.database.path()] {
            Database database(path);
            database.initDB();
            for (constexpr int ENOUGH = 5000; stored < ENOUGH; ++stored) { // ends with an error before
                database.execute(QStringLiteral("INSERT INTO patient DEFAULT VALUES"));
                QThread::msleep(1); // else nobody else has a turn
            }
        });
        QTRY_VERIFY(stored > 0);
        move(library, in("new"));
        other.wait();
        QCOMPARE(library.database.countItems<PatientRow>(QStringLiteral("1")), stored.load());
    }
#endif

    void aLibraryThatIsGoneIsNotReplaced()
    {
        const QString folder = appDataDir();
        SettingsStore settings(userAppSettingsFilePath());
        settings.saveSettings(std::pair(Settings::USER_DEFINED_APP_DATA_PATH, in("stick")),
                              std::pair(Settings::LOCAL_DB_PATH, in("stick/ostrana_pellum.db")),
                              std::pair(Settings::DATA_TRANSFERS_PATH, in("stick/data_transfers")));
        QVERIFY_EXCEPTION_THROWN(DataLibrary().openSettings(), AppDataInsufficientDataLibraryLocation);
        QVERIFY(!QFileInfo::exists(in("stick")));

        // The user looks for it and finds it, under another name.
        QVERIFY(QDir().rename(folder, in("found")));
        QVERIFY(QDir().mkpath(appConfigDir()));
        DataLibrary library;
        library.changeLibraryTo(in("found"));
        QVERIFY(isWhole(library));
    }

    void startUpSaysWhatItCannotUse()
    {
        writeBytesToFile(in("file"), "x");
        DataLibrary library;
        library.settings.saveSetting(Settings::DATA_TRANSFERS_PATH, in("file/downloads"));
        library.settings.removeSetting(Settings::DATE_TIME_FORMAT);
        QVERIFY_EXCEPTION_THROWN(library.openSettings(), DataLibraryPermissionsError);
        QVERIFY(
            library.settings.getSetting(Settings::DATE_TIME_FORMAT)); // the program goes on with another one
        library.settings.saveSetting(Settings::USER_DEFINED_APP_DATA_PATH, in("file/library"));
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
        QCOMPARE(readBytesFromFile(userAppSettingsFilePath() + QStringLiteral(".bad")),
                 QByteArray("no settings"));
    }

private:
    QString in(const char *path) const
    {
        return m_folder->filePath(QString::fromUtf8(path));
    }

    std::unique_ptr<QTemporaryDir> m_folder;
};

QTEST_GUILESS_MAIN(DataLibraryTest)
#include "DataLibraryTest.moc"
