// Prints how fast and how small the hot paths are, each beside a bare loop over the same data in the same
// run.
#include "Bench.h"
#include "trend/ChannelDataMap.h"
#include "trend/Trimming.h"
#include "trend/catalogue/Channels.h"
#include "trend/catalogue/TrendFiles.h"

#include <cstdio>
#include <malloc.h>

using namespace ChannelConstants;

namespace {

constexpr int SAMPLES = TrendDBConstants::MAX_TREND_SAMPLES;
constexpr qint64 START_MS = 1700000000000;
constexpr qint64 HOUR_MS = 3600000;

size_t allocatedBytes()
{
    const struct mallinfo2 info = mallinfo2();
    return info.uordblks + info.hblkhd;
}

// 96 hours of 40 parameters, filled as a parser fills them.
ChannelDataMap loadedTrend()
{
    ChannelDataMap trend;
    for (const int channelUUID : {CHANNEL_TANDEL_UUID, CHANNEL_CAPNOGRAPHY_UUID, CHANNEL_NIBP_UUID}) {
        ChannelVM *channel = trend.getOrCreateChannel(channelUUID);
        for (const ParamSpec &spec : channelParams(channelUUID)) {
            if (!spec.canBeTrended)
                continue;
            ParamVM *param = channel->getOrCreateParam(spec.uuid);
            param->dataList.reserve(SAMPLES);
            for (int i = 0; i < SAMPLES; ++i)
                param->dataList.push_back({START_MS + i * SAMPLE_PERIOD_MS, 60.0 + i % 37});
        }
    }
    return trend;
}

} // namespace

int main()
{
    const size_t before = allocatedBytes();
    const ChannelDataMap trend = loadedTrend();
    const size_t trendBytes = allocatedBytes() - before;

    std::vector<const ParamVM *> params;
    for (const ChannelVM &channel : trend.channels)
        channel.forEachParam([&](const ParamVM &param) { params.push_back(&param); });
    std::printf("%zu parameters of %d samples\n", params.size(), SAMPLES);

    volatile double sink = 0; // keeps the compiler from leaving the work out
    const double bareLoop = measure([&] {
        for (const ParamVM *param : params) {
            double lowest = param->dataList.front().value;
            double highest = lowest;
            double sum = 0;
            for (const Sample &sample : param->dataList) {
                lowest = std::min(lowest, sample.value);
                highest = std::max(highest, sample.value);
                sum += sample.value;
            }
            sink = lowest + highest + sum;
        }
    });
    const TimeRange window{START_MS + HOUR_MS, START_MS + 95 * HOUR_MS};
    const TimeRange cuts[] = {{START_MS + 20 * HOUR_MS, START_MS + 21 * HOUR_MS},
                              {START_MS + 60 * HOUR_MS, START_MS + 61 * HOUR_MS}};
    const double trimming = measure([&] {
        for (const ParamVM *param : params)
            sink = TrimmedData(*param, window, cuts).stats.meanValue;
    });
    print("Trim with two cuts, recompute statistics", trimming, bareLoop, "ms", 3.0);

    constexpr double MEGABYTE = 1e6;
    const double sampleBytes = static_cast<double>(params.size()) * SAMPLES * 16;
    print("Memory of a loaded trend", static_cast<double>(trendBytes) / MEGABYTE, sampleBytes / MEGABYTE,
          "MB", 1.2);

    benchLibrary();
}
