#include "model/ImportStore.h"
#include "model/TrendLoader.h"
#include "support/SessionRecordFile.h"
#include "support/TavrekFolder.h"
#include "support/TestModel.h"

#include <QtTest>

namespace {

constexpr int SAMPLES = 50; // up to second 100 of the monitor's counter
constexpr qint32 CLOCK_SEC = 1'600'000'000;
const QString SERIAL = QStringLiteral("1000012345");

struct Monitor {
    qint32 clockSec = CLOCK_SEC;                                              // at the last sample
    std::vector<std::pair<qint32, int>> pulses{{40, 61}, {50, 62}, {60, 63}}; // spot checks by the counter
    QString serialNumber = SERIAL;
};

} // namespace

// A monitor hands out its spot checks with every download.
class RepeatedDownloadsTest : public QObject {
    Q_OBJECT

private slots:
    void init() { m_model.emplace(); }
    void cleanup() { m_model.reset(); }

    void eachCheckIsStoredOnce_data()
    {
        QTest::addColumn<int>("drift"); // of the clock, from one download to the next
        QTest::addColumn<QString>("serialNumber");
        QTest::addColumn<bool>("isFolderThere");
        QTest::addColumn<int>("stored");
        QTest::newRow("the clock goes right") << 0 << SERIAL << true << 5;
        QTest::newRow("a second off") << 1 << SERIAL << true << 5;
        QTest::newRow("as far as from one check to the next") << 10 << SERIAL << true << 5;
        QTest::newRow("summer time") << 3600 << SERIAL << true << 5;
        QTest::newRow("perhaps another monitor") << 1 << QString() << true << 12;
        QTest::newRow("nothing to compare with") << 1 << SERIAL << false << 12;
    }
    void eachCheckIsStoredOnce()
    {
        QFETCH(int, drift);
        QFETCH(QString, serialNumber);
        QFETCH(bool, isFolderThere);
        Monitor monitor{.serialNumber = serialNumber};
        for (const qint32 newCheckSec : {0, 80, 90}) {
            if (newCheckSec > 0)
                monitor.pulses.emplace_back(newCheckSec, 62);
            const ImportVM import = download(monitor);
            monitor.clockSec += drift;
            if (!isFolderThere)
                QVERIFY(QDir(import.download_directory).removeRecursively());
        }
        QTEST(static_cast<int>(checks().size()), "stored");
    }

    // After a reset, say.
    void otherMeasurementsAreOtherChecks()
    {
        download({});
        download({.clockSec = CLOCK_SEC + 1, .pulses = {{40, 61}, {50, 99}, {61, 63}}});
        QCOMPARE(checks().size(), size_t(5));
    }

private:
    ImportVM download(const Monitor &monitor)
    {
        DataLibrary &library = m_model->library;
        const QString folder = *library.settings.getSetting(Settings::DATA_TRANSFERS_PATH) +
                               QStringLiteral("/%1").arg(++m_downloads);
        TrendDataVM info;
        info.downloadTimeMS = (CLOCK_SEC + m_downloads * 60) * qint64(1000);
        info.serialNumber = monitor.serialNumber;
        writeTavrekDownload(folder,
                            {.sessions = {{SAMPLES}},
                             .lastCaptureSec = monitor.clockSec,
                             .serialNumber = monitor.serialNumber},
                            info);
        SessionRecordFile file{.records = {}, .serialNumber = monitor.serialNumber};
        for (const auto &[counterSec, pulse] : monitor.pulses) {
            file.records.push_back(
                {SpotCheckConstants::VITAL_SIGN_SPOTCHECK_INFO_TYPE,
                 vitalSignsPayload({{"Tandel", {{18458, 2720, static_cast<double>(pulse)}}}}), counterSec});
        }
        writeSessionRecords(folder + QStringLiteral("/Trend"), file);
        const SavedImport saved = processCurrentOximetryDB(library, *parseTrendDBDir(folder).trend);
        return *library.importRepo.getImport(saved.importId);
    }
    std::vector<SpotCheckVM> checks() { return m_model->library.spotCheckRepo.getAllSpotChecks(); }

    std::optional<TestModel> m_model;
    int m_downloads = 0;
};

QTEST_GUILESS_MAIN(RepeatedDownloadsTest)
#include "RepeatedDownloadsTest.moc"
