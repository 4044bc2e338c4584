#include "reports/computation/OximetryReports.h"

#include "trend/catalogue/Parameters.h"

#include <algorithm>
#include <limits>

using namespace TandelConstants;

namespace {

constexpr qint64 THREE_MINUTES_MS = 180'000;

// A chosen parameter, and which of its rows say nothing about the patient.
struct Measured {
    ReportSeries series{};
    FlaggedRows artifacts{};
    std::vector<ReportEvent> artifactEvents{};

    SampleRuns validSamples() const { return without(series.runs, artifacts); }
};

Measured measured(const ReportInput &input, const ReportConfiguration &configuration, int paramId)
{
    if (!configuration.paramIds.contains(paramId))
        return {};
    const int channelId = configuration.channelId;
    Measured param{reportSeries(input, channelId, paramId)};
    if (!param.series.param || configuration.shows(ReportDisplayTypeEnum::IncludeArtifactEvents))
        return param;
    param.artifacts = flaggedRows(input, channelId, *param.series.param, artifactEventTypes());
    param.artifactEvents =
        collectReportEvents(input, artifactEventTypes(), channelId, {paramId}, {}, SystemEvents::Without);
    return param;
}

double percentOf(qint64 part, qint64 whole)
{
    return whole ? 100.0 * static_cast<double>(part) / static_cast<double>(whole) : 0;
}

// Samples before `endMs` for which the rule holds.
qint64 countWhere(const EventRule &rule, const SampleRuns &runs,
                  qint64 endMs = std::numeric_limits<qint64>::max())
{
    qint64 count = 0;
    for (const std::span<const Sample> run : runs) {
        count += std::ranges::count_if(
            run, [&](const Sample &sample) { return sample.ms < endMs && rule.holds(sample.value); });
    }
    return count;
}

// The trend must have SpO₂.
DesaturationTrendSection desaturationTrend(const ReportInput &input, int channelId,
                                           const EventRule &threshold)
{
    return {*trendSection(input, channelId, SPO2_UUID), threshold.triggerValue};
}

DesaturationStatsSummarySection desaturationStats(const Measured &spo2, const RuleEvents &events,
                                                  const EventRule &threshold, qint64 periodMs)
{
    const SampleRuns valid = spo2.validSamples();
    const SeriesStats stats = statsOf(valid);
    const qint64 validMs = statsOf(spo2.series.runs).count * periodMs;
    const size_t numEvents = events.eventDateRanges.size();
    const qint64 desatMs = mergeOverlappingEventRanges(events.eventDateRanges).totalMs;
    return {.param = ParamDisplay(*spo2.series.param),
            .validDataTimeMs = validMs,
            .numEvents = static_cast<int>(numEvents),
            .eventIndex = eventsPerHour(numEvents - events.duplicateEventTimesSet.size(), validMs),
            .lowest = stats.lowest,
            .average = stats.average(),
            .triggerValue = threshold.triggerValue,
            .durationBelowTriggerMs = countWhere(threshold, valid, valid.back().back().ms) * periodMs,
            .totalDesatEventTimeMs = desatMs,
            .percentTotalDesatEventTime = percentOf(desatMs, validMs)};
}

// How low SpO₂ fell in each event.
std::vector<double> eventLows(const SampleRuns &spo2, const std::vector<RuleEvent> &events)
{
    std::vector<double> lows;
    lows.reserve(events.size());
    for (const RuleEvent &event : events)
        lows.push_back(statsOf(within(spo2, {event.startMs, event.endMs})).lowest);
    return lows;
}

EventAverageStats eventAverages(const SampleRuns &spo2, const std::vector<RuleEvent> &events,
                                bool (*belongs)(const RuleEvent &))
{
    SeriesStats highs;
    SeriesStats lows;
    SeriesStats seconds;
    for (const RuleEvent &event : events) {
        if (!belongs(event))
            continue;
        const SeriesStats stats = statsOf(within(spo2, {event.startMs, event.endMs}));
        highs.add(stats.highest);
        lows.add(stats.lowest);
        seconds.add(static_cast<double>(event.durationMs) / 1000);
    }
    if (!seconds.count)
        return {};
    return {static_cast<int>(seconds.count), highs.average(), lows.average(), seconds.average()};
}

std::vector<EventsInRange> countLows(const std::vector<double> &lows)
{
    constexpr int EDGES[] = {99, 94, 89, 84, 79, 69, 49, 29};
    std::vector<EventsInRange> counts;
    for (size_t i = 1; i < std::size(EDGES); ++i) {
        const auto isInside = [low = EDGES[i], high = EDGES[i - 1]](double value) {
            return value > low && value <= high;
        };
        counts.push_back({EDGES[i], EDGES[i - 1], static_cast<int>(std::ranges::count_if(lows, isInside))});
    }
    return counts;
}

std::vector<BelowThresholdItem> timesBelow(const SampleRuns &valid, qint64 periodMs)
{
    const qint64 all = statsOf(valid).count;
    std::vector<BelowThresholdItem> items;
    for (const int threshold : {100, 90, 89, 80, 70, 60}) {
        const qint64 below = countWhere({Comparator::LessThan, threshold}, valid);
        items.push_back({threshold, below * periodMs, percentOf(below, all)});
    }
    return items;
}

EventsInRange countDurations(const std::vector<RuleEvent> &events, int lowSec, std::optional<int> highSec)
{
    const auto isInside = [&](const RuleEvent &event) {
        return event.durationMs >= lowSec * qint64(1000) &&
               (!highSec || event.durationMs < *highSec * qint64(1000));
    };
    return {lowSec, highSec, static_cast<int>(std::ranges::count_if(events, isInside))};
}

// Without what the threshold found after the drop rule.
std::vector<RuleEvent> eachOnce(const RuleEvents &found)
{
    std::vector<RuleEvent> events;
    std::ranges::copy_if(found.eventDateRanges, std::back_inserter(events), [&](const RuleEvent &event) {
        return event.ruleSet.isMovingAverage() || !found.isDuplicate(event);
    });
    return events;
}

OximetrySummaryStats desaturationAverages(const OximetryReport &report, const SampleRuns &spo2)
{
    const auto isLong = [](const RuleEvent &event) { return event.durationMs > THREE_MINUTES_MS; };
    const auto isShort = [](const RuleEvent &event) { return event.durationMs <= THREE_MINUTES_MS; };
    const auto excluded = std::ranges::count_if(report.desatEvents.excludedEventDateRanges, isLong);
    return {.greaterThan3Min = eventAverages(spo2, report.desatComboEventDateRanges, isLong),
            .lessThanEqual3Min = eventAverages(spo2, report.desatComboEventDateRanges, isShort),
            .numExcludedEventsGreaterThan3Min = static_cast<int>(excluded)};
}

OximetrySubheader subheader(const ReportInput &input, const Measured &spo2, const RuleEvents &events,
                            const EventRuleset &threshold, qint64 excludedMs)
{
    const TimeRange &span = input.header.span;
    const auto summary = std::ranges::find(events.eventSummaries, threshold, &RuleEventSummary::ruleSet);
    return {.timeExcludedMs = excludedMs,
            .timeValidMs = input.header.durationMs() - excludedMs,
            .timeBelowThresholdMs =
                countWhere(*threshold.valueRule, spo2.series.runs, span.endMs) * input.periodMs(),
            .desatThreshold = threshold.valueRule->triggerValue,
            .longestDesatEvent =
                summary == events.eventSummaries.end() ? std::nullopt : summary->longestEvent};
}

void addTables(OximetryReport &report, const ReportConfiguration &configuration, const Measured &spo2,
               qint64 periodMs)
{
    const std::vector<RuleEvent> &events = report.desatComboEventDateRanges;
    if (configuration.shows(ReportDisplayTypeEnum::DesatStatsTables)) {
        report.desatEventLowRangesCounts = countLows(eventLows(spo2.series.runs, events));
        report.spo2BelowThresholds = timesBelow(spo2.validSamples(), periodMs);
    }
    if (configuration.shows(ReportDisplayTypeEnum::DesatEventDurationTables)) {
        for (int sec = 0; sec <= 60; sec += 10) {
            const std::optional<int> end = sec < 60 ? std::optional(sec + 10) : std::nullopt;
            report.desatEventDurationCounts.push_back(countDurations(events, sec, end));
            report.desatEventDurationGreaterThanEqualCounts.push_back(countDurations(events, sec, {}));
        }
    }
}

void addSpO2(OximetryReport &report, const ReportInput &input, const ReportConfiguration &configuration,
             const Measured &spo2, const OximetryRuleSets &ruleSets, qint64 excludedMs)
{
    const qint64 periodMs = input.periodMs();
    report.paramIdDisplayMap.emplace(SPO2_UUID, *spo2.series.param);
    report.spo2ArtifactEvents = spo2.artifactEvents;
    report.desatEvents =
        findRuleEvents({*ruleSets.drop, *ruleSets.threshold}, spo2.series, periodMs, spo2.artifacts);
    report.desatComboEventDateRanges = eachOnce(report.desatEvents);
    report.statsSection = desaturationAverages(report, spo2.series.runs);
    report.subheaderSection = subheader(input, spo2, report.desatEvents, *ruleSets.threshold, excludedMs);
    addTables(report, configuration, spo2, periodMs);
    if (configuration.shows(ReportDisplayTypeEnum::TrendsAndNumbers)) {
        report.spo2TrendSection =
            desaturationTrend(input, configuration.channelId, *ruleSets.threshold->valueRule);
    }
}

void addPulse(OximetryReport &report, const ReportInput &input, const ReportConfiguration &configuration,
              const Measured &pulse, const EventRuleset *ruleSet)
{
    report.paramIdDisplayMap.emplace(PR_UUID, *pulse.series.param);
    report.pulseArtifactEvents = pulse.artifactEvents;
    if (ruleSet)
        report.pulseEvents = findRuleEvents({*ruleSet}, pulse.series, input.periodMs(), pulse.artifacts);
    if (configuration.shows(ReportDisplayTypeEnum::TrendsAndNumbers))
        report.prTrendSection = trendSection(input, configuration.channelId, PR_UUID);
}

} // namespace

OximetryRuleSets extractRuleSets(const std::vector<EventRuleset> &eventRuleSets)
{
    OximetryRuleSets found;
    for (const EventRuleset &ruleSet : eventRuleSets) {
        if (!ruleSet.valueRule)
            continue;
        if (!ruleSet.isMovingAverage())
            found.threshold = &ruleSet;
        else if (ruleSet.valueRule->comparator == Comparator::GreaterThanEqualDelta)
            found.pulse = &ruleSet;
        else
            found.drop = &ruleSet;
    }
    return found;
}

std::optional<DesaturationsReport> desaturationsReport(const ReportInput &input,
                                                       const ReportConfiguration &configuration)
{
    const Measured spo2 = measured(input, configuration, SPO2_UUID);
    const auto [threshold, drop, pulse] = extractRuleSets(configuration.eventRuleSets);
    if (!threshold || !threshold->enabled || spo2.validSamples().empty())
        return std::nullopt;

    std::vector<EventRuleset> ruleSets = configuration.eventRuleSets;
    if (drop && drop->enabled) {
        for (EventRuleset &ruleSet : ruleSets)
            ruleSet.timeRule.triggerValue = drop->timeRule.triggerValue;
    }
    const qint64 periodMs = input.periodMs();
    const RuleEvents events = findRuleEvents(ruleSets, spo2.series, periodMs, spo2.artifacts);
    DesaturationsReport report{
        .includeArtifactEvents = configuration.shows(ReportDisplayTypeEnum::IncludeArtifactEvents),
        .events = events,
        .statsSummarySection = desaturationStats(spo2, events, *threshold->valueRule, periodMs),
        .spo2ArtifactEvents = spo2.artifactEvents};

    const int breathing = input.trend->eventRepo.trendProtocol == TrendProtocol::QZ ? BRENN_UUID : RR_UUID;
    for (EventRuleTriggered &table : eventTables(input, configuration.channelId,
                                                 {SPO2_UUID, PR_UUID, breathing}, events.eventDateRanges)) {
        auto &sections = table.ruleSet.isMovingAverage() ? report.movingAvgEventTableSections
                                                         : report.instantEventTableSections;
        sections.push_back(std::move(table));
    }
    if (configuration.shows(ReportDisplayTypeEnum::Trend))
        report.trendSection = desaturationTrend(input, configuration.channelId, *threshold->valueRule);
    return report;
}

std::optional<OximetryReport> oximetryReport(const ReportInput &input,
                                             const ReportConfiguration &configuration)
{
    const Measured spo2 = measured(input, configuration, SPO2_UUID);
    const Measured pulse = measured(input, configuration, PR_UUID);
    const OximetryRuleSets ruleSets = extractRuleSets(configuration.eventRuleSets);
    if (!ruleSets.threshold || !ruleSets.drop || (spo2.series.isEmpty() && pulse.series.isEmpty()))
        return std::nullopt;

    // The last row of a crop may reach beyond its end.
    const qint64 excludedMs =
        std::min(unite(spo2.artifacts, pulse.artifacts).timeMs(input.periodMs()), input.header.durationMs());
    OximetryReport report{.includeArtifactEvents =
                              configuration.shows(ReportDisplayTypeEnum::IncludeArtifactEvents),
                          .desatComboEventEnabled = ruleSets.threshold->enabled && ruleSets.drop->enabled};
    if (spo2.series.param)
        addSpO2(report, input, configuration, spo2, ruleSets, excludedMs);
    if (pulse.series.param)
        addPulse(report, input, configuration, pulse, ruleSets.pulse);
    const std::vector<RuleEvent> &counted =
        spo2.series.param ? report.desatComboEventDateRanges : report.pulseEvents.eventDateRanges;
    report.statsSection.eventIndex = eventsPerHour(counted.size(), input.header.durationMs() - excludedMs);
    return report;
}
