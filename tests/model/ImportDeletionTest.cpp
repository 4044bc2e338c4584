/*
 * Deletes imports and looks at what becomes of their folders. One test disturbs the deletion at
 * each of its changes to the disk in turn, starts the library again and demands that database and
 * files agree. The other checks that folders outside the library are left alone and when they are
 * reported. A library has to be started, settings before database, ahead of any other use.
 */
#include "model/ImportDeletion.h"
#include "foundation/FileHelper.h"
#include "support/DisturbedProcess.h"
#include "support/TestModel.h"

#include <QtTest>
#include <filesystem>

Q_DECLARE_METATYPE(Disturbance)

// What a deletion does to files. What it does to spot checks is told in RepeatedDownloadsTest.
class ImportDeletionTest : public QObject {
    Q_OBJECT

private slots:
    // Whatever happens at any of its changes to the disk: at the next start all of the recording is there or
    // nothing.
    void aDeletionIsFinishedOrNotBegun_data()
    {
        QTest::addColumn<Disturbance>("disturbance");
        QTest::newRow("being killed") << Disturbance::Kill;
        QTest::newRow("a full disk") << Disturbance::Refuse;
    }
    void aDeletionIsFinishedOrNotBegun()
    {
        QFETCH(const Disturbance, disturbance);
        // Disturbing a process needs help from the system, which is not to be had everywhere.
        if (!canDisturbProcesses())
            QSKIP("Not on this system");
        const TestAppData data;
        // The library lives only inside the lambda, so it is closed before its folder is copied
        // below.
        const qint64 deleted = [] {
            DataLibrary library;
            start(library);
            addImport(library, downloadsOf(library) + QStringLiteral("/kept"));
            return addImport(library, downloadsOf(library) + QStringLiteral("/deleted"));
        }();
        // Opens a library of its own, as a freshly started program would, and takes nothing but
        // the id from outside.
        const auto work = [deleted] {
            DataLibrary library;
            start(library);
            return static_cast<int>(deleteImports(library, {deleted}).size());
        };

        namespace fs = std::filesystem;
        // Every round begins from this copy, so that a disturbance never meets the remains of the
        // one before.
        const QTemporaryDir untouchedFolder;
        const fs::path used = data.folder.path().toStdU16String();
        const fs::path untouched = untouchedFolder.path().toStdU16String();
        fs::copy(used, untouched, fs::copy_options::recursive);
        int deletions = 0;
        int change = 0;
        // The number tells which change is disturbed, counting from 0. If a deletion made 12
        // changes, rounds 0 to 11 would be disturbed, and round 12 would run through and end the
        // loop with change at 12.
        for (;; ++change) {
            if (!runDisturbed(work, change, disturbance).wasDisturbed)
                break;
            DataLibrary library;
            start(library);
            const QByteArray where = "change " + QByteArray::number(change);
            // The database decides what is expected of the files: with the row gone the folder
            // must be gone too, and with the row present its content must be there.
            const bool isGone = !library.importRepo.getImport(deleted);
            deletions += isGone;
            QVERIFY2(QDir(downloadsOf(library)).entryList(QDir::AllEntries | QDir::NoDotAndDotDot) ==
                         (isGone ? QStringList{"kept"} : QStringList{"deleted", "kept"}),
                     where.constData());
            QVERIFY2(isGone || QFileInfo::exists(downloadsOf(library) + QStringLiteral("/deleted/sub/trend")),
                     where.constData());
            // Whichever way it went, a start must leave no deletion pending.
            QVERIFY2(!library.settings.getSetting(Settings::UNFINISHED_DELETION), where.constData());

            // The files are replaced while the library object still exists, so its database has to
            // be closed first.
            library.closeDatabase();
            fs::remove_all(used);
            fs::copy(untouched, used, fs::copy_options::recursive);
        }
        // Early disturbances must leave the recording and late ones must find it deleted;
        // otherwise one of the two outcomes was never tested.
        QVERIFY(deletions > 0 && deletions < change);
    }

    // Nobody knows who else needs what lies elsewhere.
    void filesOutsideTheLibraryStay()
    {
        TestModel model;
        const QString elsewhere = model.folder.filePath(QStringLiteral("stick"));
        const qint64 first = addImport(model.library, elsewhere);
        const qint64 second = addImport(model.library, elsewhere);
        const qint64 all = addImport(model.library, QDir::rootPath());
        const qint64 gone = addImport(model.library, model.folder.filePath(QStringLiteral("gone")));
        QVERIFY(QDir(model.folder.filePath(QStringLiteral("gone"))).removeRecursively());

        // Nothing is reported: the second import still uses the first one's folder, the root
        // directory is not named, and the last folder no longer exists.
        QCOMPARE(deleteImports(model.library, {first, all, gone}), QStringList());
        // With its last import gone, the folder is named to the caller but stays on the disk.
        QCOMPARE(deleteImports(model.library, {second}), QStringList{elsewhere});
        QVERIFY(QFileInfo::exists(elsewhere + QStringLiteral("/sub/trend")));
    }

private:
    static void start(DataLibrary &library)
    {
        library.openSettings();
        library.openDatabase();
    }
    // Needs opened settings that contain the path, because the optional is dereferenced unchecked.
    static QString downloadsOf(const DataLibrary &library)
    {
        return *library.settings.getSetting(Settings::DATA_TRANSFERS_PATH);
    }
    static qint64 addImport(DataLibrary &library, const QString &folder)
    {
        // For the root directory this would write into the real file system, so that import gets
        // no file.
        if (folder != QDir::rootPath())
            writeBytesToFile(folder + QStringLiteral("/sub/trend"), "trend");
        return library.importRepo.createImport({.download_directory = folder}).import_id;
    }
};

QTEST_GUILESS_MAIN(ImportDeletionTest)
#include "ImportDeletionTest.moc"
