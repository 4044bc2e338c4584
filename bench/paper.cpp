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

constexpr qint64 START_MS = 1'700'000'000'000;
constexpr int SAMPLES = 302'400; // 7 days

void printPdf(const char *what, const std::function<void(ReportPages &)> &lay)
{
    QByteArray pdf;
    const double ms = measure([&] {
        ReportPages pages({}, DateTimeFormatter());
        pages.newPage(QStringLiteral("Report"));
        lay(pages);
        pdf = paintPdf(pages.finish());
    });
    const double megabytes = static_cast<double>(pdf.size()) / 1e6;
    std::printf("%-44s %8.1f ms %s, %.1f MB %s\n", what, ms, verdict(ms, 1000).c_str(), megabytes,
                verdict(megabytes, 2).c_str());
}

// Every report that a new library has, with all parameters.
void printPreview(const char *what, const std::set<TimeInterval> &intervals)
{
    const std::shared_ptr<const ReportInput> input = fullReportInput();
    std::vector<ReportConfiguration> chosen;
    for (ReportConfiguration report : defaultReportConfigurationSet().configurations) {
        const Channel *channel = input->findChannel(report.channelId);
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
    std::printf("Preview of 4 days, %s: figures %.0f ms, %zu pages %.0f ms, PDF %.0f ms, %.1f MB\n", what,
                computing, pages.size(), laying, painting, static_cast<double>(pdf.size()) / 1e6);
}

} // namespace

void paintReports(int argc, char *argv[])
{
    qputenv("QT_QPA_PLATFORM", "offscreen");
    const QGuiApplication qt(argc, argv);
    addFonts();

    std::vector<Sample> samples;
    quint32 noise = 1;
    for (int i = 0; i < SAMPLES; ++i) {
        noise = noise * 1'664'525 + 1'013'904'223;
        samples.push_back({START_MS + i * SAMPLE_PERIOD_MS, 80 + (noise >> 24) / 13.});
    }
    printPdf("15 charts of 7 days", [&samples](ReportPages &pages) {
        ChartSeries area = areaBelowLimit({samples}, 90);
        area.color = 0xFF7D00;
        area.opacity = 0.4;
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
        layTable(pages, {QStringLiteral("Desaturation"),
                         {},
                         {QStringLiteral("START"), QStringLiteral("END"), QStringLiteral("DURATION"),
                          QStringLiteral("NADIR")},
                         {{34}, {34}, {20}, {17}},
                         std::vector<TableRow>(3600, row)});
    });
    using enum TimeInterval;
    printPreview("full duration", {FULL_DURATION});
    printPreview("all intervals", {FULL_DURATION, TWENTY_FOUR_HOURS, TWELVE_HOURS, SIX_HOURS, TWO_HOURS,
                                   ONE_HOUR, THIRTY_MINUTES});
}

void benchPaper()
{
    runApart(PAINT_REPORTS);
}
