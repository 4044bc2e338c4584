/*
 * Turns drawing calls into marks, appended to m_page in the order of the calls. The richer calls
 * lean on the plain ones: fittedText picks a size for the box form of text, which works out a
 * start on the base line for the other form, and hatch calls line, which calls polyline. Empty
 * text and empty point lists leave no mark.
 */
#include "reports/painting/Canvas.h"

#include "reports/painting/Ruler.h"

#include <QTransform>

void Canvas::text(QPointF start, const QString &text, const TextStyle &style, double angle)
{
    if (text.isEmpty())
        return;
    const LineHeight height = lineHeight(style);
    // The base line is y = 0 here, hence the negative top. mapRect then gives the upright
    // rectangle around the turned letters.
    const QRectF letters(0, -height.above, textWidth(text, style), height.total());
    const QTransform turn = QTransform().translate(start.x(), start.y()).rotate(angle);
    add(TextMark{text, style, start, angle, turn.mapRect(letters)});
}

void Canvas::text(const QRectF &box, const QString &text, const TextStyle &style, Qt::Alignment alignment,
                  double angle)
{
    const LineHeight height = lineHeight(style);
    // Negative where the text is wider than the box: 14 mm centred in 10 mm gives -4, so the text
    // starts 2 mm left of the box.
    const double roomBeside = box.width() - textWidth(text, style);
    const double roomAbove = box.height() - height.total();
    const double x = alignment & Qt::AlignRight     ? roomBeside
                     : alignment & Qt::AlignHCenter ? roomBeside / 2
                                                    : 0;
    const double y = alignment & Qt::AlignTop ? 0 : alignment & Qt::AlignVCenter ? roomAbove / 2 : roomAbove;
    const QTransform turn = QTransform().translate(box.x(), box.y()).rotate(angle);
    this->text(turn.map(QPointF(x, y + height.above)), text, style, angle);
}

void Canvas::fittedText(const QRectF &box, const QString &text, const TextStyle &style,
                        Qt::Alignment alignment)
{
    this->text(box, text, fitted(text, style, box.width()), alignment);
}

void Canvas::line(QPointF from, QPointF to, const Stroke &stroke)
{
    polyline(QPolygonF(QVector<QPointF>{from, to}), stroke);
}

void Canvas::polyline(QPolygonF points, const Stroke &stroke, const QRectF &frame)
{
    if (!points.isEmpty())
        add(LineMark{std::move(points), stroke, frame});
}

void Canvas::polygon(QPolygonF points, const QColor &fill, const QRectF &frame)
{
    if (!points.isEmpty())
        add(AreaMark{std::move(points), fill, frame});
}

void Canvas::box(const QRectF &box, std::optional<Stroke> outline, const QColor &fill)
{
    add(BoxMark{box, std::move(outline), fill});
}

void Canvas::ellipse(const QRectF &box, std::optional<Stroke> outline, const QColor &fill)
{
    add(EllipseMark{box, std::move(outline), fill});
}

void Canvas::picture(const QRectF &box, Picture picture)
{
    add(PictureMark{picture, box});
}

void Canvas::hatch(const QRectF &box, double spacing, const Stroke &stroke, Hatching hatching)
{
    const double width = box.width();
    const double height = box.height();
    const auto place = [&](double x, double y) {
        return box.topLeft() + QPointF(hatching == Hatching::Rising ? x : width - x, y);
    };
    // Each line leans 45 degrees; i is where it meets the top edge or its extension. In a box of
    // 10 by 4, i = 6 runs from (2, 4) to (6, 0), and i = 12 is cut at the right edge: (8, 4) to
    // (10, 2). The spacing must be above 0 for the loop to end.
    for (double i = spacing; i < width + height; i += spacing)
        line(place(std::max(0.0, i - height), std::min(i, height)),
             place(std::min(i, width), std::max(0.0, i - width)), stroke);
}
