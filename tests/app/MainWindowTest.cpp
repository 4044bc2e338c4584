/*
 * Loads the main QML document into a fresh engine and checks that its window appears with the
 * expected title and size, closes when asked, and that the engine has warned of nothing up to
 * then.
 */
#include <QQmlApplicationEngine>
#include <QQuickWindow>
#include <QtTest>

class MainWindowTest : public QObject {
    Q_OBJECT

private slots:
    void opensAndClosesCleanly()
    {
        QGuiApplication::setApplicationName(QStringLiteral("Ostrana Nelvar"));
        QQmlApplicationEngine engine;
        bool hasWarnings = false;
        connect(&engine, &QQmlApplicationEngine::warnings, this, [&hasWarnings] { hasWarnings = true; });
        engine.load(QUrl(QStringLiteral("qrc:/main.qml")));
        QCOMPARE(engine.rootObjects().size(), 1);

        auto *window = qobject_cast<QQuickWindow *>(engine.rootObjects().constFirst());
        QVERIFY(window);
        QVERIFY(QTest::qWaitForWindowExposed(window));
        QCOMPARE(window->title(), QStringLiteral("Ostrana Nelvar"));
        QCOMPARE(window->size(), QSize(1024, 800));

        constexpr int STILL_OPEN = 1;
        // Both timers wait for exec() to run the event loop. Closing the last window ends the loop
        // with 0; if it stays open, the second timer ends it after ten seconds with 1, so the test
        // fails instead of hanging.
        QTimer::singleShot(0, window, &QWindow::close);
        QTimer::singleShot(10000, qGuiApp, [] { QGuiApplication::exit(STILL_OPEN); });
        QCOMPARE(QGuiApplication::exec(), 0);
        QVERIFY(!hasWarnings);
    }
};

QTEST_MAIN(MainWindowTest)
#include "MainWindowTest.moc"
