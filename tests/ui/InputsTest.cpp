// Text fields, lists to choose from and date boxes, used with mouse and keys.
#include "support/Views.h"

#include <QClipboard>

// One window serves the whole class, and cleanup() empties it after each test. Most tests go
// through show(), which also gives the control the focus, so keys can follow at once.
class InputsTest : public ViewTest {
    Q_OBJECT

private slots:
    void initTestCase() { QVERIFY(m_view.open()); }
    void init() { begin(); }
    void cleanup()
    {
        m_view.clear();
        end();
    }

    void fieldTakesNoMoreThanItsLimit()
    {
        QQuickItem *field = show("CustomTextField { maximumLength: 5 }");
        type("abcdefg");
        QCOMPARE(field->property("text"), "abcde");
    }
    // The limit holds for typing, not for text that is already stored. Nine letters stay whole in
    // a field for five, take no tenth, and can still be shortened.
    void fieldShowsLongerStoredTextWhole()
    {
        QQuickItem *field = show("CustomTextField { maximumLength: 5; text: 'Johansson' }");
        QCOMPARE(field->property("text"), "Johansson");
        QTest::keyClick(&m_view, Qt::Key_End);
        type("x");
        QCOMPARE(field->property("text"), "Johansson");
        QTest::keyClick(&m_view, Qt::Key_Backspace);
        QCOMPARE(field->property("text"), "Johansso");
    }
    // Too long a text must not make the cursor jump when a key is refused. "A" is refused at nine
    // letters, the stored length; after two deletions there is room again, and "B" goes in where
    // the cursor was left, at the front.
    void theCursorStaysWhereTheHandPutIt()
    {
        // Without the focus that show() would give, so that the click alone decides where the
        // cursor stands.
        QQuickItem *field = m_view.show("CustomTextField { maximumLength: 5; text: 'Johansson' }");
        QTest::mouseClick(&m_view, Qt::LeftButton, {}, {12, 20});
        type("\bA"); // in front of it all
        QCOMPARE(field->property("text"), "Johansson");
        pressKeys(m_view, {Qt::Key_Delete, Qt::Key_Delete});
        QCOMPARE(field->property("text"), "hansson");
        type("B");
        QCOMPARE(field->property("text"), "Bhansson");
    }
    void clearingIsAnEdit()
    {
        QQuickItem *field = show("CustomTextField { text: 'night' }");
        QSignalSpy edited(field, SIGNAL(textEdited()));
        // A change by the program is no edit and must stay silent; otherwise owners would take
        // their own updates for the user's.
        field->setProperty("text", "day");
        QCOMPARE(edited.count(), 0);
        // The cross sits in a square at the right end, so its middle is half the field's height
        // from the edge.
        const QPointF cross = field->mapToScene({field->width() - field->height() / 2, field->height() / 2});
        QTest::mouseClick(&m_view, Qt::LeftButton, {}, cross.toPoint());
        QCOMPARE(field->property("text"), "");
        QCOMPARE(edited.count(), 1);
        QVERIFY(field->hasActiveFocus());
    }

    // Each line break becomes one space, "\r\n" as well as "\n". The handler keeps what it was
    // told in told, which shows that the owner never sees the text with breaks in it.
    void pastedLinesBecomeOne()
    {
        QQuickItem *field = show("CustomTextField { property string told; maximumLength: 30; text: 'Bed 7, ';"
                                 "onTextEdited: told = text }");
        QTest::keyClick(&m_view, Qt::Key_End);
        QGuiApplication::clipboard()->setText("Doe\r\nJane\nB.");
        QTest::keyClick(&m_view, Qt::Key_V, Qt::ControlModifier);
        QCOMPARE(field->property("told"), "Bed 7, Doe Jane B.");
        type("!");
        QCOMPARE(field->property("text"), "Bed 7, Doe Jane B.!");
    }

    // The choice is kept by its text, not by its index: "3" is third in the first list and second
    // in the next. When a list lacks it, the box falls back to "--" and index -1. None of this may
    // emit activated(), which is for choices made by hand.
    void onlyTheUserActivates()
    {
        QQuickItem *days = show("CustomComboBox { model: ['1', '2', '3'] }");
        QSignalSpy activated(days, SIGNAL(activated(int)));
        QCOMPARE(days->property("displayText"), "--");
        days->setProperty("chosenText", "3");
        QCOMPARE(days->property("displayText"), "3");
        days->setProperty("model", QStringList{"2", "3", "4"});
        QCOMPARE(days->property("displayText"), "3");
        days->setProperty("model", QStringList{"1", "2"});
        QCOMPARE(days->property("displayText"), "--");
        QCOMPARE(days->property("currentIndex"), -1);
        QCOMPARE(activated.count(), 0);

        click(days);
        m_view.grabWindow(); // entries get their places when they are drawn
        click(findText(m_view, "2"));
        QCOMPARE(activated.count(), 1);
        QCOMPARE(days->property("displayText"), "2");
        // "2" moves from the second place to the first, and a choice made by hand has to follow it
        // just like one set by the program.
        days->setProperty("model", QStringList{"2", "3"});
        QCOMPARE(days->property("displayText"), "2");
    }

    void typingSearchesTheList_data()
    {
        QTest::addColumn<QString>("keys");
        QTest::addColumn<QString>("found");
        // Letters match in either case and anywhere in an entry, and "BR" stops at the first
        // match, before Zebra. Backspace starts the search afresh, since "bki" would find nothing.
        // A space belongs to the search. Where "no" matches nothing, the entry found by "n" stays.
        const std::pair<const char *, const char *> searches[] = {
            {"BR", "Cobra"}, {"br\bki", "Kite"}, {"h h", "Fish hawk"}, {"nothing like it", "Ant"}};
        for (const auto &[keys, found] : searches)
            QTest::newRow(found) << keys << found;
    }
    // Searches three times in the same box. Escape drops what was found, Return takes it, and in
    // the third round the mouse moves and has the last word.
    void typingSearchesTheList()
    {
        QFETCH(QString, keys);
        QFETCH(QString, found);
        QQuickItem *box = show("CustomComboBox { customKeyboardNavigation: true; chosenText: 'Bear';"
                               "model: ['Ant', 'Bear', 'Cobra', 'Zebra', 'Fish hawk', 'Kite'] }");
        QSignalSpy activated(box, SIGNAL(activated(int)));
        QTest::mouseMove(&m_view, {100, 90}); // where it rests over the list
        type(keys);
        QTest::keyClick(&m_view, Qt::Key_Escape);
        QCOMPARE(box->property("displayText"), "Bear");
        QCOMPARE(activated.count(), 0);

        type(keys);
        // Gives the open list time to notice the pointer resting over it, which must not take the
        // highlight away from the entry found.
        QTest::qWait(50); // a few frames
        QTest::keyClick(&m_view, Qt::Key_Return);
        QCOMPARE(box->property("displayText"), found);
        QCOMPARE(activated.count(), 1);

        type(keys);
        m_view.grabWindow();
        // Real movement, unlike resting, moves the highlight to the entry under the pointer, which
        // is Bear, and Return then takes that one.
        for (const int x : {101, 102, 103}) // now the mouse means something
            QTest::mouseMove(&m_view, {x, 90});
        QTest::keyClick(&m_view, Qt::Key_Return);
        QCOMPARE(box->property("displayText"), "Bear");
    }

    void whatWasTypedIsTaken_data()
    {
        QTest::addColumn<QString>("typed");
        QTest::addColumn<int>("key"); // or a press elsewhere
        QTest::addColumn<QString>("shown");
        // Leaving the box takes an entry that equals the typed text, or else the only one that
        // contains it. "8" is found in 1998 alone, while "19" fits two years and so chooses
        // neither. Escape takes nothing.
        QTest::newRow("Tab") << "12" << int(Qt::Key_Tab) << "12";
        QTest::newRow("Escape") << "12" << int(Qt::Key_Escape) << "--";
        QTest::newRow("a press") << "12" << 0 << "12";
        QTest::newRow("only one such") << "8" << 0 << "1998";
        QTest::newRow("half a year") << "19" << 0 << "--";
    }
    void whatWasTypedIsTaken()
    {
        QFETCH(QString, typed);
        QFETCH(int, key);
        // The button gives Tab somewhere to go.
        QQuickItem *box =
            show("Row {"
                 "    CustomComboBox {"
                 "        customKeyboardNavigation: true; model: ['1', '2', '12', '1999', '1998']"
                 "    }"
                 "    BlueButton {}"
                 "}")
                ->childItems()
                .constFirst();
        box->forceActiveFocus();
        QSignalSpy activated(box, SIGNAL(activated(int)));
        type(typed);
        if (key)
            QTest::keyClick(&m_view, Qt::Key(key));
        else
            QTest::mouseClick(&m_view, Qt::LeftButton, {}, {470, 390});
        QTEST(box->property("displayText").toString(), "shown");
        // activated() must come once with a choice and not at all without one.
        QCOMPARE(activated.count(), box->property("currentIndex").toInt() < 0 ? 0 : 1);
        // No case chooses 1999, so its text could only be seen if the list were still open.
        QVERIFY(!findText(m_view, "1999"));
    }
    // With no entries there is nothing the typed text could match, and leaving must not choose a
    // row that does not exist.
    void anEmptyListTakesNothing()
    {
        QQuickItem *box = show("CustomComboBox { customKeyboardNavigation: true; model: [] }");
        type("5");
        QTest::keyClick(&m_view, Qt::Key_Tab);
        QCOMPARE(box->property("displayText"), "--");
    }

    // Pointing at an entry must not scroll the list, or the click would take another year than the
    // one the user saw.
    void theListRestsUnderThePointer()
    {
        QQuickItem *years = show("CustomComboBox { model: 100 }");
        click(years);
        settle(m_view);
        const QQuickItem *list =
            findItem(m_view, [](const QQuickItem *item) { return item->inherits("QQuickListView"); });
        for (int turn = 0; turn < 5; ++turn)
            turnWheel(list);
        const QPoint pointer = centre(list);
        // Finds the text that lies under the pointer after scrolling.
        const QQuickItem *pointed = findItem(m_view, [pointer](const QQuickItem *item) {
            return item->inherits("QQuickText") && item->contains(item->mapFromScene(pointer));
        });
        const QString year = pointed->property("text").toString();
        // Makes sure that the wheel really moved the list, as otherwise the test would prove
        // little.
        QVERIFY(year.toInt() > 12);
        // Small steps within the same entry, enough to count as pointing.
        for (const int x : {1, 2, 3})
            QTest::mouseMove(&m_view, pointer + QPoint(x, 0));
        QTest::mouseClick(&m_view, Qt::LeftButton, {}, pointer);
        QCOMPARE(years->property("displayText").toString(), year);
    }

    // The arrow must stay where it is while the value rises. If it moved along with its handle,
    // the later clicks at this point would miss it and the value would stop short of 20.
    void arrowsRestUnderThePointer()
    {
        QQuickItem *slider = show("VerticalSlider { height: 228 }"); // 2 px each
        const QPoint up(98, 206);
        QTest::mouseMove(&m_view, up);
        for (int click = 0; click < 20; ++click)
            QTest::mouseClick(&m_view, Qt::LeftButton, {}, up);
        QCOMPARE(slider->property("minValue").toInt(), 20);
    }
    // At 2 pixels a step, a value v lies at y = 214 - 2v: 60 at 94, 28 at 158 and 98 at 18. These
    // are the points where the drags begin, so each one depends on the result of the drag before.
    void handlesPushEachOther()
    {
        QQuickItem *slider = show("VerticalSlider { height: 228; minValue: 40; maxValue: 60 }"); // 2 px each
        const auto range = [slider] {
            return QStringLiteral("%1-%2")
                .arg(slider->property("minValue").toDouble())
                .arg(slider->property("maxValue").toDouble());
        };
        // Positive steps go up, where y grows smaller.
        const auto drag = [this](QPoint from, int steps) {
            QTest::mousePress(&m_view, Qt::LeftButton, {}, from);
            QTest::mouseMove(&m_view, from - QPoint(0, 2 * steps));
            QTest::mouseRelease(&m_view, Qt::LeftButton, {}, from - QPoint(0, 2 * steps));
        };
        // Takes the upper end from 60 to 30. It pushes the lower one ahead of it and keeps it 2
        // below.
        drag({130, 94}, -30);
        QCOMPARE(range(), "28-30");
        // 28 + 90 would be 118, but the upper end stops at 100 and so holds the lower one at 98.
        drag({60, 158}, 90);
        QCOMPARE(range(), "98-100");
        // Back down to 8, which leaves the upper end where it is. The keys then go to the handle
        // last dragged: two down and one up make 7.
        drag({60, 18}, -90);
        pressKeys(m_view, {Qt::Key_Down, Qt::Key_Down, Qt::Key_Up});
        QCOMPARE(range(), "7-100");
    }
    void dateBoxStepsWhileHeld()
    {
        QQuickItem *hour = show("StepBox { caption: 'Hour'; text: '09' }");
        QCOMPARE(QAccessible::queryAccessibleInterface(hour)->text(QAccessible::Name), "Hour, 09");
        QSignalSpy up(hour, SIGNAL(upButtonClicked()));
        QSignalSpy down(hour, SIGNAL(downButtonClicked()));
        QSignalSpy value(hour, SIGNAL(clicked()));
        // The upper arrow, at the right edge near the top.
        const QPoint arrow = hour->mapToScene({hour->width() - 10, 6}).toPoint();
        QTest::mouseClick(&m_view, Qt::LeftButton, {}, arrow);
        QCOMPARE(up.count(), 1);
        QTest::mousePress(&m_view, Qt::LeftButton, {}, arrow);
        // One step came from the click, so at least three more have to come from holding.
        QTRY_VERIFY(up.count() >= 4);
        const int steps = up.count();
        QTest::mouseRelease(&m_view, Qt::LeftButton, {}, arrow);
        QCOMPARE(up.count(), steps);

        QTest::keyClick(&m_view, Qt::Key_Down);
        QCOMPARE(down.count(), 1);
        // The arrows and keys must not count as a click on the value itself, which has a signal of
        // its own.
        QCOMPARE(value.count(), 0);
    }
    // The first step sets value to 1, which disables the arrow while it is being pressed. The
    // repeating has to end there, although the release then meets a disabled arrow.
    void theStepThatReachesTheLimitIsTheLast()
    {
        QQuickItem *box = show("StepBox {"
                               "    property int value;"
                               "    text: value; upButtonEnabled: value < 1; onUpButtonClicked: ++value"
                               "}");
        QTest::mouseClick(&m_view, Qt::LeftButton, {}, box->mapToScene({box->width() - 10, 6}).toPoint());
        QTest::qWait(500); // else it goes on by itself
        QCOMPARE(box->property("value").toInt(), 1);
    }

private:
    QQuickItem *show(const QString &control)
    {
        QQuickItem *shown = m_view.show(control);
        shown->forceActiveFocus(Qt::TabFocusReason);
        return shown;
    }
    // Sends one key after another, and "\b" stands for Backspace. Only characters of Latin-1 can
    // be typed this way, as toLatin1() turns others into 0.
    void type(const QString &keys)
    {
        for (const QChar key : keys)
            QTest::keyClick(&m_view, key.toLatin1());
    }

    // Points given as numbers in the tests, such as the corner at 470, 390, have to lie within
    // this size.
    ControlView m_view{{480, 400}};
};

QTEST_MAIN(InputsTest)
#include "InputsTest.moc"
