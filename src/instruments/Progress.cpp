/*
 * Turns a byte count into a value from 0 to 99; an empty file gives 99 before any division.
 */
#include "instruments/Progress.h"

#include <algorithm>
#include <cmath>

int progressValue(qint64 processedBytes, qint64 fileSize)
{
    if (processedBytes >= fileSize)
        return 99;
    const double percent = 100.0 * static_cast<double>(processedBytes) / static_cast<double>(fileSize);
    // At 1 of 40 bytes, 2.5 percent rounds to 2 and gives 1.
    return std::max(0, static_cast<int>(std::nearbyint(percent)) - 1); // ties go to the even number
}
