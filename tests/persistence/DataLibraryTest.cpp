#include "persistence/DataLibrary.h"
#include "persistence/SettingsErrors.h"
#include "persistence/SettingsTexts.h"
#include "support/DisturbedProcess.h"

#include "foundation/FileHelper.h"

#include <QtTest>
#include <filesystem>

using namespace AppSettingMsgConstants;
using namespace AppSettingStatusConstants;

namespace {

constexpr int IMPORTS = 3;

// What the user sees of a library: imports and spot checks that open, and the report configurations.
bool isWhole(DataLibrary &library)
{
    const auto opens = [](const QString &downloadFolder) {
        return readBytesFromFile(downloadFolder + QStringLiteral("/trend.prn")) ==
               QFileInfo(downloadFolder).fileName().toUtf8();
    };
    const auto imports = library.database.getAllItems<ImportVM>();
    const auto checks = library.database.getAllItems<SpotCheckVM>();
    const QString reports = *library.settings.getSetting(Settings::REPORT_CONFIG_DIR_PATH);
    return imports.size() == IMPORTS && checks.size() == 1 && opens(checks.front().download_directory) &&
           std::all_of(imports.begin(), imports.end(),
                       [&](const ImportVM &row) { return opens(row.download_directory); }) &&
           readBytesFromFile(reports + QStringLiteral("/set")) == "reports";
}

void start(DataLibrary &library)
{
    library.initAppSettingsAndDirectories();
    library.initPersistenceStore();
}

QString folderOf(const DataLibrary &library)
{
    return *library.settings.getSetting(Settings::USER_DEFINED_APP_DATA_PATH);
}

void move(DataLibrary &library, const QString &folder)
{
    library.moveDataLibraryLocation(folder);
    removeLibraryData(library.finalizeMoveData(folder));
}

} // namespace

Q_DECLARE_METATYPE(Disturbance)

class DataLibraryTest : public QObject {
    Q_OBJECT

private slots:
    // A library at the place that a first start gives it.
    void init()
    {
        // In memory where that is possible: hundreds of moves wait for the disk otherwise.
        m_folder = std::make_unique<QTemporaryDir>(QStringLiteral("/dev/shm/nelvar-XXXXXX"));
        if (!m_folder->isValid())
            m_folder = std::make_unique<QTemporaryDir>();
        qputenv("APPDATA", QFile::encodeName(in("appdata")));
        QVERIFY(QDir(m_folder->path()).mkdir(QStringLiteral("new")));

        DataLibrary library;
        start(library);
        const QString downloads = *library.settings.getSetting(Settings::DATA_TRANSFERS_PATH);
        for (int i = 0; i < IMPORTS; ++i) {
            const QString name = QStringLiteral("Müller %1").arg(i);
            writeBytesToFile(downloads + QStringLiteral("/%1/trend.prn").arg(name), name.toUtf8());
            ImportVM import;
            import.download_directory = downloads + QLatin1Char('/') + name;
            library.database.createNewItem(import);
            if (i == 0) {
                SpotCheckVM check;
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

        move(library, in("new"));

        QVERIFY(isWhole(library));
        QCOMPARE(folderOf(library), in("new"));
        for (const ImportVM &import : library.database.getAllItems<ImportVM>())
            QVERIFY(import.download_directory.startsWith(in("new/data_transfers/")));
        QCOMPARE(QFileInfo(in("new/data_transfers/Müller 1/trend.prn")).lastModified(), time);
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
        if (!CAN_DISTURB_PROCESSES)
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
        const fs::path used = in("").toStdU16String();
        const fs::path untouched = (m_folder->path() + QStringLiteral("-untouched")).toStdU16String();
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
            if (folderOf(library) != in("new"))
                move(library, in("new"));
            QVERIFY2(isWhole(library), where.constData());

            library.closeDatabase();
            fs::remove_all(used);
            fs::copy(untouched, used, fs::copy_options::recursive);
        }
        fs::remove_all(untouched);
        qInfo("%d changes", change);
    }

private:
    QString in(const char *path) const { return m_folder->filePath(QString::fromUtf8(path)); }

    std::unique_ptr<QTemporaryDir> m_folder;
};

QTEST_GUILESS_MAIN(DataLibraryTest)
#include "DataLibraryTest.moc"
