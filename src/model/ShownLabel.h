// A patient's label as lists, headings, questions and the form show it: on one line. And what stands where
// there is no text.
#pragma once

#include <QString>

// Monitors record labels of two lines. What is stored keeps the break, since the next download is linked by
// it.
inline QString shownLabel(QString stored)
{
    return stored.replace(QLatin1Char('\n'), QLatin1String(" / "));
}

inline QString orDashes(const QString &text)
{
    return text.isEmpty() ? QStringLiteral("--") : text;
}

// What the user made of a label. One of two lines keeps them.
inline QString storedLabel(QString shown, const QString &former)
{
    return former.contains(QLatin1Char('\n')) ? shown.replace(QLatin1String(" / "), QLatin1String("\n"))
                                              : shown;
}
