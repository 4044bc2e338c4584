/*
 * Checks gasBlocks, which turns the samples of two gases into one line that swings between a high
 * and a low value, block by block. Each test builds its gases with steady(), changes single
 * samples where it needs extremes, and compares the runs that come back. They cover the width of a
 * block, the extremes within it, a gas whose partner is missing, and plots with nothing to draw.
 */
#include "charts/GasBlocks.h"

#include <QtTest>
#include <cmath>

namespace {

constexpr qint64 HOUR_MS = 3'600'000;

// One sample every 2 s; those of a time range alone.
std::vector<Sample> steady(qint64 startMs, qint64 endMs, double value)
{
    // The end is included: 0 to 14'000 gives 8 samples, not 7.
    std::vector<Sample> samples;
    for (qint64 ms = startMs; ms <= endMs; ms += SAMPLE_PERIOD_MS)
        samples.push_back({ms, value});
    return samples;
}

} // namespace

class GasBlocksTest : public QObject {
    Q_OBJECT

private slots:
    // 16 of 900 pixels are 1536 s of a day.
    void pausesMoveNothing()
    {
        // All hours but the last stop 22 s before the next one begins, so each must come back as a
        // run of its own. The blocks have to start anew with each run, or the pauses would shift
        // them.
        std::vector<std::vector<Sample>> hours;
        for (int hour = 0; hour < 24; ++hour)
            hours.push_back(steady(hour * HOUR_MS, (hour + 1) * HOUR_MS - (hour < 23 ? 22'000 : 2000), 38));
        const SampleRuns gas(hours.begin(), hours.end());
        const ChartSeries line = gasBlocks(gas, gas, {0, 24 * HOUR_MS}, 900);
        QCOMPARE(line.runs.size(), hours.size());
        for (size_t hour = 0; hour < hours.size(); ++hour) {
            // A block has 8 points, two highs and two lows with both ends of each. An hour of 3578
            // s holds two blocks of 1536 s, and the 506 s that remain have room for one high and
            // one low, which are 4 points.
            QCOMPARE(line.runs[hour].size(),
                     size_t(8 + 8 + 4)); // the last third of a block is high and low once
            QCOMPARE(line.runs[hour].front().ms, hours[hour].front().ms);
            // Point 8 is the first of the second block, so the difference is the length of one
            // block.
            QCOMPARE(line.runs[hour][8].ms - line.runs[hour][0].ms, 1'536'000);
            QCOMPARE(line.runs[hour].back().ms, hours[hour].back().ms);
        }
    }

    void aBlockSwingsBetweenTheExtremesOfItsTime()
    {
        // Of four samples each, because the plot is so wide.
        std::vector<Sample> higher = steady(0, 14'000, 38);
        // Samples 0 to 3 make the first block, with 41 as its highest and 0 as its lowest value.
        // In the second the NAN is passed over, which leaves 38 as the highest, and 1 is the
        // lowest.
        std::vector<Sample> lower = steady(0, 14'000, 2);
        higher[1].value = 41;
        higher[5].value = NAN;
        lower[3].value = 0;
        lower.erase(lower.begin() + 4); // the others keep their times
        // After the erasure index 4 is the sample at 10 s, no longer the one at 8 s. Blocks must
        // therefore go by time and not by index, as the two gases now differ in length.
        lower[4].value = 1;
        const ChartSeries line = gasBlocks({higher}, {lower}, {0, 14'000}, 800);
        QCOMPARE(line.runs.size(), size_t(1));
        const std::vector<Sample> expected{{0, 41},      {2000, 41},   {2000, 0},   {4000, 0},
                                           {4000, 41},   {6000, 41},   {6000, 0},   {8000, 0},
                                           {8000, 38},   {10'000, 38}, {10'000, 1}, {12'000, 1},
                                           {12'000, 38}, {14'000, 38}, {14'000, 1}, {14'000, 1}};
        QCOMPARE(line.runs[0].size(), expected.size());
        for (size_t i = 0; i < expected.size(); ++i) {
            QCOMPARE(line.runs[0][i].ms, expected[i].ms);
            QCOMPARE(line.runs[0][i].value, expected[i].value);
        }
    }

    void aGasWithoutItsPartnerIsStillSeen()
    {
        // The gases never overlap, and 40 s without either lie between them. Hence there are two
        // runs, and each swings between values of the one gas it has.
        const std::vector<Sample> expired = steady(0, 60'000, 38);
        const std::vector<Sample> inspired = steady(100'000, 110'000, 1);
        const ChartSeries line = gasBlocks({expired}, {inspired}, {0, 200'000}, 800);
        QCOMPARE(line.runs.size(), size_t(2));
        QCOMPARE(line.runs[0].front().value, 38.0);
        QCOMPARE(line.runs[0].back().value, 38.0);
        QCOMPARE(line.runs[1].front().value, 1.0);
    }

    void aPlotOfNoSizeIsEmpty()
    {
        // No width, no time and no samples must each end in an empty list of runs.
        const std::vector<Sample> gas = steady(0, 60'000, 38);
        QVERIFY(gasBlocks({gas}, {gas}, {0, 60'000}, 0).runs.empty());
        QVERIFY(gasBlocks({gas}, {gas}, {5000, 5000}, 800).runs.empty());
        QVERIFY(gasBlocks({}, {}, {0, 60'000}, 800).runs.empty());
    }
};

QTEST_GUILESS_MAIN(GasBlocksTest)
#include "GasBlocksTest.moc"
