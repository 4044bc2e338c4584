/*
 * Makes a recording of four days in memory and times the computing of reports from it.
 * fullReportInput() fills whole channels with noise, and the paper benchmark uses the same input.
 * benchReports() first sets one report on one channel beside a bare loop over that channel's
 * samples, then computes the default reports without laying or painting them.
 */
#include "Bench.h"
#include "reports/computation/ComputeReport.h"
#include "reports/configuration/DefaultConfigurations.h"
#include "trend/catalogue/Channels.h"
#include "trend/catalogue/Parameters.h"

std::shared_ptr<const ReportInput> fullReportInput()
{
    // A run of parameter ids within a channel, both ends included.
    struct Params {
        int channelId;
        int first;
        int last;
    };
    using namespace ChannelConstants;
    constexpr Params ALL[] = {
        {CHANNEL_TANDEL_ID, TandelConstants::SORRIT_ID, TandelConstants::WIXO_ID},
        {CHANNEL_NUVEX_ID, NuvexConstants::QEI_ID, NuvexConstants::ARTF_ID},
        {CHANNEL_CAPNOGRAPHY_ID, CapnographyConstants::ETCO2_ID, CapnographyConstants::MAC_ID},
        {CHANNEL_ECG_ID, EcgConstants::HR_ID, EcgConstants::RR_ID}};

    auto trend = std::make_shared<LoadedTrend>();
    Noise noise;
    for (const auto &[channelId, first, last] : ALL) {
        Channel *channel = trend->channelDataMap.getOrCreateChannel(channelId);
        for (int paramId = first; paramId <= last; ++paramId) {
            Parameter *param = channel->getOrCreateParam(paramId);
            // An id in the run for which no parameter can be made gives null. The loop then ends
            // at once and the id is skipped.
            for (int i = 0; param && i < FOUR_DAYS; ++i) {
                // For a largest possible value of 100, a noise of 0 gives 75 and a noise of 1
                // gives 96.25.
                param->samples.push_back({START_MS + i * SAMPLE_PERIOD_MS,
                                          param->largestPossibleValue * (0.75 + 0.2125 * noise.next())});
            }
        }
    }
    auto input = std::make_shared<ReportInput>();
    input->trend = trend;
    input->header.span = {START_MS, START_MS + FOUR_DAYS * SAMPLE_PERIOD_MS};
    // The span ends one sample period after the last sample. The window stops a millisecond before
    // that end and so still holds every sample.
    input->window.range = {START_MS, input->header.span.endMs - 1};
    return input;
}

void benchReports()
{
    const std::shared_ptr<const ReportInput> input = fullReportInput();
    const Channel &channel = *input->findChannel(ChannelConstants::CHANNEL_TANDEL_ID);
    ReportConfiguration choices{.channelId = channel.id};
    // Choosing every parameter makes the report cover the same samples that the bare loop reads.
    for (const Parameter &param : channel.params)
        choices.paramIds.insert(param.id);

    volatile double sink = 0; // keeps the compiler from leaving the work out
    const double bareLoop = measure([&] {
        for (const Parameter &param : channel.params)
            sink = readOnce(param.samples);
    });
    const double percentTimes =
        measure([&] { sink = percentTimesReport(*input, choices)->sections.front().maxBinValue(); });
    printBeside("Percent times of 13 parameters", percentTimes, bareLoop, "ms", 3.0);

    const double allReports = measure([&] {
        for (const ReportConfiguration &configuration : defaultReportConfigurationSet().configurations)
            computeReport(input, configuration);
    });
    print("Default reports of 4 days", {{allReports, "ms"}});
}
