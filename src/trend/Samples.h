// A parameter's series: samples in ascending time, and the range search on which trimming, charts and reports
// rest.
#pragma once

#include <QtGlobal>
#include <span>
#include <vector>

inline constexpr int SAMPLE_PERIOD_SEC = 2; // of every device, unless its trend says otherwise
inline constexpr qint64 SAMPLE_PERIOD_MS = SAMPLE_PERIOD_SEC * qint64(1000);

struct Sample {
    qint64 ms;    // since the epoch
    double value; // NaN: no valid value
};

// Both ends belong to the range.
struct TimeRange {
    qint64 startMs;
    qint64 endMs;

    bool operator==(const TimeRange &) const = default;
};
// By time, and what overlaps or touches as one.
std::vector<TimeRange> merged(std::vector<TimeRange> ranges);

// The whole second at or before a time.
constexpr qint64 wholeSecond(qint64 ms)
{
    const qint64 rest = ms % 1000;
    return ms - (rest < 0 ? rest + 1000 : rest);
}

// Where the first sample at or after a time stands, and the first one after it. Like those of a range, the
// time is first cut down to the whole second.
size_t firstFrom(std::span<const Sample> samples, qint64 ms);
size_t firstAfter(std::span<const Sample> samples, qint64 ms);

// The samples of a range, whose ends are first cut down to whole seconds. Nothing is copied.
std::span<const Sample> sampleRange(std::span<const Sample> samples, TimeRange range);

// A series in pieces: unbroken runs of samples, in ascending time and never empty. Between two runs the line
// of a chart is broken.
using SampleRuns = std::vector<std::span<const Sample>>;
