// The progress of a download: what its model tells, and the dialog that shows it.
#include "app/ProgressVM.h"
#include "support/Views.h"

#include <QQmlContext>
#include <QQmlEngine>
#include <thread>

using Key = ProgressRecord::Key;
Q_DECLARE_METATYPE(DownloadResult)

class ProgressTest : public ViewTest {
    Q_OBJECT

private slots:
    void init() { begin(); }
    void cleanup() { end(); }

    void aWorkersProgressIsShownOnTheGuiThread()
    {
        ProgressVM progress;
        QStringList shown;
        connect(&progress, &ProgressVM::titleChanged, [&](const QString &text) { shown += text; });
        connect(&progress, &ProgressVM::valueChanged,
                [&] { shown += progress.property("value").toString(); });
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

    void everyOutcomeOfAJobEndsInOK_data()
    {
        QTest::addColumn<QByteArray>("start");
        QTest::addColumn<QByteArray>("outcome");
        QTest::addColumn<QString>("title");
        QTest::addColumn<QString>("text");
        QTest::addColumn<bool>("success");
        const QString status = QStringLiteral("How it ended");
        const QString description = QStringLiteral("What is done");
        const QByteArray download = "ranged: true";
        const QByteArray load = "ranged: false";
        for (const QByteArray &start : {download, load}) {
            const auto row = [&](const QByteArray &outcome, const char *title, const QString &text,
                                 bool success) {
                QTest::newRow((start + ' ' + outcome).constData())
                    << start << outcome << title << text << success;
            };
            row("readSuccess", "Import Successful", status, true);
            row("transferFailed", start == download ? "ERROR" : "Import Failed", status, false);
            row("transferCanceled", "ERROR", status, false);
            row("loadSuccess", "Successful", description, true);
            row("loadFailed", "Failed", description, false);
        }
    }
    void everyOutcomeOfAJobEndsInOK()
    {
        QFETCH(QByteArray, start);
        QFETCH(QByteArray, outcome);
        QFETCH(QString, title);
        QFETCH(QString, text);
        QFETCH(bool, success);
        ProgressVM progress;
        ControlView view({1024, 800});
        QVERIFY(view.open());
        view.engine()->rootContext()->setContextProperty(QStringLiteral("model"), &progress);
        const QQuickItem *page = view.show(QStringLiteral(R"(
            import ProgressPopUp 1.0
            Item {
                id: page
                property var answers: []
                property alias dialog: shown
                ProgressDialog {
                    id: shown
                    progressModel: model
                    %1
                    onAccepted: page.answers = page.answers.concat(true)
                    onRejected: page.answers = page.answers.concat(false)
                }
            })")
                                               .arg(QLatin1String(start)));
        const auto answers = [page] { return page->property("answers").toList(); };
        auto *dialog = page->property("dialog").value<QObject *>();
        QVERIFY(QMetaObject::invokeMethod(dialog, "open"));
        QTRY_VERIFY(dialog->property("opened").toBool());
        progress.putValue(100);
        progress.putProgressDescription(QStringLiteral("What is done"));
        progress.setStatusDescription(QStringLiteral("How it ended"));
        QVERIFY(findText(view, QStringLiteral("What is done")));
        QVERIFY(!findText(view, QStringLiteral("OK")));
        takePicture(view, QString::fromLatin1("progress_" + start.mid(8)));
        pressKeys(view, {Qt::Key_Escape, Qt::Key_Return});
        QCOMPARE(answers(), QVariantList());

        QVERIFY(QMetaObject::invokeMethod(&progress, outcome.constData()));
        emit progress.close();
        QCOMPARE(answers(), QVariantList()); // nobody has read it
        QVERIFY(findText(view, title));
        QVERIFY(findText(view, text));
        takePicture(view, QString::fromLatin1("progress_" + outcome));
        QTest::keyClick(&view, Qt::Key_Return);
        QCOMPARE(answers(), QVariantList{success});
    }
};

QTEST_MAIN(ProgressTest)
#include "ProgressTest.moc"
