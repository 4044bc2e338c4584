/*
 * Gives this chart the functions of SingleChart, with none replaced.
 */
#include "trendview/ChartParts.h"

const ChartFunctions PositionChart::FUNCTIONS = SingleChart::FUNCTIONS;
