// What the kinds of charts have in common: the line, the figures and the value of one parameter.
#pragma once

#include "trendview/charts/Chart.h"

QString colorText(quint32 color); // "#03E6FF"

// Rounded to the decimals of the parameter, and a whole number where it has none: "98", "36.6".
QString valueText(const Parameter &param, double value);

// Over the whole crop, without the cuts. Spot checks are joined, whatever lies between two of them.
ChartSeries lineOf(const Parameter &param, const Chart &chart, const ShownRecording &recording);
// A dot for each sample of a line. Spot checks need them: their lines alone don't tell when someone measured.
ChartSeries markersOn(ChartSeries line);

// Of what is in sight.
ChartFigure figureOf(const Parameter &param, const Chart &chart, const ShownRecording &recording);

// What was recorded at a time: a continuous value holds until the next one of its stretch, however far apart
// they are; spot checks answer within 3 pixels. Nothing where there is no valid value.
std::optional<double> sampleOf(const Parameter &param, const Chart &chart, const ShownRecording &recording,
                               qint64 ms);
// Its text; "--" where there is none.
QString valueAt(const Parameter &param, const Chart &chart, const ShownRecording &recording, qint64 ms);

// An upright for each event of the chart's parameters.
ChartSeries eventLinesOf(const Chart &chart, const ShownRecording &recording);
// The events within 3 pixels of a time, a line for each. The fourth of a parameter and those after it are
// only counted.
QStringList eventsAt(const Chart &chart, const ShownRecording &recording, qint64 ms);
