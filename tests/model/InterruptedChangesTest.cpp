// What one click changes is done or has not happened, whenever the program ends or its disk fails.
#include "foundation/FileHelper.h"
#include "model/ImportDeletion.h"
#include "model/SessionCombiner.h"
#include "support/DisturbedProcess.h"
#include "support/OldDatabase.h"
#include "support/TestModel.h"
#include "trend/catalogue/Channels.h"

#include <QtTest>

using Action = std::function<void(DataLibrary &)>;
// Makes the function type known to Qt's meta types, so that a test row can carry an action and
// QFETCH can take it out again.
Q_DECLARE_METATYPE(Action)

class InterruptedChangesTest : public QObject {
    Q_OBJECT

private slots:
    void initTestCase()
    {
        // A skip in initTestCase skips the whole class, so init never builds a library where
        // processes cannot be disturbed.
        if (!canDisturbProcesses())
            QSKIP("Not on this system");
        keepFoldersInMemory();
    }

    // Ada has two recordings with notes, and one that joins two others.
    void init()
    {
        // QTest calls init before each data row. The emplace destroys the data of the previous row
        // first, so ids start at 1 again, and the numbers written into the actions below stay
        // right.
        m_appData.emplace();
        DataLibrary library;
        start(library);
        m_path = library.database.path();
        const QString folder = library.dataTransfers() + QStringLiteral("/1");
        m_download = folder + QStringLiteral("/trend.prn");
        const ImportRow import = library.importRepo.createImport({.download_directory = folder});
        const qint64 ada = library.patientRepo.createPatient({}).patient_id;
        // Four recordings of 50 minutes begin an hour apart and get the ids 1 to 4. The second,
        // for example, runs from 3,600,000 to 6,600,000 ms. Each has a note at its start and an
        // edit over its first minute, so that the actions have dependent rows to carry along.
        for (const int startMs : {0, 3'600'000, 7'200'000, 10'800'000}) {
            const ContinuousSessionRow session = library.continuousRepo.createContinuousSession(
                {.import_id = import.import_id,
                 .start_date_milliseconds = startMs,
                 .end_date_milliseconds = startMs + 3'000'000});
            const qint64 id = session.continuous_session_id;
            ManualEventRow note{.continuous_session_id = id, .event_date_milliseconds = startMs};
            library.database.createNewItem(note);
            library.editRepo.saveTrendEdits({id}, TANDEL, {{startMs, startMs + 60'000}});
        }
        // The joined recording gets the id 5, on which "associate", "combine" and "un-combine"
        // rely.
        combineTrendSessions(library, {3, 4});
        library.continuousRepo.associateSessions({1, 2, 5}, ada);
        // The connection is closed before the bytes are read, so that they are a finished database
        // and not one this process still works on.
        library.database.closeConnection();
        m_stored = readBytesFromFile(m_path);
        restore();
    }

    void aChangeIsDoneOrHasNotHappened_data()
    {
        QTest::addColumn<Action>("action");
        const std::pair<const char *, Action> actions[] = {
            {"delete", [](DataLibrary &library) { static_cast<void>(deleteImports(library, {1})); }},
            {"associate",
             [](DataLibrary &library) {
                 library.continuousRepo.associateSessions({1, 2, 5}, std::nullopt);
             }},
            {"combine",
             [](DataLibrary &library) {
                 combineTrendSessions(library, {2, 5});
             }},
            {"un-combine", [](DataLibrary &library) { uncombineTrendSessions(library, 5); }},
            {"crop and cut",
             [](DataLibrary &library) {
                 // One call stores two things, a range of 5 seconds on the channel and a time
                 // range of one minute. A library with just one of them would equal neither
                 // expected state.
                 library.editRepo.saveTrendEdits({1}, TANDEL, {{0, 5000}}, TimeRange{0, 60'000});
             }},
            {"comment", [](DataLibrary &library) { library.continuousRepo.enterComment(1, {}, "slept"); }},
        };
        for (const auto &[name, action] : actions)
            QTest::newRow(name) << action;
    }
    void aChangeIsDoneOrHasNotHappened()
    {
        QFETCH(const Action, action);
        // Opens the library by its path, as a program that starts does, and turns an exception
        // into exit code 1. The code is how the other process tells whether it believes the action
        // succeeded.
        const auto work = [&] {
            try {
                DataLibrary library;
                Database opened(m_path);
                opened.openOrCreate();
                library.database.swap(opened);
                action(library);
                return 0;
            } catch (const std::exception &) {
                return 1;
            }
        };
        const QStringList before = state();
        // With the largest possible number the disturbance is never reached, so this run shows
        // what the finished action looks like.
        QCOMPARE(runDisturbed(work, std::numeric_limits<int>::max(), Disturbance::Kill).exitCode, 0);
        const QStringList after = state();
        // An action that changes nothing would pass every round below, since both permitted states
        // would be the same.
        QVERIFY(after != before);

        for (const Disturbance disturbance : {Disturbance::Kill, Disturbance::Refuse}) {
            // The disturbance moves one change further in each round. If an action makes 12
            // changes, rounds 0 to 11 are disturbed and round 12 runs through, which ends the
            // loop.
            for (int change = 0;; ++change) {
                restore();
                const DisturbedEnd end = runDisturbed(work, change, disturbance);
                if (!end.wasDisturbed)
                    break;
                const QStringList now = state();
                const bool isDone = now == after;
                // The download has to be there as long as its rows are. Deleting the files before
                // the rows are gone for good would fail here.
                QVERIFY2(isDone || (now == before && QFileInfo::exists(m_download)),
                         qPrintable(QStringLiteral("change %1").arg(change)));
                // A killed process has no exit code to compare. One that ended by itself must
                // report success exactly when the change is stored.
                if (end.exitCode)
                    QCOMPARE(*end.exitCode, isDone ? 0 : 1);
            }
        }
    }

private:
    static constexpr int TANDEL = ChannelConstants::CHANNEL_TANDEL_ID;

    static void start(DataLibrary &library)
    {
        library.openSettings();
        library.openDatabase();
    }
    void restore() const
    {
        // The journal of a killed run has to go before the old bytes come back. SQLite would
        // otherwise play it into the restored database.
        removeOrphanedJournals(m_path);
        writeBytesToFile(m_path, m_stored);
        writeBytesToFile(m_download, "a recording");
    }
    // Without the times at which somebody did something.
    QStringList state() const
    {
        QStringList rows;
        // The columns are named where a table also holds times. The counts of patient and download
        // are read too, because they must change together with the recordings they count.
        for (const char *query :
             {"continuous_session_id, patient_id, isVisible, comment FROM continuous_session",
              "* FROM modification", "* FROM combined_session",
              "manual_event_id, continuous_session_id FROM manual_event",
              "patient_id, count_continuous_sessions FROM patient",
              "import_id, count_continuous_sessions FROM download"})
            rows += runSql(m_path, QStringLiteral("SELECT ") + query);
        return rows;
    }

    std::optional<TestAppData> m_appData;
    QString m_path;
    QString m_download;
    QByteArray m_stored;
};

QTEST_GUILESS_MAIN(InterruptedChangesTest)
#include "InterruptedChangesTest.moc"
