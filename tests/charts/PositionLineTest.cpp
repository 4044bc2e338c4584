/*
 * Checks what is drawn and counted from the samples of a position sensor: the line in the colours
 * of its risk, the time spent on each side, and the bands of restricted zones. Sensor stands in
 * for the real parameter: add() packs an angle and a risk into a sample, and restrict() appends a
 * setting with its monitor mode, supine width and zones. The tests hand spans of its samples, or
 * the sensor with its settings, to the functions under test.
 */
#include "charts/PositionLine.h"
#include "trend/catalogue/Channels.h"
#include "trend/catalogue/Parameters.h"

#include <QtTest>

using Orvane::MonitorMode;

namespace {

// findSpec is dereferenced unchecked, so the catalogue must know this channel and parameter.
struct Sensor : PositionParameter {
    Sensor() : PositionParameter(*findSpec(ChannelConstants::CHANNEL_ORVANE_ID, OrvaneConstants::ARF_ID)) {}

    void add(qint64 ms, qint8 angle, int risk)
    {
        // The angle fills the low eight bits and the risk those above. Without the cast to quint8
        // a negative angle would extend its sign over the risk: -20 has to become 236. An angle of
        // 9 with a risk of 100 is 25'609.
        samples.push_back({ms, takeSample(ms, risk << 8 | static_cast<quint8>(angle))});
    }
    void restrict(MonitorMode mode, int supineWidth, TimeRange time, const char *zones)
    {
        OrvaneSetting setting{};
        setting.startTimeMs = time.startMs;
        setting.endTimeMs = time.endMs;
        setting.monitorMode = mode;
        setting.supineWidth = supineWidth;
        // A bitset reads its text from the right, so "000001" sets zone 0 and "000110" zones 1 and
        // 2. The one entry holds for the whole time of the setting.
        setting.restrictedZones = {{time.startMs, time.endMs, std::bitset<6>(std::string(zones))}};
        orvaneSettingList.push_back(setting);
    }
};

} // namespace

class PositionLineTest : public QObject {
    Q_OBJECT

private slots:
    void aRiskThatComesAndGoesMakesNoMoreSeries()
    {
        Sensor sensor;
        for (int i = 0; i < 12; ++i)
            sensor.add(i * 2000, 9, i / 3 % 2 == 0 ? 0 : 100); // green, red, green, red
        sensor.add(30'000, 90, 100);

        // The spans point into sensor.samples, so all samples have to be added before this call; a
        // later add() could move them.
        const ChartSeriesList list =
            positionLine(sensor, {std::span(sensor.samples).first(12), std::span(sensor.samples).last(1)});
        QCOMPARE(list.size(), size_t(2));
        const auto runsOf = [](const ChartSeries &series) {
            QStringList runs;
            for (const std::span<const Sample> run : series.runs)
                runs += QStringLiteral("%1-%2").arg(run.front().ms).arg(run.back().ms);
            return runs.join(' ');
        };
        QCOMPARE(list[0].color, riskColor(0));
        // A run begins at the last sample of the colour before it, so that the line has no holes:
        // the samples at 12 to 16 s are green, but their run starts at 10 s.
        QCOMPARE(runsOf(list[0]), "0-4000 10000-16000");
        QCOMPARE(list[0].runs[0][0].value, 20.0); // 9 of 45 degrees
        QCOMPARE(list[1].color, riskColor(100));
        // The sample at 30 s stands alone in its span and still makes a run, with the same start
        // and end. It joins the red series instead of opening a third.
        QCOMPARE(runsOf(list[1]), "4000-10000 16000-22000 30000-30000");
        QCOMPARE(list[1].runs[2][0].value, 100.0); // at the edge
    }

    void timesOnEachSide()
    {
        Sensor sensor;
        QVERIFY(!sideTotals(sensor, {}).supine.totalMs);
        // Each sample counts for 2 s. Ten on the back, one on the right and twenty more on the
        // back give 20 + 40 s supine in two stays, on average 30 s.
        for (int i = 0; i < 10; ++i)
            sensor.add(i * 2000, 0, 0);
        sensor.add(20'000, 60, 0);
        for (int i = 11; i < 31; ++i)
            sensor.add(i * 2000, -20, 0);
        const SideTotals times = sideTotals(sensor, {sensor.samples});
        QCOMPARE(times.supine.totalMs, 60'000);
        QCOMPARE(times.supine.averageMs, 30'000);
        QCOMPARE(times.right.totalMs, 2000);
        QCOMPARE(times.left.totalMs, 0);
        // Without a stay there is no average, which is not the same as an average of 0.
        QVERIFY(!times.left.averageMs);

        // With a supine width of 10 the angle of -20 is no longer supine, and its twenty samples
        // count as 40 s on the left.
        sensor.restrict(MonitorMode::Three, 10, {0, 100'000}, "000000");
        QCOMPARE(sideTotals(sensor, {sensor.samples}).left.totalMs, 40'000);
    }

    void restrictedZonesStandWhereTheyAreOnTheChart_data()
    {
        QTest::addColumn<int>("mode");
        QTest::addColumn<QString>("bands");
        const auto row = [](int mode, const char *bands) { QTest::addRow("mode %d", mode) << mode << bands; };
        // The chart runs from 45 degrees on the right at the top to 45 on the left at the bottom.
        // With a supine width of 20 the right side takes 25 of these 90 degrees, 27.8 %, and the
        // back 40 of them, 44.4 %.
        row(3, "R 0.0+27.8, S 27.8+44.4, L 72.2+27.8");
        row(91, "R 0.0+27.8, S 27.8+44.4, L 72.2+27.8");
        row(4, "R 0.0+27.8, SR 27.8+22.2, SL 50.0+22.2, L 72.2+27.8");
        // Mode 5 halves both sides, 13.9 % each, where mode 4 halves the back.
        row(5, "R2 0.0+13.9, R1 13.9+13.9, S 27.8+44.4, L1 72.2+13.9, L2 86.1+13.9");
        row(7, "");
    }
    void restrictedZonesStandWhereTheyAreOnTheChart()
    {
        QFETCH(int, mode);
        Sensor sensor;
        sensor.restrict(static_cast<MonitorMode>(mode), 20, {1000, 9000}, "111111");
        QStringList bands;
        for (const RestrictedZoneBand &band : restrictedZoneBands(sensor, {0, 10'000}))
            bands += QStringLiteral("%1 %2+%3")
                         .arg(band.letters)
                         .arg(100 * band.top, 0, 'f', 1)
                         .arg(100 * band.height, 0, 'f', 1);
        QTEST(bands.join(", "), "bands");
    }

    void onlyZonesOfTheSpanAreShown()
    {
        Sensor sensor;
        // This setting ends just where the span begins, so its zone must not show. The next one is
        // cut from 5000 to 4000, the end of the span.
        sensor.restrict(MonitorMode::Three, 20, {0, 1000}, "000001");
        sensor.restrict(MonitorMode::Three, 45, {1000, 5000}, "000110");
        sensor.restrict(MonitorMode::Three, 20, {5000, 9000}, "000000");
        const std::vector<RestrictedZoneBand> bands = restrictedZoneBands(sensor, {1000, 4000});
        QCOMPARE(bands.size(), size_t(1));
        QCOMPARE(bands[0].side, Orvane::Position::SUPINE);
        QCOMPARE(bands[0].time.startMs, 1000);
        QCOMPARE(bands[0].time.endMs, 4000);
        QCOMPARE(bands[0].height, 1.0); // nothing is left for the right side
    }
};

QTEST_GUILESS_MAIN(PositionLineTest)
#include "PositionLineTest.moc"
