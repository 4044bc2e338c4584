// Histograms beside each other, beside tables, and with a bar for each sensor.
#include "reports/painting/Histograms.h"
#include "Paper.h"
#include "reports/painting/Charts.h"

#include <cmath>

namespace {

// Each test builds its pages anew through this, so no marks carry over from one test to the next.
// The page may hold texts of its own before anything is laid on it, which is why axes() counts
// them first.
ReportPages begin()
{
    ReportPages pages({}, DateTimeFormatter());
    pages.newPage("Percent times report");
    return pages;
}

// A bar for each whole value, as binned reports have them.
Histogram distribution(const QString &title, ValueRange range, QColor color, double mean)
{
    // Whatever the title says, the amounts are in per cent and the axis ends at 22. That is also
    // the peak of the curve below, so the bar at the mean is as high as the axis.
    Histogram histogram{title, range, 22, false, color, "%"};
    for (double value = range.low; value <= range.high; ++value) {
        const double amount = 22 * std::exp(-std::pow((value - mean) / 4, 2));
        // Cuts off the tails of the bell curve. At 11 from the mean the amount is 0.0114 and still
        // gets a bar, at 12 it is 0.0027 and gets none. Around a mean of 94 in the range 70 to
        // 100, bars from 83 to 100 remain.
        if (amount > 0.01)
            histogram.bars.push_back({{value, value + 1}, amount});
    }
    return histogram;
}

// All tables are copies of one another and all rows read the same, so how much room a group takes
// depends on the two counts alone.
TableGroup tablesOf(int tables, int rows)
{
    const TableRow row{{"98", "12.34%"}};
    return {"",
            "",
            {"Value", "% Time"},
            {{17, 3.6, 9, true, Qt::black, Qt::AlignRight | Qt::AlignBottom}, {15, 3.6}},
            std::vector<TableGroup::Member>(tables, {"", std::vector<TableRow>(rows, row), "98.70%"})};
}

// By their fill, from left to right.
std::vector<QRectF> barsOf(const ReportPage &page, QColor color)
{
    // Nothing is sorted here: boxes keep the order of the page's marks, one histogram after the
    // other. Other boxes with the same fill would be found too, so a test needs a colour that
    // tells its bars apart.
    std::vector<QRectF> bars;
    for (const BoxMark &mark : marksOf<BoxMark>(page)) {
        if (mark.fill == color)
            bars.push_back(mark.box);
    }
    return bars;
}

} // namespace

// Qt Test runs the private slots one by one and calls axes() once for each row of axes_data(). The
// tests share no fields.
class HistogramsTest : public QObject {
    Q_OBJECT

private slots:
    void axes_data();
    void axes();
    void bars();
    void numbersStandBelowTheirBars();
    void besideTables();
    void positions();
    void sensors();
};

// The expected texts are in the order of the marks: first the amounts from the top down, then the
// values from left to right.
void HistogramsTest::axes_data()
{
    QTest::addColumn<double>("highestValue");
    QTest::addColumn<int>("decimals");
    QTest::addColumn<double>("highest");
    QTest::addColumn<bool>("hasTimes");
    QTest::addColumn<QStringList>("texts");
    QTest::newRow("whole values") << 100. << 0 << 100. << false
                                  << QStringList{"100", "80", "60", "40", "20", "0",
                                                 "0",   "20", "40", "60", "80", "100"};
    // The axis of amounts is cut into five equal steps, here 7 / 5 = 1.4. One decimal does not
    // turn the whole values into "2.0".
    QTest::newRow("one decimal") << 10. << 1 << 7. << false
                                 << QStringList{"7", "5.6", "4.2", "2.8", "1.4", "0",
                                                "0", "2",   "4",   "6",   "8",   "10"};
    // Amounts are seconds when they are times: 360000 s are 100 hours, and a fifth of them is
    // 20:00:00.
    QTest::newRow("times") << 100. << 0 << 360000. << true
                           << QStringList{"100:00:00", "80:00:00", "60:00:00", "40:00:00",
                                          "20:00:00",  "00:00:00", "0",        "20",
                                          "40",        "60",       "80",       "100"};
    // With nothing to divide into steps, a single "0" is expected for the amounts instead of six
    // equal labels.
    QTest::newRow("no time at all") << 100. << 0 << 0. << false
                                    << QStringList{"0", "0", "20", "40", "60", "80", "100"};
}

void HistogramsTest::axes()
{
    QFETCH(double, highestValue);
    QFETCH(int, decimals);
    QFETCH(double, highest);
    QFETCH(bool, hasTimes);
    ReportPages pages = begin();
    // Texts that stand on the page before the histogram. Its own come after them, so cutting off
    // this many from the front leaves the labels of the axes.
    const size_t frame = marksOf<TextMark>(pages.page()).size();
    layHistograms(pages, {{"", {0, highestValue}, highest, hasTimes, Qt::black, "", decimals}});
    QStringList texts;
    for (const TextMark &mark : marksOf<TextMark>(pages.page()))
        texts += mark.text;
    texts.erase(texts.begin(), texts.begin() + frame);
    QTEST(texts, "texts");
    QCOMPARE(collisions(pages.page()).join('\n'), "");
}

void HistogramsTest::bars()
{
    ReportPages pages = begin();
    // From 40 to 240 with both ends included, this makes 201 bars, hence the indexes 201 and 402
    // for the first bars of the second and third histogram.
    Histogram pulse{"PR bpm", {40, 240}, 10, false, Qt::darkBlue};
    for (int value = 40; value <= 240; ++value)
        pulse.bars.push_back({{double(value), value + 1.0}, 5});
    layHistograms(pages, {pulse, pulse, pulse});
    const std::vector<QRectF> bars = barsOf(pages.page(), Qt::darkBlue);
    QCOMPARE(bars.size(), size_t(3 * 201));
    QVERIFY(std::all_of(bars.begin(), bars.end(), [](const QRectF &bar) { return bar.width() > 0.1; }));
    // Each bar is 5 on an axis up to 10, so this is half the height of the plot.
    QCOMPARE(bars[0].height(), 17.1);
    QCOMPARE(bars[0].left(), 15 + 11.34);
    QCOMPARE(bars[201].left() - bars[0].left(), 106.0); // beside it
    QCOMPARE(bars[201].bottom(), bars[0].bottom());
    QVERIFY(bars[402].top() > bars[0].bottom()); // below it
    QVERIFY(pages.y() > bars[402].bottom());
    QCOMPARE(collisions(pages.page()).join('\n'), "");

    // From 9.0 to 10.9, though the axis ends at 10.0.
    ReportPages others = begin();
    layHistograms(others,
                  {{"Zorb", {1, 10}, 60, false, Qt::blue, "g/dL", 1, {{{9, 10}, 40}, {{10, 11}, 60}}}});
    const std::vector<QRectF> whole = barsOf(others.page(), Qt::blue);
    // The last bar reaches from 10 to 11 and must not be cut off where the axis ends.
    QCOMPARE(whole[1].width(), whole[0].width());

    ReportPages pale = begin();
    layHistograms(pale, {{"EtSEV", {0, 10}, 60, false, QColor(0xFC, 0xF0, 0x62)}});
    // The colour itself has a lightness of (252 + 98) / 2 / 255 = 0.69, so a title painted in it
    // unchanged would fail.
    QVERIFY(findTexts(pale.page(), "EtSEV").at(0).style.color.lightnessF() < 0.5); // legible on white
}

// Whole values below the middle of their bar, others below where it begins.
void HistogramsTest::numbersStandBelowTheirBars()
{
    for (const int decimals : {0, 1}) {
        ReportPages pages = begin();
        Histogram histogram{"", {0, 100}, 1, false, Qt::blue, "", decimals, {{{80, 81}, 1}}, false};
        layHistograms(pages, {histogram});
        // Amounts end at 1 here, so the first "80" on the page is the label of the value and not
        // one of the amounts.
        const QRectF bar = barsOf(pages.page(), Qt::blue).at(0);
        const double middle = findTexts(pages.page(), "80").at(0).box.center().x();
        QVERIFY(std::abs(middle - (decimals ? bar.left() : bar.center().x())) < 0.01);
    }
}

void HistogramsTest::besideTables()
{
    ReportPages pages = begin();
    // The colours differ so that barsOf() finds the bars of one report alone, as the last check
    // does with the blue ones.
    const std::pair<Histogram, TableGroup> reports[] = {
        {distribution("SpO₂ %", {70, 100}, Qt::red, 94), tablesOf(3, 10)},
        {distribution("PI", {0, 20}, Qt::blue, 3), tablesOf(1, 3)},
        {distribution("Zorb g/dL", {0, 25}, Qt::black, 12), tablesOf(2, 10)},
        {distribution("PR bpm", {41, 120}, QColor(0x00, 0x7A, 0x22), 70), tablesOf(6, 10)}};
    for (const auto &[histogram, tables] : reports)
        layHistogramWithTables(pages, histogram, tables);
    const std::vector<ReportPage> finished = pages.finish();
    Pdf(paintPdf(finished)).look("histograms-tables");
    QCOMPARE(finished.size(), size_t(2));
    for (const ReportPage &page : finished) {
        QCOMPARE(collisions(page).join('\n'), "");
        // tablesOf() passes no such text; the layout adds the line itself and has to keep room for
        // it above the end of the content.
        for (const TextMark &total : findTexts(page, "Total"))
            QVERIFY(total.box.bottom() < CONTENT_END);
    }
    // Its table is shorter than the histogram.
    QVERIFY(boxOfText(finished[0], "Zorb g/dL").top() > barsOf(finished[0], Qt::blue).at(0).bottom());
}

void HistogramsTest::positions()
{
    const auto sides = [](const QString &title, double highest, const QStringList &labels) {
        Histogram histogram{title, {0, 8}, highest, false, QColor(0x00, 0x64, 0x9B)};
        histogram.isFilled = false;
        const double amounts[] = {0.9, 0.02, 0.4};
        // The bars lie at 1 to 2, 4 to 5 and 7 to 8, the last one ending with the range. With a
        // highest amount of 620 they are 558, 12.4 and 248 high.
        for (int i = 0; i < 3; ++i)
            histogram.bars.push_back({{3.0 * i + 1, 3.0 * i + 2}, amounts[i] * highest, labels[i]});
        return histogram;
    };
    ReportPages pages = begin();
    layCharts(pages, {{.header = ParamFigures{"Position"}, .span = {0, 1}, .range = {0, 1}}});
    // The chart's span begins at 0 ms, and the test's main sets the time zone to UTC, so its date
    // reads 1/1/70 on every machine. The histograms have to start below it.
    const double date = findTexts(pages.page(), "1/1/70").back().box.bottom();
    layHistogramRow(pages, {sides("Total Time (minutes)", 620,
                                  {"LEFT\n10h 55m 23s", "SUPINE\n12m 10s", "RIGHT\n11h 48m 20s"}),
                            sides("% Time", 100, {"LEFT\n90%", "SUPINE\n2%", "RIGHT\n40%"})});
    const double end = pages.y();
    const ReportPage page = pages.finish()[0];
    Pdf(paintPdf({page})).look("histograms-positions");
    QCOMPARE(collisions(page).join('\n'), "");
    QVERIFY(boxOfText(page, "% Time").top() > date);
    // Labels are split at the line break into texts of their own. They share one height, although
    // one bar is 45 times as high as the other.
    QCOMPARE(boxOfText(page, "SUPINE").top(), boxOfText(page, "LEFT").top());
    QVERIFY(boxOfText(page, "12m 10s").bottom() < end);
    // Two of three bars in each of the two histograms are white inside.
    QCOMPARE(barsOf(page, Qt::white).size(), size_t(4)); // the lowest bars are full
}

void HistogramsTest::sensors()
{
    // Initials and numbers make up the short label. Without a pod and a sensor, the parameter's
    // own label takes their place.
    QCOMPARE(shortSensorLabel("Pod 1", "Sensor 2", "rSO₂"), "P1S2");
    QCOMPARE(shortSensorLabel("", "", "SpO₂"), "SpO₂");
    QCOMPARE(histogramTitle("Pod 2", "Sensor 1", "rSO₂"), "Pod 2-Sensor 1 rSO₂");

    SensorHistogram histogram{"rSO₂ Range", {{0, 30}}, 7200};
    for (int low = 30; low < 100; low += 10)
        histogram.ranges.push_back({double(low), low + 10.0});
    for (int i = 0; i < 4; ++i) {
        // Each sensor starts with a bar for 120 to 130, which is not among the histogram's ranges.
        histogram.sensors.push_back({QStringLiteral("P1S%1").arg(i + 1), {{{120, 130}, 100}}});
        // Sensors take every other range, starting with their own index, so neighbours in a range
        // vary. The fourth gets 3600, 5400 and, in the last range, 6300 + 900 = 7200, exactly the
        // highest amount.
        for (int range = i; range < std::ssize(histogram.ranges); range += 2)
            histogram.sensors.back().bars.push_back({histogram.ranges[range], 900.0 * range + 300 * i});
    }
    ReportPages pages = begin();
    pages.text(QPointF(0, 60), "A table", {});
    pages.moveTo(0, 210); // where it finds no room
    layHistogram(pages, histogram);
    // Far above the 210 set before: the histogram moved to a new page by itself, which is why the
    // second page is looked at below.
    QCOMPARE(pages.y(), 41 + 2 + 46.8);
    const ReportPage page = pages.finish()[1];
    Pdf(paintPdf({page})).look("histogram-sensors");
    QCOMPARE(collisions(page).join('\n'), "");

    const std::vector<QRectF> bars = barsOf(page, Qt::black);
    const std::vector<TextMark> labels = findTexts(page, "P1S4");
    for (const TextMark &label : labels) {
        // A label belongs to the bar whose centre is less than 0.2 to its side. Black letters may
        // stand outside of the black bar, those in another colour have to lie within it.
        const bool isInBar = std::any_of(bars.begin(), bars.end(), [&](const QRectF &bar) {
            return std::abs(bar.center().x() - label.box.center().x()) < 0.2 &&
                   (label.style.color == Qt::black || bar.contains(label.box.center()));
        });
        QVERIFY(isInBar);
    }
    // The range from 30 to 40 is labelled with its last whole value, 39. The label must begin less
    // than 1 below the foot of the bars.
    const QRectF axis = boxOfText(page, "30-39");
    QVERIFY(axis.top() > bars.front().bottom() && axis.top() < bars.front().bottom() + 1);
}

PAPER_TEST_MAIN(HistogramsTest)

#include "HistogramsTest.moc"
