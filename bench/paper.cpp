/*
 * Times how reports become PDF bytes. benchPaper() only starts a process of its own, in which
 * paintReports() sets up Qt without a screen and runs two made-up documents and two previews. The
 * documents are timed as a whole, laying and painting together. The previews are timed in three
 * stages, where each stage works on what the last run of the stage before has left.
 */
#include "Bench.h"
#include "charts/AreaBelowLimit.h"
#include "fonts/Fonts.h"
#include "reports/configuration/DefaultConfigurations.h"
#include "reports/layout/LayReport.h"
#include "reports/painting/Charts.h"
#include "reports/painting/Paint.h"
#include "reports/painting/Tables.h"

#include <QGuiApplication>

namespace {

// Seven days have 604,800 seconds, so this is one sample every two seconds.
constexpr int SEVEN_DAYS = 302'400; // samples

void printPdf(const char *what, const std::function<void(ReportPages &)> &lay)
{
    QByteArray pdf;
    // Each run starts a new document, so that no run adds to the pages of another. The bytes of
    // the last run stay in pdf for the size printed below.
    const double ms = measure([&] {
        ReportPages pages({}, DateTimeFormatter());
        pages.newPage(QStringLiteral("Report"));
        lay(pages);
        pdf = paintPdf(pages.finish());
    });
    print(what, {{ms, "ms", 1000}, {static_cast<double>(pdf.size()) / 1e6, "MB", 2}});
}

// Every report that a new library has, with all parameters.
void printPreview(const char *what, const std::set<TimeInterval> &intervals)
{
    const std::shared_ptr<const ReportInput> input = fullReportInput();
    std::vector<ReportConfiguration> chosen;
    // Each configuration is a copy, because its parameters and intervals are changed before it is
    // kept.
    for (ReportConfiguration report : defaultReportConfigurationSet().configurations) {
        const Channel *channel = input->findChannel(report.channelId);
        // A report on a channel that the input lacks is left out, so it adds neither time nor
        // pages.
        if (!channel)
            continue;
        for (const Parameter &param : channel->params)
            report.paramIds.insert(param.id);
        report.timeIntervals = intervals;
        chosen.push_back(std::move(report));
    }

    constexpr int RUNS = 3;
    std::vector<Report> figures;
    const double computing = measure(
        [&] {
            // Without this, three runs would leave every report three times in figures, and the
            // stages after would lay and paint three times as much.
            figures.clear();
            for (const ReportConfiguration &report : chosen)
                std::ranges::move(computeReport(input, report), std::back_inserter(figures));
        },
        RUNS);
    std::vector<ReportPage> pages;
    const double laying = measure(
        [&] {
            ReportPages document(pageHeader(*input), DateTimeFormatter());
            for (const Report &report : figures)
                layReport(document, report);
            pages = document.finish();
        },
        RUNS);
    QByteArray pdf;
    const double painting = measure([&] { pdf = paintPdf(pages); }, RUNS);
    print(what, {{computing, "ms for the figures"},
                 {laying, "ms for the pages"},
                 {painting, "ms for the PDF"},
                 {static_cast<double>(pages.size()), "pages"},
                 {static_cast<double>(pdf.size()) / 1e6, "MB"}});
}

} // namespace

void paintReports(int argc, char *argv[])
{
    // Qt chooses its platform when the application object is made, so this has to come before it.
    // The fonts come after it, as Qt's font database needs that object.
    qputenv("QT_QPA_PLATFORM", "offscreen");
    const QGuiApplication qt(argc, argv);
    addFonts();

    std::vector<Sample> samples;
    Noise noise;
    for (int i = 0; i < SEVEN_DAYS; ++i)
        samples.push_back({START_MS + i * SAMPLE_PERIOD_MS, 80 + 20 * noise.next()});
    printPdf("15 charts of 7 days", [&samples](ReportPages &pages) {
        ChartSeries area = areaBelowLimit({samples}, 90);
        area.color = 0xFF7D00;
        area.opacity = 0.4;
        // One chart is built once and then copied 15 times, so what is timed is laying and
        // painting, not the making of the area.
        const ReportChart chart{
            .header = ParamFigures{QStringLiteral("SpO₂ (%)"), Qt::black, highestLowestMean(100, 80, 90, 0)},
            .span = {samples.front().ms, samples.back().ms},
            .range = {80, 100},
            .layers = {area, {.color = 0, .runs = {samples}}}};
        layCharts(pages, std::vector<ReportChart>(15, chart));
    });
    printPdf("100 pages of tables", [](ReportPages &pages) {
        const TableRow row{{QStringLiteral("3/5/24 20:00:00"), QStringLiteral("3/5/24 20:00:42"),
                            QStringLiteral("0:00:42"), QStringLiteral("84")}};
        // 3,600 equal rows: over the 100 pages of the title, that is 36 rows a page.
        layTable(pages, {QStringLiteral("Desaturation"),
                         {},
                         {QStringLiteral("START"), QStringLiteral("END"), QStringLiteral("DURATION"),
                          QStringLiteral("NADIR")},
                         {{34}, {34}, {20}, {17}},
                         std::vector<TableRow>(3600, row)});
    });
    using enum TimeInterval;
    // The two previews differ only in their intervals, one against seven, which shows what the
    // further intervals cost.
    printPreview("Preview of 4 days, full duration", {FULL_DURATION});
    printPreview("Preview of 4 days, all intervals", {FULL_DURATION, TWENTY_FOUR_HOURS, TWELVE_HOURS,
                                                      SIX_HOURS, TWO_HOURS, ONE_HOUR, THIRTY_MINUTES});
}

void benchPaper()
{
    // A process can have only one Qt application object. benchAll() already holds one without a
    // GUI, and painting needs a QGuiApplication.
    runApart(PAINT_REPORTS);
}
