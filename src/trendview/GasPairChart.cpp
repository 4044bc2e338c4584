/*
 * Uses SingleChart's set of functions and adds none of its own.
 */
#include "trendview/ChartParts.h"

const ChartFunctions GasPairChart::FUNCTIONS = SingleChart::FUNCTIONS;
