/*
 * Gathers the parameters of all checks into charts, and tells what one check says to a chart.
 * chartedChannels picks the parameter that opens each chart, and chartOf makes lines, series and
 * range from it. Checks that record a course are handed to courseCharts and courseSpan instead.
 * Values are read through findMeasured and sampleOf, where NaN stands for a failed or absent
 * measurement. The lines of a chart are bare pointers, mostly into the checks, so the checks must
 * outlive the charts.
 */
#include "spotchecks/SpotCheckCharts.h"

#include "spotchecks/CourseCharts.h"
#include "spotchecks/SpotCheckContent.h"
#include "trend/SpotCheckFigures.h"
#include "trend/catalogue/Channels.h"
#include "trend/catalogue/Parameters.h"

#include <algorithm>
#include <cmath>

using namespace ChannelConstants;

namespace {

// The order counts: pressureSeries takes the first as the upper edge, the second as the lower one
// and the third as the mean.
constexpr int PRESSURES[] = {NiBPConstants::SYS_ID, NiBPConstants::DIA_ID, NiBPConstants::MAP_ID};
constexpr double MARKER_WIDTH = 9;
constexpr quint32 EMERGENCY_COLOR = 0x9400D3;

bool areOfType(const SpotChecks &checks, SpotCheckTypeEnum type)
{
    // The first check speaks for all, since they are of one kind.
    return !checks.empty() && spotCheckType(checks.front()->header.key.eventInfoType) == type;
}

bool isPressure(const Parameter &param)
{
    return param.channelId == CHANNEL_NIBP_ID && std::ranges::count(PRESSURES, param.id);
}

bool isScore(const Parameter &param)
{
    return param.channelId == CHANNEL_EWS_ID && param.id == EwsConstants::SCORE_ID;
}

bool isOneLine(const Parameter &a, const Parameter &b)
{
    // The unit is part of the identity: one parameter recorded in two units gets two charts, as
    // their values cannot share an axis.
    return a.channelId == b.channelId && a.id == b.id && a.unit == b.unit;
}

// Of the same parameter in the same unit; null when the check has none.
const Parameter *findMeasured(const SpotCheck &check, const Parameter &like)
{
    if (const SpotCheckChannel *channel = check.channels.find(like.channelId)) {
        for (const Parameter &param : channel->params) {
            if (isOneLine(param, like))
                return &param;
        }
    }
    return nullptr;
}

Sample sampleOf(const SpotCheck &check, const Parameter *param)
{
    // No parameter, invalid points and no first value all end as NaN at the time of the check, so
    // callers have one case to test for.
    const auto value = param && !param->hasInvalidPoints ? param->firstValue() : std::nullopt;
    return {check.header.timeStamp, value.value_or(qQNaN())};
}

// A check that lacks the parameter lets the line pass; one that failed to measure it breaks the line.
std::vector<Sample> samplesOf(const SpotChecks &checks, const Parameter &like)
{
    std::vector<Sample> samples;
    for (const auto &check : checks) {
        if (const Parameter *param = findMeasured(*check, like))
            samples.push_back(sampleOf(*check, param));
    }
    return samples;
}

ChartSeriesList valueSeries(const SpotChecks &checks, const Parameter &like)
{
    // Dashes and markers share the same samples, so each marker sits on the line.
    const std::vector<Sample> samples = samplesOf(checks, like);
    return {seriesOf(ChartMark::Dashes, like.color, 1, {samples}),
            seriesOf(ChartMark::Markers, like.color, MARKER_WIDTH, {samples})};
}

// Early-warning scores have dots in the colours of their risk. An emergency is no number: the line goes to
// the top there, at an upright of its own.

bool isEmergency(const Parameter *score)
{
    return score && score->textValue == label(EwsRiskEnum::EMERGENCY);
}

quint32 scoreColor(const SpotCheck &check, const Parameter *score)
{
    if (isEmergency(score))
        return EMERGENCY_COLOR;
    // A risk that is absent is NaN, which equals nothing, and so falls through to the last colour,
    // as an unknown risk does.
    const double risk = sampleOf(check, check.findParam(CHANNEL_EWS_ID, EwsConstants::RISK_ID)).value;
    if (risk == static_cast<double>(EwsRiskEnum::LOW))
        return 0x008000;
    if (risk == static_cast<double>(EwsRiskEnum::MEDIUM))
        return 0xFFA500;
    return risk == static_cast<double>(EwsRiskEnum::HIGH) ? 0xFF0000 : 0x0000FF;
}

ChartSeriesList scoreSeries(const SpotChecks &checks, const Parameter &like)
{
    std::vector<Sample> line;
    std::vector<Sample> emergencies;
    std::map<quint32, std::vector<Sample>> markers; // by colour
    for (const auto &check : checks) {
        const Parameter *score = findMeasured(*check, like);
        if (!score)
            continue;
        // An emergency is lifted to the top of the axis and joins the line and the uprights, but
        // gets no marker. With scores 3, emergency and 5 on an axis up to 20, the line runs 3, 20,
        // 5, with markers at 3 and 5 only.
        Sample sample = sampleOf(*check, score);
        if (isEmergency(score)) {
            sample.value = like.trendViewMax;
            emergencies.push_back(sample);
        } else {
            markers[scoreColor(*check, score)].push_back(sample);
        }
        line.push_back(sample);
    }

    // The markers are grouped because a series has a single colour.
    ChartSeriesList all{seriesOf(ChartMark::Dashes, like.color, 1, {std::move(line)})};
    for (auto &[color, samples] : markers)
        all.push_back(seriesOf(ChartMark::Markers, color, MARKER_WIDTH, {std::move(samples)}));
    all.push_back(seriesOf(ChartMark::Uprights, EMERGENCY_COLOR, 4, {std::move(emergencies)}));
    return all;
}

// The systolic and the diastolic pressure are the edges of a band, the mean one is a dashed line in it. Both
// are broken at a check that lacks one of the three.
ChartSeriesList pressureSeries(const SpotChecks &checks, const std::vector<const Parameter *> &pressures)
{
    using Runs = std::vector<std::vector<Sample>>;
    // One list of runs for each pressure. They grow in step, so that upper and lower edge have the
    // same runs and times.
    Runs runs[std::size(PRESSURES)];
    // Starts as broken so that the first complete check opens a run; back() would otherwise be
    // called on an empty list.
    bool isBroken = true;
    for (const auto &check : checks) {
        Sample samples[std::size(PRESSURES)];
        std::ranges::transform(PRESSURES, samples, [&check](int id) {
            return sampleOf(*check, check->findParam(CHANNEL_NIBP_ID, id));
        });
        const auto missing =
            std::ranges::count_if(samples, [](const Sample &sample) { return std::isnan(sample.value); });
        // A check without any pressure is passed over and the band goes on. One with some of them
        // ends the run. Complete, complete, mean missing, complete gives a run of two points and a
        // run of one.
        if (missing == std::ssize(samples))
            continue;
        for (size_t i = 0; missing == 0 && i < std::size(samples); ++i) {
            if (isBroken)
                runs[i].emplace_back();
            runs[i].back().push_back(samples[i]);
        }
        isBroken = missing > 0;
    }

    auto &[upper, lower, mean] = runs;
    ChartSeriesList all{bandOf(std::move(upper), std::move(lower), 0x2C492A)};
    const auto ofMean = std::ranges::find(pressures, NiBPConstants::MAP_ID, &Parameter::id);
    if (ofMean != pressures.end())
        all.push_back(seriesOf(ChartMark::Dashes, (*ofMean)->color, 1, std::move(mean)));
    // Markers are taken from the checks directly, so a pressure measured without the others still
    // shows, outside the band.
    for (const Parameter *pressure : pressures)
        all.push_back(
            seriesOf(ChartMark::Markers, pressure->color, MARKER_WIDTH, {samplesOf(checks, *pressure)}));
    return all;
}

// The systolic pressure always stands over a diastolic one, else the mean would be taken for it.
std::vector<const Parameter *> pressureLines(const SpotChecks &checks)
{
    // Kept for the life of the program, because charts hold bare pointers to them. They also
    // supply a line for a pressure that no check has.
    static const std::shared_ptr<const Parameter> LINES[] = {createParam(CHANNEL_NIBP_ID, PRESSURES[0]),
                                                             createParam(CHANNEL_NIBP_ID, PRESSURES[1]),
                                                             createParam(CHANNEL_NIBP_ID, PRESSURES[2])};
    std::vector<const Parameter *> lines{LINES[0].get(), LINES[1].get()};
    // The mean gets a line only if a check has it in the unit of this parameter.
    if (std::ranges::any_of(checks, [](const auto &check) { return findMeasured(*check, *LINES[2]); }))
        lines.push_back(LINES[2].get());
    return lines;
}

SpotCheckChart chartOf(const SpotChecks &checks, const Parameter &first)
{
    SpotCheckChart chart{.unit = first.unitLabel, .range = {first.trendViewMin, first.trendViewMax}};
    // Any of the pressures may have opened the chart; the result has the same lines whichever it
    // was.
    if (isPressure(first)) {
        chart.lines = pressureLines(checks);
        chart.series = pressureSeries(checks, chart.lines);
    } else {
        chart.lines = {&first};
        chart.series = isScore(first) ? scoreSeries(checks, first) : valueSeries(checks, first);
    }
    for (const Parameter *line : chart.lines) {
        // The range grows to hold every line. With lines of 0 to 200 and 20 to 250, it becomes 0
        // to 250.
        chart.range = united(chart.range, {line->trendViewMin, line->trendViewMax});
        chart.labels += QVariant::fromValue(MeasuredValue{line->dataLabel, {}, readableColor(line->color)});
    }
    return chart;
}

// What the checks measured, channel by channel. The early-warning score comes first, the others as they were
// met.
struct ChartedChannel {
    const SpotCheckChannel *channel;
    std::vector<const Parameter *> charts{}; // the first parameter of each
};

std::vector<ChartedChannel> chartedChannels(const SpotChecks &checks)
{
    std::vector<ChartedChannel> channels;
    for (const auto &check : checks) {
        for (const SpotCheckChannel &channel : check->channels) {
            auto charted = std::ranges::find(channels, channel.id,
                                             [](const ChartedChannel &known) { return known.channel->id; });
            // Channels met as A, early-warning score, B end as score, A, B. The iterator returned
            // by insert must be used from here on, since inserting invalidates the former ones.
            if (charted == channels.end())
                charted = channels.insert(channel.id == CHANNEL_EWS_ID ? channels.begin() : channels.end(),
                                          ChartedChannel{&channel});
            for (const Parameter &param : channel.params) {
                const auto isCharted = [&param](const Parameter *first) {
                    // Pressures count as charted once one of them is, which folds them into a
                    // single chart. A channel whose parameters cannot be trended stays in the list
                    // without charts.
                    return isOneLine(*first, param) || (isPressure(*first) && isPressure(param));
                };
                if (param.canBeTrended && std::ranges::none_of(charted->charts, isCharted))
                    charted->charts.push_back(&param);
            }
        }
    }
    return channels;
}

} // namespace

bool recordCourses(const SpotChecks &checks)
{
    return areOfType(checks, SpotCheckTypeEnum::CCHD) || areOfType(checks, SpotCheckTypeEnum::Zazudav);
}

std::vector<SpotCheckChart> spotCheckCharts(const SpotChecks &checks, int current)
{
    // Here current must be a valid index, or at() throws. For other kinds it has no effect.
    if (recordCourses(checks))
        return courseCharts(*checks.at(current));
    std::vector<SpotCheckChart> all;
    for (const auto &[channel, charts] : chartedChannels(checks)) {
        for (const Parameter *first : charts) {
            all.push_back(chartOf(checks, *first));
            // Only vital signs have headings, and only the first chart of a channel bears one.
            if (first == charts.front() && areOfType(checks, SpotCheckTypeEnum::VitalSign))
                all.back().heading = channel->dataLabel;
        }
    }
    // The height is divided evenly, as with 0.25 for each of four charts. Without charts the loop
    // does not run, so nothing is divided by zero.
    for (SpotCheckChart &chart : all)
        chart.share = 1. / static_cast<double>(all.size());
    return all;
}

QVariantList valuesOf(const SpotCheck &check, const SpotCheckChart &chart)
{
    QVariantList values;
    // The result follows the order of the chart's lines and has an entry for each, "--" where the
    // check lacks the parameter. The charts of a course have no lines and give an empty list.
    for (const Parameter *line : chart.lines) {
        const Parameter *param = findMeasured(check, *line);
        const QString missing = QStringLiteral("--");
        const QString text = param ? measuredText(*param) : missing;
        // A score wears the colour of its risk, other values that of their line.
        const quint32 color = !isScore(*line)   ? line->color
                              : text == missing ? 0xFFFFFF // which says nothing of a risk
                                                : scoreColor(check, param);
        values += QVariant::fromValue(MeasuredValue{line->dataLabel, text, readableColor(color)});
    }
    return values;
}

bool isInLowerHalf(const SpotCheck &check, const SpotCheckChart &chart)
{
    double aboveMiddle = 0; // of all lines together
    for (const Parameter *line : chart.lines) {
        const double value = sampleOf(check, findMeasured(check, *line)).value;
        // Distances from the middle are added up, so the lines outvote each other by how far they
        // stand from it. On 0 to 200, the values 120 and 70 give 20 - 30 = -10, which is the lower
        // half. A check without values gives 0 and is not low.
        if (!std::isnan(value))
            aboveMiddle += value - (chart.range.low + chart.range.high) / 2;
    }
    return aboveMiddle < 0;
}

TimeRange spotCheckSpan(const SpotChecks &checks, int current)
{
    constexpr qint64 HALF_HOUR_MS = 1'800'000;
    if (checks.empty())
        return {};
    if (recordCourses(checks))
        return courseSpan(*checks.at(current));
    // The ends are read from the first and the last check, which holds only while they are in
    // order of time. If both times are equal, the span is widened to one hour around them, as it
    // would have no length.
    const qint64 first = checks.front()->header.timeStamp;
    const qint64 last = checks.back()->header.timeStamp;
    return first == last ? TimeRange{first - HALF_HOUR_MS, last + HALF_HOUR_MS} : TimeRange{first, last};
}
