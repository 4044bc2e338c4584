/*
 * Shows the main parameter of a chart by itself, with one line, one figure and one text of value
 * and label. Spot checks get a second series of dots, which is painted over their line.
 */
#include "trendview/charts/ChartParts.h"

namespace {

ChartSeriesList series(const Chart &chart, const ShownRecording &recording, ValueRange)
{
    const ChartSeries line = lineOf(chart.main(), chart, recording);
    if (chart.main().isSpotCheckParam)
        return {line, markersOn(line)};
    return {line};
}

std::vector<ChartFigure> figures(const Chart &chart, const ShownRecording &recording)
{
    return {figureOf(chart.main(), chart, recording)};
}

QStringList valuesAt(const Chart &chart, const ShownRecording &recording, qint64 ms)
{
    return {valueAt(chart.main(), chart, recording, ms) + QLatin1Char(' ') + chart.main().label()};
}

} // namespace

const ChartFunctions SingleChart::FUNCTIONS{series, figures, valuesAt};
