/*
 * Fills 15 parameters with 96 hours of noise and times how long thinning their lines to the width
 * of a plot takes. A bare copy of the same samples is timed as well.
 */
#include "Bench.h"
#include "charts/ChartSeries.h"
#include "trend/Trimming.h"
#include "trend/catalogue/Channels.h"

namespace {

constexpr int SAMPLES = 172'800; // 96 hours
constexpr int CHARTS = 15;
constexpr double PIXELS = 1560; // of a plot on a large screen

} // namespace

void benchCharts()
{
    std::vector<std::unique_ptr<ParamVM>> params;
    quint32 noise = 1;
    for (int chart = 0; chart < CHARTS; ++chart) {
        ParamVM &param = *params.emplace_back(std::make_unique<ParamVM>(
            *findSpec(ChannelConstants::CHANNEL_TANDEL_UUID, TandelConstants::PR_UUID)));
        for (int i = 0; i < SAMPLES; ++i) {
            // Unsigned overflow wraps, and the top four bits give 0 to 15, so values run from 60
            // to 75. The state carries on from chart to chart, so the charts differ, yet each
            // start of the program gives the same ones.
            noise = noise * 1'664'525 + 1'013'904'223;
            param.dataList.push_back({i * SAMPLE_PERIOD_MS, 60.0 + (noise >> 28)});
        }
    }
    const TimeRange span{0, params.front()->dataList.back().ms};

    volatile qint64 sink = 0; // keeps the compiler from leaving the work out
    // Allocated ahead, so that the bare loop is timed without it.
    std::vector<Sample> points(size_t(CHARTS) * SAMPLES);
    const double bareLoop = measure([&] {
        auto point = points.begin();
        for (const auto &param : params) {
            for (const Sample &sample : param->dataList)
                *point++ = sample;
        }
        sink = points[points.size() / 2].ms;
    });
    const double thinned = measure([&] {
        for (const auto &param : params) {
            for (const std::span<const Sample> run : runsWithoutCuts(*param, {}, span))
                sink = thinnedRun(run, span, PIXELS).back().ms;
        }
    });
    print("Lines of 15 charts, thinned for the screen", thinned, bareLoop, "ms", 3.0);
}
