// What stands on a page of a report: texts, lines, shapes and pictures. All lengths are mm from the top left
// of the printable area. Canvas puts marks on a page, paint() turns them into ink, tests read them.
#pragma once

#include "pictures/Pictures.h"

#include <QColor>
#include <QPolygonF>
#include <QRectF>
#include <QString>
#include <optional>
#include <variant>
#include <vector>

enum class Face { Light, Regular, Bold, BoldItalic };

struct TextStyle {
    double points = 9;
    Face face = Face::Regular;
    QColor color = Qt::black;
    double letterSpacingPercent = 100;
};

// Widths are dots of 1/300 inch.
struct Stroke {
    QColor color = Qt::black;
    double dots = 1;
    Qt::PenStyle style = Qt::SolidLine;
    double dashOffset = 6; // in widths of the line
    Qt::PenCapStyle cap = Qt::RoundCap;
};

struct TextMark {
    QString text;
    TextStyle style;
    QPointF start; // of the base line
    double angle;  // degrees, clockwise about the start
    QRectF box;    // what the line of text covers
};

struct LineMark {
    QPolygonF points; // joined in their order
    Stroke stroke;
    QRectF frame{}; // what lies beyond it is cut off; a null one cuts nothing
};

struct AreaMark {
    QPolygonF points;
    QColor fill;
    QRectF frame{};
};

struct BoxMark {
    QRectF box;
    std::optional<Stroke> outline;
    QColor fill{}; // an invalid colour fills nothing
};

struct EllipseMark {
    QRectF box;
    std::optional<Stroke> outline;
    QColor fill{};
};

struct PictureMark {
    Picture picture;
    QRectF box;
};

using Mark = std::variant<TextMark, LineMark, AreaMark, BoxMark, EllipseMark, PictureMark>;
using ReportPage = std::vector<Mark>;

// What the mark covers, less what its frame cuts off.
QRectF extentOf(const Mark &mark);
