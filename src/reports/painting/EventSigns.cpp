/*
 * Draws the small signs that stand for events and lays out the legend that names them. A sign is
 * built from offsets in mm around its centre, so it can be placed anywhere. The legend is made in
 * two passes: its entries are first divided into lines by their width, then each line is drawn
 * from the page's right edge leftwards.
 */
#include "reports/painting/EventSigns.h"

#include "reports/painting/PageFrame.h"
#include "reports/painting/Ruler.h"

namespace {

constexpr QColor PINK(0xF4, 0x00, 0xFF);
constexpr QColor RED(0xFF, 0x00, 0x00);
constexpr QColor BLUE(0x00, 0x00, 0xFF);
constexpr QColor GREY(0x59, 0x59, 0x59);

QPolygonF shape(QPointF centre, std::initializer_list<QPointF> corners)
{
    return QPolygonF(QVector<QPointF>(corners)).translated(centre);
}

} // namespace

void drawEventSign(Canvas &canvas, QPointF centre, EventSign sign)
{
    switch (sign) {
    case EventSign::Upward:
        canvas.polygon(shape(centre, {{-1, 0.9}, {0, -0.9}, {1, 0.9}}), PINK);
        break;
    case EventSign::Downward:
        canvas.polygon(shape(centre, {{-1, -0.9}, {0, 0.9}, {1, -0.9}}), PINK);
        break;
    case EventSign::Flag:
        canvas.line(centre + QPointF(-0.7, -1.1), centre + QPointF(-0.7, 1.1), {PINK, 3});
        canvas.polygon(shape(centre, {{-0.7, -1.1}, {1, -0.5}, {-0.7, 0.1}}), PINK);
        break;
    case EventSign::Bar:
        // Flat caps keep the bar 2.4 mm high; round ones, the default of Stroke, would lengthen it
        // at both ends.
        canvas.line(centre - QPointF(0, 1.2), centre + QPointF(0, 1.2),
                    {RED, 5, Qt::SolidLine, 0, Qt::FlatCap});
        break;
    case EventSign::Dot:
        canvas.ellipse({centre - QPointF(0.6, 0.6), QSizeF(1.2, 1.2)}, std::nullopt, GREY);
        break;
    case EventSign::Invalid:
        canvas.line(centre - QPointF(0.7, 0.7), centre + QPointF(0.7, 0.7), {BLUE, 4});
        canvas.line(centre + QPointF(-0.7, 0.7), centre + QPointF(0.7, -0.7), {BLUE, 4});
        break;
    }
}

double drawLegend(Canvas &canvas, const EventLegend &legend, double left, double baseLine)
{
    constexpr double LINE_HEIGHT = 3.6;
    constexpr double SIGN_WIDTH = 3;
    constexpr double BETWEEN = 3;
    const TextStyle style{8};

    std::vector<EventLegend> lines;
    double room = 0;
    for (const LegendEntry &entry : legend) {
        const double width = SIGN_WIDTH + textWidth(entry.name, style) + BETWEEN;
        if (lines.empty() || width > room) {
            lines.emplace_back();
            // The last entry of a line needs no gap after it, hence the extra BETWEEN: a space of
            // 30 mm gives 33 mm of room, enough for two entries of 16 mm.
            room = PAGE_WIDTH + BETWEEN - left;
        }
        lines.back().push_back(entry);
        room -= width;
    }

    double y = baseLine;
    for (const EventLegend &line : lines) {
        double x = PAGE_WIDTH;
        // Backwards, since x moves left from the edge; the entries still read in their order.
        for (auto entry = line.rbegin(); entry != line.rend(); ++entry) {
            x -= textWidth(entry->name, style);
            canvas.text(QPointF(x, y), entry->name, style);
            x -= SIGN_WIDTH;
            drawEventSign(canvas, {x + 1, y - 1}, entry->sign);
            x -= BETWEEN;
        }
        y += LINE_HEIGHT;
    }
    // For an empty legend the unsigned size() - 1 would wrap round to a huge number.
    return lines.empty() ? 0 : static_cast<double>(lines.size() - 1) * LINE_HEIGHT;
}
