// What the program tells and asks in front of its pages, driven by keys and clicks.
#include "foundation/FileHelper.h"
#include "support/Views.h"
#include "ui/UserInterface.h"

#include <QApplication>
#include <QFileDialog>
#include <QListView>
#include <QPushButton>
#include <QQmlApplicationEngine>
#include <QQmlContext>

// A window with this QML in it, over a button that counts how often it was pressed.
class Page {
public:
    explicit Page(const QByteArray &content, const QVariantMap &context = {})
    {
        prepareForQml(m_engine);
        for (auto value = context.begin(); value != context.end(); ++value)
            m_engine.rootContext()->setContextProperty(value.key(), value.value());
        m_engine.loadData(R"(
            import QtQuick 2.15
            import QtQuick.Window 2.15
            import CustomUiComponent 1.0
            import Enums 1.0
            Window {
                property int presses
                property var answers: []
                width: 1024; height: 800; visible: true
                ViewBackground { anchors.fill: parent }
                BlackButton { text: "Below"; focus: true; onClicked: ++presses }
        )" + content + '}');
        window = qobject_cast<QQuickWindow *>(m_engine.rootObjects().value(0));
    }
    bool isShown() const
    {
        if (!window)
            return false;
        window->requestActivate();
        return QTest::qWaitForWindowActive(window);
    }
    QObject *item(const char *name) const { return window->findChild<QObject *>(QLatin1String(name)); }
    QVariantList answers() const { return window->property("answers").toList(); }

    QQuickWindow *window = nullptr;

private:
    QQmlApplicationEngine m_engine;
};

class OverlaysTest : public ViewTest {
    Q_OBJECT

private slots:
    void init() { begin(); }
    void cleanup() { end(); }

    void answersGivenByKeysAndButtons_data()
    {
        QTest::addColumn<QByteArray>("overlay");
        QTest::addColumn<int>("key");
        QTest::addColumn<QString>("button");
        QTest::addColumn<QString>("answer");
        const QByteArray question = "type: MessageOverlayType.Caution";
        const QByteArray deletion = "type: MessageOverlayType.Deletion";
        const QByteArray message = "type: MessageOverlayType.Fail; needAnswer: false";
        const int none = 0;
        QTest::newRow("question, Enter") << question << int(Qt::Key_Return) << ""
                                         << "accepted";
        QTest::newRow("question, Escape") << question << int(Qt::Key_Escape) << ""
                                          << "rejected";
        QTest::newRow("question, OK") << question << none << "OK"
                                      << "accepted";
        QTest::newRow("question, Cancel") << question << none << "Cancel"
                                          << "rejected";
        QTest::newRow("deletion, Enter") << deletion << int(Qt::Key_Return) << ""
                                         << "rejected";
        QTest::newRow("message, Enter") << message << int(Qt::Key_Return) << ""
                                        << "accepted";
        QTest::newRow("message, Escape") << message << int(Qt::Key_Escape) << ""
                                         << "accepted";
    }
    void answersGivenByKeysAndButtons()
    {
        QFETCH(QByteArray, overlay);
        QFETCH(int, key);
        QFETCH(QString, button);
        QFETCH(QString, answer);
        const Page page("Loader { sourceComponent: MessagePopup {" + overlay +
                        "; objectName: 'overlay'; visible: true; titleText: 'DELETE PATIENT'\n"
                        "contentText: 'Removing this patient will render their data as \\'unassociated\\''\n"
                        "onAccepted: answers = answers.concat('accepted')\n"
                        "onRejected: answers = answers.concat('rejected') } }");
        QVERIFY(page.isShown());
        QTRY_VERIFY(page.item("overlay")->property("opened").toBool());
        takePicture(*page.window, QStringLiteral("overlay_") + QTest::currentDataTag());

        QTest::mouseClick(page.window, Qt::LeftButton, {}, {5, 5});
        QCOMPARE(page.answers(), QVariantList());
        if (key)
            QTest::keyClick(page.window, Qt::Key(key));
        else
            click(findText(*page.window, button));
        QCOMPARE(page.answers(), QVariantList{answer});
        QVERIFY(page.item("overlay")->property("visible").toBool());
        QCOMPARE(page.window->property("presses").toInt(), 0);
    }

    void aLongMessageIsReadAndAnsweredInASmallWindow()
    {
        const Page page("MessagePopup { objectName: 'overlay'; visible: true; titleText: 'ERROR'\n"
                        "type: MessageOverlayType.Caution; contentText: 'A line of many.\\n'.repeat(40)\n"
                        "onAccepted: answers = ['accepted'] }");
        page.window->resize(700, 420);
        QVERIFY(page.isShown());
        QTRY_VERIFY(page.item("overlay")->property("opened").toBool());
        QQuickItem *text = findText(*page.window, QStringLiteral("A line of many.\n").repeated(40));
        QVERIFY(text);
        const double top = text->mapToScene({}).y();
        QTest::keyClick(page.window, Qt::Key_Down);
        QTRY_VERIFY(text->mapToScene({}).y() < top);
        takePicture(*page.window, QStringLiteral("overlay_long"));
        click(findText(*page.window, QStringLiteral("OK")));
        QCOMPARE(page.answers(), QVariantList{"accepted"});
        page.window->resize(1024, 800);
        QTRY_COMPARE(page.item("overlay")->property("width").toInt(), 770);
    }

    void whatIsBusyTakesNoInput()
    {
        const Page page("Shortcut { sequence: 'Ctrl+P'; onActivated: ++presses }\n"
                        "CustomWaterMark { anchors.fill: parent }\n"
                        "BusyOverlay { objectName: 'overlay'; titleText: 'Please wait' }");
        QVERIFY(page.isShown());
        QQuickItem *below = findText(*page.window, QStringLiteral("Below"));
        const auto presses = [&] {
            click(below);
            QTest::keyClick(page.window, Qt::Key_Tab);
            QTest::keyClick(page.window, Qt::Key_Space);
            QTest::keyClick(page.window, Qt::Key_P, Qt::ControlModifier);
            return page.window->property("presses").toInt();
        };
        QCOMPARE(presses(), 3); // through the watermark
        QObject *overlay = page.item("overlay");
        QVERIFY(QMetaObject::invokeMethod(overlay, "open"));
        takePicture(*page.window, QStringLiteral("overlay_busy"));
        QCOMPARE(presses(), 3);
        QVERIFY(QMetaObject::invokeMethod(overlay, "close"));
        QCOMPARE(presses(), 6);
    }

    void aFileIsSavedWhereTheUserSays()
    {
        const QTemporaryDir home;
        const QString folder = home.filePath(QStringLiteral("50% #1"));
        QVERIFY(QDir().mkpath(folder));
        writeBytesToFile(folder + QStringLiteral("/night.pdf"), "an earlier one");
        const Page page("SaveDialog { objectName: 'dialog'; fileExtensionType: 'pdf'\n"
                        "onAccepted: answers = answers.concat(chosen) }");
        QVERIFY(page.isShown());
        const auto save = [&](const QString &typed) {
            QVERIFY(QMetaObject::invokeMethod(page.item("dialog"), "propose",
                                              Q_ARG(QUrl, QUrl::fromLocalFile(folder)),
                                              Q_ARG(QString, QStringLiteral("a#b 100%41 ü?"))));
            QTRY_VERIFY(QApplication::focusWidget());
            QCOMPARE(dialogInFront()->nameFilters(), QStringList("pdf files (*.pdf)"));
            QTest::keyClicks(QApplication::focusWidget(), typed); // in place of the proposed name
            if (!typed.isEmpty())
                QTRY_VERIFY(QApplication::activePopupWidget()); // suggests the file that is there
            QWidget *suggestions = QApplication::activePopupWidget();
            QTest::keyClick(suggestions ? suggestions : QApplication::focusWidget(), Qt::Key_Return);
        };
        save({});
        save(QStringLiteral("night"));
        QVERIFY(!QApplication::activePopupWidget()); // it would take the keys of whatever asks next
        QStringList saved;
        for (const QVariant &answer : page.answers())
            saved += QDir(folder).relativeFilePath(answer.toUrl().toLocalFile());
        QCOMPARE(saved, QStringList({"a#b 100%41 ü?.pdf", "night"}));
    }

    void theFolderThatWasPickedIsChosen_data()
    {
        QTest::addColumn<QString>("entered"); // by a double click
        QTest::addColumn<QString>("clicked");
        QTest::addColumn<QString>("typed");
        QTest::addColumn<QString>("chosen");
        const auto row = [](const char *name, const QString &entered, const QString &clicked,
                            const QString &typed, const QString &chosen) {
            QTest::newRow(name) << entered << clicked << typed << chosen;
        };
        row("as proposed", "", "", "", "");
        row("clicked", "", "library", "", "/library");
        row("entered", "library", "", "", "/library");
        row("entered and clicked", "library", "below", "", "/library/below");
        row("typed", "", "", "/library/below/", "/library/below");
    }
    void theFolderThatWasPickedIsChosen()
    {
        QFETCH(QString, entered);
        QFETCH(QString, clicked);
        QFETCH(QString, typed);
        QFETCH(QString, chosen);
        const QTemporaryDir home;
        QVERIFY(QDir(home.path()).mkpath(QStringLiteral("library/below")));
        const Page page("FolderDialog { objectName: 'dialog'\n"
                        "onAccepted: answers = answers.concat(chosen) }");
        QVERIFY(page.isShown());
        QObject *asked = page.item("dialog");
        const auto answer = [&](const char *button) {
            QVERIFY(
                QMetaObject::invokeMethod(asked, "propose", Q_ARG(QUrl, QUrl::fromLocalFile(home.path()))));
            QTRY_VERIFY(QApplication::focusWidget()); // where a path can be typed
            QFileDialog &dialog = *dialogInFront();
            dialog.setViewMode(QFileDialog::List);
            auto *folders = dialog.findChild<QListView *>(QStringLiteral("listView"));
            if (!entered.isEmpty())
                clickFolder(*folders, entered, 2);
            if (!clicked.isEmpty())
                clickFolder(*folders, clicked, 1);
            if (!typed.isEmpty())
                QTest::keyClicks(QApplication::focusWidget(), home.path() + typed);
            const auto buttons = dialog.findChildren<QPushButton *>();
            QTest::mouseClick(*std::ranges::find(buttons, QLatin1String(button), &QPushButton::text),
                              Qt::LeftButton);
            QVERIFY(!dialog.isVisible());
        };
        answer("&Choose");
        QCOMPARE(page.answers().size(), 1);
        QCOMPARE(page.answers().front().toUrl().toLocalFile(), home.path() + chosen);
        answer("Cancel");
        QCOMPARE(page.answers().size(), 1);
    }

    void aClickBesideADialogLeavesItTheKeys()
    {
        const Page page("FolderDialog { objectName: 'dialog' }");
        QVERIFY(page.isShown());
        QVERIFY(QMetaObject::invokeMethod(page.item("dialog"), "propose", Q_ARG(QUrl, QUrl())));
        QTRY_VERIFY(QApplication::focusWidget());
        const QSignalSpy turns(page.window, &QWindow::activeChanged);
        page.window->requestActivate(); // as a click does
        QTRY_COMPARE(turns.size(), 2);
        QTRY_VERIFY(QApplication::focusWidget());
        dialogInFront()->close();
    }

private:
    // Without a desktop, Qt's own dialog stands in for the platform's.
    static QFileDialog *dialogInFront()
    {
        return qobject_cast<QFileDialog *>(QApplication::activeModalWidget());
    }
    static void clickFolder(const QListView &list, const QString &name, int times)
    {
        QModelIndexList found;
        const auto find = [&] {
            const QModelIndex first = list.model()->index(0, 0, list.rootIndex());
            found = list.model()->match(first, Qt::DisplayRole, name);
            return !found.isEmpty();
        };
        QVERIFY(QTest::qWaitFor(find)); // folders are read in the background
        const QPoint place = list.visualRect(found.front()).center();
        QTest::mouseClick(list.viewport(), Qt::LeftButton, {}, place);
        if (times == 2)
            QTest::mouseDClick(list.viewport(), Qt::LeftButton, {}, place);
    }
};

QTEST_MAIN(OverlaysTest)
#include "OverlaysTest.moc"
