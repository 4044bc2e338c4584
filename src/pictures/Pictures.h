// The pictures of the reports: logos, glyphs and badges, dark on paper where the screen has them white.
#pragma once

#include <QRectF>

class QPainter;

enum class Picture {
    NelvarLogo,
    OstranaLogo,
    Patient,
    Doctor,
    Time,
    Comments,
    RightHand,
    RightFoot,
    Delta,
    Baby,
    Mother,
    LowSignalQuality,
    OutOfValidRange
};

// As large as fits into the box in its own proportions, at its left.
void drawPicture(QPainter &painter, Picture picture, const QRectF &box);
