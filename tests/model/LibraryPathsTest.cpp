/*
 * Opens one library under changing paths and checks that its recordings still load and that
 * deleting an import removes the right files. A helper renames the library's folder, gives each
 * path its own settings and opens it like a newly started program. The tests store downloads
 * through one such opening and count or delete them through another. An opening has to be closed
 * before the folder is renamed for the next path, which is why most of them live for a single
 * statement.
 */
#include "foundation/FileHelper.h"
#include "model/ImportDeletion.h"
#include "model/SelectedSessions.h"
#include "support/SessionRecordFile.h"
#include "support/StoredDownload.h"
#include "support/TestAppData.h"

#include <filesystem>

// What one program stores in a library, another one finds there.
class LibraryPathsTest : public QObject {
    Q_OBJECT

private slots:
    // The folder starts under a name that no test asks for, so the first opening already renames
    // it.
    void init()
    {
        m_data.emplace();
        m_path = in("new");
        QVERIFY(QDir().mkdir(m_path));
    }

    // "N:" on one and "P:" on the other, which do not know each other's drives.
    void computersMayKnowItByDifferentPaths()
    {
        const qint64 first = import(*openAs("n"));
        const qint64 second = import(*openAs("p"));
        for (const char *path : {"n", "p"})
            QCOMPARE(recordingsThatOpen(*openAs(path)), 2);
        // Each import is deleted under the other path than the one it was stored under. Looking
        // for files only at the path known when they were stored would miss them.
        QCOMPARE(deleteImports(*openAs("p"), {first}), QStringList());
        QCOMPARE(recordingsThatOpen(*openAs("p")), 1);
        QCOMPARE(deleteImports(*openAs("n"), {second}), QStringList());
        // Rows that are gone do not prove that the files are. Only the empty folder shows that
        // both downloads were removed.
        QVERIFY(isEmptyDir(openAs("n")->dataTransfers()));
    }

    // Its rows name the original's downloads, which are still there.
    void aCopyMadeByHandHasItsOwnFiles()
    {
        const qint64 first = import(*openAs("original"));
        const qint64 second = import(*openAs("original"));
        // UTF-16 strings keep the paths intact whatever the system's narrow encoding is.
        std::filesystem::copy(in("original").toStdU16String(), in("copy").toStdU16String(),
                              std::filesystem::copy_options::recursive);
        DataLibrary copy;
        copy.openSettings();
        copy.changeLibraryTo(in("copy"));
        // The copy deletes its first download, and the original must still open both. Then the
        // original deletes both, and the copy must still open its second one. A deletion that
        // followed the stored path into the other folder would break one of the two counts.
        QCOMPARE(deleteImports(copy, {first}), QStringList());
        const auto original = openAs("original");
        QCOMPARE(recordingsThatOpen(*original), 2);
        QCOMPARE(deleteImports(*original, {first, second}), QStringList());
        QCOMPARE(recordingsThatOpen(copy), 1);
    }

private:
    QString in(const char *path) const { return m_data->folder.filePath(QLatin1String(path)); }

    // There is one library, and this is its only path until the next call.
    std::unique_ptr<DataLibrary> openAs(const char *path)
    {
        // After init, a call with "n" renames the folder "new" to "n" and remembers the new path.
        // A second call with "n" leaves the folder alone, so a library may stay open across it.
        if (m_path != in(path))
            QDir().rename(std::exchange(m_path, in(path)), in(path));
        // The settings lie beside the library and not in it, so they are not renamed with it and
        // each path finds its own again. The variable has to be set before openSettings.
        qputenv("APPDATA", QFile::encodeName(m_path + QStringLiteral(" settings")));
        auto library = std::make_unique<DataLibrary>();
        library->openSettings();
        library->changeLibraryTo(m_path);
        return library;
    }

    // Each download of the monitor holds the same spot check.
    static qint64 import(DataLibrary &library)
    {
        return storeDownload(library, [](const QString &folder) {
            const QString serialNumber = QStringLiteral("1000012345");
            writeTavrekDownload(folder, {.sessions = {{50}}, .serialNumber = serialNumber});
            writeSessionRecords(folder + QStringLiteral("/Trend"),
                                {.records = {{SpotCheckConstants::VITAL_SIGN_SPOTCHECK_INFO_TYPE,
                                              vitalSignsPayload({{"Tandel", {pulse(60)}}}), 40}},
                                 .serialNumber = serialNumber});
        });
    }

    // None when a spot check does not.
    static int recordingsThatOpen(DataLibrary &library)
    {
        std::vector<SpotCheckSession> checks;
        for (const SpotCheckRow &check : library.spotCheckRepo.getAllSpotChecks())
            checks.push_back({check, {}});
        // Spot checks are loaded from the files too. Returning 0 here makes their failure visible
        // in the one number that the tests compare.
        if (loadSpotChecks(library, checks).spotChecks.empty())
            return 0;
        const std::vector<qint64> ids = allSessions(library);
        // A recording counts when its trend really loads from its folder. Its row alone is not
        // enough.
        return static_cast<int>(std::ranges::count_if(ids, [&](qint64 id) {
            return loadTrend(readSelectedContinuousSessions(library, {id})->folder).trend != nullptr;
        }));
    }

    std::optional<TestAppData> m_data;
    // Where the library's folder is at present; the next rename starts from here.
    QString m_path;
};

QTEST_GUILESS_MAIN(LibraryPathsTest)
#include "LibraryPathsTest.moc"
