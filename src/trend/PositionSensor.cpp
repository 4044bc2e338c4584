/*
 * Splits the position sensor's samples into angle and risk, and turns both into places and colours
 * on the chart. takeSample files the risk in m_risks and hands back the angle; getColorPoints
 * later joins the two again by time, so the samples have to be taken in first. Where an angle
 * stands depends on the presentation events among the parameter's events, which must be in time
 * order by then. The zone tables turn the bits of a restricted-zone alarm into letters and
 * positions.
 */
#include "trend/PositionSensor.h"

#include <algorithm>
#include <limits>

using Orvane::MonitorMode;
using Orvane::Position;

namespace {

struct GradientStop {
    int risk;
    int red;
    int green;
    int blue;
};
// Risks must rise from stop to stop, because riskColor divides by their distance, and must span 0
// to 100, to which it clamps. Two neighbours of one colour make a flat stretch, such as 55 to 75.
constexpr GradientStop ORVANE_GRADIENT_STOPS[] = {
    {0, 117, 205, 36},  {35, 117, 205, 36}, {55, 255, 213, 46},
    {75, 255, 213, 46}, {95, 178, 0, 0},    {100, 178, 0, 0},
};

std::vector<Orvane::Zone> violatedZones(const ViolatedRestrictedZone &alarm)
{
    std::vector<Orvane::Zone> violated;
    const auto all = Orvane::monitorZones(alarm.activatedMonitorMode);
    for (size_t i = 0; i < all.size(); ++i) {
        // Bit 0 is the leftmost zone. In mode Three, bits 0 and 2 give L and R, so the text is
        // "LR"; bits beyond the mode's zones are ignored.
        if (alarm.zones[i])
            violated.push_back(all[i]);
    }
    return violated;
}

// How the monitor spread the angle from a time on: the degrees from the middle to either end of the view.
struct Presentation {
    qint64 startMs;
    int leftWidth;
    int rightWidth;
};

// At least one, in time order.
std::vector<Presentation> presentationsAmong(const std::vector<DeviceEvent> &events)
{
    // A width of 0 would make calculatedPoints divide by zero. The payload holds the left width in
    // its second byte and the right one in its lowest: 7725 is 30 * 256 + 45, so 30 to the left
    // and 45 to the right.
    const auto widthOrDefault = [](int width) { return width == 0 ? Orvane::HALF_WIDTH : width; };
    std::vector<Presentation> presentations;
    for (const DeviceEvent &event : events) {
        if (event.kind.value == ExceptionConstants::MONITOR_PRESENTATION_ID) {
            const uint payload = event.payload.toUInt();
            presentations.push_back(
                {event.timeMs, widthOrDefault(payload >> 8 & 0xFF), widthOrDefault(payload & 0xFF)});
        }
    }
    // calculatedPoints dereferences the first entry without a check, so the list must not stay
    // empty.
    if (presentations.empty())
        presentations.push_back({0, Orvane::HALF_WIDTH, Orvane::HALF_WIDTH});
    return presentations;
}

// The first time that the run no longer covers: three samples from 10000 on end at 16000.
qint64 endOfRun(const std::pair<const qint64, std::vector<quint8>> &run)
{
    return run.first + static_cast<qint64>(run.second.size()) * SAMPLE_PERIOD_MS;
}

} // namespace

std::span<const Orvane::Zone> Orvane::monitorZones(MonitorMode mode)
{
    using enum Position;
    static constexpr Zone THREE[] = {{"L", LEFT}, {"S", SUPINE}, {"R", RIGHT}};
    static constexpr Zone FOUR[] = {{"L", LEFT}, {"SL", SUPINE}, {"SR", SUPINE}, {"R", RIGHT}};
    static constexpr Zone FIVE[] = {{"L2", LEFT}, {"L1", LEFT}, {"S", SUPINE}, {"R1", RIGHT}, {"R2", RIGHT}};
    static constexpr Zone SIX[] = {{"L2", LEFT},   {"L1", LEFT},  {"SL", SUPINE},
                                   {"SR", SUPINE}, {"R1", RIGHT}, {"R2", RIGHT}};
    switch (mode) {
    case MonitorMode::HeatMap:
    case MonitorMode::Three:
        return THREE;
    case MonitorMode::Four:
        return FOUR;
    case MonitorMode::Five:
        return FIVE;
    case MonitorMode::Six:
        return SIX;
    }
    // The mode is cast from a payload byte and may be a number without an enumerator; such an
    // alarm names no zones.
    return {};
}

QString ViolatedRestrictedZone::toString() const
{
    QString text;
    for (const Orvane::Zone &zone : violatedZones(*this))
        text += QLatin1String(zone.letters);
    return text;
}

std::vector<Position> ViolatedRestrictedZone::violatedPositions() const
{
    std::vector<Position> positions;
    for (const Orvane::Zone &zone : violatedZones(*this))
        positions.push_back(zone.position);
    return positions;
}

quint32 riskColor(int risk)
{
    risk = std::clamp(risk, 0, 100);
    // The search starts at the second stop so that there is always one below. It cannot fail, as
    // the risk is at most 100, the last stop.
    const auto *above = std::find_if(std::begin(ORVANE_GRADIENT_STOPS) + 1, std::end(ORVANE_GRADIENT_STOPS),
                                     [risk](const GradientStop &stop) { return stop.risk >= risk; });
    const auto *below = above - 1;
    // Weighs each end by the distance to the other one. Risk 45 lies halfway between the stops 35
    // and 55, so red is (117 * 10 + 255 * 10) / 20 = 186.
    const auto mix = [&](int from, int to) {
        return static_cast<quint32>(from * (above->risk - risk) + to * (risk - below->risk)) /
               static_cast<quint32>(above->risk - below->risk);
    };
    return mix(below->red, above->red) << 16 | mix(below->green, above->green) << 8 |
           mix(below->blue, above->blue);
}

PositionParameter::PositionParameter(const ParamSpec &spec) : Parameter(spec)
{
    hasWholeValues = true;
}

const OrvaneSetting *PositionParameter::settingAt(qint64 timeMs) const
{
    const auto holds = [timeMs](const OrvaneSetting &setting) {
        return setting.startTimeMs <= timeMs && timeMs <= setting.endTimeMs;
    };
    // Both ends belong to a setting, and one may end at the very moment the next begins. Searching
    // from the back lets the later one win there.
    const auto latest = std::find_if(orvaneSettingList.rbegin(), orvaneSettingList.rend(), holds);
    return latest == orvaneSettingList.rend() ? nullptr : &*latest;
}

double PositionParameter::takeSample(qint64 timestampMs, double value)
{
    // Written as a negation so that NaN, which fails both comparisons, leaves here too. The limits
    // admit 16 bits in signed as well as unsigned reading.
    if (!(value >= std::numeric_limits<qint16>::min() && value <= std::numeric_limits<quint16>::max()))
        return value; // no angle either
    // The step through int matters: converting a negative double straight to an unsigned type is
    // undefined. The high byte is the risk, the low one the signed angle: 12830 is 50 * 256 + 30,
    // risk 50 at 30 degrees, and 13026 is risk 50 at -30.
    const auto sample = static_cast<quint16>(static_cast<int>(value));

    // The last run that begins at or before this time takes the sample if it reaches that far. A
    // time exactly at its end still continues it; a later one opens a new run.
    auto run = m_risks.upper_bound(timestampMs);
    if (run == m_risks.begin() || endOfRun(*--run) < timestampMs)
        run = m_risks.insert_or_assign(timestampMs, std::vector<quint8>()).first;
    // A second sensor may repeat times of the first.
    const auto place = static_cast<size_t>((timestampMs - run->first) / SAMPLE_PERIOD_MS);
    // The place is at most the run's size, so the run grows by one byte or an earlier risk is
    // overwritten.
    run->second.resize(std::max(run->second.size(), place + 1));
    run->second[place] = static_cast<quint8>(sample >> 8);
    return static_cast<qint8>(sample);
}

std::optional<int> PositionParameter::riskAt(qint64 timeMs) const
{
    auto run = m_risks.upper_bound(timeMs);
    // Unlike in takeSample, the end itself is excluded, since no byte is stored there. A time
    // between two samples gets the risk of the earlier one, because the division below rounds
    // down.
    if (run == m_risks.begin() || endOfRun(*--run) <= timeMs)
        return {};
    return run->second[static_cast<size_t>((timeMs - run->first) / SAMPLE_PERIOD_MS)];
}

std::vector<Sample> PositionParameter::calculatedPoints(const SampleRuns &runs) const
{
    const std::vector<Presentation> presentations = presentationsAmong(events);
    auto current = presentations.begin(); // also for samples from before it
    const double middle = (trendViewMax + trendViewMin) / 2;
    const double halfHeight = (trendViewMax - trendViewMin) / 2;

    std::vector<Sample> points;
    for (const std::span<const Sample> run : runs) {
        for (const auto &[ms, angle] : run) {
            // Only moves forward, which is enough because runs and presentations both ascend in
            // time.
            while (std::next(current) != presentations.end() && std::next(current)->startMs <= ms)
                ++current;
            // Each side has its own scale. With a view from -100 to 100 and a right width of 30,
            // an angle of 15 stands at 50. Angles wider than the presentation land outside the
            // view, and NaN stays NaN.
            const int width = angle < 0 ? current->leftWidth : current->rightWidth;
            points.push_back({ms, middle + halfHeight * angle / width});
        }
    }
    return points;
}

std::vector<ColorPoint> PositionParameter::getColorPoints(const SampleRuns &runs) const
{
    const std::vector<Sample> places = calculatedPoints(runs);
    std::vector<ColorPoint> points;
    points.reserve(places.size());
    for (const auto &[ms, place] : places) {
        // A sample without a stored risk is drawn in the parameter's own colour.
        const std::optional<int> risk = riskAt(ms);
        points.push_back({ms, place, risk ? riskColor(*risk) : color});
    }
    return points;
}
