// What lists and questions show where a patient has no such text.
#pragma once

#include <QString>

inline constexpr char NOT_AVAILABLE[] = "n/a";

inline QString orNotAvailable(const QString &text)
{
    return text.isEmpty() ? QString(NOT_AVAILABLE) : text;
}
