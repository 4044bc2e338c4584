// The event list, the flags and the event editor as a user works with them.
#include "TrendFixture.h"
#include "support/FullRecording.h"
#include "support/Views.h"

// Shows the trend page and the event editor in real windows and works them with mouse and
// keyboard, comparing what is on screen with the state of TrendEvents. The recording is loaded
// once and shared, so tests that switch the channel or the lines put them back. Input is mostly
// followed by settle(), since positions and focus are only worth checking once the view has come
// to rest. The editor is tested apart from the page: its form is taken from the remembered
// overlays and opened in a small host item that notes the answers.
class TrendEventsViewTest : public ViewTest {
    Q_OBJECT

private slots:
    void initTestCase()
    {
        // Set before the recording is made, so that the hours shown, such as the 10 clicked below,
        // do not depend on the machine.
        qputenv("TZ", "UTC");
        registerTrendTypes();
        m_fixture.record(fullRecording({}));
    }
    void init() { begin(); }
    void cleanup() { end(); }

    void anEventIsChosenInTheList()
    {
        PageView view;
        QVERIFY(view.open("TrendView/TrendDisplayView.qml",
                          {{"trendViewModel", QVariant::fromValue(&m_fixture.screen)}}, {1024, 800}));
        events().setListOpen(true);
        settle(view);
        takePictureOf(view, {1024, 800});
        click(findText(view, "DESCRIPTION"));
        // Draws one frame after the click that sorts, so the rows lie in their new places but the
        // view has not settled. The click that follows must not choose a row that has just slid
        // under the pointer.
        view.grabWindow();
        click(findText(view, "ICU Routine Extubated")); // which has only just come to lie there
        QVERIFY(!events().chosenFlag().isValid());
        settle(view);
        QCOMPARE(events().list()->sortColumn(), 1);
        click(findText(view, "ICU Routine Extubated"));
        QVERIFY(events().chosenFlag().isValid());
        m_fixture.screen.readOut()->show(events().chosenFlag().toDouble());
        takePictureOf(view, {1920, 1080});
        takePictureOf(view, {940, 440});
        press(view, Qt::Key_Down, 5);
        settle(view);
        takePicture(view, QStringLiteral("event list scrolled"));
        press(view, Qt::Key_Up, 3);
        settle(view);
        const QQuickItem *row = view.activeFocusItem();
        // The position is taken relative to the item two levels above the row. Moving upwards must
        // not leave the focused row hidden under the heading, which takes the top 30 pixels.
        QVERIFY(row->mapToItem(row->parentItem()->parentItem(), {}).y() >= 30); // below the day's heading

        const int rows = events().list()->rowCount();
        // As many steps as there are rows reach the top from anywhere, and the top row is the
        // heading. Return closes its section, leaving one row that tells the number of events,
        // which is the rows less the heading.
        press(view, Qt::Key_Up, rows);
        pressKeys(view, {Qt::Key_Return});
        settle(view);
        QCOMPARE(events().list()->rowCount(), 1);
        QVERIFY(findText(view, QStringLiteral("%1 events").arg(rows - 1)));
        pressKeys(view, {Qt::Key_Return});
        QCOMPARE(events().list()->rowCount(), rows);
        pressKeys(view, {Qt::Key_Escape});
        QVERIFY(!events().isListOpen());
        settle(view);
        QVERIFY(!findText(view, "EVENTS"));
        QCOMPARE(view.activeFocusItem()->property("toolTipText"), "Events"); // which opens it again
    }

    void nothingThatTheListCoversIsPressed()
    {
        const int former = m_fixture.screen.property("currentChannel").toInt();
        const QStringList channels = m_fixture.screen.property("channelList").toStringList();
        // An expression has to match the whole name here, so this finds the first channel that
        // begins with Kx.
        const auto sensors = channels.indexOf(QRegularExpression("Kx.*"));
        QVERIFY2(sensors >= 0, qPrintable(channels.join(", ")));
        m_fixture.screen.setProperty("currentChannel", int(sensors));
        PageView view;
        QVERIFY(view.open("TrendView/TrendDisplayView.qml",
                          {{"trendViewModel", QVariant::fromValue(&m_fixture.screen)}}, {1024, 800}));
        settle(view);
        QVERIFY(pressableBySpeech(view).contains("Baseline"));
        events().setListOpen(true);
        QTRY_VERIFY(findText(view, "EVENTS")); // it slides in from the next frame on
        settle(view);
        // What lies beneath the open list must be out of reach for assistive tools as well as for
        // the pointer.
        const QStringList left = pressableBySpeech(view);
        for (const char *covered : {"Baseline", "AUC", "Events", "Events Off"})
            QVERIFY2(!left.contains(covered), covered);
        const auto isOnRow = [&view] { return view.activeFocusItem()->property("striped").isValid(); };
        QVERIFY(isOnRow()); // the first one
        // Tab has to lead from the row through the other controls and back to a row. The limit of
        // 60 ends the loop if the focus never returns.
        int stops = 0;
        do
            pressKeys(view, {Qt::Key_Tab});
        while (!isOnRow() && ++stops < 60);
        QVERIFY(isOnRow());
        events().setListOpen(false);
        settle(view);
        QVERIFY(pressableBySpeech(view).contains("Baseline"));
        m_fixture.screen.setProperty("currentChannel", former);
    }

    void aFlagNamesItsEvent()
    {
        PageView view;
        QVERIFY(view.open("TrendView/TrendDisplayView.qml",
                          {{"trendViewModel", QVariant::fromValue(&m_fixture.screen)}}, {1024, 800}));
        settle(view);
        // A flag is known by its poleX property. It is looked up anew at each call, as flags exist
        // only while the lines are shown.
        const auto flag = [&view] {
            return findItem(view, [](const QQuickItem *item) { return item->property("poleX").isValid(); });
        };
        QVERIFY(!flag());
        events().showLines(true);
        settle(view);
        click(flag());
        QVERIFY(findText(view, "OR Interventional Cardioversion"));
        takePicture(view, QStringLiteral("flags"));
        events().showLines(false);
        QVERIFY(!findText(view, "OR Interventional Cardioversion"));
    }

    void anEventIsEntered()
    {
        for (const char *text : {"Turned to the right", "Fed"})
            m_fixture.model.library.customEventRepo.createCustomEvent(text);
        events().addEvent();
        const Form form = m_fixture.overlays.forms.back();
        ControlView view({1024, 800});
        QVERIFY(view.open());
        QQuickItem *host = view.show("Item {\n" // as in the program's window
                                     "    id: host\n"
                                     "    property string answer\n"
                                     "    function open(view, properties) {\n"
                                     "        const form = Qt.createComponent('qrc:/' + view)\n"
                                     "                       .createObject(host, properties)\n"
                                     "        form.accepted.connect(() => answer += 'accepted')\n"
                                     "        form.rejected.connect(() => answer += 'rejected')\n"
                                     "        form.open()\n"
                                     "    }\n"
                                     "}\n");
        // Only the QML signals are noted here. The accepted function of the remembered form is not
        // called, so nothing is stored, and the form stays open for the next step.
        QMetaObject::invokeMethod(host, "open", Q_ARG(QVariant, form.view), Q_ARG(QVariant, form.properties));
        settle(view);
        look(view, "event editor");
        click(findText(view, "NICU"));
        click(findText(view, "Cautionary"));
        click(findText(view, "Apnea"));
        // A second click on what is already chosen must not clear the choice, or the form would no
        // longer be ready.
        for (const char *chosen : {"Cautionary", "NICU", "predefined"}) // it changes nothing
            click(findText(view, chosen));
        settle(view);
        look(view, "event editor filled");
        const auto *editor = form.properties["editor"].value<QObject *>();
        QVERIFY(editor->property("isReady").toBool());

        pressKeys(view, {Qt::Key_Return});
        QCOMPARE(host->property("answer").toString(), QStringLiteral("accepted"));
        // Answers are appended to one another, so the former one is cleared before the next is
        // awaited.
        host->setProperty("answer", QString());

        click(findText(view, "10"));
        settle(view);
        takePicture(view, QStringLiteral("event editor hours"));
        // Space takes the hour and closes the choice, so that the Return further down reaches the
        // form and accepts it.
        pressKeys(view, {Qt::Key_Down, Qt::Key_Space});
        settle(view);
        QVERIFY(findText(view, "11"));
        pressKeys(view, {Qt::Key_Return});
        QCOMPARE(host->property("answer").toString(), QStringLiteral("accepted"));
        host->setProperty("answer", QString());

        click(findText(view, "custom"));
        settle(view);
        QVERIFY(!editor->property("isReady").toBool());
        typeText(view, "Turned to the");
        // Of the two texts stored above one is left. The focus returns to the text field
        // afterwards, for the typing goes on where it stopped.
        pressKeys(view, {Qt::Key_Backtab, Qt::Key_Return}); // the trash beside an old text
        QCOMPARE(editor->property("history").toStringList().size(), 1);
        typeText(view, " left");
        // Choosing the kind that is already chosen must keep the typed text.
        click(findText(view, "custom"));
        QCOMPARE(editor->property("text"), "Turned to the left");
        look(view, "event editor custom");
        pressKeys(view, {Qt::Key_Return});
        QCOMPARE(host->property("answer").toString(), QStringLiteral("accepted"));
        // The answer was not cleared this time, so the rejection is appended to the acceptance.
        pressKeys(view, {Qt::Key_Escape});
        QCOMPARE(host->property("answer").toString(), QStringLiteral("acceptedrejected"));
    }

private:
    TrendEvents &events() { return *m_fixture.screen.events(); }
    static void press(QWindow &window, Qt::Key key, int times)
    {
        for (; times > 0; --times)
            QTest::keyClick(&window, key);
    }
    // Resizing takes effect later, so the width is awaited before the picture is taken. The width
    // alone names the picture; two sizes of equal width would share a name.
    static void takePictureOf(QQuickWindow &window, QSize size)
    {
        window.resize(size);
        QTRY_COMPARE(window.contentItem()->width(), size.width());
        settle(window);
        takePicture(window, QStringLiteral("event list %1").arg(size.width()));
    }
    static void look(QQuickWindow &window, const char *name)
    {
        lookAt(window, QString::fromLatin1(name), {{1920, 1080}, {940, 440}, {1024, 800}});
    }

    TrendFixture m_fixture;
};

// Real windows need the full GUI application.
QTEST_MAIN(TrendEventsViewTest)
#include "TrendEventsViewTest.moc"
