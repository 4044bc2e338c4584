#include "Bench.h"
#include "reports/computation/ComputeReport.h"
#include "reports/configuration/DefaultConfigurations.h"
#include "trend/catalogue/Channels.h"
#include "trend/catalogue/Parameters.h"

// As restless as a patient is.
std::shared_ptr<const ReportInput> fullReportInput()
{
    constexpr int SAMPLES = 172'800; // 96 hours
    constexpr qint64 START_MS = 1'700'000'000'000;

    struct Params {
        int channelId;
        int first;
        int last;
    };
    using namespace ChannelConstants;
    constexpr Params ALL[] = {
        {CHANNEL_TANDEL_UUID, TandelConstants::SORRIT_UUID, TandelConstants::WIXO_UUID},
        {CHANNEL_NUVEX_UUID, NuvexConstants::QEI_UUID, NuvexConstants::ARTF_UUID},
        {CHANNEL_CAPNOGRAPHY_UUID, CapnographyConstants::ETCO2_UUID, CapnographyConstants::MAC_UUID},
        {CHANNEL_ECG_UUID, EcgConstants::HR_UUID, EcgConstants::RR_UUID}};

    auto trend = std::make_shared<LoadedTrend>();
    quint32 noise = 1;
    for (const auto &[channelId, first, last] : ALL) {
        Channel *channel = trend->channelDataMap.getOrCreateChannel(channelId);
        for (int paramId = first; paramId <= last; ++paramId) {
            Parameter *param = channel->getOrCreateParam(paramId);
            for (int i = 0; param && i < SAMPLES; ++i) {
                noise = noise * 1'664'525 + 1'013'904'223;
                param->samples.push_back({START_MS + i * SAMPLE_PERIOD_MS,
                                          param->largestPossibleValue * (900 + (noise >> 24)) / 1200});
            }
        }
    }
    auto input = std::make_shared<ReportInput>();
    input->trend = trend;
    input->header.span = {START_MS, START_MS + SAMPLES * SAMPLE_PERIOD_MS};
    input->window.range = {START_MS, input->header.span.endMs - 1};
    return input;
}

void benchReports()
{
    const std::shared_ptr<const ReportInput> input = fullReportInput();
    const Channel &channel = *input->findChannel(ChannelConstants::CHANNEL_TANDEL_UUID);
    ReportConfiguration choices{.channelId = channel.id};
    for (const Parameter &param : channel.params)
        choices.paramIds.insert(param.id);

    volatile double sink = 0; // keeps the compiler from leaving the work out
    const double bareLoop = measure([&] {
        for (const Parameter &param : channel.params)
            sink = readOnce(param.samples);
    });
    const double percentTimes =
        measure([&] { sink = percentTimesReport(*input, choices)->sections.front().maxBinValue(); });
    print("Percent times of 13 parameters", percentTimes, bareLoop, "ms", 3.0);

    size_t reports = 0;
    const double allReports = measure([&] {
        reports = 0;
        for (const ReportConfiguration &configuration : defaultReportConfigurationSet().configurations)
            reports += computeReport(input, configuration).size();
    });
    std::printf("%zu default reports of 4 days: %.0f ms\n", reports, allReports);
}
