// The page of spot checks as a user sees it: charts and, beside them, the details of one check.
#include "SpotCheckFixture.h"
#include "support/Views.h"

class SpotChecksViewTest : public ViewTest {
    Q_OBJECT

private slots:
    void init() { begin(); }
    void cleanup() { end(); }

    void chartsAndDetailsSpeakOfOneCheck()
    {
        const auto checkOf = [](double pulseRate, int counterSec) {
            return StoredSpotCheck{.infoType = SpotCheckConstants::VITAL_SIGN_SPOTCHECK_INFO_TYPE,
                                   .payload = vitalSignsPayload({{"Tandel", {pulse(pulseRate)}}}),
                                   .counterSec = counterSec};
        };
        SpotCheckFixture fixture;
        fixture.record({checkOf(98, 4000), checkOf(61, 7600)});
        fixture.open();
        PageView view;
        QVERIFY(view.open("SpotChecksView/SpotChecksPage.qml",
                          {{"spotChecksViewModel", QVariant::fromValue(&fixture.screen)}}, {1024, 800}));
        settle(view);
        takePicture(view, "spot checks");
        const auto shown = [&view] { // the page, the value on the chart and that in the details
            QStringList texts;
            forEachVisibleItem(view.contentItem(), [&texts](const QQuickItem *item) {
                const QString text = item->property("text").toString();
                if (item->inherits("QQuickText") && QStringList{"1 / 2", "2 / 2", "98", "61"}.contains(text))
                    texts += text;
            });
            texts.sort();
            return texts.join(QStringLiteral(", "));
        };
        QCOMPARE(shown(), "1 / 2, 98, 98");

        constexpr int DETAILS_WIDTH = 350;
        constexpr int LABELS_WIDTH = 150; // beside the chart, whose last dot is that of the second check
        QTest::mouseClick(&view, Qt::LeftButton, {}, {1024 - DETAILS_WIDTH - LABELS_WIDTH, 300});
        settle(view);
        QCOMPARE(shown(), "2 / 2, 61, 61");
        click(findItem(view, [](const QQuickItem *item) {
            return item->property("toolTipText").toString() == QLatin1String("Previous check");
        }));
        settle(view);
        QCOMPARE(shown(), "1 / 2, 98, 98");
    }
};

QTEST_MAIN(SpotChecksViewTest)
#include "SpotChecksViewTest.moc"
