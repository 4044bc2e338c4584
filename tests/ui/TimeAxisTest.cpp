// How far the time axis reaches, what of it is in sight, and what stands along it.
#include "ui/TimeAxis.h"

#include <QtTest>

namespace {

constexpr qint64 MINUTE = 60'000;
constexpr qint64 HOUR = 60 * MINUTE;
constexpr qint64 TEN_O_CLOCK = 1'772'704'800'000; // on the 5th of March 2026, in UTC

QString spanOf(const TimeAxis &axis)
{
    return QStringLiteral("%1-%2").arg(axis.timeText(axis.from()), axis.timeText(axis.to()));
}

} // namespace

class TimeAxisTest : public QObject {
    Q_OBJECT

private slots:
    void zoomsFromLengthToLength_data()
    {
        QTest::addColumn<qint64>("length");
        QTest::addColumn<QString>("steps"); // + in, - out
        QTest::addColumn<QString>("texts");
        QTest::newRow("30 minutes") << 30 * MINUTE << "++--"
                                    << "00:30 00:20 00:10 00:20 00:30";
        QTest::newRow("no whole minutes") << 150 * MINUTE + 20'000 << "+-"
                                          << "02:30 02:00 02:30";
        QTest::newRow("200 hours") << 200 * HOUR << "++++-"
                                   << "200:00 150:00 96:00 75:00 72:00 75:00";
        QTest::newRow("24 years") << 210'000 * HOUR << "-++++-"
                                  << "210000:00 210000:00 157500:00 78750:00 19687:00 96:00 19687:00";
        QTest::newRow("half a minute") << MINUTE / 2 << "+-"
                                       << "00:00 00:00 00:00";
        QTest::newRow("none") << qint64(0) << "+-"
                              << "00:00 00:00 00:00";
    }
    void zoomsFromLengthToLength()
    {
        QFETCH(qint64, length);
        QFETCH(QString, steps);
        QFETCH(QString, texts);
        TimeAxis axis(TimeAxis::Clock::Device);
        axis.setLimits({TEN_O_CLOCK, TEN_O_CLOCK + length});
        QStringList seen{axis.lengthText()};
        for (const QChar step : steps) {
            QCOMPARE(axis.canZoomOut(), axis.lengthText() != seen.front());
            step == '+' ? axis.zoomIn() : axis.zoomOut();
            seen += axis.lengthText();
        }
        QCOMPARE(seen.join(' '), texts);
    }
    void zoomingInEndsAtTheShortestLength()
    {
        TimeAxis axis;
        axis.setLimits({TEN_O_CLOCK, TEN_O_CLOCK + 4 * HOUR});
        axis.show(axis.from(), axis.from() + 90'000); // between one minute and two
        QVERIFY(!axis.canZoomIn());
        axis.zoomOut();
        QCOMPARE(axis.lengthText(), "00:02");
        QVERIFY(axis.canZoomIn());
    }

    void spanStaysWithinItsLimits()
    {
        TimeAxis axis(TimeAxis::Clock::Device);
        axis.setLimits({TEN_O_CLOCK + 10 * MINUTE, TEN_O_CLOCK + 70 * MINUTE}); // a crop
        axis.show(axis.end() - 46 * MINUTE, axis.end());
        axis.zoomIn();
        QCOMPARE(spanOf(axis), "10:32:00-11:02:00"); // in the middle
        axis.move(30. * MINUTE);
        QCOMPARE(spanOf(axis), "10:40:00-11:10:00");
        axis.zoomOut();
        QCOMPARE(spanOf(axis), "10:25:00-11:10:00");
        axis.scaleAround(axis.to(), 1. / 3);
        QCOMPARE(spanOf(axis), "10:55:00-11:10:00");
        axis.show(axis.end(), axis.end()); // no length
        QCOMPARE(spanOf(axis), "11:09:58-11:10:00");
        axis.scaleAround(axis.from(), 1e9);
        QVERIFY(axis.isWhole());
    }

    void ticksFillTheWidth_data()
    {
        QTest::addColumn<double>("width");
        QTest::addColumn<qint64>("length");
        QTest::addColumn<QString>("texts"); // of the tall ones
        QTest::newRow("500 pixels") << 500. << 8 * HOUR << "10:00:00 3/5/26, 12:00, 14:00, 16:00, 18:00:00";
        QTest::newRow("1000 pixels") << 1000. << 24 * HOUR
                                     << "10:00:00 3/5/26, 14:00, 18:00, 22:00, 02:00 3/6/26, 06:00, 10:00:00";
        QTest::newRow("less than a minute apart")
            << 500. << 2 * MINUTE << "10:00:00 3/5/26, 10:00:30, 10:01:00, 10:01:30, 10:02:00";
        QTest::newRow("no width") << 0. << HOUR << "";
        QTest::newRow("no length") << 500. << qint64(0) << "";
    }
    void ticksFillTheWidth()
    {
        QFETCH(double, width);
        QFETCH(qint64, length);
        QFETCH(QString, texts);
        const TimeAxis axis(TimeAxis::Clock::Device);
        const double from = TEN_O_CLOCK;
        const std::vector<TimeTick> ticks =
            axis.ticksBetween(from, from + static_cast<double>(length), width, 7);
        QStringList tall;
        for (const TimeTick &tick : ticks) {
            if (tick.isTall)
                tall += (tick.time + QLatin1Char(' ') + tick.date).trimmed();
        }
        QCOMPARE(tall.join(QStringLiteral(", ")), texts);
        QCOMPARE(ticks.empty() ? 0 : ticks.back().x, ticks.empty() ? 0 : width);
    }
};

QTEST_GUILESS_MAIN(TimeAxisTest)
#include "TimeAxisTest.moc"
