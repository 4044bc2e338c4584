/*
 * Checks two models that QML reads, a menu of actions and a water mark. The first test drives the
 * menu through its C++ model interface, the second binds both objects into a small QML document
 * and reads the results back from its root object. In both, the menu reports a choice through the
 * callback it got at construction.
 */
#include "model/shared/ShortCutMenu.h"
#include "model/shared/WaterMark.h"

#include <QQmlComponent>
#include <QQmlContext>
#include <QQmlEngine>
#include <QtTest>

// What screens share and QML reads.
class SharedViewModelsTest : public QObject {
    Q_OBJECT

private slots:
    void aMenuTellsTheChosenAction()
    {
        using enum SpotCheckTypeEnum; // as good as any enumeration with labels
        std::vector<SpotCheckTypeEnum> chosen;
        std::unique_ptr<ShortCutMenu> menu;
        menu = std::make_unique<ShortCutMenu>(std::vector{CCHD, Zorb}, [&](SpotCheckTypeEnum action) {
            // The callback runs inside actionSelected, so the menu is destroyed while its own
            // method is still on the stack. The push_back below then reads the lambda's capture,
            // so the callable being run must outlive the menu.
            menu.reset(); // the screen opens another one
            chosen.push_back(action);
        });
        const int textRole = menu->roleNames().key("actionDescription");
        QCOMPARE(menu->data(menu->index(0), textRole), QVariant(QStringLiteral("CCHD Spot Check")));
        QCOMPARE(menu->data(menu->index(1), textRole), QVariant(QStringLiteral("Zorb Spot Check")));
        QCOMPARE(menu->data(menu->index(0), menu->roleNames().key("rowCount")), QVariant(2));
        // Rows -1 and 2 lie outside the two actions and must not reach the callback. They come
        // first because the valid choice destroys the menu.
        menu->actionSelected(-1);
        menu->actionSelected(2);
        menu->actionSelected(1);
        QCOMPARE(chosen, std::vector{Zorb});
    }

    void qmlReadsThem()
    {
        // Declared before the engine and so destroyed after it, since context properties do not
        // own their objects.
        WaterMark waterMark(WaterMarkTypeEnum::InternalUseOnly);
        int chosen = 0;
        ShortCutMenu menu(std::vector{TrendShortCutMenuType::AddingManualEvent},
                          [&](TrendShortCutMenuType) { ++chosen; });
        qmlRegisterUncreatableMetaObject(WaterMarkType::staticMetaObject, "Enums", 1, 0, "WaterMarkType", {});
        QQmlEngine engine;
        engine.rootContext()->setContextProperty(QStringLiteral("waterMark"), &waterMark);
        engine.rootContext()->setContextProperty(QStringLiteral("menu"), &menu);
        QQmlComponent component(&engine);
        component.setData(R"(
            import QtQml 2.15
            import Enums 1.0
            QtObject {
                property bool isMarked: waterMark.waterMark === WaterMarkType.InternalUseOnly
                property int actions: menu.rowCount()
                Component.onCompleted: menu.actionSelected(0)
            })",
                          {});
        const std::unique_ptr<QObject> view(component.create());
        QVERIFY2(view, qPrintable(component.errorString()));
        QCOMPARE(view->property("isMarked"), QVariant(true));
        QCOMPARE(view->property("actions"), QVariant(1));
        QCOMPARE(chosen, 1);
    }
};

QTEST_GUILESS_MAIN(SharedViewModelsTest)
#include "SharedViewModelsTest.moc"
