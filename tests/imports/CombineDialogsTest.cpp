/*
 * Checks the questions put before trend sessions are combined or taken apart, and that a yes
 * counts only while the question still fits the library. RememberedOverlays keeps questions and
 * messages, so a test can change the library after a question and then call accepted() itself. The
 * recordings are made anew before each test.
 */
#include "imports/CombineDialogs.h"
#include "model/SessionCombiner.h"
#include "support/RememberedOverlays.h"
#include "support/ThreeRecordings.h"
#include "ui/OverlayTexts.h"

#include <QtTest>

class CombineDialogsTest : public QObject, ThreeRecordings {
    Q_OBJECT

private slots:
    void init() { record(); }
    void cleanup() { m_library.reset(); }

    // They belong to no recording.
    void aQuestionNamesEventsInThePause()
    {
        // The expected text holds clock times, and 2 hours after the epoch read 02:00:00 only in
        // UTC.
        qputenv("TZ", "UTC");
        m_library->openSettings(); // for the format of dates
        RememberedOverlays overlays;
        const qint64 joined = combineTrendSessions(*m_library, {m_a, m_b})->continuous_session_id;
        const auto note = [&](qint64 timeMs, const char *text) {
            PlacedEvent event{.timeMs = timeMs, .eventData = text};
            QVERIFY(m_library->editRepo.createNewManualEvent(event, {joined}));
        };
        // Returns a copy, so an earlier question can still be answered after later ones were
        // asked.
        const auto ask = [&] {
            askToUncombine(overlays, *m_library, joined, [](const Ids &) {});
            return overlays.questions.back();
        };
        // One millisecond before the pause, which runs from 2 to 3 hours, so the event belongs to
        // a recording and the question stays the plain one.
        note(2 * HOUR_MS - 1, "turned");
        QCOMPARE(ask().text, QString(OverlayTexts::TREND_UNCOMBINE_MSG));
        note(2 * HOUR_MS, "walked");
        note(3 * HOUR_MS - 1000, "ate");
        const Overlay question = ask();
        QVERIFY(question.text.endsWith("combined:\n1/1/70 02:00:00 walked; 1/1/70 02:59:59 ate"));
        // A third event comes into the pause after the question was asked. The yes was given to a
        // list without it, so a message appears instead, and only the next question takes the
        // session apart.
        note(2 * HOUR_MS, "slept");
        question.accepted();
        QCOMPARE(overlays.messages.size(), size_t(1));
        ask().accepted();
        QCOMPARE(listed(), (Ids{m_c, m_a, m_b}));
    }

    // What was edited after the question is not lost by the answer.
    void aQuestionNamesTheEditsThatGo()
    {
        RememberedOverlays overlays;
        std::vector<qint64> done;
        const auto ask = [&] {
            askToCombine(overlays, *m_library, {m_a, m_b}, [&](const Ids &ids) { done = ids; });
            return overlays.questions.back();
        };
        // With these edits gone there is nothing to discard, and the question ends after the
        // number of sessions.
        m_library->editRepo.deleteTrendEdits({m_a});
        m_library->editRepo.deleteRegOxConfigs({m_a});
        const Overlay plain = ask();
        QVERIFY(plain.text.endsWith("2 continuous sessions"));

        // The patient of one session changes between question and answer: the yes is refused and
        // both sessions stay.
        m_library->continuousRepo.associateSessions({m_b}, m_ada);
        plain.accepted();
        QCOMPARE(listed(), (Ids{m_c, m_a, m_b}));
        QCOMPARE(overlays.messages.size(), size_t(1));
        // Undone again, so that the next refusal can come from the edits alone.
        m_library->continuousRepo.associateSessions({m_b}, std::nullopt);

        m_library->editRepo.saveTrendEdits({m_a}, SPO2_CHANNEL, {}, TimeRange{HOUR_MS, HOUR_MS + 9000});
        m_library->editRepo.saveRegOxConfig({m_b}, 1, std::nullopt, 60);
        // The same old question once more. It named no edits, so accepting it must not discard the
        // two just saved.
        plain.accepted();
        QCOMPARE(overlays.messages.size(), size_t(2));
        QCOMPARE(listed(), (Ids{m_c, m_a, m_b}));

        const Overlay question = ask();
        QVERIFY(question.text.endsWith("\n\nThese edits will be discarded: crop, AUC limit"));
        question.accepted();
        // The callback gets the one id of the combined session, which takes the place of both
        // parts in the list.
        QCOMPARE(done.size(), size_t(1));
        QCOMPARE(listed(), (Ids{m_c, done.front()}));
    }
};

QTEST_GUILESS_MAIN(CombineDialogsTest)
#include "CombineDialogsTest.moc"
