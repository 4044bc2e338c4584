#include "reports/computation/OximetryReports.h"

#include "trend/catalogue/Parameters.h"

#include <algorithm>

using namespace TandelConstants;

namespace {

constexpr qint64 THREE_MINUTES_MS = 180'000;

// A chosen parameter, and which of its rows say nothing about the patient.
struct Measured {
    ReportSeries series{};
    FlaggedRows artifacts{};
    std::vector<ReportEvent> artifactEvents{};
    SampleRuns valid = series.runs; // without artifacts, unless the user includes them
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
    param.artifactEvents = collectReportEvents(
        input, {.channelId = channelId, .kinds = artifactEventTypes(), .paramIds = std::set{paramId}});
    param.valid = without(param.series.runs, param.artifacts);
    return param;
}

double percentOf(qint64 part, qint64 whole)
{
    return whole ? 100.0 * static_cast<double>(part) / static_cast<double>(whole) : 0;
}

// How long the rule held.
qint64 timeWhere(const EventRule &rule, const SampleRuns &samples, qint64 periodMs)
{
    qint64 count = 0;
    for (const std::span<const Sample> run : samples)
        count += std::ranges::count_if(run, [&](const Sample &sample) { return rule.holds(sample.value); });
    return count * periodMs;
}

// The trend must have SpO₂.
DesaturationTrendSection desaturationTrend(const ReportInput &input, int channelId,
                                           const EventRule &threshold)
{
    return {*trendSection(input, channelId, SPO2_UUID), threshold.triggerValue};
}

DesaturationStatsSummarySection desaturationStats(const Measured &spo2, const RuleEvents &events,
                                                  size_t numEvents, const EventRule &threshold,
                                                  qint64 periodMs)
{
    const SeriesStats stats = statsOf(spo2.valid);
    const qint64 validMs = timeOf(spo2.valid, periodMs);
    const qint64 desatMs = timeInEvents(events.eventDateRanges);
    return {.param = ParamDisplay(*spo2.series.param),
            .validDataTimeMs = validMs,
            .numEvents = static_cast<int>(numEvents),
            .eventIndex = eventsPerHour(numEvents, validMs),
            .lowest = stats.lowest,
            .average = stats.average(),
            .triggerValue = threshold.triggerValue,
            .durationBelowTriggerMs = timeWhere(threshold, spo2.valid, periodMs),
            .totalDesatEventTimeMs = desatMs,
            .percentTotalDesatEventTime = percentOf(desatMs, validMs)};
}

// How low SpO₂ fell in each event.
std::vector<double> eventLows(const SampleRuns &spo2, const std::vector<RuleEvent> &events)
{
    std::vector<double> lows;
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
    const qint64 allMs = timeOf(valid, periodMs);
    std::vector<BelowThresholdItem> items;
    for (const int threshold : {100, 90, 89, 80, 70, 60}) {
        const qint64 belowMs = timeWhere({Comparator::LessThan, threshold}, valid, periodMs);
        items.push_back({threshold, belowMs, percentOf(belowMs, allMs)});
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

OximetrySummaryStats desaturationAverages(const Desaturations &desaturations, const SampleRuns &spo2)
{
    const auto isLong = [](const RuleEvent &event) { return event.durationMs > THREE_MINUTES_MS; };
    const auto isShort = [](const RuleEvent &event) { return event.durationMs <= THREE_MINUTES_MS; };
    const auto excluded = std::ranges::count_if(desaturations.excluded, isLong);
    return {.greaterThan3Min = eventAverages(spo2, desaturations.events, isLong),
            .lessThanEqual3Min = eventAverages(spo2, desaturations.events, isShort),
            .numExcludedEventsGreaterThan3Min = static_cast<int>(excluded)};
}

OximetrySubheader subheader(const ReportInput &input, const Measured &spo2, const RuleEvents &events,
                            const EventRuleset &threshold, qint64 excludedMs)
{
    const qint64 periodMs = input.periodMs();
    const auto summary = std::ranges::find(events.eventSummaries, threshold, &RuleEventSummary::ruleSet);
    return {.timeExcludedMs = excludedMs,
            .timeValidMs = timeOf(spo2.valid, periodMs),
            .timeBelowThresholdMs = timeWhere(*threshold.valueRule, spo2.valid, periodMs),
            .desatThreshold = threshold.valueRule->triggerValue,
            .longestDesatEvent =
                summary == events.eventSummaries.end() ? std::nullopt : summary->longestEvent};
}

void addTables(OximetryReport &report, const ReportConfiguration &configuration, const Measured &spo2,
               qint64 periodMs)
{
    const std::vector<RuleEvent> &events = report.desaturations.events;
    if (configuration.shows(ReportDisplayTypeEnum::DesatStatsTables)) {
        report.desatEventLowRangesCounts = countLows(eventLows(spo2.series.runs, events));
        report.spo2BelowThresholds = timesBelow(spo2.valid, periodMs);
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
    report.desaturations = desaturationsAmong(report.desatEvents);
    report.statsSection = desaturationAverages(report.desaturations, spo2.series.runs);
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

Desaturations desaturationsAmong(const RuleEvents &found)
{
    Desaturations desaturations;
    FlaggedRows dips;
    const auto add = [&dips](std::vector<RuleEvent> &to, const std::vector<RuleEvent> &from, bool areDrops) {
        FlaggedRows others;
        for (const RuleEvent &event : from) {
            const TimeRange time{event.startMs, event.endMs};
            if (event.ruleSet.isMovingAverage() != areDrops || dips.touches(time))
                continue;
            to.push_back(event);
            others.ranges.push_back(time);
        }
        dips = unite(dips, others);
    };
    for (const bool areDrops : {true, false})
        add(desaturations.events, found.eventDateRanges, areDrops);
    for (const bool areDrops : {true, false})
        add(desaturations.excluded, found.excludedEventDateRanges, areDrops);
    return desaturations;
}

std::optional<DesaturationsReport> desaturationsReport(const ReportInput &input,
                                                       const ReportConfiguration &configuration)
{
    const Measured spo2 = measured(input, configuration, SPO2_UUID);
    const auto [threshold, drop, pulse] = extractRuleSets(configuration.eventRuleSets);
    if (!threshold || !threshold->enabled || spo2.valid.empty())
        return std::nullopt;

    std::vector<EventRuleset> ruleSets = configuration.eventRuleSets;
    if (drop && drop->enabled) {
        for (EventRuleset &ruleSet : ruleSets)
            ruleSet.timeRule.triggerValue = drop->timeRule.triggerValue;
    }
    const qint64 periodMs = input.periodMs();
    const RuleEvents events = findRuleEvents(ruleSets, spo2.series, periodMs, spo2.artifacts);
    const auto [desaturations, excluded] = desaturationsAmong(events);
    DesaturationsReport report{
        .includeArtifactEvents = configuration.shows(ReportDisplayTypeEnum::IncludeArtifactEvents),
        .events = events,
        .numExcludedEvents = static_cast<int>(excluded.size()),
        .statsSummarySection =
            desaturationStats(spo2, events, desaturations.size(), *threshold->valueRule, periodMs),
        .spo2ArtifactEvents = spo2.artifactEvents};

    for (EventRuleTriggered &table :
         eventTables(input, configuration.channelId, pulseOximetryParams(input), desaturations)) {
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
    const bool hasSpO2 = spo2.series.param;
    const auto &counted = hasSpO2 ? report.desaturations.events : report.pulseEvents.eventDateRanges;
    const qint64 validMs = timeOf(hasSpO2 ? spo2.valid : pulse.valid, input.periodMs());
    report.statsSection.eventIndex = eventsPerHour(counted.size(), validMs);
    return report;
}
