/*
 * Writes a device's download into a temporary folder, loads it, stores it as an import and exports
 * its session as CSV, then compares times, durations and values along the way. Loading yields a
 * trend in memory that both the import and the export use, while the session's time window comes
 * from the library. The folder has to exist until the end of a test, since the import keeps its
 * path. The numbers expected at the end follow from the few samples written at the start.
 */
#include "foundation/FileHelper.h"
#include "model/ImportStore.h"
#include "model/SelectedSessions.h"
#include "model/TrendLoader.h"
#include "model/export/TrendExport.h"
#include "support/QZDump.h"
#include "support/SessionRecordFile.h"
#include "support/TavrekFolder.h"
#include "support/TestLibrary.h"
#include "trend/catalogue/InfoTypes.h"

#include <QtTest>
#include <numeric>

using namespace TrendDBConstants;

// The way of a recording through the program: from the folder of its download into the library, and from
// there to the user's spreadsheet.
class RecordingTest : public QObject {
    Q_OBJECT

private slots:
    // The spreadsheet shows local times. In UTC, 1,600,003,542 seconds are 13:25:42 on September
    // 13, 2020, whatever the zone of the computer.
    void initTestCase() { qputenv("TZ", "UTC"); }

    void aMonitorsRecordingReachesTheSpreadsheet()
    {
        const QTemporaryDir folder;
        std::vector<double> saturation(30);
        // Thirty different values, 70 to 99, so that a lost or misplaced sample shows in the first
        // or last row.
        std::iota(saturation.begin(), saturation.end(), 70);
        DownloadInfo info;
        // Half a second past a full one. The session is expected to end at 1,600,003,600,000, so
        // the fraction has to be dropped.
        info.downloadTimeMs = 1'600'003'600'500;
        info.serialNumber = "1000012345";
        writeTavrekDownload(folder.path(),
                            {.sessions = {{30}},
                             .channels = {{.key = TAVREK_KEY_CORVIN_4_TANDEL,
                                           .params = {{INFOTYPE_PARAM_SPO2, saturation}},
                                           .events = {{.infoType = INFOTYPE_EVENT_QUALIFIED_ALARM_SPO2_LO,
                                                       .counterSec = 58,
                                                       .state = EventStateEnum::ACTIVE}}}},
                             .writeIndex = 10},
                            info);
        writeSessionRecords(folder.filePath("Trend"),
                            {.records = {{.infoType = SpotCheckConstants::VITAL_SIGN_SPOTCHECK_INFO_TYPE,
                                          .payload = vitalSignsPayload({{"Tandel", {pulse(60)}}}),
                                          .label = "Nurse\nAda"}},
                             .serialNumber = info.serialNumber});

        TestLibrary library;
        const auto trend = loadTrend(folder.path()).trend;
        QVERIFY(trend);
        QCOMPARE(trend->serialNumber, info.serialNumber); // names the spot checks
        const qint64 importId = saveImport(library, *trend).importId;
        const auto import = library.importRepo.getImport(importId);
        QCOMPARE(import->download_directory, folder.path());
        // Thirty samples of 2 seconds make 60 seconds. The first and the last sample are only 29 *
        // 2 = 58 seconds apart, which is the difference between the times in the rows below.
        QCOMPARE(import->data_capture_time_milliseconds, 60'000);
        QCOMPARE(import->duration_sec, 60);
        QCOMPARE(sessionOf(library, importId).end_date_milliseconds, 1'600'003'600'000);
        // The label in the record is "Nurse" and "Ada" on two lines, and the second line is the
        // one that finds the patient.
        const auto ada = library.patientRepo.getPatientByLabel("Ada");
        QVERIFY(ada && ada->count_spotcheck_sessions == 1);
        saveImport(library, *trend); // again
        // The condition "1" holds for every row, so this counts all spot checks. Storing the same
        // download twice must not double them.
        QCOMPARE(library.database.countItems<SpotCheckRow>("1"), 1);

        const QList<QByteArray> lines = exported(library, importId, trend);
        // A heading, the thirty samples and the empty piece after the last line break. Lines end
        // in CR LF and are split at LF, which is why the CR remains in the texts below.
        QCOMPARE(lines.size(), 1 + 30 + 1);
        QCOMPARE(lines[1], QByteArray("1600003542000,Sep.13.2020,13:25:42,70.0,,,\r"));
        // The alarm comes at second 58 of the recording, which is the time of the last sample, so
        // it stands in that row.
        QCOMPARE(lines[30], QByteArray("1600003600000,Sep.13.2020,13:26:40,99.0,"
                                       "SpO2 Alarm Low Audible:Visual,,\r"));
    }

    void aHandheldsRecordingReachesTheSpreadsheet()
    {
        const QTemporaryDir folder;
        // The host start counts as a sample, so nine more make ten: 20 seconds of duration, with
        // the last sample 9 * 2 = 18 seconds after the first.
        writeQZDownload(folder.path(),
                        qzDump(qzHostStart({.time = "2024-03-05 12:00:00"}) + qzSample().repeated(9)));
        TestLibrary library;
        const auto trend = loadTrend(folder.path()).trend;
        QVERIFY(trend);
        const qint64 importId = saveImport(library, *trend).importId;
        QCOMPARE(library.importRepo.getImport(importId)->duration_sec, 20);
        const ContinuousSession session = sessionOf(library, importId);
        QCOMPARE(session.end_date_milliseconds - session.start_date_milliseconds, 18'000);
        const QList<QByteArray> lines = exported(library, importId, trend);
        QCOMPARE(lines.size(), 1 + 10 + 1);
        QVERIFY(lines[10].startsWith("1709640018000,Mar.05.2024,12:00:18,97.0,60.0,"));
    }

    // Beneath the charts as in the lists, though the device takes a sample every four seconds only.
    void aRecordingHasOneDuration()
    {
        const QTemporaryDir folder;
        writeQZDownload(folder.path(),
                        qzDump(qzHostStart({.time = "2024-03-05 12:00:00", .samplePeriodSec = 4}) +
                               qzSample().repeated(2999)));
        TestLibrary library;
        const qint64 importId = saveImport(library, *loadTrend(folder.path()).trend).importId;
        const ContinuousSession session = sessionOf(library, importId);
        // 3000 samples of 4 seconds are 12,000 seconds. The difference between end and start would
        // give 4 seconds less, because the end is the time of the last sample.
        QCOMPARE(session.duration_sec, 12'000);
        const std::vector<qint64> ids{session.continuous_session_id};
        QCOMPARE(readSelectedContinuousSessions(library, ids)->durationSec(), 12'000);
        // Three seconds after the last sample is still within its period of four, so a note there
        // has to be accepted.
        PlacedEvent note{.timeMs = session.end_date_milliseconds + 3000};
        QVERIFY(library.editRepo.createNewManualEvent(note, ids));
    }

private:
    static ContinuousSession sessionOf(TestLibrary &library, qint64 importId)
    {
        // With no session in the import, at() throws and the test fails here instead of reading
        // past the end.
        return library.continuousRepo.list({.importId = importId}).rows.at(0);
    }

    // The lines of the session's CSV file; the last one is empty.
    static QList<QByteArray> exported(TestLibrary &library, qint64 importId,
                                      const std::shared_ptr<const LoadedTrend> &trend)
    {
        const auto selection =
            readSelectedContinuousSessions(library, {sessionOf(library, importId).continuous_session_id});
        const QTemporaryDir folder;
        const QString path = folder.filePath("night.csv");
        const ExportOutcome outcome =
            exportToFile({trend, selection->trendWindow(), {}}, path, ExportType::CSV);
        // A failed export gives an empty list, so the comparison of the line count fails before a
        // line is looked at. The bytes are read before the temporary folder is removed on return.
        return outcome.success ? readBytesFromFile(path).split('\n') : QList<QByteArray>();
    }
};

QTEST_GUILESS_MAIN(RecordingTest)
#include "RecordingTest.moc"
