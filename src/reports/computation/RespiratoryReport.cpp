#include "reports/computation/RespiratoryReport.h"

#include "reports/configuration/ReportOptions.h"

#include <algorithm>

std::optional<RespiratoryReport> respiratoryReport(const ReportInput &input,
                                                   const ReportConfiguration &configuration)
{
    const int channelId = configuration.channelId;
    const int rateId = respirationRateOf(channelId, input.trend->declaredEvents.trendProtocol);
    const ReportSeries rate = reportSeries(input, channelId, rateId);
    if (rate.isEmpty())
        return std::nullopt;

    RuleFindings found = applyRules(configuration.eventRules, rate, input.periodMs());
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
        .eventRows = eventRows(input, channelId, events),
        .trendSection = *trendSection(input, channelId, rateId),
    };
}
