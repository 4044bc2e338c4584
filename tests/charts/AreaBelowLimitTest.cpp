/*
 * Checks how areaBelowLimit() cuts runs of samples into areas below a limit, by writing the
 * corners of each area as text and comparing them with a table.
 */
#include "charts/AreaBelowLimit.h"

#include <QtTest>
#include <cmath>

class AreaBelowLimitTest : public QObject {
    Q_OBJECT

private slots:
    void theOutlineOfEachArea_data()
    {
        QTest::addColumn<QVector<double>>("values"); // one every 2 s
        QTest::addColumn<QString>("outlines");
        const auto row = [](const char *name, const QVector<double> &values, const char *outlines) {
            QTest::newRow(name) << values << outlines;
        };
        row("none", {60, 70, 60}, "");
        // From 70 to 50 the limit of 60 is met halfway, at 1000 ms. From 50 to 65 it is met after
        // 10/15 of 2000 ms, at 2000 + 1333 = 3333 ms.
        row("between two crossings", {70, 50, 65}, "1000,60 2000,50 3333,60");
        row("two", {70, 50, 70, 50, 70}, "1000,60 2000,50 3000,60; 5000,60 6000,50 7000,60");
        row("from the limit and back", {60, 50, 60}, "0,60 2000,50 4000,60");
        row("from the first sample to the last", {50, 40}, "0,50 2000,40");
        // The area ends at the last sample before the gap, with its own value of 40 and no corner
        // on the limit.
        row("until a value is missing", {50, 40, NAN, 50, 70}, "0,50 2000,40; 6000,50 7000,60");
    }
    void theOutlineOfEachArea()
    {
        QFETCH(QVector<double>, values);
        std::vector<Sample> samples;
        // The size before each insertion gives the time: 0, 2000, 4000 ms and so on.
        for (const double value : values)
            samples.push_back({static_cast<qint64>(samples.size()) * 2000, value});

        const ChartSeries area = areaBelowLimit({samples}, 60);
        QStringList outlines;
        QCOMPARE(area.runs.size(), area.lowerEdge.size());
        for (size_t i = 0; i < area.runs.size(); ++i) {
            QStringList points;
            for (const auto &[ms, value] : area.lowerEdge[i])
                points += QStringLiteral("%1,%2").arg(ms).arg(value);
            outlines += points.join(' ');
            // The upper and the lower edge must span the same time, or the shading would be
            // skewed.
            QCOMPARE(area.runs[i].front().ms, area.lowerEdge[i].front().ms);
            QCOMPARE(area.runs[i].back().ms, area.lowerEdge[i].back().ms);
        }
        QTEST(outlines.join("; "), "outlines");
    }

    void aPauseIsNotShaded()
    {
        const std::vector<Sample> before{{0, 50}, {2000, 50}};
        const std::vector<Sample> after{{100'000, 70}, {102'000, 50}};
        const ChartSeries area = areaBelowLimit({before, after}, 60);
        QCOMPARE(area.runs.size(), size_t(2));
        QCOMPARE(area.runs[0].back().ms, 2000);
        // Halfway from 70 at 100 s to 50 at 102 s. Nothing is drawn from 2000 ms to here, although
        // the values on both sides are joined by no sample.
        QCOMPARE(area.runs[1].front().ms, 101'000);
    }
};

QTEST_GUILESS_MAIN(AreaBelowLimitTest)
#include "AreaBelowLimitTest.moc"
