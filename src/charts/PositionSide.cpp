/*
 * Tells the side by the supine sector alone: below it is left, above it right, and both of its
 * ends still count as supine.
 */
#include "charts/PositionSide.h"

using Orvane::Position;

Position sideOf(double angle, const OrvaneSetting *setting)
{
    const PositionRange supine = monitorSectors(setting ? setting->supineWidth : Orvane::SUPINE_WIDTH).supine;
    if (angle < supine.low)
        return Position::LEFT;
    return angle > supine.high ? Position::RIGHT : Position::SUPINE;
}
