#include "model/shared/ProgressVM.h"
#include "model/shared/ShortCutMenu.h"
#include "model/shared/ViewValues.h"
#include "model/shared/WaterMark.h"

#include <QQmlComponent>
#include <QQmlContext>
#include <QQmlEngine>
#include <QtTest>
#include <thread>

using Key = ProgressRecord::Key;
Q_DECLARE_METATYPE(DownloadResult)

// What screens share and QML reads.
class SharedViewModelsTest : public QObject {
    Q_OBJECT

private slots:
    void aWorkersProgressIsShownOnTheGuiThread()
    {
        ProgressVM progress;
        QStringList shown;
        connect(&progress, &ProgressVM::titleChanged, [&](const QString &text) { shown += text; });
        connect(&progress, &ProgressVM::updateValue, [&] { shown += progress.property("value").toString(); });
        connect(&progress, &ProgressVM::progressDescriptionChanged, [&] {
            QCOMPARE(QThread::currentThread(), progress.thread());
            shown += progress.property("progressDescription").toString();
        });
        std::thread worker([sink = progress.startDownload()] {
            sink({.key = Key::title, .text = QStringLiteral("Downloading")});
            sink({.key = Key::description, .text = QStringLiteral("trend.db")});
            sink({.key = Key::value, .value = 42});
            sink({.key = Key::fileName});
        });
        worker.join();
        QVERIFY(shown.isEmpty());
        QTRY_COMPARE(shown, (QStringList{"Downloading", "trend.db", "42", ""}));
    }

    void aFinishedDownloadIsHeardNoMore_data()
    {
        QTest::addColumn<QString>("end");
        for (const char *end : {"reset", "outcome", "next download", "closed"})
            QTest::newRow(end) << end;
    }
    void aFinishedDownloadIsHeardNoMore()
    {
        QFETCH(QString, end);
        auto progress = std::make_unique<ProgressVM>();
        const ProgressSink sink = progress->startDownload();
        ProgressSink next;
        sink({.key = Key::value, .value = 98}); // on its way when the download ends
        if (end == QLatin1String("reset"))
            progress->reset();
        else if (end == QLatin1String("outcome"))
            progress->onFileTransferDone({{100, {}}, TransferOutcome::Success});
        else if (end == QLatin1String("next download"))
            next = progress->startDownload();
        else
            progress.reset();
        sink({.key = Key::value, .value = 99});
        if (next)
            next({.key = Key::value, .value = 1});
        QCoreApplication::processEvents();
        if (progress)
            QCOMPARE(progress->property("value"), QVariant(next ? 1 : 0));
    }

    void anOutcomeIsToldOnce_data()
    {
        QTest::addColumn<DownloadResult>("result");
        QTest::addColumn<QString>("told");
        using enum TransferOutcome;
        QTest::newRow("success") << DownloadResult{{100, QStringLiteral("Done")}, Success}
                                 << "Done Success 0 0";
        QTest::newRow("failed") << DownloadResult{{7, QStringLiteral("No %1")}, Failed}
                                << "No %1 (7) Failed 1 0";
        QTest::newRow("cancelled") << DownloadResult{{409, QStringLiteral("Ended")}, Canceled}
                                   << "Ended (409) Canceled 0 1";
    }
    void anOutcomeIsToldOnce()
    {
        QFETCH(DownloadResult, result);
        ProgressVM progress;
        const QSignalSpy failed(&progress, &ProgressVM::transferFailed);
        const QSignalSpy cancelled(&progress, &ProgressVM::transferCanceled);
        progress.onFileTransferDone(result);
        const QStringList told{progress.statusDescription(), progress.status(),
                               QString::number(failed.size()), QString::number(cancelled.size())};
        QTEST(told.join(QLatin1Char(' ')), "told");
    }

    void aMenuTellsTheChosenAction()
    {
        using enum SpotCheckTypeEnum; // as good as any enumeration with labels
        std::vector<SpotCheckTypeEnum> chosen;
        std::unique_ptr<ShortCutMenu> menu;
        menu = std::make_unique<ShortCutMenu>(std::vector{CCHD, Zorb}, [&](SpotCheckTypeEnum action) {
            menu.reset(); // the screen opens another one
            chosen.push_back(action);
        });
        const int textRole = menu->roleNames().key("actionDescription");
        QCOMPARE(menu->data(menu->index(0), textRole), QVariant(QStringLiteral("CCHD Spot Check")));
        QCOMPARE(menu->data(menu->index(1), textRole), QVariant(QStringLiteral("Zorb Spot Check")));
        QCOMPARE(menu->data(menu->index(0), menu->roleNames().key("rowCount")), QVariant(2));
        menu->actionSelected(-1);
        menu->actionSelected(2);
        menu->actionSelected(1);
        QCOMPARE(chosen, std::vector{Zorb});
    }

    void qmlReadsThem()
    {
        ProgressVM progress;
        WaterMark waterMark(WaterMarkType::InternalUseOnly);
        ShortCutMenu menu(std::vector{TrendShortCutMenuType::AddingManualEvent},
                          [&](TrendShortCutMenuType) { progress.putValue(7); });
        const SeparatedTimeQObject time{{4, 5, 0, QStringLiteral("PM")}};

        qmlRegisterUncreatableMetaObject(WaterMarkTypeEnum::staticMetaObject, "Enums", 1, 0,
                                         "WaterMarkTypeEnum", {});
        qmlRegisterUncreatableMetaObject(MessageOverlayType::staticMetaObject, "Enums", 1, 0,
                                         "MessageOverlayType", {});
        QQmlEngine engine;
        engine.rootContext()->setContextProperty(QStringLiteral("progress"), &progress);
        engine.rootContext()->setContextProperty(QStringLiteral("waterMark"), &waterMark);
        engine.rootContext()->setContextProperty(QStringLiteral("menu"), &menu);
        engine.rootContext()->setContextProperty(QStringLiteral("time"), QVariant::fromValue(time));
        QQmlComponent component(&engine);
        component.setData(R"(
            import QtQml 2.15
            import Enums 1.0
            QtObject {
                property int value: progress.value
                property bool isMarked: waterMark.waterMark === WaterMarkTypeEnum.InternalUseOnly
                property int kind: MessageOverlayType.Uncombine
                property string clock: time.hoursStr + ":" + time.minutesStr + " " + time.meridiemStr
                property int actions: menu.rowCount()
                Component.onCompleted: menu.actionSelected(0)
            })",
                          {});
        const std::unique_ptr<QObject> view(component.create());
        QVERIFY2(view, qPrintable(component.errorString()));
        QCOMPARE(view->property("value"), QVariant(7));
        QCOMPARE(view->property("isMarked"), QVariant(true));
        QCOMPARE(view->property("kind"), QVariant(6));
        QCOMPARE(view->property("clock"), QVariant(QStringLiteral("4:5 PM")));
        QCOMPARE(view->property("actions"), QVariant(1));
    }
};

QTEST_GUILESS_MAIN(SharedViewModelsTest)
#include "SharedViewModelsTest.moc"
