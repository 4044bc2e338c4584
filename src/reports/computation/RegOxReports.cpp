/*
 * Works out what regional oximetry sensors measured against their baseline and limit, and
 * assembles a comprehensive and a summary report from it. Both start with regOxSensorSections,
 * which looks up the chosen sensors in the recording and builds a section for each through
 * sectionOf and regOxTrend; if it returns nothing, there is no report. The comprehensive report
 * then adds one list of events, the summary a table row for each sensor and the times that rSO₂
 * spent in each range of values.
 */
#include "reports/computation/RegOxReports.h"

#include "reports/computation/ReportSeries.h"
#include "trend/catalogue/Channels.h"

#include <algorithm>
#include <cmath>
#include <limits>

using enum RegOxKind;

namespace {

constexpr int CHANNEL = ChannelConstants::CHANNEL_REGOX_ID;

RegOxSensorSection sectionOf(const ReportInput &input, const RegOxPod &pod, const RegOxSensor &sensor,
                             const std::set<int> &paramIds)
{
    RegOxSensorSection section{pod.id, sensor.id, pod.dataLabel, sensor.dataLabel};
    for (const Parameter &param : sensor.params) {
        if (paramIds.contains(param.id))
            section.trends.push_back(regOxTrend(input, *trendSection(input, CHANNEL, param.id)));
    }
    return section;
}

BaselineTableEntry baselineTableEntry(const ReportInput &input, const RegOxSensorSection &sensor)
{
    using enum EventMember;
    static const EventKinds kinds =
        eventKinds(EventFamily::Generic, {ALARM_LOW, ALARM_HIGH, LOW_CONFIDENCE, INVALID});
    const auto events = collectEvents(
        input, {.channelId = CHANNEL, .kinds = kinds, .sensors = {{sensor.podId, {sensor.sensorId}}}});
    BaselineTableEntry entry{sensor.podLabel, sensor.sensorLabel};
    entry.eventCount = static_cast<int>(events.size());
    const RegOxTrend *rso2 = sensor.find(RSO2);
    // regOxTrend sets the baseline for both kinds, so the change can supply it when rSO₂ itself
    // was not chosen.
    if (const RegOxTrend *either = rso2 ? rso2 : sensor.find(RSO2_BASELINE_DELTA))
        entry.baselineValue = either->baselineValue;
    if (rso2) {
        // Without a baseline the trend holds the time below 0, which says nothing here, so the
        // field stays absent.
        if (rso2->baselineValue)
            entry.belowBaselineMs = rso2->baselineTimeMs;
        entry.aucLimit = rso2->aucLimit;
        entry.auc = rso2->aucValue;
    }
    return entry;
}

std::optional<BinnedTimesSection> rso2Times(const ReportInput &input, const RegOxTrend &rso2)
{
    // With infinite outer edges, values below 30 or above 90 fall into a bin as well. The upper
    // one is replaced by 100 once the times are counted.
    constexpr double INFINITE = std::numeric_limits<double>::infinity();
    constexpr double EDGES[] = {-INFINITE, 30, 40, 50, 60, 70, 80, 90, INFINITE};
    const ParamDisplay &param = rso2.section.stats.param;
    auto times = binnedTimesSection(*input.findParam(CHANNEL, param.paramId), rso2.section.samples, EDGES,
                                    BinType::ACTUAL_TIMES_SEC, input.periodMs());
    if (times)
        times->binnedValues.back().binHigh = 100; // which belongs to it
    return times;
}

} // namespace

RegOxTrend regOxTrend(const ReportInput &input, TrendSection section)
{
    // The id is read before the section is moved away.
    const int paramId = section.stats.param.paramId;
    RegOxTrend trend{std::move(section)};
    trend.isBaselineRecalculated = input.window.recalculated.contains(paramId);
    const std::optional<RegOxKind> kind = regOxKind(paramId);
    const auto settings = std::ranges::find(input.sensorSettings, getSensorIndexForParamId(paramId),
                                            &RegOxConfigRow::sensor_id);
    // Other kinds and sensors without settings keep just the recalculation flag. So does an id of
    // no kind, because an empty optional is unequal to both kinds.
    if (settings == input.sensorSettings.end() || (kind != RSO2 && kind != RSO2_BASELINE_DELTA))
        return trend;
    trend.baselineValue = settings->base_line_value;
    if (kind == RSO2_BASELINE_DELTA)
        return trend;
    const SampleRuns &samples = trend.section.samples;
    // Strictly below: with a baseline of 70 and a period of 2000 ms, samples of 72, 70 and 69 give
    // 2000 ms. A missing baseline is taken as 0.
    trend.baselineTimeMs =
        timeWhere({Comparator::LessThan, trend.baselineValue.value_or(0)}, samples, input.periodMs());
    trend.aucLimit = settings->auc_limit_value;
    trend.aucValue = amountBelowLimit(samples, trend.aucLimit.value_or(0));
    return trend;
}

// The pointer leads into `trends`, so it lasts only until that list changes or the section is
// gone.
const RegOxTrend *RegOxSensorSection::find(RegOxKind kind) const
{
    const auto trend = std::ranges::find_if(trends, [kind](const RegOxTrend &candidate) {
        return regOxKind(candidate.section.stats.param.paramId) == kind;
    });
    return trend == trends.end() ? nullptr : &*trend;
}

std::vector<RegOxSensorSection> regOxSensorSections(const ReportInput &input,
                                                    const ReportConfiguration &configuration)
{
    std::vector<RegOxSensorSection> sections;
    const Channel *channel = input.findChannel(CHANNEL);
    for (const auto &[podId, sensorIds] : configuration.sensors) {
        // A chosen pod or sensor that the recording lacks is passed over; without the channel that
        // goes for all of them.
        const RegOxPod *pod = channel ? channel->pods.find(podId) : nullptr;
        for (const int sensorId : sensorIds) {
            if (const RegOxSensor *sensor = pod ? pod->sensors.find(sensorId) : nullptr)
                sections.push_back(sectionOf(input, *pod, *sensor, configuration.paramIds));
        }
    }
    // One valid value anywhere keeps all sections, including those of sensors that measured
    // nothing.
    const bool hasData = std::ranges::any_of(sections, [](const RegOxSensorSection &section) {
        return std::ranges::any_of(section.trends,
                                   [](const RegOxTrend &trend) { return trend.section.stats.count > 0; });
    });
    return hasData ? sections : std::vector<RegOxSensorSection>();
}

std::optional<RegOxComprehensiveReport> regOxComprehensiveReport(const ReportInput &input,
                                                                 const ReportConfiguration &configuration)
{
    using enum EventMember;
    static const EventKinds kinds =
        eventKinds(EventFamily::Generic, {MANUAL_EVENT, ALARM_LOW, ALARM_HIGH, INVALID, LOW_CONFIDENCE});
    RegOxComprehensiveReport report{regOxSensorSections(input, configuration), kinds, {}};
    if (report.sensors.empty())
        return std::nullopt;
    report.events =
        collectEvents(input, {.channelId = CHANNEL, .kinds = kinds, .sensors = configuration.sensors});
    return report;
}

std::optional<RegOxSummaryReport> regOxSummaryReport(const ReportInput &input,
                                                     const ReportConfiguration &configuration)
{
    RegOxSummaryReport report{regOxSensorSections(input, configuration)};
    if (report.sensors.empty())
        return std::nullopt;
    // Each sensor gets a baseline row, but times only where rSO₂ was chosen and could be binned.
    // The two lists may therefore differ in length and must not be matched by index.
    for (const RegOxSensorSection &sensor : report.sensors) {
        report.baselines.push_back(baselineTableEntry(input, sensor));
        const RegOxTrend *rso2 = sensor.find(RSO2);
        if (auto times = rso2 ? rso2Times(input, *rso2) : std::nullopt)
            report.rso2Times.push_back(std::move(*times));
    }
    return report;
}
