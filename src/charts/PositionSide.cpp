#include "charts/PositionSide.h"

using Orvane::Position;

Position sideOf(double position, PositionScale scale, const OrvaneSetting *setting)
{
    const double supineWidth = setting ? setting->supineWidth : Orvane::SUPINE_WIDTH;
    const PositionRange supine = scale == PositionScale::Degrees ? monitorSectors(supineWidth).supine
                                                                 : chartSectors(supineWidth).supine;
    if (position < supine.low)
        return Position::LEFT;
    return position > supine.high ? Position::RIGHT : Position::SUPINE;
}
