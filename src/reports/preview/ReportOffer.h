// What a recording offers to a report of one of its channels, and whether what was chosen finds anything
// there.
#pragma once

#include "model/ShownTrend.h"
#include "reports/configuration/ReportOptions.h"

// How short a stay may be that the position report leaves out.
struct PositionDuration {
    const char *label;
    int seconds;
};
inline constexpr PositionDuration POSITION_DURATIONS[] = {{"10 sec", 10},  {"30 sec", 30}, {"1 min", 60},
                                                          {"1.5 min", 90}, {"2 min", 120}, {"5 min", 300}};

struct ReportOffer {
    const Channel *channel;
    std::vector<const Parameter *> params{}; // with samples, in the channel's order
    std::chrono::milliseconds session{};
    TrendProtocol protocol = TrendProtocol::TAVREK;

    bool measures(int paramId) const;
    // Without any that it could tell about, a report is not listed.
    bool hasRequiredParams(const ReportOptions &report) const;
    // What the report lets people choose.
    std::vector<TimeInterval> intervalsOf(const ReportOptions &report) const;
    std::vector<const Parameter *> paramsOf(const ReportOptions &report) const;
};
ReportOffer offerOf(const ShownTrend &shown, const TrendWindow &window, const Channel &channel);

// Something of all that the report needs is chosen and was recorded.
bool hasContent(const ReportOptions &report, const ReportOffer &offer);

// Fits stored choices to the recording and to the setting. What finds nothing there is switched off.
void fitToRecording(ReportOptions &report, const ReportOffer &offer, ThresholdComparator threshold);

// For a report that finds nothing of what was chosen: the choices of a new library, where these do. False:
// they find nothing either, and the report is left as it was.
bool takeDefaults(ReportOptions &report, const ReportOffer &offer, ThresholdComparator threshold);

// As many as the report's choices make of it.
int countReports(const ReportOptions &report, const ReportOffer &offer);
