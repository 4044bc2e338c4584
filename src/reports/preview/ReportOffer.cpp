/*
 * Compares what a report is set to with what was recorded, and adjusts the settings where they do
 * not meet. offerOf() gathers a channel's usable parameters, the session length and the protocol,
 * and the other steps judge a report against that offer. fitToRecording() first repairs the stored
 * choices and then asks hasContent() whether they find anything; takeDefaults() sends the default
 * choices down the same path. No state is kept here: what changes is the report passed in.
 */
#include "reports/preview/ReportOffer.h"

#include "reports/configuration/DefaultConfigurations.h"
#include "trend/catalogue/Channels.h"
#include "trend/catalogue/Parameters.h"

#include <algorithm>

using enum ReportTypeEnum;

namespace {

bool isOfRegOx(const ReportOptions &report)
{
    return report.channelId == ChannelConstants::CHANNEL_REGOX_ID;
}

// Of regional oximetry all sensors' parameters of a kind are chosen together; sets are stored with those of
// the chosen sensors alone.
void completeKinds(std::set<int> &paramIds)
{
    // The kinds are gathered before ids are added, so that the first loop does not walk over its
    // own additions. One sensor's id of a kind is enough to bring in that kind's ids for all of
    // SENSORS.
    std::set<RegOxKind> kinds;
    for (const int paramId : paramIds) {
        if (const std::optional<RegOxKind> kind = regOxKind(paramId))
            kinds.insert(*kind);
    }
    for (const RegOxKind kind : kinds) {
        for (const RegOxSensorSpec &sensor : RegOxConstants::SENSORS)
            paramIds.insert(regOxParamId(kind, sensor.number));
    }
}

void follow(ThresholdComparator threshold, RuleOptions &rules)
{
    // With the inclusive setting a value equal to the trigger counts: at a drop trigger of 90 a
    // reading of 90 is an event under LessThanEqual and none under LessThan.
    const bool countsItself = threshold == ThresholdComparator::GREATER_LESS_THAN_OR_EQUAL;
    const Comparator fall = countsItself ? Comparator::LessThanEqual : Comparator::LessThan;
    const Comparator rise = countsItself ? Comparator::GreaterThanEqual : Comparator::GreaterThan;
    if (auto *respiratory = std::get_if<RespiratoryOptions>(&rules)) {
        respiratory->instantDropTriggerValueComparator = fall;
        respiratory->instantRiseTriggerValueComparator = rise;
    } else if (auto *oximetry = std::get_if<OximetryOptions>(&rules)) {
        oximetry->instantDesatEventTriggerValueComparator = fall;
    } else if (auto *desaturations = std::get_if<DesaturationOptions>(&rules)) {
        desaturations->instantEventTriggerValueComparator = fall;
    } else if (auto *ecg = std::get_if<EcgSummaryOptions>(&rules)) {
        ecg->tachyEpisodesTriggerValueComparator = rise;
        ecg->vTachEpisodesTriggerValueComparator = rise;
    }
}

template <class Selected, class Offered> bool haveCommon(const Selected &selected, const Offered &offered)
{
    return std::ranges::any_of(offered, [&](const auto &value) { return selected.contains(value); });
}

bool hasChosenSensor(const ReportOptions &report, const ReportOffer &offer)
{
    // The stored choice is looked up by pod id and compared with the sensors that this pod has in
    // the recording, so a sensor chosen for another pod does not count. A pod without a stored
    // choice is passed over.
    for (const RegOxPod &pod : offer.channel->pods) {
        const auto chosen = report.sensors.find(pod.id);
        if (chosen != report.sensors.end() && haveCommon(chosen->second, pod.sensors.keys()))
            return true;
    }
    return false;
}

bool hasChosenEvent(const ReportOptions &report)
{
    // A kind that is selected but disabled does not count, nor does one that is selected but not
    // selectable.
    return std::ranges::any_of(report.eventKinds->selectable, [&report](const EventKind &kind) {
        return report.eventKinds->selected.contains(kind) && !report.disabledEventKinds.contains(kind);
    });
}

} // namespace

ReportOffer offerOf(const ShownTrend &shown, const TrendWindow &window, const Channel &channel)
{
    // The length comes from the cropped sessions, while the parameters below are judged within the
    // window's range, less the channel's cuts.
    const auto [startMs, endMs] = shown.sessions.croppedSpan();
    ReportOffer offer{.channel = &channel,
                      .session = std::chrono::milliseconds(endMs - startMs),
                      .protocol = shown.trend->declaredEvents.trendProtocol};
    for (const Parameter *param : channel.allParams()) {
        // The user's own baseline may bring what the monitor did not record.
        if (regOxKind(param->id) == RegOxKind::RSO2_BASELINE_DELTA ||
            !runsWithoutCuts(*param, window.cutsOf(channel.id), window.range).empty())
            offer.params.push_back(param);
    }
    return offer;
}

bool ReportOffer::measures(int paramId) const
{
    return std::ranges::count(params, paramId, &Parameter::id) > 0;
}

bool ReportOffer::hasRequiredParams(const ReportOptions &report) const
{
    switch (report.reportType) {
    case DESATURATIONS:
        return measures(TandelConstants::SPO2_ID);
    case RESPIRATORYEVENTS:
        // Which parameter holds the rate depends on the channel and the protocol, so it is looked
        // up and not fixed as in the cases beside it.
        return measures(respirationRateOf(report.channelId, protocol));
    case ECGSUMMARY:
        return measures(EcgConstants::HR_ID);
    default:
        // A report that has no parameter choice is listed whatever was recorded; one that has it
        // needs at least one selectable parameter in the offer.
        return !report.paramIds || !paramsOf(report).empty();
    }
}

std::vector<TimeInterval> ReportOffer::intervalsOf(const ReportOptions &report) const
{
    if (!report.timeIntervals)
        return {};
    return getAvailableTimeIntervals(report.timeIntervals->selectable, session,
                                     report.reportType == POSITION);
}

std::vector<const Parameter *> ReportOffer::paramsOf(const ReportOptions &report) const
{
    if (!report.paramIds)
        return {};
    const std::vector<int> &selectable = report.paramIds->selectable;
    std::vector<const Parameter *> chosen;
    std::ranges::copy_if(params, std::back_inserter(chosen), [&selectable](const Parameter *param) {
        // An empty list sets no limit, and all offered parameters pass. With 1 and 2 selectable
        // and 2 and 3 offered, only 2 does.
        return selectable.empty() || std::ranges::count(selectable, param->id) > 0;
    });
    return chosen;
}

bool hasContent(const ReportOptions &report, const ReportOffer &offer)
{
    if (isOfRegOx(report) && !hasChosenSensor(report, offer))
        return false;
    const auto isChosen = [&report](const Parameter *param) {
        return report.paramIds->selected.contains(param->id);
    };
    // The test of paramIds must stay in front, since isChosen reads it unchecked.
    if (report.paramIds && !std::ranges::any_of(offer.paramsOf(report), isChosen))
        return false;

    switch (report.reportType) {
    case PERCENTTIMES:
    case ACTUALTIMES:
    case EWS:
    case COMPREHENSIVE:
        // Reports of these types must come with displayTypes, which is read unchecked; the same
        // holds for timeIntervals and eventKinds in the cases below.
        return haveCommon(report.displayTypes->selected, report.displayTypes->selectable);
    case TIMEINTERVAL:
        return haveCommon(report.timeIntervals->selected, offer.intervalsOf(report));
    case EVENTS:
        return hasChosenEvent(report);
    case RESPIRATORYEVENTS: {
        const auto &rules = std::get<RespiratoryOptions>(report.rules);
        return rules.instantDropEventEnabled || rules.instantRiseEventEnabled;
    }
    default:
        return true;
    }
}

void fitToRecording(ReportOptions &report, const ReportOffer &offer, ThresholdComparator threshold)
{
    // The order matters: choices are corrected and completed first, and hasContent() judges the
    // result at the end. Asked earlier, it could switch off a regional oximetry report to which
    // completeKinds() would have given a recorded parameter.
    report.correctInputs();
    follow(threshold, report.rules);
    if (isOfRegOx(report) && report.paramIds)
        completeKinds(report.paramIds->selected);
    if (report.paramIds && !report.paramIds->selectable.empty()) // else nobody could take them out
        std::erase_if(report.paramIds->selected, [&selectable = report.paramIds->selectable](int param) {
            return std::ranges::count(selectable, param) == 0;
        });
    if (report.reportType == POSITION) {
        // When this session offers none of the selected intervals, the position report falls back
        // to the full duration.
        if (!haveCommon(report.timeIntervals->selected, offer.intervalsOf(report)))
            report.timeIntervals->selected = {TimeInterval::FULL_DURATION};
        int &seconds = std::get<PositionOptions>(report.rules).positionDurationThresholdSec;
        // Only the listed durations can stand: a stored 45 becomes 10, the first entry, while 90
        // is kept.
        if (std::ranges::count(POSITION_DURATIONS, seconds, &PositionDuration::seconds) == 0)
            seconds = POSITION_DURATIONS[0].seconds;
    }
    // This can only switch off; a report that was off stays off even if it has content.
    if (report.isForceDisabled || !hasContent(report, offer))
        report.enabled = false;
}

bool takeDefaults(ReportOptions &report, const ReportOffer &offer, ThresholdComparator threshold)
{
    const ReportConfiguration *configuration =
        defaultReportConfigurationSet().find(report.channelId, report.reportType);
    if (!configuration)
        return false;
    const ReportOptions defaults = *ReportOptions::fromConfig(*configuration);
    // Works on a copy, so that returning false leaves the caller's report alone. Whether the
    // defaults have the report enabled is not taken over.
    ReportOptions renewed = report;
    // A group is overwritten only where the report has it; the default configuration of the same
    // channel and type must then have it too, as it is read unchecked.
    if (renewed.displayTypes)
        renewed.displayTypes->selected = defaults.displayTypes->selected;
    if (renewed.paramIds)
        renewed.paramIds->selected = defaults.paramIds->selected;
    if (renewed.eventKinds)
        renewed.eventKinds->selected = defaults.eventKinds->selected;
    if (renewed.timeIntervals)
        renewed.timeIntervals->selected = defaults.timeIntervals->selected;
    renewed.sensors = defaults.sensors;
    renewed.rules = defaults.rules;
    fitToRecording(renewed, offer, threshold);
    if (!hasContent(renewed, offer))
        return false;
    report = std::move(renewed);
    return true;
}

int countReports(const ReportOptions &report, const ReportOffer &offer)
{
    // A report that is off counts 0, and one of any type but TIMEINTERVAL counts 1.
    if (!report.enabled || report.reportType != TIMEINTERVAL)
        return report.enabled;
    const std::vector<TimeInterval> available = offer.intervalsOf(report);
    // One report for each interval that is both offered and selected: with three selected, of
    // which the session offers two, the result is 2.
    return static_cast<int>(std::ranges::count_if(available, [&report](TimeInterval interval) {
        return report.timeIntervals->selected.contains(interval);
    }));
}
