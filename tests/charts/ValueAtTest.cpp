/*
 * Checks sampleAt, which finds the sample that belongs to a pressed time, or none. Continuous
 * parameters answer only within a run, spot checks within a reach of 3000 ms around each sample.
 * All rows search the same three runs.
 */
#include "charts/ValueAt.h"
#include "trend/catalogue/Channels.h"
#include "trend/catalogue/Parameters.h"

#include <QtTest>

class ValueAtTest : public QObject {
    Q_OBJECT

private slots:
    void aPressFindsWhatWasMeasuredThere_data()
    {
        QTest::addColumn<bool>("isSpotCheck");
        QTest::addColumn<qint64>("ms");
        QTest::addColumn<double>("value"); // 0: none
        const auto row = [](bool isSpotCheck, qint64 ms, double value) {
            QTest::addRow("%s at %lld", isSpotCheck ? "spot check" : "continuous", ms)
                << isSpotCheck << ms << value;
        };
        row(false, -1, 0);
        row(false, 0, 1);
        row(false, 600, 1);
        // Halfway between two samples the later one wins, here and at 34'000.
        row(false, 1000, 2);
        row(false, 2000, 2);
        row(false, 2600, 0); // in the gap
        // Only 600 ms from the next sample, yet none is found, because the time lies outside of
        // both runs.
        row(false, 9400, 0);
        row(false, 10'600, 3);
        row(false, 12'001, 0);
        // The sample is 3900 ms away, so the 3000 ms do not limit a search within a run.
        row(false, 33'900, 5); // the device measures every 8 seconds now
        row(false, 34'000, 6);
        row(true, -3000, 1);
        row(true, -3001, 0);
        // The reach includes its end: 5000 is exactly 3000 ms after the sample at 2000. At 5500
        // the neighbours are 3500 and 4500 ms away, too far on both sides.
        row(true, 5000, 2);
        row(true, 5500, 0);
        row(true, 7000, 3);
        row(true, 15'000, 4);
        row(true, 15'001, 0);
    }
    void aPressFindsWhatWasMeasuredThere()
    {
        QFETCH(bool, isSpotCheck);
        QFETCH(qint64, ms);
        Parameter param(*findSpec(ChannelConstants::CHANNEL_TANDEL_ID, TandelConstants::SPO2_ID));
        param.isSpotCheckParam = isSpotCheck;
        const std::vector<Sample> before{{0, 1}, {2000, 2}};
        const std::vector<Sample> after{{10'000, 3}, {12'000, 4}};
        const std::vector<Sample> rarely{{30'000, 5}, {38'000, 6}};
        const std::optional<Sample> sample = sampleAt(param, {before, after, rarely}, ms, 3000);
        // No sample has the value 0, so it can stand for none.
        QTEST(sample ? sample->value : 0, "value");
        QVERIFY(!sampleAt(param, {}, ms, 3000));
    }
};

QTEST_GUILESS_MAIN(ValueAtTest)
#include "ValueAtTest.moc"
