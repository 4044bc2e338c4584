// The charts of a tab, as a user works with them.
#include "TrendFixture.h"
#include "TrendPart.h"
#include "support/FullRecording.h"
#include "support/Night.h"

// Drives the charts through a real window with clicks and drags, and compares what is on screen
// with the state of the time axis, the read-out and the charts. Each test records first and shows
// the page afterwards, with a new fixture every time.
class ChartRowsTest : public ViewTest {
    Q_OBJECT

private slots:
    void initTestCase() { registerTrendTypes(); }
    void init()
    {
        begin();
        m_fixture = std::make_unique<TrendFixture>();
    }
    void cleanup()
    {
        // The page holds a pointer to the screen inside the fixture, so the view has to go first.
        m_view.reset();
        m_fixture.reset();
        end();
    }

    void everyKindOfChartCanBeRead()
    {
        m_fixture->record(fullRecording({}));
        ControlView view({1024, 440});
        QVERIFY(view.open());
        showPart(view, m_fixture->screen, "ChartList");
        const QStringList channels = m_fixture->screen.channelList();
        for (int i = 0; i < channels.size(); ++i) {
            // Every channel of the full recording is opened in turn. A slash in its name is
            // replaced, as the name becomes part of the picture's name.
            m_fixture->screen.setCurrentChannel(i);
            settle(view);
            lookAt(view, QStringLiteral("charts %1").arg(channels[i].simplified().replace('/', ' ')),
                   {{1024, 440}});
        }
    }

    void theNightReadsAsItWas()
    {
        m_fixture->record(nightOnMonitor({}));
        show();
        QVERIFY(findText(*m_view, "81-98"));
        QVERIFY(findText(*m_view, "96"));

        TimeAxis &axis = *m_fixture->screen.timeAxis();
        const double start = axis.start();
        constexpr double HOUR = 3600'000;
        // In the first hour the low values of the night are out of sight, so the range narrows
        // from 81-98 to 95-98.
        axis.show(start, start + HOUR);
        QTRY_VERIFY(findText(*m_view, "95-98"));

        // The sensor was off for some minutes around 1:50.
        axis.show(start + HOUR, start + 2 * HOUR);
        // The second hour is in sight, and 5/6 of it is 50 minutes: 1:50 from the start, or 11/6
        // hours. A pixel covers several seconds, hence the tolerance of 10 seconds.
        press(5.0 / 6);
        QVERIFY(std::abs(m_fixture->screen.readOut()->time() - start - HOUR * 11 / 6) < 10'000);
        QVERIFY(findText(*m_view, "-- SpO₂ %"));
        takePicture(*m_view, "charts read");
        press(1.0 / 6);
        QVERIFY(!findText(*m_view, "-- SpO₂ %"));
    }

    void theMouseTakesTheChartsAlong()
    {
        m_fixture->record(nightOnMonitor({}));
        show();
        TimeAxis &axis = *m_fixture->screen.timeAxis();
        constexpr double HOUR = 3600'000;
        // Starts at the second hour, which leaves earlier and later recording to move into.
        axis.show(axis.start() + HOUR, axis.start() + 2 * HOUR);
        const double from = axis.from();
        const double quarter = HOUR / 4;

        // Dragging left by a quarter of the width brings later times into sight: the range moves
        // on by 15 minutes and keeps its length. It must not count as a click, so no read-out
        // appears.
        drag(0.5, 0.25);
        QVERIFY(std::abs(axis.from() - from - quarter) < 20'000);
        QVERIFY(std::abs(axis.to() - axis.from() - HOUR) < 1);
        QVERIFY(!m_fixture->screen.readOut()->isShown());

        const double middle = axis.from() + HOUR / 2;
        // With Ctrl the same gesture zooms. The range shrinks to less than half, around the time
        // where the button went down, which is the middle.
        drag(0.5, 0.75, Qt::ControlModifier);
        QVERIFY(axis.to() - axis.from() < HOUR / 2);
        QVERIFY(std::abs((axis.from() + axis.to()) / 2 - middle) < 20'000);
    }

    void figuresDroppedBelowPutTheirChartAside()
    {
        m_fixture->record(nightOnMonitor({}));
        show();
        ChannelCharts &charts = *m_fixture->screen.charts();
        const int count = charts.rowCount();
        // Kept as a point, because the text is gone once the chart is aside. The same place is
        // needed later to make the button appear.
        const QPoint figures = centre(findText(*m_view, "81-98"));
        QTest::mousePress(m_view.get(), Qt::LeftButton, {}, figures);
        // A short move first, so that the drag begins, and then one down to the place of the drop.
        QTest::mouseMove(m_view.get(), figures + QPoint(0, 40));
        QTest::mouseMove(m_view.get(), {figures.x(), m_view->height() - 100});
        takePicture(*m_view, "charts dragged");
        QTest::mouseRelease(m_view.get(), Qt::LeftButton, {}, {figures.x(), m_view->height() - 100});
        QCOMPARE(charts.rowCount(), count - 1);
        QCOMPARE(charts.aside()->rowCount(), 1);
        QVERIFY(!findText(*m_view, "81-98"));

        charts.bringBack(0);
        settle(*m_view);
        QTest::mouseMove(m_view.get(), figures); // there the button appears
        QTRY_VERIFY(findAside());
        click(findAside());
        QCOMPARE(charts.rowCount(), count - 1);
    }

private:
    void show()
    {
        m_view = std::make_unique<PageView>();
        QVERIFY(m_view->open(QStringLiteral("TrendView/TrendDisplayView.qml"),
                             {{"trendViewModel", QVariant::fromValue(&m_fixture->screen)}}, {1024, 800}));
        settle(*m_view);
    }

    // Null until the mouse is over the figures, which is why the test waits for it.
    QQuickItem *findAside() const
    {
        return findItem(*m_view, [](const QQuickItem *item) {
            return item->property("toolTipText").toString() == "Put SpO₂ aside";
        });
    }

    // On the uppermost chart, by parts of its width.
    QPoint onChart(double part) const
    {
        // Several charts have lines, and the limit on the height picks the uppermost.
        const QQuickItem *lines = findItem(*m_view, [](const QQuickItem *item) {
            return item->inherits("ChartLines") && item->mapToScene({0, 0}).y() < 250;
        });
        // The plot leaves the same room on both sides, so 0 and 1 are the ends of the time in
        // sight and not of the item.
        const double width = lines->width() - 2 * PLOT_ROOM;
        return lines->mapToScene({PLOT_ROOM + part * width, 30}).toPoint();
    }
    void press(double part)
    {
        QTest::mouseClick(m_view.get(), Qt::LeftButton, {}, onChart(part));
        settle(*m_view);
    }
    void drag(double from, double to, Qt::KeyboardModifiers modifiers = {})
    {
        QTest::mousePress(m_view.get(), Qt::LeftButton, modifiers, onChart(from));
        for (int step = 1; step <= 4; ++step) {
            const QPoint point = onChart(from + (to - from) * step / 4);
            // QTest::mouseMove() takes no modifiers, so the event is made by hand. It carries the
            // held left button and Ctrl, without which the moves would not belong to the drag.
            QMouseEvent move(QEvent::MouseMove, point, m_view->mapToGlobal(point), Qt::NoButton,
                             Qt::LeftButton, modifiers);
            QCoreApplication::sendEvent(m_view.get(), &move);
        }
        QTest::mouseRelease(m_view.get(), Qt::LeftButton, modifiers, onChart(to));
    }

    std::unique_ptr<TrendFixture> m_fixture;
    // Declared after the fixture and so destroyed before it, in the same order as in cleanup().
    std::unique_ptr<PageView> m_view;
};

QTEST_MAIN(ChartRowsTest)
#include "ChartRowsTest.moc"
