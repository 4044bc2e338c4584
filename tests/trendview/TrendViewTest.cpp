// The trend screen as a user sees it.
#include "TrendFixture.h"
#include "support/FullRecording.h"
#include "support/Views.h"
#include "trendview/TrendTypes.h"

class TrendViewTest : public QObject {
    Q_OBJECT

private slots:
    void initTestCase()
    {
        addFonts();
        registerTrendTypes();
    }

    void everyChannelShowsItsCharts()
    {
        TrendFixture fixture;
        fixture.record(fullRecording({}));
        PageView view;
        QVERIFY(view.open("TrendView/TrendDisplayView.qml",
                          {{"trendViewModel", QVariant::fromValue(&fixture.screen)}}, {1024, 800}));
        const QStringList channels = fixture.screen.channelList();
        QVERIFY(channels.size() >= 9);
        for (int i = 0; i < channels.size(); ++i) {
            fixture.screen.setCurrentChannel(i);
            settle(view);
            takePicture(view, QStringLiteral("trend %1").arg(channels[i].simplified().replace('/', ' ')));
        }
    }
};

QTEST_MAIN(TrendViewTest)
#include "TrendViewTest.moc"
