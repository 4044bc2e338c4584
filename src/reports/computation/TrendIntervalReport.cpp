/*
 * Builds the sections a channel is drawn in, then cuts them into slices for each interval length
 * that suits the session. The sections come first, over the whole session: sectionsOf picks by
 * channel between sensors, pairs of gases and single parameters. For every slice
 * trendIntervalReport then sends these same sections through a Cutter, which recomputes the
 * statistics from the samples that fall inside, and adds the events shown there. Slices with
 * nothing to draw are dropped again at the end of each round.
 */
#include "reports/computation/TrendIntervalReport.h"

#include "reports/computation/ReportSeries.h"
#include "trend/catalogue/Channels.h"

#include <algorithm>
#include <cmath>

using namespace ChannelConstants;

namespace {

bool hasData(const TrendSection &section)
{
    return section.stats.count > 0;
}
// One side is enough. Over the whole session sectionsOfGases pairs two gases only if both have
// data, but after the cut either half may be empty.
bool hasData(const TrendGroupSection &pair)
{
    return hasData(pair.lower) || hasData(pair.higher);
}
bool hasData(const RegOxSensorSection &sensor)
{
    return std::ranges::any_of(sensor.trends, [](const RegOxTrend &trend) { return hasData(trend.section); });
}

// The functions below answer with what is drawn, over the whole session and without parameters that have no
// data.

std::vector<DrawnTrend> sectionsOfSensors(const ReportInput &input, const ReportConfiguration &configuration)
{
    std::vector<DrawnTrend> sections;
    for (RegOxSensorSection &sensor : regOxSensorSections(input, configuration)) {
        // Trends go before the sensor is judged, so a sensor left without any is dropped as a
        // whole.
        std::erase_if(sensor.trends, [](const RegOxTrend &trend) { return !hasData(trend.section); });
        if (!sensor.trends.empty())
            sections.emplace_back(std::move(sensor));
    }
    return sections;
}

std::vector<DrawnTrend> sectionsOfGases(const ReportInput &input, const ReportConfiguration &configuration)
{
    // Answers nothing for a gas that is missing from the group, was not chosen, or has no data, so
    // the loop below need not tell these cases apart.
    const auto chosen = [&](const Parameter *param) -> std::optional<TrendSection> {
        if (!param || !configuration.paramIds.contains(param->id))
            return std::nullopt;
        // Dereferenced below without a test, which relies on the groups handing out parameters of
        // this very channel: trendSection finds nothing only for others.
        std::optional<TrendSection> section = trendSection(input, configuration.channelId, param->id);
        return hasData(*section) ? section : std::nullopt;
    };
    std::vector<DrawnTrend> sections;
    // The channel must exist here; trendIntervalReport tests that before it asks for sections.
    for (const auto &[lowerParam, higherParam, label] :
         capnographyGroups(*input.findChannel(configuration.channelId))) {
        std::optional<TrendSection> lower = chosen(lowerParam);
        std::optional<TrendSection> higher = chosen(higherParam);
        // Two gases with data become one pair. One alone is drawn as an ordinary section, without
        // the label of the group.
        if (lower && higher)
            sections.emplace_back(
                TrendGroupSection{QString::fromUtf8(label), std::move(*lower), std::move(*higher)});
        else if (lower || higher)
            sections.emplace_back(std::move(lower ? *lower : *higher));
    }
    return sections;
}

std::vector<DrawnTrend> sectionsOf(const ReportInput &input, const ReportConfiguration &configuration)
{
    if (configuration.channelId == CHANNEL_REGOX_ID)
        return sectionsOfSensors(input, configuration);
    if (configuration.channelId == CHANNEL_CAPNOGRAPHY_ID)
        return sectionsOfGases(input, configuration);
    std::vector<DrawnTrend> sections;
    // A std::set, so the sections come in ascending order of parameter id.
    for (const int paramId : configuration.paramIds) {
        auto section = trendSection(input, configuration.channelId, paramId);
        if (section && hasData(*section))
            sections.emplace_back(std::move(*section));
    }
    return sections;
}

// Cuts sections of the whole session down to a slice.
struct Cutter {
    const ReportInput &input;
    TimeRange span;

    TrendSection operator()(const TrendSection &whole) const
    {
        // Cuts what the whole section already holds instead of asking the window again.
        SampleRuns samples = samplesIn(span, whole.samples, input);
        // Braces evaluate from left to right, so the statistics are taken before the samples are
        // moved away.
        return {{statsOf(samples), whole.stats.param}, std::move(samples), span};
    }
    TrendGroupSection operator()(const TrendGroupSection &whole) const
    {
        return {whole.label, (*this)(whole.lower), (*this)(whole.higher)};
    }
    // Taken by value, as the trends are replaced in place and the whole section is needed again
    // for the next slice.
    RegOxSensorSection operator()(RegOxSensorSection sensor) const
    {
        for (RegOxTrend &trend : sensor.trends)
            trend = regOxTrend(input, (*this)(trend.section));
        return sensor;
    }
};

// Between two recordings, or while no sensor was on, there is nothing to draw. An event that begins there is
// something.
bool isEmpty(const TrendSlice &slice)
{
    const auto isDrawn = [](const DrawnTrend &section) {
        return std::visit([](const auto &known) { return hasData(known); }, section);
    };
    // An event that began earlier and merely runs on does not keep a slice: with a start at
    // 3,600,000 ms, an event from 3,500,000 ms does not count, one from 3,600,000 ms does.
    const auto beginsInside = [&slice](const ReportEvent &event) {
        return event.startMs >= slice.span.startMs;
    };
    return std::ranges::none_of(slice.sections, isDrawn) && std::ranges::none_of(slice.events, beginsInside);
}

} // namespace

double TrendGroupSection::average() const
{
    const ValueStats ofLower = statsOf(lower.samples);
    const ValueStats ofHigher = statsOf(higher.samples);
    if (!ofLower.count || !ofHigher.count)
        return std::numeric_limits<double>::quiet_NaN();
    // Weighted by the number of samples: one sample of 10 and three that sum to 90 give 100 / 4 =
    // 25, not 20, the mean of the two means.
    return (ofLower.sum + ofHigher.sum) / static_cast<double>(ofLower.count + ofHigher.count);
}

std::optional<TrendIntervalReport> trendIntervalReport(const ReportInput &input,
                                                       const ReportConfiguration &configuration)
{
    const Channel *channel = input.findChannel(configuration.channelId);
    if (!channel)
        return std::nullopt;
    const std::vector<DrawnTrend> sections = sectionsOf(input, configuration);
    // Whole seconds, as when the intervals were offered to the user.
    const std::chrono::seconds duration(input.header.durationMs() / 1000);
    // The set is copied to a vector because the function takes a span, which needs contiguous
    // memory. The order of the set, longest first, carries over to the report.
    const std::vector<TimeInterval> intervals = getAvailableTimeIntervals(
        std::vector(configuration.timeIntervals.begin(), configuration.timeIntervals.end()), duration);
    if (sections.empty() || intervals.empty())
        return std::nullopt;

    // Collected once for the session; each slice below copies those that touch it.
    const std::vector<ReportEvent> events =
        collectEvents(input, {.channelId = channel->id,
                              .kinds = withKindredAlarms(configuration.selectedEventKinds()),
                              .paramIds = configuration.paramIds,
                              .sensors = configuration.sensors});
    TrendIntervalReport report;
    for (const TimeInterval interval : intervals) {
        // The reference holds until the next interval is appended. An interval whose slices all
        // prove empty stays in the report with an empty list.
        TrendIntervalSections &current =
            report.timeIntervals.emplace_back(TrendIntervalSections{interval, {}});
        for (const TimeRange &span : slicesOf(input.header.span, interval)) {
            // The return type is spelled out because std::visit needs the same one for each kind
            // of section.
            const auto cut = [cutter = Cutter{input, span}](const auto &whole) -> DrawnTrend {
                return cutter(whole);
            };
            TrendSlice &slice = current.slices.emplace_back(TrendSlice{span, {}, {}});
            for (const DrawnTrend &section : sections)
                slice.sections.push_back(std::visit(cut, section));
            std::ranges::copy_if(events, std::back_inserter(slice.events), [&](const ReportEvent &event) {
                const bool isNote = !event.paramId; // cuts are those of a channel, and take none away
                const auto cuts = isNote ? std::span<const TimeRange>() : input.window.cutsOf(channel->id);
                return isShown(event.time(), timesOf(span, input), cuts);
            });
            // Judged only now, as it takes both the sections and the events. After the removal the
            // reference to the slice is dangling.
            if (isEmpty(slice))
                current.slices.pop_back();
        }
    }
    return report;
}
