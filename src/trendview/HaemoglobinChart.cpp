/*
 * Draws a sensor's chart with one line, one set of figures and one line of text for each member,
 * in the order of chart.members.
 */
#include "trendview/ChartParts.h"
#include "trendview/SensorChart.h"

// Outside the unnamed namespace, so that other source files can link to it.
QStringList sensorValuesAt(const Chart &chart, const ShownRecording &recording, qint64 ms)
{
    QStringList values;
    for (const ParamVM *param : chart.members)
        values += param->labelWithoutDimension() + QLatin1Char(' ') + valueAt(*param, chart, recording, ms);
    return values;
}

namespace {

// The lines do not depend on the Y range, so it is ignored.
ChartSeriesList series(const Chart &chart, const ShownRecording &recording, ValueRange)
{
    ChartSeriesList series;
    for (const ParamVM *param : chart.members)
        series.push_back(lineOf(*param, chart, recording));
    return series;
}

std::vector<ChartFigure> figures(const Chart &chart, const ShownRecording &recording)
{
    std::vector<ChartFigure> figures;
    for (const ParamVM *param : chart.members)
        figures.push_back(figureOf(*param, chart, recording));
    return figures;
}

QVariant details(const Chart &chart, const ShownRecording &)
{
    // Precondition: the chart has a sensor.
    return QVariant::fromValue(
        SensorDetails{.number = chart.sensor->number, .name = chart.sensor->dataLabel});
}

} // namespace

const ChartFunctions HaemoglobinChart::FUNCTIONS{series, figures, sensorValuesAt, details};
