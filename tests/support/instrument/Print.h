// What happens on the line, for people and for tests, which wait for it.
#pragma once

#include <QByteArray>
#include <cstdio>

inline void printLine(const QByteArray &text)
{
    std::puts(text.constData());
    std::fflush(stdout);
}
