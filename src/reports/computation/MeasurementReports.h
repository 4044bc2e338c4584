// What is measured now and then, rather than all the time: early-warning scores, blood pressures and
// temperatures, each with the events of its moment.
#pragma once

#include "reports/computation/CollectEvents.h"
#include "reports/computation/TrendSection.h"

struct EwsReading {
    qint64 checkTimeMs;
    double score = qQNaN(); // 254: an emergency
    double risk = qQNaN();
};
struct EwsReport {
    std::vector<EwsReading> readings;
    std::optional<TrendSection> scoreTrend; // absent: the trend has none
    std::optional<TrendSection> riskTrend;
};
std::optional<EwsReport> ewsReport(const ReportInput &input, const ReportConfiguration &configuration);

// NaN: not chosen or not measured. Without any value it stands for its events.
struct NiBPReading {
    qint64 checkTimeMs;
    double systolic = qQNaN();
    double diastolic = qQNaN();
    double map = qQNaN();
    double pulseRate = qQNaN();
    std::vector<ReportEvent> events{};
};
struct TempReading {
    qint64 checkTimeMs;
    double temp = qQNaN(); // NaN: it stands for its events
    std::vector<ReportEvent> events{};
};

struct NiBPTrendSection {
    TrendSection sysTrend;
    TrendSection diaTrend;
    TrendSection mapTrend;
    // By their mean pressure; of equal ones that with the higher or lower systolic pressure.
    NiBPReading highest;
    NiBPReading lowest;
};

// Of the channel of blood pressure, and of the one that holds temperature as well.
struct NiBPTempReport {
    std::vector<NiBPReading> pressureReadings;
    std::vector<TempReading> temperatureReadings;
    std::vector<ReportEvent> events;
    std::optional<NiBPTrendSection> nibpTrendSection;
    std::optional<TrendSection> tempTrendSection;
    std::optional<TrendSection> pulseRateTrendSection;
};
std::optional<NiBPTempReport> nibpTempReport(const ReportInput &input,
                                             const ReportConfiguration &configuration);

struct TemperatureReport {
    std::vector<TempReading> temperatureReadings;
    QString unit;
    std::vector<ReportEvent> events;
    std::optional<TrendSection> tempTrendSection;
};
std::optional<TemperatureReport> temperatureReport(const ReportInput &input,
                                                   const ReportConfiguration &configuration);
