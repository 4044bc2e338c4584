/*
 * Checks how times in milliseconds become a selection within a recording: two times through
 * selectBetween(), or one moved end through withStart() and withEnd(). The results are expected in
 * order, inside the span and at least two seconds long. Times are cut to whole seconds, except
 * where an end of the span itself decides. Without a usable time, or in a span that is too short,
 * there is no selection, which textOf() turns into an empty text for the comparison.
 */
#include "trendview/TimeSelection.h"

#include <QtTest>

namespace {

// From half a second past a minute's begin to its end.
constexpr TimeRange SPAN{500, 60'000};

QString textOf(std::optional<TimeRange> selection)
{
    return selection ? QStringLiteral("%1-%2").arg(selection->startMs).arg(selection->endMs) : QString();
}

} // namespace

class TimeSelectionTest : public QObject {
    Q_OBJECT

private slots:
    void twoTimesMakeASelection_data()
    {
        QTest::addColumn<double>("one");
        QTest::addColumn<double>("other");
        QTest::addColumn<QString>("selection");
        QTest::newRow("whole seconds") << 10'900.0 << 20'900.0 << "10000-20000";
        QTest::newRow("backwards") << 20'900.0 << 10'900.0 << "10000-20000";
        QTest::newRow("beyond both ends") << -5000.0 << 90'000.0 << "500-60000";
        // One second is too short. Near the start the end moves, from 11 to 12 seconds, and near
        // the end of the span the start moves, from 50 to 49.
        QTest::newRow("too short, near the start") << 10'000.0 << 11'000.0 << "10000-12000";
        QTest::newRow("too short, near the end") << 50'000.0 << 51'000.0 << "49000-51000";
        QTest::newRow("a point at the start") << 0.0 << 0.0 << "500-2500";
        QTest::newRow("a point at the end") << 60'000.0 << 60'000.0 << "58000-60000";
        // NaN stands for a time that is not there, and one such time is enough to have no
        // selection.
        QTest::newRow("no time") << qQNaN() << 20'000.0 << QString();
    }
    void twoTimesMakeASelection()
    {
        QFETCH(const double, one);
        QFETCH(const double, other);
        QTEST(textOf(selectBetween(one, other, SPAN)), "selection");
    }

    void aSpanOfOneSampleLeavesNoChoice()
    {
        // Two seconds would just hold the shortest selection, but nothing could be chosen, so
        // there is none. Half a second more is enough for one.
        QVERIFY(!selectBetween(0, 2000, {0, 2000}));
        QCOMPARE(textOf(selectBetween(1900, 1900, {0, 2500})), QStringLiteral("500-2500"));
    }

    void oneEndMovesAndTheOtherStays()
    {
        constexpr TimeRange SELECTION{10'000, 20'000};
        QCOMPARE(textOf(withStart(SELECTION, 5000, SPAN)), QStringLiteral("5000-20000"));
        QCOMPARE(textOf(withStart(SELECTION, -5000, SPAN)), QStringLiteral("500-20000"));
        // The moved start stops two seconds before the other end: 20000 - 2000 = 18000. It does
        // not push that end along, nor do the two change places.
        QCOMPARE(textOf(withStart(SELECTION, 30'000, SPAN)), QStringLiteral("18000-20000"));
        QCOMPARE(textOf(withEnd(SELECTION, 90'000, SPAN)), QStringLiteral("10000-60000"));
        QCOMPARE(textOf(withEnd(SELECTION, 0, SPAN)), QStringLiteral("10000-12000"));
    }
};

QTEST_GUILESS_MAIN(TimeSelectionTest)
#include "TimeSelectionTest.moc"
