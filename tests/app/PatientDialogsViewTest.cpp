// The patient form and the list to pick a patient from, as a user works with them in the window.
#include "ProgramTest.h"

#include <QApplication>

// Each test gets a program and a window of its own from init(), asks m_dialogs for a dialog, works
// in it by keys and clicks, and then looks at the window or at what the library holds.
class PatientDialogsViewTest : public ProgramTest {
    Q_OBJECT

private slots:
    void initTestCase() { QLoggingCategory::setFilterRules("overlays.warning=false"); }
    void init()
    {
        begin();
        open();
        // Points into the program that open() has just made, so it has to be set after open() and
        // is good until end() destroys the program.
        m_dialogs = &m_program->patientDialogs;
    }
    void cleanup() { end(); }

    void aPatientIsEnteredByKeys()
    {
        m_dialogs->createPatient([](qint64) {});
        settle();
        look("patient form");
        press({Qt::Key_Return});
        QTRY_VERIFY(isOnTop("This field is required!"));
        takePicture(*m_window, QStringLiteral("patient form refuses"));
        // The message goes away without a key. Typing waits for that, so that the text reaches the
        // form.
        QTRY_VERIFY(!find("This field is required!"));
        type("Bed 7");
        press({Qt::Key_Tab});
        // The field keeps 20 characters: "A name of twenty-two" is what the library holds at the
        // end.
        type("A name of twenty-two letters");
        press({Qt::Key_Tab, Qt::Key_Tab, Qt::Key_Tab}); // month
        // Two steps down lead to February, the 2 in the date that is checked below.
        press({Qt::Key_Space, Qt::Key_Down, Qt::Key_Down, Qt::Key_Return});
        // The day is set three times: a step in the list that Escape abandons, a step that Return
        // takes, and then numbers typed in its place. The 12 typed last is what counts.
        press({Qt::Key_Tab, Qt::Key_Space, Qt::Key_Down, Qt::Key_Escape, Qt::Key_Space, Qt::Key_Down,
               Qt::Key_Return}); // day
        type("07");
        press({Qt::Key_Return});
        type("12");
        press({Qt::Key_Tab});
        type("1984");
        QTRY_VERIFY(isOnTop("1984"));
        takePicture(*m_window, QStringLiteral("patient form chooses"));
        press({Qt::Key_Return});
        settle();
        look("patient form filled");
        // The first Return after the year belongs to the box and its list, so nothing is stored
        // yet. The second one goes to the form.
        QCOMPARE(patients().size(), 0u);
        press({Qt::Key_Return}); // still in the box of the year
        settle();
        QVERIFY(!find("NEW PATIENT"));
        const PatientRow patient = patients().at(0);
        QCOMPARE(patient.label, QStringLiteral("Bed 7"));
        QCOMPARE(patient.full_name, QStringLiteral("A name of twenty-two"));
        QCOMPARE(patient.date_of_birth, QDate(1984, 2, 12));

        m_dialogs->editPatient(patient.patient_id, [] {});
        settle();
        look("patient form edits");
        // Escape drops the change: the stored label has to stay as it was, without the x.
        type("x");
        press({Qt::Key_Escape});
        settle();
        QCOMPARE(patients().at(0).label, patient.label);
    }

    void anIncompleteDateIsNotDroppedWithoutAWord()
    {
        m_dialogs->createPatient([](qint64) {});
        settle();
        type("Bed 7");
        // Searches the window anew at each call, by the caption property that the boxes of the
        // date carry.
        const auto part = [this](const char *caption) {
            return findItem(*m_window, [caption](const QQuickItem *item) {
                return item->property("caption").toString() == QLatin1String(caption);
            });
        };
        click(part("MONTH"));
        type("12");
        click(part("DAY"));
        // The month was left by a click, without Return or Tab, and still keeps what was typed.
        QCOMPARE(part("MONTH")->property("displayText"), "12");
        // Escape is meant for the box of the day that the click went to. The form has to survive
        // it, as Return then presses its OK.
        press({Qt::Key_Escape, Qt::Key_Return});
        QTRY_VERIFY(isOnTop("The date is incomplete. Press OK again to leave it as it was."));
        takePicture(*m_window, QStringLiteral("patient form with half a date"));
        QCOMPARE(patients().size(), 0u);
        // The second OK is the confirmation. A new patient had no date before, so the patient is
        // stored without one.
        press({Qt::Key_Return});
        settle();
        QCOMPARE(patients().at(0).date_of_birth, std::nullopt);
    }

    void whatCouldNotBeStoredIsStillThere()
    {
        PatientRepository &stored = m_program->model.library.patientRepo;
        const qint64 patientId = stored.createPatient({}).patient_id;
        m_dialogs->editPatient(patientId, [] {});
        settle();
        type("Bed 7");
        // Deletes the patient behind the open form, so that storing the new label must fail.
        stored.deletePatient(patientId);
        press({Qt::Key_Return});
        settle();
        QVERIFY(isOnTop("ERROR"));
        look("patient form fails");
        press({Qt::Key_Return});
        settle();
        // Once the message is answered, the form is in front again with the typed label, and only
        // Escape gives it up.
        QVERIFY(isOnTop("Bed 7"));
        press({Qt::Key_Escape});
        settle();
        QVERIFY(!find("Bed 7"));
    }

    void aPatientIsPickedOrMade()
    {
        constexpr int STORED = 10000;
        DataLibrary &library = m_program->model.library;
        library.settings.saveSetting(Settings::DATE_TIME_FORMAT, {DateFormatEnum::DD_B_YYYY}); // the widest
        // One transaction around the 10000 inserts spares a commit for each of them.
        library.database.transaction([&] {
            for (int i = 0; i < STORED; ++i) {
                // Padded to five digits, so that the order of the texts is that of the numbers: 7
                // becomes "Bed 00007" and comes before "Bed 00010".
                PatientRow patient{.label = QStringLiteral("Bed %1").arg(i, 5, 10, QLatin1Char('0'))};
                // Patients 0, 3, 6 and so on have a label alone, so the list mixes bare rows with
                // full ones.
                if (i % 3) {
                    patient.full_name = QStringLiteral("Wilhelmina Katzenell");
                    patient.identification_number = QStringLiteral("%1").arg(9876543210 - i);
                    patient.date_of_birth = QDate(1930, 1, 1).addDays(3 * i);
                    patient.physician_name = QStringLiteral("Dr. M. Abercrombie");
                }
                library.patientRepo.createPatient(patient);
            }
        });
        const qint64 session = library.continuousRepo.createContinuousSession({}).continuous_session_id;
        // Asks the library each time. An empty text means that the session has no patient.
        const auto patientOfSession = [&] {
            const auto patient = library.continuousRepo.getContinuousSession(session)->patient;
            return patient ? patient->label : QString();
        };
        const auto associate = [&] {
            m_dialogs->associateSessions({TrendSessionType::ContinuousData, {session}}, [] {});
            settle();
        };

        associate();
        QVERIFY(!find("Associate")->isEnabled());
        click(find("Bed 00003"));
        QVERIFY(find("Associate")->isEnabled());
        look("patient picker");
        // A second click on the selected row takes the selection back, and with it the button.
        click(find("Bed 00003"));
        QVERIFY(!find("Associate")->isEnabled());
        click(findTextField(*m_window));
        type("0777");
        QTRY_VERIFY(!find("Bed 00003"));
        // The filter leaves eleven labels: Bed 00777 and Bed 07770 to Bed 07779. The first step
        // down enters the list at Bed 00777, the second reaches Bed 07770, and Space selects it.
        press({Qt::Key_Down, Qt::Key_Down, Qt::Key_Space});
        QVERIFY(m_window->activeFocusItem()->isAncestorOf(find("Bed 07770")));
        look("patient picker filtered");
        QVERIFY(find("Associate")->isEnabled());

        click(find("NEW PATIENT"));
        settle();
        press({Qt::Key_Escape});
        settle();
        // Leaving the form for a new patient by Escape keeps the filter of the list behind it.
        QVERIFY(find("Bed 07770"));
        QVERIFY(!find("Bed 00003"));
        click(find("NEW PATIENT"));
        settle();
        type("Bed 09000 b");
        press({Qt::Key_Return});
        settle();
        look("patient picker new");
        // The new patient is in view although the label does not contain the 0777 typed before. It
        // is also selected already: Associate takes it without another click, and until then the
        // session has no patient.
        QVERIFY(find("Bed 09000 b"));
        QCOMPARE(patientOfSession(), QString());
        click(find("Associate"));
        settle();
        QCOMPARE(patientOfSession(), QStringLiteral("Bed 09000 b"));

        associate();
        click(find("LABEL"));
        // The click on the heading turns the order round, which brings the highest labels into
        // view.
        QTRY_VERIFY(find("Bed 09999"));
        settle();
        // A double click selects and accepts at once, so the dialog is gone without Associate.
        QTest::mouseDClick(m_window, Qt::LeftButton, {}, centre(find("Bed 09998")));
        settle();
        QVERIFY(!find("Associate"));
        QCOMPARE(patientOfSession(), QStringLiteral("Bed 09998"));

        associate();
        // The dialog was opened anew and starts in ascending order again: the last row is Bed
        // 09999.
        press({Qt::Key_Down, Qt::Key_End});
        QTRY_VERIFY(find("Bed 09999") && m_window->activeFocusItem()->isAncestorOf(find("Bed 09999")));
        click(find("LABEL"));
        type("zz"); // the field has the keys again
        QTRY_VERIFY(find("No patient matches the filter"));
        press({Qt::Key_Backspace, Qt::Key_Backspace});
        type("0777");
        QTRY_VERIFY(find("Bed 07779"));
        // The heading was clicked, so the order is descending and one step down reaches Bed 07779
        // instead of Bed 00777. The two Returns select it and accept.
        press({Qt::Key_Down, Qt::Key_Return, Qt::Key_Return});
        settle();
        QCOMPARE(patientOfSession(), QStringLiteral("Bed 07779"));
    }

    // The keys follow the typing without a wait for the filtered list. If they acted on the rows
    // from before the filter, Adams would get the session instead of Roe. The filter also ignores
    // case.
    void whoeverTypesFastGetsWhomHeTyped()
    {
        DataLibrary &library = m_program->model.library;
        for (const char *label : {"Adams", "Doe", "Roe"})
            library.patientRepo.createPatient({.label = label});
        const qint64 session = library.continuousRepo.createContinuousSession({}).continuous_session_id;
        m_dialogs->associateSessions({TrendSessionType::ContinuousData, {session}}, [] {});
        settle();
        type("roe");
        press({Qt::Key_Down, Qt::Key_Return, Qt::Key_Return});
        settle();
        QCOMPARE(library.continuousRepo.getContinuousSession(session)->patient->label, QStringLiteral("Roe"));
    }

    // With 40 long names, the area that holds them must not need scrolling: whoever confirms the
    // deletion sees them together.
    void aQuestionAboutManyPatientsIsReadAtOnce()
    {
        std::vector<qint64> ids;
        m_program->model.library.database.transaction([&] {
            for (int i = 0; i < 40; ++i) {
                const PatientRow patient{.label = QStringLiteral("Ward 7 Bed %1").arg(i),
                                         .full_name = QStringLiteral("Wilhelmina Katzenell")};
                ids.push_back(m_program->model.library.patientRepo.createPatient(patient).patient_id);
            }
        });
        m_dialogs->deletePatients(ids, [] {});
        settle();
        look("patients deletion");
        const QQuickItem *scroller =
            findItem(*m_window, [](const QQuickItem *item) { return item->inherits("QQuickFlickable"); });
        QCOMPARE(scroller->property("interactive"), QVariant(false));
    }

private:
    // Reads the rows straight from the database, past the dialogs. Taking at(0) is meaningful
    // where the test has one patient.
    std::vector<PatientRow> patients() const
    {
        return m_program->model.library.database.getAllItems<PatientRow>();
    }
    void press(std::initializer_list<Qt::Key> keys) { pressKeys(*m_window, keys); }
    void type(const char *text) { typeText(*m_window, text); }

    PatientDialogs *m_dialogs = nullptr;
};

QTEST_MAIN(PatientDialogsViewTest)
#include "PatientDialogsViewTest.moc"
