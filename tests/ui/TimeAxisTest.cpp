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
        // The text leaves out the 20 seconds, as it tells only whole minutes.
        QTest::newRow("no whole minutes") << 150 * MINUTE + 20'000 << "+-"
                                          << "02:30 02:00 02:30";
        // Long spans mix fractions of the whole with fixed lengths: 150 is three quarters of 200
        // and 75 three eighths, with 96 in between.
        QTest::newRow("200 hours") << 200 * HOUR << "++++-"
                                   << "200:00 150:00 96:00 75:00 72:00 75:00";
        // The first step out changes nothing, since the whole is in sight. 19687 is 3/32 of
        // 210000, cut from 19687.5 to whole hours.
        QTest::newRow("24 years") << 210'000 * HOUR << "-++++-"
                                  << "210000:00 210000:00 157500:00 78750:00 19687:00 96:00 19687:00";
        // Below a minute there is no other length to go to, so both steps leave the span as it is.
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
            // Checked before each step: zooming out must be possible exactly when the length in
            // sight differs from the whole.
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
        // Ninety seconds count as the last step already, although a minute would be shorter. The
        // next one out is 2 minutes, from where zooming in is possible again.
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
        // 46 minutes count as the 45 that fit into them, so zooming in gives 30, around the middle
        // at 10:47.
        axis.show(axis.end() - 46 * MINUTE, axis.end());
        axis.zoomIn();
        QCOMPARE(spanOf(axis), "10:32:00-11:02:00"); // in the middle
        // Half an hour on would be 11:02 to 11:32. The span stops at the limit and keeps its
        // length instead of being cut.
        axis.move(30. * MINUTE);
        QCOMPARE(spanOf(axis), "10:40:00-11:10:00");
        // 45 minutes around 10:55 would end at 11:17:30, so the span is shifted back to end at
        // 11:10.
        axis.zoomOut();
        QCOMPARE(spanOf(axis), "10:25:00-11:10:00");
        // The given time keeps its place: a third of 45 minutes is 15, counted back from the end.
        axis.scaleAround(axis.to(), 1. / 3);
        QCOMPARE(spanOf(axis), "10:55:00-11:10:00");
        // An empty span is widened to 2 seconds, backwards here because the limit leaves no room
        // ahead.
        axis.show(axis.end(), axis.end()); // no length
        QCOMPARE(spanOf(axis), "11:09:58-11:10:00");
        axis.scaleAround(axis.from(), 1e9);
        QVERIFY(axis.isWhole());
    }

    // Both ends have a tall tick to the second, even right beside a round time, as 10:00:59 and
    // 10:01:00. The date stands at the first tick, at midnight, and at the last if that is another
    // day. Width and length together choose the step: an hour on 500 pixels gives quarters, a day
    // on 1000 gives three hours.
    void ticksStandOnRoundTimes_data()
    {
        QTest::addColumn<double>("width");
        QTest::addColumn<qint64>("start");
        QTest::addColumn<qint64>("length");
        QTest::addColumn<QString>("texts"); // of the tall ones
        const auto row = [](const char *name, double width, qint64 sinceTenSec, qint64 length,
                            const char *texts) {
            QTest::newRow(name) << width << TEN_O_CLOCK + sinceTenSec * 1000 << length << texts;
        };
        row("minutes, to the second", 600, 59, 6 * MINUTE,
            "10:00:59 3/5/26, 10:01:00, 10:02:00, 10:03:00, 10:04:00, 10:05:00, 10:06:00, 10:06:59");
        row("quarters of an hour", 500, 102, HOUR, "10:01:42 3/5/26, 10:15, 10:30, 10:45, 11:00, 11:01:42");
        row("a night", 1000, 0, 24 * HOUR,
            "10:00:00 3/5/26, 12:00, 15:00, 18:00, 21:00, 00:00 3/6/26, 03:00, 06:00, 09:00, "
            "10:00:00 3/6/26");
        // Steps of several days still stand on midnight; here they are eight days, about 133
        // pixels.
        row("a month", 500, 0, 30 * 24 * HOUR,
            "10:00:00 3/5/26, 00:00 3/12/26, 00:00 3/20/26, 00:00 3/28/26, 10:00:00 4/4/26");
        row("one sample", 500, 1, 2000, "10:00:01 3/5/26, 10:00:02, 10:00:03");
        // Without width or length there is no scale to choose a step from, so not even the ends
        // get a tick.
        row("no width", 0, 0, HOUR, "");
        row("no length", 500, 0, 0, "");
    }
    void ticksStandOnRoundTimes()
    {
        QFETCH(double, width);
        QFETCH(qint64, start);
        QFETCH(qint64, length);
        const TimeAxis axis(TimeAxis::Clock::Device);
        QTEST(tallTicks(axis, start, length, width), "texts");
    }

    // The clock shows 02:00 to 03:00 twice, or never.
    void ticksFollowTheClock_data()
    {
        QTest::addColumn<QDate>("day");
        QTest::addColumn<double>("width");
        QTest::addColumn<QString>("texts");
        // The hour from 02:00 comes twice and gets a tick each time, so six hours from 22:30 end
        // at 03:30.
        QTest::newRow("autumn") << QDate(2024, 10, 27) << 600.
                                << "22:30, 23:00, 00:00, 01:00, 02:00, 02:00, 03:00, 03:30";
        // 01:00 is followed by 03:00, so the same six hours end at 05:30.
        QTest::newRow("spring") << QDate(2024, 3, 31) << 600.
                                << "22:30, 23:00, 00:00, 01:00, 03:00, 04:00, 05:00, 05:30";
        // In steps of two hours the repeated 02:00 has only one tick. In spring it does not exist,
        // and 04:00 follows midnight.
        QTest::newRow("autumn, two hours") << QDate(2024, 10, 27) << 350. << "22:30, 00:00, 02:00, 03:30";
        QTest::newRow("spring, two hours") << QDate(2024, 3, 31) << 350. << "22:30, 00:00, 04:00, 05:30";
    }
    void ticksFollowTheClock()
    {
        QFETCH(QDate, day);
        QFETCH(double, width);
        // Has to come before QDateTime turns the local 22:30 into milliseconds, or the zone of the
        // machine would decide.
        qputenv("TZ", "Europe/Berlin");
        const qint64 start = QDateTime(day.addDays(-1), {22, 30}).toMSecsSinceEpoch();
        QString texts = tallTicks(TimeAxis(), start, 6 * HOUR, width);
        // Cuts the dates and the seconds of the ends, so that 22:30:00 10/26/24 becomes 22:30. The
        // lookbehind asks for minutes before the :00, which spares full hours such as 23:00.
        texts.remove(QRegularExpression(QStringLiteral("(?<=:\\d\\d):00| \\d+/\\d+/\\d+")));
        QTEST(texts, "texts");
    }

private:
    static QString tallTicks(const TimeAxis &axis, qint64 start, qint64 length, double width)
    {
        const auto from = static_cast<double>(start);
        QStringList tall;
        for (const TimeTick &tick : axis.ticksBetween(from, from + static_cast<double>(length), width)) {
            // Trimming removes the space that is left over when a tick has no date.
            if (tick.isTall)
                tall += (tick.time + QLatin1Char(' ') + tick.date).trimmed();
        }
        return tall.join(QStringLiteral(", "));
    }
};

QTEST_GUILESS_MAIN(TimeAxisTest)
#include "TimeAxisTest.moc"
