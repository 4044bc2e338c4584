#include "charts/ChartSeries.h"

#include <algorithm>
#include <cmath>

namespace {

// What lies in one pixel of a line.
class PixelColumn {
public:
    void add(const Sample &sample)
    {
        if (std::isnan(sample.value)) {
            m_gap = &sample;
            return;
        }
        if (!m_first) {
            m_first = m_lowest = m_highest = &sample;
        } else if (sample.value < m_lowest->value) {
            m_lowest = &sample;
        } else if (sample.value > m_highest->value) {
            m_highest = &sample;
        }
        m_last = &sample;
    }

    void moveTo(std::vector<Sample> &line)
    {
        if (!m_first) {
            if (m_gap)
                line.push_back(*m_gap);
        } else {
            const auto [earlier, later] = std::minmax(m_lowest, m_highest);
            const Sample *former = nullptr;
            for (const Sample *sample : {m_first, earlier, later, m_last}) {
                if (sample != former)
                    line.push_back(*sample);
                former = sample;
            }
        }
        *this = {};
    }

private:
    const Sample *m_first = nullptr;
    const Sample *m_lowest = nullptr;
    const Sample *m_highest = nullptr;
    const Sample *m_last = nullptr;
    const Sample *m_gap = nullptr;
};

} // namespace

void ChartSeries::setOwnRuns(std::vector<std::vector<Sample>> own)
{
    std::erase_if(own, [](const std::vector<Sample> &run) { return run.empty(); });
    const auto kept = std::make_shared<const std::vector<std::vector<Sample>>>(std::move(own));
    runs.assign(kept->begin(), kept->end());
    storage = kept;
}

std::vector<Sample> thinnedRun(std::span<const Sample> run, TimeRange span, double pixels)
{
    if (span.endMs <= span.startMs || !(pixels > 0))
        return {};
    auto first = std::ranges::lower_bound(run, span.startMs, {}, &Sample::ms);
    auto last = std::ranges::upper_bound(run, span.endMs, {}, &Sample::ms);
    if (first != run.begin())
        --first;
    if (last != run.end())
        ++last;
    if (last - first <= 4 * pixels)
        return {first, last};

    std::vector<Sample> line;
    line.reserve(static_cast<size_t>(4 * pixels) + 8);
    const double pixelMs = static_cast<double>(span.endMs - span.startMs) / pixels;
    double columnEndMs = static_cast<double>(span.startMs);
    PixelColumn column;
    for (auto sample = first; sample != last; ++sample) {
        if (static_cast<double>(sample->ms) >= columnEndMs) {
            column.moveTo(line);
            const double columns = std::floor((static_cast<double>(sample->ms) - columnEndMs) / pixelMs) + 1;
            columnEndMs += columns * pixelMs;
        }
        column.add(*sample);
    }
    column.moveTo(line);
    return line;
}
