// What a sensor of regional oximetry measured, as charts: for its trends and for the comprehensive report.
#pragma once

#include "reports/layout/TrendCharts.h"

inline constexpr QColor AREA_COLOR(0xFF, 0x7D, 0x00); // of what lies below the limit

QString sensorName(const RegOxSensorSection &sensor); // "Pod 1 Sensor 2"

// `spacing` is that of the figures above the chart. Against the baseline and the limit that the user set.
// Nothing where rSO₂ was not chosen.
std::optional<ReportChart> rso2Chart(const RegOxSensorSection &sensor, const std::vector<ReportEvent> &events,
                                     FiguresRow::Spacing spacing, const LayoutOptions &options);

// The changes of haemoglobin in one chart. Nothing where none was chosen.
std::optional<ReportChart> haemoglobinChart(const RegOxSensorSection &sensor,
                                            const std::vector<ReportEvent> &events,
                                            FiguresRow::Spacing spacing, const LayoutOptions &options);
