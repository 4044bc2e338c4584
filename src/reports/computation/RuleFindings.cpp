#include "reports/computation/RuleFindings.h"

#include "reports/configuration/ReportOptions.h"
#include "trend/catalogue/Parameters.h"

#include <algorithm>
#include <cmath>

namespace {

// Instruments of old kept such means in 11 significant bits, and what counts as an event depends on it.
double halfPrecision(double value)
{
    constexpr double STEPS = 1 << 11;
    int exponent = 0;
    const double fraction = std::frexp(value, &exponent);
    return std::ldexp(std::nearbyint(fraction * STEPS) / STEPS, exponent);
}

// Tells of each sample of a run whether it passes. To be asked in their order.
class SampleTest {
public:
    SampleTest(const EventRule &rule, std::span<const Sample> run, qint64 periodMs)
        : m_limit(*rule.valueLimit), m_run(run),
          m_window(rule.windowSizeSeconds
                       ? static_cast<size_t>(*rule.windowSizeSeconds * qint64(1000) / periodMs)
                       : 0),
          m_isMovingAverage(rule.isMovingAverage())
    {}

    bool passes(size_t i)
    {
        const double value = m_run[i].value;
        if (!m_isMovingAverage)
            return m_limit.holds(value);
        const std::optional<double> mean = meanBefore(i);
        if (!mean)
            return false;
        return m_limit.comparator == Comparator::GreaterThanEqualDelta
                   ? m_limit.holds(value - *mean)
                   : holds(m_limit.comparator, value, *mean - m_limit.triggerValue);
    }

private:
    // Of the whole window that ends with the sample before.
    std::optional<double> meanBefore(size_t i)
    {
        std::optional<double> mean;
        if (m_window > 0 && i >= m_window)
            mean = halfPrecision(m_sum / static_cast<double>(m_window));
        m_sum += m_run[i].value;
        if (i >= m_window)
            m_sum -= m_run[i - m_window].value;
        return mean;
    }

    const Limit m_limit;
    const std::span<const Sample> m_run;
    const size_t m_window; // in samples
    const bool m_isMovingAverage;
    double m_sum = 0; // of the window
};

std::vector<RuleEvent> findEvents(const EventRule &rule, const ReportSeries &series, qint64 periodMs)
{
    std::vector<RuleEvent> events;
    if (!rule.valueLimit)
        return events;
    const Limit &length = rule.timeLimit;
    for (const std::span<const Sample> run : series.runs) {
        SampleTest test(rule, run, periodMs);
        size_t first = 0;
        const auto endEvent = [&](size_t end) {
            const double seconds = static_cast<double>(end - first) * static_cast<double>(periodMs) / 1000;
            if (end == first || (length.triggerValue > 0 && !length.holds(seconds)))
                return;
            const qint64 startMs = run[first].ms;
            const qint64 endMs = run[end - 1].ms;
            events.push_back({rule, startMs, endMs, endMs - startMs + (end < run.size() ? periodMs : 0)});
        };
        for (size_t i = 0; i < run.size(); ++i) {
            if (test.passes(i))
                continue;
            endEvent(i);
            first = i + 1;
        }
        endEvent(run.size());
    }
    return events;
}

} // namespace

RuleFindings applyRules(const std::vector<EventRule> &rules, const ReportSeries &series, qint64 periodMs,
                        const FlaggedRows &artifacts)
{
    RuleFindings found;
    std::set<std::pair<qint64, qint64>> times;
    std::set<std::pair<qint64, qint64>> excludedTimes;
    for (const EventRule &rule : rules) {
        if (!rule.enabled)
            continue;
        RuleEventSummary summary{.rule = rule};
        for (const RuleEvent &event : findEvents(rule, series, periodMs)) {
            const std::pair time(event.shown().startMs, event.shown().endMs);
            if (artifacts.touches({event.startMs, event.endMs})) {
                ++summary.numExcludedEvents;
                if (excludedTimes.insert(time).second)
                    found.excludedEvents.push_back(event);
                continue;
            }
            ++summary.numEvents;
            if (!summary.longestEvent || event.durationMs > summary.longestEvent->durationMs)
                summary.longestEvent = event;
            if (!times.insert(time).second)
                found.timesFoundTwice.insert(time);
            found.events.push_back(event);
        }
        found.eventSummaries.push_back(std::move(summary));
    }
    return found;
}

double eventsPerHour(size_t numEvents, qint64 ms)
{
    constexpr double MS_PER_HOUR = 3'600'000;
    return static_cast<double>(numEvents) * MS_PER_HOUR / static_cast<double>(ms);
}

qint64 timeInEvents(const std::vector<RuleEvent> &events)
{
    std::vector<TimeRange> times;
    std::ranges::transform(events, std::back_inserter(times), &RuleEvent::shown);
    qint64 totalMs = 0;
    for (const TimeRange &range : merged(std::move(times)))
        totalMs += range.endMs - range.startMs;
    return totalMs;
}

std::vector<EventRow> eventRows(const ReportInput &input, int channelId, const std::vector<RuleEvent> &events)
{
    std::vector<ReportSeries> params;
    for (const int paramId : {TandelConstants::SPO2_ID, TandelConstants::PR_ID,
                              respirationRateOf(channelId, input.trend->declaredEvents.trendProtocol)}) {
        if (ReportSeries series = reportSeries(input, channelId, paramId); series.param)
            params.push_back(std::move(series));
    }
    std::vector<EventRow> rows;
    for (const RuleEvent &event : events) {
        EventRow &row = rows.emplace_back(EventRow{event.rule, event.shown(), {}});
        for (const ReportSeries &series : params)
            row.params.push_back(
                {statsOf(within(series.runs, {event.startMs, event.endMs})), ParamDisplay(*series.param)});
    }
    std::ranges::stable_sort(rows, {}, [](const EventRow &row) { return row.time.startMs; });
    return rows;
}
