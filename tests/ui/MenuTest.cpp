// Menus, worked with mouse and keys.
#include "support/Views.h"
#include "ui/UserInterface.h"

#include <QQmlApplicationEngine>

constexpr char WINDOW[] = R"(
import QtQuick 2.15
import QtQuick.Controls 2.15
import QtQuick.Window 2.15
import CustomUiComponent 1.0

Window {
    id: window

    property string chosen
    property alias contextMenu: contextMenu

    width: 640
    height: 480
    visible: true

    CustomMenuBar {
        width: parent.width

        CustomMenu {
            title: "&File"
            Action { text: "Settings"; enabled: false }
            MenuSeparator {}
            Action { text: "E&xit"; onTriggered: window.chosen = text }
        }
        CustomMenu {
            title: "&About"
            Action { text: "The full name of the program and its version"; onTriggered: window.chosen = text }
        }
    }
    ContextMenu {
        id: contextMenu
        entries: ["Zorb Spot Check", "CCHD Spot Check"]
        onChosen: window.chosen = place
    }
}
)";

class MenuTest : public ViewTest {
    Q_OBJECT

private slots:
    void initTestCase()
    {
        prepareForQml(m_engine);
        m_engine.loadData(WINDOW);
        QVERIFY(!m_engine.rootObjects().isEmpty());
        m_window = qobject_cast<QQuickWindow *>(m_engine.rootObjects().constFirst());
        m_window->requestActivate();
        QVERIFY(QTest::qWaitForWindowActive(m_window));
    }
    void init() { begin(); }
    void cleanup() { end(); }

    void menuBarFollowsMouseAndKeys()
    {
        QTest::keyClick(m_window, Qt::Key_F, Qt::AltModifier); // for the first time
        QTest::keyClick(m_window, Qt::Key_X);
        QCOMPARE(chosen(), "E&xit");
        m_window->setProperty("chosen", QString());

        click(findText(*m_window, "&File"));
        click(findText(*m_window, "Settings"));
        QCOMPARE(chosen(), "");
        click(findText(*m_window, "E&xit"));
        QCOMPARE(chosen(), "E&xit");
        QVERIFY(!findText(*m_window, "E&xit"));

        QTest::keyClick(m_window, Qt::Key_F, Qt::AltModifier);
        QVERIFY(findText(*m_window, "E&xit"));
        QTest::keyClick(m_window, Qt::Key_Right);
        QVERIFY(!findText(*m_window, "E&xit"));
        QCOMPARE(clippedTexts(*m_window), QStringList());
        QTest::keyClick(m_window, Qt::Key_Down);
        QTest::keyClick(m_window, Qt::Key_Return);
        QCOMPARE(chosen(), "The full name of the program and its version");

        QTest::keyClick(m_window, Qt::Key_F, Qt::AltModifier);
        QTest::keyClick(m_window, Qt::Key_X);
        QCOMPARE(chosen(), "E&xit");
        QTRY_VERIFY(!findText(*m_window, "E&xit"));
    }

    void aClosedMenuLeavesItsTitleUnderThePointer()
    {
        QQuickItem *file = findText(*m_window, "&File")->parentItem();
        QTest::mouseMove(m_window, centre(file));
        click(file);
        QVERIFY(findText(*m_window, "E&xit"));
        click(file);
        QTRY_VERIFY(!findText(*m_window, "E&xit"));

        click(file);
        QVERIFY(findText(*m_window, "E&xit"));
        const QSignalSpy resting(file, SIGNAL(highlightedChanged())); // lit again with the next frame
        QTest::keyClick(m_window, Qt::Key_Escape);
        QTRY_VERIFY(!resting.isEmpty());
        QTest::mouseMove(m_window, centre(findText(*m_window, "&About")));
        QVERIFY(!findText(*m_window, "The full name of the program and its version"));
    }

    void aContextMenuStaysInTheWindow_data()
    {
        QTest::addColumn<QPointF>("pointer");
        QTest::addColumn<QPointF>("corner");
        QTest::newRow("room below and right") << QPointF(30, 40) << QPointF(30, 40);
        QTest::newRow("turns up and left") << QPointF(600, 470) << QPointF(390, 390);
        QTest::newRow("pointer below the window") << QPointF(30, 520) << QPointF(30, 400);
    }
    void aContextMenuStaysInTheWindow()
    {
        QFETCH(QPointF, pointer);
        QFETCH(QPointF, corner);
        auto *menu = m_window->property("contextMenu").value<QObject *>();
        menu->setProperty("x", pointer.x());
        menu->setProperty("y", pointer.y());
        QMetaObject::invokeMethod(menu, "open");
        QCOMPARE(QPointF(menu->property("x").toReal(), menu->property("y").toReal()), corner);

        m_window->grabWindow(); // entries get their places when they are drawn
        click(findText(*m_window, "CCHD Spot Check"));
        QVERIFY(!menu->property("visible").toBool());
        QCOMPARE(chosen(), "1");
    }

private:
    QString chosen() const { return m_window->property("chosen").toString(); }

    QQmlApplicationEngine m_engine;
    QQuickWindow *m_window = nullptr;
};

QTEST_MAIN(MenuTest)
#include "MenuTest.moc"
