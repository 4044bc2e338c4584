// The trend screen as a user sees it.
#include "TrendFixture.h"
#include "support/FullRecording.h"
#include "support/Night.h"
#include "support/Views.h"

class TrendViewTest : public ViewTest {
    Q_OBJECT

private slots:
    void initTestCase() { registerTrendTypes(); }
    void init() { begin(); }
    void cleanup() { end(); }

    void everyChannelShowsItsCharts()
    {
        // Declared before the view, so it is destroyed after it: the page holds a bare pointer to
        // the fixture's screen.
        TrendFixture fixture;
        fixture.record(fullRecording({}));
        PageView view;
        QVERIFY(view.open("TrendView/TrendDisplayView.qml",
                          {{"trendViewModel", QVariant::fromValue(&fixture.screen)}}, {1024, 800}));
        const QStringList channels = fixture.screen.channelList();
        // Guards the loop below, which would pass without testing anything if the list were empty.
        QVERIFY(channels.size() >= 9);
        for (int i = 0; i < channels.size(); ++i) {
            fixture.screen.setCurrentChannel(i);
            settle(view);
            takePicture(view, QStringLiteral("trend %1").arg(channels[i].simplified().replace('/', ' ')));
        }
    }

    // The field still has the focus, and its limit is that of typing.
    void acceptedCommentsAreShownWhole()
    {
        TrendFixture fixture;
        fixture.record(nightOnMonitor({}));
        PageView view;
        QVERIFY(view.open("TrendView/TrendDisplayView.qml",
                          {{"trendViewModel", QVariant::fromValue(&fixture.screen)}}, {1024, 800}));
        // 58 characters, to which "; mine" adds 6, so the accepted comment is 64 long.
        const QString theirs(58, QLatin1Char('x'));
        // Written straight to the repository, behind the back of the open page. The Return below
        // therefore has to join the typed text to a comment that the field did not show when
        // typing began.
        fixture.model.library.continuousRepo.enterComment(fixture.sessionId, {}, theirs);
        click(findTextField(view));
        typeText(view, "mine");
        pressKeys(view, {Qt::Key_Return});
        QCOMPARE(findTextField(view)->property("text").toString(), theirs + QStringLiteral("; mine"));
        // No Return follows: one Backspace in the joined text is an edit by itself, and it has to
        // reach the heading at once.
        pressKeys(view, {Qt::Key_Backspace});
        QCOMPARE(fixture.screen.heading()->comment(), theirs + QStringLiteral("; min"));
    }
};

QTEST_MAIN(TrendViewTest)
#include "TrendViewTest.moc"
