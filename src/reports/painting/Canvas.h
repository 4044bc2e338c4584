// Puts marks on a page. What only draws takes a Canvas, what may begin a new page takes ReportPages.
#pragma once

#include "reports/painting/Marks.h"

class Canvas {
public:
    // On its base line. Angles are degrees, clockwise about the start.
    void text(QPointF start, const QString &text, const TextStyle &style, double angle = 0);
    // One line in a box, never clipped by it; turned about the box's top left corner.
    void text(const QRectF &box, const QString &text, const TextStyle &style,
              Qt::Alignment alignment = Qt::AlignLeft | Qt::AlignBottom, double angle = 0);
    // In a smaller size where it would be wider than the box.
    void fittedText(const QRectF &box, const QString &text, const TextStyle &style, Qt::Alignment alignment);

    void line(QPointF from, QPointF to, const Stroke &stroke);
    void polyline(QPolygonF points, const Stroke &stroke, const QRectF &frame = {});
    void polygon(QPolygonF points, const QColor &fill, const QRectF &frame = {});
    void box(const QRectF &box, std::optional<Stroke> outline, const QColor &fill = {});
    void ellipse(const QRectF &box, std::optional<Stroke> outline, const QColor &fill = {});
    void picture(const QRectF &box, Picture picture);
    // Lines across a box, every `spacing` mm. Seen from the left, they rise or fall.
    enum class Hatching { Rising, Falling };
    void hatch(const QRectF &box, double spacing, const Stroke &stroke, Hatching hatching);

    const ReportPage &page() const { return m_page; }

protected:
    ReportPage m_page;

private:
    void add(Mark mark) { m_page.push_back(std::move(mark)); }
};
