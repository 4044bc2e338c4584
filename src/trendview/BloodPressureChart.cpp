/*
 * Takes over SingleChart's functions, so both kinds draw and answer alike.
 */
#include "trendview/ChartParts.h"

const ChartFunctions BloodPressureChart::FUNCTIONS = SingleChart::FUNCTIONS;
