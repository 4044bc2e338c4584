#include "trendview/ChartParts.h"

const ChartFunctions HaemoglobinChart::FUNCTIONS = SingleChart::FUNCTIONS;
