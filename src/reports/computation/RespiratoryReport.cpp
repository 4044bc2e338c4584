#include "reports/computation/RespiratoryReport.h"

#include "trend/catalogue/Channels.h"
#include "trend/catalogue/Parameters.h"

#include <algorithm>

namespace {

// The respiration rate, and before it what the event tables show beside it. Empty: the channel measures none.
std::vector<int> reportedParams(const ReportInput &input, int channelId)
{
    using namespace ChannelConstants;
    switch (channelId) {
    case CHANNEL_TANDEL_UUID:
        return pulseOximetryParams(input);
    case CHANNEL_CAPNOGRAPHY_UUID:
        return {CapnographyConstants::CAPNO_RR_UUID};
    case CHANNEL_ECG_UUID:
        return {EcgConstants::RR_UUID};
    default:
        return {};
    }
}

} // namespace

std::optional<RespiratoryReport> respiratoryReport(const ReportInput &input,
                                                   const ReportConfiguration &configuration)
{
    const int channelId = configuration.channelId;
    const std::vector<int> params = reportedParams(input, channelId);
    if (params.empty())
        return std::nullopt;
    const ReportSeries rate = reportSeries(input, channelId, params.back());
    if (rate.isEmpty())
        return std::nullopt;

    RuleFindings found = applyRules(configuration.eventRuleSets, rate, input.periodMs());
    const std::vector<RuleEvent> &events = found.events;
    const auto numEvents = static_cast<int>(events.size());
    const auto numLong = static_cast<int>(
        std::ranges::count_if(events, [](const RuleEvent &event) { return event.durationMs > 60'000; }));
    double totalSec = 0;
    for (const RuleEvent &event : events)
        totalSec += static_cast<double>(event.durationMs) / 1000;
    const qint64 validMs = timeOf(rate.runs, input.periodMs());

    return RespiratoryReport{
        .eventSummaries = std::move(found.eventSummaries),
        .validDataTimeMs = validMs,
        .numEvents = numEvents,
        .eventIndex = eventsPerHour(events.size(), validMs),
        .averageEventLengthSec = numEvents ? totalSec / numEvents : 0,
        .eventsOneMinAndLess = numEvents - numLong,
        .eventsGreaterThanOneMin = numLong,
        .instantEventTableSections = eventTables(input, channelId, params, events),
        .trendSection = *trendSection(input, channelId, params.back()),
    };
}
