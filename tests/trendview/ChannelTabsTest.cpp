// More tabs than fit beside each other.
#include "support/Views.h"

class ChannelTabsTest : public ViewTest {
    Q_OBJECT

private slots:
    void init() { begin(); }
    void cleanup() { end(); }

    void manyStayReadableAndInReach_data()
    {
        QTest::addColumn<int>("count");
        QTest::addColumn<bool>("isRolling");
        QTest::newRow("few") << 3 << false;
        QTest::newRow("as many as a monitor has sensors") << 10 << false;
        // Only this many tabs need the button for the next channels. Up to ten must fit without
        // it.
        QTest::newRow("and ten devices more") << 20 << true;
    }
    void manyStayReadableAndInReach()
    {
        QFETCH(int, count);
        QFETCH(bool, isRolling);
        constexpr int WIDTH = 940; // of the smallest window
        ControlView view({WIDTH, 60});
        view.setColor(QStringLiteral("#3B5368"));
        QVERIFY(view.open());
        // The list of channels is bound to count, so setting count later builds the tabs. Those at
        // even positions have a logo and the others an empty path, which covers both looks.
        QQuickItem *strip = view.show(QStringLiteral("import TrendView 1.0\n"
                                                     "ChannelTabs { width: %1; trendViewModel: QtObject {\n"
                                                     "property int currentChannel: 0\n"
                                                     "property int count: 0\n"
                                                     "readonly property var channelList: Array.from({length: "
                                                     "count}, (x, i) => 'Channel ' + (i + 1))\n"
                                                     "function channelLogoPath(index) { return index % 2 ? "
                                                     "'' : 'qrc:/Images/Logos/logo_capnography.svg' }\n"
                                                     "} }")
                                          .arg(WIDTH));
        auto *model = strip->property("trendViewModel").value<QObject *>();
        model->setProperty("count", count);
        settle(view);
        takePicture(view, QStringLiteral("tabs %1").arg(count));
        QCOMPARE(clippedTexts(view), QStringList());
        forEachVisibleItem(view.contentItem(), [](const QQuickItem *item) {
            if (!item->property("source").toString().contains(QLatin1String("Logos")))
                return;
            // The painted size is that of the picture after fitting, not of its item. It must be
            // narrower than its parent and keep its shape of 90 to 25, or 3.6, within 0.2.
            const double width = item->property("paintedWidth").toDouble();
            QVERIFY2(width < item->parentItem()->width(), qPrintable(QString::number(width)));
            QVERIFY(std::abs(width / item->property("paintedHeight").toDouble() - 90.0 / 25) < 0.2);
        });
        // Searched anew at each use, as the strip may change with a click. It is null when all
        // tabs fit.
        const auto nextButton = [&] {
            return findItem(view, [](const QQuickItem *item) {
                return item->property("toolTipText") == QLatin1String("Next channels");
            });
        };
        QCOMPARE(nextButton() != nullptr, isRolling);
        // Ends when the button is disabled, at the end of the strip, or at once if there is no
        // button.
        while (nextButton() && nextButton()->isEnabled()) {
            click(nextButton());
            settle(view);
        }
        click(findItem(view, [=](const QQuickItem *item) {
            return item->property("toolTipText") == QStringLiteral("Channel %1").arg(count);
        }));
        // Names count from 1 and positions from 0: a click on "Channel 20" selects 19.
        QCOMPARE(model->property("currentChannel").toInt(), count - 1);
    }
};

QTEST_MAIN(ChannelTabsTest)
#include "ChannelTabsTest.moc"
