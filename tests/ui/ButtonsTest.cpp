// Buttons, check boxes and toggles, pressed as a user presses them.
#include "support/Views.h"

#include <QStyleHints>

// One window serves the whole class. Each test puts its control there, and cleanup() empties it
// again, so tests must not count on anything from the one before.
class ButtonsTest : public ViewTest {
    Q_OBJECT

private slots:
    void initTestCase() { QVERIFY(m_view.open()); }
    void init() { begin(); }
    void cleanup()
    {
        // A corner far from where show() puts controls. A pointer left in the middle would hover
        // over the next control and could bring up its tool tip.
        QTest::mouseMove(&m_view, {390, 190});
        m_view.clear();
        end();
    }

    void eachButtonIsPressedByMouseAndKeys_data()
    {
        QTest::addColumn<QString>("type");
        for (const char *type : {"BlackButton", "BlueButton", "GlyphButton", "QuietButton", "CustomTabButton",
                                 "TwoLineTabButton"})
            QTest::newRow(type) << type;
    }
    // The count runs through the whole test: 1 after the mouse, 4 after three keys, still 4 while
    // the button is disabled or hidden, and 5 once it is back.
    void eachButtonIsPressedByMouseAndKeys()
    {
        QFETCH(QString, type);
        QQuickItem *button = show(type + QStringLiteral("{ text: 'Go' }"));
        QSignalSpy clicked(button, SIGNAL(clicked()));
        click(button);
        QCOMPARE(clicked.count(), 1);
        for (const Qt::Key key : {Qt::Key_Space, Qt::Key_Return, Qt::Key_Enter})
            QTest::keyClick(&m_view, key);
        QCOMPARE(clicked.count(), 4);

        button->setEnabled(false);
        click(button);
        QTest::keyClick(&m_view, Qt::Key_Return);
        pressBySpeech(button);
        QCOMPARE(clicked.count(), 4);
        button->setEnabled(true);
        // Only speech is tried here, as a hidden button offers the pointer nothing to meet.
        button->setVisible(false);
        pressBySpeech(button);
        QCOMPARE(clicked.count(), 4);
        button->setVisible(true);
        pressBySpeech(button);
        QCOMPARE(clicked.count(), 5);
    }

    void aHeldKeyPressesOnce_data()
    {
        QTest::addColumn<QString>("type");
        for (const char *type : {"BlueButton", "CustomTabButton"})
            QTest::newRow(type) << type;
    }
    // Plays the events of a key held down: a press, three pairs of release and press marked as
    // repeats, and the real release. Whether a button acts on the press or on the release, the
    // count must be 1.
    void aHeldKeyPressesOnce()
    {
        QFETCH(QString, type);
        QQuickItem *button = show(type + QStringLiteral(" {}"));
        button->forceActiveFocus();
        QSignalSpy clicked(button, SIGNAL(clicked()));
        // Built by hand because the repeat flag has to be set, which QTest::keyClick() does not
        // offer.
        const auto send = [&](QEvent::Type change, Qt::Key key, bool repeated) {
            QKeyEvent event(change, key, Qt::NoModifier, {}, repeated);
            QCoreApplication::sendEvent(&m_view, &event);
        };
        for (const Qt::Key key : {Qt::Key_Space, Qt::Key_Return}) {
            // Both keys use the same spy, so each starts from zero.
            clicked.clear();
            send(QEvent::KeyPress, key, false);
            for (int i = 0; i < 3; ++i) {
                send(QEvent::KeyRelease, key, true);
                send(QEvent::KeyPress, key, true);
            }
            send(QEvent::KeyRelease, key, false);
            QCOMPARE(clicked.count(), 1);
        }
    }

    void aHeldButtonRepeatsAndDoesNotClick()
    {
        QQuickItem *button = show(QStringLiteral("GlyphButton { pressAndHoldEnabled: true }"));
        QSignalSpy clicked(button, SIGNAL(clicked()));
        QSignalSpy held(button, SIGNAL(buttonPressedAndHold()));
        press(button);
        // Waits for repeats instead of a fixed time, so a slow machine does not fail the test.
        QTRY_VERIFY(held.count() >= 3);
        release(button);
        const int count = held.count();
        // Has to be longer than the pause between two repeats; otherwise a timer that still runs
        // would go unnoticed.
        QTest::qWait(250);
        QCOMPARE(held.count(), count);
        QCOMPARE(clicked.count(), 0);

        // Its owner may disable it when there is nothing left to repeat.
        press(button);
        QTRY_VERIFY(held.count() > count);
        button->setEnabled(false);
        // Read after disabling, since more repeats may have come than the loop above waited for.
        const int last = held.count();
        QTest::qWait(250);
        QCOMPARE(held.count(), last);
        // The button went down while enabled and comes up while disabled, which must not count as
        // a click either.
        release(button);
        QCOMPARE(clicked.count(), 0);
    }

    void aSlowClickIsAClickWhereHoldingMeansNothing()
    {
        QQuickItem *button = show(QStringLiteral("GlyphButton {}"));
        QSignalSpy clicked(button, SIGNAL(clicked()));
        press(button);
        // Outlasts the platform's press-and-hold interval by 100 ms. Without pressAndHoldEnabled
        // the length of the press has no meaning, and the release must still click.
        QTest::qWait(QGuiApplication::styleHints()->mousePressAndHoldInterval() + 100);
        release(button);
        QCOMPARE(clicked.count(), 1);
    }

    // The name of each row is the QML of the control to show. By default the second of two quick
    // clicks is not a click of its own, so the count is 1; where each one is a step, and for a
    // check box, it is 2.
    void quickClicksAreStepsOrADoubleClick_data()
    {
        QTest::addColumn<int>("clicks");
        QTest::newRow("GlyphButton {}") << 1;
        QTest::newRow("GlyphButton { countsEachClick: true }") << 2;
        QTest::newRow("CustomCheckBox {}") << 2;
    }
    void quickClicksAreStepsOrADoubleClick()
    {
        QFETCH(int, clicks);
        QQuickItem *button = show(QString::fromLatin1(QTest::currentDataTag()));
        QSignalSpy clicked(button, SIGNAL(clicked()));
        QTest::mouseDClick(&m_view, Qt::LeftButton, {}, centre(button));
        QCOMPARE(clicked.count(), clicks);
    }

    // What the first button does when clicked. Either way the row is uppermost when the second
    // half of the double click arrives.
    void aDoubleClickBelongsToWhatBothClicksMet_data()
    {
        QTest::addColumn<QString>("work");
        QTest::newRow("what lay below") << "first.visible = false";
        QTest::newRow("what comes above") << "second.z = 1";
    }
    // The first double click is split: its first half meets the button, which then gives way, and
    // its second half lands on the row. The row must ignore that half, or it would be checked by a
    // user who never saw it. The next double click meets the row with both halves and has to
    // count.
    void aDoubleClickBelongsToWhatBothClicksMet()
    {
        QFETCH(QString, work);
        const QQuickItem *both = show(QStringLiteral("Item {"
                                                     "    StripedRow { id: second; checkable: true }"
                                                     "    BlueButton { id: first; onClicked: %1 }"
                                                     "}")
                                          .arg(work));
        // The first child in the text, so it lies below the button that follows it.
        QQuickItem *second = both->childItems().constFirst();
        QSignalSpy clicked(second, SIGNAL(clicked()));
        QSignalSpy doubleClicked(second, SIGNAL(doubleClicked()));
        QTest::mouseDClick(&m_view, Qt::LeftButton, {}, centre(second));
        QCOMPARE(clicked.count() + doubleClicked.count(), 0);
        QVERIFY(!second->property("checked").toBool());
        QTest::mouseDClick(&m_view, Qt::LeftButton, {}, centre(second));
        // Only the sum is checked: two clicks, or one click and one double click.
        QCOMPARE(clicked.count() + doubleClicked.count(), 2);
    }

    // As on a slow drive, where the hand grows impatient.
    void aClickDuringTheWorkOfAnotherBelongsToWhatThatMet()
    {
        // The handler blocks for 450 ms and then hides its button, which uncovers the other one of
        // the same size and place.
        const QQuickItem *both = show(QStringLiteral(
            "Item {"
            "    BlueButton { id: second }"
            "    BlueButton {"
            "        id: first;"
            "        onClicked: { for (const start = Date.now(); Date.now() < start + 450;); visible = false }"
            "    }"
            "}"));
        QQuickItem *second = both->childItems().constFirst();
        QSignalSpy clicked(second, SIGNAL(clicked()));
        // The second place is a little aside, yet still on the button, so clicks that alternate
        // between the two do not fall on one spot like a double click.
        const QPoint places[] = {centre(second), centre(second) + QPoint(20, 5)};
        for (const QPoint place : places)
            QTest::mouseClick(&m_view, Qt::LeftButton, {}, place);
        // By now the first button is gone, and this click would meet the other. It follows so
        // closely that it still belongs to the one that was busy.
        QTest::mouseClick(&m_view, Qt::LeftButton, {}, places[0]);
        QCOMPARE(clicked.count(), 0);
        // After this pause the user has had time to see the new button, and the same click counts.
        QTest::qWait(500);
        QTest::mouseClick(&m_view, Qt::LeftButton, {}, places[0]);
        QCOMPARE(clicked.count(), 1);
    }

    void aToolTipShowsWhileThePointerIsOverTheButton()
    {
        QQuickItem *button = show(QStringLiteral("GlyphButton { toolTipText: 'Home' }"));
        QVERIFY(!findText(m_view, QStringLiteral("Home")));
        QTest::mouseMove(&m_view, centre(button));
        // The tool tip may come and go with a delay, so both checks wait for it instead of looking
        // once.
        QTRY_VERIFY(findText(m_view, QStringLiteral("Home")));
        QTest::mouseMove(&m_view, {390, 190});
        QTRY_VERIFY(!findText(m_view, QStringLiteral("Home")));
    }

    void aForceCheckedBoxStaysAsItIs()
    {
        QQuickItem *box = show(QStringLiteral("CustomCheckBox {}"));
        QSignalSpy toggled(box, SIGNAL(toggled()));
        click(box);
        QCOMPARE(box->property("checked"), true);
        QCOMPARE(toggled.count(), 1);

        // Set while the box is checked. From here neither the mouse nor Space may uncheck it, and
        // no toggled() may tell the owner of a change that did not happen.
        box->setProperty("isForceChecked", true);
        click(box);
        QTest::keyClick(&m_view, Qt::Key_Space);
        QCOMPARE(box->property("checked"), true);
        QCOMPARE(toggled.count(), 1);
    }

    // The left label stands for unchecked and the right one for checked. Clicking the label of the
    // side already chosen does nothing, while clicking the switch itself changes sides each time.
    // That makes two changes in five clicks.
    void aSwitchFollowsTheLabelThatIsClicked()
    {
        QQuickItem *toggle =
            show(QStringLiteral("CustomToggleSwitch { leftValueLabel: 'CSV'; rightValueLabel: 'XLSX' }"));
        QSignalSpy toggled(toggle, SIGNAL(toggled()));
        const auto clickLabel = [&](const char *label) { click(findText(m_view, QLatin1String(label))); };
        clickLabel("CSV");
        QCOMPARE(toggled.count(), 0);
        clickLabel("XLSX");
        QCOMPARE(toggle->property("checked"), true);
        QCOMPARE(toggled.count(), 1);
        clickLabel("XLSX");
        QCOMPARE(toggled.count(), 1);
        click(toggle);
        QCOMPARE(toggle->property("checked"), false);
        QCOMPARE(toggled.count(), 2);
    }

    // Goes through the three states in the order an owner sets them: the button, the work, the
    // result. The label of the button must be out of sight in the last two.
    void aTaskGivesItsPlaceToItsResult()
    {
        QQuickItem *task = show(QStringLiteral("TaskButtonResult { taskBtnLabel: 'CALCULATE' }"));
        QSignalSpy clicked(task, SIGNAL(clicked()));
        click(findText(m_view, QStringLiteral("CALCULATE")));
        QCOMPARE(clicked.count(), 1);
        task->setProperty("isWorking", true);
        QVERIFY(!findText(m_view, QStringLiteral("CALCULATE")));

        task->setProperty("isWorking", false);
        task->setProperty("resultLabel", QStringLiteral("01:30:00"));
        QVERIFY(findText(m_view, QStringLiteral("01:30:00")));
        QVERIFY(!findText(m_view, QStringLiteral("CALCULATE")));
    }

    // If the tab assigned its own checked property when the key is pressed, that would break the
    // binding to model, and the tab would stay checked for good.
    void aTabChosenByKeyKeepsFollowingItsModel()
    {
        QQuickItem *tab = show(QStringLiteral("CustomTabButton { property bool model; checked: model }"));
        tab->forceActiveFocus();
        QTest::keyClick(&m_view, Qt::Key_Return);
        QCOMPARE(tab->property("checked"), true);
        // The key has left model at false. It has to become true first, because setting false
        // again would be no change and would not bring the binding to act.
        tab->setProperty("model", true);
        tab->setProperty("model", false);
        QCOMPARE(tab->property("checked"), false);
    }

private:
    // With room above it for tool tips.
    QQuickItem *show(const QString &control) { return m_view.show(control, {40, 80}); }
    // Apart from release(), so that time can pass in between. Each press needs its release, or the
    // button would still be down in the next test.
    void press(const QQuickItem *item) { QTest::mousePress(&m_view, Qt::LeftButton, {}, centre(item)); }
    void release(const QQuickItem *item) { QTest::mouseRelease(&m_view, Qt::LeftButton, {}, centre(item)); }

    // The points given as numbers in cleanup() and show() are made for this size.
    ControlView m_view{{400, 200}};
};

QTEST_MAIN(ButtonsTest)
#include "ButtonsTest.moc"
