/*
 * Sums up an ECG recording: figures on the heart rate, episodes and shares of time for certain
 * rhythms, the chosen events, and a table by day and hour. Heart rate samples supply the numbers
 * and the hours, while collected events supply episodes and percentages. Without heart rate
 * samples there is no report, even if events exist. Durations of measurement are reckoned from the
 * number of counted samples times the sampling period, so gaps add nothing.
 */
#include "reports/computation/EcgSummaryReport.h"

#include "foundation/NumberText.h"
#include "reports/computation/ReportSeries.h"
#include "trend/catalogue/Channels.h"
#include "trend/catalogue/Parameters.h"

#include <QDateTime>
#include <algorithm>

using ChannelConstants::CHANNEL_ECG_ID;
using enum EventMember;

namespace {

int rounded(double value)
{
    return static_cast<int>(roundedTo(value, 0));
}

EventKinds rhythms(std::initializer_list<EventMember> members)
{
    return eventKinds(EventFamily::EcgHR, members);
}

double minutesOf(const ValueStats &heartRate, qint64 periodMs)
{
    return static_cast<double>(heartRate.count * periodMs) / 60'000;
}

// Estimated from mean rate and measured minutes, not counted: 900 samples of 2000 ms are 30
// minutes, which at a mean of 70 gives 2100.
int qrsComplexes(const ValueStats &heartRate, qint64 periodMs)
{
    return rounded(heartRate.mean() * minutesOf(heartRate, periodMs));
}

// Without paramIds all parameters of the channel are searched, and the device's system events as
// well.
std::vector<ReportEvent> eventsOf(const ReportInput &input, const EventKinds &kinds)
{
    return collectEvents(input, {.channelId = CHANNEL_ECG_ID, .kinds = kinds, .withSystemEvents = true});
}

// Of all the time that the report shows.
double percentTimeIn(const EventKinds &kinds, const ReportInput &input)
{
    const std::vector<TimeRange> hidden = hiddenTimes(input, CHANNEL_ECG_ID);
    const TimeRange &span = input.header.span;
    std::vector<TimeRange> times;
    std::ranges::transform(eventsOf(input, kinds), std::back_inserter(times), &ReportEvent::time);
    qint64 timeMs = 0;
    // Merged first, so that overlapping events count once: 10:00 to 10:10 and 10:05 to 10:15 are
    // 15 minutes, or 10 percent of 150 shown. An event may begin before the span, hence the
    // clipping, and hidden times are left out of both sides of the fraction.
    for (const TimeRange &time : merged(std::move(times)))
        timeMs += timeWithin(time, span, hidden);
    const auto allMs = static_cast<double>(timeWithin(span, span, hidden));
    // With the whole span hidden or empty, the share is 0 instead of a division by zero.
    return allMs > 0 ? 100 * static_cast<double>(timeMs) / allMs : 0;
}

struct Episodes {
    int count = 0;
    std::optional<ReportEvent> longest{}; // also one that is too short to count
};
Episodes findEpisodes(const ReportInput &input, EventMember rhythm, const EventRule *rule = nullptr)
{
    // Without a rule, any event longer than 0 seconds counts; one without duration does not.
    const Limit longEnough = rule ? rule->timeLimit : Limit{Comparator::GreaterThan, 0};
    Episodes episodes;
    for (const ReportEvent &event : eventsOf(input, rhythms({rhythm}))) {
        if (longEnough.holds(static_cast<double>(event.durationMs) / 1000))
            ++episodes.count;
        // Kept apart from the count: with a limit of more than 10 seconds, a single episode of 4
        // seconds gives a count of 0 and still a longest one. Among equals the earliest stays, as
        // events come ordered by start.
        if (!episodes.longest || event.durationMs > episodes.longest->durationMs)
            episodes.longest = event;
    }
    return episodes;
}

// Compares exactly, so the value has to come unrounded from these same samples. Gives 0 if no
// sample has it.
qint64 firstTimeOf(double value, const SampleRuns &samples)
{
    for (const std::span<const Sample> run : samples) {
        const auto sample = std::ranges::find(run, value, &Sample::value);
        if (sample != run.end())
            return sample->ms;
    }
    return 0;
}

struct Hour {
    QDateTime time; // of its first sample
    qint64 endMs;
    ValueStats heartRate{};
};
// The end is that of the clock hour in local time, not an hour after the sample: from 10:20,
// 1,200,000 ms into its hour, it lies 2,400,000 ms ahead, at 11:00.
Hour hourOf(qint64 ms)
{
    constexpr qint64 HOUR_MS = 3'600'000;
    const QDateTime time = QDateTime::fromMSecsSinceEpoch(ms);
    return {time, ms + HOUR_MS - time.time().msecsSinceStartOfDay() % HOUR_MS};
}

HrHourStats hourStats(const Hour &hour, qint64 periodMs)
{
    const ValueStats &heartRate = hour.heartRate;
    HrHourStats stats{hour.time.time().hour()};
    // Without a counted value there is no lowest, mean or highest, so just the hour of the day is
    // set.
    if (heartRate.count == 0)
        return stats;
    stats.minutesUsed = rounded(minutesOf(heartRate, periodMs));
    stats.qrsComplexes = qrsComplexes(heartRate, periodMs);
    stats.minHeartRate = rounded(heartRate.lowest);
    stats.averageHeartRate = rounded(heartRate.mean());
    stats.maxHeartRate = rounded(heartRate.highest);
    return stats;
}

// Groups samples into clock hours, then hours into days. Both steps compare with the last group
// alone, so the samples must come in order of time. Hours without samples get no entry.
HoursByDay hourlyStats(const SampleRuns &samples, qint64 periodMs)
{
    std::vector<Hour> hours;
    for (const std::span<const Sample> run : samples) {
        for (const auto &[ms, value] : run) {
            // The end belongs to the next hour: a sample at exactly 11:00 opens a new one. A new
            // run within the same hour goes on filling it.
            if (hours.empty() || ms >= hours.back().endMs)
                hours.push_back(hourOf(ms));
            hours.back().heartRate.add(value);
        }
    }
    HoursByDay days;
    for (const Hour &hour : hours) {
        const QDate day = hour.time.date();
        if (days.empty() || days.back().first != day)
            days.push_back({day, {}});
        days.back().second.push_back(hourStats(hour, periodMs));
    }
    return days;
}

} // namespace

std::optional<EcgSummaryReport> ecgSummaryReport(const ReportInput &input,
                                                 const ReportConfiguration &configuration)
{
    const ReportSeries heartRate = reportSeries(input, CHANNEL_ECG_ID, EcgConstants::HR_ID);
    if (heartRate.isEmpty())
        return std::nullopt;
    const ValueStats stats = statsOf(heartRate.runs);
    // The report's PVC count is the highest value of this series, not a sum, and 0 if the series
    // has no value.
    const ValueStats pvc = statsOf(reportSeries(input, CHANNEL_ECG_ID, EcgConstants::PVC_ID).runs);
    const Episodes tachycardias = findEpisodes(
        input, TACHYCARDIA, configuration.findRule(QLatin1String(EventRuleIds::TACHYCARDIA_EPISODES)));
    const Episodes bradycardias = findEpisodes(
        input, BRADYCARDIA, configuration.findRule(QLatin1String(EventRuleIds::BRADYCARDIA_EPISODES)));

    // Dereferenced without a check, relying on a heart rate that is not empty, as tested above, to
    // give a section too.
    TrendSection trend = *trendSection(input, CHANNEL_ECG_ID, EcgConstants::HR_ID);
    // Has to come before the section is moved into the report below, since it reads the section's
    // samples.
    HoursByDay hours = hourlyStats(trend.samples, input.periodMs());
    // The time of the lowest heart rate is searched with the unrounded value; the whole number
    // shown beside it might match no sample.
    return EcgSummaryReport{
        .events = eventsOf(input, configuration.eventKinds),
        .stats = {.qrsComplexes = qrsComplexes(stats, input.periodMs()),
                  .pvcCount = pvc.count ? static_cast<int>(pvc.highest) : 0,
                  .percentTimeInAFIB = percentTimeIn(rhythms({ATRIAL_FIBRILLATION}), input),
                  .percentTimeInVTACHandVFIB = percentTimeIn(rhythms({V_TACH, V_FIB}), input),
                  .asystoleEventCount = findEpisodes(input, ASYSTOLE).count,
                  .minHeartRate = static_cast<int>(stats.lowest),
                  .minHeartRateMs = firstTimeOf(stats.lowest, heartRate.runs),
                  .averageHeartRate = rounded(stats.mean()),
                  .tachyEpisodeEventsCount = tachycardias.count,
                  .longestTachyEvent = tachycardias.longest,
                  .bradyEpisodeEventsCount = bradycardias.count,
                  .longestBradyEvent = bradycardias.longest},
        .heartRate = std::move(trend),
        .days = std::move(hours)};
}
