// Regional oximetry: what each chosen sensor measured, against the baseline and the limit that the user set
// for it.
#pragma once

#include "reports/computation/BinnedTimes.h"
#include "reports/computation/CollectEvents.h"

// Of one parameter of a sensor.
struct RegOxTrend {
    TrendSection section;
    std::optional<int> baselineValue{}; // of rSO₂ and of its change
    qint64 baselineTimeMs = 0;          // how long rSO₂ was below it
    bool isBaselineRecalculated = false;
    std::optional<int> aucLimit{}; // of rSO₂ alone
    std::optional<double> aucValue{};
};
// `section` may be a part of what the parameter recorded; the figures are those of its samples.
RegOxTrend regOxTrend(const ReportInput &input, TrendSection section);

struct RegOxSensorSection {
    int podId;
    int sensorId;
    QString podLabel;
    QString sensorLabel;
    std::vector<RegOxTrend> trends{}; // of the chosen parameters, as screens order them

    const RegOxTrend *find(RegOxKind kind) const; // null: not chosen, or not recorded
};
// Of the chosen sensors. Empty when no chosen parameter has a valid value.
std::vector<RegOxSensorSection> regOxSensorSections(const ReportInput &input,
                                                    const ReportConfiguration &configuration);

struct RegOxComprehensiveReport {
    std::vector<RegOxSensorSection> sensors;
    EventKinds eventKinds;
    std::vector<ReportEvent> events;
};
std::optional<RegOxComprehensiveReport> regOxComprehensiveReport(const ReportInput &input,
                                                                 const ReportConfiguration &configuration);

struct BaselineTableEntry {
    QString podLabel;
    QString sensorLabel;
    std::optional<int> baselineValue{}; // absent, as the next three: the user set none
    std::optional<qint64> belowBaselineMs{};
    std::optional<int> aucLimit{};
    std::optional<double> auc{};
    int eventCount = 0;
};
struct RegOxSummaryReport {
    std::vector<RegOxSensorSection> sensors;
    std::vector<BaselineTableEntry> baselines{};
    std::vector<BinnedTimesSection> rso2Times{};
};
std::optional<RegOxSummaryReport> regOxSummaryReport(const ReportInput &input,
                                                     const ReportConfiguration &configuration);
