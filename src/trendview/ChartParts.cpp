/*
 * Prepares what charts share for one parameter: the line from the samples of the recording's
 * window, and the figures from the statistics of its visible window, as ready texts.
 */
#include "trendview/ChartParts.h"

QString colorText(quint32 color)
{
    // 0x03E6FF is "3e6ff" in hex; the padding to six digits restores the leading zero.
    return QStringLiteral("#%1").arg(color, 6, 16, QLatin1Char('0')).toUpper();
}

ChartSeries lineOf(const ParamVM &param, const Chart &chart, const ShownRecording &recording)
{
    return {.color = param.color, .runs = recording.window().trim(param, chart.channelUUID).samples};
}

ChartFigure figureOf(const ParamVM &param, const Chart &chart, const ShownRecording &recording)
{
    const ParamStatsVM stats = recording.visibleWindow().trim(param, chart.channelUUID).stats;
    ChartFigure figure;
    figure.name = param.labelWithoutDimension();
    figure.unit = param.dimensionLabel;
    figure.color = colorText(param.color);
    figure.lowest = stats.lowestValueStr();
    figure.highest = stats.highestValueStr();
    // "88" and "99" give "88-99".
    figure.range = figure.lowest + QLatin1Char('-') + figure.highest;
    figure.mean = stats.meanValueStr();
    return figure;
}

QString valueAt(const ParamVM &, const Chart &, const ShownRecording &, qint64)
{
    return QStringLiteral("--");
}
