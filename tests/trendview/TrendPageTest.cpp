// Opening a recording and leaving it again, with what is told, stored and exported meanwhile.
#include "TrendFixture.h"
#include "foundation/FileHelper.h"
#include "support/FullRecording.h"
#include "support/Night.h"
#include "support/QZDump.h"
#include "trend/catalogue/Channels.h"
#include "trend/catalogue/InfoTypes.h"

using namespace TrendDBConstants;

// Follows a recording through opening, closing and export, and checks what the screen tells the
// user and what reaches the library and the disk. Each test gets a new fixture with its own
// library, since the tests alter sessions, break paths or destroy the screen halfway. Most load a
// download with record(), then close and open the screen again to see what has lasted. Loading and
// exporting run in the background, which the busy count of the overlays shows, so their results
// are awaited.
class TrendPageTest : public QObject {
    Q_OBJECT

private slots:
    void init() { m = std::make_unique<TrendFixture>(); }
    void cleanup() { m.reset(); }

    void everyDeviceHasATabOfItsOwn()
    {
        m->record(fullRecording({}));
        const QStringList names = m->screen.channelList();
        QCOMPARE(names.mid(names.size() - 2), (QStringList{"Infusion pump", "Urine meter"}));
        QVERIFY(!m->screen.channelLogoPath(0).isEmpty());
        QCOMPARE(m->screen.channelLogoPath(int(names.size()) - 1), QString()); // its name stands there
        m->screen.setCurrentChannel(int(names.size()) - 1);
        QCOMPARE(m->screen.charts()->rows()[0].chart.main().dataLabel, QStringLiteral("Output"));
    }

    // A page that goes may still be making rows, and must not reach for charts that are gone.
    void theChartsGoBeforeThePage()
    {
        m->record(nightOnMonitor({}));
        // Created after the opening, so that it counts only the change that closing causes.
        QSignalSpy charts(&m->screen, &TrendViewModel::currentChannelChanged);
        bool areGone = false;
        // Looks at the moment the page learns of the closing: by then the channel must have
        // changed exactly once and the charts must be gone.
        connect(&m->screen, &TrendViewModel::isOpenChanged, &m->screen,
                [&] { areGone = charts.size() == 1 && !m->screen.charts(); });
        m->screen.close();
        QVERIFY(areGone);
    }

    void anIncompatibleChannelIsNamedAtEveryOpening()
    {
        const auto param = [](quint32 infoType) {
            return TavrekParam{.infoType = infoType, .samples = std::vector<double>(100, 10)};
        };
        // The device does not say how to read the angle.
        m->record(TavrekDirectory{
            .sessions = {{100}},
            .channels = {{.key = TAVREK_KEY_CORVIN_4_TANDEL, .params = {param(INFOTYPE_PARAM_SPO2)}},
                         {.key = TAVREK_KEY_ARBEL_ORVANE, .params = {param(INFOTYPE_ORVANE_ARF)}}}});
        m->screen.close();
        m->open();
        QCOMPARE(m->screen.channelList(), QStringList("Tandel"));
        // One message from the opening inside record() and one from the second opening: the notice
        // is not given once and then dropped.
        QCOMPARE(m->overlays.messages.size(), size_t(2));
        QCOMPARE(m->overlays.messages[1].text,
                 QStringLiteral("Position channel has been excluded\ndue to device version incompatibility"));
    }

    // Also when the crop left a channel without data: a revert brings it back.
    void aCropTakesNoTabAway()
    {
        m->record(fullRecording({}));
        const QStringList names = m->screen.channelList();
        const qint64 start = stored().start_date_milliseconds;
        // Stores a crop to the first minute without any other edits. The axis then reads 00:01,
        // while the channels outside that minute keep their tabs.
        QVERIFY(m->model.library.editRepo.saveTrendEdits({m->sessionId}, ChannelConstants::CHANNEL_TANDEL_ID,
                                                         {}, TimeRange{start, start + 60'000}));
        m->screen.close();
        m->open();
        QCOMPARE(m->screen.channelList(), names);
        QCOMPARE(m->screen.timeAxis()->lengthText(), QStringLiteral("00:01"));
    }

    void onlyAnEditedCommentIsStored()
    {
        m->record(nightOnMonitor({}));
        // Changes the row behind the open screen. Closing must not write back the older comment
        // the screen has read, as the user has not edited it.
        m->model.library.continuousRepo.updateContinuousSession(
            m->sessionId, [](ContinuousSessionRow &row) { row.comment = QStringLiteral("by a colleague"); });
        m->screen.close();
        QCOMPARE(stored().comment, QStringLiteral("by a colleague"));
        m->open();
        m->screen.heading()->setComment(QStringLiteral("slept"));
        // An edited comment waits for the closing; until then the library holds the old one.
        QCOMPARE(stored().comment, QStringLiteral("by a colleague"));
        m->screen.close();
        QCOMPARE(stored().comment, QStringLiteral("slept"));
    }

    void sessionsShownTogetherHaveNoComment()
    {
        m->record(nightOnMonitor({}));
        m->screen.open(*readSelectedContinuousSessions(m->model.library, allSessions(m->model.library)));
        QVERIFY(!m->screen.heading()->hasComment());
        // A comment could not be assigned to one of several sessions, so the text is dropped
        // rather than stored.
        m->screen.heading()->setComment(QStringLiteral("whose?"));
        m->screen.close();
        QCOMPARE(stored().comment, QString());
    }

    void whatCannotBeReadIsToldAndTheNextOneOpens()
    {
        m->record(nightOnMonitor({}));
        SelectedContinuousSessions gone = *readSelectedContinuousSessions(m->model.library, {m->sessionId});
        // Leads to a folder that does not exist, so reading fails after the opening has begun.
        gone.folder += QStringLiteral("0");
        m->screen.close();
        m->screen.open(gone);
        // While the first opening is busy the second is ignored: the busy count stays at 1, and
        // one message appears instead of two.
        m->screen.open(gone); // a second double click
        QCOMPARE(m->overlays.busy, 1);
        QTRY_COMPARE(m->overlays.busy, 0);
        QCOMPARE(m->overlays.messages.size(), size_t(1));
        QCOMPARE(m->overlays.messages[0].title, QStringLiteral("Trend Load Failed"));
        QCOMPARE(m->overlays.messages[0].text,
                 QStringLiteral("The supplied directory is not a valid Trend data directory. (200)"));
        QVERIFY(!m->screen.isOpen());
        m->open();
        QVERIFY(m->screen.isOpen());
    }

    void anExportIsWholeOrNotThere()
    {
        m->record(nightOnMonitor({}));
        const QTemporaryDir folder;
        const auto exported = [&](const char *name) { return folder.filePath(QLatin1String(name)); };
        const auto exportTo = [&](const char *name) {
            m->screen.dataExport()->exportTo(QUrl::fromLocalFile(exported(name)));
        };
        QVERIFY(m->screen.dataExport()->fileName().startsWith(QLatin1String("Trend ")));
        exportTo("a.csv");
        QTRY_COMPARE(m->overlays.busy, 0);
        QCOMPARE(m->overlays.messages.back().text, QStringLiteral("CSV file exported successfully."));
        QVERIFY(readBytesFromFile(exported("a.csv")).count('\n') > 285 * 30);

        // The folder is missing, so the export must end in a message and leave no file.
        exportTo("nowhere/b.csv");
        QTRY_COMPARE(m->overlays.messages.size(), size_t(2));
        QVERIFY(m->overlays.messages.back().text.startsWith(
            QLatin1String("Nothing was saved. This folder cannot be reached now:")));

        // The fixture is destroyed right after the start, without waiting for the export. Neither
        // c.csv nor a partial file may remain, and hidden files are listed too so that one would
        // show.
        exportTo("c.csv");
        m.reset(); // the program ends
        QCOMPARE(QDir(folder.path()).entryList(QDir::Files | QDir::Hidden), QStringList("a.csv"));
    }

    // A handheld whose clock was set.
    void yearsWithoutDataAreNoBurden()
    {
        m->record([](const QString &folder) {
            // Both parts last an hour and begin 8766 days apart. That makes 8766 × 24 + 1 = 210385
            // hours from the first start to the last end, nearly all of it empty.
            const QByteArray samples = qzSample().repeated(1799);
            writeQZDownload(folder,
                            qzDump(qzHostStart({.time = QStringLiteral("2000-01-01 12:00:00")}) + samples +
                                   qzHostStart({.time = QStringLiteral("2024-01-01 12:00:00")}) + samples));
        });
        QCOMPARE(m->screen.heading()->duration(), QStringLiteral("210385:00:00"));
        m->screen.timeAxis()->zoomIn();

        const QTemporaryDir folder;
        m->screen.dataExport()->exportTo(QUrl::fromLocalFile(folder.filePath("years.csv")));
        // Nothing is written before the user has agreed, so the export is not busy yet.
        QCOMPARE(m->overlays.busy, 0);
        const QString question = m->overlays.questions.back().text;
        // 210385 hours are 757,386,000 seconds; at one row every two seconds that gives the 378
        // million rows.
        QVERIFY2(question.contains("8766 days, 1:00:00") && question.contains("378 million rows") &&
                     question.contains("18.6 GB"),
                 qPrintable(question));
        // The question is still unanswered here, and closing and opening must work all the same.
        m->screen.close();
        m->open();
    }

private:
    // Read from the library at each call, so it shows what was stored and not what the screen
    // holds.
    ContinuousSessionRow stored()
    {
        return m->model.library.continuousRepo.getContinuousSession(m->sessionId).value();
    }

    std::unique_ptr<TrendFixture> m;
};

QTEST_GUILESS_MAIN(TrendPageTest)
#include "TrendPageTest.moc"
