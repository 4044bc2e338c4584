/*
 * Splits the samples of the main parameter into a line through all scores, dots grouped by colour,
 * and uprights for emergencies. The colours come from the second member, whose samples are matched
 * by time. An emergency is stored among the scores as a number, so whatever shows a score has to
 * test for it first: series moves it to the top of the range and scoreText replaces it with a
 * label.
 */
#include "trendview/charts/ChartParts.h"

#include <cmath>

// Early-warning scores, with dots in the colours of their risk. An emergency is no number: the line goes to
// the top there, at an upright of its own.
namespace {

constexpr double EMERGENCY = static_cast<double>(EwsRiskEnum::EMERGENCY);

QString scoreText(const Parameter &score, double value)
{
    return value == EMERGENCY ? label(EwsRiskEnum::EMERGENCY) : valueText(score, value);
}

quint32 colorOfRisk(const Chart &chart, qint64 ms)
{
    if (chart.members.size() > 1) {
        const std::vector<Sample> &risks = chart.members[1]->samples;
        // The binary search needs the risks in order of time. Just a risk at the very same ms
        // counts; without one, or with a value not listed here, the dot is blue.
        const auto risk = std::ranges::lower_bound(risks, ms, {}, &Sample::ms);
        if (risk != risks.end() && risk->ms == ms) {
            if (risk->value == static_cast<double>(EwsRiskEnum::LOW))
                return 0x008000;
            if (risk->value == static_cast<double>(EwsRiskEnum::MEDIUM))
                return 0xFFFF00;
            if (risk->value == static_cast<double>(EwsRiskEnum::HIGH))
                return 0xFF0000;
        }
    }
    return 0x0000FF;
}

ChartSeriesList series(const Chart &chart, const ShownRecording &recording, ValueRange range)
{
    ChartSeries line = lineOf(chart.main(), chart, recording);
    std::vector<Sample> scores;
    std::vector<Sample> emergencies;
    std::map<quint32, std::vector<Sample>> markers; // by colour
    for (const std::span<const Sample> run : line.runs) {
        for (const Sample &score : run) {
            const bool isEmergency = score.value == EMERGENCY;
            // All runs end up in one vector, so the line goes on across the gaps between them. A
            // NaN sample still breaks it.
            scores.push_back({score.ms, isEmergency ? range.high : score.value});
            (isEmergency ? emergencies : markers[colorOfRisk(chart, score.ms)]).push_back(score);
        }
    }

    line.width = 1.5;
    // Not before the loop is done: it reads line.runs, which this replaces.
    line.setOwnRuns({std::move(scores)});
    ChartSeriesList all{std::move(line)};
    for (auto &[color, ofRisk] : markers)
        all.push_back(seriesOf(ChartMark::Markers, color, 10, {std::move(ofRisk)}));
    // Last, so that the uprights are painted over line and dots.
    all.push_back(seriesOf(ChartMark::Uprights, 0x9400D3, 4, {std::move(emergencies)}));
    return all;
}

std::vector<ChartFigure> figures(const Chart &chart, const ShownRecording &recording)
{
    const Parameter &score = chart.main();
    const ValueStats stats = recording.visibleWindow().trim(score, chart.channelId).stats;
    ChartFigure figure = figureOf(score, chart, recording);
    figure.mean.clear(); // of ranks there is none
    // Where nothing is in sight, lowest is NaN and the placeholders from figureOf stay. Otherwise
    // its plain numbers are replaced, as an end may be the label of an emergency.
    if (!std::isnan(stats.lowest)) {
        figure.lowest = scoreText(score, stats.lowest);
        figure.highest = scoreText(score, stats.highest);
        figure.range = figure.lowest + QStringLiteral(" - ") + figure.highest;
    }
    return {figure};
}

QStringList valuesAt(const Chart &chart, const ShownRecording &recording, qint64 ms)
{
    // Not valueAt, which would print an emergency as its number.
    const std::optional<double> score = sampleOf(chart.main(), chart, recording, ms);
    return {(score ? scoreText(chart.main(), *score) : QStringLiteral("--")) + QLatin1Char(' ') +
            chart.main().label()};
}

} // namespace

const ChartFunctions ScoreChart::FUNCTIONS{series, figures, valuesAt};
