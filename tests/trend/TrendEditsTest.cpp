/*
 * Checks that adding a cut keeps a list of time ranges sorted and merges those that overlap or
 * share an end. Each row adds one cut to a fresh list of two and compares the whole list.
 */
#include "trend/TrendEdits.h"

#include <QtTest>

Q_DECLARE_METATYPE(std::vector<TimeRange>)
Q_DECLARE_METATYPE(TimeRange)

class TrendEditsTest : public QObject {
    Q_OBJECT

private slots:
    // Into 10 to 20 and 30 to 40.
    void aCutJoinsThoseThatItTouches_data()
    {
        QTest::addColumn<TimeRange>("cut");
        QTest::addColumn<std::vector<TimeRange>>("cuts");
        using Cuts = std::vector<TimeRange>;
        QTest::newRow("before all") << TimeRange{0, 5} << Cuts{{0, 5}, {10, 20}, {30, 40}};
        // One unit remains free on either side, and that is enough to keep the three apart. A
        // shared end, as with 10 in the next row, joins them.
        QTest::newRow("between") << TimeRange{21, 29} << Cuts{{10, 20}, {21, 29}, {30, 40}};
        QTest::newRow("up to the next") << TimeRange{5, 10} << Cuts{{5, 20}, {30, 40}};
        QTest::newRow("from the former") << TimeRange{40, 50} << Cuts{{10, 20}, {30, 50}};
        QTest::newRow("over the gap") << TimeRange{15, 35} << Cuts{{10, 40}};
        QTest::newRow("over both") << TimeRange{0, 50} << Cuts{{0, 50}};
        // A cut that is already covered must change nothing.
        QTest::newRow("within one") << TimeRange{12, 20} << Cuts{{10, 20}, {30, 40}};
    }
    void aCutJoinsThoseThatItTouches()
    {
        QFETCH(const TimeRange, cut);
        QFETCH(const std::vector<TimeRange>, cuts);
        std::vector<TimeRange> result{{10, 20}, {30, 40}};
        addCut(result, cut);
        QCOMPARE(result, cuts);
    }
};

QTEST_GUILESS_MAIN(TrendEditsTest)
#include "TrendEditsTest.moc"
