/*
 * Joins recordings of one import into a combined session, takes them apart again and checks that
 * the library ends up as it should. The base class provides the library and three recordings, in
 * order of time m_c, m_a and m_b, with a pause between the last two. combineTrendSessions() hides
 * the parts behind a new session, and uncombineTrendSessions() brings them back and hands out what
 * was entered meanwhile: comments, events and cuts. The tests compare rows, counts and links, and
 * for refused or failed calls the whole content of the database.
 */
#include "model/SessionCombiner.h"
#include "support/ThreeRecordings.h"

#include <QtTest>

class SessionCombinerTest : public QObject, ThreeRecordings {
    Q_OBJECT

private slots:
    // Qt Test calls this before each test function and data row, so each starts from the same
    // three recordings.
    void init() { record(); }
    void cleanup() { m_library.reset(); }

    void sessionsAreJoinedAndTakenApart()
    {
        // The ids are given against the order of time; the result still starts with m_a.
        const auto joined = combineTrendSessions(*m_library, {m_b, m_a});
        QCOMPARE(joined->start_date_milliseconds, HOUR_MS);
        QCOMPARE(joined->end_date_milliseconds, 4 * HOUR_MS - 2000);
        // The pause counts too: from 1 h to 4 h less 2 s, plus the 2 s of the last sample, makes 3
        // h.
        QCOMPARE(joined->duration_sec, 3 * 3600);
        QCOMPARE(joined->import_id, m_import);
        QCOMPARE(joined->download_directory, QStringLiteral("/downloads/1"));
        QVERIFY(!joined->isOriginal && !joined->isEmpty && !joined->patient);
        QCOMPARE(listed(), (Ids{m_c, joined->continuous_session_id}));
        QCOMPARE(m_library->importRepo.getImport(m_import)->count_continuous_sessions, 2);
        // One of the two has no patient, so the combination has none, and Ada's count falls.
        QCOMPARE(sessionsOfAda(), 0);
        const auto notes = m_library->database.getAllItems<ManualEventRow>();
        QCOMPARE(notes.size(), size_t(1));
        QCOMPARE(notes.front().continuous_session_id, joined->continuous_session_id);
        QCOMPARE(m_library->database.countItems<ModificationRow>("1"), 0);
        QCOMPARE(m_library->database.countItems<RegOxConfigRow>("1"), 0);

        // A patient given to the combination does not pass to the recordings when it is taken
        // apart, hence 0 for Ada below.
        m_library->continuousRepo.associateSessions({joined->continuous_session_id}, m_ada);
        QCOMPARE(uncombineTrendSessions(*m_library, joined->continuous_session_id), (Ids{m_a, m_b}));
        QCOMPARE(listed(), (Ids{m_c, m_a, m_b}));
        QCOMPARE(m_library->importRepo.getImport(m_import)->count_continuous_sessions, 3);
        QCOMPARE(m_library->database.countItems<ContinuousSessionRow>("1"), 3);
        QCOMPARE(m_library->database.countItems<CombinedSession>("1"), 0);
        QCOMPARE(sessionsOfAda(), 0);
    }

    // Another Nelvar combined or took them apart since the user saw them.
    void whatIsOutOfSightStaysAsItIs()
    {
        // A combination that no longer exists and a recording hidden in another one are the two
        // kinds of outdated ids tried here. Calls with them must report failure and write nothing.
        const qint64 former = combineTrendSessions(*m_library, {m_a, m_b})->continuous_session_id;
        uncombineTrendSessions(*m_library, former);
        QVERIFY(combineTrendSessions(*m_library, {m_c, m_a}));
        const QStringList before = m_library->content();
        QVERIFY(uncombineTrendSessions(*m_library, former).empty());
        for (const qint64 id : {former, m_a})
            QVERIFY(!m_library->continuousRepo.enterComment(id, {}, "restless"));
        // m_a is hidden in the combination with m_c, so m_b alone is returned.
        QCOMPARE(m_library->continuousRepo.getContinuousSessions({m_a, m_b}).size(), size_t(1));
        QCOMPARE(m_library->content(), before);
    }

    void aCombinationTakesOneMore()
    {
        const qint64 pair = combineTrendSessions(*m_library, {m_a, m_b})->continuous_session_id;
        m_library->continuousRepo.updateContinuousSession(
            pair, [](ContinuousSessionRow &session) { session.comment = "new mask"; });
        const qint64 all = combineTrendSessions(*m_library, {m_c, pair})->continuous_session_id;
        QCOMPARE(listed(), Ids{all});
        // The pair is dissolved into its recordings: three links, one for each, and no combination
        // within another. Taking it apart therefore yields the three recordings and not the pair.
        QCOMPARE(m_library->database.countItems<CombinedSession>("1"), 3);
        QCOMPARE(uncombineTrendSessions(*m_library, all), (Ids{m_a, m_b, m_c}));
        // The comment was entered for the pair, so it goes to the recordings of the pair and not
        // to m_c.
        for (const qint64 id : {m_a, m_b})
            QCOMPARE(m_library->continuousRepo.getContinuousSession(id)->comment, QStringLiteral("new mask"));
        QCOMPARE(listed(), (Ids{m_c, m_a, m_b}));
        QCOMPARE(m_library->database.countItems<ContinuousSessionRow>("1"), 3);
    }

    // No text is lost, none stands there twice, and none goes to another recording, perhaps another
    // patient's.
    void commentsGoWithTheirRecording_data()
    {
        QTest::addColumn<QString>("joined");
        QTest::addColumn<QString>("c"); // the first by time
        QTest::addColumn<QString>("a");
        const auto row = [](const char *name, const char *joined, const char *c, const char *a) {
            QTest::newRow(name) << QString(joined) << QString(c) << QString(a);
        };
        row("as it was", "restless; cough; turned", "restless; cough", "cough; turned");
        // A text that resembles none of the former ones cannot be assigned, so both recordings get
        // it.
        row("one more", "restless; cough; turned; new mask", "restless; cough; new mask",
            "cough; turned; new mask");
        row("at its end", "restless; cough; turned twice", "restless; cough", "cough; turned twice");
        row("in the middle", "restless; dry cough; turned", "restless; dry cough", "dry cough; turned");
        row("corrected", "restlass; cough; turned", "restlass; cough", "cough; turned");
        row("corrected, and one more", "restless; cough; turnad; new mask", "restless; cough; new mask",
            "cough; turnad; new mask");
        row("shortened and corrected", "restless; cough; turn; turnad", "restless; cough",
            "cough; turn; turnad");
        // Too unlike "restless" to be a correction, so m_c keeps its old text and gets the new one
        // as well. It stands where a text of m_c stood, so m_a does not get it.
        row("written anew", "fell at 4:10; cough; turned", "restless; cough; fell at 4:10", "cough; turned");
        row("one became two", "restless at 3; restless at 5; cough; turned",
            "restless at 3; restless at 5; cough", "cough; turned");
        row("shortened", "rest; turned", "restless; cough", "cough; turned");
        row("replaced", "new mask", "restless; cough; new mask", "cough; turned; new mask");
        // Emptying the joined comment takes nothing from the recordings.
        row("deleted", "", "restless; cough", "cough; turned");
    }
    void commentsGoWithTheirRecording()
    {
        const auto comment = [this](qint64 id) {
            return m_library->continuousRepo.getContinuousSession(id)->comment;
        };
        QFETCH(QString, joined);
        m_library->continuousRepo.enterComment(m_c, {}, "restless; cough");
        m_library->continuousRepo.enterComment(m_a, {}, "cough; turned");
        qint64 id = combineTrendSessions(*m_library, {m_a, m_c})->continuous_session_id;
        QCOMPARE(comment(id), QStringLiteral("restless; cough; turned"));
        m_library->continuousRepo.enterComment(id, comment(id), joined);
        // m_b joins after the comment was entered, so none of the text may reach it, as the last
        // comparison shows.
        id = combineTrendSessions(*m_library, {id, m_b})->continuous_session_id;
        QCOMPARE(comment(id), joined);
        uncombineTrendSessions(*m_library, id);
        QTEST(comment(m_c), "c");
        QTEST(comment(m_a), "a");
        QCOMPARE(comment(m_b), QString());
    }

    void eventsOutliveACombination()
    {
        const qint64 joined = combineTrendSessions(*m_library, {m_c, m_a, m_b})->continuous_session_id;
        // An event goes to the last recording that began at or before its time, and to the first
        // one if it lies before them all. So -1 goes to m_c, 2 h and 1 ms in the pause to m_a, and
        // 9 h to m_b.
        const std::pair<qint64, qint64> sessionsByTime[] = {{HOUR_MS, m_a}, // noted before
                                                            {-1, m_c},
                                                            {0, m_c},
                                                            {HOUR_MS - 1, m_c},
                                                            {HOUR_MS, m_a},
                                                            // between a and b
                                                            {2 * HOUR_MS + 1, m_a},
                                                            {3 * HOUR_MS, m_b},
                                                            {9 * HOUR_MS, m_b}};
        // The first entry is the event that the base class has already stored, so it is skipped
        // here.
        for (const auto &[timeMs, session] : std::span(sessionsByTime).subspan(1)) {
            ManualEventRow event{.continuous_session_id = joined, .event_date_milliseconds = timeMs};
            m_library->database.createNewItem(event);
        }

        uncombineTrendSessions(*m_library, joined);
        const auto events = m_library->database.getAllItems<ManualEventRow>();
        QCOMPARE(events.size(), std::size(sessionsByTime));
        for (size_t i = 0; i < events.size(); ++i)
            QCOMPARE(events[i].continuous_session_id, sessionsByTime[i].second);
    }

    // Artifacts that were cut out stay out, in whichever session they are.
    void cutsGoWithTheirRecording()
    {
        SessionEditRepository &edits = m_library->editRepo;
        edits.deleteTrendEdits({m_a});
        edits.saveTrendEdits({m_a}, SPO2_CHANNEL, {{HOUR_MS + 1000, HOUR_MS + 9000}});
        edits.saveTrendEdits({m_b}, OTHER_CHANNEL, {{3 * HOUR_MS, 3 * HOUR_MS + 5000}},
                             TimeRange{3 * HOUR_MS, 3 * HOUR_MS + 9000});

        const qint64 pair = combineTrendSessions(*m_library, {m_b, m_a})->continuous_session_id;
        const qint64 all = combineTrendSessions(*m_library, {m_c, pair})->continuous_session_id;
        TrendEdits joined = edits.getTrendEdits({all});
        // A crop of m_b alone does not carry over to the combination, while the cuts of both
        // channels do, even through two steps.
        QVERIFY(!joined.crop);
        QCOMPARE(joined.cuts[SPO2_CHANNEL], (std::vector<TimeRange>{{HOUR_MS + 1000, HOUR_MS + 9000}}));
        QCOMPARE(joined.cuts[OTHER_CHANNEL], (std::vector<TimeRange>{{3 * HOUR_MS, 3 * HOUR_MS + 5000}}));

        // From the end of c over a and the pause into b.
        edits.saveTrendEdits({all}, SPO2_CHANNEL, {{HOUR_MS - 5000, 3 * HOUR_MS + 1000}});
        QCOMPARE(uncombineTrendSessions(*m_library, all).size(), size_t(3));
        const auto cuts = [&](qint64 id) { return edits.getTrendEdits({id}).cuts[SPO2_CHANNEL]; };
        QCOMPARE(cuts(m_c), (std::vector<TimeRange>{{HOUR_MS - 5000, HOUR_MS - 2000}}));
        QCOMPARE(cuts(m_a), (std::vector<TimeRange>{{HOUR_MS, 2 * HOUR_MS - 2000}}));
        QCOMPARE(cuts(m_b), (std::vector<TimeRange>{{3 * HOUR_MS, 3 * HOUR_MS + 1000}}));
        // A cut of the other channel lies in m_b alone and must not spread to m_a.
        QVERIFY(edits.getTrendEdits({m_a}).cuts[OTHER_CHANNEL].empty());
        QCOMPARE(edits.getTrendEdits({m_b}).cuts[OTHER_CHANNEL].size(), size_t(1));
    }

    void onlyACommonPatientStays()
    {
        const qint64 bob = m_library->patientRepo.createPatient({}).patient_id;
        // m_a is Ada's already, so both parts have the same patient and the combination keeps her.
        // With Bob's m_c added there is no common patient left, and both counts fall to 0.
        m_library->continuousRepo.associateSessions({m_b}, m_ada);
        m_library->continuousRepo.associateSessions({m_c}, bob);
        const auto ofAda = combineTrendSessions(*m_library, {m_a, m_b});
        QCOMPARE(ofAda->patient_id, m_ada);
        QCOMPARE(sessionsOfAda(), 1);
        QVERIFY(!combineTrendSessions(*m_library, {ofAda->continuous_session_id, m_c})->patient_id);
        QCOMPARE(sessionsOfAda(), 0);
        QCOMPARE(m_library->patientRepo.getPatient(bob)->count_continuous_sessions, 0);
    }

    void whatCannotBeDoneChangesNothing()
    {
        QVERIFY(!combineTrendSessions(*m_library, {m_b, m_c})); // Ada's lies between them
        const qint64 joined = combineTrendSessions(*m_library, {m_a, m_b})->continuous_session_id;
        const qint64 other = m_library->continuousRepo.createContinuousSession({}).continuous_session_id;
        // The last step of both.
        m_library->database.execute(
            "CREATE TRIGGER refuse BEFORE UPDATE ON download BEGIN SELECT RAISE(ABORT, 'refused'); END");
        // Taken after the combination, the extra session and the trigger, so it covers the failing
        // and the refused calls that follow.
        const QStringList before = m_library->content();
        QVERIFY_EXCEPTION_THROWN(combineTrendSessions(*m_library, {joined, m_c}), DatabaseError);
        QVERIFY_EXCEPTION_THROWN(uncombineTrendSessions(*m_library, joined), DatabaseError);
        QVERIFY(!combineTrendSessions(*m_library, {m_c, 99}));    // of no session
        QVERIFY(!combineTrendSessions(*m_library, {m_c, m_a}));   // hidden
        QVERIFY(!combineTrendSessions(*m_library, {m_c, other})); // of another import
        QVERIFY(uncombineTrendSessions(*m_library, m_c).empty()); // a recording
        QVERIFY(uncombineTrendSessions(*m_library, 99).empty());
        QCOMPARE(m_library->content(), before);
    }

    // Earlier versions stored the links after everything else, and could fail before.
    void aCombinationWithoutLinksIsKept()
    {
        const qint64 joined = combineTrendSessions(*m_library, {m_a, m_b})->continuous_session_id;
        // Without links nothing tells which recordings belong to it. It then counts as a recording
        // itself: it cannot be taken apart, but can be combined with m_c and comes back whole.
        m_library->combinedSessionRepo.deleteCombinedSession(joined);
        QVERIFY(uncombineTrendSessions(*m_library, joined).empty());
        const qint64 all = combineTrendSessions(*m_library, {joined, m_c})->continuous_session_id;
        QCOMPARE(uncombineTrendSessions(*m_library, all), (Ids{m_c, joined}));
        QCOMPARE(listed(), (Ids{m_c, joined}));
    }
};

QTEST_GUILESS_MAIN(SessionCombinerTest)
#include "SessionCombinerTest.moc"
