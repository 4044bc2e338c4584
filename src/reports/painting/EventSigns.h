// Signs of events, in the row below a chart and in the legend above it. They differ by shape and colour, so
// that they can be told apart on a black-and-white printer, too.
#pragma once

#include "reports/painting/Canvas.h"

enum class EventSign { Upward, Downward, Flag, Bar, Dot, Invalid };

// In a row 3.6 mm high.
void drawEventSign(Canvas &canvas, QPointF centre, EventSign sign);

struct LegendEntry {
    EventSign sign;
    QString name;

    bool operator==(const LegendEntry &) const = default;
};
using EventLegend = std::vector<LegendEntry>;

// At the page's right edge, from the base line down. Returns the height of the lines after the first.
double drawLegend(Canvas &canvas, const EventLegend &legend, double left, double baseLine);
