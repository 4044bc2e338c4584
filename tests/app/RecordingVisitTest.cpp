// The way to a recording and back: what was typed is kept, and nothing stays behind.
#include "ProgramTest.h"
#include "support/FullRecording.h"
#include "support/Night.h"
#include "support/StoredDownload.h"
#include "ui/OverlayTexts.h"

// Each test starts at the home page with one imported night, whose sessions all belong to Jane
// Doe. It goes through the pages by their buttons and then asks the program or the library what
// has become of the recording and its comment.
class RecordingVisitTest : public ProgramTest {
    Q_OBJECT

private slots:
    void initTestCase()
    {
        QLoggingCategory::setFilterRules("persistence.warning=false\noverlays.warning=false");
    }
    void init()
    {
        begin();
        open();
        storeDownload(library(), nightOnMonitor({}));
        const PatientRow jane{.label = "Doe, Jane", .full_name = "Jane Doe"};
        m_patient = library().patientRepo.createPatient(jane).patient_id;
        // Reads the sessions back from the database, as their ids are given by the import.
        for (const ContinuousSessionRow &session : sessions())
            library().continuousRepo.associateSessions({session.continuous_session_id}, m_patient);
    }
    void cleanup() { end(); }

    void aPatientsRecordingIsLookedAt()
    {
        press("Patients");
        press("Doe, Jane");
        press("OK");
        press("4h 45min 0sec");
        press("OK");
        // The recording is loaded while the event loop goes on, so its length is waited for.
        QTRY_VERIFY(find("04:45:00"));
        settle();
        QVERIFY(find("Jane Doe"));
        look("recording");
        press("Available data");
        QVERIFY(find("CONTINUOUS DATA"));
        // Going back closes the view, while the model still has the recording.
        QVERIFY(!m_program->trend.isOpen() && m_program->model.trend);
    }

    void everyWayOutKeepsTheComment_data()
    {
        // The text to click. It is empty for the home button, which is found by its object name
        // instead.
        QTest::addColumn<QString>("way");
        // A text of the page that comes next. It is empty for Exit, after which there is no page
        // to look at.
        QTest::addColumn<QString>("leadsTo");
        QTest::newRow("Back") << "Available data"
                              << "CONTINUOUS";
        QTest::newRow("patients") << "PATIENTS"
                                  << "NEW PATIENT";
        QTest::newRow("imports") << "IMPORTS"
                                 << "ALL IMPORTS";
        QTest::newRow("home") << ""
                              << "Previous Imports";
        QTest::newRow("Exit") << "E&xit"
                              << "";
    }
    void everyWayOutKeepsTheComment()
    {
        QFETCH(QString, way);
        QFETCH(QString, leadsTo);
        showFromImport();
        pressKeys(*m_window, {Qt::Key_Space, Qt::Key_Return}); // meant for a field that was missed
        settle();
        QVERIFY(m_program->trend.isOpen());
        click(findTextField(*m_window));
        typeText(*m_window, "slept badly");
        // Exit is an entry of the File menu, which has to be open before the entry can be found.
        if (way == "E&xit")
            press("&File");
        if (way.isEmpty())
            click(m_window->findChild<QQuickItem *>("homeButton"));
        else
            click(find(way));
        // The comment field still had the focus when the way out was clicked. Leaving the
        // recording has to store the text without a separate step.
        QTRY_VERIFY(!m_program->trend.isOpen());
        if (!leadsTo.isEmpty())
            QTRY_VERIFY2(find(leadsTo), qPrintable(leadsTo));
        settle();
        QStringList comments;
        for (const ContinuousSessionRow &session : sessions())
            comments += session.comment;
        // Sessions without a comment are dropped from the list. What remains shows that the text
        // was stored, and stored once.
        comments.removeAll({});
        QCOMPARE(comments, QStringList("slept badly"));
    }

    // Another program is saving, or the drive is gone.
    void aCommentThatCannotBeStoredHoldsTheWindow_data()
    {
        QTest::addColumn<bool>("isGivenUp");
        QTest::newRow("until it is stored") << false;
        QTest::newRow("unless it is given up") << true;
    }
    void aCommentThatCannotBeStoredHoldsTheWindow()
    {
        QFETCH(bool, isGivenUp);
        showFromImport();
        // Makes every update of the session table fail with this message while reading goes on as
        // usual. The failure lasts until the trigger is dropped.
        library().database.execute("CREATE TRIGGER refuse BEFORE UPDATE ON continuous_session "
                                   "BEGIN SELECT RAISE(ABORT, 'database is locked'); END");
        click(findTextField(*m_window));
        typeText(*m_window, "slept badly");
        // The window must not close here: it shows the comment that would be lost and asks.
        m_window->close();
        QTRY_VERIFY(find(OverlayTexts::EXIT_COMMENT_MSG + QStringLiteral("slept badly")));
        settle();
        takePicture(*m_window, "exit with a comment");
        QVERIFY(m_window->isVisible());
        if (isGivenUp) {
            // OK gives the comment up and lets the window close.
            click(find("OK"));
        } else {
            // Cancel keeps the window. A second message then tells the reason, and once it is
            // answered the text is still in its field. With the trigger gone, the next close
            // stores it without a question.
            press("Cancel");
            press("OK"); // why it was not stored
            QVERIFY(!find("OK"));
            QVERIFY(find("slept badly"));
            library().database.execute("DROP TRIGGER refuse");
            m_window->close();
        }
        QTRY_VERIFY(!m_window->isVisible());
        // The window is closed, but the program and its library live until cleanup(), so the
        // result can still be read.
        QCOMPARE(sessions().back().comment, isGivenUp ? QString() : QStringLiteral("slept badly"));
    }

    // The message comes while the button below takes the focus from the field.
    void aMessageHasTheKeysWhateverWasPressed()
    {
        showFromImport();
        library().database.execute("CREATE TRIGGER refuse BEFORE UPDATE ON continuous_session "
                                   "BEGIN SELECT RAISE(ABORT, 'database is locked'); END");
        click(findTextField(*m_window));
        typeText(*m_window, "slept badly");
        click(find("Edit"));
        settle();
        QVERIFY(find("OK"));
        // Return has to go to the OK of the message, not to the Edit button that was clicked last.
        pressKeys(*m_window, {Qt::Key_Return});
        QTRY_VERIFY(!find("OK"));
    }

    // It lies over the whole window: nothing else can take its steps away.
    void editModeKeepsItsSteps()
    {
        showFromImport();
        // Both places are noted before edit mode covers the window. The clicks below go to these
        // points, whatever lies there by then.
        const QPoint home = centre(m_window->findChild<QQuickItem *>("homeButton"));
        const QPoint file = centre(find("&File"));
        press("Edit");
        TrendEditing &editing = *m_program->trend.editing();
        // Space selects a part of the recording, and Cut makes the step that must survive what
        // follows.
        pressKeys(*m_window, {Qt::Key_Space});
        press("Cut");
        for (const QPoint beside : {home, file})
            QTest::mouseClick(m_window, Qt::LeftButton, {}, beside);
        // After the clicks, neither the shortcut of the File menu nor Escape may get past edit
        // mode: no menu has opened, and the step is still there.
        QTest::keyClick(m_window, Qt::Key_F, Qt::AltModifier);
        pressKeys(*m_window, {Qt::Key_Escape, Qt::Key_Escape});
        settle();
        QVERIFY(!find("&Settings"));
        QVERIFY(editing.isEdited());
        look("edit mode");

        // Three attempts to close lead to one question: a single Cancel below takes it away.
        for (int i = 0; i < 3; ++i)
            m_window->close();
        QTRY_VERIFY(find(OverlayTexts::EXIT_EDIT_MSG));
        settle();
        takePicture(*m_window, "exit from edit mode");
        press("Cancel");
        QVERIFY(!find(OverlayTexts::EXIT_EDIT_MSG));
        QVERIFY(m_window->isVisible());
        pressKeys(*m_window, {Qt::Key_Space});
        QVERIFY(editing.hasSelection()); // the keys are back where they were
        // Ok ends edit mode and keeps the cut as a change of the recording. With no steps open,
        // the window then closes without a question.
        press("Ok");
        QVERIFY(!editing.isOpen() && editing.isModified());
        m_window->close();
        QTRY_VERIFY(!m_window->isVisible());
    }

    void yRangesAreSetFromTheMenu()
    {
        press("&File");
        // Without a recording there are no axes to set, so the entry is there but disabled.
        QVERIFY(!find("&Trend Y-Axis Settings")->isEnabled());
        pressKeys(*m_window, {Qt::Key_Escape});
        showFromImport();
        press("&File");
        press("&Trend Y-Axis Settings");
        QVERIFY(find("TREND Y-AXIS SETTINGS"));
        look("Y ranges of a recording");
        // Opens the dialog again, presses one key and tells whether that closed it.
        const auto isLeftBy = [this](Qt::Key key) {
            m_program->trend.editYRanges();
            settle();
            pressKeys(*m_window, {key});
            settle();
            return !find("TREND Y-AXIS SETTINGS");
        };
        click(find("240")); // the highest of PR
        settle();
        QVERIFY(isOnTop("238"));
        click(find("238"));
        // Escape after the choice neither takes the 238 back nor closes the dialog, whose OK is
        // pressed next.
        pressKeys(*m_window, {Qt::Key_Escape});
        settle();
        QVERIFY(find("238"));
        press("OK");
        QVERIFY(isLeftBy(Qt::Key_Return));
        QVERIFY(isLeftBy(Qt::Key_Escape));
    }

    void whatHappensToThePatientLeadsOn()
    {
        showFromImport();
        press("Unassociate");
        press("OK");
        QVERIFY(find("CONTINUOUS"));
        // The recording has lost its patient, and the page that follows has nothing selected to
        // show.
        QVERIFY(!find("Show")->isEnabled());

        // Gives the session its patient back directly in the library, so that the second half can
        // delete that patient.
        library().continuousRepo.associateSessions({sessions().back().continuous_session_id}, m_patient);
        press("all imports");
        showImport();
        press("Patient Info");
        press("OK");
        QVERIFY(find("04:45:00"));
        press("Delete Patient");
        press("OK");
        // With the patient deleted, the program goes on to a page where a new one can be made, and
        // the old one is no longer listed.
        QVERIFY(find("New Patient"));
        QVERIFY(!find("Doe, Jane"));
    }

    void aFolderThatIsGoneIsNoDeadEnd()
    {
        const qint64 gone = storeDownload(library(), fullRecording({}));
        const QString folder = library().importRepo.getImport(gone)->download_directory;
        library().continuousRepo.associateSessions({sessions().back().continuous_session_id}, m_patient);
        // The library still lists this recording, but its files are gone, so loading it has to
        // fail.
        QVERIFY(QDir(folder).removeRecursively());
        press("Patients");
        press("Doe, Jane");
        press("OK");
        press("2h 0min 0sec");
        press("OK");
        QTRY_VERIFY(find("Trend Load Failed"));
        settle(); // an answer at once is taken for a double click
        press("OK");
        QVERIFY(!find("Loading.."));
        // After the failure the list still works: the other recording of the same patient opens
        // from it.
        press("4h 45min 0sec");
        press("OK");
        QTRY_VERIFY(find("04:45:00"));
    }

    void theWindowMayCloseAtAnyMoment_data()
    {
        QTest::addColumn<QString>("moment");
        for (const char *moment : {"a recording loads", "it is exported", "a range is chosen"})
            QTest::newRow(moment) << moment;
    }
    void theWindowMayCloseAtAnyMoment()
    {
        QFETCH(QString, moment);
        if (moment == "a recording loads") {
            press("Patients");
            press("Doe, Jane");
            press("OK");
            press("4h 45min 0sec");
            // Clicked without settling, unlike press(), so that the recording is still loading
            // when the window closes.
            click(find("OK"));
            QVERIFY(!m_program->trend.isOpen());
        } else {
            showFromImport();
        }
        if (moment == "it is exported")
            m_program->trend.dataExport()->exportTo(QUrl::fromLocalFile(m_folder->filePath("night.csv")));
        if (moment == "a range is chosen") {
            click(findItem(*m_window, [](const QQuickItem *item) {
                return item->property("toolTipText").toString() == "Y-axis range of SpO₂";
            }));
            QTRY_VERIFY(find("y-Axis"));
        }
        m_window->close();
        // Lets the event loop run once after the close, before the program is destroyed.
        QTest::qWait(0);
        m_program.reset(); // complaints are heard until the end
    }

private:
    std::vector<ContinuousSessionRow> sessions()
    {
        return library().database.getAllItems<ContinuousSessionRow>();
    }

    // Needs the page that offers "Previous Imports", as after init(). Ends with the recording open
    // and loaded.
    void showFromImport()
    {
        press("Previous Imports");
        showImport();
    }
    // Needs the page of all imports in front. Its list fills later than the page appears, hence
    // the wait for a row. Row 0 is the right one because the tests that come here have a single
    // import.
    void showImport()
    {
        QTRY_VERIFY(m_program->imports.allImports()->rowCount() > 0);
        m_program->imports.allImports()->selectOnly(0);
        m_program->imports.viewSelectedImport();
        settle();
        press("4h 45min 0sec");
        press("Show");
        QTRY_VERIFY(find("04:45:00"));
        settle();
    }

    // The id of Jane Doe, set anew by init() for each test.
    qint64 m_patient = 0;
};

QTEST_MAIN(RecordingVisitTest)
#include "RecordingVisitTest.moc"
