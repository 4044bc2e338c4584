#include "Bench.h"
#include "reports/computation/BinnedTimes.h"
#include "trend/catalogue/Channels.h"

namespace {

constexpr int SAMPLES = 172'800; // 96 hours
constexpr qint64 START_MS = 1'700'000'000'000;

// All that a CO-oximeter measures, as restless as a patient is.
ReportInput fullTrend()
{
    auto trend = std::make_shared<LoadedTrend>();
    ChannelVM *channel = trend->channelDataMap.getOrCreateChannel(ChannelConstants::CHANNEL_TANDEL_UUID);
    quint32 noise = 1;
    for (int paramId = TandelConstants::SORRIT_UUID; paramId <= TandelConstants::WIXO_UUID; ++paramId) {
        ParamVM &param = *channel->getOrCreateParam(paramId);
        for (int i = 0; i < SAMPLES; ++i) {
            noise = noise * 1'664'525 + 1'013'904'223;
            param.dataList.push_back(
                {START_MS + i * SAMPLE_PERIOD_MS, param.largestPossibleValue * (900 + (noise >> 24)) / 1200});
        }
    }
    ReportInput input;
    input.trend = trend;
    input.window.range = {START_MS, START_MS + SAMPLES * SAMPLE_PERIOD_MS};
    input.header.span = input.window.range;
    return input;
}

} // namespace

void benchReports()
{
    const ReportInput input = fullTrend();
    const ChannelVM &channel = *input.findChannel(ChannelConstants::CHANNEL_TANDEL_UUID);
    ReportConfiguration choices{.channelUUID = channel.uuid};
    for (const ParamVM &param : channel.dataVMMap)
        choices.paramUUIDs.insert(param.uuid);

    volatile double sink = 0; // keeps the compiler from leaving the work out
    const double bareLoop = measure([&] {
        for (const ParamVM &param : channel.dataVMMap)
            sink = readOnce(param.dataList);
    });
    const double percentTimes =
        measure([&] { sink = percentTimesReport(input, choices)->sections.front().maxBinValue(); });
    print("Percent times of 13 parameters", percentTimes, bareLoop, "ms", 3.0);
}
