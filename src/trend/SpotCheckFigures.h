// What screens and reports say alike of a spot check: the texts of its values, the gauges of a
// total-haemoglobin check, and the stretch of a trend that a newborn screening compared.
#pragma once

#include "trend/SpotChecks.h"

// As the device measured it, in the words of the hospital where it has some: "37.5", "E", "Moderate"; "--"
// without a valid value.
QString measuredText(const Parameter &param);

// Whether a newborn screening judged the value as too low, or the difference as too high.
bool hasFailed(const Parameter &screened);

// Gauges say how far a Zorb value can be trusted. More is better on all of them, so those whose numbers
// descend are turned round; one that was not measured stands at 0.
enum class GaugeLevel { Low, Medium, High };
double gaugeValue(const GaugeParameter &gauge);
GaugeLevel gaugeLevel(const GaugeParameter &gauge);
// Where a value stands on the bar, from 0 at its beginning to 1 at its end.
double placeOnGauge(const GaugeParameter &gauge, double value);

// Where the axis of a newborn screening's two trends begins: at 80 %, or lower where the newborn was.
double lowestOnAxis(const CCHDSpotCheck &screening);

// The valid samples of one of the two trends that were compared; part of its samples, and perhaps empty.
std::span<const Sample> comparedStretch(const CCHDSpotCheck &screening, const Parameter &trend);
