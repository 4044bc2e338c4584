// The window as a user finds it. A new page or overlay joins by a line in one of the tables.
#include "ProgramTest.h"
#include "foundation/FileHelper.h"
#include "support/FormerDatabase.h"
#include "ui/OverlayTexts.h"

#include <QApplication>
#include <QStyleHints>

// Works the window by clicks, keys and the presses of a screen reader, and checks what the user
// then sees or has changed. Each test starts the program with open(), some after preparing
// settings, files or a program of their own, which must be done before. Many tests are about
// timing: an input that follows too soon on a change of what is shown must do nothing. The
// double-click interval is the measure for this, so some tests stretch it, and settle() between
// two inputs lets the second one count as meant.
class WindowTest : public ProgramTest {
    Q_OBJECT

private slots:
    // A filter rule holds for the whole process, so setting it once before the first test is
    // enough for all of them.
    void initTestCase() { QLoggingCategory::setFilterRules("startup.critical=false"); }
    void init() { begin(); }
    // The double-click interval belongs to the application and not to one test, so a stretched one
    // would reach the next test. Qt calls cleanup() after a failed test, too.
    void cleanup()
    {
        end();
        setQuick(-1); // as the system has it
    }

    void opensAtHome()
    {
        open();
        QCOMPARE(m_window->title(), QStringLiteral("Ostrana Nelvar"));
        QCOMPARE(m_window->size(), QSize(1024, 800));
        QVERIFY(m_program->model.library.database.isOpen());
        look("home");
    }

    void eachTileLeadsToItsPageAndHomeReturns_data()
    {
        QTest::addColumn<QString>("tile");
        for (const char *tile : {"Patients", "Previous Imports", "Start Imports"})
            QTest::newRow(tile) << tile;
    }
    void eachTileLeadsToItsPageAndHomeReturns()
    {
        QFETCH(QString, tile);
        open();
        QVERIFY(isSettingsOffered());
        click(find(tile));
        // The same text is expected behind each tile, as it stands on all of these pages but not
        // at home. Case matters here: the tile itself is called "Patients".
        QTRY_VERIFY(find("PATIENTS"));
        QVERIFY(!isSettingsOffered());
        settle();
        look("page " + tile);
        click(m_window->findChild<QQuickItem *>("homeButton"));
        QTRY_VERIFY(find(tile));
        QVERIFY(isSettingsOffered());
    }

    void aDoubleClickOnATileOpensNoPatient()
    {
        open();
        // Enough patients to fill the list, so that the second click of the double click below
        // would land on one of them if it were let through. One transaction spares a separate
        // write to disk for each.
        m_program->model.library.database.transaction([&] {
            for (int i = 0; i < 30; ++i)
                m_program->model.library.patientRepo.createPatient({.label = "Doe"});
        });
        QTest::mouseDClick(m_window, Qt::LeftButton, {}, centre(find("Patients")));
        settle();
        QVERIFY(find("ALL PATIENTS"));
        // The second click must not have taken the focus from the text field either.
        QVERIFY(findTextField(*m_window)->hasActiveFocus());
    }

    void whoWorksByKeyboardSeesWhereTheFocusIs()
    {
        open();
        // Sends the keys and gives the text of the item that has the focus then, or an empty text
        // if the item does not show its focus. Without keys it only looks.
        const auto focused = [this](std::initializer_list<Qt::Key> keys) {
            for (const Qt::Key key : keys)
                QTest::keyClick(m_window, key);
            settle();
            const QQuickItem *item = m_window->activeFocusItem();
            return item->property("visualFocus").toBool() ? item->property("text").toString() : QString();
        };
        using enum Qt::Key;
        QCOMPARE(focused({Key_Right, Key_Return}), QStringLiteral("IMPORTS"));
        QCOMPARE(focused({Key_Tab, Key_Return}), QStringLiteral("Patients"));
        QTest::keyClick(m_window, Key_F, Qt::AltModifier);
        QCOMPARE(focused({Key_Down, Key_Return}), QStringLiteral("Change Data Library"));
        // Blocks the thread of the window for 400 ms after the message is answered. The focus
        // still has to return to the menu entry that had it before, as the comparison after the
        // next Return shows.
        const auto workOnSlowDrive = [] { QThread::msleep(400); };
        m_program->overlays.showMessageOverlay({}, QStringLiteral("Data Export"), {}, workOnSlowDrive);
        QCOMPARE(focused({}), QStringLiteral("OK"));
        QTest::qWait(
            QGuiApplication::styleHints()->mouseDoubleClickInterval()); // else Return belongs to the menu
        QCOMPARE(focused({Key_Return}), QStringLiteral("Change Data Library"));
        QCOMPARE(focused({Key_Down}), QStringLiteral("Move Data Library"));
    }

    void theTabKeyGoesOnFromWhatAskedAQuestion()
    {
        open();
        QTest::keyClick(m_window, Qt::Key_Right);
        // Remembers the tile before the question takes the focus. The answer then disables it, so
        // the focus cannot simply return there.
        const auto takeAway = [tile = m_window->activeFocusItem()] { tile->setEnabled(false); };
        m_program->overlays.showQuestionOverlay({}, {}, {}, takeAway, {});
        settle();
        QTest::keyClick(m_window, Qt::Key_Return);
        settle();
        QTest::keyClick(m_window, Qt::Key_Tab);
        // The next tile after the disabled one, not the first of the page: Tab keeps its place
        // even though the item that had it can no longer take the focus.
        QCOMPARE(m_window->activeFocusItem()->property("text"), "Start Imports");
    }

    void aSystemInArabicTurnsNothingRound()
    {
        // Must come before open(), as the program takes its direction of layout from the locale
        // when it starts.
        QLocale::setDefault(QLocale(QLocale::Arabic, QLocale::Egypt));
        open();
        press("Previous Imports");
        QVERIFY(
            !findItem(*m_window, [](const QQuickItem *item) { return item->property("mirrored").toBool(); }));
    }

    void aBuildForInternalUseSaysSo()
    {
        // Makes the program here, so that the mark is set before open() shows the window.
        m_program = std::make_unique<Application>();
        m_program->waterMark.setType(WaterMarkType::InternalUseOnly);
        open();
        click(find("&About"));
        QVERIFY(find("Internal Use Only"));
        look("about");
        click(find("Internal Use Only")); // as all entries of this menu it does nothing
        QTest::keyClick(m_window, Qt::Key_Escape);
        click(find("Patients"));
        QTRY_VERIFY(find("FOR INTERNAL USE ONLY"));
        settle();
        look("internal use");
    }

    // What a list puts off until later comes when its page is gone already, but not destroyed yet.
    void aListMayChangeWhileItsPageGoes()
    {
        open();
        // Sixty rows are more than the window can show, so the list has something to scroll when
        // contentY changes below.
        for (int i = 0; i < 60; ++i) {
            m_program->model.library.importRepo.createImport(
                {.import_date_milliseconds = QDateTime::currentMSecsSinceEpoch()});
        }
        click(find("Previous Imports"));
        QTRY_VERIFY(find("Today"));
        settle();
        // Becomes null by itself when the item is destroyed, which the last line of this test
        // waits for. A plain pointer would dangle.
        QPointer<QQuickItem> list = find("Today");
        while (!list->inherits("QQuickListView"))
            list = list->parentItem();
        // The signal comes when the list is taken out of the window, which is the moment between
        // leaving and destruction. Moving the content there and back and changing the spacing
        // makes the list lay out its rows just then.
        connect(list, &QQuickItem::windowChanged, this, [&] {
            list->setProperty("contentY", 80);
            list->setProperty("contentY", 0);
            list->setProperty("spacing", 1);
        });
        click(find("PATIENTS"));
        QTRY_VERIFY(!list);
    }

    void aRightClickMenuOpensAtThePointer()
    {
        open();
        click(find("Patients"));
        QStringList chosen;
        const auto openMenu = [&](double x, double y) {
            m_program->overlays.openMenu(x, y,
                                         {{"View patient's data", [&] { chosen += "view"; }},
                                          {"Delete patient", [&] { chosen += "delete"; }}});
            settle();
        };
        openMenu(300, 200);
        QQuickItem *entry = find("View patient's data");
        // Leaves room for the frame of the menu: the entry may begin at x from 300 to 399 and y
        // from 200 to 249, so 310, 205 passes and a menu left in a corner does not.
        QVERIFY(QRect(300, 200, 100, 50).contains(entry->mapToScene({0, 0}).toPoint()));
        look("menu of a right click");
        QTest::keyClick(m_window, Qt::Key_Escape);
        openMenu(300, 200); // of another patient, in place of the first
        click(find("Delete patient"));
        // Exactly one entry, so neither the first menu nor its callbacks have survived the second
        // call.
        QCOMPARE(chosen, QStringList{"delete"});
    }

    void eachOverlay_data()
    {
        using enum MessageOverlayType::Enum;
        QTest::addColumn<int>("type");
        QTest::addColumn<QString>("title");
        QTest::addColumn<QString>("text");
        const auto add = [](const char *name, MessageOverlayType::Enum type, const char *title,
                            const QString &text) {
            QTest::newRow(name) << static_cast<int>(type) << title << text;
        };
        // Markup in the title and in the text, the latter naming a local file, so that the picture
        // shows what the overlay makes of it.
        add("normal", Normal, "<b>x</b>", QStringLiteral("<img src='file:///etc/hostname'>"));
        add("success", Success, "Data Export", QStringLiteral("Exported"));
        add("fail", Fail, "ERROR", OverlayTexts::DB_INIT_ERROR_MSG);
        add("caution", Caution, OverlayTexts::TREND_UNASSOCIATE_TITLE,
            QString(OverlayTexts::TREND_UNASSOCIATE_PATIENT_MSG).arg("Müller"));
        add("deletion", Deletion, OverlayTexts::PATIENT_DELETE_TITLE, OverlayTexts::PATIENT_DELETE_MSG);
        add("combine", Combine, OverlayTexts::TREND_COMBINE_TITLE, OverlayTexts::TREND_COMBINE_MSG);
        // Each arg() fills the lowest place marker that is left, so the order of these three calls
        // has to follow the numbers in the text.
        add("large export", Caution, OverlayTexts::LARGE_EXPORT_TITLE,
            QString(OverlayTexts::LARGE_EXPORT_MSG)
                .arg("9859 days, 0:13:20")
                .arg(425)
                .arg(QStringLiteral("20.9 GB")));
        add("uncombine", Uncombine, OverlayTexts::TREND_UNCOMBINE_TITLE, OverlayTexts::TREND_UNCOMBINE_MSG);
    }
    void eachOverlay()
    {
        QFETCH(int, type);
        QFETCH(QString, title);
        QFETCH(QString, text);
        open();
        bool isAnswered = false;
        // The table holds the type as an int, so it is turned back here. The last argument, the
        // callback for a refusal, stays empty because the test only presses "OK".
        m_program->overlays.showQuestionOverlay(static_cast<MessageOverlayType::Enum>(type), title, text,
                                                [&] { isAnswered = true; }, {});
        QTRY_VERIFY(find(title));
        settle();
        look(QStringLiteral("overlay ") + QTest::currentDataTag());
        click(find("OK"));
        QTRY_VERIFY(!find(title));
        QVERIFY(isAnswered);
    }

    void theAnswerToAMessageDeletesNoPatient()
    {
        open();
        Database &database = m_program->model.library.database;
        PatientRow patient;
        database.createNewItem(patient);
        OverlayRequests &overlays = m_program->overlays;
        // The question is asked first and the message second, so the message lies on top and its
        // "OK" must be answered before the deletion can be.
        overlays.showQuestionOverlay(MessageOverlayType::Deletion, OverlayTexts::PATIENT_DELETE_TITLE, {},
                                     [&] { database.deleteRows<PatientRow>(QStringLiteral("1")); }, {});
        settle();
        overlays.showMessageOverlay(MessageOverlayType::Success, QStringLiteral("Data Export"), {}, {});
        settle();

        const QPoint ok = centre(find("OK"));
        QTest::mouseClick(m_window, Qt::LeftButton, {}, ok);
        // Searches for "OK" again, as the one that can be pressed now may be that of the deletion,
        // which the message has just uncovered.
        QTest::mouseClick(m_window, Qt::LeftButton, {}, centre(find("OK"))); // too quick to be meant
        settle();
        QCOMPARE(database.getAllItems<PatientRow>().size(), 1u);
        QVERIFY(!find("Data Export"));
        QVERIFY(find(OverlayTexts::PATIENT_DELETE_TITLE));
        // The same click after a pause is meant, and now the patient goes.
        click(find("OK"));
        QCOMPARE(database.getAllItems<PatientRow>().size(), 0u);
        click(find("Patients")); // too quick as well
        settle();
        QVERIFY(!find("PATIENTS"));
    }

    void quickKeysReachNothingBelowAQuestion()
    {
        open();
        OverlayRequests &overlays = m_program->overlays;
        overlays.showQuestionOverlay(MessageOverlayType::Deletion, QStringLiteral("DELETE"), {}, {}, {});
        overlays.showMessageOverlay(MessageOverlayType::Normal, QStringLiteral("Data Export"), {}, {});
        settle();
        // The first Return answers the message. The Tab and the two that follow come at once and
        // must neither confirm the deletion below nor open a tile of the page under it.
        for (const Qt::Key key : {Qt::Key_Return, Qt::Key_Tab, Qt::Key_Return, Qt::Key_Return})
            QTest::keyClick(m_window, key);
        settle();
        QVERIFY(!find("Data Export"));
        QVERIFY(find("DELETE"));
        QVERIFY(find("Patients"));
        // After the pause a key counts again, and Escape refuses the question.
        QTest::keyClick(m_window, Qt::Key_Escape);
        QTRY_VERIFY(!find("DELETE"));
    }

    void aHandThatIsStillPressingAnswersNothing()
    {
        setQuick(1000);
        open();
        int answers = 0;
        m_program->overlays.showQuestionOverlay(
            MessageOverlayType::Combine, OverlayTexts::TREND_COMBINE_TITLE, {}, [&] { ++answers; }, {});
        // Six keys with 200 ms before each take at least 1200 ms, longer than the interval of 1000
        // ms. Still none may answer, so the time has to count from the last press and not from
        // when the question appeared.
        for (int i = 0; i < 3; ++i) {
            for (const Qt::Key key : {Qt::Key_Return, Qt::Key_Space}) {
                QTest::qWait(200);
                QTest::keyClick(m_window, key);
            }
            click(find("OK"));
        }
        QCOMPARE(answers, 0);
        settle();
        // Once the presses have stopped for a while, a single Return is enough.
        QTest::keyClick(m_window, Qt::Key_Return);
        QCOMPARE(answers, 1);
    }

    void aPractisedHandAnswersWhatItAskedFor()
    {
        open();
        OverlayRequests &overlays = m_program->overlays;
        QStringList answers;
        const auto answerSoon = [&](const QString &question) {
            overlays.showQuestionOverlay(MessageOverlayType::Normal, question, {},
                                         [&answers, question] { answers += question; }, {});
            // Both questions get the same 350 ms. That is enough for one that follows directly on
            // the user's own action, but not for one that comes up after work.
            QTest::qWait(350);
            click(find("OK"));
            settle();
        };
        answerSoon(QStringLiteral("ASKED"));
        // Showing and closing the indicator is what makes the next question one that came by
        // itself.
        overlays.showBusyIndicator({});
        overlays.closeBusyIndicator();
        answerSoon(QStringLiteral("BY ITSELF"));
        QCOMPARE(answers, QStringList("ASKED"));
    }

    void theOutcomeOfAJobIsNotDismissedUnread()
    {
        open();
        // The form holds only a pointer to this object, so it has to live until the dialog is
        // closed at the end of the test.
        ProgressViewModel job;
        job.begin(QStringLiteral("Loading Trend File"));
        m_program->overlays.showForm(QStringLiteral("ProgressPopUp/ProgressDialog.qml"),
                                     {{QStringLiteral("progress"), QVariant::fromValue<QObject *>(&job)}}, {},
                                     {});
        settle();
        // Turns the running dialog into a message with an answer, without a new overlay. The
        // Return right after it must be ignored all the same.
        job.end(MessageOverlayType::Fail, QStringLiteral("Import Failed"), {});
        QTest::keyClick(m_window, Qt::Key_Return); // by a hand that saw nothing of it yet
        settle();
        QVERIFY(find("Import Failed"));
        QTest::keyClick(m_window, Qt::Key_Return);
        settle();
        QVERIFY(!find("Import Failed"));
    }

    void aKeyThatIsStillPressedReachesNoNewPage()
    {
        // With 5 s as the interval, the Returns below count as one key held down, although the
        // window settles between them.
        setQuick(5000);
        open();
        for (int i = 0; i < 2; ++i)
            library().importRepo.createImport(
                {.import_date_milliseconds = QDateTime::currentMSecsSinceEpoch()});
        // Moves the focus to the tile of the imports, which the first Return opens.
        QTest::keyClick(m_window, Qt::Key_Right);
        for (int i = 0; i < 4; ++i) { // the second chooses an import otherwise, and the third opens it
            QTest::keyClick(m_window, Qt::Key_Return);
            settle();
        }
        QVERIFY(find("ALL IMPORTS"));
        // Still on the list with nothing selected: no repeated Return got as far as a row.
        QCOMPARE(m_program->imports.allImports()->property("selectedCount"), 0);
    }

    void screenReadersReachNothingBelowAQuestion()
    {
        open();
        // Kept to compare with at the end, when the page must be open to screen readers again just
        // as it was.
        const QStringList page = pressableBySpeech(*m_window);
        QVERIFY(page.contains("Patients"));
        OverlayRequests &overlays = m_program->overlays;
        QStringList answers;
        const auto ask = [&](const QString &question) {
            overlays.showQuestionOverlay(MessageOverlayType::Normal, question, {},
                                         [&answers, question] { answers += question; }, {});
            settle();
        };
        ask(QStringLiteral("FIRST"));
        // Taken while it is the only "OK", since the second question brings another one with the
        // same text.
        QQuickItem *covered = find("OK");
        QCOMPARE(pressableBySpeech(*m_window), (QStringList{"Cancel", "OK"}));
        ask(QStringLiteral("SECOND"));
        QCOMPARE(pressableBySpeech(*m_window), (QStringList{"Cancel", "OK"}));
        // Lets the time for hasty answers pass, so that the press on the covered button can fail
        // only because it is covered.
        QTest::qWait(QGuiApplication::styleHints()->mouseDoubleClickInterval());
        pressBySpeech(covered);
        QCOMPARE(answers, QStringList());
        pressBySpeech(find("OK"));
        settle();
        pressBySpeech(find("OK"));
        settle();
        // The upper question is answered first, so the order is the reverse of the asking.
        QCOMPARE(answers, (QStringList{"SECOND", "FIRST"}));
        QCOMPARE(pressableBySpeech(*m_window).join(", "), page.join(", "));
        overlays.showBusyIndicator(QStringLiteral("Moving"));
        // While work goes on, not even a button of the indicator's own is left to press.
        QCOMPARE(pressableBySpeech(*m_window).join(", "), QString());
        overlays.closeBusyIndicator();
    }

    void aClickReachesNothingThatWorkJustUncovered()
    {
        open();
        OverlayRequests &overlays = m_program->overlays;
        overlays.showBusyIndicator(QStringLiteral("Saving.."));
        settle();
        overlays.closeBusyIndicator();
        click(find("Patients")); // it waited while the page was made
        settle();
        QVERIFY(!find("PATIENTS"));
        // The very same click works after a pause, so it was the timing that stopped the first
        // one.
        click(find("Patients"));
        QTRY_VERIFY(find("PATIENTS"));
    }

    void keysAnswerAMessageThoughSomethingIsBusy()
    {
        open();
        OverlayRequests &overlays = m_program->overlays;
        overlays.showMessageOverlay(MessageOverlayType::Normal, QStringLiteral("Data Export"), {}, {});
        // The indicator comes after the message, yet Return has to reach the message and leave the
        // indicator alone.
        overlays.showBusyIndicator(QStringLiteral("Moving"));
        settle();
        QTest::keyClick(m_window, Qt::Key_Return);
        QTRY_VERIFY(!find("Data Export"));
        QVERIFY(find("Moving"));
        overlays.closeBusyIndicator();
        QTRY_VERIFY(!find("Moving"));
    }

    void aLibraryThatCannotBeUsedLeavesOnlyTheChoiceOfAnother()
    {
        // Lets the settings of the former program point to a folder with a database of one
        // patient. This and the two steps below must be done before open(), which looks for them.
        writeFormerSettings(formerAppDataDir() +
                                QStringLiteral("/#SharedObjects/PellumDesktop.swf/app_settings.sol"),
                            m_folder->filePath("former"));
        writeFormerDatabase(m_folder->filePath("former/ostrana_pellum_v5.db"),
                            {.patients = {{1, QStringLiteral("Former Patient")}}});
        // A file of this name keeps the folder from being made, and so the start fails.
        writeBytesToFile(appDataDir() + QStringLiteral("/data_transfers"), "a file where a folder should be");
        open();
        QTRY_VERIFY(find("ERROR"));
        settle();
        look("start failed");
        click(find("OK"));
        QTRY_VERIFY(find("Change Data Library"));
        QVERIFY(!find("Move Data Library"));
        QVERIFY(!find("&File")->isEnabled());
        settle();
        look("locked");

        const QString other = m_folder->filePath("other");
        QVERIFY(QDir().mkpath(other));
        // Sets the folder directly, as a URL, in place of the system's dialog, which a test cannot
        // work.
        QObject *action = m_program->settingsScreen.menu()->property("chosenSetting").value<QObject *>();
        action->setProperty("folderPath", QUrl::fromLocalFile(other).toString());
        QTRY_VERIFY(find("OK"));
        settle();
        click(find("OK"));
        QTRY_VERIFY(find("&File")->isEnabled());
        // The one patient comes from the former database, so choosing another folder also makes up
        // for the takeover that the failed start did not complete.
        QCOMPARE(m_program->model.library.database.getAllItems<PatientRow>().size(), 1u);
    }

    void exitAndTheCloseButtonEndTheSameWay_data()
    {
        QTest::addColumn<bool>("isByMenu");
        QTest::newRow("File > Exit") << true;
        QTest::newRow("close button") << false;
    }
    void exitAndTheCloseButtonEndTheSameWay()
    {
        QFETCH(bool, isByMenu);
        open();
        // Runs only once exec() below has started its loop, since leaving the program has an
        // effect only then.
        QTimer::singleShot(0, this, [&] {
            if (!isByMenu) {
                m_window->close();
                return;
            }
            click(find("&File"));
            settle();
            click(find("E&xit"));
        });
        constexpr int STILL_OPEN = 1;
        // Ends the loop with 1 after 10 s if the window did not close, so the comparison fails
        // instead of waiting for ever.
        QTimer::singleShot(10000, qApp, [] { QCoreApplication::exit(STILL_OPEN); });
        QCOMPARE(QApplication::exec(), 0);
    }

private:
    static void setQuick(int ms) { QGuiApplication::styleHints()->setMouseDoubleClickInterval(ms); }
    // Opens the File menu, looks and closes it again, so the caller can go on with the page. The
    // answer is false both for a disabled entry and for one that does not appear within the time
    // of qWaitFor().
    bool isSettingsOffered()
    {
        click(find("&File"));
        const bool isOffered =
            QTest::qWaitFor([this] { return find("&Settings"); }) && find("&Settings")->isEnabled();
        QTest::mouseMove(m_window, {500, 20}); // off the title, which Qt keeps pressed otherwise
        QTest::keyClick(m_window, Qt::Key_Escape);
        return isOffered;
    }
};

QTEST_MAIN(WindowTest)
#include "WindowTest.moc"
