// What the parts of the benchmark share.
#pragma once

#include <algorithm>
#include <chrono>
#include <cstdio>

// The best of several runs, in milliseconds.
template <class Work> double measure(Work work)
{
    using Clock = std::chrono::steady_clock;
    auto best = Clock::duration::max();
    for (int run = 0; run < 15; ++run) {
        const auto start = Clock::now();
        work();
        best = std::min(best, Clock::now() - start);
    }
    return std::chrono::duration<double, std::milli>(best).count();
}

inline void print(const char *what, double measured, double bare, const char *unit, double allowed)
{
    std::printf("%-44s %8.1f %s, bare %8.1f %s: %.2f times (%.1f allowed)\n", what, measured, unit, bare,
                unit, measured / bare, allowed);
}

void benchLibrary(); // the local database
void benchDownload();
