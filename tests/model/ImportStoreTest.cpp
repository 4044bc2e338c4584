/*
 * Saves made-up downloads into a test library and checks the rows, counters and messages that
 * result. makeTrend, session and addSpotCheck build the download; saveImport stores it as a new
 * import, while saveReParsedImport fills in one that came from a migration. Patients are found or
 * created by label on the way, and their counters have to follow. Each test gets a library of its
 * own from init, and the last one demands that a failed save leaves its content as it was.
 */
#include "model/ImportStore.h"
#include "support/TestLibrary.h"
#include "trend/catalogue/Channels.h"
#include "trend/catalogue/Parameters.h"

#include <QtTest>

using namespace SpotCheckConstants;

namespace {

constexpr qint64 START_MS = 1'600'000'000'000;

// The 1800 records make an hour, as one is taken every 2 s. Either label may be left out.
DeviceSession session(qint64 startMs, const QString &patientLabel = {}, const QString &sessionLabel = {})
{
    return {.numOfRecords = 1800,
            .startTimeMs = startMs,
            .patientLabel = patientLabel,
            .sessionLabel = sessionLabel};
}

// Every check gets the same instant, so two of them in one trend differ in type or label alone.
void addSpotCheck(LoadedTrend &trend, quint32 infoType, const QString &patientLabel = {})
{
    const auto check = std::make_shared<SpotCheck>();
    check->header = {{infoType, 0, SPOTCHECK_PAYLOAD_VER}, START_MS, {}};
    check->patientLabel = patientLabel;
    trend.spotChecks.add(check);
}

// Of a device without a serial number, which measured for an hour.
LoadedTrend makeTrend(std::vector<DeviceSession> sessions)
{
    LoadedTrend trend;
    trend.folder = "/downloads/1";
    trend.downloadDateMs = START_MS + 86'400'000;
    trend.startMs = START_MS;
    // The 3600.5 s from start to end are stored as 3602 s, a whole number of two-second records.
    trend.endMs = START_MS + 3'600'500;
    trend.dataCaptureTimeMs = 5000;
    trend.sessions = std::move(sessions);
    trend.channelDataMap.getOrCreateChannel(ChannelConstants::CHANNEL_TANDEL_ID);
    // The only sample lies at the very start. It decides which sessions count as having data:
    // those that begin with it or a few milliseconds later do, one that begins a minute later does
    // not.
    trend.channelDataMap.getOrCreateParam(TandelConstants::SPO2_ID)->addDataPoint(START_MS, 97, 2000);
    return trend;
}

} // namespace

class ImportStoreTest : public QObject {
    Q_OBJECT

private slots:
    // Runs before every test function and every row of a table, so no test sees rows of another.
    void init() { m_library.emplace(); }
    void cleanup() { m_library.reset(); }

    void aDownloadIsStored()
    {
        constexpr qint64 BEFORE_MS = START_MS - 3'600'000; // ends where the next one begins
        // Three cases in one download: a session before the sample, one with it, and one that
        // consists of a pause and has no records.
        const LoadedTrend trend = makeTrend({session(BEFORE_MS), session(START_MS), {.pausePeriods = 1}});
        const SavedImport saved = saveImport(*m_library, trend);
        // Counts the session with the sample, which has no label. The pause is neither stored nor
        // counted in any of these numbers.
        QCOMPARE(saved.notLinked, 1);
        QCOMPARE(saved.withoutData, 1); // which needs no patient

        const auto import = m_library->importRepo.getImport(saved.importId);
        QCOMPARE(import->import_date_milliseconds, trend.downloadDateMs);
        QCOMPARE(import->start_date_milliseconds, START_MS);
        QCOMPARE(import->end_date_milliseconds, trend.endMs);
        QCOMPARE(import->duration_sec, 3602);
        QCOMPARE(import->download_directory, trend.folder);
        QCOMPARE(import->count_continuous_sessions, 2);
        QCOMPARE(import->data_capture_time_milliseconds, 5000);

        const auto sessions = sessionsOf(saved.importId);
        QCOMPARE(sessions.size(), size_t(2));
        QCOMPARE(sessions[1].start_date_milliseconds, START_MS);
        // The end is the time of the last record, 1799 steps of 2 s after the start, which adds
        // 3,598,000 ms. The duration includes the last record's own 2 s and is therefore 3600 s.
        QCOMPARE(sessions[1].end_date_milliseconds, 1'600'003'598'000);
        QCOMPARE(sessions[1].duration_sec, 3600);
        QCOMPARE(sessions[1].download_directory, trend.folder);
        QVERIFY(!sessions[1].isEmpty && sessions[1].isOriginal);
        QVERIFY(sessions[0].isEmpty); // the only sample is the first of the other one
    }

    // The same download is saved twice, the second time with a check of another type at the same
    // instant. Neither check is stored again, and the first import keeps the one that exists.
    void aSpotCheckIsStoredOnce()
    {
        LoadedTrend trend = makeTrend({});
        addSpotCheck(trend, CCHD_SPOTCHECK_INFO_TYPE);
        const SavedImport first = saveImport(*m_library, trend);
        addSpotCheck(trend, ZORB_SPOTCHECK_INFO_TYPE); // at the same instant
        const SavedImport second = saveImport(*m_library, trend);

        QCOMPARE(m_library->importRepo.getImport(first.importId)->count_spotcheck_sessions, 1);
        QCOMPARE(m_library->importRepo.getImport(second.importId)->count_spotcheck_sessions, 0);
        // A check that is already known is not reported as waiting for a patient either.
        QCOMPARE(second.notLinked, 0);
        const auto checks = m_library->database.getAllItems<SpotCheckRow>();
        QCOMPARE(checks.size(), size_t(1));
        // Written out as a number, so that the test fails as soon as the id is derived in another
        // way.
        QCOMPARE(checks[0].spot_check_id, 47'882'854'092'508'198);
        QCOMPARE(checks[0].type, static_cast<int>(SpotCheckTypeEnum::CCHD));
        QCOMPARE(checks[0].spot_check_time_milliseconds, START_MS);
        QCOMPARE(checks[0].import_id, first.importId);
    }

    // Labels are compared with their case, so "Ada" is not "ada" and a third patient is created.
    void labelsNameThePatients()
    {
        const PatientRow ada{.label = "ada"};
        const qint64 known = m_library->patientRepo.createPatient(ada).patient_id;
        m_library->patientRepo.createPatient(ada); // the first one is meant
        // The patient label goes before the session label, which counts only where the other is
        // missing. "Ada" thus gets the first two sessions, "ada" the third, and the fourth has no
        // label.
        LoadedTrend trend = makeTrend({session(START_MS, "Ada", "ada"), session(START_MS + 1, {}, "Ada"),
                                       session(START_MS + 2, "ada"), session(START_MS + 3),
                                       session(START_MS + 60'000, "ada")}); // without data
        addSpotCheck(trend, ZORB_SPOTCHECK_INFO_TYPE, "Ada");

        const SavedImport saved = saveImport(*m_library, trend);
        // Three sessions and the spot check. The last session has a label, but without data it is
        // not linked.
        QCOMPARE(saved.linked, 4);
        QCOMPARE(saved.notLinked, 1);
        QCOMPARE(m_library->patientRepo.getNumberOfPatients(), 3);
        // One session and not two, as the one without data does not count for the patient.
        QCOMPARE(m_library->patientRepo.getPatient(known)->count_continuous_sessions, 1);
        const auto created = m_library->patientRepo.getPatientByLabel("Ada");
        QCOMPARE(created->count_continuous_sessions, 2);
        QCOMPARE(created->count_spotcheck_sessions, 1);
        QCOMPARE(created->most_recent_import_milliseconds, trend.downloadDateMs);
    }

    void theUserReadsWhatIsLinked()
    {
        // The values are the import's id, then the numbers linked, not linked and without data. A
        // part that is 0 leaves out its sentence, and 1 takes the singular.
        QCOMPARE(savedImportText({1, 2, 0}), QStringLiteral("2 sessions linked to patients.\n"));
        QCOMPARE(savedImportText({1, 0, 1}),
                 QStringLiteral("\n1 session not linked (manual linking required before data can be used.)"));
        QCOMPARE(savedImportText({1, 1, 0, 2}),
                 QStringLiteral("1 session linked to patients.\n\n2 sessions without valid data."));
    }

    // A single recorded session takes the place of the listed one, so nothing is joined. Three are
    // kept as originals, and the listed session becomes their combination.
    void aMigratedImportIsReadAgain_data()
    {
        QTest::addColumn<int>("recorded");
        QTest::addColumn<int>("joined");
        QTest::newRow("one session") << 1 << 0;
        QTest::newRow("three sessions") << 3 << 3;
    }
    void aMigratedImportIsReadAgain()
    {
        QFETCH(int, recorded);
        QFETCH(int, joined);
        const ContinuousSessionRow migrated = addMigratedImport();
        // The pause at the front must not count as a recorded session.
        LoadedTrend trend = makeTrend({{.pausePeriods = 1}});
        for (int i = 0; i < recorded; ++i)
            trend.sessions.push_back(session(START_MS + i, "Ada"));
        addSpotCheck(trend, ZORB_SPOTCHECK_INFO_TYPE);

        QVERIFY(isReParseRequired(*m_library->importRepo.getImport(migrated.import_id)));
        saveReParsedImport(*m_library, migrated.import_id, trend);
        const auto import = m_library->importRepo.getImport(migrated.import_id);
        QVERIFY(!isReParseRequired(*import));
        // Once read, the import no longer asks for it, and a second attempt is refused instead of
        // adding its sessions again.
        QVERIFY_EXCEPTION_THROWN(saveReParsedImport(*m_library, migrated.import_id, trend), DatabaseError);
        QCOMPARE(m_library->importRepo.getNumberOfImports(), 1);
        QCOMPARE(import->count_continuous_sessions, 1); // as listed
        QCOMPARE(import->count_spotcheck_sessions, 1);

        // The user finds the one session as he left it.
        const auto listed = sessionsOf(migrated.import_id);
        QCOMPARE(listed.size(), size_t(1));
        QCOMPARE(listed[0].continuous_session_id, migrated.continuous_session_id);
        QCOMPARE(listed[0].comment, migrated.comment);
        // The session is its own original only if it was not put together from others.
        QCOMPARE(listed[0].isOriginal, joined == 0);
        // The crop and the event still exist because the session keeps its id.
        QCOMPARE(m_library->database.countItems<ModificationRow>("1"), 1);
        QCOMPARE(m_library->database.countItems<ManualEventRow>("1"), 1);
        // The label "Ada" in the trend matches no patient, as the user has renamed her, and still
        // no new one is created: the session keeps the patient it had.
        QCOMPARE(m_library->patientRepo.getNumberOfPatients(), 1);
        const PatientRow &patient = *listed[0].patient;
        QCOMPARE(patient.count_continuous_sessions, 1);
        QCOMPARE(patient.most_recent_import_milliseconds, import->import_date_milliseconds);

        const std::vector<qint64> originals =
            m_library->combinedSessionRepo.getOriginalSessionIds(migrated.continuous_session_id);
        QCOMPARE(originals.size(), size_t(joined));
        QCOMPARE(m_library->database.countItems<ContinuousSessionRow>("1"), 1 + joined);
        for (const qint64 id : originals) {
            const ContinuousSession original = m_library->continuousRepo.getContinuousSession(id).value();
            // The originals are hidden and have no patient; otherwise the recording would be
            // listed and counted twice.
            QVERIFY(original.import_id == migrated.import_id && !original.isVisible && !original.patient_id);
        }
    }

    // The trigger refuses the update of the import, after sessions, spot check and the new patient
    // "Eve" have been written. The content can be the same as before only if all of that is undone
    // together.
    void whatFailsChangesNothing()
    {
        const qint64 migratedId = addMigratedImport().import_id;
        LoadedTrend trend = makeTrend({session(START_MS, "Eve"), session(START_MS + 1)});
        addSpotCheck(trend, ZORB_SPOTCHECK_INFO_TYPE, "Eve");
        // The last step of both.
        m_library->database.execute(
            "CREATE TRIGGER refuse BEFORE UPDATE ON download BEGIN SELECT RAISE(ABORT, 'refused'); END");
        const QStringList before = m_library->content();
        QVERIFY_EXCEPTION_THROWN(saveImport(*m_library, trend), DatabaseError);
        QCOMPARE(m_library->content(), before);
        QVERIFY_EXCEPTION_THROWN(saveReParsedImport(*m_library, migratedId, trend), DatabaseError);
        QCOMPARE(m_library->content(), before);

        m_library->database.execute("DROP TRIGGER refuse");
        // A download with nothing but a pause has no session to offer for the listed one, so it is
        // refused without the trigger's help.
        trend.sessions = {{.pausePeriods = 1}};
        QVERIFY_EXCEPTION_THROWN(saveReParsedImport(*m_library, migratedId, trend), DatabaseError);
        QCOMPARE(m_library->content(), before);
    }

private:
    std::vector<ContinuousSession> sessionsOf(qint64 importId)
    {
        return m_library->continuousRepo.list({.importId = importId}).rows;
    }

    // With a patient whom the user has renamed, a crop and an event.
    ContinuousSessionRow addMigratedImport()
    {
        // The label differs from the "Ada" of the trend, so a search by label would miss this
        // patient.
        const PatientRow ada = m_library->patientRepo.createPatient({.label = "Ada L."});
        // The migration flag is what makes the import ask to be read again.
        const ImportRow import = m_library->importRepo.createImport(
            {.import_date_milliseconds = START_MS, .count_continuous_sessions = 1, .isFromMigration = true});
        const ContinuousSessionRow session = m_library->continuousRepo.createContinuousSession(
            {.patient_id = ada.patient_id, .import_id = import.import_id, .comment = "restless"});
        ModificationRow crop{.continuous_session_id = session.continuous_session_id};
        ManualEventRow event{.continuous_session_id = session.continuous_session_id};
        m_library->database.createNewItem(crop);
        m_library->database.createNewItem(event);
        return session;
    }

    // Optional, so that init and cleanup can replace the library while the test object lives on.
    std::optional<TestLibrary> m_library;
};

QTEST_GUILESS_MAIN(ImportStoreTest)
#include "ImportStoreTest.moc"
