/*
 * Makes a chart out of a trend section and the user's settings, and puts signs for events on it.
 * chartOf joins figures, Y range and a single line, and leaves events and legend to the caller.
 * Events have to be set before addLegend runs, because it counts the marks that the chart holds by
 * then. Both take their signs from the same table, so a kind missing there appears neither on the
 * chart nor in the legend.
 */
#include "reports/layout/TrendCharts.h"

#include <algorithm>

ParamFigures figuresOf(const ParamStats &stats, const QString &prefix)
{
    const ParamDisplay &param = stats.param;
    return {labelWithUnit(param.label, param.unit), QColor::fromRgb(param.color),
            highestLowestMean(stats.highest, stats.lowest, stats.mean(), param.scale.decimals, prefix)};
}

ValueRange yRangeOf(const ParamStats &stats, const ReportInput &input)
{
    constexpr double LEAST_STEPS = 5;
    const ParamDisplay &param = stats.param;
    // Ranges are stored for a pair of channel and parameter, so both must match.
    const auto stored = std::ranges::find_if(input.yRanges, [&param](const YAxisConfigRow &config) {
        return config.channel_uuid == param.channelId && config.parameter_uuid == param.paramId;
    });
    return chartRange(stored == input.yRanges.end()
                          ? std::nullopt
                          : std::optional(ValueRange{stored->current_min_value, stored->current_max_value}),
                      std::isnan(stats.lowest) ? std::nullopt
                                               : std::optional(ValueRange{stats.lowest, stats.highest}),
                      param.scale, LEAST_STEPS);
}

ReportChart chartOf(const TrendSection &section, const ReportInput &input)
{
    return {.header = figuresOf(section.stats),
            .span = section.span,
            .range = yRangeOf(section.stats, input),
            .decimals = section.stats.param.scale.decimals,
            .layers = {{.color = section.stats.param.color, .runs = section.samples}}};
}

// The table is built on the first call and kept, so the reference stays valid and can serve as a
// default argument.
const EventSigns &alarmSigns()
{
    using enum EventMember;
    const auto row = [](EventMember kind, EventSign sign) {
        return std::pair(eventKind(EventFamily::Generic, kind), sign);
    };
    static const EventSigns SIGNS = [&row] {
        EventSigns signs = {
            row(MANUAL_EVENT, EventSign::Flag),
            row(ALARM_LOW, EventSign::Downward),
            row(ALARM_HIGH, EventSign::Upward),
            row(TRENDING_DOWN, EventSign::Downward),
            row(INVALID, EventSign::Invalid),
            row(LOW_CONFIDENCE, EventSign::Bar),
            row(TEMP_CEL_ALARM_LOW_SUSPENDABLE, EventSign::Downward),
            row(TEMP_CEL_ALARM_HIGH_SUSPENDABLE, EventSign::Upward),
            row(TEMP_FAH_ALARM_LOW_SUSPENDABLE, EventSign::Downward),
            row(TEMP_FAH_ALARM_HIGH_SUSPENDABLE, EventSign::Upward),
        };
        // These kinds come from a list of their own and go last, so they end the legend too.
        for (const EventKind &kind : arrhythmiasAndApnea())
            signs.emplace_back(kind, EventSign::Bar);
        return signs;
    }();
    return SIGNS;
}

void addLegend(ReportChart &chart, const EventKinds &kinds, const EventSigns &signs)
{
    // Walking through the signs, not the chosen kinds, gives each chart the same order of entries.
    for (const auto &[kind, sign] : signs) {
        if (!kinds.contains(kind))
            continue;
        chart.legend.push_back({sign, kind.label});
        // One chosen kind other than a note is enough to set the count, and the count then
        // includes the notes. With notes and high alarms chosen, 1 flag and 2 alarms on the chart
        // give 3.
        if (sign != EventSign::Flag)
            chart.eventCount = static_cast<int>(chart.events.size());
    }
}

std::vector<ChartEvent> chartEvents(const std::vector<ReportEvent> &events, const EventSigns &signs,
                                    TimeRange span)
{
    std::vector<ChartEvent> marks;
    for (const ReportEvent &event : events) {
        const auto sign = std::ranges::find(signs, event.kind, &EventSigns::value_type::first);
        // An event that began at 900 in a chart that starts at 1000 is marked at 1000. Only the
        // start is limited: the caller passes the events that belong to the span.
        if (sign != signs.end())
            marks.push_back({sign->second, std::max(event.startMs, span.startMs)});
    }
    return marks;
}

std::vector<ChartEvent> chartEvents(const std::vector<ReportEvent> &events, TimeRange span,
                                    const std::set<int> &paramIds)
{
    std::vector<ReportEvent> own;
    std::ranges::copy_if(events, std::back_inserter(own), [&paramIds](const ReportEvent &event) {
        // An event without a parameter passes for any set of ids, so it is repeated on each chart
        // made from the same events.
        return !event.paramId || paramIds.contains(*event.paramId);
    });
    return chartEvents(own, alarmSigns(), span);
}
