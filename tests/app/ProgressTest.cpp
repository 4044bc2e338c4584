// The progress of a job: what its model tells, and the dialog that shows it.
#include "app/ProgressViewModel.h"
#include "support/Views.h"

#include <QQmlContext>
#include <QQmlEngine>
#include <thread>

using Key = ProgressRecord::Key;

// The first two tests take the model alone and feed it through the sinks it hands out. The last
// one puts it behind a dialog in a bare view, without the rest of the program.
class ProgressTest : public ViewTest {
    Q_OBJECT

private slots:
    void init() { begin(); }
    void cleanup() { end(); }

    void aWorkersProgressIsShownOnTheGuiThread()
    {
        ProgressViewModel progress;
        const ProgressSink sink = progress.beginDownload(QStringLiteral("Importing"));
        QStringList shown;
        connect(&progress, &ProgressViewModel::changed, [&] {
            // The connection has no receiver object, so the lambda runs in whichever thread emits
            // the signal. That is why the comparison can tell where the model reports its changes.
            QCOMPARE(QThread::currentThread(), progress.thread());
            shown += QStringLiteral("%1|%2|%3")
                         .arg(progress.property("title").toString(), progress.property("text").toString(),
                              progress.property("percent").toString());
        });
        std::thread worker([sink] {
            sink({.key = Key::title, .text = QStringLiteral("Downloading")});
            sink({.key = Key::description, .text = QStringLiteral("trend.db")});
            sink({.key = Key::value, .value = 42});
            sink({.key = Key::fileName});
        });
        worker.join();
        // The worker has ended and all four records are sent, but this thread has not run its
        // event loop since. Nothing may have been shown yet.
        QVERIFY(shown.isEmpty());
        // Every record makes one change, in the order sent, and leaves the other parts alone. The
        // last one has a key but no text: it empties the text while the 42 stays.
        QTRY_COMPARE(shown, (QStringList{"Downloading||0", "Downloading|trend.db|0",
                                         "Downloading|trend.db|42", "Downloading||42"}));
    }

    void aFinishedDownloadIsHeardNoMore_data()
    {
        // The percentage expected in the end: -1 where no download is running, and 1 where the
        // next download has reported that itself.
        QTest::addColumn<QString>("end");
        QTest::addColumn<int>("percent");
        QTest::newRow("outcome") << "outcome" << -1;
        QTest::newRow("next job") << "next job" << -1;
        QTest::newRow("next download") << "next download" << 1;
    }
    void aFinishedDownloadIsHeardNoMore()
    {
        QFETCH(QString, end);
        ProgressViewModel progress;
        const ProgressSink sink = progress.beginDownload({});
        sink({.key = Key::value, .value = 98}); // on its way when the download ends
        if (end == QLatin1String("outcome"))
            progress.end(MessageOverlayType::Fail, {}, {});
        else if (end == QLatin1String("next job"))
            progress.begin({});
        else
            progress.beginDownload({})({.key = Key::value, .value = 1});
        // The old sink can still be called after its download has ended. Neither this 99 nor the
        // 98 still waiting in the queue may reach what follows.
        sink({.key = Key::value, .value = 99});
        // Delivers the records that are queued, so that the comparison sees their effect if they
        // have one.
        QCoreApplication::processEvents();
        QTEST(progress.property("percent").toInt(), "percent");
    }

    void everyOutcomeOfAJobEndsInOK_data()
    {
        QTest::addColumn<bool>("isDownload");
        QTest::addColumn<MessageOverlayType::Enum>("outcome");
        QTest::newRow("download") << true << MessageOverlayType::Caution;
        QTest::newRow("failure") << false << MessageOverlayType::Fail;
        QTest::newRow("success") << false << MessageOverlayType::Success;
    }
    // Opens the dialog, lets a job run in it and end, and collects each answer in a list: true for
    // accepted, false for rejected. An empty list means that the dialog still waits.
    void everyOutcomeOfAJobEndsInOK()
    {
        QFETCH(bool, isDownload);
        QFETCH(MessageOverlayType::Enum, outcome);
        // Declared before the view, so it is destroyed after it: the QML in the view refers to
        // this object to the end.
        ProgressViewModel progress;
        ControlView view({1024, 800});
        QVERIFY(view.open());
        // Has to come before show(), as the QML there looks up the name "model" when it is
        // created.
        view.engine()->rootContext()->setContextProperty(QStringLiteral("model"), &progress);
        const QQuickItem *page = view.show(QStringLiteral(R"(
            import ProgressPopUp 1.0
            Item {
                id: page
                property var answers: []
                property alias dialog: shown
                ProgressDialog {
                    id: shown
                    progress: model
                    onAccepted: page.answers = page.answers.concat(true)
                    onRejected: page.answers = page.answers.concat(false)
                }
            })"));
        const auto answers = [page] { return page->property("answers").toList(); };
        auto *dialog = page->property("dialog").value<QObject *>();
        QVERIFY(QMetaObject::invokeMethod(dialog, "open"));
        QTRY_VERIFY(dialog->property("opened").toBool());
        if (isDownload) {
            progress.beginDownload(QStringLiteral("Importing Data"))({.key = Key::value, .value = 100});
            QTRY_VERIFY(findText(view, QStringLiteral("100 %")));
        } else {
            progress.begin(QStringLiteral("Importing Data"), QStringLiteral("What is done"));
            QVERIFY(findText(view, QStringLiteral("What is done")));
        }
        // While the job runs there is no OK, and neither Escape nor Return may answer or close the
        // dialog.
        QVERIFY(!findText(view, QStringLiteral("OK")));
        const QString name = QStringLiteral("progress_%1");
        takePicture(view, name.arg(QLatin1String(isDownload ? "download" : "load")));
        pressKeys(view, {Qt::Key_Escape, Qt::Key_Return});
        QCOMPARE(answers(), QVariantList());

        progress.end(outcome, QStringLiteral("The End"), QStringLiteral("How it ended"));
        QCOMPARE(answers(), QVariantList()); // nobody has read it
        QVERIFY(findText(view, QStringLiteral("The End")));
        QVERIFY(findText(view, QStringLiteral("How it ended")));
        // The name of the data row keeps the pictures of the three outcomes apart.
        takePicture(view, name.arg(QLatin1String(QTest::currentDataTag()) + QStringLiteral("_ended")));
        QTest::keyClick(&view, Qt::Key_Return);
        // There is one OK for all outcomes, but it accepts after a success alone. Caution and
        // failure give a single false.
        QCOMPARE(answers(), QVariantList{outcome == MessageOverlayType::Success});
    }
};

QTEST_MAIN(ProgressTest)
#include "ProgressTest.moc"
