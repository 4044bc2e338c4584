/*
 * Checks how chartRange chooses the lowest and highest value of a chart from a stored range, the
 * range of the data and the scale of the parameter. A stored range holds as long as the data fits
 * into it; otherwise the data decides, with a margin and within the limits of the scale. A last
 * test checks that the limits of temperatures follow the chosen unit.
 */
#include "charts/ValueRange.h"
#include "trend/catalogue/Channels.h"
#include "trend/catalogue/Parameters.h"

#include <QtTest>

using Range = std::optional<ValueRange>;
// Columns of test data travel in a QVariant, which has to know their type.
Q_DECLARE_METATYPE(Range)
Q_DECLARE_METATYPE(ValueScale)

class ValueRangeTest : public QObject {
    Q_OBJECT

private slots:
    void theChartShowsTheStoredRangeOrAllData_data()
    {
        QTest::addColumn<Range>("stored");
        QTest::addColumn<Range>("data");
        QTest::addColumn<ValueScale>("scale");
        QTest::addColumn<double>("low");
        QTest::addColumn<double>("high");
        const auto row = [](const char *name, Range stored, Range data, const ValueScale &scale, double low,
                            double high) { QTest::newRow(name) << stored << data << scale << low << high; };
        const ValueScale percent{{0, 100}, 0};
        const ValueScale celsius{{20, 50}, 1};
        const ValueScale fine{{0, 20}, 2};
        row("nothing stored", {}, {{20, 60}}, percent, 0, 100);
        row("data inside", {{40, 100}}, {{81, 98}}, percent, 40, 100);
        // The data replaces the stored range and gets a margin of 2 on both sides: 20 to 60
        // becomes 18 to 62. In the next row 34.2 is 36.2 less 2, so the stored 36 plays no part.
        row("data below", {{30, 50}}, {{20, 60}}, percent, 18, 62);
        row("data above", {{36, 38}}, {{36.2, 38.9}}, celsius, 34.2, 40.9);
        // With the margin this would be -1 to 101, which the limits cut to 0 to 100.
        row("near the limits", {{30, 50}}, {{1, 99}}, percent, 0, 100);
        // The low end is -3 less the margin of 2, so the half in -3.5 is rounded upwards, also
        // below zero.
        row("a negative half", {{0, 10}}, {{-3.5, 5}}, {{-100, 100}, 0}, -5, 7);
        // The height must be at least 3, the last argument of chartRange. In the next row 99 to
        // 102 is cut at 100, as the limit comes before the height.
        row("too narrow", {{50, 50}}, {{50, 50}}, percent, 49, 52);
        row("too narrow at a limit", {{100, 100}}, {{100, 100}}, percent, 99, 100);
        row("small steps", {{5, 6}}, {{4.55, 6}}, fine, 4.25, 6.4); // counted by 10, widened by 0.1
        row("no data", {{40, 60}}, {}, percent, 40, 60);
        // Without data a range of no height is not widened, but gives way to the limits.
        row("no data, no height", {{50, 50}}, {}, percent, 0, 100);
        // The last flag of the scale lets the data pass its limits, and no margin is added.
        row("no known limits", {}, {{-5, 250}}, {{0, 100}, 0, true}, -5, 250);
        row("all beyond the limits", {{0, 100}}, {{110, 130}}, percent, 0, 100);
    }
    void theChartShowsTheStoredRangeOrAllData()
    {
        QFETCH(Range, stored);
        QFETCH(Range, data);
        QFETCH(ValueScale, scale);
        const ValueRange range = chartRange(stored, data, scale, 3);
        QTEST(range.low, "low");
        QTEST(range.high, "high");
    }

    void temperaturesKeepToTheirUnit()
    {
        const auto param = createParam(ChannelConstants::CHANNEL_TEMP_ID, TemperatureConstants::TEMP_ID);
        param->setUnit(ParamUnit::DEGREES_CELSIUS);
        // 80 and 110 degrees Fahrenheit are 26.67 and 43.33 degrees Celsius, shown with one
        // decimal.
        QCOMPARE(trendViewScale(*param).limits.low, 26.7);
        QCOMPARE(trendViewScale(*param).limits.high, 43.3);
        param->setUnit(ParamUnit::DEGREES_FARENHEIT);
        QCOMPARE(trendViewScale(*param).limits.low, 80.0);
        QCOMPARE(trendViewScale(*param).limits.high, 110.0);
    }
};

QTEST_GUILESS_MAIN(ValueRangeTest)
#include "ValueRangeTest.moc"
