/*
 * Answers questions about configurations: which intervals suit a session, which event kinds
 * remain, which rule or report matches, and whether two configurations hold the same choices.
 */
#include "reports/configuration/ReportConfiguration.h"

#include <algorithm>
#include <tuple>
#include <utility>

std::chrono::minutes lengthOf(TimeInterval interval)
{
    // Indexed by the enum, so a new interval needs its length at the same place here.
    constexpr int MINUTES[] = {0, 24 * 60, 12 * 60, 10 * 60, 8 * 60, 6 * 60, 2 * 60, 60, 30, 10, 1};
    return std::chrono::minutes(MINUTES[static_cast<int>(interval)]);
}

std::vector<TimeInterval> getAvailableTimeIntervals(std::span<const TimeInterval> intervals,
                                                    std::chrono::milliseconds session, bool onlyUpperBound)
{
    constexpr int MOST_PIECES = 10;
    // Rounded down: a session of 7,199,999 ms counts as 7199 s and is too short for two hours.
    const auto sessionSec = std::chrono::floor<std::chrono::seconds>(session);
    std::vector<TimeInterval> available;
    std::ranges::copy_if(intervals, std::back_inserter(available), [&](TimeInterval interval) {
        const std::chrono::seconds length = lengthOf(interval);
        // For five hours, 18,000 s, two hours and one hour fit, and so do 30 minutes with exactly
        // ten pieces. Ten minutes reach only 6000 s and drop out, unless onlyUpperBound is set.
        return interval == TimeInterval::FULL_DURATION ||
               (length <= sessionSec && (onlyUpperBound || sessionSec <= MOST_PIECES * length));
    });
    return available;
}

EventKinds eventKinds(EventFamily family, std::initializer_list<EventMember> members)
{
    EventKinds kinds;
    for (const EventMember member : members)
        kinds.insert(eventKind(family, member));
    return kinds;
}

EventKinds ReportConfiguration::selectedEventKinds() const
{
    EventKinds selected = eventKinds;
    for (const EventKind &kind : disabledEventKinds)
        selected.erase(kind);
    return selected;
}

const EventRule *ReportConfiguration::findRule(const QString &id) const
{
    // Takes the first match. Rules without an id share the empty one.
    const auto rule = std::ranges::find(eventRules, id, &EventRule::id);
    // Points into eventRules, so adding or removing rules may invalidate it.
    return rule == eventRules.end() ? nullptr : &*rule;
}

bool operator==(const ReportConfiguration &a, const ReportConfiguration &b)
{
    const auto choices = [](const ReportConfiguration &c) {
        return std::tie(c.channelId, c.reportType, c.enabled, c.displayTypes, c.paramIds, c.sensors,
                        c.eventKinds, c.timeIntervals);
    };
    // Rules may stand in any order. The sizes are compared first because this form of
    // std::is_permutation assumes the second range to be as long as the first.
    return choices(a) == choices(b) && a.eventRules.size() == b.eventRules.size() &&
           std::is_permutation(a.eventRules.begin(), a.eventRules.end(), b.eventRules.begin());
}

const ReportConfiguration *ReportConfigurationSet::find(int channelId, ReportTypeEnum reportType) const
{
    const auto found = std::ranges::find_if(configurations, [&](const ReportConfiguration &configuration) {
        return configuration.channelId == channelId && configuration.reportType == reportType;
    });
    return found == configurations.end() ? nullptr : &*found;
}

ReportConfiguration *ReportConfigurationSet::find(int channelId, ReportTypeEnum reportType)
{
    // Casting const away is allowed as the set itself is not const here.
    return const_cast<ReportConfiguration *>(std::as_const(*this).find(channelId, reportType));
}
