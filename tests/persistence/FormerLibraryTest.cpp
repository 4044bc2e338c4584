/*
 * Checks when takeOverFormerPaths lets a first start go on with the library folder and downloads
 * of a former program. Each data row names what to create in a temporary home, which APPDATA
 * points to, and the test compares the returned value and the stored paths with the row's
 * expectation. Nothing may be taken over twice.
 */
#include "persistence/formergeneration/FormerLibrary.h"

#include "foundation/Configuration.h"
#include "foundation/FileHelper.h"
#include "support/FormerDatabase.h"

#include <QtTest>

class FormerLibraryTest : public QObject {
    Q_OBJECT

private slots:
    void aFirstStartGoesOnWithTheFormerDownloads_data()
    {
        QTest::addColumn<QStringList>("present"); // names with an ending are files
        QTest::addColumn<QString>("downloads");   // taken over; empty: nothing is

        // With both folders present, data_transfers_v5 wins over data_transfers.
        QTest::newRow("both kinds of downloads")
            << QStringList{"former/data_transfers_v5/", "former/data_transfers/"} << "data_transfers_v5";
        QTest::newRow("old downloads") << QStringList{"former/data_transfers/"} << "data_transfers";
        QTest::newRow("no downloads") << QStringList{"former/"} << "";
        // A plain file named Nelvar occupies the path that the library folder would need, so the
        // paths stay as they were although downloads exist.
        QTest::newRow("no place for the library")
            << QStringList{"former/data_transfers/", "former/Nelvar"} << "";
        // The file lies exactly where LOCAL_DB_PATH points, so the current library counts as used
        // and keeps its paths.
        QTest::newRow("library in use")
            << QStringList{"former/data_transfers/", "library/ostrana_pellum.db"} << "";
    }

    void aFirstStartGoesOnWithTheFormerDownloads()
    {
        QFETCH(QStringList, present);
        QFETCH(QString, downloads);
        const QTemporaryDir home;
        qputenv("APPDATA", home.path().toUtf8());
        writeFormerSettings(formerAppDataDir() +
                                QStringLiteral("/#SharedObjects/PellumDesktop.swf/app_settings.sol"),
                            home.filePath(QStringLiteral("former")));
        for (const QString &name : present) {
            // The trailing slash decides: former/Nelvar has none and becomes a file.
            if (name.endsWith(QLatin1Char('/')))
                QVERIFY(QDir().mkpath(home.filePath(name)));
            else
                writeBytesToFile(home.filePath(name), "content");
        }
        SettingsStore settings(home.filePath(QStringLiteral("config.cfg")));
        const QString library = home.filePath(QStringLiteral("library"));
        QVERIFY(QDir().mkpath(library));
        settings.saveSetting(Settings::LIBRARY_FOLDER, library);
        settings.saveSetting(Settings::LOCAL_DB_PATH, library + QStringLiteral("/ostrana_pellum.db"));
        settings.saveSetting(Settings::DATA_TRANSFERS_PATH, library + QStringLiteral("/data_transfers"));

        const bool isTakenOver = !downloads.isEmpty();
        QCOMPARE(takeOverFormerPaths(settings), isTakenOver);
        const QString formerFolder = home.filePath(QStringLiteral("former/"));
        QCOMPARE(*settings.getSetting(Settings::LIBRARY_FOLDER),
                 isTakenOver ? formerFolder + QStringLiteral("Nelvar") : library);
        QCOMPARE(*settings.getSetting(Settings::DATA_TRANSFERS_PATH),
                 isTakenOver ? formerFolder + downloads : library + QStringLiteral("/data_transfers"));

        // Holds for all rows: after a takeover the second call finds nothing to do, and a refused
        // one stays refused.
        QVERIFY(!takeOverFormerPaths(settings)); // once
    }

    void aComputerWithoutTheFormerGeneration()
    {
        const QTemporaryDir home;
        qputenv("APPDATA", home.path().toUtf8());
        SettingsStore settings(home.filePath(QStringLiteral("config.cfg")));
        // No former settings were written here, so the call must also leave LIBRARY_FOLDER unset
        // rather than store a default.
        QVERIFY(!takeOverFormerPaths(settings));
        QVERIFY(!settings.getSetting(Settings::LIBRARY_FOLDER));
    }
};

QTEST_GUILESS_MAIN(FormerLibraryTest)
#include "FormerLibraryTest.moc"
