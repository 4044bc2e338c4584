// A patient's label as lists, headings and questions show it: on one line.
#pragma once

#include <QString>

// Monitors record labels of two lines. What is stored keeps the break, since the next download is linked by
// it.
inline QString shownLabel(QString stored)
{
    return stored.replace(QLatin1Char('\n'), QLatin1String(" / "));
}
