/*
 * Checks thinnedRun, which cuts a run of samples down to what a plot can show. The long run proves
 * that lone spikes, a gap of NAN and both ends survive the cut, the short one that the line goes
 * on past the edges of the visible time.
 */
#include "charts/ChartSeries.h"

#include <QtTest>
#include <algorithm>
#include <cmath>

class ChartSeriesTest : public QObject {
    Q_OBJECT

private slots:
    void aThinnedLineShowsEveryPeakAndGap()
    {
        // The values cycle through 90, 91 and 92, so the 20 and the 100 set below are the only
        // spikes. An average, or every n-th sample, would lose them.
        std::vector<Sample> run;
        for (int i = 0; i < 100'000; ++i)
            run.push_back({i * SAMPLE_PERIOD_MS, 90.0 + i % 3});
        run[12'345].value = 20;
        run[77'777].value = 100;
        for (int i = 40'000; i < 41'000; ++i)
            run[i].value = NAN;
        const std::vector<Sample> line = thinnedRun(run, {0, run.back().ms}, 500);
        // That is four samples for each of the 500 asked for, down from 100'000.
        QVERIFY(line.size() <= 2000);
        QVERIFY(std::ranges::is_sorted(line, {}, &Sample::ms));
        QCOMPARE(line.front().ms, 0);
        QCOMPARE(line.back().ms, run.back().ms);
        for (const int peak : {12'345, 77'777})
            QVERIFY(std::ranges::count(line, run[peak].ms, &Sample::ms) == 1);
        QVERIFY(std::ranges::any_of(line, [](const Sample &sample) { return std::isnan(sample.value); }));
    }

    void aLineReachesBothEdges()
    {
        // No sample lies within 12 to 18 s. The neighbours at 10 and 20 s have to stay, or nothing
        // would be drawn.
        const std::vector<Sample> run{{0, 1}, {10'000, 2}, {20'000, 3}, {30'000, 4}};
        const std::vector<Sample> line = thinnedRun(run, {12'000, 18'000}, 500);
        QCOMPARE(line.size(), size_t(2));
        QCOMPARE(line.front().ms, 10'000);
        QCOMPARE(line.back().ms, 20'000);
        QVERIFY(thinnedRun(run, {12'000, 12'000}, 500).empty());
        QVERIFY(thinnedRun(run, {12'000, 18'000}, 0).empty());
    }
};

QTEST_GUILESS_MAIN(ChartSeriesTest)
#include "ChartSeriesTest.moc"
