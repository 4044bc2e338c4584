/*
 * Checks how stored download paths are matched with the folders of a library on disk. initTestCase
 * builds one tree of folders and links that the later tests share, and the data tables name places
 * in it through in(). The tests cover moving rows to a new folder, finding downloads that no row
 * needs any more, choosing where a download is read from, and the form in which a chosen folder is
 * stored. Paths count by the folder they lead to, so links, ".." and similar names matter
 * throughout.
 */
#include "persistence/StoredPaths.h"

#include <QtTest>

class StoredPathsTest : public QObject {
    Q_OBJECT

private slots:
    // A library whose downloads lie in "lib/data_transfers", with a link to it and a folder of a similar
    // name.
    void initTestCase()
    {
        for (const char *folder : {"lib/data_transfers/a", "lib/data_transfers_v5/a", "a\\b/data_transfers",
                                   "original/data_transfers/a"})
            QVERIFY(QDir(m_folder.path()).mkpath(QString::fromUtf8(folder)));
        QVERIFY(QFile::link(in("lib"), in("link")));
        // Through this link "lib/data_transfers/elsewhere/a" reads like a download, while the
        // folder itself lies in "lib/data_transfers_v5".
        QVERIFY(QFile::link(in("lib/data_transfers_v5"), in("lib/data_transfers/elsewhere")));
    }

    void rowsFollowTheirDownloads_data()
    {
        QTest::addColumn<QString>("stored");
        QTest::addColumn<QString>("expected");

        const auto row = [this](const char *name, const char *stored, const char *expected) {
            QTest::newRow(name) << in(stored) << in(expected);
        };
        row("below", "lib/data_transfers/a", "new/a");
        row("far below", "lib/data_transfers/a/b c", "new/a/b c");
        row("the folder itself", "lib/data_transfers", "new");
        row("deleted meanwhile", "lib/data_transfers/gone", "new/gone");
        row("through a link", "link/data_transfers/a", "new/a");
        row("through ..", "lib/../lib/./data_transfers//a", "new/a");
        row("a link inside, which was copied", "lib/data_transfers/elsewhere/a", "new/elsewhere/a");
        row("a longer name", "lib/data_transfers_v5/a", "lib/data_transfers_v5/a");
        row("out again through ..", "lib/data_transfers/../other", "lib/data_transfers/../other");
        // There is no folder "other". This row is moved all the same because the downloads contain
        // "a"; the next one stays because they contain no "b".
        row("by another path", "other/lib/data_transfers/a", "new/a");
        row("the name further down", "other/lib/data_transfers/b", "other/lib/data_transfers/b");
#ifndef Q_OS_WIN
        // On Windows a backslash separates folders, so it could not be part of a name as in the
        // second of these rows.
        row("separators of another system", "lib\\data_transfers\\a", "new/a");
        row("a backslash in a name", "a\\b/data_transfers", "a\\b/data_transfers");
#endif
        // This row and the next do without the helper, as in() would make their paths absolute.
        QTest::newRow("not absolute")
            << QStringLiteral("data_transfers/a") << QStringLiteral("data_transfers/a");
        QTest::newRow("none") << QString() << QString();
    }
    void rowsFollowTheirDownloads()
    {
        QFETCH(const QString, stored);
        QFETCH(const QString, expected);

        Database database(in("test.db"));
        database.openOrCreate();
        // The database file outlives a row of the table and the spot check has the fixed key 1, so
        // the one from the row before has to go first.
        database.execute(QStringLiteral("DELETE FROM spot_check"));
        ImportRow import{.download_directory = stored};
        ContinuousSessionRow session{.download_directory = stored};
        SpotCheckRow check{.spot_check_id = 1, .download_directory = stored};
        database.createNewItem(import);
        database.createNewItem(session);
        database.createNewItem(check);

        // The old folder is given through the link and with a slash at its end, while most rows
        // name it differently. Comparing the plain texts would miss them.
        updateDownloadDirectories(database, in("link/data_transfers/"), in("new"));

        const QString native = QDir::toNativeSeparators(expected);
        QCOMPARE(database.getItemFromPrimaryKey<ImportRow>(import.import_id)->download_directory, native);
        QCOMPARE(database.getItemFromPrimaryKey<ContinuousSessionRow>(session.continuous_session_id)
                     ->download_directory,
                 native);
        QCOMPARE(database.getItemFromPrimaryKey<SpotCheckRow>(check.spot_check_id)->download_directory,
                 native);
    }

    void onlyWhatNobodyNeedsIsUnused_data()
    {
        QTest::addColumn<QString>("deleted");
        QTest::addColumn<QString>("left"); // named by a spot check
        QTest::addColumn<QStringList>("unused");

        const QStringList none;
        const QStringList a{in("lib/data_transfers/a")};
        const auto row = [this](const char *name, const char *deleted, const char *left,
                                const QStringList &unused) {
            QTest::newRow(name) << in(deleted) << in(left) << unused;
        };
        // "ab" merely begins like "a", so it does not keep "a" in use.
        row("a download", "lib/data_transfers/a", "lib/data_transfers/ab", a);
        row("through a link", "link/data_transfers/a", "lib/data_transfers/b", a);
        row("needed", "lib/data_transfers/a", "lib/data_transfers/a", none);
        row("needed through a link", "lib/data_transfers/a", "link/data_transfers/./a", none);
        row("needed by another path", "lib/data_transfers/a", "other/data_transfers/a", none);
        // A spot check that names a folder inside the deleted one, or the one around it, still
        // needs these files, so nothing is unused.
        row("in it", "lib/data_transfers/a", "link/data_transfers/a/b", none);
        row("around it", "lib/data_transfers/a/b", "lib/data_transfers/a", none);
        row("all downloads", "lib/data_transfers", "lib/data_transfers/a", none);
        // Naming the folder of all downloads does not count as needing each of them; otherwise
        // such a row would keep every download.
        row("a row that names all downloads", "lib/data_transfers/a", "lib/data_transfers", a);
        row("elsewhere", "lib/data_transfers_v5/a", "lib/data_transfers/a", none);
        row("elsewhere through a link", "lib/data_transfers/elsewhere/a", "lib/data_transfers/a", none);
        row("elsewhere through ..", "lib/data_transfers/../data_transfers_v5", "lib/data_transfers/a", none);
        QTest::newRow("not absolute") << QStringLiteral("a") << QString() << none;
        QTest::newRow("none") << QString() << QString() << none;
    }
    void onlyWhatNobodyNeedsIsUnused()
    {
        QFETCH(const QString, deleted);
        QFETCH(const QString, left);
        Database database(in("unused.db"));
        database.openOrCreate();
        database.execute(QStringLiteral("DELETE FROM spot_check"));
        SpotCheckRow check{.spot_check_id = 1, .download_directory = left};
        database.createNewItem(check);
        // The folder is passed twice and must be listed once, by its path below "lib", although
        // the library is given through the link.
        QTEST(unusedDownloads(database, in("link/data_transfers"), {deleted, deleted}).inLibrary, "unused");
        // With no folder of downloads given, nothing counts as lying in the library.
        QCOMPARE(unusedDownloads(database, QString(), {deleted}).inLibrary, QStringList());
    }

    // In "lib/data_transfers", where there is "a".
    void theLibrarysOwnDownloadComesFirst_data()
    {
        QTest::addColumn<QString>("stored");
        QTest::addColumn<QString>("found");

        const auto row = [this](const char *name, const char *stored, const char *found) {
            QTest::newRow(name) << in(stored) << in(found);
        };
        row("its own", "lib/data_transfers/b", "lib/data_transfers/b");
        row("by a path that this computer does not know", "n/data_transfers/a", "lib/data_transfers/a");
        // The original still has its "a", yet the copy's own is preferred. For "b", which "lib"
        // lacks, the stored path stands.
        row("of the original that it is a copy of", "original/data_transfers/a", "lib/data_transfers/a");
        row("far below", "n/data_transfers/a/b c", "lib/data_transfers/a/b c");
        row("of another library alone", "original/data_transfers/b", "original/data_transfers/b");
        row("of no library", "original/a", "original/a");
        // The "/." leads to the same folder, but it keeps the library's own "a" from being put in
        // its place. pathToStore is what adds it.
        row("chosen by the user", "original/data_transfers/a/.", "original/data_transfers/a/.");
        QTest::newRow("of another system")
            << QStringLiteral("N:\\lib\\data_transfers\\a") << in("lib/data_transfers/a");
    }
    void theLibrarysOwnDownloadComesFirst()
    {
        QFETCH(const QString, stored);
        QTEST(placeOfDownload(stored, in("lib/data_transfers")), "found");
    }

    // It may have the download, and another library's is not shown in its place.
    void aShareThatIsGoneKeepsItsDownloads()
    {
        // "gone" was not created, so nothing can be found there. The path is still moved below it,
        // even though "lib/data_transfers/a" exists.
        QCOMPARE(placeOfDownload(in("lib/data_transfers/a"), in("gone/data_transfers")),
                 in("gone/data_transfers/a"));
    }

    void aChosenFolderIsReadWhereItLies()
    {
        const QString downloads = in("lib/data_transfers");
        // The library has an "a" as well, which placeOfDownload would prefer, so "/." is added.
        // For "b" there is no such clash, and a folder of the library itself is stored plainly,
        // without the link.
        QCOMPARE(pathToStore(in("original/data_transfers/a"), downloads), in("original/data_transfers/a/."));
        QCOMPARE(pathToStore(in("original/data_transfers/b"), downloads), in("original/data_transfers/b"));
        QCOMPARE(pathToStore(in("link/data_transfers/a"), downloads), in("lib/data_transfers/a"));
    }

private:
    QString in(const char *path) const
    {
        // filePath joins the texts and leaves "..", links and doubled slashes as they are, which
        // the tables rely on.
        return m_folder.filePath(QString::fromUtf8(path));
    }

    QTemporaryDir m_folder;
};

QTEST_GUILESS_MAIN(StoredPathsTest)
#include "StoredPathsTest.moc"
