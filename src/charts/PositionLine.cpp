/*
 * Turns a position recording into chart data in three independent ways: a line split by colour,
 * the time spent on each side, and the bands of restricted zones. Sides and sectors depend on the
 * monitor's setting, so sideTotals looks it up for each valid sample and restrictedZoneBands goes
 * setting by setting.
 */
#include "charts/PositionLine.h"

#include "charts/PositionSide.h"

#include <algorithm>
#include <cmath>

using Orvane::Position;

namespace {

// One side over a whole recording.
class SideClock {
public:
    bool isRunning() const { return m_samples > 0; }

    void add(qint64 ms, qint64 samplePeriodMs)
    {
        // Samples must come in ascending time. A pause of more than one period, or time on another
        // side, begins a new stretch. With a period of 2000 ms, samples at 0, 2000 and 8000 make
        // two stretches, 6000 ms in total and 3000 on average.
        if (m_samples == 0 || ms > m_lastMs + samplePeriodMs)
            ++m_stretches;
        ++m_samples;
        m_lastMs = ms;
    }

    TimesOnSide times(qint64 samplePeriodMs) const
    {
        const qint64 totalMs = m_samples * samplePeriodMs;
        return {totalMs, m_stretches ? std::optional(totalMs / m_stretches) : std::nullopt};
    }

private:
    qint64 m_lastMs = 0;
    qint64 m_samples = 0;
    qint64 m_stretches = 0;
};

struct Share {
    double top;
    double height;
};
Share shareOf(Position side, int supineWidth)
{
    const PositionRanges ranges = chartSectors(std::clamp(supineWidth, 0, Orvane::HALF_WIDTH));
    const PositionRange &range = side == Position::LEFT     ? ranges.left
                                 : side == Position::SUPINE ? ranges.supine
                                                            : ranges.right;
    // Shares are counted downwards from the upper end of the right sector, which is the top of the
    // chart.
    const double whole = ranges.right.high - ranges.left.low;
    return {(ranges.right.high - range.high) / whole, (range.high - range.low) / whole};
}

void addBands(std::vector<RestrictedZoneBand> &bands, const OrvaneSetting &setting,
              const RestrictedZones &restricted, TimeRange time)
{
    const std::span<const Orvane::Zone> zones = Orvane::monitorZones(setting.monitorMode);
    // Backwards, because later zones of a side lie higher and the bands are listed from the top.
    // The same index serves `restricted.zones`.
    for (size_t i = zones.size(); i-- > 0;) {
        if (!restricted.zones[i])
            continue;
        const Position side = zones[i].position;
        const auto [top, height] = shareOf(side, setting.supineWidth);
        if (height == 0)
            continue;
        const auto onSide = static_cast<double>(std::ranges::count(zones, side, &Orvane::Zone::position));
        const auto above =
            static_cast<double>(std::ranges::count(zones.subspan(i + 1), side, &Orvane::Zone::position));
        // Zones of one side share its height equally. Of two on a side with top 0 and height 0.4,
        // the first listed gets top 0.2 and the second top 0, each 0.2 high.
        bands.push_back({zones[i].letters, side, time, top + above * height / onSide, height / onSide});
    }
}

} // namespace

ChartSeriesList positionLine(const PositionParameter &sensor, const SampleRuns &samples)
{
    // Owned jointly by the series. Growing the outer vector moves the inner ones but not their
    // samples, so spans taken for earlier runs stay valid.
    auto lines = std::make_shared<std::vector<std::vector<Sample>>>();
    ChartSeriesList list;
    for (const std::span<const Sample> run : samples) {
        const std::vector<ColorPoint> points = sensor.getColorPoints({run});
        std::vector<Sample> &line = lines->emplace_back();
        line.reserve(points.size());
        for (const ColorPoint &point : points)
            line.push_back({point.ms, std::clamp(point.value, sensor.trendViewMin, sensor.trendViewMax)});

        for (size_t begin = 0, end = 0; begin < points.size(); begin = end) {
            const quint32 color = points[begin].color;
            while (end < points.size() && points[end].color == color)
                ++end;
            auto series = std::ranges::find(list, color, &ChartSeries::color);
            if (series == list.end())
                series = list.insert(series, {.color = color, .storage = lines});
            // One sample earlier, so that the pieces join. With colours A, A, B, B the first piece
            // holds samples 0 and 1, the second 1 to 3.
            const size_t from = begin == 0 ? 0 : begin - 1;
            series->runs.push_back(std::span(line).subspan(from, end - from));
        }
    }
    return list;
}

SideTotals sideTotals(const PositionParameter &sensor, const SampleRuns &samples, qint64 samplePeriodMs)
{
    SideClock left;
    SideClock supine;
    SideClock right;
    for (const std::span<const Sample> run : samples) {
        for (const auto &[ms, angle] : run) {
            if (std::isnan(angle))
                continue;
            const Position side = sideOf(angle, sensor.settingAt(ms));
            SideClock &clock = side == Position::LEFT ? left : side == Position::RIGHT ? right : supine;
            clock.add(ms, samplePeriodMs);
        }
    }
    // Without a single valid sample the totals are absent; otherwise a side without samples gets a
    // total of 0.
    if (!left.isRunning() && !supine.isRunning() && !right.isRunning())
        return {};
    return {left.times(samplePeriodMs), supine.times(samplePeriodMs), right.times(samplePeriodMs)};
}

std::vector<RestrictedZoneBand> restrictedZoneBands(const PositionParameter &sensor, TimeRange span)
{
    std::vector<RestrictedZoneBand> bands;
    for (const OrvaneSetting &setting : sensor.orvaneSettingList) {
        for (const RestrictedZones &restricted : setting.restrictedZones) {
            const TimeRange time{std::max(restricted.startTimeMs, span.startMs),
                                 std::min(restricted.endTimeMs, span.endMs)};
            if (time.startMs < time.endMs)
                addBands(bands, setting, restricted, time);
        }
    }
    return bands;
}
