// What the parts of the benchmark share.
#pragma once

#include "foundation/FileHelper.h"
#include "trend/Samples.h"
#include "trend/catalogue/TrendFiles.h"

#include <QFile>
#include <algorithm>
#include <array>
#include <chrono>
#include <cmath>
#include <cstdio>
#include <malloc.h>
#include <memory>
#include <optional>
#include <string>

constexpr int FOUR_DAYS = TrendDBConstants::MAX_TREND_SAMPLES;
constexpr qint64 START_MS = 1'700'000'000'000;
constexpr qint64 HOUR_MS = 3'600'000;

// As restless as a patient is, and the same in every run.
class Noise {
public:
    // From 0 to 1.
    double next()
    {
        m_state = m_state * 1'664'525 + 1'013'904'223;
        return (m_state >> 24) / 255.;
    }

private:
    quint32 m_state = 1;
};

// The best of several runs, in milliseconds.
template <class Work> double measure(Work work, int runs = 15)
{
    using Clock = std::chrono::steady_clock;
    auto best = Clock::duration::max();
    for (int run = 0; run < runs; ++run) {
        const auto start = Clock::now();
        work();
        best = std::min(best, Clock::now() - start);
    }
    return std::chrono::duration<double, std::milli>(best).count();
}

// The bare loop beside work on samples.
inline double readOnce(std::span<const Sample> samples)
{
    double lowest = samples.front().value;
    double highest = lowest;
    double sum = 0;
    for (const Sample &sample : samples) {
        lowest = std::min(lowest, sample.value);
        highest = std::max(highest, sample.value);
        sum += sample.value;
    }
    return lowest + highest + sum;
}

// How much more memory the process holds at some moment of the work than before it, in megabytes.
template <class Work> double measurePeak(Work work)
{
    const auto kilobytes = [](const char *field) {
        QFile file(QStringLiteral("/proc/self/status"));
        file.open(QIODevice::ReadOnly);
        const QByteArray status = file.readAll();
        return status.mid(status.indexOf(field) + 6).trimmed().split(' ').front().toDouble();
    };
    malloc_trim(0);
    QFile peak(QStringLiteral("/proc/self/clear_refs"));
    peak.open(QIODevice::WriteOnly);
    peak.write("5"); // begins a new peak
    peak.close();
    const double before = kilobytes("VmRSS:");
    work();
    return (kilobytes("VmHWM:") - before) / 1000;
}

// Whether a figure was above its limit, or a part of the benchmark ended before its last figure.
inline bool hasFailed = false;

// What stands behind a figure that has a limit.
inline std::string verdict(double measured, double allowed)
{
    const bool isWithin = measured <= allowed; // false for NaN, too
    hasFailed = hasFailed || !isWithin;
    std::array<char, 40> text{};
    std::snprintf(text.data(), text.size(), isWithin ? "(%g allowed)" : "(%g allowed) <== EXCEEDED", allowed);
    return text.data();
}

// A line of the benchmark has one figure or several.
struct Figure {
    double value;
    const char *unit;
    std::optional<double> allowed{}; // the highest; absent: only to be read
};
inline void print(const char *what, std::initializer_list<Figure> figures)
{
    std::printf("%-44s", what);
    for (const auto &[value, unit, allowed] : figures) {
        const int decimals = value == std::round(value) || value >= 100 ? 0 : value >= 10 ? 1 : 2;
        std::printf(" %7.*f %s", decimals, value, unit);
        if (allowed)
            std::printf(" %s", verdict(value, *allowed).c_str());
    }
    std::puts("");
}
// `bare` is what a bare loop over the same data takes.
inline void printBeside(const char *what, double measured, double bare, const char *unit, double allowed)
{
    print(what, {{measured, unit}, {measured / bare, "times the bare one", allowed}});
}

class Database;
void fillLibrary(Database &database); // with 5,000 imports and 10,000 patients

void benchLibrary(); // the local database
void benchDownload();
void benchExport(); // the trend as CSV and XLSX files
void benchReports();
struct ReportInput;
std::shared_ptr<const ReportInput> fullReportInput(); // 4 days of 43 parameters
void benchStart();                                    // from the program's first line to the home page
class Application;
void benchScrolling(Application &nelvar); // the long lists, over the same library
void benchTrendView();                    // 15 charts of 96 hours
void benchSpotChecks();                   // 200 of 12 parameters

void benchPaper(); // reports as PDF

// What this program does as a process of its own, for benchStart() and benchPaper().
inline constexpr const char START_WINDOW[] = "--start-window";
void startWindow(int argc, char *argv[]);
inline constexpr const char PAINT_REPORTS[] = "--paint-reports";
void paintReports(int argc, char *argv[]);
void runApart(const char *part);
