/*
 * Stores a small library before each test, deletes parts of it through the repositories and looks
 * at what is left. The tests start from the ids that init puts into the members, and cleanup drops
 * the database, so their order does not matter. The figures are read back from the patient's row,
 * where they are stored, and so show whether a deletion has brought them up to date. Edits are
 * rows in three tables that hang on a session, counted together.
 */
#include "persistence/ImportRepository.h"
#include "persistence/PatientRepository.h"
#include "persistence/SessionRepositories.h"
#include "support/TestDatabase.h"

#include <QtTest>

// What is deleted takes along what belongs to it, and patients keep true figures.
class DeletionTest : public QObject {
    Q_OBJECT

private slots:
    // Ada has a session in the import of day 1, and a session and a spot check in that of day 2.
    void init()
    {
        m_database.emplace();
        m_ada = PatientRepository(*m_database).createPatient({}).patient_id;
        m_firstImport = addImport(DAY_1);
        m_secondImport = addImport(DAY_2);
        m_firstSession = addSession(m_firstImport);
        m_secondSession = addSession(m_secondImport);
        // The row is stored with an id of its own choice and not through the repository.
        SpotCheckRow spotCheck{.spot_check_id = SPOT_CHECK, .patient_id = m_ada, .import_id = m_secondImport};
        m_database->createNewItem(spotCheck);
        // Brings the figures in the patient's row in line with what was added above;
        // patientsKeepTrueFigures starts by comparing them.
        PatientRepository(*m_database).updateSessionFigures(m_ada);
    }
    void cleanup() { m_database.reset(); }

    void patientsKeepTrueFigures()
    {
        ContinuousSessionRepository sessions(*m_database);
        QCOMPARE(figures(), (Figures{2, 1, DAY_2}));
        sessions.deleteContinuousSession(m_secondSession);
        // The spot check also came with the import of day 2, so that day stays the most recent one
        // although its session is gone.
        QCOMPARE(figures(), (Figures{1, 1, DAY_2}));
        SpotCheckSessionRepository(*m_database).deleteSpotCheckSession(SPOT_CHECK);
        // Only the session of day 1 is left, so the date goes back. Once that is deleted too,
        // there is no date at all, which is not the same as 0.
        QCOMPARE(figures(), (Figures{1, 0, DAY_1}));
        sessions.deleteContinuousSession(m_firstSession);
        QCOMPARE(figures(), (Figures{0, 0, std::nullopt}));
    }

    void editsGoWithTheirSession()
    {
        addEdits(m_secondSession);
        ContinuousSessionRepository(*m_database).deleteContinuousSession(m_secondSession);
        QCOMPARE(countEdits(), 0);
    }

    void whatFailsChangesNothing()
    {
        addEdits(m_secondSession);
        // Each is the last step of a deletion.
        for (const char *step : {"UPDATE ON patient", "DELETE ON download", "DELETE ON patient"}) {
            // %2 is the event and %1 the same text without spaces, as a trigger's name needs it:
            // "UPDATE ON patient" gives refuse_UPDATEONpatient, the name dropped below.
            // RAISE(ABORT) undoes only the statement that failed, so what the deletion removed
            // before it comes back only if all its steps share one transaction.
            m_database->execute(
                QStringLiteral("CREATE TRIGGER refuse_%1 BEFORE %2 BEGIN SELECT RAISE(ABORT, 'refused'); END")
                    .arg(QString::fromLatin1(step).remove(QLatin1Char(' ')), QLatin1String(step)));
        }
        QVERIFY_EXCEPTION_THROWN(
            ContinuousSessionRepository(*m_database).deleteContinuousSession(m_secondSession), DatabaseError);
        QVERIFY_EXCEPTION_THROWN(PatientRepository(*m_database).deletePatient(m_ada), DatabaseError);
        // Deleting an import changes the patient's figures as well. With this trigger still there,
        // the deletion would stop at that point and not get as far as the refused step on
        // download.
        m_database->execute(QStringLiteral("DROP TRIGGER refuse_UPDATEONpatient"));
        QVERIFY_EXCEPTION_THROWN(ImportRepository(*m_database).deleteImport(m_secondImport), DatabaseError);
        // The session still has its patient, so neither deletion left a trace; all three edits are
        // counted next.
        QVERIFY(ContinuousSessionRepository(*m_database).getContinuousSession(m_secondSession)->patient);
        QCOMPARE(countEdits(), 3);
    }

    void anImportGoesWithAllThatItBrought()
    {
        ContinuousSessionRepository sessions(*m_database);
        CombinedSessionRepository combined(*m_database);
        addEdits(m_secondSession);
        // Makes a third session, in the import of day 2, that is combined from the second one.
        // Both must go with the import, so the count of sessions below falls from 3 to 1.
        combined.createCombinedSession(addSession(m_secondImport), {m_secondSession});

        ImportRepository(*m_database).deleteImport(m_secondImport);
        QVERIFY(!ImportRepository(*m_database).getImport(m_secondImport));
        QCOMPARE(m_database->countItems<SpotCheckRow>(QStringLiteral("1")), 0);
        QCOMPARE(m_database->countItems<CombinedSession>(QStringLiteral("1")), 0);
        QCOMPARE(countEdits(), 0);
        QCOMPARE(m_database->countItems<ContinuousSessionRow>(QStringLiteral("1")), 1);
        QVERIFY(sessions.getContinuousSession(m_firstSession));
        QCOMPARE(figures(), (Figures{1, 0, DAY_1}));
    }

    void aPatientLeavesTheSessionsBehind()
    {
        PatientRepository(*m_database).deletePatient(m_ada);
        QVERIFY(!PatientRepository(*m_database).getPatient(m_ada));
        const auto session = ContinuousSessionRepository(*m_database).getContinuousSession(m_firstSession);
        const auto spotCheck = SpotCheckSessionRepository(*m_database).getSpotCheckSession(SPOT_CHECK);
        // The ids are emptied and do not keep pointing at a patient who no longer exists.
        QVERIFY(session && !session->patient_id && !session->patient);
        QVERIFY(spotCheck && !spotCheck->patient_id);
    }

    // Its links are read after the session itself is gone.
    void aCombinedSessionIsTakenApart()
    {
        CombinedSessionRepository combined(*m_database);
        const qint64 joined = addSession(m_firstImport);
        const qint64 other = addSession(m_firstImport);
        combined.createCombinedSession(joined, {m_firstSession, m_secondSession});
        combined.createCombinedSession(other, {m_firstSession});
        // The link from other to m_firstSession exists already, so the second id in the list
        // fails. The first one, m_secondSession, must not stay behind; the later check that other
        // has m_firstSession alone shows it.
        QVERIFY_EXCEPTION_THROWN(combined.createCombinedSession(other, {m_secondSession, m_firstSession}),
                                 DatabaseError);

        // Removes the session but leaves its links, which deleteCombinedSession then takes away.
        // The links of other must survive both steps.
        ContinuousSessionRepository(*m_database).deleteContinuousSession(joined);
        QCOMPARE(combined.getOriginalSessionIds(joined), (std::vector{m_firstSession, m_secondSession}));
        combined.deleteCombinedSession(joined);
        QVERIFY(combined.getOriginalSessionIds(joined).empty());
        QCOMPARE(combined.getOriginalSessionIds(other), std::vector{m_firstSession});

        // Earlier releases left links with ids that are still to come.
        combined.createCombinedSession(other + 1, {m_firstSession});
        // The new session gets the id after the highest one, which is the id that was given a link
        // just before. Creating it has to clear that link, or a plain session would pass for a
        // combined one.
        QCOMPARE(addSession(m_firstImport), other + 1);
        QVERIFY(combined.getOriginalSessionIds(other + 1).empty());
    }

private:
    static constexpr qint64 DAY_1 = 1'700'000'000'000;
    // One day later: 24 * 60 * 60 * 1000 milliseconds.
    static constexpr qint64 DAY_2 = DAY_1 + 86'400'000;
    // Needs 56 bits. A double holds whole numbers exactly only up to 2^53 and would round this one
    // up to 2^56, so an id that passed through a double on its way would no longer find its row.
    static constexpr qint64 SPOT_CHECK = (qint64{1} << 56) - 1;
    // Continuous sessions, spot checks, most recent import.
    using Figures = std::tuple<qint64, qint64, std::optional<qint64>>;

    // Reads the patient anew at each call and expects it to exist, so it cannot be used after
    // deletePatient.
    Figures figures()
    {
        const auto ada = PatientRepository(*m_database).getPatient(m_ada);
        return {ada->count_continuous_sessions, ada->count_spotcheck_sessions,
                ada->most_recent_import_milliseconds};
    }
    qint64 addImport(qint64 dateMs)
    {
        return ImportRepository(*m_database).createImport({.import_date_milliseconds = dateMs}).import_id;
    }
    qint64 addSession(qint64 importId)
    {
        return ContinuousSessionRepository(*m_database)
            .createContinuousSession({.patient_id = m_ada, .import_id = importId})
            .continuous_session_id;
    }
    // Adds one row to each of the three tables, so countEdits rises by 3.
    void addEdits(qint64 sessionId)
    {
        ModificationRow crop{.continuous_session_id = sessionId};
        ManualEventRow event{.continuous_session_id = sessionId};
        RegOxConfigRow sensor{.continuous_session_id = sessionId};
        m_database->createNewItem(crop);
        m_database->createNewItem(event);
        m_database->createNewItem(sensor);
    }
    qint64 countEdits()
    {
        const QString all = QStringLiteral("1");
        return m_database->countItems<ModificationRow>(all) + m_database->countItems<ManualEventRow>(all) +
               m_database->countItems<RegOxConfigRow>(all);
    }

    // Optional so that init can build a new database for each test and cleanup can end it.
    std::optional<TestDatabase> m_database;
    qint64 m_ada = 0;
    qint64 m_firstImport = 0;
    qint64 m_secondImport = 0;
    qint64 m_firstSession = 0;
    qint64 m_secondSession = 0;
};

QTEST_GUILESS_MAIN(DeletionTest)
#include "DeletionTest.moc"
