/*
 * Checks how parameters are created from the catalogue and how their samples become texts, gaps
 * and figures against a baseline or limit. createParam picks the class and fills in the
 * catalogue's values; changeFromBaseline and amountBelowLimit work on runs of samples without a
 * parameter.
 */
#include "trend/PositionSensor.h"
#include "trend/RegionalOximetry.h"
#include "trend/catalogue/Parameters.h"

#include <QtTest>

using namespace TandelConstants;

class ParameterTest : public QObject {
    Q_OBJECT

private slots:
    void whitePrintsAsBlack_data()
    {
        QTest::addColumn<int>("id");
        QTest::addColumn<quint32>("color");
        QTest::addColumn<quint32>("onWhite");
        // White would vanish on white paper and becomes black. Other colours stay, unless the
        // catalogue gives one for white, as in the last row.
        QTest::newRow("white") << SPO2_ID << 0xFFFFFFu << 0u;
        QTest::newRow("colour") << ZORB_ID << 0xFF0000u << 0xFF0000u;
        QTest::newRow("own colour on white") << DARNT_ID << 0xFFFF00u << 0xB4A71Cu;
    }
    void whitePrintsAsBlack()
    {
        QFETCH(int, id);
        const auto param = createParam(1, id);
        QTEST(param->color, "color");
        QTEST(param->colorWhiteBackground, "onWhite");
    }

    void theCatalogueChoosesTheClass()
    {
        QVERIFY(std::dynamic_pointer_cast<PositionParameter>(createParam(11, OrvaneConstants::ARF_ID)));
        const auto param = std::dynamic_pointer_cast<GaugeParameter>(createParam(1, INTERFERENCE_ID));
        QVERIFY(param);
        QCOMPARE(param->dataIncrement, std::optional(0.1));
        QVERIFY(!param->dataAscending);
        // A number that the catalogue lacks gives a null pointer.
        QVERIFY(!createParam(1, 155));
        QCOMPARE(createParam(1, ZORB_LOA_ID)->largestPossibleValue, 255.0); // the catalogue gives it none
    }

    void valuesAsText()
    {
        const auto zorb = createParam(1, ZORB_ID);
        QCOMPARE(zorb->currentValueStr(), QStringLiteral("--"));
        zorb->currentValue = 97.46;
        QCOMPARE(zorb->currentValueStr(), QStringLiteral("97.5"));

        CustomManualParameter pain;
        pain.valueToLabelMap = {{QStringLiteral("2"), QStringLiteral("Moderate")}};
        QCOMPARE(pain.getValueLabel(QStringLiteral("2")), QStringLiteral("Moderate"));
        QCOMPARE(pain.getValueLabel(QStringLiteral("3")), QStringLiteral("3"));
    }

    void gapsFollowTheSortedSamples()
    {
        const auto param = createParam(1, SPO2_ID);
        for (const qint64 second : {100, 102, 110, 0, 2})
            param->samples.push_back({second * 1000, 97});
        // findGaps needs the samples in order. Sorted they are 0, 2, 100, 102 and 110 s, so gaps
        // lie before index 2 and index 4, while steps of 2 s are none.
        param->sortDataPoints();
        param->findGaps();
        QCOMPARE(param->gaps, (std::vector{2, 4}));
    }

    void changeFromABaseline()
    {
        // In percent of 50 these are -20, 0, no value and 20.4, which is rounded to 20. The mean
        // is taken from the rounded values and leaves out the NaN: (-20 + 0 + 20) / 3 = 0.
        const std::vector<Sample> samples{{0, 40}, {2000, 50}, {4000, qQNaN()}, {6000, 60.2}};
        const auto change = changeFromBaseline({samples}, 50);
        QVERIFY(change);
        QCOMPARE(change->runs[0].size(), size_t(4));
        QCOMPARE(change->runs[0][0].value, -20.0);
        QVERIFY(qIsNaN(change->runs[0][2].value));
        QCOMPARE(change->stats.lowest, -20.0);
        QCOMPARE(change->stats.highest, 20.0);
        QCOMPARE(change->stats.mean(), 0.0);

        const std::span all(samples);
        QCOMPARE(changeFromBaseline({all.first(1), all.last(1)}, 50)->runs.size(), size_t(2));

        // No result for a baseline of 0, nor below for a run that holds nothing but NaN.
        QVERIFY(!changeFromBaseline({samples}, 0));
        QVERIFY(!changeFromBaseline({std::span(samples).subspan(2, 1)}, 50));
    }

    void areaUnderTheLimit()
    {
        // Each sample counts for 2 s whatever its time, here 0 for all: 60 samples, 10 below the
        // limit, give 60 * 10 * 2 / 60 = 20.
        const std::vector<Sample> twoMinutes(60, {0, 40});
        QCOMPARE(amountBelowLimit({twoMinutes}, 50), std::optional(20.0));
        const std::vector<Sample> mixed{{0, 40}, {2000, 45}, {4000, qQNaN()}, {6000, 55}};
        // (10 + 5) * 2 / 60 = 0.5; the NaN and the value above the limit add nothing.
        QCOMPARE(amountBelowLimit({mixed}, 50), std::optional(0.5));
        const std::vector<Sample> tenDays(432'000, {0, 0});
        // The sum would be 720'000, so this is the upper bound.
        QCOMPARE(amountBelowLimit({tenDays}, 50), std::optional(9999.0));
        QVERIFY(!amountBelowLimit({mixed}, 0));
        QVERIFY(!amountBelowLimit({}, 50));
    }
};

QTEST_GUILESS_MAIN(ParameterTest)
#include "ParameterTest.moc"
