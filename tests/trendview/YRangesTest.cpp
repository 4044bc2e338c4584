// The Y ranges of charts as a user sees and changes them.
#include "TrendFixture.h"
#include "support/FullRecording.h"
#include "support/Night.h"
#include "support/Views.h"
#include "trend/catalogue/Channels.h"
#include "trend/catalogue/Parameters.h"

using namespace ChannelConstants;

namespace {

// Looks the chart up by the id of its main parameter. If there is none, the result is the number
// of rows, one past the last.
int spo2Row(const TrendFixture &fixture)
{
    const std::vector<ChartRow> &rows = fixture.screen.charts()->rows();
    const auto row = std::ranges::find(rows, TandelConstants::SPO2_ID,
                                       [](const ChartRow &chart) { return chart.chart.main().id; });
    return static_cast<int>(row - rows.begin());
}

// Joins both ends into one text, so that a single comparison covers them: 0 and 100 give "0-100".
// A row that was not found makes at() throw instead of reading past the end.
QString spo2Range(const TrendFixture &fixture)
{
    const ValueRange range = fixture.screen.charts()->rows().at(spo2Row(fixture)).range;
    return QStringLiteral("%1-%2").arg(range.low).arg(range.high);
}

// Creates a popup or dialog from the resources inside the view and lets it settle. The properties
// come by value because two are added: the parent, without which it would have no place in the
// window, and visible. The caller owns the result and should declare it after the view, so that it
// goes first.
std::unique_ptr<QObject> show(ControlView &view, const QString &popup, QVariantMap properties)
{
    QQmlComponent component(view.engine(), QUrl(QStringLiteral("qrc:/") + popup));
    properties[QStringLiteral("parent")] = QVariant::fromValue(view.contentItem());
    properties[QStringLiteral("visible")] = true;
    std::unique_ptr<QObject> shown(component.createWithInitialProperties(properties));
    settle(view);
    return shown;
}

} // namespace

class YRangesTest : public ViewTest {
    Q_OBJECT

private slots:
    void initTestCase() { registerTrendTypes(); }
    void init() { begin(); }
    void cleanup() { end(); }

    void aRangeSetAtTheAxisIsThereNextTime()
    {
        TrendFixture fixture;
        fixture.record(nightOnMonitor({}));
        // The drag below counts on this start: only on a scale from 0 to 100 is 0.4 of the track
        // the value 40.
        QCOMPARE(spo2Range(fixture), "0-100");
        ControlView view({1024, 800});
        QVERIFY(view.open());
        const std::unique_ptr<QObject> popup =
            show(view, "TrendView/YRangePopup.qml",
                 {{"charts", QVariant::fromValue<QObject *>(fixture.screen.charts())},
                  {"index", spo2Row(fixture)}});
        lookAt(view, "trend y range", {{1024, 800}});

        const QQuickItem *lower = findItem(
            view, [](const QQuickItem *item) { return item->property("caption").toString() == "Lower end"; });
        QVERIFY(lower);
        const QPoint grip = lower->mapToScene({10, 5}).toPoint();
        // The height the handle can travel, which is less than that of its parent. Moving up by
        // 0.4 of it takes the lower end from 0 to 40.
        const double trackHeight = lower->parentItem()->height() - 28;
        QTest::mousePress(&view, Qt::LeftButton, {}, grip);
        QTest::mouseMove(&view, grip - QPoint(0, qRound(0.4 * trackHeight)));
        QTest::mouseRelease(&view, Qt::LeftButton, {}, grip - QPoint(0, qRound(0.4 * trackHeight)));
        // Closes the popup. Escape does not take the range back, as it was set by the drag itself.
        QTest::keyClick(&view, Qt::Key_Escape);
        settle(view);
        QCOMPARE(spo2Range(fixture), "40-100");

        // Opens the recording anew, so the range now has to come from what was stored.
        fixture.open();
        QCOMPARE(spo2Range(fixture), "40-100");
    }

    void theDialogSetsTheRangesOfAllChartsForThisRecording()
    {
        TrendFixture fixture;
        fixture.record(fullRecording({}));
        // Stores a range that is too narrow for this recording. The screen must not use it as it
        // stands, because values below 99 would be out of sight.
        QVERIFY(fixture.model.library.yAxisConfigRepo.updateYAxisConfig(CHANNEL_TANDEL_ID,
                                                                        TandelConstants::SPO2_ID, 99, 100));
        fixture.open();
        QVERIFY(spo2Range(fixture) != "99-100"); // some values are lower
        const QString before = spo2Range(fixture);

        // Refusal comes first, while the range is still the one from before. Accepting changes it,
        // so the other order would leave nothing to compare a refusal with.
        for (const bool isAccepted : {false, true}) {
            fixture.screen.editYRanges();
            const Form form = fixture.overlays.forms.back();
            auto *settings = form.properties["settings"].value<AllYRangeSettings *>();
            QStringList channels = fixture.screen.channelList();
            channels.removeOne("Position"); // its chart has the sides of the body
            QCOMPARE(settings->channelList(), channels);
            // The row was counted among the charts on the screen but is used in the first list of
            // the dialog, so both must hold their charts in the same order.
            settings->ranges()[0]->setLow(spo2Row(fixture), 50);
            settings->ranges()[0]->setHigh(spo2Row(fixture), 60);
            if (isAccepted)
                form.accepted();
            else if (form.rejected)
                form.rejected();
            QCOMPARE(spo2Range(fixture), isAccepted ? "50-60" : before);
        }
        // Unlike a range set at the axis, one from the dialog is gone when the recording is opened
        // again.
        fixture.open();
        QCOMPARE(spo2Range(fixture), before);
    }

    void everyRangeIsInTheDialog()
    {
        TrendFixture fixture;
        fixture.record(fullRecording({}));
        fixture.screen.editYRanges();
        ControlView view({1024, 800});
        QVERIFY(view.open());
        // The screen only asks for a form; the test builds the dialog from the view and properties
        // it was given.
        const Form &form = fixture.overlays.forms.back();
        const std::unique_ptr<QObject> dialog = show(view, form.view, form.properties);
        lookAt(view, "trend y ranges", {{940, 440}, {1920, 1080}, {1024, 800}});

        // Finds a value by its button, not by any text, so that an entry in an open list is not
        // taken for the box that shows the choice.
        const auto findValue = [&view](const char *text) {
            return findItem(view, [text](const QQuickItem *item) {
                return item->inherits("QQuickAbstractButton") && item->property("text").toString() == text;
            });
        };
        click(findValue("240")); // the highest of PR
        settle(view);
        takePicture(view, "trend y values");
        click(findText(view, "238"));
        QTest::keyClick(&view, Qt::Key_Escape);
        settle(view);
        QVERIFY(findValue("238"));

        click(findValue("238"));
        settle(view);
        const QQuickItem *box = findValue("238");
        // Near the right edge, 24 pixels down, lies the arrow that lowers the value. Pressed while
        // the list is open, it takes 238 to 237 and closes the list.
        QTest::mouseClick(&view, Qt::LeftButton, {}, box->mapToScene({box->width() - 10, 24}).toPoint());
        settle(view);
        QVERIFY(findValue("237"));
        QVERIFY(!findText(view, "236")); // the list is closed
    }

    // Each row starts from 40-41, moves the low end first and then the high end. With no decimals
    // a step is 1, with one decimal it is 0.1. In the second row the ends are one step apart
    // already, so neither may move towards the other. In the last, 40 - 50 and 41 + 70 lie beyond
    // the limits and stop at 0 and 100.
    void endsKeepAStepApart_data()
    {
        QTest::addColumn<int>("decimals");
        QTest::addColumn<int>("minSteps");
        QTest::addColumn<int>("maxSteps");
        QTest::addColumn<double>("low");
        QTest::addColumn<double>("high");
        const auto row = [](int decimals, int minSteps, int maxSteps, double low, double high) {
            QTest::addRow("%d decimals, %d and %d steps", decimals, minSteps, maxSteps)
                << decimals << minSteps << maxSteps << low << high;
        };
        row(0, -1, 1, 39, 42);
        row(0, 1, -1, 40, 41);
        row(1, -1, 1, 39.9, 41.1);
        row(0, -50, 70, 0, 100);
    }
    void endsKeepAStepApart()
    {
        QFETCH(int, decimals);
        QFETCH(int, minSteps);
        QFETCH(int, maxSteps);
        YRangeSetting range;
        range.decimals = decimals;
        range.low = 40;
        range.high = 41;
        range.highest = 100;
        YRangeList list({range}, nullptr);
        list.moveLow(0, minSteps);
        list.moveHigh(0, maxSteps);
        QTEST(list.rows()[0].low, "low");
        QTEST(list.rows()[0].high, "high");
        // Nothing is compared afterwards: the call only has to leave the list alone instead of
        // reaching past its single row.
        list.moveHigh(1, 1); // there is no such row
    }
};

QTEST_MAIN(YRangesTest)
#include "YRangesTest.moc"
