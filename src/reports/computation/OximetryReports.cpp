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
    param.artifacts = flaggedRows(input, channelId, *param.series.param, artifactKinds());
    param.artifactEvents = collectEvents(
        input, {.channelId = channelId, .kinds = artifactKinds(), .paramIds = std::set{paramId}});
    param.valid = without(param.series.runs, param.artifacts);
    return param;
}

// All samples are drawn, and the figures above them are those of the valid ones.
TrendSection trendOf(const ReportInput &input, int channelId, const Measured &param)
{
    TrendSection trend = *trendSection(input, channelId, param.series.param->id);
    trend.stats = {statsOf(param.valid), trend.stats.param};
    return trend;
}

double percentOf(qint64 part, qint64 whole) // NaN of nothing
{
    return 100.0 * static_cast<double>(part) / static_cast<double>(whole);
}

DesaturationSummary desaturationStats(const Measured &spo2, const RuleFindings &found, size_t numEvents,
                                      const Limit &threshold, qint64 periodMs)
{
    const ValueStats stats = statsOf(spo2.valid);
    const qint64 validMs = timeOf(spo2.valid, periodMs);
    const qint64 desatMs = timeInEvents(found.events);
    return {.param = ParamDisplay(*spo2.series.param),
            .validDataTimeMs = validMs,
            .numEvents = static_cast<int>(numEvents),
            .eventIndex = eventsPerHour(numEvents, validMs),
            .lowest = stats.lowest,
            .average = stats.mean(),
            .durationBelowTriggerMs = timeWhere(threshold, spo2.valid, periodMs),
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
    ValueStats highs;
    ValueStats lows;
    ValueStats seconds;
    for (const RuleEvent &event : events) {
        if (!belongs(event))
            continue;
        const ValueStats stats = statsOf(within(spo2, {event.startMs, event.endMs}));
        highs.add(stats.highest);
        lows.add(stats.lowest);
        seconds.add(static_cast<double>(event.durationMs) / 1000);
    }
    if (!seconds.count)
        return {};
    return {static_cast<int>(seconds.count), highs.mean(), lows.mean(), seconds.mean()};
}

std::vector<EventsInRange> countLows(const std::vector<double> &lows)
{
    constexpr int EDGES[] = {99, 94, 89, 84, 79, 69, 49, 29, -1};
    std::vector<EventsInRange> counts;
    for (size_t i = 1; i < std::size(EDGES); ++i) {
        const auto isInside = [low = EDGES[i], high = EDGES[i - 1]](double value) {
            return value > low && value <= high;
        };
        counts.push_back({EDGES[i], EDGES[i - 1], static_cast<int>(std::ranges::count_if(lows, isInside))});
    }
    if (counts.back().numEvents == 0) // few ever fall so low
        counts.pop_back();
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

DesaturationAverages desaturationAverages(const Desaturations &desaturations, const SampleRuns &spo2)
{
    const auto isLong = [](const RuleEvent &event) { return event.durationMs > THREE_MINUTES_MS; };
    const auto isShort = [](const RuleEvent &event) { return event.durationMs <= THREE_MINUTES_MS; };
    const auto excluded = std::ranges::count_if(desaturations.excluded, isLong);
    return {.greaterThan3Min = eventAverages(spo2, desaturations.events, isLong),
            .lessThanEqual3Min = eventAverages(spo2, desaturations.events, isShort),
            .numExcludedEventsGreaterThan3Min = static_cast<int>(excluded)};
}

OximetryTimes timesOf(const ReportInput &input, const Measured &spo2, EventRule threshold)
{
    const qint64 periodMs = input.periodMs();
    threshold.enabled = true; // its times are told also where it finds no desaturations
    const RuleFindings below = applyRules({threshold}, spo2.series, periodMs, spo2.artifacts);
    // The last row of a crop may reach beyond its end.
    return {.timeExcludedMs = std::min(spo2.artifacts.timeMs(periodMs), input.header.durationMs()),
            .timeValidMs = timeOf(spo2.valid, periodMs),
            .timeBelowThresholdMs = timeWhere(*threshold.valueLimit, spo2.valid, periodMs),
            .longestDesatEvent = below.eventSummaries.front().longestEvent};
}

SpO2Part spo2Part(const ReportInput &input, int channelId, const Measured &spo2, const OximetryRules &rules)
{
    const qint64 periodMs = input.periodMs();
    const SampleRuns &samples = spo2.series.runs;
    SpO2Part part{trendOf(input, channelId, spo2)};
    part.found = applyRules({*rules.drop, *rules.threshold}, spo2.series, periodMs, spo2.artifacts);
    part.desaturations = desaturationsAmong(part.found);
    part.averages = desaturationAverages(part.desaturations, samples);
    part.times = timesOf(input, spo2, *rules.threshold);
    part.timesBelow = timesBelow(spo2.valid, periodMs);
    part.artifactEvents = spo2.artifactEvents;

    const std::vector<RuleEvent> &events = part.desaturations.events;
    part.eventsByLowest = countLows(eventLows(samples, events));
    for (int sec = 0; sec <= 60; sec += 10) {
        const std::optional<int> end = sec < 60 ? std::optional(sec + 10) : std::nullopt;
        part.eventsByDuration.push_back(countDurations(events, sec, end));
        part.eventsAtLeast.push_back(countDurations(events, sec, {}));
    }
    return part;
}

// Those of a list in which none overlaps the next.
template <class Events> auto touchedBy(const RuleEvent &event, Events &events)
{
    const auto first = std::ranges::lower_bound(events, event.startMs, {}, &RuleEvent::endMs);
    return std::span(first,
                     std::ranges::upper_bound(first, events.end(), event.endMs, {}, &RuleEvent::startMs));
}

// In the order of time. One that both rules find lasts from the earlier start to the later end, at most until
// the next one begins.
std::vector<RuleEvent> dipsAmong(const std::vector<RuleEvent> &events)
{
    const auto isDrop = [](const RuleEvent &event) { return event.rule.isMovingAverage(); };
    std::vector<RuleEvent> drops;
    std::vector<RuleEvent> dips;
    std::ranges::copy_if(events, std::back_inserter(drops), isDrop);
    for (const RuleEvent &event : events) {
        if (isDrop(event))
            continue;
        const std::span<RuleEvent> found = touchedBy(event, drops);
        if (found.empty()) {
            dips.push_back(event);
            continue;
        }
        qint64 startMs = std::min(found.front().startMs, event.startMs);
        for (size_t i = 1; i < found.size(); ++i) {
            const qint64 nextMs = found[i].startMs;
            found[i - 1] = {found[i - 1].rule, startMs, nextMs - 1, nextMs - startMs};
            startMs = nextMs;
        }
        RuleEvent &last = found.back();
        const qint64 untilMs = std::max(last.shown().endMs, event.shown().endMs);
        last = {last.rule, startMs, std::max(last.endMs, event.endMs), untilMs - startMs};
    }
    dips.insert(dips.end(), drops.begin(), drops.end());
    std::ranges::sort(dips, {}, &RuleEvent::startMs);
    return dips;
}

PulsePart pulsePart(const ReportInput &input, int channelId, const Measured &pulse,
                    const std::optional<EventRule> &rule)
{
    PulsePart part{trendOf(input, channelId, pulse)};
    if (rule)
        part.found = applyRules({*rule}, pulse.series, input.periodMs(), pulse.artifacts);
    part.artifactEvents = pulse.artifactEvents;
    return part;
}

} // namespace

Desaturations desaturationsAmong(const RuleFindings &found)
{
    const std::vector<RuleEvent> dips = dipsAmong(found.events);
    const auto isToldOf = [&dips](const RuleEvent &event) {
        const std::span<const RuleEvent> kept = touchedBy(event, dips);
        return std::ranges::any_of(
            kept, [&event](const RuleEvent &dip) { return dip.durationMs >= event.durationMs; });
    };
    std::vector<RuleEvent> excluded = found.excludedEvents;
    std::erase_if(excluded, isToldOf);
    return {dips, dipsAmong(excluded)};
}

std::optional<DesaturationsReport> desaturationsReport(const ReportInput &input,
                                                       const ReportConfiguration &configuration)
{
    const Measured spo2 = measured(input, configuration, SPO2_ID);
    OximetryRules rules = oximetryRules(configuration.eventRules);
    if (!rules.threshold || !rules.threshold->enabled || spo2.valid.empty())
        return std::nullopt;
    if (rules.drop && !rules.drop->enabled)
        rules.drop.reset();
    if (rules.drop)
        rules.threshold->timeLimit.triggerValue = rules.drop->timeLimit.triggerValue;

    std::vector<EventRule> applied{*rules.threshold};
    if (rules.drop)
        applied.push_back(*rules.drop);
    const Limit &threshold = *rules.threshold->valueLimit;
    const qint64 periodMs = input.periodMs();
    const RuleFindings found = applyRules(applied, spo2.series, periodMs, spo2.artifacts);
    const auto [desaturations, excluded] = desaturationsAmong(found);
    const int channelId = configuration.channelId;
    return DesaturationsReport{.rules = rules,
                               .found = found,
                               .numExcludedEvents = static_cast<int>(excluded.size()),
                               .summary =
                                   desaturationStats(spo2, found, desaturations.size(), threshold, periodMs),
                               .eventRows = eventRows(input, channelId, desaturations),
                               .trendSection = trendOf(input, channelId, spo2),
                               .artifactEvents = spo2.artifactEvents};
}

std::optional<OximetryReport> oximetryReport(const ReportInput &input,
                                             const ReportConfiguration &configuration)
{
    const Measured spo2 = measured(input, configuration, SPO2_ID);
    const Measured pulse = measured(input, configuration, PR_ID);
    const OximetryRules rules = oximetryRules(configuration.eventRules);
    if (!rules.threshold || !rules.drop || (spo2.series.isEmpty() && pulse.series.isEmpty()))
        return std::nullopt;

    const int channelId = configuration.channelId;
    const qint64 periodMs = input.periodMs();
    OximetryReport report{rules};
    if (pulse.series.param) {
        report.pulse = pulsePart(input, channelId, pulse, rules.pulse);
        report.eventIndex = eventsPerHour(report.pulse->found.events.size(), timeOf(pulse.valid, periodMs));
    }
    if (spo2.series.param) {
        report.spo2 = spo2Part(input, channelId, spo2, rules);
        report.eventIndex =
            eventsPerHour(report.spo2->desaturations.events.size(), report.spo2->times.timeValidMs);
    }
    return report;
}
