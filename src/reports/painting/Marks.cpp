/*
 * Finds the rectangle that a mark covers: its box, or the bounds of its points, cut to the frame
 * if there is one.
 */
#include "reports/painting/Marks.h"

QRectF extentOf(const Mark &mark)
{
    return std::visit(
        [](const auto &shape) {
            // A new type of mark needs points and a frame, or else a box, to compile here.
            if constexpr (requires { shape.points; }) {
                const QRectF extent = shape.points.boundingRect();
                if (shape.frame.isNull())
                    return extent;
                // Not QRectF::intersected(), for which a horizontal line covers nothing.
                const QRectF &frame = shape.frame;
                // Wholly beyond the frame, width or height becomes negative.
                return QRectF(
                    QPointF(std::max(extent.left(), frame.left()), std::max(extent.top(), frame.top())),
                    QPointF(std::min(extent.right(), frame.right()),
                            std::min(extent.bottom(), frame.bottom())));
            } else {
                return shape.box;
            }
        },
        mark);
}
