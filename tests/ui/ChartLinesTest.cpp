// What a chart of 12 by 5 pixels draws. A pixel stands for a second and for a unit of the value.
#include "ui/ChartLines.h"

#include <QPainter>
#include <QtTest>
#include <cmath>

namespace {

constexpr int WIDTH = 12;
constexpr int HEIGHT = 5;
// In milliseconds: 31,536,000,000, more than 32 bits hold. Samples this far away show whether
// lines are cut at the edges of the chart without losing their place.
constexpr qint64 YEAR = 365 * 24 * 3'600'000LL;

// Makes a series that owns its samples. Each inner vector is a run, and nothing is drawn between
// one run and the next.
ChartSeries series(ChartMark mark, double width, std::vector<std::vector<Sample>> runs)
{
    ChartSeries made{.mark = mark, .width = width};
    made.setOwnRuns(std::move(runs));
    return made;
}

// Paints the chart into a transparent image and turns it into text, a line for each row of pixels
// from the top. A value of 4.5 therefore shows in the first line and 0.5 in the last.
QString draw(const ChartSeriesList &list)
{
    ChartLines chart;
    chart.setSize({WIDTH, HEIGHT});
    for (const auto &[edge, value] :
         {std::pair("from", 0), {"to", WIDTH * 1000}, {"low", 0}, {"high", HEIGHT}})
        chart.setProperty(edge, value);
    chart.setSeries(list);
    QImage image(WIDTH, HEIGHT, QImage::Format_ARGB32_Premultiplied);
    image.fill(Qt::transparent);
    QPainter painter(&image);
    painter.setRenderHint(QPainter::Antialiasing);
    chart.paint(&painter);

    QStringList lines;
    for (int y = 0; y < HEIGHT; ++y) {
        lines += QString();
        // A pixel counts from about two fifths of full cover. Half a pixel at the end of a line is
        // thus seen, while the faint rim of smoothing is not.
        for (int x = 0; x < WIDTH; ++x)
            lines.back() += qAlpha(image.pixel(x, y)) > 100 ? QLatin1Char('#') : QLatin1Char('.');
    }
    return lines.join(QLatin1Char('\n'));
}

} // namespace

class ChartLinesTest : public QObject {
    Q_OBJECT

private slots:
    void drawsWhatIsInSight_data()
    {
        QTest::addColumn<ChartSeriesList>("list");
        QTest::addColumn<QString>("picture");

        const std::vector<Sample> level{{-YEAR, 2.5}, {YEAR, 2.5}};
        QTest::newRow("line between samples years away")
            << ChartSeriesList{series(ChartMark::Line, 1, {level})}
            << "............\n............\n############\n............\n............";
        QTest::newRow("thick line between them")
            << ChartSeriesList{series(ChartMark::Line, 3, {level})}
            << "............\n############\n############\n############\n............";
        // A gap comes from a value that is not a number or from the end of a run. The piece from
        // 4.5 to 6.5 s covers half of pixel 4, all of 5 and half of 6, hence three marks.
        QTest::newRow("line with gaps")
            << ChartSeriesList{series(ChartMark::Line, 1,
                                      {{{0, 4.5}, {1500, 4.5}, {2000, NAN}, {4500, 4.5}, {6500, 4.5}},
                                       {{9500, 4.5}, {99'000, 4.5}}})}
            << "##..###..###\n............\n............\n............\n............";
        QTest::newRow("band") << [&] {
            ChartSeriesList list{
                series(ChartMark::Band, 1, {{{-YEAR, 4}, {6000, 4}}, {{9000, 4}, {YEAR, 4}}}),
                series(ChartMark::Band, 1, {{{-YEAR, 2}, {6000, 2}}, {{9000, 2}, {YEAR, 2}}})};
            // The second series only lends its samples as the lower edge. Its own runs are cleared
            // so that it draws no band itself, which leaves the rows between 2 and 4.
            list[0].lowerEdge = list[1].runs;
            list[1].runs.clear();
            return list;
        }() << "............\n######...###\n######...###\n............\n............";
        // Markers are 3 pixels wide around their sample. The one at -0.5 s reaches from -2 to 1
        // and so still shows in pixel 0; the one at 14 s begins at 12.5, out of sight.
        QTest::newRow("markers, one of them beyond the edge")
            << ChartSeriesList{series(ChartMark::Markers, 3,
                                      {{{-500, 2.5}, {5500, 2.5}, {9500, NAN}, {14'000, 2.5}}})}
            << "............\n#...###.....\n#...###.....\n#...###.....\n............";
        // Uprights take the full height whatever their value. Those at 2.3 and 2.6 s share pixel 2
        // and look like one.
        QTest::newRow("uprights") << ChartSeriesList{series(ChartMark::Uprights, 1,
                                                            {{{-YEAR, 0}, {2300, 0}, {2600, 0}, {8000, 0}}})}
                                  << "..#.....#...\n..#.....#...\n..#.....#...\n..#.....#...\n..#.....#...";

        // A thousand samples fall on each pixel. However they are thinned out, the single peak at
        // 7.5 s must remain.
        std::vector<Sample> dense;
        for (int i = 0; i < 12'000; ++i)
            dense.push_back({i, i == 7500 ? 5. : 0.5});
        QTest::newRow("one high sample among thousands")
            << ChartSeriesList{series(ChartMark::Line, 1, {dense})}
            << ".......#....\n.......#....\n.......#....\n.......#....\n############";
        // The level changes by 0.2 every 1.5 s, too little to colour a neighbouring row.
        for (Sample &sample : dense)
            sample.value = sample.ms % 3000 < 1500 ? 2.4 : 2.6;
        QTest::newRow("thousands that waver by less than a pixel")
            << ChartSeriesList{series(ChartMark::Line, 1, {dense})}
            << "............\n............\n############\n............\n............";
    }
    void drawsWhatIsInSight()
    {
        QFETCH(ChartSeriesList, list);
        QFETCH(QString, picture);
        const QString drawn = draw(list);
        // Prints the drawn picture from a new line, so that its rows stand below each other in the
        // log.
        QVERIFY2(drawn == picture, qPrintable(QLatin1Char('\n') + drawn));
    }
};

QTEST_MAIN(ChartLinesTest)
#include "ChartLinesTest.moc"
