// One document with every block of the reports in every state, from a recording with every sensor. Look at
// its pages: build/dev/pictures/paper-sample-*.png
#include "Paper.h"
#include "charts/AreaBelowLimit.h"
#include "charts/GasBlocks.h"
#include "model/TrendLoader.h"
#include "reports/computation/BinnedTimes.h"
#include "reports/painting/Charts.h"
#include "reports/painting/Histograms.h"
#include "reports/painting/TextBlocks.h"
#include "support/FullRecording.h"
#include "trend/catalogue/Channels.h"
#include "trend/catalogue/Parameters.h"
#include "trend/catalogue/RegOxCatalogue.h"

#include <cmath>

using namespace ChannelConstants;

namespace {

// layWindows gives its charts an event for each entry of this legend, at a minute that follows
// from the entry's place. A new entry or another order therefore moves the marks on that page too.
const EventLegend ALARMS = {{EventSign::Flag, "Manual Event"},  {EventSign::Downward, "Alarm Low"},
                            {EventSign::Upward, "Alarm High"},  {EventSign::Invalid, "Invalid"},
                            {EventSign::Bar, "Low Confidence"}, {EventSign::Dot, "Artifact"}};

// Writes a full recording into a temporary folder and reads it back the way a download is read.
// The folder is deleted on return, so the input that is returned has to stand without its files.
ReportInput load()
{
    const QTemporaryDir folder;
    writeTavrekDownload(folder.path(), fullRecording({}));
    ReportInput input;
    input.trend = loadTrend(folder.path()).trend;
    // The header and the window both span the recording from end to end, so the figures cover the
    // same time as the page header names.
    input.header.span = {input.trend->startMs, input.trend->endMs};
    input.window.range = input.header.span;
    return input;
}

// Takes the recording through parameter sections into charts, histograms and tables. Each lay
// method adds to the same m_pages, and lay() closes them. Curves, their figures and some of the
// histograms come from the recording. Event times, tables and summary texts are set by hand, so
// that states appear which the recording need not contain.
class SampleDocument {
public:
    SampleDocument()
        : m_input(load()), m_span(m_input.header.span),
          m_pages({"St. Mary", "Peggy Lindholm-Østergaard", "MRN-12345", "Dr. Nunez",
                   "Came from the operating room at noon, was turned every second hour", m_span.startMs,
                   m_span.endMs},
                  DateTimeFormatter())
    {}

    // The order of the calls is the order of the pages. finish() comes last because it hands over
    // the pages, and the tests below make a new SampleDocument for each run.
    std::vector<ReportPage> lay()
    {
        laySaturation();
        layWindows();
        laySensors();
        layMeasurements();
        layPosition();
        layTables();
        return m_pages.finish();
    }

private:
    // Callers use the result without a check. This holds because a parameter missing from the
    // recording ends the process here with its number, instead of leaving a blank chart that
    // nobody would notice.
    TrendSection section(int channel, int param) const
    {
        const std::optional<TrendSection> found = trendSection(m_input, channel, param);
        if (!found)
            qFatal("The recording lacks parameter %d", param);
        return *found;
    }
    static QString labelOf(const TrendSection &section)
    {
        return labelWithUnit(section.stats.param.label, section.stats.param.unit);
    }
    // Highest, lowest and mean are written with as many decimals as the parameter's own scale has.
    // The prefix is handed on to the figures; layWindows uses it to tell two gases apart that
    // share one label.
    static ParamFigures figuresOf(const TrendSection &section, const QString &prefix = {})
    {
        const ParamStats &stats = section.stats;
        return {
            labelOf(section), QColor::fromRgb(stats.param.color),
            highestLowestMean(stats.highest, stats.lowest, stats.mean(), stats.param.scale.decimals, prefix)};
    }
    // As a user would set it.
    static ValueRange rangeOf(const TrendSection &section)
    {
        const ParamStats &stats = section.stats;
        // Values up to 50 are rounded out to steps of 5, higher ones to steps of 10. Thus 83 to 99
        // becomes 80 to 100, and 36.2 to 38.4 becomes 35 to 40. The measured values are passed
        // beside the rounded ones.
        const double step = stats.highest > 50 ? 10 : 5;
        return chartRange(
            ValueRange{std::floor(stats.lowest / step) * step, std::ceil(stats.highest / step) * step},
            ValueRange{stats.lowest, stats.highest}, stats.param.scale, 5);
    }
    // The starting point of the charts here: the whole recording as one curve in the parameter's
    // colour. Callers then replace the header, span, range or layers where their chart differs.
    ReportChart chartOf(const TrendSection &section) const
    {
        return {.header = figuresOf(section),
                .span = m_span,
                .range = rangeOf(section),
                .decimals = section.stats.param.scale.decimals,
                .layers = {{.color = section.stats.param.color, .runs = section.samples}}};
    }

    // Sorts the samples of a parameter between the given edges and turns each bin into a bar, in
    // the order of the bins. The amounts are times in seconds, not shares of the whole.
    std::vector<HistogramBar> barsOf(int channel, int param, const std::vector<double> &edges) const
    {
        const auto times =
            binnedTimesSection(*m_input.findParam(channel, param), section(channel, param).samples, edges,
                               BinType::ACTUAL_TIMES_SEC, SAMPLE_PERIOD_MS);
        std::vector<HistogramBar> bars;
        for (const BinValue &bin : times->binnedValues)
            bars.push_back({{bin.binLow, bin.binHigh}, bin.value});
        return bars;
    }
    // The list must hold at least one bar, since the maximum of an empty range is undefined.
    static double highestOf(const std::vector<HistogramBar> &bars)
    {
        return std::ranges::max(bars, {}, &HistogramBar::amount).amount;
    }

    // Counts from the start of the recording, not from the start of a window. The factor is a
    // qint64 because the product would overflow an int from minute 35792 on.
    qint64 minute(int minute) const { return m_span.startMs + minute * qint64(60000); }

    void laySaturation()
    {
        m_pages.newPage("Desaturation report");
        laySummary(m_pages,
                   {{SummaryText{"3 Events: SpO₂ ≤ 88%",
                                 "Desaturation Event was defined as a decrease of SpO₂\n≤ 88% for a minimum "
                                 "of 10 seconds."}},
                    {SummaryFigures{"Summary Statistics",
                                    {{"Desaturation Index", "1.5/h"}, {"Time spent in Desat", "0:04:12"}}}}});
        ReportChart chart = chartOf(section(CHANNEL_TANDEL_ID, TandelConstants::SPO2_ID));
        // Keeps the line at 88 and the nadir of 84 from the table on the axis, even if the
        // recording never falls that low: a range of 90 to 100 becomes 84 to 100, while one from
        // 80 stays as it is.
        chart.range.low = std::min(chart.range.low, 84.0);
        chart.alertLines = {{88}};
        chart.legend = {{EventSign::Bar, "SpO₂ ≤ 88%"}, {EventSign::Dot, "Artifact"}};
        // The dot comes one minute after the second bar, so two different signs stand close
        // together.
        chart.events = {
            {EventSign::Bar, minute(20)}, {EventSign::Bar, minute(85)}, {EventSign::Dot, minute(86)}};
        // Counts the two bars but not the artifact, so it has to be set apart from the number of
        // signs.
        chart.eventCount = 2;
        layCharts(m_pages, {chart});
        // Three equal rows, to agree with the "3 Events" of the summary. The times go through the
        // formatter of the pages, so they are written as in the rest of the document, and minutes
        // 20 to 22 match the duration of 0:02:00.
        layTable(m_pages,
                 {"Desaturation ≤ 88%",
                  "(for minimum of 10 seconds)",
                  {"START", "END", "DURATION", "NADIR"},
                  {{34}, {34}, {20}, {17}},
                  std::vector<TableRow>(3, {{m_pages.formatter().fromMillis(minute(20)),
                                             m_pages.formatter().fromMillis(minute(22)), "0:02:00", "84"}})});
    }

    // Two windows of an hour, with a pair of gases.
    void layWindows()
    {
        using namespace CapnographyConstants;
        const TrendSection higher = section(CHANNEL_CAPNOGRAPHY_ID, ETCO2_ID);
        const TrendSection lower = section(CHANNEL_CAPNOGRAPHY_ID, FICO2_ID);
        const TrendSection pulse = section(CHANNEL_TANDEL_ID, TandelConstants::PR_ID);
        const TrendSection perfusion = section(CHANNEL_TANDEL_ID, TandelConstants::PI_ID);
        std::vector<ReportChart> charts;
        // Each hour gives three charts, gas, pulse and perfusion, and the six are laid in one call
        // after the loop.
        for (const int from : {0, 60}) {
            const TimeRange hour{minute(from), minute(from + 60)};
            // Two sets of figures are made to read as one heading: the first gets the common
            // label, the second none, and both the same colour. Only the prefixes "Et " and "Fi "
            // still tell them apart.
            ParamFigures expired = figuresOf(higher, "Et ");
            expired.label = "CO₂ (mmHg)";
            ParamFigures inspired = figuresOf(lower, "Fi ");
            inspired.label.clear();
            inspired.color = expired.color;
            ReportChart gas = chartOf(higher);
            gas.header = FiguresRow{{expired, inspired}, {}, FiguresRow::Spacing::Tight, 22};
            // Both gases share one axis, so its range has to come from the two of them. The range
            // from chartOf knows only the higher one.
            gas.range = commonRange({rangeOf(higher), rangeOf(lower)});
            // The blocks are computed for this hour alone and for the width of the plot in dots.
            // They replace the curve over the whole recording and come without a colour, which is
            // set on the next line.
            gas.layers = {gasBlocks(higher.samples, lower.samples, hour, PLOT_DOTS, PLOT_DOTS / 75)};
            gas.layers[0].color = higher.stats.param.color;
            // Set on the gas chart alone, since it is the first of its hour; the two charts that
            // follow belong to the same interval.
            gas.beginsInterval = true;
            for (ReportChart &chart : std::vector<ReportChart>{gas, chartOf(pulse), chartOf(perfusion)}) {
                chart.span = hour;
                chart.legend = ALARMS;
                // The signs fall on minutes 5, 22, 39, 56, 73 and 90 of the recording. Each chart
                // is given all six, of which the first four lie in the first hour and the last two
                // in the second.
                for (size_t i = 0; i < ALARMS.size(); ++i)
                    chart.events.push_back({ALARMS[i].sign, minute(5 + 17 * static_cast<int>(i))});
                charts.push_back(chart);
            }
        }
        m_pages.newPage("Respiratory trend report - 1 hour");
        layCharts(m_pages, charts);
    }

    // Lays the same figures twice, above charts on one page and alone on the next, followed by a
    // histogram of both sensors.
    void laySensors()
    {
        constexpr QColor LIMIT(0xFF, 0x7D, 0x00);
        std::vector<ReportChart> charts;
        std::vector<FiguresRow> rows;
        for (const int sensor : {1, 2}) {
            const TrendSection rso2 = section(CHANNEL_REGOX_ID, regOxParamId(RegOxKind::RSO2, sensor));
            ParamFigures change =
                figuresOf(section(CHANNEL_REGOX_ID, regOxParamId(RegOxKind::RSO2_BASELINE_DELTA, sensor)));
            change.label += "\n(recalculated)";
            const ParamFigures spo2 =
                figuresOf(section(CHANNEL_REGOX_ID, regOxParamId(RegOxKind::SPO2_RSO2_DELTA, sensor)));
            // The AUC is a fixed text and isn't taken from the area drawn below. It has the colour
            // of that area and of its limit line, so the three can be seen to belong together.
            FiguresRow row{
                {figuresOf(rso2), change, spo2, PlainFigure{"AUC\nbelow 60%", LIMIT, "1234", "%·min"}},
                QStringLiteral("Pod 1 Sensor %1").arg(sensor)};
            // The row is stored before its spacing changes. The summary page thus keeps the normal
            // spacing, while the copy above the chart gets the wide one.
            rows.push_back(row);
            row.spacing = FiguresRow::Spacing::Wide;

            // A limit near the mean lets a changing curve pass below it, so there is an area to
            // fill. A mean of 67.4 gives lines at 67 and 72.
            const double limit = std::round(rso2.stats.mean());
            ReportChart chart = chartOf(rso2);
            chart.header = row;
            chart.alertLines = {{limit, LIMIT, false}, {limit + 5, QColor(0x94, 0xE9, 0x02), false}};
            ChartSeries area = areaBelowLimit(rso2.samples, limit);
            area.color = LIMIT.rgb();
            area.opacity = 0.4;
            // The area goes in front of the curve in the list of layers; appending it would change
            // their order.
            chart.layers.insert(chart.layers.begin(), area);
            chart.legend = ALARMS;
            charts.push_back(chart);
        }
        m_pages.newPage("Kx comprehensive report");
        layCharts(m_pages, charts);
        m_pages.newPage("Kx summary report");
        for (const FiguresRow &row : rows)
            layFigures(m_pages, row);

        const std::vector<double> edges = {20, 30, 40, 50, 60, 70, 80, 90, 100};
        SensorHistogram ranges{"rSO₂ Range", {}, 0};
        // Starts at 1 because each range needs the edge before it: nine edges make eight ranges,
        // from 20 to 30 up to 90 to 100. The bars below are binned by the same edges and so match
        // these ranges.
        for (size_t i = 1; i < edges.size(); ++i)
            ranges.ranges.push_back({edges[i - 1], edges[i]});
        for (const int sensor : {1, 2}) {
            ranges.sensors.push_back(
                {shortSensorLabel("Pod 1", QStringLiteral("Sensor %1").arg(sensor), {}),
                 barsOf(CHANNEL_REGOX_ID, regOxParamId(RegOxKind::RSO2, sensor), edges)});
            // The highest bar of both sensors sets the scale, so that their bars can be compared
            // with each other.
            ranges.highest = std::max(ranges.highest, highestOf(ranges.sensors.back().bars));
        }
        layHistogram(m_pages, ranges);
    }

    void layMeasurements()
    {
        using namespace NiBPConstants;
        const TrendSection systolic = section(CHANNEL_NIBPTEMP_ID, SYS_ID);
        const TrendSection diastolic = section(CHANNEL_NIBPTEMP_ID, DIA_ID);
        const TrendSection mean = section(CHANNEL_NIBPTEMP_ID, MAP_ID);
        const TrendSection temperature = section(CHANNEL_NIBPTEMP_ID, TemperatureConstants::TEMP_ID);
        // Takes a pointer to the member so that the highest and the lowest pair are made alike,
        // systolic first. The colours in the header follow the same order and have to change along
        // with it.
        const auto both = [&](double ParamStats::*value) {
            return QStringList{valueText(systolic.stats.*value, 0), valueText(diastolic.stats.*value, 0)};
        };
        ReportChart pressure = chartOf(systolic);
        pressure.header = FiguresRow{
            {StackedFigures{
                 "NIBP (mmHg)",
                 {QColor::fromRgb(systolic.stats.param.color), QColor::fromRgb(diastolic.stats.param.color)},
                 {{"Highest", both(&ParamStats::highest)}, {"Lowest", both(&ParamStats::lowest)}}},
             figuresOf(mean)}};
        pressure.range = commonRange({rangeOf(systolic), rangeOf(diastolic), rangeOf(mean)});
        pressure.legend = ALARMS;
        // Drops the systolic curve that chartOf made. Cuff pressures are single measurements, so
        // they are drawn as spots, and the loop adds them for all three parameters.
        pressure.layers.clear();
        for (const TrendSection *each : {&systolic, &diastolic, &mean}) {
            for (const ChartSeries &series : spotMeasurements(each->samples, each->stats.param.color))
                pressure.layers.push_back(series);
        }
        ReportChart warmth = chartOf(temperature);
        warmth.layers = spotMeasurements(temperature.samples, temperature.stats.param.color);
        warmth.legend = ALARMS;

        const TrendSection scores = section(CHANNEL_EWS_ID, EwsConstants::SCORE_ID);
        ReportChart score = chartOf(scores);
        score.header = ParamFigures{"EWS", Qt::black, {{"HIGHEST", "E"}, {"LOWEST", "2"}}};
        score.range = {0, 20};
        std::vector<Sample> shown;
        for (const std::span<const Sample> run : scores.samples) {
            for (const Sample &sample : run)
                shown.push_back({sample.ms, std::min(sample.value, score.range.high)});
        }
        score.layers = spotMeasurements({shown}, 0);
        // Marks the time of the highest score. Clipped scores are equal, and of equal ones the
        // earliest is taken, so of a 22 followed by a 25 the 22 gets the bar. There has to be at
        // least one score.
        score.alertBars = {{std::ranges::max(shown, {}, &Sample::value).ms, "E", Qt::darkRed}};

        m_pages.newPage("NIBP and temperature report");
        layCharts(m_pages, {pressure, warmth, score});
    }

    void layPosition()
    {
        const TrendSection angles = section(CHANNEL_ORVANE_ID, OrvaneConstants::ARF_ID);
        // The position line and the restricted zones need what only a PositionParameter has. The
        // cast to a reference throws if the parameter is of another type, so no null check is
        // needed.
        const auto &sensor = dynamic_cast<const PositionParameter &>(
            *m_input.findParam(CHANNEL_ORVANE_ID, OrvaneConstants::ARF_ID));
        ReportChart position = chartOf(angles);
        position.header = ParamFigures{angles.stats.param.label, QColor::fromRgb(angles.stats.param.color)};
        position.range = {-100, 100};
        position.rangeNames = QStringList{"Right", "Supine", "Left"};
        position.size = ChartSize::OrvaneBig;
        position.layers = positionLine(sensor, angles.samples);
        for (ChartSeries &series : position.layers)
            series.width = 5;
        position.restrictedZones = restrictedZoneBands(sensor, m_span);
        position.legend = {{EventSign::Upward, "Turn Due"}};
        position.events = {{EventSign::Upward, minute(30)}};

        // Shows a chart of something that was never measured. It starts from the angles only to
        // get a span and then loses its layers, while the missing figures are passed as NAN. The
        // upper bound of 37.5 needs the one decimal.
        ReportChart empty = chartOf(angles);
        empty.header = ParamFigures{"Never measured", Qt::black, highestLowestMean(NAN, NAN, NAN, 1)};
        empty.range = {35, 37.5};
        empty.decimals = 1;
        empty.layers.clear();
        m_pages.newPage("Position report");
        layCharts(m_pages, {position, empty});

        const QColor color = QColor::fromRgb(angles.stats.param.color);
        Histogram time{"Total Time (minutes)", {0, 8}, 66, false, color};
        time.isFilled = false;
        // The bars leave gaps on an axis of 0 to 8. The third has no height but keeps its label.
        // 60 and 45 minutes are 57 and 43 percent of 105, the numbers in the second histogram.
        time.bars = {
            {{1, 2}, 60, "LEFT\n1h 0m 12s"}, {{4, 5}, 45, "SUPINE\n45m 2s"}, {{7, 8}, 0, "RIGHT\n0s"}};
        // A copy, so that axis, colour and the unfilled bars stay the same and only title, scale
        // and bars are replaced.
        Histogram percent = time;
        percent.title = "% Time";
        percent.highest = 100;
        percent.bars = {{{1, 2}, 57, "LEFT\n57%"}, {{4, 5}, 43, "SUPINE\n43%"}, {{7, 8}, 0, "RIGHT\n0%"}};
        layHistogramRow(m_pages, {time, percent});
    }

    void layTables()
    {
        const std::vector<TableColumnSpec> narrow = {
            {17, 3.6, 9, true, Qt::black, Qt::AlignRight | Qt::AlignBottom}, {15, 3.6}};
        std::vector<TableRow> bins;
        // Ten rows, from 99 down to 90.
        for (int percent = 99; percent > 89; --percent)
            bins.push_back({{QString::number(percent), "00:12:30"}});
        const TableGroup::Member hour{"8 PM - 9 PM", bins, "02:05:00"};

        std::vector<double> edges;
        // Runs to 101 so that a saturation of 100 gets a bin of its own, from 100 to 101. That
        // makes 32 edges and 31 bins.
        for (int percent = 70; percent <= 101; ++percent)
            edges.push_back(percent);
        Histogram saturation{"SpO₂ %", {70, 100}, 0, true, Qt::red, "%"};
        saturation.bars = barsOf(CHANNEL_TANDEL_ID, TandelConstants::SPO2_ID, edges);
        // The scale was left at 0 above because it is known only once the bars are.
        saturation.highest = highestOf(saturation.bars);

        m_pages.newPage("Actual times report");
        layHistogramWithTables(m_pages, saturation,
                               {{}, {}, {"Value", "Time"}, narrow, {{{}, bins, "02:05:00"}}});
        layHistograms(m_pages, {saturation, saturation});
        m_pages.newPage("Percent times report");
        layTableGroup(m_pages, {"SpO₂ %", "(minutes)", {"Value", "Time"}, narrow, {hour, hour, hour}});
        // Seven members are one more than fit in a line at these column widths, so the group goes
        // on in a second line. Here the members have neither title nor total.
        layTableGroup(m_pages,
                      {"PI", {}, {"Value", "Time"}, narrow, std::vector<TableGroup::Member>(7, {{}, bins})});
        const ReportTable below{"Time of SpO₂ Below",
                                {},
                                {"Below", "Time", "Time (%)"},
                                {{20, 4.8}, {25, 4.8}, {25, 4.8}},
                                {{{"90", "00:12:30", "1.25"}}, {{"88", "--", "--"}}}};
        layTablesSideBySide(m_pages, {below, below});
        laySeparator(m_pages);
        layTable(m_pages,
                 {"Events",
                  {},
                  {"DATE", "DESCRIPTION", "DURATION"},
                  {{34}, {80}, {18}},
                  std::vector<TableRow>(9, {{"3/5/24 20:00:00",
                                             "Desaturation while the patient was turned to the left, "
                                             "seen by the nurse on duty",
                                             "0:00:42"}})});
    }

    // The order of these three matters: members are initialised as they are declared, the span is
    // read from the input and the page header from the span.
    const ReportInput m_input;
    const TimeRange m_span;
    ReportPages m_pages;
};

} // namespace

class SampleDocumentTest : public QObject {
    Q_OBJECT

private slots:
    // Pictures are written before the check, so that they can be looked at when it fails. The
    // collisions are compared as text with an empty string, which makes the failure message list
    // them.
    void everyPageIsLegible()
    {
        const std::vector<ReportPage> pages = SampleDocument().lay();
        Pdf(paintPdf(pages)).look("sample");
        for (const ReportPage &page : pages)
            QCOMPARE(collisions(page).join('\n'), "");
    }

    // Guards against state shared between reports, such as a common font or cache. Each thread
    // loads, lays and paints a document of its own, and both results must read like one made
    // alone.
    void twoAreMadeAtOnce()
    {
        QByteArray pdfs[2];
        std::vector<std::unique_ptr<QThread>> workers;
        // The reference stands for the array element, so each thread writes to its own slot. The
        // array is declared before the threads and outlives them.
        for (QByteArray &pdf : pdfs) {
            workers.emplace_back(QThread::create([&pdf] { pdf = paintPdf(SampleDocument().lay()); }));
            workers.back()->start();
        }
        // Waits at most two minutes for each, so a deadlock fails the test instead of hanging it.
        for (const auto &worker : workers)
            QVERIFY(worker->wait(120000));
        // Made after both threads have ended, so nothing runs beside it. Texts are compared and
        // not bytes, because PDF files with equal pages may still differ, for instance in their
        // creation time.
        const QString alone = Pdf(paintPdf(SampleDocument().lay())).text();
        for (const QByteArray &pdf : pdfs)
            QCOMPARE(Pdf(pdf).text(), alone);
    }
};

PAPER_TEST_MAIN(SampleDocumentTest)

#include "SampleDocumentTest.moc"
