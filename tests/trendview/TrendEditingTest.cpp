// Crop, cut and revert, as the screen shows them and the library keeps them.
#include "TrendFixture.h"
#include "model/export/TrendExport.h"
#include "support/Night.h"
#include "trend/catalogue/Channels.h"
#include "trend/catalogue/InfoTypes.h"

using namespace ChannelConstants;
using namespace TrendDBConstants;

namespace {

constexpr qint64 MINUTE = 60'000;
constexpr qint64 HOUR = 60 * MINUTE;

// One sample every two seconds, so 1800 an hour. The values run from 90 to 99 and have no gaps, so
// a "-" in an export can only come from a cut.
TavrekDirectory hoursOfOximetry(int hours)
{
    const int samples = hours * 1800;
    std::vector<double> saturation;
    for (int i = 0; i < samples; ++i)
        saturation.push_back(90 + i % 10);
    return {.sessions = {{samples}},
            .channels = {{TAVREK_KEY_CORVIN_4_TANDEL, {{INFOTYPE_PARAM_SPO2, saturation}}}}};
}

} // namespace

// Follows an edit from the screen to the table of modifications and, after opening again, back to
// the screen. record() leaves the editor open, so a test can select at once.
class TrendEditingTest : public QObject {
    Q_OBJECT

private slots:
    void init() { m_screen = std::make_unique<TrendFixture>(); }
    void cleanup() { m_screen.reset(); }

    void cropsAndCutsAreStoredAndExported()
    {
        record(1);
        select(10 * MINUTE, 20 * MINUTE);
        editing().crop();
        editing().accept();
        // In storedEdits() 0 is a crop and 1 is a cut.
        QCOMPARE(storedEdits(), QStringLiteral("0: 10-20"));
        QCOMPARE(spansMinutes(), 10.0);

        reopen();
        QCOMPARE(spansMinutes(), 10.0);
        QVERIFY(editing().isModified());
        // Ten minutes are 300 steps of two seconds, and the samples at both ends belong to them.
        QCOMPARE(exportedRows(), 301);
        QCOMPARE(exportedRows("-"), 0);

        editing().open();
        select(12 * MINUTE, 13 * MINUTE);
        editing().cut();
        editing().accept();
        QCOMPARE(storedEdits(), QStringLiteral("0: 10-20, 1: 12-13"));
        // A cut removes no rows: the times stay and the values become "-". One minute has 31 of
        // them, again with both ends.
        QCOMPARE(exportedRows(), 301);
        QCOMPARE(exportedRows("-"), 31);
    }

    void aStepBackTakesTheCropBack()
    {
        record(1);
        select(10 * MINUTE, 50 * MINUTE);
        editing().crop();
        QCOMPARE(spansMinutes(), 40.0);
        // The selection was used up by the crop, so the next step needs a new one.
        QVERIFY(!editing().hasSelection());
        editing().stepBack();
        QCOMPARE(spansMinutes(), 60.0);
        QVERIFY(!editing().isEdited());

        select(20 * MINUTE, 30 * MINUTE);
        editing().cut();
        select(30 * MINUTE, 40 * MINUTE);
        editing().cut();
        // This cut changes nothing and so makes no step. Two steps back are therefore enough to
        // undo all three.
        select(25 * MINUTE, 35 * MINUTE); // all of it is gone already
        editing().cut();
        editing().stepBack();
        editing().stepBack();
        QVERIFY(!editing().isEdited());
        for (const int minute : {20, 30}) {
            select(minute * MINUTE, (minute + 10) * MINUTE);
            editing().cut();
        }
        editing().accept();
        // The two cuts meet at minute 30 and are stored as one.
        QCOMPARE(storedEdits(), QStringLiteral("1: 20-40"));
    }

    void cancelKeepsWhatWasInSight()
    {
        record(10);
        // record() has opened the editor, and this test needs to set the view before editing
        // begins.
        editing().cancel();
        TimeAxis &axis = *m_screen->screen.timeAxis();
        const double start = axis.start();
        axis.show(start + 4 * HOUR, start + 5 * HOUR);
        editing().open();
        // With only part of the recording in sight, the editor opens with that part selected. With
        // all of it in sight there is no selection, as record() checks.
        QCOMPARE(editing().selectionStart(), start + 4 * HOUR);
        QCOMPARE(editing().selectionEnd(), start + 5 * HOUR);
        editing().moveEnd(start + 4 * HOUR + MINUTE);
        editing().crop();
        editing().cancel();
        QCOMPARE(storedEdits(), QString());
        QVERIFY(!editing().isModified());
        // The crop had narrowed the axis to one minute. Cancelling brings back the limits of all
        // ten hours and also the hour that was in view.
        QCOMPARE(spansMinutes(), 600.0);
        QCOMPARE(axis.from(), start + 4 * HOUR);
        QCOMPARE(axis.to(), start + 5 * HOUR);
    }

    void revertAsksAndDiscardsEverything()
    {
        record(1);
        select(10 * MINUTE, 20 * MINUTE);
        editing().crop();
        select(12 * MINUTE, 13 * MINUTE);
        editing().cut();
        editing().accept();
        SessionEditRepository &stored = m_screen->model.library.editRepo;
        // Stored past the screen: a cut for another channel than the one shown and a baseline,
        // because a revert has to remove those as well.
        QVERIFY(stored.saveTrendEdits({m_screen->sessionId}, CHANNEL_CAPNOGRAPHY_ID,
                                      {{m_start, m_start + MINUTE}}));
        QVERIFY(stored.saveRegOxConfig({m_screen->sessionId}, 1, 60, std::nullopt));
        const QString edits = storedEdits();
        // The screen has to know these changes, for a revert is refused when the library has some
        // that it has not seen.
        reopen();

        editing().revert();
        const Overlay question = m_screen->overlays.questions.back();
        QCOMPARE(question.title, QStringLiteral("REVERT DATA"));
        // Asking alone must change nothing, neither in the library nor on screen.
        QCOMPARE(storedEdits(), edits);
        QVERIFY(editing().isModified());
        question.accepted();
        QCOMPARE(storedEdits(), QString());
        QVERIFY(stored.getRegOxConfigs(m_screen->sessionId).empty());
        QVERIFY(!editing().isModified());
        QCOMPARE(spansMinutes(), 60.0);
    }

    void sessionsShownTogetherAreCroppedOnScreenAlone()
    {
        m_screen->record(nightOnMonitor({}));
        const std::vector<qint64> sessionIds = allSessions(m_screen->model.library);
        QCOMPARE(sessionIds.size(), size_t(2));
        m_screen->screen.open(*readSelectedContinuousSessions(m_screen->model.library, sessionIds));
        // record() of this class is not used here, so the start that select() counts from has to
        // be set by hand.
        m_start = m_screen->screen.timeAxis()->limits().startMs;
        editing().open();
        select(HOUR, 7 * HOUR);
        editing().crop();
        select(170 * MINUTE, 200 * MINUTE); // over the pause between them
        editing().cut();
        editing().accept();
        // The crop is missing because it is not stored for sessions shown together. The cut is
        // divided: each session gets the part that lies within it, and the pause from 179 to 195
        // belongs to neither.
        QCOMPARE(storedEdits(), QStringLiteral("1: 170-179, 1: 195-200"));
        QCOMPARE(spansMinutes(), 360.0);
        QVERIFY(editing().isModified());
    }

    void whatCannotBeStoredMayBeTriedAgain()
    {
        record(1);
        Database &database = m_screen->model.library.database;
        // Makes each insert into this table fail, as a full disk would, while the rest of the
        // database goes on working.
        database.execute(QStringLiteral("CREATE TRIGGER refuse BEFORE INSERT ON modification "
                                        "BEGIN SELECT RAISE(ABORT, 'database or disk is full'); END"));
        select(10 * MINUTE, 20 * MINUTE);
        editing().crop();
        editing().accept();
        QCOMPARE(m_screen->overlays.messages.size(), size_t(1));
        // The editor stays open with the crop in it, so the second accept() needs no new
        // selection.
        QVERIFY(editing().isOpen());
        database.execute(QStringLiteral("DROP TRIGGER refuse"));
        editing().accept();
        QVERIFY(!editing().isOpen());
        reopen();
        QCOMPARE(spansMinutes(), 10.0);
    }

    void whoLeavesTheScreenCancels()
    {
        record(1);
        select(10 * MINUTE, 20 * MINUTE);
        editing().crop();
        // Leaving neither stores the crop nor keeps it for the next time.
        m_screen->screen.close();
        QVERIFY(!editing().isOpen());
        reopen();
        QCOMPARE(spansMinutes(), 60.0);
    }

private:
    // And begins to edit it.
    void record(int hours)
    {
        m_screen->record(hoursOfOximetry(hours));
        // Taken before any crop, since a crop moves the limits of the axis.
        m_start = m_screen->screen.timeAxis()->limits().startMs;
        editing().open();
        QVERIFY(editing().isOpen() && !editing().hasSelection());
    }
    // Reads everything from the library again, so only what was stored is left.
    void reopen()
    {
        m_screen->screen.close();
        m_screen->open();
    }

    TrendEditing &editing() { return *m_screen->screen.editing(); }
    // Counted from the start of the session, like all times here.
    void select(double fromMs, double toMs)
    {
        const auto start = static_cast<double>(m_start);
        editing().select(start + fromMs, start + toMs);
    }

    double spansMinutes()
    {
        // The limits tell how far one can scroll, which a crop changes and zooming does not.
        const TimeRange limits = m_screen->screen.timeAxis()->limits();
        return static_cast<double>(limits.endMs - limits.startMs) / MINUTE;
    }

    // "type: minutes"
    QString storedEdits()
    {
        QStringList texts;
        // Reads the whole table, for all sessions and channels. Times are counted from m_start,
        // and the division drops what is left over of a minute.
        for (const ModificationRow &row : m_screen->model.library.database.getAllItems<ModificationRow>()) {
            texts += QStringLiteral("%1: %2-%3")
                         .arg(static_cast<int>(row.modification_type))
                         .arg((row.start_date_milliseconds - m_start) / MINUTE)
                         .arg((row.end_date_milliseconds - m_start) / MINUTE);
        }
        return texts.join(QStringLiteral(", "));
    }

    // Those below the header, or of them those with this saturation.
    int exportedRows(const QByteArray &saturation = {})
    {
        // Read from the library and not taken from the screen, so an edit that was not accepted
        // has no part in the export.
        const auto session = readSelectedContinuousSessions(m_screen->model.library, {m_screen->sessionId});
        const ShownTrend shown = readShownTrend(m_screen->model.library, m_screen->model.trend, *session);
        const QString path = m_screen->model.folder.filePath(QStringLiteral("trend.csv"));
        // A failure gives -1, which cannot be mistaken for a file without matching rows.
        if (!exportToFile({shown.trend, shown.window(), shown.userAddedEvents}, path, ExportType::CSV)
                 .success)
            return -1;
        QFile file(path);
        if (!file.open(QIODevice::ReadOnly))
            return -1;
        // Trimmed first, or the line break at the end would count as one more row.
        const QList<QByteArray> lines = file.readAll().trimmed().split('\n').mid(1);
        return static_cast<int>(std::ranges::count_if(lines, [&](const QByteArray &line) {
            // The saturation is in the fourth column.
            return saturation.isEmpty() || line.split(',')[3].trimmed() == saturation;
        }));
    }

    std::unique_ptr<TrendFixture> m_screen;
    qint64 m_start = 0;
};

QTEST_GUILESS_MAIN(TrendEditingTest)
#include "TrendEditingTest.moc"
