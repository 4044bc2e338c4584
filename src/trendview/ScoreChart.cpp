/*
 * Gives this chart the functions of SingleChart, with none replaced.
 */
#include "trendview/ChartParts.h"

const ChartFunctions ScoreChart::FUNCTIONS = SingleChart::FUNCTIONS;
