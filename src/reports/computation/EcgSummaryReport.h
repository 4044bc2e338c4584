// How a heart beat during a session: its rate, hour by hour, and its rhythms.
#pragma once

#include "reports/computation/CollectEvents.h"
#include "reports/computation/TrendSection.h"

#include <QDate>

struct HeartRateEventStats {
    int qrsComplexes;
    int pvcCount;
    double percentTimeInAFIB;
    double percentTimeInVTACHandVFIB;
    int asystoleEventCount;
    int minHeartRate;
    qint64 minHeartRateMs; // when it was first so low
    int averageHeartRate;
    int tachyEpisodeEventsCount; // of those that the user's rule counts
    std::optional<ReportEvent> longestTachyEvent;
    int bradyEpisodeEventsCount;
    std::optional<ReportEvent> longestBradyEvent;
};

// All 0 for an hour in which no heart rate was measured.
struct HrHourStats {
    int hour; // local time; it comes twice in the night in which clocks are set back
    int minutesUsed = 0;
    int qrsComplexes = 0;
    int minHeartRate = 0;
    int averageHeartRate = 0;
    int maxHeartRate = 0;
};
using HoursByDay = std::vector<std::pair<QDate, std::vector<HrHourStats>>>;

struct EcgSummaryReport {
    std::vector<ReportEvent> events; // of the chosen kinds; the figures count all
    HeartRateEventStats stats;
    TrendSection heartRate;
    HoursByDay days; // only the hours in which the device recorded
};
std::optional<EcgSummaryReport> ecgSummaryReport(const ReportInput &input,
                                                 const ReportConfiguration &configuration);
