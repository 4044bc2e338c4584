/*
 * Offers the fields of each spot check chart to QML under role names, all from one table that the
 * row model reads.
 */
#include "sessionrecords/SpotCheckChartList.h"

#include "ui/ChartLines.h"

#include <QColor>

// Each role needs an offset of its own from ROW_COUNT_ROLE, or two fields would share an id. The
// colour goes through QColor(QRgb), which ignores the alpha bits: the default 0xFFFFFF has none
// set and still comes out as opaque white.
const ListRole<SpotCheckChart> SpotCheckChartList::ROLES[] = {
    {ROW_COUNT_ROLE + 1, "channelLabel",
     [](const SpotCheckChart &chart) { return QVariant(chart.channelLabel); }},
    {ROW_COUNT_ROLE + 2, "label", [](const SpotCheckChart &chart) { return QVariant(chart.label); }},
    {ROW_COUNT_ROLE + 3, "unit", [](const SpotCheckChart &chart) { return QVariant(chart.unit); }},
    {ROW_COUNT_ROLE + 4, "color",
     [](const SpotCheckChart &chart) { return QVariant(QColor(QRgb(chart.color))); }},
    {ROW_COUNT_ROLE + 5, "low", [](const SpotCheckChart &chart) { return QVariant(chart.range.low); }},
    {ROW_COUNT_ROLE + 6, "high", [](const SpotCheckChart &chart) { return QVariant(chart.range.high); }},
    {ROW_COUNT_ROLE + 7, "series",
     [](const SpotCheckChart &chart) { return QVariant::fromValue(chart.series); }},
};

SpotCheckChartList::SpotCheckChartList() : RoleListModel(ROLES) {}
