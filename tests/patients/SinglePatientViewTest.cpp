// The page of one patient as a user works with it.
#include "PatientFixture.h"
#include "patients/PatientsViewModel.h"
#include "support/Views.h"

// Loads the real QML page in a window and works it with mouse, keyboard and wheel. Effects are
// read from the fixture's lists, dialogs and menu, while texts and positions are read from the
// items on screen. Tests add their data first and then call open(), which opens the patient and
// builds the view on the fixture's page.
class SinglePatientViewTest : public ViewTest {
    Q_OBJECT

private slots:
    void initTestCase()
    {
        // The types must be known to QML before the first view is loaded. The filter silences the
        // warnings of two categories for the whole run.
        registerPatientTypes();
        QLoggingCategory::setFilterRules("persistence.warning=false\noverlays.warning=false");
    }
    void init()
    {
        begin();
        m_fixture = std::make_unique<PatientFixture>();
        // Texts sought below depend on this format: 15:32:09 is found as "03:32:09 PM".
        f().model.library.settings.saveSetting(Settings::DATE_TIME_FORMAT,
                                               {DateFormatEnum::DD_B_YYYY, TimeFormatEnum::TwelveHour});
        // Long values in each field give the check for clipped texts something to find.
        f().model.library.patientRepo.updatePatient(f().patientId, [](PatientRow &patient) {
            patient.label = QStringLiteral("Hernandez\nMaria Luisa");
            patient.full_name = QStringLiteral("Margarethe Oppenheimer");
            patient.identification_number = QStringLiteral("0047-1183");
            patient.physician_name = QStringLiteral("Dr. Lindqvist");
            patient.date_of_birth = QDate(1961, 11, 30);
        });
    }
    void cleanup()
    {
        // The view holds a pointer to the page inside the fixture, so it has to go first.
        m_view.reset();
        m_fixture.reset();
        end();
    }

    void everythingIsReadable_data()
    {
        QTest::addColumn<int>("sessions");
        QTest::addColumn<int>("kinds");
        QTest::addColumn<int>("checks");
        QTest::addColumn<QSize>("size");
        const QSize small(1024, 646);
        const QSize large(1920, 930);
        // Three hundred sessions exceed the first block of 150 rows, and 40 checks of each of four
        // kinds overfill their rows. The cases run from there down to a patient with nothing,
        // mostly at the smaller size that open() uses by default.
        QTest::newRow("all") << 300 << 4 << 40 << small;
        QTest::newRow("all large") << 300 << 4 << 40 << large;
        QTest::newRow("usual") << 4 << 1 << 6 << small;
        QTest::newRow("usual large") << 4 << 2 << 6 << large;
        QTest::newRow("spot checks") << 0 << 2 << 5 << small;
        QTest::newRow("sessions") << 30 << 0 << 0 << small;
        QTest::newRow("nothing") << 0 << 0 << 0 << small;
    }
    void everythingIsReadable()
    {
        QFETCH(int, sessions);
        QFETCH(int, kinds);
        QFETCH(int, checks);
        const std::vector<qint64> ids =
            f().addSessions(sessions, QStringLiteral("Restless until 2 AM, sensor moved to the left hand"));
        // The session added last is marked empty and so is drawn too. With no sessions there is no
        // last id to take.
        if (!ids.empty())
            f().model.library.continuousRepo.updateContinuousSession(
                ids.back(), [](ContinuousSessionRow &session) { session.isEmpty = true; });
        // Becomes 0, 1, 2 and so on, one check an hour, the same for each kind.
        std::vector<int> hours(checks);
        std::iota(hours.begin(), hours.end(), 0);
        const std::array byKind{SpotCheckTypeEnum::VitalSign, SpotCheckTypeEnum::CCHD,
                                SpotCheckTypeEnum::Zorb, SpotCheckTypeEnum::Zazudav};
        // kinds counts from the front of byKind and must not exceed its four entries; 1 means
        // vital signs alone.
        for (int kind = 0; kind < kinds; ++kind)
            f().addSpotChecks(byKind[kind], hours);
        QFETCH(QSize, size);
        open(size);
        // A second row is selected after opening, so the look of a selection is covered by the
        // text check and the picture. For "nothing" the click goes to a row that does not exist.
        if (kinds)
            f().checks(byKind[0]).click(1);
        else
            f().sessions().click(1);
        QCOMPARE(clippedTexts(*m_view), QStringList());
        takePicture(*m_view, QStringLiteral("patient ") + QLatin1String(QTest::currentDataTag()));
    }

    void clicksSelectShowAndOpenTheMenu()
    {
        const std::vector<qint64> sessions = f().addSessions(2);
        // The checks lie 24 hours apart, which gives them different dates and the same time of
        // day.
        const std::vector<qint64> checks = f().addSpotChecks(SpotCheckTypeEnum::VitalSign, {0, 24});
        open();
        press("1h 2min 5sec");
        // The shorter session is sessions[0], the earlier one, and therefore stands in row 1.
        QCOMPARE(f().sessions().firstSelected(), 1);
        press("03:32:09 PM"); // both cards read so
        // A click on a spot check clears the session, and -1 stands for no selection.
        QCOMPARE(f().sessions().firstSelected(), -1);
        QCOMPARE(f().checks(SpotCheckTypeEnum::VitalSign).firstSelected(), 1);

        press("1h 2min 5sec", Qt::RightButton);
        QCOMPARE(f().sessions().firstSelected(), 1);
        f().overlays.menu.at(1).chosen();
        QCOMPARE(f().dialogs.ids, std::vector{sessions[0]});

        // press() sends single clicks, so the double click is sent here. It shows the session
        // under the pointer, sessions[1], not the one selected before.
        QTest::mouseDClick(m_view.get(), Qt::LeftButton, {}, centre(findText(*m_view, "1h 3min 6sec")));
        QCOMPARE(std::get<SelectedContinuousSessions>(f().shown.at(0)).sessionIds, std::vector{sessions[1]});
        press("SHOW ALL AS CARDS");
        QCOMPARE(std::get<SelectedSpotChecks>(f().shown.at(1)).sessions.size(), checks.size());
    }

    void theKeyboardReachesEverySession()
    {
        f().addSessions(3);
        f().addSpotChecks(SpotCheckTypeEnum::VitalSign, {0, 1});
        open();
        // Presses Tab until an item of the given type has the focus, at most 20 times. Class names
        // of QML types carry a generated suffix, hence the comparison of the beginning. QFAIL
        // leaves the lambda, not the test.
        const auto tabTo = [this](const char *type) {
            for (int tabs = 0; tabs < 20; ++tabs) {
                QTest::keyClick(m_view.get(), Qt::Key_Tab);
                if (QByteArray(m_view->activeFocusItem()->metaObject()->className()).startsWith(type))
                    return;
            }
            QFAIL(type);
        };
        tabTo("ContinuousSessionLine");
        // The focus enters at row 0, Down moves to row 1, Space selects it and Return shows it.
        QTest::keyClick(m_view.get(), Qt::Key_Down);
        QTest::keyClick(m_view.get(), Qt::Key_Space);
        QCOMPARE(f().sessions().firstSelected(), 1);
        QTest::keyClick(m_view.get(), Qt::Key_Return);
        QCOMPARE(f().shown.size(), 1u);
        tabTo("SpotCheckTile");
        QTest::keyClick(m_view.get(), Qt::Key_Right);
        QTest::keyClick(m_view.get(), Qt::Key_Return);
        QCOMPARE(f().checks(SpotCheckTypeEnum::VitalSign).firstSelected(), 1);
    }

    void thousandsOfSessionsStayWhereTheUserIs()
    {
        f().addSessions(5000);
        f().addSpotChecks(SpotCheckTypeEnum::VitalSign, {0});
        open();
        QVERIFY(findText(*m_view, "VITAL SIGN SPOT CHECK (1)"));
        QQuickItem *list = find("PagedListView");
        // Read anew at each call, as the position changes with scrolling and sorting.
        const auto top = [&] { return list->property("contentY").toDouble(); };
        const auto rowsAtTheEnd = [&] {
            list->setProperty("contentY", list->property("contentHeight").toDouble() - list->height());
            return f().sessions().rowCount();
        };
        // Each retry scrolls to the end as it then is, which makes the list fetch again. From 150
        // rows in steps of 50, four fetches reach 350.
        QTRY_VERIFY(rowsAtTheEnd() >= 350);
        // Items exist for about what is in sight, not for each loaded row; otherwise there would
        // be hundreds.
        QTRY_VERIFY(list->property("contentItem").value<QQuickItem *>()->childItems().size() < 40);

        const double before = top();
        f().page.editPatient();
        f().dialogs.done();
        // A jump caused by the reread might come a little later, so the events get time to run
        // before the position is compared.
        QTest::qWait(50);
        QCOMPARE(top(), before);
        // A new sorting goes back to the top. The first press puts the longest session first, the
        // second turns to order 0, which is Qt::AscendingOrder.
        press("DURATION");
        QTRY_COMPARE(top(), 0.0);
        QCOMPARE(f().sessions().rows()[0].duration, QStringLiteral("9h 22min 4sec"));
        press("DURATION");
        QCOMPARE(f().sessions().sortOrder(), 0);
    }

    void theWheelTurnsTheCardsAndThenThePage()
    {
        for (const SpotCheckTypeEnum type : list<SpotCheckTypeEnum>())
            f().addSpotChecks(type, {0, 1, 2, 3, 4, 5, 6, 7, 8, 9, 10, 11});
        open();
        QQuickItem *cards = find("QQuickListView");
        QQuickItem *kinds = find("ScrollArea");
        QVERIFY(cards && kinds);
        // One turn moves the cards sideways. Once further turns have brought them to their end,
        // the area around them scrolls down instead.
        turnWheel(cards);
        QVERIFY(cards->property("contentX").toDouble() > 0);
        QVERIFY(cards->property("atXBeginning") == false);
        for (int turn = 0; turn < 3; ++turn)
            turnWheel(cards);
        QVERIFY(cards->property("atXEnd") == true);
        QVERIFY(kinds->property("contentY").toDouble() > 0);
    }

    void whatWasSelectedIsInSightAgain()
    {
        f().addSessions(140);
        // The click happens before any view exists. open() opens the same patient again, which
        // keeps the selection, and the new view has to scroll to row 100 by itself.
        f().page.open(f().patientId);
        f().sessions().click(100);
        const QString duration = f().sessions().rows()[100].duration;
        open();
        QTRY_VERIFY(findText(*m_view, duration));
        // An item may exist outside the visible part of the list, so its centre must lie between
        // 150 and 600 pixels from the top.
        QVERIFY(QRect(0, 150, 1024, 450).contains(centre(findText(*m_view, duration))));
    }

    void thePageOfAPatientWhoIsGoneEmpties()
    {
        f().addSessions(140);
        f().addSpotChecks(SpotCheckTypeEnum::VitalSign, {0, 1, 2, 3, 4, 5, 6, 7, 8, 9, 10, 11, 12, 13});
        open();
        // Drawing once makes sure the items exist when their data is taken away.
        m_view->grabWindow();
        f().model.library.patientRepo.deletePatient(f().patientId);
        // Called directly, since the helper open() requires success and a deleted patient gives
        // false.
        f().page.open(f().patientId);
        QTRY_VERIFY(findText(*m_view, "No data is associated with this patient."));
    }

    void sessionsThatCannotBeReadAreNotMissing()
    {
        f().addSessions(1);
        // Without its table the query fails, while the patient can still be opened. The page has
        // to say so instead of looking like one without sessions.
        f().model.library.database.execute(QStringLiteral("ALTER TABLE continuous_session RENAME TO gone"));
        open();
        QVERIFY(findText(*m_view, "The sessions could not be read."));
        takePicture(*m_view, QStringLiteral("patient unread"));
    }

    void theHeaderLeadsOn()
    {
        open();
        // goPage is declared in QML and has no C++ member to point to, so the spy needs the
        // textual SIGNAL form.
        QSignalSpy left(m_view->rootObject(), SIGNAL(goPage(int)));
        press("ALL PATIENTS");
        QCOMPARE(left.value(0).value(0).toInt(), static_cast<int>(PatientViewType::Enum::AllPatients));
        press("Patient Info");
        QCOMPARE(f().dialogs.request, QStringLiteral("edit"));
        press("Delete Patient");
        QCOMPARE(f().dialogs.request, QStringLiteral("delete"));
    }

private:
    PatientFixture &f() { return *m_fixture; }
    // The patient is opened before the view is built, so the page has its data when QML first
    // reads it.
    void open(QSize size = {1024, 646})
    {
        QVERIFY(f().page.open(f().patientId));
        m_view = std::make_unique<PageView>();
        QVERIFY(m_view->open("PatientView/SinglePatientView.qml",
                             {{"patientPage", QVariant::fromValue(&f().page)}}, size));
    }

    void press(const char *text, Qt::MouseButton button = Qt::LeftButton)
    {
        click(findText(*m_view, QString::fromUtf8(text)), button);
    }
    // Returns the first visible item whose class name begins with the given text, or null. The
    // walk cannot be stopped early, so later matches are passed over.
    QQuickItem *find(const char *type)
    {
        QQuickItem *found = nullptr;
        forEachVisibleItem(m_view->contentItem(), [&](QQuickItem *item) {
            if (!found && QByteArray(item->metaObject()->className()).startsWith(type))
                found = item;
        });
        return found;
    }

    // Members are destroyed in reverse order, so the view goes before the fixture here too, as in
    // cleanup().
    std::unique_ptr<PatientFixture> m_fixture;
    std::unique_ptr<PageView> m_view;
};

QTEST_MAIN(SinglePatientViewTest)
#include "SinglePatientViewTest.moc"
