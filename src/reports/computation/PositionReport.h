// How long the patient lay on which side, and whether they were turned in time: the report of the position
// sensor.
#pragma once

#include "reports/computation/TrendSection.h"
#include "reports/configuration/ReportConfiguration.h"
#include "trend/PositionSensor.h"

template <class Value> struct PerSide {
    Value left{};
    Value supine{};
    Value right{};

    Value &operator[](Orvane::Position side)
    {
        if (side == Orvane::Position::SUPINE)
            return supine;
        return side == Orvane::Position::LEFT ? left : right;
    }
};

struct PositionSummary {
    qint64 validDataTimeMs = 0; // never 0 in a report
    qint64 inComplianceTimeMs = 0;
    int numFallEvents = 0;
    qint64 sensorStandbyTimeMs = 0;
    qint64 sensorOffTimeMs = 0;
    int totalTurns = 0;

    qint64 outOfComplianceTimeMs() const { return validDataTimeMs - inComplianceTimeMs; }
    double inComplianceTimePercent() const;
    double turnsPerHour() const;
};

// Lying where the patient should not lie.
struct AngleViolations {
    int numEvents = 0;
    qint64 timeMs = 0; // within the span
};

// The turns that were due.
struct DueTurns {
    int eventThresholdMinutes;
    int numEventsLessThanEqualThreshold = 0;
    std::vector<qint64> greaterThanThresholdEventTimes{}; // when they began
    std::optional<qint64> averageLengthMs{};              // also of the time before or after the span
    double eventIndex = 0;                                // per valid hour
};

struct PositionStay {
    Orvane::Position position;
    qint64 startMs;
    qint64 endMs;
    qint64 timeOverLimitMs = 0; // while a turn was due

    qint64 durationMs() const { return endMs - startMs; }
};

struct PositionReport {
    // Keeps the trend, into which the samples point. Knows their places and colours on the chart, the
    // settings and the restricted zones.
    std::shared_ptr<const PositionParameter> sensor;
    TrendSection trendSection; // of angles, with the span of this report
    TimeInterval timeInterval; // FULL_DURATION: it is the only one
    int positionOutOfComplianceTargetMinutes;
    std::optional<int> positionDurationThresholdSec{}; // absent: positions count however short they are

    PositionSummary summary{};
    DueTurns dueTurns{};
    PerSide<AngleViolations> angleViolations{};
    PerSide<qint64> sideTimesMs{}; // together the valid time
    std::vector<PositionStay> positionStays{};
    std::vector<PositionStay> positionsOverTarget{}; // those that reach the target over the limit
    std::vector<qint64> turnDueEventTimes{};         // when they began, perhaps before the span
};

// One for each interval that the user chose, without those in which the sensor measured nothing.
std::vector<PositionReport> positionReports(const ReportInput &input,
                                            const ReportConfiguration &configuration);
