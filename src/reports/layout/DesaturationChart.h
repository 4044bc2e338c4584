// SpO₂ with the events that the user's rules found in it, for the reports of desaturations and of oximetry.
#pragma once

#include "reports/layout/TrendCharts.h"

QString limitText(const Limit &limit); // "< 89"
QString secondsText(int seconds);      // "30 seconds"

// What counts as an event, for people who read what was found.
QString baselineDefinition(const EventRule &rule); // of a rule against the mean
QString desaturationDefinition(const OximetryRules &rules, const ParamDisplay &spo2);

// As chartOf(), where the figures leave out what is drawn: the axis has room for all.
ReportChart chartWithArtifacts(const TrendSection &section, const ReportInput &input);

// The axis reaches a little below the line at the threshold.
ReportChart desaturationChart(const TrendSection &spo2, const RuleFindings &found, const Limit &threshold,
                              const ReportInput &input);

// Of low confidence or invalid; for charts beside figures that leave them out.
void addArtifacts(ReportChart &chart, const std::vector<ReportEvent> &artifacts);
