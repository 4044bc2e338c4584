/*
 * Draws the main parameter, an angle, as the lines that positionLine makes of it, and shows how
 * long each side lasted in place of the usual lowest and highest values. Lines and restricted
 * zones cover the whole window, the times on each side just the visible part. The zones leave
 * through the last of the chart's functions, as a list of maps.
 */
#include "charts/PositionLine.h"
#include "foundation/DurationText.h"
#include "trendview/charts/ChartParts.h"

namespace {

// The cast is unchecked: the main parameter of such a chart must be a PositionParameter.
const PositionParameter &angleOf(const Chart &chart)
{
    return static_cast<const PositionParameter &>(chart.main());
}

// The caller picks the window: the whole crop for the lines, the visible part for the totals.
SampleRuns samplesOf(const Chart &chart, const TrendWindow &window)
{
    return window.samplesOf(chart.main(), chart.channelId);
}

ChartSeriesList series(const Chart &chart, const ShownRecording &recording, ValueRange)
{
    ChartSeriesList lines = positionLine(angleOf(chart), samplesOf(chart, recording.window()));
    for (ChartSeries &line : lines)
        line.width = 2;
    return lines;
}

QString timeText(std::optional<qint64> ms)
{
    // Whole seconds, the rest is cut off: 61999 ms count as 61 s.
    return ms ? durationOnClock(*ms / 1000) : QStringLiteral("--");
}

// In the order in which the sides lie on the chart.
std::vector<ChartFigure> figures(const Chart &chart, const ShownRecording &recording)
{
    const SideTotals totals =
        sideTotals(angleOf(chart), samplesOf(chart, recording.visibleWindow()), recording.samplePeriodMs());
    std::vector<ChartFigure> figures;
    // Fills in name, total and mean; the other fields of the figure keep their defaults.
    const auto add = [&](const char *side, const TimesOnSide &time) {
        ChartFigure &figure = figures.emplace_back();
        figure.name = QLatin1String(side);
        figure.total = timeText(time.totalMs);
        figure.mean = timeText(time.averageMs);
    };
    add("Right", totals.right);
    add("Supine", totals.supine);
    add("Left", totals.left);
    return figures;
}

// Nobody reads an angle without the monitor's settings: the line says it all.
QStringList valuesAt(const Chart &, const ShownRecording &, qint64)
{
    return {};
}

// Times in ms since the epoch, top and height as parts of the chart's height.
QVariant restrictedZones(const Chart &chart, const ShownRecording &recording)
{
    // The times go out as double, the number type of QML's JavaScript, which holds ms since the
    // epoch exactly.
    QVariantList zones;
    for (const RestrictedZoneBand &band : restrictedZoneBands(angleOf(chart), recording.window().range))
        zones += QVariantMap{{QStringLiteral("letters"), QString::fromUtf8(band.letters)},
                             {QStringLiteral("from"), static_cast<double>(band.time.startMs)},
                             {QStringLiteral("to"), static_cast<double>(band.time.endMs)},
                             {QStringLiteral("top"), band.top},
                             {QStringLiteral("height"), band.height}};
    return zones;
}

} // namespace

const ChartFunctions PositionChart::FUNCTIONS{series, figures, valuesAt, restrictedZones};
