// A program that is killed, or meets a full disk, while it stores what the user did to a recording: the
// library holds all of it or nothing.
#include "model/SessionCombiner.h"
#include "support/DisturbedProcess.h"
#include "support/OldDatabase.h"

#include <QtTest>

namespace {

constexpr qint64 HOUR_MS = 3'600'000;
constexpr int CHANNEL = 1;

// Ids of the recordings that the works act on. They are set once in initTestCase and hold for each
// copy of the original database.
struct Recordings {
    qint64 first = 0;
    qint64 second = 0;
    qint64 combined = 0; // of two others
};

using Work = std::function<void(DataLibrary &library)>;

// As one program does it, from its start to its end.
void runIn(const QString &database, const Work &work)
{
    // The database is opened before it is swapped into the library, and all of it is closed when
    // the function returns or throws. The file can therefore be copied or replaced right after the
    // call.
    DataLibrary library;
    Database opened(database);
    opened.initDB();
    library.database.swap(opened);
    work(library);
}

// Without the times of its rows, which differ from run to run.
QStringList contentOf(const QString &database)
{
    QStringList rows;
    // Reads the tables that the works touch, notes and counts included, so that a half stored
    // change shows up as a difference in at least one row.
    for (const char *query : {"SELECT continuous_session_id, isVisible, comment FROM continuous_session",
                              "SELECT * FROM combined_session", "SELECT * FROM modification",
                              "SELECT continuous_session_id, event_data FROM manual_event",
                              "SELECT * FROM regox_config", "SELECT count_continuous_sessions FROM download"})
        rows += runSql(database, QString::fromLatin1(query));
    return rows;
}

// The journal belongs to the file that is replaced and would be applied to the new one. The old
// file has to be removed as well, because QFile::copy does not overwrite.
void replaceBy(const QString &original, const QString &path)
{
    QFile::remove(path + QStringLiteral("-journal"));
    QFile::remove(path);
    QVERIFY(QFile::copy(original, path));
}

} // namespace

// The macro specializes a Qt template and has to stand outside the unnamed namespace.
Q_DECLARE_METATYPE(Disturbance)
Q_DECLARE_METATYPE(Work)

class InterruptedEditsTest : public QObject {
    Q_OBJECT

private slots:
    void initTestCase()
    {
        QLoggingCategory::setFilterRules(QStringLiteral("persistence*=false"));
        runIn(m_original, [this](DataLibrary &library) {
            const qint64 import = library.importRepo.createImport({}).import_id;
            // Hour 1, for example, gives a recording from 3,600,000 to 7,198,000 ms, with an edit
            // of one minute and a note that both begin in its middle, at 5,400,000 ms. The end
            // stays 2 seconds short of the next recording, so neighbours do not touch.
            const auto record = [&](int hour) {
                ContinuousSessionRow row;
                row.import_id = import;
                row.start_date_milliseconds = hour * HOUR_MS;
                row.end_date_milliseconds = (hour + 1) * HOUR_MS - 2000;
                const qint64 id = library.continuousRepo.createContinuousSession(row).continuous_session_id;
                const qint64 middle = row.start_date_milliseconds + HOUR_MS / 2;
                library.editRepo.saveTrendEdits({id}, CHANNEL, {{middle, middle + 60'000}});
                PlacedEvent event;
                event.timeMs = middle;
                event.eventData = QStringLiteral("turned");
                library.editRepo.createNewManualEvent(event, {id});
                return id;
            };
            // Braces evaluate their elements from left to right, so the first id belongs to hour 0
            // and the second to hour 1.
            m_recordings = {record(0), record(1)};
            m_recordings.combined =
                combineTrendSessions(library, {record(2), record(3)})->continuous_session_id;
        });
    }

    void allOrNothing_data()
    {
        // The works run after this function has returned. That is possible because the reference
        // names the member, which lives as long as the test object.
        const Recordings &r = m_recordings;
        const std::pair<const char *, Work> works[] = {
            {"combine",
             [&r](DataLibrary &library) {
                 combineTrendSessions(library, {r.first, r.second});
             }},
            {"un-combine", [&r](DataLibrary &library) { uncombineTrendSessions(library, r.combined); }},
            {"crop and cut",
             [&r](DataLibrary &library) {
                 library.editRepo.saveTrendEdits({r.first}, CHANNEL, {{0, 5000}}, TimeRange{0, 60'000});
             }},
            {"comment",
             [&r](DataLibrary &library) { library.continuousRepo.enterComment(r.first, {}, "slept"); }},
        };
        QTest::addColumn<Work>("work");
        QTest::addColumn<Disturbance>("disturbance");
        for (const auto &[name, work] : works) {
            // Four works with two disturbances each make eight rows, and the row's name tells
            // both.
            QTest::addRow("%s, killed", name) << work << Disturbance::Kill;
            QTest::addRow("%s, full disk", name) << work << Disturbance::Refuse;
        }
    }
    void allOrNothing()
    {
        QFETCH(const Work, work);
        QFETCH(const Disturbance, disturbance);
        if (!canDisturbProcesses())
            QSKIP("Not on this system");
        const QString path = m_folder.filePath(QStringLiteral("b.db"));
        replaceBy(m_original, path);
        // An undisturbed run on a copy yields the finished state. Later rounds begin with the same
        // bytes, so new rows get the same ids and the contents can be compared as text.
        runIn(path, work);
        const QStringList before = contentOf(m_original);
        const QStringList after = contentOf(path);
        QVERIFY(before != after);

        int unchanged = 0;
        for (int change = 0;; ++change) {
            replaceBy(m_original, path);
            // An exception is not caught here, so a work that fails does not reach the 0 that
            // stands for success.
            const auto run = [&] {
                runIn(path, work);
                return 0;
            };
            const DisturbedEnd end = runDisturbed(run, change, disturbance);
            // SQLite undoes an unfinished change when the database is next used. An empty work is
            // enough for that, and it also shows that the library still opens.
            runIn(path, [](DataLibrary &) {}); // the next start
            const QStringList content = contentOf(path);
            QVERIFY2(content == before || content == after, qPrintable(QString::number(change)));
            unchanged += content == before;
            // The check of the content comes before this, so the last, undisturbed round is
            // checked as well.
            if (!end.wasDisturbed)
                break;
            // A killed run has no exit code, and an empty optional never equals 0. A refused write
            // may leave the old content, but then the run must not have reported success.
            if (end.exitCode == 0) // it passed for done
                QCOMPARE(content, after);
        }
        // At least one disturbance has to come before the work was stored. Otherwise the rounds
        // have shown nothing about taking a change back.
        QVERIFY(unchanged > 0);
    }

private:
    QTemporaryDir m_folder;
    // Members are initialized in the order of their declaration, so the folder has to stay above
    // this path.
    const QString m_original = m_folder.filePath(QStringLiteral("a.db"));
    Recordings m_recordings;
};

QTEST_GUILESS_MAIN(InterruptedEditsTest)
#include "InterruptedEditsTest.moc"
