/*
 * Draws two values of a gas as one square wave. gasBlocks finds the stretches in which either
 * value was measured, divides each into blocks, and lets two Readers, one per value, find the
 * extremes of each block. The readers only go forward, so stretches and blocks must come in
 * ascending time.
 */
#include "charts/GasBlocks.h"

#include "charts/ValueRange.h"

#include <algorithm>
#include <cmath>
#include <optional>

namespace {

constexpr qint64 SHORTEST_BLOCK_MS = 4 * SAMPLE_PERIOD_MS;

// Reads the samples of one value once, in time.
class Reader {
public:
    explicit Reader(const SampleRuns &runs) : m_runs(runs) {}

    // The valid values from where it stands to before that time.
    std::optional<ValueRange> readUntil(qint64 endMs)
    {
        std::optional<ValueRange> values;
        for (; m_run < m_runs.size(); ++m_run, m_place = 0) {
            for (; m_place < m_runs[m_run].size(); ++m_place) {
                const auto &[ms, value] = m_runs[m_run][m_place];
                // The sample is left in place, so the next call begins with it.
                if (ms >= endMs)
                    return values;
                // fmin and fmax pass over NaN, so once there is a valid value, later NaN values
                // change nothing.
                if (values)
                    values = {std::fmin(values->low, value), std::fmax(values->high, value)};
                else if (!std::isnan(value))
                    values = {value, value};
            }
        }
        return values;
    }

private:
    const SampleRuns &m_runs;
    size_t m_run = 0;
    size_t m_place = 0;
};

// Where at least one of the two was measured without a pause.
std::vector<TimeRange> measuredTimes(const SampleRuns &higher, const SampleRuns &lower, TimeRange span)
{
    std::vector<TimeRange> runs;
    for (const SampleRuns *samples : {&higher, &lower}) {
        for (const std::span<const Sample> run : *samples) {
            // Needs a run with at least one sample. A run outside the span gets a start after its
            // end and is left out.
            const TimeRange seen{std::max(run.front().ms, span.startMs), std::min(run.back().ms, span.endMs)};
            if (seen.startMs <= seen.endMs)
                runs.push_back(seen);
        }
    }
    return merged(std::move(runs));
}

// High and low, twice; a block that ends early ends low, too.
void addBlock(std::vector<Sample> &line, TimeRange block, qint64 fullMs, ValueRange swing)
{
    for (int i = 0; i < 4; ++i) {
        // A full block of 8000 ms is high from 0 to 2000, low to 4000, high to 6000 and low to
        // 8000. One that ends at 5000 stops in the second high and drops to low there.
        const qint64 startMs = block.startMs + fullMs * i / 4;
        if (startMs > block.endMs)
            break;
        const double value = i % 2 == 0 ? swing.high : swing.low;
        line.push_back({startMs, value});
        line.push_back({std::min(block.startMs + fullMs * (i + 1) / 4, block.endMs), value});
    }
    if (line.back().value != swing.low)
        line.push_back({block.endMs, swing.low});
}

} // namespace

ChartSeries gasBlocks(const SampleRuns &higher, const SampleRuns &lower, TimeRange span, double pixels,
                      double blockPixels)
{
    ChartSeries series;
    if (span.endMs <= span.startMs || !(pixels > 0))
        return series;
    const double blockShare = blockPixels / pixels;
    // With 16 of 800 pixels a block takes a fiftieth of the span: 72000 ms of an hour.
    const qint64 blockMs = std::max(
        SHORTEST_BLOCK_MS, std::llround(static_cast<double>(span.endMs - span.startMs) * blockShare));

    std::vector<std::vector<Sample>> lines;
    Reader highReader(higher);
    Reader lowReader(lower);
    for (const TimeRange &time : measuredTimes(higher, lower, span)) {
        highReader.readUntil(time.startMs);
        lowReader.readUntil(time.startMs);
        lines.emplace_back();
        for (qint64 startMs = time.startMs; startMs <= time.endMs; startMs += blockMs) {
            // readUntil stops before its end time, so one more millisecond lets in the sample at
            // the very end of the stretch.
            const qint64 endMs = std::min(startMs + blockMs, time.endMs + 1);
            const std::optional<ValueRange> highs = highReader.readUntil(endMs);
            const std::optional<ValueRange> lows = lowReader.readUntil(endMs);
            // Highs of 38 to 41 and lows of 30 to 33 swing between 30 and 41; highs alone between
            // 38 and 41. Without a valid value the line breaks, and setOwnRuns drops the empty
            // lines that this may leave.
            if (highs || lows)
                addBlock(lines.back(), {startMs, std::min(endMs, time.endMs)}, blockMs,
                         {(lows ? lows : highs)->low, (highs ? highs : lows)->high});
            else
                lines.emplace_back();
        }
    }
    series.setOwnRuns(std::move(lines));
    return series;
}
