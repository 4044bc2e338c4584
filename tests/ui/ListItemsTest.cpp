// What lists and tables are made of: column titles, rows and scrolling, by mouse and by keys.
#include "support/Views.h"

class ListItemsTest : public ViewTest {
    Q_OBJECT

private slots:
    void initTestCase() { QVERIFY(m_view.open()); }
    void init() { begin(); }
    void cleanup()
    {
        m_view.clear();
        end();
    }

    void columnsAreDraggedDownToTheirMinimum()
    {
        QQuickItem *titles = show("ColumnTitles { model: ['A', 'B', 'C']; minimumComponentWidth: 100 }");
        QCOMPARE(widths(titles), (QVariantList{100, 160, 100}));
        QSignalSpy resized(titles, SIGNAL(resized(int, double)));
        QSignalSpy clicked(titles, SIGNAL(itemClicked(int, int)));

        drag(100, 140);
        QCOMPARE(widths(titles), (QVariantList{140, 160, 100}));
        QCOMPARE(resized.last(), (QVariantList{0, 140.0}));
        drag(300, 330);
        QCOMPARE(widths(titles), (QVariantList{140, 190, 100}));
        drag(140, 20);
        drag(290, 20);
        QCOMPARE(widths(titles), (QVariantList{100, 160, 100}));
        drag(359, 400); // nothing to hold at the last one
        QCOMPARE(widths(titles), (QVariantList{100, 160, 100}));
        QCOMPARE(clicked.count(), 0);

        drag(100, 140);
        titles->setProperty("model", QStringList{"D", "E"});
        QCOMPARE(widths(titles), (QVariantList{100, 160}));
    }

    void columnsSortByClicksAndKeys()
    {
        QQuickItem *titles = show("ColumnTitles { model: ['A', 'B']; orderRoleIndicatorVisible: true }");
        QSignalSpy sorted(titles, SIGNAL(itemClicked(int, int)));
        for (const char *title : {"A", "A", "B", "B", "A"})
            click(findText(m_view, title));
        QTest::keyClick(&m_view, Qt::Key_Tab);
        QTest::keyClick(&m_view, Qt::Key_Return);
        QTest::keyClick(&m_view, Qt::Key_Space);
        const QList<QVariantList> expected{{0, 1}, {0, 0}, {1, 0}, {1, 1}, {0, 0}, {1, 0}, {1, 1}};
        QCOMPARE(QList<QVariantList>(sorted), expected);
    }

    void theFocusRingCoversNoOtherTitle()
    {
        show("Row { Repeater { model: ['A', 'B'];"
             "    SortTitle { width: 60; height: 40; text: modelData } } }");
        QTest::keyClick(&m_view, Qt::Key_Tab);
        const QQuickItem *ring = findItem(
            m_view, [](const QQuickItem *item) { return item->property("target").value<QObject *>(); });
        QVERIFY(ring);
        QVERIFY(ring->mapToScene({ring->width(), 0}).x() < findText(m_view, "B")->mapToScene({}).x());
    }

    void scrollsOnlyWhatDoesNotFit()
    {
        QQuickItem *page = show("ScrollArea {"
                                "    property int rows: 2;"
                                "    width: 200; height: 100;"
                                "    Column { Repeater { model: rows; ArrowMenuRow { text: index } } }"
                                "}");
        const auto scrolled = [&] { return page->property("contentY").toDouble(); };
        QQuickItem *bar = nullptr;
        for (QQuickItem *child : page->childItems())
            bar = child->inherits("QQuickScrollBar") ? child : bar;
        QVERIFY(bar);
        QVERIFY(!bar->isVisible());
        turnWheel(page);
        QCOMPARE(scrolled(), 0.0);

        page->setProperty("rows", 10);
        QTRY_VERIFY(bar->isVisible());
        turnWheel(page);
        QVERIFY(scrolled() > 0);
        page->setProperty("rows", 2);
        QTRY_VERIFY(!bar->isVisible());
        QTRY_COMPARE(scrolled(), 0.0);
    }

    void theKeyboardSeesWhereItIs()
    {
        QQuickItem *page = show("ScrollArea {"
                                "    width: 200; height: 110;"
                                "    Column { Repeater { model: 10;"
                                "        ArrowMenuRow { text: index } } }"
                                "}");
        for (int row = 0; row < 4; ++row)
            QTest::keyClick(&m_view, Qt::Key_Tab);
        QTRY_COMPARE(page->property("contentY").toDouble(), 50.0);
        for (int row = 0; row < 3; ++row)
            QTest::keyClick(&m_view, Qt::Key_Backtab);
        QTRY_COMPARE(page->property("contentY").toDouble(), 0.0);

        // Nothing moves away from under the mouse.
        click(findText(m_view, "2"));
        QVERIFY(m_view.activeFocusItem()->property("text") == "2");
        QTest::qWait(50);
        QCOMPARE(page->property("contentY").toDouble(), 0.0);
    }

    void thePageStaysInItsWindow()
    {
        QQuickItem *page = show("ScrollArea {"
                                "    width: 200; height: 100; contentHeight: 150;"
                                "    ArrowMenuRow { y: 500 }" // such as a row of a list that the wheel turned
                                "}");
        QTest::keyClick(&m_view, Qt::Key_Tab);
        QTRY_COMPARE(page->property("contentY").toDouble(), 50.0);
    }

    void theTabKeyGoesOnFromAButtonThatDidItsWork()
    {
        show("FocusScope {"
             "    focus: true;"
             "    Column {"
             "        BlueButton { text: 'first' }"
             "        BlueButton { text: 'disabled'; onClicked: enabled = false }"
             "        BlueButton { text: 'second' }"
             "        Loader { id: loader; sourceComponent: BlueButton { text: 'gone'; onClicked: "
             "loader.active = false } }"
             "        BlueButton { text: 'third' }"
             "        Item { BlueButton { text: 'hidden'; onClicked: parent.visible = false } }"
             "        BlueButton { text: 'last' }"
             "    }"
             "}");
        using enum Qt::Key;
        const auto focused = [this](std::initializer_list<Qt::Key> keys) {
            pressKeys(m_view, keys);
            return m_view.activeFocusItem()->property("text").toString();
        };
        findText(m_view, "disabled")->parentItem()->forceActiveFocus(Qt::TabFocusReason);
        QCOMPARE(focused({Key_Return}), "");
        QCOMPARE(focused({Key_Return, Key_Tab}), "second");
        QCOMPARE(focused({Key_Tab, Key_Return}), "");
        QTRY_VERIFY(!findText(m_view, "gone"));
        QCOMPARE(focused({Key_Tab}), "third");
        QCOMPARE(focused({Key_Tab, Key_Return, Key_Tab}), "last");
        findText(m_view, "last")->parentItem()->parentItem()->setEnabled(false);
        QCOMPARE(focused({Key_Tab}), ""); // and ends, though there is nowhere to go
    }

    void whatOnlyShowsIsScrolledByKeys()
    {
        QQuickItem *page =
            show("ScrollArea {"
                 "    isRead: true; width: 200; height: 100;"
                 "    Column { Repeater { model: 20; PlainLabel { height: 20; text: index } } }"
                 "}");
        const auto scrolledBy = [&](Qt::Key key) {
            QTest::keyClick(&m_view, key);
            return page->property("contentY").toDouble();
        };
        QCOMPARE(scrolledBy(Qt::Key_Tab), 0.0);
        QCOMPARE(scrolledBy(Qt::Key_Down), 25.0);
        QCOMPARE(scrolledBy(Qt::Key_PageDown), 115.0);
        QCOMPARE(scrolledBy(Qt::Key_End), 300.0);
        QCOMPARE(scrolledBy(Qt::Key_Up), 275.0);
        QCOMPARE(scrolledBy(Qt::Key_Home), 0.0);
    }

    void keysLeadThroughLongLists()
    {
        show("LongListView { width: 200; height: 200; focus: true; model: 100;"
             "    delegate: StripedRow { text: index } }");
        QTest::keyClick(&m_view, Qt::Key_Tab);
        const auto rowAfter = [&](Qt::Key key) {
            QTest::keyClick(&m_view, key);
            m_view.grabWindow();
            return m_view.activeFocusItem()->property("text").toInt();
        };
        QCOMPARE(rowAfter(Qt::Key_PageDown), 4);
        QCOMPARE(rowAfter(Qt::Key_PageDown), 8);
        QCOMPARE(rowAfter(Qt::Key_End), 99);
        QCOMPARE(rowAfter(Qt::Key_PageUp), 95);
        QCOMPARE(rowAfter(Qt::Key_Home), 0);
        QCOMPARE(rowAfter(Qt::Key_PageUp), 0);
    }

    void rowsAnswerMouseAndKeys()
    {
        QQuickItem *list = show("ListView {"
                                "    property var answers: [];"
                                "    function note(answer) { answers = answers.concat(answer) }"
                                "    width: 200; height: 200; focus: true; model: 3;"
                                "    delegate: StripedRow {"
                                "        text: index;"
                                "        onClicked: note('click ' + index);"
                                "        onDoubleClicked: note('double ' + index);"
                                "        onRightClicked: note('right ' + index + ' ' + mouseX);"
                                "    }"
                                "}");
        click(findText(m_view, "1"));
        click(findText(m_view, "2"), Qt::RightButton);
        QTest::keyClick(&m_view, Qt::Key_Down); // from the row that was clicked
        QTest::keyClick(&m_view, Qt::Key_Return);
        QTest::mouseDClick(&m_view, Qt::LeftButton, {}, {50, 20});
        QCOMPARE(list->property("answers").toStringList(),
                 (QStringList{"click 1", "right 2 95", "click 2", "click 0", "double 0"}));
    }

    void aRowThatWasCoveredByWhatItOpenedTakesTheNextClick()
    {
        QQuickItem *page = show("Item {"
                                "    id: page; property int clicks: 0;"
                                "    StripedRow { onClicked: ++page.clicks; onOpened: page.enabled = false }"
                                "}");
        QTest::mouseDClick(&m_view, Qt::LeftButton, {}, {50, 20});
        QTRY_VERIFY(!page->isEnabled());
        page->setEnabled(true);
        QTest::mouseClick(&m_view, Qt::LeftButton, {}, {100, 20});
        QCOMPARE(page->property("clicks").toInt(), 2);
    }

    void tabStopsAtOneRowAndItsButton()
    {
        show("Column {"
             "    ListView {"
             "        width: 200; height: 120; focus: true; model: 3;"
             "        delegate: StripedRow {"
             "            id: row; text: 'row ' + index; onRightClicked: text = 'menu';"
             "            TaskButtonResult {"
             "                taskBtnLabel: 'task ' + index; isTabStop: row.ListView.isCurrentItem"
             "            }"
             "        }"
             "    }"
             "    BlueButton { text: 'next' }"
             "}");
        findText(m_view, "row 0")->forceActiveFocus();
        using enum Qt::Key;
        QStringList focused;
        for (const Qt::Key key : {Key_Tab, Key_Tab, Key_Backtab, Key_Backtab, Key_Tab, Key_Down, Key_Menu}) {
            QTest::keyClick(&m_view, key);
            focused += m_view.activeFocusItem()->property("text").toString();
        }
        QCOMPARE(focused, (QStringList{"task 0", "next", "task 0", "row 0", "task 0", "row 1", "menu"}));
        findText(m_view, "row 0")->forceActiveFocus();
        QTest::keyClick(&m_view, Key_F10, Qt::ShiftModifier);
        QCOMPARE(m_view.activeFocusItem()->property("text"), "menu");
    }

    void aScreenReaderIsToldWhatStandsInARow()
    {
        QAccessible::setActive(true);
        QQuickItem *row = show("StripedRow {"
                               "    highlighted: true;"
                               "    contentItem: Row {"
                               "        ListCell { text: 'Bed 7' } ListCell { text: 'n/a' }"
                               "        TaskButtonResult { taskBtnLabel: 'CALCULATE' }"
                               "    }"
                               "}");
        QAccessibleInterface *spoken = QAccessible::queryAccessibleInterface(row);
        QCOMPARE(spoken->role(), QAccessible::ListItem);
        QCOMPARE(spoken->text(QAccessible::Name), "Bed 7, n/a");
        QVERIFY(spoken->state().selected);
        QStringList within;
        forEachSpoken(*spoken, [&](auto &control) { within += control.text(QAccessible::Name); });
        QVERIFY(within.contains("CALCULATE"));
        QVERIFY(!within.contains("Bed 7")); // it would be told twice

        QSignalSpy clicked(row, SIGNAL(clicked()));
        spoken->actionInterface()->doAction(QAccessibleActionInterface::pressAction());
        QCOMPARE(clicked.count(), 1);
    }

    void theHeaderTellsWhatIsWanted()
    {
        QQuickItem *header = show("NavigationHeader { width: 600; deleteButtonEnabled: false }");
        QSignalSpy back(header, SIGNAL(backButtonClicked()));
        QSignalSpy edit(header, SIGNAL(editButtonClicked()));
        QSignalSpy remove(header, SIGNAL(deleteButtonClicked()));
        for (const char *button : {"Available data", "Patient Info", "Delete Patient"})
            click(findText(m_view, button));
        QCOMPARE(back.count(), 1);
        QCOMPARE(edit.count(), 1);
        QCOMPARE(remove.count(), 0);
        header->setProperty("deleteButtonEnabled", true);
        click(findText(m_view, "Delete Patient"));
        QCOMPARE(remove.count(), 1);
    }

    void theHeaderTellsTwinsApart()
    {
        show("NavigationHeader {"
             "    width: 1024;"
             "    patient: ({ label: 'Featherstonehaugh-Cholmondeley, Baby Boy Twin B',"
             "                name: '', id: '', doctor: '', dateOfBirth: '' })"
             "}");
        m_view.grabWindow();
        QCOMPARE(clippedTexts(m_view), QStringList());
    }

private:
    QQuickItem *show(const QString &item) { return m_view.show(item); }
    static QVariantList widths(const QQuickItem *titles)
    {
        return titles->property("itemWidthList").value<QJSValue>().toVariant().toList();
    }
    void drag(int fromX, int toX)
    {
        m_view.grabWindow(); // a frame, in which the titles take their places
        QTest::mousePress(&m_view, Qt::LeftButton, {}, {fromX, 10});
        QTest::mouseMove(&m_view, {(fromX + toX) / 2, 10});
        QTest::mouseMove(&m_view, {toX, 10});
        QTest::mouseRelease(&m_view, Qt::LeftButton, {}, {toX, 10});
    }

    ControlView m_view{{600, 300}};
};

QTEST_MAIN(ListItemsTest)
#include "ListItemsTest.moc"
