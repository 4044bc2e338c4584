// What a sensor of regional oximetry measured, as charts: for its trends and for the comprehensive report.
#pragma once

#include "reports/layout/TrendCharts.h"

QString sensorName(const RegOxSensorSection &sensor); // "Pod 1 Sensor 2"

// Highest, lowest and mean. The label tells, too, when the change is that from the user's own baseline.
ParamFigures figuresOf(const RegOxTrend &trend, const QString &label);
// Of rSO₂ below the limit, in AREA_UNIT. Nothing where the user set none.
std::optional<PlainFigure> areaFigure(const RegOxTrend &trend);

// `spacing` is that of the figures above the chart. Against the baseline and the limit that the user set.
// Nothing where rSO₂ was not chosen.
std::optional<ReportChart> rso2Chart(const RegOxSensorSection &sensor, const std::vector<ReportEvent> &events,
                                     FiguresRow::Spacing spacing, const ReportInput &input);

// The changes of haemoglobin in one chart. Nothing where none was chosen.
std::optional<ReportChart> haemoglobinChart(const RegOxSensorSection &sensor,
                                            const std::vector<ReportEvent> &events,
                                            FiguresRow::Spacing spacing, const ReportInput &input);
