/*
 * Darkens colours that are too light for paper to one fixed luminance, scaling red, green and blue
 * alike; darker ones return unchanged.
 */
#include "reports/painting/Ink.h"

#include <cmath>

QColor inkOf(QColor color)
{
    constexpr double GAMMA = 2.2;
    constexpr double LIGHTEST = 0.13; // white has 1
    const auto light = [](double share) { return std::pow(share, GAMMA); };
    const double total =
        0.2126 * light(color.redF()) + 0.7152 * light(color.greenF()) + 0.0722 * light(color.blueF());
    if (total <= LIGHTEST)
        return color;
    // The root undoes the gamma: pure green, with a total of 0.7152, is scaled by about 0.46.
    const double share = std::pow(LIGHTEST / total, 1 / GAMMA);
    return QColor::fromRgbF(color.redF() * share, color.greenF() * share, color.blueF() * share,
                            color.alphaF());
}
