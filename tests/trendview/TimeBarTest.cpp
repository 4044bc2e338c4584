// What lies below the charts: the time axis with its read-out and zoom, and the charts that were put aside.
#include "TrendFixture.h"
#include "TrendPart.h"
#include "support/Night.h"

#include <QQmlContext>
#include <QQmlEngine>
#include <QStandardItemModel>

// Brings back nothing, but remembers what was asked for.
class AsideCharts : public QObject {
    Q_OBJECT
    Q_PROPERTY(QAbstractItemModel *aside READ aside CONSTANT)

public:
    AsideCharts()
    {
        // The page finds the values by these role names, so each cell has to be filled under the
        // same two numbers.
        m_aside.setItemRoleNames({{Qt::UserRole, "name"}, {Qt::UserRole + 1, "color"}});
        for (const char *name : {"SpO₂", "PR", "SENSOR 1", "SYS/DIA MAP", "EtCO₂ FiCO₂"}) {
            auto *cell = new QStandardItem;
            cell->setData(QString::fromUtf8(name), Qt::UserRole);
            cell->setData(QStringLiteral("#03E6FF"), Qt::UserRole + 1);
            // The model takes the cell over and deletes it.
            m_aside.appendRow(cell);
        }
    }
    QAbstractItemModel *aside() { return &m_aside; }

    QList<int> restored;

public slots:
    // The row stays in the model, so the positions of the others do not move between two calls.
    void bringBack(int index) { restored += index; }

private:
    QStandardItemModel m_aside;
};

class TimeBarTest : public ViewTest {
    Q_OBJECT

private slots:
    void init() { begin(); }
    void cleanup() { end(); }

    void readsAndZoomsAtThePointer()
    {
        TrendFixture fixture;
        fixture.record(nightOnMonitor({}));
        TimeAxis &axis = *fixture.screen.timeAxis();
        ControlView view({1024, 96});
        QVERIFY(view.open());
        showPart(view, fixture.screen, "TimeBar");
        // The way back from a pixel to a time: PLOT_LEFT gives from(), and one plot width further
        // gives to(). It reads the axis at each call, so after zooming it answers for the new
        // range.
        const auto timeAt = [&](double x) {
            return axis.from() + (x - PLOT_LEFT) / fixture.screen.plotWidth() * (axis.to() - axis.from());
        };

        const ReadOut &readOut = *fixture.screen.readOut();
        QTest::mousePress(&view, Qt::LeftButton, {}, {166, 20});
        QVERIFY(std::abs(readOut.time() - timeAt(166)) < 1);
        // The button is still down, so the read-out has to follow the pointer.
        QTest::mouseMove(&view, {650, 20});
        QVERIFY(std::abs(readOut.time() - timeAt(650)) < 1);
        QTest::mouseRelease(&view, Qt::LeftButton, {}, {650, 20});
        QVERIFY(findText(view, readOut.timeText()));
        lookAt(view, QStringLiteral("time bar"), {{1024, 96}});

        const QPoint quarter(166, 20);
        // Noted before the wheel turns, because timeAt() gives other answers afterwards.
        const double time = timeAt(166);
        const double length = axis.to() - axis.from();
        // One notch of a usual wheel, 120 eighths of a degree. Turned away from the user it zooms
        // in.
        QWheelEvent away(quarter, view.mapToGlobal(quarter), {}, {0, 120}, {}, {}, Qt::NoScrollPhase, false);
        QCoreApplication::sendEvent(&view, &away);
        QVERIFY(axis.to() - axis.from() < 0.9 * length);
        // The time below the pointer stays where it was, apart from a few milliseconds of
        // rounding.
        QVERIFY(std::abs(timeAt(166) - time) < 10);
        QVERIFY(!readOut.isShown());
    }

    void longTimesKeepApart()
    {
        // Declared before the view, so that it outlives the items which are bound to it.
        TimeAxis axis;
        axis.setFormat({DateFormatEnum::MM_DD_YYYY, TimeFormatEnum::TwelveHour});
        // A whole day in milliseconds, across only 580 pixels and with the longer twelve-hour
        // texts.
        axis.setLimits({0, 86'400'000});
        ControlView view({580, 40});
        QVERIFY(view.open());
        // Has to be set before the QML below is loaded, since that refers to "day".
        view.engine()->rootContext()->setContextProperty(QStringLiteral("day"), &axis);
        const QQuickItem *scale =
            view.show("import Charts 1.0\nTimeTicks { plotScale: PlotScale { axis: day; width: 580 } }");
        settle(view);
        std::vector<QRectF> times;
        // Twelve-hour times end in AM or PM, which tells them from other texts. Their rectangles
        // are brought into the coordinates of the scale to be comparable.
        forEachVisibleItem(view.contentItem(), [&](QQuickItem *item) {
            if (item->property("text").toString().endsWith(QLatin1Char('M')))
                times.push_back(item->mapRectToItem(scale, item->boundingRect()));
        });
        QCOMPARE(times.size(), 4u); // the second of five has no room
        for (size_t i = 1; i < times.size(); ++i)
            QVERIFY(times[i - 1].right() < times[i].left());
    }

    void chartsComeBackByMouseAndKeys()
    {
        AsideCharts charts;
        PageView view;
        QVERIFY(view.open(QStringLiteral("TrendView/ChartsAside.qml"),
                          {{"charts", QVariant::fromValue(&charts)}}, {335, 200}));
        // Leaves room above the cells, so that the drag upwards ends inside the window.
        view.rootObject()->setY(100);
        settle(view);
        click(findText(view, "PR"));

        const QPoint cell = centre(findText(view, "SENSOR 1"));
        for (const QPoint way : {QPoint(60, 0), QPoint(0, -40)}) { // only the second one leads to the charts
            QTest::mousePress(&view, Qt::LeftButton, {}, cell);
            // Moves in four parts, 15 pixels each to the side or 10 upwards, because a drag is
            // recognised by movement with the button down and not by a single jump.
            for (int step = 1; step <= 4; ++step)
                QTest::mouseMove(&view, cell + way * step / 4);
            QTest::mouseRelease(&view, Qt::LeftButton, {}, cell + way);
        }
        pressKeys(view, {Qt::Key_Tab, Qt::Key_Return});
        // PR by the click, SENSOR 1 once by the drag upwards, and the one after it by the keys.
        // The drag to the side adds nothing.
        QCOMPARE(charts.restored, (QList<int>{1, 2, 3}));
        lookAt(view, QStringLiteral("charts aside"), {{335, 200}});
    }
};

QTEST_MAIN(TimeBarTest)
#include "TimeBarTest.moc"
