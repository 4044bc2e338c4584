// Two Nelvars have one library open, and the other one changed the recording that is on screen here.
#include "TrendFixture.h"
#include "model/ImportDeletion.h"
#include "model/SessionCombiner.h"
#include "support/Night.h"
#include "support/OldDatabase.h"
#include "trend/catalogue/Channels.h"

using namespace ChannelConstants;

namespace {

constexpr qint64 MINUTE = 60'000;

qint64 startOf(TrendFixture &here)
{
    return here.screen.shown().sessions.startDateTimeMs;
}

// May be called again while editing is open: the steps made so far remain, and only the selection
// changes.
void select(TrendFixture &here, int fromMinute, int toMinute)
{
    here.screen.editing()->open();
    const auto start = static_cast<double>(startOf(here));
    here.screen.editing()->select(start + fromMinute * MINUTE, start + toMinute * MINUTE);
}
void acceptOrCancel(TrendFixture &here)
{
    // When accept() is refused, the editor stays open with its step. Without the cancel(), the
    // next action of a test would start from there.
    here.screen.editing()->accept();
    here.screen.editing()->cancel(); // still open when it could not be stored
}
// Stops before accept(), so that a test can let the other library store something in between.
void cropOnScreen(TrendFixture &here)
{
    select(here, 10, 60);
    here.screen.editing()->crop();
}
void crop(TrendFixture &here)
{
    cropOnScreen(here);
    acceptOrCancel(here);
}
void cut(TrendFixture &here)
{
    select(here, 20, 30);
    here.screen.editing()->cut();
    acceptOrCancel(here);
}
void revert(TrendFixture &here)
{
    // This only asks. The change is made when the question is answered, which the next line does
    // in place of the user.
    here.screen.editing()->revert();
    here.overlays.questions.back().accepted();
}
// Fills in the form as a user would: the event is stored once the form is accepted, not while its
// editor is changed.
void addEvent(TrendFixture &here)
{
    here.screen.events()->addEvent();
    const Form form = here.overlays.forms.back();
    auto *editor = qobject_cast<ManualEventEditor *>(form.properties["editor"].value<QObject *>());
    editor->setKind(static_cast<int>(ManualEventSourceEnum::Custom));
    editor->setText(QStringLiteral("turned"));
    form.accepted();
}
// Needs an event added by a user in the list, which init() provides. Takes the first one, and
// opens the list beforehand because the selection is made there.
void deleteEvent(TrendFixture &here)
{
    here.screen.events()->setListOpen(true);
    TrendEventList &list = *here.screen.events()->list();
    const auto event = std::ranges::find_if(
        list.rows(), [](const auto &row) { return row.event && row.event->manual.isUserAdded; });
    list.select(static_cast<int>(event - list.rows().begin()));
    here.screen.events()->deleteEvent();
}
void setBaseline(TrendFixture &here)
{
    here.screen.sensorSettings()->setBaseline(1, 60);
}
void comment(TrendFixture &here)
{
    here.screen.heading()->setComment(QStringLiteral("mine"));
    // The comment goes to the library at the end of the edit and not with setComment().
    here.screen.heading()->endEdit();
}

// One change a user can make at the screen, with a name for the report of a failure.
struct Step {
    const char *name;
    void (*take)(TrendFixture &here);
};
// The comment has to come last. It stays on screen though it could not be stored, and
// whatIsGoneTakesNothing() goes on from there when it closes the screen.
constexpr Step STEPS[] = {{"crop", crop},
                          {"cut", cut},
                          {"revert", revert},
                          {"event", addEvent},
                          {"delete event", deleteEvent},
                          {"baseline", setBaseline},
                          {"comment", comment}};

} // namespace

// m is the screen under test with its own library, and m_other is a second library on the same
// database. Tests change something through m_other, act on the screen, and then read through
// m_other what was really stored.
class SharedLibraryTest : public QObject {
    Q_OBJECT

private slots:
    void init()
    {
        m = std::make_unique<TrendFixture>();
        // Recorded first, so that the second library opens a database which already has the
        // recording.
        m->record(nightOnMonitor({}));
        m_other = std::make_unique<DataLibrary>();
        m_other->openSettings();
        m_other->openDatabase();
        // The tests of events and the step "delete event" need an event that is on screen and
        // stored.
        addEvent(*m);
    }
    void cleanup()
    {
        m_other.reset();
        m.reset();
    }

    // Three ways to lose a recording. After "replaced" the same night is there again, but as a new
    // download, which must not receive the changes meant for the old one.
    void whatIsGoneTakesNothing_data()
    {
        QTest::addColumn<QString>("change");
        QTest::newRow("deleted") << "deleted";
        QTest::newRow("replaced by another download") << "replaced";
        QTest::newRow("combined") << "combined";
    }
    void whatIsGoneTakesNothing()
    {
        QFETCH(QString, change);
        if (change == "combined") {
            QVERIFY(combineTrendSessions(*m_other, allSessions(*m_other)));
        } else {
            // An empty answer means that no import was left undeleted.
            QVERIFY(deleteImports(*m_other, {m_other->database.getAllItems<ImportRow>().front().import_id})
                        .empty());
            if (change == "replaced")
                storeDownload(*m_other, nightOnMonitor({}));
        }
        // The content of the whole database, so that a stray row in any table would show as well.
        const QStringList before = allRows(m_other->database.path());
        for (const Step &step : STEPS) {
            m->overlays.messages.clear();
            step.take(*m);
            // The name is compared along with the count only to have it in the message when the
            // test fails.
            QCOMPARE(std::pair(step.name, m->overlays.messages.size()), std::pair(step.name, size_t(1)));
            QVERIFY(m->overlays.messages.front().text.contains("no longer"));
            QCOMPARE(allRows(m_other->database.path()), before);
        }
        // What the user typed is kept on screen, although the library refused it.
        QCOMPARE(m->screen.heading()->comment(), QStringLiteral("mine"));
        m->screen.close();
        // One message is left from the last step, and closing tries once more to store the comment
        // and adds the second. It begins with the typed text, which would otherwise be lost with
        // the screen.
        QCOMPARE(m->overlays.messages.size(), size_t(2));
        QVERIFY(m->overlays.messages.back().text.startsWith("mine\n"));
        QCOMPARE(allRows(m_other->database.path()), before);
    }

    // Changes that do not touch each other are merged without a message: cuts at other times, the
    // other value of the same sensor, and a comment added to a comment.
    void bothKeepWhatTheyChanged()
    {
        const qint64 id = m->sessionId;
        const int channel = m->screen.charts()->channelId();
        // The two cuts do not overlap, and mine is the range that cut() uses.
        const TimeRange theirs{startOf(*m) + 40 * MINUTE, startOf(*m) + 50 * MINUTE};
        const TimeRange mine{startOf(*m) + 20 * MINUTE, startOf(*m) + 30 * MINUTE};
        QVERIFY(m_other->editRepo.saveTrendEdits({id}, channel, {theirs}));
        QVERIFY(m_other->editRepo.saveRegOxConfig({id}, 1, std::nullopt, 50));
        QCOMPARE(m_other->continuousRepo.enterComment(id, {}, "theirs"), QStringLiteral("theirs"));

        cut(*m);
        // Both cuts are stored in order of time, although the later one was stored first.
        QCOMPARE(m_other->editRepo.getTrendEdits({id}).cuts[channel], (std::vector<TimeRange>{mine, theirs}));
        QCOMPARE(m->screen.shown().sessions.edits.cuts.at(channel), (std::vector<TimeRange>{mine, theirs}));

        setBaseline(*m);
        const RegOxConfigRow sensor = m_other->editRepo.getRegOxConfigs(id).front();
        QCOMPARE(sensor.base_line_value, std::optional(60));
        // The screen had read the sensor before the limit was stored. Writing its whole row back
        // would have removed the limit.
        QCOMPARE(sensor.auc_limit_value, std::optional(50));
        QCOMPARE(settingsOf(m->screen.shown(), 1).auc_limit_value, std::optional(50));

        comment(*m);
        QCOMPARE(m_other->continuousRepo.getContinuousSession(id)->comment, QStringLiteral("theirs; mine"));
        QCOMPARE(m->screen.heading()->comment(), QStringLiteral("theirs; mine"));
        m->screen.close();
        // Closing stores nothing twice: "mine" is not added again.
        QCOMPARE(m_other->continuousRepo.getContinuousSession(id)->comment, QStringLiteral("theirs; mine"));
        QVERIFY(m->overlays.messages.empty());
    }

    // He replaces it once he knows it, or takes it over.
    void aCropIsNotReplacedWithoutAWord()
    {
        TrendEditing &editing = *m->screen.editing();
        const TimeRange theirs = minutes(20, 90);
        const TimeRange mine = minutes(10, 60);
        const auto stored = [this] { return m_other->editRepo.getTrendEdits({m->sessionId}).crop; };
        const auto onScreen = [this] { return m->screen.shown().sessions.croppedSpan(); };
        cropOnScreen(*m);
        // Comes after the crop on screen and before accept(), so the screen cannot know of it yet.
        cropTo(theirs);
        editing.accept();
        QCOMPARE(m->overlays.messages.size(), size_t(1));
        const DateTimeFormatter formatter(m_other->dateTimeFormat());
        // The message names both ends of the other crop, so the user knows what he would replace.
        for (const qint64 ms : {theirs.startMs, theirs.endMs})
            QVERIFY(m->overlays.messages.back().text.contains(formatter.fromMillis(ms)));
        QCOMPARE(stored(), std::optional(theirs));
        // The refusal leaves his own crop on screen, ready for a second accept().
        QCOMPARE(onScreen(), mine);
        // He has been told now, so the same call goes through.
        editing.accept();
        QVERIFY(!editing.isOpen());
        QCOMPARE(stored(), std::optional(mine));

        // A cut and then a crop in one edit, to see what a step back leaves when the stored crop
        // has changed in the meantime.
        select(*m, 20, 30);
        editing.cut();
        select(*m, 30, 40);
        editing.crop();
        cropTo(theirs);
        editing.accept();
        QCOMPARE(m->overlays.messages.size(), size_t(2));
        editing.stepBack(); // to the cut, which was made of the former crop
        // Not the crop of 10 to 60 that the cut was made on, for that one is no longer stored.
        QCOMPARE(onScreen(), theirs);
        editing.cancel();
        QCOMPARE(onScreen(), theirs);
        QCOMPARE(stored(), std::optional(theirs));

        // Another change from outside, but this time the edit has only a cut. There is nothing to
        // decide, so the stored crop is taken over and the count of messages stays at two.
        cropTo(mine);
        cut(*m); // changes no crop
        QCOMPARE(onScreen(), mine);
        QCOMPARE(stored(), std::optional(mine));
        QCOMPARE(m->overlays.messages.size(), size_t(2));
    }

    void aBaselineIsReplacedOnlyAsTheUserSawIt()
    {
        const auto stored = [this] {
            return m_other->editRepo.getRegOxConfigs(m->sessionId).front().base_line_value;
        };
        QVERIFY(m_other->editRepo.saveRegOxConfig({m->sessionId}, 1, 55, std::nullopt));
        // The screen still believes that there is no baseline. The 60 is refused, and the 55 is
        // shown instead.
        setBaseline(*m);
        QCOMPARE(m->overlays.messages.size(), size_t(1));
        QCOMPARE(stored(), std::optional(55));
        QCOMPARE(settingsOf(m->screen.shown(), 1).base_line_value, std::optional(55));
        // Now the user has seen the 55 and may replace it.
        setBaseline(*m);
        QCOMPARE(stored(), std::optional(60));
    }

    // Revert discards everything, so it must not run when the library has changed between the
    // question and the answer.
    void whatNobodySawIsNotReverted()
    {
        crop(*m);
        // True when the answer to the question changed nothing in the database. The rows are read
        // after the change from outside, so that only the effect of the revert counts.
        const auto revertLate = [this](const auto &meanwhile) {
            m->screen.editing()->revert();
            meanwhile();
            const QStringList before = allRows(m_other->database.path());
            m->overlays.questions.back().accepted();
            return allRows(m_other->database.path()) == before;
        };
        // Refused, and the screen then shows the crop that was stored meanwhile.
        QVERIFY(revertLate([this] { cropTo(minutes(20, 90)); }));
        QCOMPARE(m->screen.shown().sessions.croppedSpan(), minutes(20, 90));
        QVERIFY(revertLate([this] { m_other->editRepo.saveRegOxConfig({m->sessionId}, 1, 60, 50); }));
        QCOMPARE(settingsOf(m->screen.shown(), 1).base_line_value, std::optional(60));
        QCOMPARE(m->overlays.messages.size(), size_t(2));
        // Nothing happens in between this time, so the revert is carried out and the result is
        // false.
        QVERIFY(!revertLate([] {}));
        QVERIFY(!m_other->editRepo.getTrendEdits({m->sessionId}).crop);
        QVERIFY(!m->screen.editing()->isModified());
    }

    void anEventIsNotReplacedWithoutAWord()
    {
        PlacedEvent event = m_other->editRepo.getManualEvents({m->sessionId}).front();
        // Changed in the library alone: the screen still has "turned", and the form opened below
        // begins with it.
        event.eventData = QStringLiteral("coughed");
        QVERIFY(m_other->editRepo.updateManualEvent(event, {m->sessionId}));
        m->screen.events()->setListOpen(true);
        m->screen.events()->list()->selectManual(event.manualEventId);
        m->screen.events()->editEvent();
        const auto stored = [this] {
            return m_other->editRepo.getManualEvents({m->sessionId}).front().eventData;
        };
        // Accepted without any change in the form. Even so it would write "turned" over "coughed",
        // which is why it is refused at first.
        m->overlays.forms.back().accepted();
        QVERIFY(m->overlays.messages.back().text.contains("coughed"));
        QCOMPARE(stored(), QStringLiteral("coughed"));
        // The second time the user has read the message, and his text is stored.
        m->overlays.forms.back().accepted();
        QCOMPARE(stored(), QStringLiteral("turned"));
    }

    void anEventIsDeletedOnlyAsTheUserSawIt()
    {
        PlacedEvent event = m_other->editRepo.getManualEvents({m->sessionId}).front();
        event.eventData = QStringLiteral("coughed");
        QVERIFY(m_other->editRepo.updateManualEvent(event, {m->sessionId}));
        deleteEvent(*m);
        QCOMPARE(m->overlays.messages.size(), size_t(1));
        // After the refusal the list has the new text, with the event still selected.
        QCOMPARE(m->screen.events()->list()->selected()->description, QStringLiteral("coughed"));
        QCOMPARE(m_other->editRepo.getManualEvents({m->sessionId}).size(), size_t(1));
        deleteEvent(*m);
        QVERIFY(m_other->editRepo.getManualEvents({m->sessionId}).empty());
    }

    // Whose the recording is now, the file is named after, and the page as well.
    void anExportIsNamedAfterWhoeverHasTheRecording()
    {
        // Gives the recording to a new patient in the other library only, so the screen has to
        // find out by itself.
        const auto giveTo = [this](const char *label) {
            const qint64 id = m_other->patientRepo.createPatient({.label = label}).patient_id;
            m_other->continuousRepo.associateSessions({m->sessionId}, id);
        };
        giveTo("Doe");
        m->open();
        QVERIFY(m->screen.dataExport()->fileName().startsWith("Doe "));
        // Without opening again: fileName() looks up the patient when it is asked, and the heading
        // follows.
        giveTo("Roe");
        QVERIFY(m->screen.dataExport()->fileName().startsWith("Roe "));
        QCOMPARE(m->screen.heading()->patient().label, QStringLiteral("Roe"));
        m_other->continuousRepo.associateSessions({m->sessionId}, std::nullopt);
        QVERIFY(m->screen.dataExport()->fileName().startsWith("Trend "));
        QVERIFY(!m->screen.heading()->hasPatient());
        m_other->continuousRepo.deleteContinuousSession(m->sessionId);
        // Without a recording there is no name, and the user gets a message.
        QCOMPARE(m->screen.dataExport()->fileName(), QString());
        QCOMPARE(m->overlays.messages.size(), size_t(1));
    }

private:
    // Has the same form as select(), so a range stored by the other library can be compared with
    // one selected here.
    TimeRange minutes(int from, int to) // of the recording
    {
        return {startOf(*m) + from * MINUTE, startOf(*m) + to * MINUTE};
    }
    void cropTo(TimeRange range) // in the other Nelvar
    {
        // The list of cuts is empty, so this stores a crop and nothing else.
        QVERIFY(m_other->editRepo.saveTrendEdits({m->sessionId}, 0, {}, range));
    }

    std::unique_ptr<TrendFixture> m;
    std::unique_ptr<DataLibrary> m_other;
};

// Without windows: the models of the screen are used directly, and no page is loaded.
QTEST_GUILESS_MAIN(SharedLibraryTest)
#include "SharedLibraryTest.moc"
