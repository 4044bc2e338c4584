// What the trend charts of all reports have in common: the figures above them, their Y range, and their
// events.
#pragma once

#include "reports/layout/LayReport.h"
#include "reports/painting/Charts.h"

// Highest, lowest and mean, beside "SpO₂ (%)".
ParamFigures figuresOf(const ParamStats &stats, const QString &prefix = {});

// The range that the user stored, or what the data need.
ValueRange yRangeOf(const ParamStats &stats, const ReportInput &input);

// A line in the parameter's colour.
ReportChart chartOf(const TrendSection &section, const ReportInput &input);

// By kind, in the order of the legend.
using EventSigns = std::vector<std::pair<EventKind, EventSign>>;
const EventSigns &alarmSigns();

// With the number of events. Notes alone are not counted: it would read as if there had been no alarms.
void addLegend(ReportChart &chart, const EventKinds &kinds, const EventSigns &signs = alarmSigns());
// Kinds without a sign are left out. What began before the span of the chart stands at its edge.
std::vector<ChartEvent> chartEvents(const std::vector<ReportEvent> &events, const EventSigns &signs,
                                    TimeRange span);
// Alarms and exceptions that belong to these parameters, and what belongs to none.
std::vector<ChartEvent> chartEvents(const std::vector<ReportEvent> &events, TimeRange span,
                                    const std::set<int> &paramIds);
