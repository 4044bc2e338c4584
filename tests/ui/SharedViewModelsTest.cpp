/*
 * Hands a water mark to a QML engine as a context property and checks that a binding in a small
 * inline component reads true from it.
 */
#include "ui/WaterMark.h"

#include <QQmlComponent>
#include <QQmlContext>
#include <QQmlEngine>
#include <QtTest>

// What screens share and QML reads.
class SharedViewModelsTest : public QObject {
    Q_OBJECT

private slots:
    void qmlReadsThem()
    {
        // Declared before the engine, which does not own its context properties, and so still
        // there when the engine and its bindings are destroyed.
        WaterMark waterMark(WaterMarkType::InternalUseOnly);
        QQmlEngine engine;
        engine.rootContext()->setContextProperty(QStringLiteral("waterMark"), &waterMark);
        QQmlComponent component(&engine);
        component.setData(R"(
            import QtQml 2.15
            QtObject {
                property bool isMarked: waterMark.isInternalUseOnly
            })",
                          {});
        const std::unique_ptr<QObject> view(component.create());
        QVERIFY2(view, qPrintable(component.errorString()));
        QCOMPARE(view->property("isMarked"), QVariant(true));
    }
};

QTEST_GUILESS_MAIN(SharedViewModelsTest)
#include "SharedViewModelsTest.moc"
