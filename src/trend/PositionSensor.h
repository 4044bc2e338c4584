// The position sensor's one parameter: the patient's body angle with the risk of a pressure injury, and the
// settings that say how the angle is classified and drawn. Charts, reports and the export read it.
#pragma once

#include "trend/Parameter.h"

#include <array>
#include <bitset>

namespace Orvane {
enum class Position { LEFT, SUPINE, RIGHT };
}
template <> struct LabelledEnum<Orvane::Position> {
    using enum Orvane::Position;
    static constexpr LabelledRow<Orvane::Position> rows[] = {
        {LEFT, "LEFT"}, {SUPINE, "SUPINE"}, {RIGHT, "RIGHT"}};
};

namespace Orvane {

// How many sectors the monitor divides the angle into, or its heat-map view. Devices may send other numbers.
enum class MonitorMode : quint8 { Three = 3, Four = 4, Five = 5, Six = 6, HeatMap = 91 };

enum class RiskFactorDecayRate : quint8 {
    Unknown,
    FifteenMin,
    ThirtyMin,
    FortyFiveMin,
    OneHour,
    OneHourFifteenMin,
    OneHourThirtyMin,
    OneHourFortyFiveMin,
    TwoHour,
    TwoHourFifteenMin,
    TwoHourThirtyMin,
    TwoHourFortyFiveMin,
    ThreeHour
};

// A sector of the monitor, which nurses can restrict.
struct Zone {
    const char *letters;
    Position position;
};
// Zone 1 and so on, from the left end to the right one; none for an unknown mode.
std::span<const Zone> monitorZones(MonitorMode mode);

// Degrees from the middle to the ends of the supine sector and of the view, unless the device says otherwise.
inline constexpr int SUPINE_WIDTH = 20;
inline constexpr int HALF_WIDTH = 45;
} // namespace Orvane

struct RestrictedZones {
    qint64 startTimeMs;
    qint64 endTimeMs;
    std::bitset<6> zones; // set: the patient should not lie there
};

struct OrvaneSetting {
    qint64 startTimeMs;
    qint64 endTimeMs;
    Orvane::RiskFactorDecayRate riskFactorDuration;
    Orvane::MonitorMode monitorMode;
    int supineWidth; // degrees to either side
    int uprightAngle;
    std::vector<RestrictedZones> restrictedZones; // those that applied under it, in time order
};

struct PresentationZoneArray {
    qint64 startTimeMs;
    qint64 endTimeMs;
    std::array<quint8, 4> data;
};

// What a restricted-zone alarm says: the zones in which the patient lay.
struct ViolatedRestrictedZone {
    Orvane::MonitorMode activatedMonitorMode;
    std::bitset<6> zones;

    QString toString() const;                                // "LSR"
    std::vector<Orvane::Position> violatedPositions() const; // one for each zone, so a side may come twice
};

struct PositionRange {
    double low;
    double high;
};
struct PositionRanges {
    PositionRange left;
    PositionRange supine;
    PositionRange right;
};
// In degrees, as the monitor divides them.
constexpr PositionRanges monitorSectors(double supineWidth = Orvane::SUPINE_WIDTH,
                                        double supineHalfMaxWidth = Orvane::HALF_WIDTH)
{
    const double supine = 45 * supineWidth / supineHalfMaxWidth;
    return {{-45, -supine}, {-supine, supine}, {supine, 45}};
}
// On the scale of the chart, -100 to 100.
constexpr PositionRanges chartSectors(double supineWidth = Orvane::SUPINE_WIDTH,
                                      double supineHalfMaxWidth = Orvane::HALF_WIDTH)
{
    const double supine = 100 * supineWidth / supineHalfMaxWidth;
    return {{-100, -supine}, {-supine, supine}, {supine, 100}};
}

// Green, yellow, dark red for 0 to 100.
quint32 riskColor(int risk);

struct ColorPoint {
    qint64 ms;
    double value;
    quint32 color;
};

struct PositionParameter : Parameter {
    explicit PositionParameter(const ParamSpec &spec);

    // Known once the events are paired; in order of appearance.
    std::vector<OrvaneSetting> orvaneSettingList;
    const OrvaneSetting *settingAt(qint64 timeMs) const; // the one in force, or null
    std::vector<PresentationZoneArray> presentationArray1DataList;
    std::vector<PresentationZoneArray> presentationArray2DataList;

    // Splits a sample as the device stores it: keeps the risk under the sample's time, whatever becomes of
    // the sample itself, and returns the angle.
    double takeSample(qint64 timestampMs, double value);
    std::optional<int> riskAt(qint64 timeMs) const;

    // Where samples stand on the chart, as the monitor presented the angle at their time.
    std::vector<Sample> calculatedPoints(const SampleRuns &runs) const;
    std::vector<ColorPoint> getColorPoints(const SampleRuns &runs) const;

    void pairEvents(const EventPairing &pairing) override;

private:
    // One byte a sample, in runs without a pause, each under the time of its first sample.
    std::map<qint64, std::vector<quint8>> m_risks;
};
