/*
 * Builds the chart of one sensor of regional oximetry: the main line, the area below a limit, and
 * a baseline. What is offered depends on two things, the members that the chart has and the user's
 * settings for the sensor's number. Shading, area figure and details all ask areaLimitOf, so they
 * agree on whether there is a limit and which. The line covers the whole crop; figures, area and
 * suggested baseline follow what is in sight.
 */
#include "charts/AreaBelowLimit.h"
#include "foundation/NumberText.h"
#include "trendview/SensorSettings.h"
#include "trendview/charts/ChartParts.h"
#include "trendview/charts/SensorChart.h"

#include <cmath>

using namespace RegOxConstants;

namespace {

// Finds a member by the id made of its kind and the sensor's number. Null where the chart has
// none, so callers must test it. The chart must have a sensor.
const Parameter *memberOf(const Chart &chart, RegOxKind kind)
{
    const auto member = std::ranges::find(chart.members, regOxParamId(kind, chart.sensor->number),
                                          [](const Parameter *param) { return param->id; });
    return member == chart.members.end() ? nullptr : *member;
}

// Absent where the user set no limit.
std::optional<int> areaLimitOf(const Chart &chart, const ShownRecording &recording)
{
    // Without rSO₂ among the members a stored limit is not even looked up, as there is nothing to
    // measure against it.
    return memberOf(chart, RegOxKind::RSO2)
               ? settingsOf(recording.shown(), chart.sensor->number).auc_limit_value
               : std::nullopt;
}

ChartFigure areaFigure(const Parameter &rso2, const Chart &chart, const ShownRecording &recording, int limit)
{
    // Created for its label and colour alone; the amount is computed here from the rSO₂ samples in
    // sight.
    const auto param = createParam(chart.channelId, regOxParamId(RegOxKind::AUL, chart.sensor->number));
    const std::optional<double> area =
        amountBelowLimit(recording.visibleWindow().samplesOf(rso2, chart.channelId), limit);
    ChartFigure figure;
    figure.name = param->dataLabel;
    figure.unit = AREA_UNIT;
    figure.color = colorText(param->color);
    figure.mean = area ? QString::number(roundedTo(*area, 0)) : QStringLiteral("--");
    return figure;
}

ChartSeriesList series(const Chart &chart, const ShownRecording &recording, ValueRange)
{
    ChartSeriesList series;
    const ChartSeries line = lineOf(chart.main(), chart, recording);
    if (const std::optional<int> limit = areaLimitOf(chart, recording)) {
        // The area goes in before the line, because ChartLines paints in the order of the list and
        // the line should lie on top.
        series.push_back(areaBelowLimit(line.runs, *limit));
        series.back().color = 0xFFA500;
        series.back().opacity = 0.3;
    }
    series.push_back(line);
    return series;
}

std::vector<ChartFigure> figures(const Chart &chart, const ShownRecording &recording)
{
    std::vector<ChartFigure> figures;
    const std::optional<int> limit = areaLimitOf(chart, recording);
    for (const Parameter *param : chart.members) {
        figures.push_back(figureOf(*param, chart, recording));
        figures.back().isRecalculated = recording.visibleWindow().recalculated.contains(param->id);
        if (regOxKind(param->id) != RegOxKind::RSO2)
            continue;
        // Has to come before the area figure is added, since back() would then be that one. The
        // area stands right behind its rSO₂.
        figures.back().isLarge = true;
        if (limit)
            figures.push_back(areaFigure(*param, chart, recording, *limit));
    }
    return figures;
}

// The user begins with the mean of what is in sight.
ReferenceLine baselineOf(const Chart &chart, const ShownRecording &recording)
{
    ReferenceLine line{.lowest = RSO2_BASELINE_DELTA_BASELINE_LIMIT_SMALLEST_VALUE,
                       .highest = RSO2_BASELINE_DELTA_BASELINE_LIMIT_LARGEST_VALUE};
    const Parameter *rso2 = memberOf(chart, RegOxKind::RSO2);
    // It takes both members. Without one of them the line stays unavailable, with its range filled
    // in.
    if (!rso2 || !memberOf(chart, RegOxKind::RSO2_BASELINE_DELTA))
        return line;
    if (const auto baseline = settingsOf(recording.shown(), chart.sensor->number).base_line_value) {
        // A baseline of the user's wins over the mean and is passed on without a clamp.
        line.isAvailable = line.isSet = true;
        line.value = *baseline;
        return line;
    }
    const double mean = recording.visibleWindow().trim(*rso2, chart.channelId).stats.mean();
    // The mean is NaN where nothing valid is in sight, and then there is nothing to begin with.
    line.isAvailable = !std::isnan(mean);
    if (line.isAvailable)
        line.value = std::clamp(static_cast<int>(roundedTo(mean, 0)), line.lowest, line.highest);
    return line;
}

QVariant details(const Chart &chart, const ShownRecording &recording)
{
    SensorDetails details{.number = chart.sensor->number, .name = chart.sensor->dataLabel};
    details.baseline = baselineOf(chart, recording);
    const std::optional<int> limit = areaLimitOf(chart, recording);
    // Available and set are separate: with rSO₂ but no limit, the default value is offered and
    // nothing is shaded.
    details.areaLimit = {.isAvailable = memberOf(chart, RegOxKind::RSO2) != nullptr,
                         .isSet = limit.has_value(),
                         .value = limit.value_or(AUL_ALARM_DEFAULT_VALUE),
                         .lowest = AUL_ALARM_LIMIT_LOW_MIN,
                         .highest = AUL_ALARM_LIMIT_LOW_MAX};
    return QVariant::fromValue(details);
}

} // namespace

const ChartFunctions RegionalOximetryChart::FUNCTIONS{series, figures, sensorValuesAt, details};
