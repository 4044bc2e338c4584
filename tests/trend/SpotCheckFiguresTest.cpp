/*
 * Runs two data-driven tests: one derives the value and level of a gauge from a single stored
 * sample, the other collects the part of a trend that a screening compared. Each slot ending in
 * _data fills a table, and Qt Test then calls the slot of the same name once per row, where QFETCH
 * takes the inputs and QTEST compares a result with the named column. Parameters and checks are
 * built anew for each row, so rows do not influence each other.
 */
#include "trend/SpotCheckFigures.h"
#include "trend/catalogue/Channels.h"
#include "trend/catalogue/Parameters.h"

#include <QtTest>

using namespace TandelConstants;

class SpotCheckFiguresTest : public QObject {
    Q_OBJECT

private slots:
    void gaugeHasValueAndLevel_data()
    {
        QTest::addColumn<int>("gauge");
        QTest::addColumn<double>("stored");
        QTest::addColumn<double>("value");
        QTest::addColumn<GaugeLevel>("level");
        using enum GaugeLevel;
        QTest::newRow("at the end of low") << PI_QUALITY_ID << 0.5 << 0.5 << Low;
        QTest::newRow("at the beginning of medium") << PI_QUALITY_ID << 0.51 << 0.51 << Medium;
        QTest::newRow("at the end of medium") << SIGNAL_STABILITY_ID << 0.75 << 0.75 << Medium;
        QTest::newRow("high") << SIGNAL_STABILITY_ID << 0.76 << 0.76 << High;
        // A descending gauge is turned round before it is graded: 0.3 is read as 1 - 0.3 = 0.7,
        // above the 0.5 that ends low and below the 0.75 that ends medium.
        QTest::newRow("descending, medium") << INTERFERENCE_ID << 0.3 << 0.7 << Medium;
        QTest::newRow("descending, high") << INTERFERENCE_ID << 0.1 << 0.9 << High;
        QTest::newRow("descending, low") << SENSOR_PLACEMENT_ID << 0.6 << 0.4 << Low;
        // NaN reads as 0 and Low even on a descending gauge, where turning round a stored 0 would
        // give 1.
        QTest::newRow("not measured") << INTERFERENCE_ID << qQNaN() << 0.0 << Low;
    }
    void gaugeHasValueAndLevel()
    {
        QFETCH(int, gauge);
        QFETCH(double, stored);
        const auto param = createParam(ChannelConstants::CHANNEL_TANDEL_ID, gauge);
        param->samples = {{0, stored}};
        // A cast to a reference throws std::bad_cast if the parameter was not created as a gauge.
        const auto &parameter = dynamic_cast<const GaugeParameter &>(*param);
        QTEST(gaugeValue(parameter), "value");
        QTEST(gaugeLevel(parameter), "level");
    }

    void screeningComparedOneStretch_data()
    {
        QTest::addColumn<int>("offset");
        QTest::addColumn<std::vector<int>>("invalid");
        QTest::addColumn<QString>("compared");
        const std::vector<int> none;
        QTest::newRow("all valid") << 3 << none << "3 4 5 6 7 ";
        // Offset 3 and size 5 span positions 3 to 7, from which 5 drops out.
        QTest::newRow("invalid before and in it") << 3 << std::vector{1, 5} << "3 4 6 7 ";
        QTest::newRow("beyond the last sample") << 10 << none << "10 11 ";
        QTest::newRow("outside") << 250 << std::vector{1} << "";
    }
    void screeningComparedOneStretch()
    {
        QFETCH(int, offset);
        QFETCH(std::vector<int>, invalid);
        CCHDSpotCheck screening;
        screening.postductalCorrelationOffset = offset;
        screening.postductalCorrelationWindowSize = 5;
        Parameter trend(*findCCHDSpec(CCHDSpotCheckConstants::TREND_POSTDUCTAL_SPO2_ID));
        // The offset counts the missing positions too: without 1, the value 3 is stored at index
        // 2, yet offset 3 must still begin at it.
        trend.gaps = invalid;
        for (int i = 0; i < 12; ++i) {
            if (std::ranges::find(invalid, i) == invalid.end())
                trend.addDataPoint(0, i, SAMPLE_PERIOD_MS); // worth its place in the record
        }
        QString compared;
        for (const Sample &sample : comparedStretch(screening, trend))
            compared += QStringLiteral("%1 ").arg(sample.value);
        QTEST(compared, "compared");
    }
};

Q_DECLARE_METATYPE(GaugeLevel)
QTEST_APPLESS_MAIN(SpotCheckFiguresTest)
#include "SpotCheckFiguresTest.moc"
