// Prints how fast and how small the hot paths are, each beside a bare loop over the same data in the same
// run.
#include "Bench.h"
#include "FullDownload.h"
#include "charts/ChartSeries.h"
#include "foundation/FileHelper.h"
#include "model/TrendLoader.h"
#include "support/Places.h"
#include "trend/Trimming.h"
#include "trend/catalogue/TrendFiles.h"
#include "trenddb/ParseDownload.h"

#include <QCoreApplication>
#include <QDirIterator>
#include <QLoggingCategory>
#include <QProcess>
#include <QTemporaryDir>

using namespace TrendDBConstants;

namespace {

// Sets parseDownload() against a loop that reads the same files and only widens their 16-bit
// values to double. What the parse costs beyond that is the price of its own work.
void measureParsing(const QString &folder)
{
    std::vector<QString> rings;
    QDirIterator files(folder, QDir::Files, QDirIterator::Subdirectories);
    while (files.hasNext()) {
        // A file counts as a ring by its size alone: FOUR_DAYS values of two bytes each. next()
        // steps the iterator, and filePath() below then names that same file, so next() may be
        // called only once a round.
        if (QFileInfo(files.next()).size() == FOUR_DAYS * qint64(sizeof(quint16)))
            rings.push_back(files.filePath());
    }
    // The loop reads FOUR_DAYS values from each file without looking at its length, which rests on
    // the size check above. The vectors are made inside the lambda, so each run pays for its
    // memory anew.
    const double bareLoop = measure([&rings] {
        std::vector<std::vector<double>> series;
        for (const QString &ring : rings) {
            const QByteArray bytes = readBytesFromFile(ring);
            std::vector<double> &values = series.emplace_back(FOUR_DAYS);
            for (int i = 0; i < FOUR_DAYS; ++i)
                values[i] = qFromLittleEndian<quint16>(bytes.constData() + i * sizeof(quint16));
        }
    });
    const auto parse = [&folder] { return parseDownload(folder); };
    printBeside("Parse a download", measure(parse), bareLoop, "ms", 3.0);
    // What the samples alone would take: one Sample for every value of every ring.
    const double sampleBytes = static_cast<double>(rings.size()) * FOUR_DAYS * sizeof(Sample);
    printBeside("Memory of a parse and its trend", measurePeak(parse), sampleBytes / 1e6, "MB", 1.2);
}

// An import asks for each patient whether there is anything to show.
void measureImport()
{
    const QTemporaryDir folder;
    writeDownloadOfTwoDevices(folder.path());
    // The first load only finds the time range of the last session. Loading that one range is then
    // the yardstick for loading everything: 30 ms against 10 ms would print as 3 times.
    const TimeRange latest = loadTrend(folder.path()).trend->sessions.back().range();
    const double recording = measure([&] { loadTrend(folder.path(), {latest}); });
    const double import = measure([&] { loadTrend(folder.path()); });
    print("Load 38 patients of two devices",
          {{import, "ms"}, {import / recording, "times one of them", 3.0}});
}

void measureTrimming(const ParsedTrend &trend)
{
    // Holds pointers into the trend, gathered before the clock starts, so that both loops visit
    // the same parameters and neither pays for the search.
    std::vector<const Parameter *> params;
    for (const Channel &channel : trend.channelDataMap.channels)
        std::ranges::copy(channel.allParams(), std::back_inserter(params));

    volatile double sink = 0; // keeps the compiler from leaving the work out
    const double bareLoop = measure([&] {
        for (const Parameter *param : params)
            sink = readOnce(param->samples);
    });
    const qint64 start = trend.startDateMs;
    // The window runs from hour 1 to hour 95. The two cuts of an hour each lie inside it, so 92 of
    // its 94 hours remain for the statistics.
    const TimeRange window{start + HOUR_MS, start + 95 * HOUR_MS};
    const TimeRange cuts[] = {{start + 20 * HOUR_MS, start + 21 * HOUR_MS},
                              {start + 60 * HOUR_MS, start + 61 * HOUR_MS}};
    const double trimming = measure([&] {
        for (const Parameter *param : params)
            sink = TrimmedData(*param, window, cuts).stats.mean();
    });
    printBeside("Trim with two cuts, recompute statistics", trimming, bareLoop, "ms", 3.0);
}

void measureCharts(const ParsedTrend &trend)
{
    constexpr size_t CHARTS = 15;
    constexpr double PIXELS = 1560; // of a plot on a large screen
    // Views of the trend's own samples, not copies. The trend has to outlive them.
    std::vector<std::span<const Sample>> params;
    for (const Channel &channel : trend.channelDataMap.channels) {
        for (const Parameter *param : channel.allParams()) {
            // Takes the first CHARTS parameters that have samples. Empty ones are passed over
            // because front() and back() are called on the samples below.
            if (params.size() < CHARTS && !param->samples.empty())
                params.emplace_back(param->samples);
        }
    }

    volatile qint64 sink = 0; // keeps the compiler from leaving the work out
    // Made outside the clock, so that the bare loop is a copy and nothing else. There is room for
    // FOUR_DAYS samples per parameter, and the copy relies on none having more.
    std::vector<Sample> points(params.size() * FOUR_DAYS);
    const double bareLoop = measure([&] {
        auto point = points.begin();
        for (const std::span<const Sample> samples : params) {
            for (const Sample &sample : samples)
                *point++ = sample;
        }
        // One value from the middle is enough to make the whole copy count as used.
        sink = points[points.size() / 2].ms;
    });
    // The first parameter gives the time span for all the lines, as charts on one screen share
    // their time axis.
    const TimeRange span{params.front().front().ms, params.front().back().ms};
    const double thinning = measure([&] {
        for (const std::span<const Sample> samples : params)
            sink = thinnedRun(samples, span, PIXELS).back().ms;
    });
    printBeside("Lines of 15 charts, thinned for the screen", thinning, bareLoop, "ms", 3.0);
}

void benchAll(int argc, char *argv[])
{
    const QCoreApplication app(argc, argv);
    QLoggingCategory::setFilterRules(QStringLiteral("*.info=false"));
    const QTemporaryDir folder;
    writeFullDownload(folder.path());
    measureParsing(folder.path());
    // Parsed once more because measureParsing() drops its results. The next two measurements only
    // borrow this trend.
    const ParseOutcome parsed = parseDownload(folder.path());
    measureTrimming(*parsed.trend);
    measureCharts(*parsed.trend);
    measureImport();
    benchLibrary();
    benchDownload();
    benchExport();
    benchReports();
    benchPaper();
    benchStart();
    if (hasFailed)
        std::puts("The lines with <== need a look.");
}

} // namespace

// Starts this same program again with the part as its argument, which main() then picks out. The
// two processes share no variables, so the exit code is what brings a failure back into hasFailed.
void runApart(const char *part)
{
    // The other process writes to the same output. Lines still in this buffer would otherwise
    // appear after its lines.
    std::fflush(stdout);
    QStringList command{QCoreApplication::applicationFilePath(), QLatin1String(part)};
    if (!qEnvironmentVariableIsSet("DISPLAY")) // without one is no OpenGL, with which windows draw
        command.prepend(QString::fromUtf8(TESTS_FOLDER) + QStringLiteral("/../script/with-screen"));
    // With the script in front, the script is the program and gets this executable and the part as
    // arguments. Without it, the executable is started directly with the part alone.
    const QString program = command.takeFirst();
    const int exitCode = QProcess::execute(program, command);
    // EXIT_FAILURE is an ordinary end whose figures are already printed. Other codes, such as the
    // negative ones QProcess gives for a crash or a failed start, mean that figures are lacking,
    // so a line says so.
    if (exitCode != EXIT_SUCCESS && exitCode != EXIT_FAILURE)
        std::printf("%s broke off <== FAILED\n", part);
    hasFailed = hasFailed || exitCode != EXIT_SUCCESS;
}

// Fails when a figure is above its limit.
int main(int argc, char *argv[])
{
    // As a string_view, the argument is compared by its text and not by its address. Without an
    // argument it is empty.
    const std::string_view part = argc > 1 ? argv[1] : "";
    if (part == START_WINDOW)
        startWindow(argc, argv);
    else if (part == PAINT_REPORTS)
        paintReports(argc, argv);
    else
        benchAll(argc, argv);
    return hasFailed ? EXIT_FAILURE : EXIT_SUCCESS;
}
