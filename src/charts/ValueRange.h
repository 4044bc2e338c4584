// The lower and upper end of a chart's Y axis.
#pragma once

struct ValueRange {
    double low = 0;
    double high = 1;
};
