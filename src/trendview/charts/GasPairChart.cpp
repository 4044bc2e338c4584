#include "charts/GasBlocks.h"
#include "trend/catalogue/Parameters.h"
#include "trendview/charts/ChartParts.h"

// The members are the parameter with the higher values and the one with the lower values, in this order.
namespace {

ChartSeriesList blocksOf(const Chart &chart, const ShownRecording &recording, TimeRange span, double pixels)
{
    const SampleRuns higher = lineOf(*chart.members[0], chart, recording).runs;
    const SampleRuns lower = lineOf(*chart.members[1], chart, recording).runs;
    ChartSeries blocks = gasBlocks(higher, lower, span, pixels);
    blocks.color = chart.main().color;
    return {blocks};
}

ChartSeriesList series(const Chart &chart, const ShownRecording &recording, ValueRange)
{
    // One length more at each side: while the user drags the chart, there is something to see.
    const TimeRange span = recording.axis().span();
    const qint64 length = span.endMs - span.startMs;
    return blocksOf(chart, recording, {span.startMs - length, span.endMs + length},
                    3 * recording.plotWidth());
}

ChartSeriesList overview(const Chart &chart, const ShownRecording &recording)
{
    return blocksOf(chart, recording, recording.axis().limits(), recording.plotWidth());
}

std::vector<ChartFigure> figures(const Chart &chart, const ShownRecording &recording)
{
    std::vector<const Parameter *> members = chart.members;
    std::ranges::sort(members, {}, &Parameter::orderIndex);
    std::vector<ChartFigure> figures;
    for (const Parameter *param : members) {
        figures.push_back(figureOf(*param, chart, recording));
        figures.back().isLarge = chart.main().id == CapnographyConstants::ETCO2_ID;
    }
    return figures;
}

QStringList valuesAt(const Chart &chart, const ShownRecording &recording, qint64 ms)
{
    QStringList lines;
    for (const Parameter *param : chart.members)
        lines += param->dataLabel + QLatin1Char(' ') + valueAt(*param, chart, recording, ms);
    return lines;
}

} // namespace

const ChartFunctions GasPairChart::FUNCTIONS{series, figures, valuesAt, nullptr, overview};
