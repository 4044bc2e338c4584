/*
 * Checks which lengths are offered for zooming into a time range, longest first, and which of them
 * belongs to the range in sight. The lists hold minutes and are compared as one text, such as 0:20
 * 0:10. All ranges start at the same fixed time, as the tests vary only their length.
 */
#include "ui/ZoomLengths.h"

#include <QtTest>

namespace {

constexpr qint64 MINUTE_MS = 60000;

TimeRange rangeOf(qint64 lengthMs)
{
    constexpr qint64 START = 1709600000000;
    return {START, START + lengthMs};
}

QString text(const std::vector<int> &lengths)
{
    QStringList texts;
    for (const int minutes : lengths)
        texts << QStringLiteral("%1:%2").arg(minutes / 60).arg(minutes % 60, 2, 10, QLatin1Char('0'));
    return texts.join(QLatin1Char(' '));
}

} // namespace

class ZoomLengthsTest : public QObject {
    Q_OBJECT

private slots:
    void presetsFollowTheSpan_data()
    {
        QTest::addColumn<qint64>("spanMs");
        QTest::addColumn<QString>("lengths");
        // A span too short for any preset still gives one entry, the span itself, in whole minutes
        // 0.
        QTest::newRow("30 seconds") << MINUTE_MS / 2 << "0:00";
        // The span is the first entry and must not come again as a preset.
        QTest::newRow("a preset itself") << 20 * MINUTE_MS << "0:20 0:10";
        QTest::newRow("3 hours 20 minutes") << 200 * MINUTE_MS << "3:20 3:00 2:00 1:00 0:45 0:30 0:20 0:10";
        const QString from72 =
            QStringLiteral("72:00 48:00 24:00 18:00 12:00 11:00 10:00 9:00 8:00 7:00 6:00 5:00 "
                           "4:00 3:00 2:00 1:00 0:45 0:30 0:20 0:10");
        QTest::newRow("96 hours 30 minutes") << (96 * 60 + 30) * MINUTE_MS << "96:30 96:00 " + from72;
        QTest::newRow("200 hours") << 200 * 60 * MINUTE_MS << "200:00 150:00 96:00 75:00 " + from72;
        // 1500, 750 and 187 are 3/4, 3/8 and 3/32 of the span, the last cut from 187.5 to whole
        // hours. Of 200 hours 3/32 would be 18.75, and the row above does not have it.
        QTest::newRow("2000 hours") << 2000 * 60 * MINUTE_MS
                                    << "2000:00 1500:00 750:00 187:00 96:00 " + from72;
    }
    void presetsFollowTheSpan()
    {
        QFETCH(qint64, spanMs);
        QTEST(text(zoomLengths(rangeOf(spanMs), false)), "lengths");
    }

    void longListGoesDownToOneMinute()
    {
        QCOMPARE(text(zoomLengths(rangeOf(10 * MINUTE_MS))),
                 QStringLiteral("0:10 0:09 0:08 0:07 0:06 0:05 0:04 0:03 0:02 0:01"));
    }

    void indexIsTheLongestLengthThatFits()
    {
        const auto lengths = zoomLengths(rangeOf(200 * MINUTE_MS));
        QCOMPARE(zoomLengthIndex(lengths, rangeOf(200 * MINUTE_MS)), 0);
        // Into 50 minutes fit 45, at index 4 behind 3:20, 3:00, 2:00 and 1:00. If nothing fits,
        // the last index is taken, and an empty list gives 0.
        QCOMPARE(zoomLengthIndex(lengths, rangeOf(50 * MINUTE_MS)), 4);
        QCOMPARE(zoomLengthIndex(lengths, rangeOf(MINUTE_MS / 2)), int(lengths.size()) - 1);
        QCOMPARE(zoomLengthIndex({}, rangeOf(MINUTE_MS)), 0);
    }
};

QTEST_GUILESS_MAIN(ZoomLengthsTest)
#include "ZoomLengthsTest.moc"
