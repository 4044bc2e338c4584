// What the kinds of charts have in common: the line, the figures and the value of one parameter.
#pragma once

#include "trendview/Chart.h"

QString colorText(quint32 color); // "#03E6FF"

// Over the whole crop, without the cuts.
ChartSeries lineOf(const ParamVM &param, const Chart &chart, const ShownRecording &recording);
// Of what is in sight.
ChartFigure figureOf(const ParamVM &param, const Chart &chart, const ShownRecording &recording);
// "--" where nothing was recorded.
QString valueAt(const ParamVM &param, const Chart &chart, const ShownRecording &recording, qint64 ms);
