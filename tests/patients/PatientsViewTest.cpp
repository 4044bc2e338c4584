// The patients screen as a user works with it.
#include "PatientsScreen.h"
#include "support/Views.h"

// Runs the real QML page over a PatientsScreen. Input goes through the window as mouse and key
// events, and results are read from the visible texts and from the list behind them. The page
// reacts with a delay to some input, so such results are awaited with QTRY_ macros or after
// settle().
class PatientsViewTest : public ViewTest {
    Q_OBJECT

private slots:
    void initTestCase() { registerPatientTypes(); }
    void init() { begin(); }
    // The page works on the view model inside m_screen, so the view has to be gone before the
    // screen.
    void cleanup()
    {
        m_view.reset();
        m_screen.reset();
        end();
    }

    void patientsAreFoundAndOpened()
    {
        show(230);
        settle(*m_view);
        type("bed 0022");         // the filter has the focus from the beginning
        // The filter takes effect only after a delay, so this still hits the unfiltered list.
        // Patient 1 does not match "bed 0022", and his selection must not outlast the filtering.
        click(text("Bed 00001")); // before the list is filtered
        QVERIFY(ok()->isEnabled());
        QTRY_COMPARE(list().rowCount(), 10);
        settle(*m_view);
        QVERIFY(!ok()->isEnabled());
        QVERIFY(filter()->hasActiveFocus()); // else Enter would select whoever is first now
        click(text("Bed 00223"));
        QVERIFY(ok()->isEnabled());
        // 223 and 225 are now both selected, and OK opens exactly one patient.
        click(text("Bed 00225"));
        QVERIFY(!ok()->isEnabled());
        picture("patients_filtered");

        // The signal is declared in QML and unknown to the C++ compiler, so it has to be named by
        // a string.
        QSignalSpy viewed(m_view->rootObject(), SIGNAL(viewChanged(int)));
        // A double click opens the patient under it alone, whoever was selected before.
        QTest::mouseDClick(m_view.get(), Qt::LeftButton, {}, centre(text("Bed 00224")));
        QTRY_VERIFY(!text("FILTER"));
        QCOMPARE(*list().selectedIds().begin(), m_screen->ids[224]);
        changeView(PatientViewType::Enum::AllPatients);
        QTRY_VERIFY(text("FILTER") && text("bed 0022"));
        QVERIFY(ok()->isEnabled());
        QCOMPARE(viewed, (QList<QVariantList>{{1}, {0}}));

        // The list does not know of this yet. OK finds the patient gone, so the page stays and the
        // list is read again.
        m_screen->model.library.patientRepo.deletePatient(m_screen->ids[224]);
        click(ok());
        QVERIFY(text("FILTER") && !text("Bed 00224"));
        QVERIFY(!ok()->isEnabled());
    }

    // While a slow drive is read, the window shows the former rows, and what is clicked has to wait.
    void aClickIsNotForRowsThatComeLater()
    {
        show(20);
        settle(*m_view);
        list().setFilter("Bed 0001");
        // This draws a frame without waiting for the filtered rows, so "Bed 00012" is still found
        // at its former place. Neither click may select there.
        m_view->grabWindow();
        click(text("Bed 00012"));
        click(text("Bed 00012"), Qt::RightButton);
        QCOMPARE(list().selectedCount(), 0);
        settle(*m_view);
        click(text("Bed 00012"));
        QCOMPARE(list().selectedCount(), 1);
    }

    void thePlaceIsKept()
    {
        show(230);
        QQuickItem *rows = text("Bed 00000");
        // The text is only a part of a row, so its parents are climbed up to the list view, whose
        // contentY is the scroll position in pixels.
        while (!rows->inherits("QQuickListView"))
            rows = rows->parentItem();
        const auto place = [rows] { return rows->property("contentY").toDouble(); };
        // Row 105 is among the last 50 of the 150 loaded, so scrolling there makes the list fetch
        // more.
        rows->setProperty("contentY", 4010);
        QTRY_VERIFY(text("Bed 00105"));
        QTRY_VERIFY(list().rowCount() > 150);
        picture("patients");

        click(text("Bed 00105"));
        click(ok());
        QTRY_VERIFY(!text("FILTER"));
        changeView(PatientViewType::Enum::AllPatients);
        QTRY_VERIFY(text("FILTER"));
        QCOMPARE(place(), 4010.0);

        m_screen->viewModel.createPatient();
        // This label sorts directly behind "Bed 00106", which is in view, so the new row can be
        // shown without scrolling.
        const PatientRow created{.label = "Bed 00106 b"};
        m_screen->dialogs.created(m_screen->model.library.patientRepo.createPatient(created).patient_id);
        QVERIFY(text("Bed 00106 b") && ok()->isEnabled());
        QCOMPARE(place(), 4010.0);

        settle(*m_view);
        click(text("Bed 00106"), Qt::RightButton);
        QCOMPARE(m_screen->overlays.menu.size(), 3U);
        // The second of three entries is the one for editing. The new label moves the patient from
        // the middle to the last row, and the list has to scroll after him.
        m_screen->overlays.menu.at(1).chosen();
        m_screen->model.library.patientRepo.updatePatient(m_screen->ids[106],
                                                          [](PatientRow &patient) { patient.label = "Zoe"; });
        m_screen->dialogs.done();
        QVERIFY(text("Zoe")); // who stands last now
        // The labels are already in ascending order, so this click reverses them: "Zoe" comes
        // first, "Bed 00229" next, and the list is back at its top.
        click(text("LABEL"));
        QVERIFY(text("Bed 00229"));
        QCOMPARE(place(), 0.0);
    }

    void anEmptyLibraryOffersANewPatient()
    {
        show(0);
        QVERIFY(text("There are no patients yet"));
        picture("patients_none");
        click(text("NEW PATIENT"));
        QCOMPARE(m_screen->dialogs.request, QStringLiteral("create"));
        QVERIFY(filter()->hasActiveFocus()); // not the button, which one Enter too many would press
        // Stands in for the dialog, which was only recorded: the patient has to be in the library
        // before created() reports him.
        m_screen->addPatients(1);
        m_screen->dialogs.created(m_screen->ids[0]);
        QVERIFY(text("Bed 00000") && !text("There are no patients yet"));
        click(filter());
        type("xyz");
        QTRY_VERIFY(text("No patient matches the filter"));
        picture("patients_no_match");
    }

    void theFilterTakesWhatItsColumnKnows()
    {
        show(20);
        type("bed");
        click(text("SPOT CHECK"));
        // "bed" was dropped with the change to a count column, and of these letters only the digit
        // gets into the field. A count of 4 belongs to patients 4, 9, 14 and 19.
        type("a-4b");
        QTRY_COMPARE(list().filterText(), QStringLiteral("4"));
        QCOMPARE(list().rowCount(), 4);
        click(text("MOST RECENT IMPORT"));
        QVERIFY(!filter()->isEnabled());
        // The filter is gone along with the use of the field, so all 20 are listed again.
        QCOMPARE(list().rowCount(), 20);
        picture("patients_by_import");
        click(text("ID"));
        QVERIFY(filter()->isEnabled());
    }

    void patientNumbersAreWholeInASmallWindow()
    {
        show(20);
        m_view->resize(940, 600);
        settle(*m_view);
        // The number of patient 1, 7'000'000'000 + 37. It has to be found first, since a text that
        // is not there could not be reported as clipped either.
        QVERIFY(text("7000000037"));
        QVERIFY(!clippedTexts(*m_view).contains("7000000037"));
    }

    void keysAloneOpenAPatient()
    {
        show(20);
        using enum Qt::Key;
        const auto press = [this](std::initializer_list<Qt::Key> keys) { pressKeys(*m_view, keys); };
        press({Key_Tab}); // to the button
        // One stop for each column title. The next Tab reaches the rows, where the first is
        // current, so two steps down lead to row 2.
        for (int column = 0; column < 7; ++column)
            press({Key_Tab});
        press({Key_Tab, Key_Down, Key_Down, Key_Space});
        QCOMPARE(list().selectedIds(), std::set{m_screen->ids[2]});
        press({Key_Tab, Key_Return});
        QTRY_VERIFY(!text("FILTER"));
        changeView(PatientViewType::Enum::AllPatients);
        QTRY_VERIFY(text("FILTER"));
        press({Key_Down, Key_Space});
        QCOMPARE(list().selectedIds(), std::set{m_screen->ids[3]}); // not also whom he looked at before
        // Row 3 is still selected, so Return only adds row 4 and opens nobody.
        press({Key_Down, Key_Return});
        QCOMPARE(list().selectedCount(), 2);
        // Space deselects row 3. Row 4 is then the only one selected, and Return on it opens him.
        press({Key_Up, Key_Space, Key_Down, Key_Return});
        QTRY_VERIFY(!text("FILTER"));
        QCOMPARE(list().selectedIds(), std::set{m_screen->ids[4]});
    }

private:
    // Patients and date format are stored before the page is opened, so its first reading already
    // finds them.
    void show(int amount)
    {
        m_screen = std::make_unique<PatientsScreen>();
        m_screen->addPatients(amount);
        m_screen->model.library.settings.saveSetting( // the longest
            Settings::DATE_TIME_FORMAT, {DateFormatEnum::DD_B_YYYY, TimeFormatEnum::TwelveHour});
        m_view = std::make_unique<PageView>();
        QVERIFY(m_view->open("PatientView/PatientView.qml",
                             {{"patientsViewModel", QVariant::fromValue(&m_screen->viewModel)}},
                             {1024, 696}));
        changeView(PatientViewType::Enum::AllPatients);
    }
    void changeView(PatientViewType::Enum type)
    {
        // changeStackView is a function of the QML root, reached by name, and its untyped
        // parameter has to be passed as a QVariant.
        QMetaObject::invokeMethod(m_view->rootObject(), "changeStackView",
                                  Q_ARG(QVariant, static_cast<int>(type)));
    }
    AllPatientList &list() { return m_screen->list(); }
    QQuickItem *text(const char *text) const { return findText(*m_view, QString::fromUtf8(text)); }
    // The text is only the label of the button, and its parent is what can be enabled or clicked.
    // The page has to be showing OK when this is called.
    QQuickItem *ok() const { return text("OK")->parentItem(); }
    QQuickItem *filter() const { return findTextField(*m_view); }
    void type(const char *letters) { typeText(*m_view, letters); }
    void picture(const char *name)
    {
        settle(*m_view);
        lookAt(*m_view, name, {{1920, 980}, {1024, 696}});
    }

    std::unique_ptr<PatientsScreen> m_screen;
    std::unique_ptr<PageView> m_view;
};

// Unlike the test of the view model, this one needs a GUI application for its windows.
QTEST_MAIN(PatientsViewTest)
#include "PatientsViewTest.moc"
