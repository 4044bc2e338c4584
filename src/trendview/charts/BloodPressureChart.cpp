/*
 * Supplies what a blood pressure chart draws, the figures beside it and its values at a given
 * time. series() sorts the members' lines by parameter into band edges and dashes, takes markers
 * from each, and returns band, dashes and markers in that order.
 */
#include "trend/catalogue/Parameters.h"
#include "trendview/charts/ChartParts.h"

// The systolic and the diastolic pressure are the edges of a band, the mean one is a dashed line in it.
namespace {

ChartSeriesList series(const Chart &chart, const ShownRecording &recording, ValueRange)
{
    ChartSeries band{.mark = ChartMark::Band, .color = 0x2C492A};
    ChartSeriesList dashes;
    ChartSeriesList markers;
    for (const Parameter *param : chart.members) {
        ChartSeries line = lineOf(*param, chart, recording);
        // Taken first, because the line may be moved away below.
        markers.push_back(markersOn(line));
        if (param->id == NiBPConstants::MAP_ID) {
            line.mark = ChartMark::Dashes;
            dashes.push_back(std::move(line));
        } else if (param->id == NiBPConstants::SYS_ID) {
            band.runs = line.runs;
        } else {
            // Whatever is neither mean nor systolic counts as the lower edge. This relies on
            // charts of this kind holding only the three pressures.
            band.lowerEdge = line.runs;
        }
    }

    ChartSeriesList all;
    // A band needs both edges. With only one recorded, its markers still show.
    if (!band.runs.empty() && !band.lowerEdge.empty())
        all.push_back(std::move(band));
    std::ranges::move(dashes, std::back_inserter(all));
    std::ranges::move(markers, std::back_inserter(all)); // their storage keeps the band, too
    return all;
}

std::vector<ChartFigure> figures(const Chart &chart, const ShownRecording &recording)
{
    std::vector<ChartFigure> figures;
    for (const Parameter *param : chart.members) {
        figures.push_back(figureOf(*param, chart, recording));
        figures.back().isLarge = true;
    }
    return figures;
}

QStringList valuesAt(const Chart &chart, const ShownRecording &recording, qint64 ms)
{
    QStringList lines;
    for (const Parameter *param : chart.members) {
        // A member without a sample keeps its line, with the dash in place of the value.
        const std::optional<double> value = sampleOf(*param, chart, recording, ms);
        lines += (value ? valueText(*param, *value) : QString::fromUtf8(NO_VALUE_STR)) + QLatin1Char(' ') +
                 param->label();
    }
    return lines;
}

} // namespace

// The two optional functions stay null for this kind, so callers have to test them.
const ChartFunctions BloodPressureChart::FUNCTIONS{series, figures, valuesAt};
