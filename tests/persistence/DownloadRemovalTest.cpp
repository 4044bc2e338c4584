/*
 * Checks which download folders are still there after another start of the program. init starts a
 * library, notes a folder through NewDownload and writes half a download into it. Each test then
 * saves, keeps or abandons the download, starts a second library and looks for the folder.
 * Destroying m_download stands for the end of the program that was writing.
 */
#include "persistence/DownloadRemoval.h"
#include "LibraryFixture.h"

// A download has no rows until its import is saved. Nobody may take it for one that was broken off.
class DownloadRemovalTest : public LibraryTest {
    Q_OBJECT

private slots:
    void init()
    {
        begin();
        start(m_library.emplace());
        m_download.emplace(m_library->settings);
        m_place = m_library->dataTransfers() + QStringLiteral("/1700000000000");
        m_download->willMake(m_place);
        writeBytesToFile(m_place + QStringLiteral("/Trend/InfoTrend.dat"), "half");
    }

    void whatIsStillWrittenStays()
    {
        startAnother();
        QVERIFY(QFileInfo::exists(m_place));
        m_download.reset(); // its program has ended
        startAnother();
        QVERIFY(!QFileInfo::exists(m_place));
        QVERIFY(isNothingNoted());
    }

    void whatWasSavedStays_data()
    {
        QTest::addColumn<bool>("isKept");
        QTest::newRow("usually") << true;
        QTest::newRow("also when the program ended right after it") << false;
    }
    void whatWasSavedStays()
    {
        QFETCH(const bool, isKept);
        m_library->importRepo.createImport({.download_directory = m_place});
        if (isKept)
            m_download->keep();
        // keep takes the note away at once. Without it the note outlives the program, and the next
        // start has to see that an import uses the folder, drop the note and leave the files.
        QCOMPARE(isNothingNoted(), isKept);
        m_download.reset();
        startAnother();
        QVERIFY(QFileInfo::exists(m_place));
        QVERIFY(isNothingNoted());
    }

    void whatTheUserChoseHimselfStays()
    {
        m_download.reset();
        keepFolder(m_library->settings, m_place);
        startAnother();
        QVERIFY(QFileInfo::exists(m_place));
    }

    // Somebody else was faster to make a folder of this name.
    void whatIsNotOursStays()
    {
        // The note now names the folder ending in _1, so the one at m_place counts as somebody
        // else's.
        m_download->willMake(m_place + QStringLiteral("_1"));
        m_download.reset();
        startAnother();
        QVERIFY(QFileInfo::exists(m_place));
    }

private:
    static void startAnother()
    {
        DataLibrary other;
        start(other);
    }
    // The folder to be removed is noted under this setting; no value means that nothing is left to
    // delete.
    bool isNothingNoted() const { return !m_library->settings.getSetting(Settings::UNFINISHED_DELETION); }

    std::optional<DataLibrary> m_library;
    std::optional<NewDownload> m_download;
    QString m_place;
};

QTEST_GUILESS_MAIN(DownloadRemovalTest)
#include "DownloadRemovalTest.moc"
