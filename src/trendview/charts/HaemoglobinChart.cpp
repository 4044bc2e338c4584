/*
 * Draws all members of a sensor's chart in one plot, with a line and a figure for each. Both get
 * their colour from legible(), so a figure matches its line. The details carry the sensor's number
 * and name and leave the two reference lines at their defaults, as unavailable.
 */
#include "trendview/charts/ChartParts.h"
#include "trendview/charts/SensorChart.h"

#include <QColor>

QStringList sensorValuesAt(const Chart &chart, const ShownRecording &recording, qint64 ms)
{
    QStringList values;
    for (const Parameter *param : chart.members)
        values += param->dataLabel + QLatin1Char(' ') + valueAt(*param, chart, recording, ms);
    return values;
}

namespace {

// Two of the indices have colours that are too dark to read on black.
quint32 legible(quint32 color)
{
    const QColor given = QColor::fromRgb(color);
    // Raises the lightness and keeps hue and saturation: pure blue has 0.5 and goes up to 0.65,
    // while a colour at 0.7 keeps its lightness.
    const double lightness = std::max(given.lightnessF(), 0.65);
    // rgb() comes with an opaque alpha, which the mask removes, as colorText expects six digits.
    return QColor::fromHslF(given.hslHueF(), given.hslSaturationF(), lightness).rgb() & 0xFFFFFF;
}

ChartSeriesList series(const Chart &chart, const ShownRecording &recording, ValueRange)
{
    ChartSeriesList series;
    for (const Parameter *param : chart.members) {
        series.push_back(lineOf(*param, chart, recording));
        series.back().color = legible(param->color);
    }
    return series;
}

std::vector<ChartFigure> figures(const Chart &chart, const ShownRecording &recording)
{
    std::vector<ChartFigure> figures;
    for (const Parameter *param : chart.members) {
        figures.push_back(figureOf(*param, chart, recording));
        figures.back().color = colorText(legible(param->color));
    }
    return figures;
}

QVariant details(const Chart &chart, const ShownRecording &)
{
    return QVariant::fromValue(
        SensorDetails{.number = chart.sensor->number, .name = chart.sensor->dataLabel});
}

} // namespace

const ChartFunctions HaemoglobinChart::FUNCTIONS{series, figures, sensorValuesAt, details};
