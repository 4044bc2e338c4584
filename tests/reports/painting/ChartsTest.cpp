// Charts with their figures, axes, events and lines, one below the other.
#include "reports/painting/Charts.h"
#include "Paper.h"
#include "charts/AreaBelowLimit.h"
#include "reports/painting/TextBlocks.h"

#include <cmath>

namespace {

// Milliseconds since the epoch, with the clock time read as UTC. The tests below expect labels
// such as 20:20, counted from this hour.
constexpr qint64 EVENING = 1709668800000; // 3/5/24 20:00:00
constexpr qint64 SECOND = 1000;
constexpr qint64 HOUR = 3600 * SECOND;
constexpr qint64 DAY = 24 * HOUR;

// Opens the first page as well, so a test can lay its charts at once. The header covers the same
// day as the chart of saturation().
ReportPages begin(DateTimeFormat format = {})
{
    ReportPages pages(
        {"St. Mary", "Adele Andersson", "MRN-12345", "Dr. Nunez", "Slept well", EVENING, EVENING + DAY},
        DateTimeFormatter(format));
    pages.newPage("Desaturation report");
    return pages;
}

const EventLegend LEGEND = {{EventSign::Flag, "Manual Event"}, {EventSign::Dot, "Artifact"}};

// The plain chart that the tests copy and change: a day long, from 80 to 100, with a legend but no
// lines or events. It is returned by value, so no change reaches another test.
ReportChart saturation()
{
    return {.header = ParamFigures{"SpO₂ (%)", Qt::black, highestLowestMean(98, 82, 94.6, 0)},
            .span = {EVENING, EVENING + DAY},
            .range = {80, 100},
            .legend = LEGEND};
}

// Where the Y axes begin on a page.
QString axesOf(const ReportPage &page)
{
    // A line of two points, both 11.5 mm from the left, is the Y axis at the left edge of the
    // plot. Its first point is the upper end, so the result lists the charts from their tops, in
    // the order drawn.
    QStringList tops;
    for (const LineMark &line : marksOf<LineMark>(page)) {
        if (line.points.size() == 2 && line.points[0].x() == 11.5 && line.points[1].x() == 11.5)
            tops += QString::number(line.points[0].y(), 'f', 1);
    }
    return tops.join(' ');
}

// The first and the last column of each line of a colour, at 300 dpi.
QString columnsOf(const ReportPage &page, QColor color)
{
    QStringList columns;
    for (const LineMark &line : marksOf<LineMark>(page)) {
        // 300 dots per inch are 11.811 per millimetre, and the content begins 71 dots into the
        // picture. The left edge of the plot, 11.5, becomes column 207, and the right edge, 203,
        // column 2469.
        const auto column = [](QPointF point) { return QString::number(qRound(71 + 11.811 * point.x())); };
        if (line.stroke.color == color)
            columns += column(line.points.first()) + '-' + column(line.points.last());
    }
    return columns.join(' ');
}

// Only the first page is returned, which is enough for a single chart on an otherwise empty page.
ReportPage pageOf(const ReportChart &chart)
{
    ReportPages pages = begin();
    layCharts(pages, {chart});
    return pages.finish()[0];
}

} // namespace

class ChartsTest : public QObject {
    Q_OBJECT

private slots:
    void chart();
    void chartsDownAPage();
    void sensorsDownAPage();
    void legendIsOnEachPage();
    void chartsBeginWhereTheyFit();
    void linesBreakWhereNothingWasMeasured();
    void denseLinesShowEveryPeak();
    void numbersBesideTheChart_data();
    void numbersBesideTheChart();
    void eachDateIsThatOfItsTime();
    void eachTimeIsItsOwn();
    void bothHalvesOfTheDay();
    void whatLiesOutsideIsCutOff();
    void lightColoursAreDarkOnPaper();
    void longTexts();
    void values();
    void otherSizes();
    void otherAxes();
    void hatchingFallsOrRises();
};

void ChartsTest::chart()
{
    ReportChart desaturation = saturation();
    desaturation.alertLines = {{88}};
    const Pdf pdf(paintPdf({pageOf(desaturation)}));
    pdf.look("chart");

    const std::vector<Word> words = pdf.words();
    // Gives the right edge of the word with this text, counting from 0. The index goes down only
    // on a match, because && skips the decrement for other words. A word that is not found gives
    // 0, which fails the comparisons below.
    const auto right = [&](const QString &text, int index) {
        for (const Word &word : words) {
            if (word.text == text && index-- == 0)
                return word.box.right();
        }
        return 0.0;
    };
    QVERIFY(std::abs(right("00:00", 0) - 137.3) < 0.5);
    QVERIFY(std::abs(right("3/6/24", 1) - 138.7) < 0.5); // the first is the header's
    // The numbers beside a chart from 80 to 100 go in steps of 4 and include 88 already. The alert
    // line has the same value, and the number must not be printed twice.
    QCOMPARE(std::count_if(words.begin(), words.end(), [](const Word &word) { return word.text == "88"; }),
             1);

    const QImage picture = pdf.picture(1);
    const auto isDark = [&](int column, int row) { return qGray(picture.pixel(column, row)) < 200; };
    // The Y axis runs from 54.6 to 81.6 mm, which is rows 716 to 1034 of the picture. The rows
    // just outside must be light, so a longer or shifted axis fails.
    QVERIFY(!isDark(206, 714) && isDark(206, 716) && isDark(206, 1034) && !isDark(206, 1036));
    // Row 907 is the alert line: 88 lies 12/20 of 27 mm below the top, at 70.8 mm. A solid line
    // would colour all 100 columns, so asking for more than 40 leaves room for the gaps between
    // dashes.
    int reddish = 0;
    for (int column = 300; column < 400; ++column)
        reddish += picture.pixelColor(column, 907).green() < 100;
    QVERIFY(reddish > 40); // dashed
}

void ChartsTest::chartsDownAPage()
{
    std::vector<ReportChart> charts(5, saturation());
    charts.front().beginsInterval = true;
    ReportPages pages = begin();
    layCharts(pages, charts);
    const std::vector<ReportPage> finished = pages.finish();
    Pdf(paintPdf(finished)).look("charts");
    QCOMPARE(finished.size(), size_t(2));
    // The charts stand 49.8 mm apart. The first page starts 6.5 mm lower than the second, since
    // only the first chart begins an interval and has its heading above it.
    QCOMPARE(axesOf(finished[0]), "61.1 110.9 160.7 210.5");
    QCOMPARE(axesOf(finished[1]), "54.6");
    for (const ReportPage &page : finished)
        QCOMPARE(findTexts(page, "Manual Event").size(), size_t(1));
}

void ChartsTest::sensorsDownAPage()
{
    const QColor orange(0xFF, 0x7D, 0x00);
    const std::vector<CircledFigure> figures = highestLowestMean(100, 55, 71.3, 0);
    // Four blocks in one row, two of them with a title of two lines, test the header at its
    // fullest. It pushes the axis down to 76.6 mm, against 54.6 for the plain chart.
    const FiguresRow header{{ParamFigures{"rSO₂ (%)", Qt::darkGreen, figures},
                             ParamFigures{"Δbase (%)\n(recalculated)", Qt::darkBlue, figures},
                             ParamFigures{"ΔSpO₂ (%)", Qt::darkMagenta, figures},
                             PlainFigure{"AUC\nbelow 60%", orange, "1234", "%·min"}},
                            "Kx 1 Left Forehead",
                            FiguresRow::Spacing::Wide};
    ReportChart sensor = saturation();
    sensor.header = header;
    sensor.alertLines = {{85, orange, false}};
    ReportPages pages = begin();
    layCharts(pages, std::vector<ReportChart>(4, sensor));
    const std::vector<ReportPage> finished = pages.finish();
    Pdf(paintPdf(finished)).look("chart-sensors");
    // With 68.3 mm for each chart only three fit, and the fourth starts the next page at the same
    // height as the first.
    QCOMPARE(axesOf(finished[0]), "76.6 144.9 213.2");
    QCOMPARE(axesOf(finished[1]), "76.6");
    for (const ReportPage &page : finished) {
        QCOMPARE(findTexts(page, "Artifact").size(), size_t(1));
        QCOMPARE(collisions(page).join('\n'), "");
    }
}

// Also below other content, and where the next chart has other events.
void ChartsTest::legendIsOnEachPage()
{
    // Three charts in a row share this legend, and the chart before them has another. A page must
    // show each legend in use once, not once for each chart, and show it again after a page break.
    ReportChart pulse = saturation();
    pulse.legend = {{EventSign::Downward, "Delta of 6 bpm"}};
    ReportPages pages = begin();
    pages.moveDown(60);
    layCharts(pages, {saturation(), pulse, pulse, pulse});
    const std::vector<ReportPage> finished = pages.finish();
    QCOMPARE(findTexts(finished[0], "Artifact").size(), size_t(1));
    QCOMPARE(findTexts(finished[0], "Delta of 6 bpm").size(), size_t(1));
    QCOMPARE(findTexts(finished[1], "Delta of 6 bpm").size(), size_t(1));
}

void ChartsTest::chartsBeginWhereTheyFit()
{
    struct Place {
        double y;
        bool beginsInterval;
        size_t pages;
    };
    // Each pair encloses the last position at which a chart still fits. The plain one fits at 200
    // but not at 201. The heading of an interval needs 6.5 mm more, which moves the limit to
    // between 192 and 195.
    for (const Place &place : {Place{200, false, 1}, {201, false, 2}, {192, true, 1}, {195, true, 2}}) {
        ReportChart chart = saturation();
        chart.beginsInterval = place.beginsInterval;
        ReportPages pages = begin();
        laySeparator(pages); // something above
        pages.moveTo(0, place.y);
        layCharts(pages, {chart});
        QCOMPARE(pages.finish().size(), place.pages);
    }
}

void ChartsTest::linesBreakWhereNothingWasMeasured()
{
    std::vector<Sample> samples;
    // Makes 301 samples, two seconds apart, with both ends included. Numbers 0 to 149 have the
    // value 50, the rest 70.
    for (qint64 ms = EVENING; ms <= EVENING + 600 * SECOND; ms += 2 * SECOND)
        samples.push_back({ms, ms < EVENING + 300 * SECOND ? 50.0 : 70.0});
    const std::span<const Sample> all(samples);
    ReportChart chart = saturation();
    chart.span = {EVENING, EVENING + 600 * SECOND};
    chart.range = {0, 100};
    // The two runs leave out sample 150, so nothing is measured between 298 and 302 seconds. Those
    // times are columns 1330 and 1345, where the first line ends and the second begins. Only the
    // first run lies below the limit of 60, so the shading must end at 1330 too.
    chart.layers = {areaBelowLimit({all.first(150), all.subspan(151)}, 60), {.color = 0x0000FF}};
    chart.layers[0].color = 0xFF7D00;
    chart.layers[1].runs = {all.first(150), all.subspan(151)};
    const ReportPage page = pageOf(chart);
    QCOMPARE(columnsOf(page, Qt::blue), "207-1330 1345-2469");
    const std::vector<AreaMark> areas = marksOf<AreaMark>(page);
    const auto shaded = std::find_if(areas.begin(), areas.end(),
                                     [](const AreaMark &area) { return area.fill == QColor(0xFF7D00); });
    QVERIFY(shaded != areas.end());
    QCOMPARE(qRound(71 + 11.811 * shaded->points.boundingRect().right()), 1330);

    // A value that is not a number breaks the line inside a run as well. Sample 100 stands at 200
    // seconds, so the line ends at 198 (column 953) and resumes at 202 (column 968).
    samples[100].value = NAN;
    chart.layers = {{.color = 0x0000FF, .runs = {all}}};
    QCOMPARE(columnsOf(pageOf(chart), Qt::blue), "207-953 968-2469");

    // The runs refer to the samples and do not copy them, so this change reaches the chart without
    // setting its layers again. Sample 101 now stands alone between two gaps, as a line that
    // begins and ends in column 968.
    samples[102].value = NAN;
    const ReportPage withDot = pageOf(chart);
    QCOMPARE(columnsOf(withDot, Qt::blue), "207-953 968-968 983-2469");
    // A line without length could vanish when painted, so the picture is checked too. Row 875 is
    // the middle of the plot.
    const QColor dot = Pdf(paintPdf({withDot})).picture(1).pixelColor(968, 875); // 50 on a scale to 100
    QVERIFY(dot.blue() > dot.red() + 50);
}

void ChartsTest::denseLinesShowEveryPeak()
{
    std::vector<Sample> samples;
    for (qint64 ms = EVENING; ms < EVENING + DAY; ms += 2 * SECOND)
        samples.push_back({ms, 95});
    ReportChart chart = saturation();
    chart.layers = {{.color = 0x0000FF, .runs = {samples}}};
    // Lays the chart anew on each call and so sees the samples as they are at that moment. That
    // works because the layer refers to them. If there is no blue line, the empty polygon fails
    // the first check on its size.
    const auto points = [&] {
        for (const LineMark &line : marksOf<LineMark>(pageOf(chart))) {
            if (line.stroke.color == Qt::blue)
                return line.points;
        }
        return QPolygonF();
    };
    // All 43,200 samples are equal, so two points are enough to draw them.
    QCOMPARE(points().size(), 2); // level

    // Every other sample drops to 94, so the line goes up and down throughout. The two outliers
    // are single samples and would be lost if the line were thinned by simply skipping some.
    for (size_t i = 0; i < samples.size(); i += 2)
        samples[i].value = 94;
    samples[10'000].value = 82;
    samples[30'001].value = 99;
    // Allows about two points for each dot of the plot's width, however many samples there are.
    QVERIFY(points().size() < 2 * PLOT_DOTS + 2);
    const QImage picture = Pdf(paintPdf({pageOf(chart)})).picture(1);
    const auto isBlue = [&](int column, int row) {
        const QColor dot = picture.pixelColor(column, row);
        return dot.blue() > dot.red() + 50;
    };
    // Sample 10,000 lies 20,000 seconds into the day, which is column 730, and 82 lies at row
    // 1003. The spike must reach that far but no further, and must not spread to the columns
    // beside it.
    QVERIFY(isBlue(730, 1000) && !isBlue(730, 1006) && !isBlue(725, 1000)); // 82
    QVERIFY(isBlue(1776, 733) && !isBlue(1776, 726) && !isBlue(1784, 733)); // 99
}

void ChartsTest::numbersBesideTheChart_data()
{
    QTest::addColumn<double>("low");
    QTest::addColumn<double>("high");
    QTest::addColumn<int>("decimals");
    QTest::addColumn<double>("alert");
    QTest::addColumn<QString>("numbers"); // from the top
    // An alert of -1 lies outside each of these ranges and so adds no number. The range is divided
    // into five equal steps, which gives six numbers.
    QTest::newRow("percent") << 0.0 << 100.0 << 0 << -1.0 << "100 80 60 40 20 0";
    QTest::newRow("narrow") << 93.0 << 99.0 << 0 << -1.0 << "99 97.8 96.6 95.4 94.2 93";
    // The alert takes the place of 80, which is 8 away, rather than 100, which is 12 away.
    QTest::newRow("alert in place of the nearest") << 0.0 << 100.0 << 0 << 88.0 << "100 88 60 40 20 0";
    // The number at the end of the range stays, so 82 is added between 84 and 80 and the column
    // has seven entries.
    QTest::newRow("alert beside the lowest") << 80.0 << 100.0 << 0 << 82.0 << "100 96 92 88 84 82 80";
    QTest::newRow("temperature") << 35.5 << 38.0 << 1 << 36.4 << "38.0 37.5 37.0 36.4 36.0 35.5";
    // Decimals go when all numbers are whole. In the last row one decimal suffices although two
    // are allowed, and 7.0 keeps its zero to match the others.
    QTest::newRow("whole temperatures") << 35.0 << 40.0 << 1 << -1.0 << "40 39 38 37 36 35";
    QTest::newRow("two decimals") << 7.0 << 7.5 << 2 << -1.0 << "7.5 7.4 7.3 7.2 7.1 7.0";
}

void ChartsTest::numbersBesideTheChart()
{
    QFETCH(double, low);
    QFETCH(double, high);
    QFETCH(int, decimals);
    QFETCH(double, alert);
    QFETCH(QString, numbers);
    ReportChart chart = saturation();
    chart.range = {low, high};
    chart.decimals = decimals;
    chart.alertLines = {{alert}};
    const ReportPage page = pageOf(chart);
    std::vector<TextMark> beside = marksOf<TextMark>(page);
    // Leaves only the text to the left of the plot and near its height, which runs from 54.6 to
    // 81.6 mm. This drops the header, the legend and the times below.
    std::erase_if(beside, [](const TextMark &mark) {
        return mark.box.right() > 9.3 || mark.box.top() < 50 || mark.box.bottom() > 84;
    });
    // Marks come in the order they were drawn, which need not be from top to bottom.
    std::sort(beside.begin(), beside.end(),
              [](const TextMark &a, const TextMark &b) { return a.start.y() < b.start.y(); });
    QStringList texts;
    for (const TextMark &mark : beside)
        texts += mark.text;
    QCOMPARE(texts.join(' '), numbers);
    QCOMPARE(collisions(page).join('\n'), "");
}

void ChartsTest::eachDateIsThatOfItsTime()
{
    ReportChart chart = saturation();
    // Twelve days in six steps put a label on every second day, still at 20:00.
    chart.span.endMs = EVENING + 12 * DAY;
    const ReportPage page = pageOf(chart);
    QStringList dates;
    for (const TextMark &mark : marksOf<TextMark>(page)) {
        // Two slashes make a date, and the height leaves out those in the page header. The footer
        // is drawn last, so its date is the last one found.
        if (mark.text.count('/') == 2 && mark.start.y() > 80)
            dates += mark.text;
    }
    dates.removeLast(); // the footer's
    QCOMPARE(dates.join(' '), "3/5/24 3/7/24 3/9/24 3/11/24 3/13/24 3/15/24 3/17/24");
}

void ChartsTest::eachTimeIsItsOwn()
{
    ReportChart chart = saturation();
    // The second label stands a sixth of the span after the start. Two hours from a full hour need
    // no seconds. A start at 42 seconds does, and so does a span of 7203 seconds, whose step is
    // 1200.5. Half an hour gives steps of five minutes, also written with seconds.
    for (const auto &[startMs, endMs, second] :
         {std::tuple(EVENING, EVENING + 2 * HOUR, "20:20"),
          std::tuple(EVENING + 42 * SECOND, EVENING + 42 * SECOND + 2 * HOUR, "20:20:42"),
          std::tuple(EVENING, EVENING + 2 * HOUR + 3 * SECOND, "20:20:00"),
          std::tuple(EVENING, EVENING + HOUR / 2, "20:05:00")}) {
        chart.span = {startMs, endMs};
        QCOMPARE(findTexts(pageOf(chart), second).size(), size_t(1));
    }
}

void ChartsTest::bothHalvesOfTheDay()
{
    ReportPages pages = begin({DateFormatEnum::M_D_YY, TimeFormatEnum::TwelveHour});
    layCharts(pages, {saturation()});
    const ReportPage page = pages.finish()[0];
    // A day in steps of four hours has each of these times once. 08:00 PM is not asked for,
    // because the day begins and ends with it.
    for (const char *time : {"12:00 AM", "12:00 PM", "04:00 AM", "04:00 PM"})
        QCOMPARE(findTexts(page, time).size(), size_t(1));
    QCOMPARE(collisions(page).join('\n'), "");
}

void ChartsTest::whatLiesOutsideIsCutOff()
{
    ReportChart chart = saturation();
    // Only the third sample lies within both the span and the range. The others are an hour too
    // early, too high at 120, and six hours too late, so the line between them has to be cut at
    // the edges.
    const std::vector<Sample> samples = {
        {EVENING - HOUR, 50}, {EVENING + HOUR, 120}, {EVENING + 2 * HOUR, 90}, {EVENING + 30 * HOUR, 90}};
    chart.layers = {{.color = 0x0000FF, .runs = {samples}},
                    {.mark = ChartMark::Markers, .color = 0x0000FF, .width = 12, .runs = {samples}}};
    // The event a millisecond before the start is dropped, while those exactly at the start and at
    // the end are kept.
    chart.events = {
        {EventSign::Dot, EVENING - 1}, {EventSign::Dot, EVENING}, {EventSign::Dot, EVENING + DAY}};
    const ReportPage page = pageOf(chart);
    const QRectF plot(11.5, 54.6, 191.5, 27);
    int lines = 0;
    for (const Mark &mark : page) {
        const LineMark *line = std::get_if<LineMark>(&mark);
        if (line && line->stroke.color == QColor(Qt::blue)) {
            // The small margin allows for rounding where the line is cut at the edge.
            QVERIFY(plot.adjusted(-0.01, -0.01, 0.01, 0.01).contains(extentOf(mark)));
            ++lines;
        }
    }
    QCOMPARE(lines, 1);
    QCOMPARE(marksOf<EllipseMark>(page).size(),
             size_t(3 + 1 + 1 + 2)); // figures, a sample, the legend, events
}

void ChartsTest::lightColoursAreDarkOnPaper()
{
    const std::vector<Sample> samples = {{EVENING, 90}, {EVENING + DAY, 90}};
    ReportChart chart = saturation();
    chart.header = ParamFigures{"Lime", QColor(0x94, 0xE9, 0x02), highestLowestMean(98, 82, 94.6, 0)};
    chart.layers = {{.color = 0x94E902, .runs = {samples}}};
    chart.alertBars = {{EVENING + HOUR, "E", QColor(0x94, 0xE9, 0x02)}};
    const ReportPage page = pageOf(chart);
    const QColor ink = findTexts(page, "Lime").at(0).style.color;
    // The lime given has a grey value of 167, too light for white paper. The ink must be below 128
    // and still have nearly the same hue, so a reader can match it with the screen.
    QVERIFY(qGray(ink.rgb()) < 128);
    QVERIFY(std::abs(ink.hue() - QColor(0x94, 0xE9, 0x02).hue()) < 3);
    // The figures, the letter of the alert bar and the line must all get the very same ink, not
    // each its own darkening.
    for (const char *text : {"98", "E"})
        QCOMPARE(findTexts(page, text).at(0).style.color, ink);
    QCOMPARE(columnsOf(page, ink), "207-2469");
}

void ChartsTest::longTexts()
{
    ReportChart chart = saturation();
    chart.header = ParamFigures{"A parameter of a device of tomorrow (mmol/l)", Qt::black,
                                highestLowestMean(9999, 100, 1234.5, 1, "Et ")};
    chart.legend = EventLegend(9, {EventSign::Bar, "Instantaneous SpO₂ ≤ 88%"});
    // Copied before the first chart is told to begin an interval, so the second has the same long
    // legend but no heading.
    ReportChart pressure = chart;
    pressure.header =
        FiguresRow{{StackedFigures{"NIBP (mmHg)",
                                   {Qt::darkRed, Qt::darkBlue},
                                   {{"Highest", {"182", "101"}}, {"Lowest", {"88", "--"}}}},
                    ParamFigures{"Mean arterial pressure", Qt::black, highestLowestMean(NAN, NAN, NAN, 0)}}};
    // The legend equals the one above and would otherwise not be printed a second time on the
    // page.
    pressure.repeatsLegend = true;
    chart.beginsInterval = true;
    chart.span.endMs = pressure.span.endMs = EVENING + 12 * DAY;
    // Written-out dates and times with AM or PM make the labels below the axis wide as well.
    ReportPages pages = begin({DateFormatEnum::DD_B_YYYY, TimeFormatEnum::TwelveHour});
    layCharts(pages, {chart, pressure});
    const ReportPage page = pages.finish()[0];
    Pdf(paintPdf({page})).look("chart-hard");
    QCOMPARE(collisions(page).join('\n'), "");
}

void ChartsTest::values()
{
    QCOMPARE(valueText(NAN, 0), "--");
    QCOMPARE(valueText({}, 1), "--");
    QCOMPARE(valueText(97.46, 1), "97.5");
    QCOMPARE(valueText(7.1, 2), "7.1");
    // 96.5 is an exact tie and goes to the even number, not up to 97.
    QCOMPARE(valueText(96.5, 0), "96");
    QCOMPARE(labelWithUnit("PI", {}), "PI");
    // Both ranges are negative, yet the common one reaches up to 0 and not just to -2.
    const ValueRange range = commonRange({{-20, -10}, {-5, -2}});
    QVERIFY(range.low == -20 && range.high == 0);
}

// Height, width and numbers beside the chart.
void ChartsTest::otherSizes()
{
    // These pages collect all five sizes for the picture. The measuring is done on a page with one
    // chart only, from pageOf.
    ReportPages pages = begin();
    QStringList sizes;
    for (const ChartSize size : {ChartSize::Big, ChartSize::Small, ChartSize::XSmall, ChartSize::ZazudavBig,
                                 ChartSize::ZazudavSmall}) {
        ReportChart chart = saturation();
        chart.size = size;
        // Makes the numbers easy to recognise: whether the range is cut into five, three or two
        // steps, each one is 0 or ends in 000.
        chart.range = {0, 30000};
        layCharts(pages, {chart});
        const ReportPage page = pageOf(chart);
        for (const LineMark &line : marksOf<LineMark>(page)) {
            if (line.points[0].x() == 11.5 && line.points[1].x() == 11.5)
                sizes += QString::number(line.points[1].y() - line.points[0].y());
        }
        // The longest line that starts at the left edge gives the width of the plot.
        double right = 0;
        for (const LineMark &line : marksOf<LineMark>(page)) {
            if (line.points[0].x() == 11.5)
                right = std::max(right, line.points[1].x());
        }
        const std::vector<TextMark> texts = marksOf<TextMark>(page);
        const auto numbers = std::count_if(texts.begin(), texts.end(), [](const TextMark &text) {
            return text.text == "0" || text.text.endsWith("000");
        });
        // Completes the entry that the Y axis began, giving height, width and count, as in
        // 27x191.5:6.
        sizes.back() += QStringLiteral("x%1:%2").arg(right - 11.5).arg(numbers);
    }
    Pdf(paintPdf(pages.finish())).look("chart-sizes");
    QCOMPARE(sizes.join(' '), "27x191.5:6 22x191.5:4 15x191.5:3 30x172.5:6 15x172.5:3");
}

void ChartsTest::otherAxes()
{
    ReportChart chart = saturation();
    chart.size = ChartSize::ZazudavBig;
    chart.span.endMs = EVENING + 3 * HOUR / 2;
    chart.alertLines = {{.value = 88, .isValueAtEnd = true}};
    chart.eventCount = 1;
    const double timesBelowEvents = boxOfText(pageOf(chart), "20:15").top();
    QCOMPARE(findTexts(pageOf(chart), "1 EVENT").size(), size_t(1));
    chart.eventCount.reset();
    // The row with the number of events takes 3.6 mm and pushes the times down by as much.
    // QCOMPARE allows for the rounding of such a difference.
    QCOMPARE(timesBelowEvents - boxOfText(pageOf(chart), "20:15").top(), 3.6);

    chart.timeLabels = TimeLabels::Elapsed;
    const ReportPage page = pageOf(chart);
    Pdf(paintPdf({page})).look("chart-elapsed");
    // Times count from the start of the chart, in steps of 15 minutes. The hour is written only
    // once it is reached.
    for (const char *text : {"00:00", "15:00", "1:15:00", "1:30:00"})
        QCOMPARE(findTexts(page, text).size(), size_t(1));
    // The plot of this size is 172.5 mm wide, so the value stands to the right of it and not among
    // the numbers on the left.
    QVERIFY(boxOfText(page, "88").left() > 11.5 + 172.5);
    QCOMPARE(collisions(page).join('\n'), "");

    const size_t signs = marksOf<LineMark>(page).size();
    chart.timeLabels = TimeLabels::None;
    const ReportPage bare = pageOf(chart);
    QCOMPARE(findTexts(bare, "15:00").size(), size_t(0));
    // Without times their marks on the axis go too, so fewer lines remain.
    QVERIFY(marksOf<LineMark>(bare).size() < signs);
}

void ChartsTest::hatchingFallsOrRises()
{
    // Y grows downwards on the page, so a line that rises to the right has a negative slope.
    for (const auto &[hatching, slope] :
         {std::pair(Canvas::Hatching::Rising, -1.0), std::pair(Canvas::Hatching::Falling, 1.0)}) {
        Canvas canvas;
        canvas.hatch({10, 20, 8, 4}, 2, {}, hatching);
        const std::vector<LineMark> lines = marksOf<LineMark>(canvas.page());
        // Diagonals meet 8 + 4 = 12 mm of edge from corner to corner. In steps of 2, five of them
        // lie between the corners, at 2, 4, 6, 8 and 10.
        QCOMPARE(lines.size(), size_t(5));
        for (const LineMark &line : lines) {
            const QPointF way = line.points[1] - line.points[0];
            QCOMPARE(way.y() / way.x(), slope);
            QVERIFY(QRectF(10, 20, 8, 4).contains(line.points.boundingRect()));
        }
    }
}

PAPER_TEST_MAIN(ChartsTest)

#include "ChartsTest.moc"
