// When a patient breathed too slowly or too fast for too long.
#pragma once

#include "reports/computation/RuleFindings.h"

struct RespiratoryReport {
    std::vector<RuleEventSummary> eventSummaries;

    qint64 validDataTimeMs; // of the respiration rate
    int numEvents;
    double eventIndex; // events per valid hour
    double averageEventLengthSec;
    int eventsOneMinAndLess;
    int eventsGreaterThanOneMin;

    std::vector<EventRow> eventRows;
    TrendSection trendSection; // of the respiration rate
};
std::optional<RespiratoryReport> respiratoryReport(const ReportInput &input,
                                                   const ReportConfiguration &configuration);
