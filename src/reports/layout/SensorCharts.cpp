/*
 * Builds the charts of one oximetry sensor: rSO₂ with the area below the user's limit, and the
 * changes of haemoglobin drawn together. Both start from chartOf for a single trend, then replace
 * its header, add or swap layers, and pick the events last, by the ids of the trends that were
 * found. A missing trend is skipped; there is no chart when rSO₂ itself, or every haemoglobin
 * trend, is missing.
 */
#include "reports/layout/SensorCharts.h"

#include "charts/AreaBelowLimit.h"
#include "trend/RegionalOximetry.h"

using enum RegOxKind;

namespace {

constexpr QColor AREA_COLOR(0xFF, 0x7D, 0x00); // of what lies below the limit

// Keeps the order of `kinds`, which becomes the order of the figures above the chart.
std::vector<const RegOxTrend *> findTrends(const RegOxSensorSection &sensor,
                                           std::initializer_list<RegOxKind> kinds)
{
    std::vector<const RegOxTrend *> trends;
    for (const RegOxKind kind : kinds) {
        if (const RegOxTrend *trend = sensor.find(kind))
            trends.push_back(trend);
    }
    return trends;
}

std::set<int> idsOf(const std::vector<const RegOxTrend *> &trends)
{
    std::set<int> ids;
    for (const RegOxTrend *trend : trends)
        ids.insert(trend->section.stats.param.paramId);
    return ids;
}

ChartSeries areaBelow(const SampleRuns &samples, int limit)
{
    ChartSeries area = areaBelowLimit(samples, limit);
    area.color = AREA_COLOR.rgb();
    area.opacity = 0.4;
    return area;
}

} // namespace

QString sensorName(const RegOxSensorSection &sensor)
{
    return sensor.podLabel + QLatin1Char(' ') + sensor.sensorLabel;
}

ParamFigures figuresOf(const RegOxTrend &trend, const QString &label)
{
    // The overload for plain statistics also sets a label, which the next line replaces.
    ParamFigures figures = figuresOf(trend.section.stats);
    figures.label = trend.isBaselineRecalculated ? label + QStringLiteral("\n(recalculated)") : label;
    return figures;
}

std::optional<PlainFigure> areaFigure(const RegOxTrend &trend)
{
    if (!trend.aucLimit)
        return std::nullopt;
    // Only %1 is replaced, so a limit of 50 reads "below 50%".
    return PlainFigure{QStringLiteral("AUC\nbelow %1%").arg(*trend.aucLimit), AREA_COLOR,
                       valueText(trend.aucValue, 0), AREA_UNIT};
}

std::optional<ReportChart> rso2Chart(const RegOxSensorSection &sensor, const std::vector<ReportEvent> &events,
                                     FiguresRow::Spacing spacing, const ReportInput &input)
{
    constexpr QColor BASELINE(0x94, 0xE9, 0x02);
    const RegOxTrend *rso2 = sensor.find(RSO2);
    if (!rso2)
        return std::nullopt;
    const std::vector<const RegOxTrend *> trends =
        findTrends(sensor, {RSO2, RSO2_BASELINE_DELTA, SPO2_RSO2_DELTA});
    ReportChart chart = chartOf(rso2->section, input);
    FiguresRow header{{}, sensorName(sensor), spacing};
    for (const RegOxTrend *trend : trends) {
        const ParamDisplay &param = trend->section.stats.param;
        header.items.emplace_back(figuresOf(*trend, labelWithUnit(param.label, param.unit)));
    }
    if (std::optional<PlainFigure> area = areaFigure(*rso2)) {
        header.items.emplace_back(std::move(*area));
        // areaFigure gives a figure only when aucLimit is set, so the limit can be dereferenced
        // here. The area goes in front of the line that chartOf put into the layers.
        chart.layers.insert(chart.layers.begin(), areaBelow(rso2->section.samples, *rso2->aucLimit));
        chart.alertLines.push_back({double(*rso2->aucLimit), AREA_COLOR, false});
    }
    if (rso2->baselineValue)
        chart.alertLines.push_back({double(*rso2->baselineValue), BASELINE, false});
    chart.header = std::move(header);
    // The ids of the deltas count too: their alarms are marked here although only their figures
    // are shown.
    chart.events = chartEvents(events, chart.span, idsOf(trends));
    return chart;
}

std::optional<ReportChart> haemoglobinChart(const RegOxSensorSection &sensor,
                                            const std::vector<ReportEvent> &events,
                                            FiguresRow::Spacing spacing, const ReportInput &input)
{
    const std::vector<const RegOxTrend *> trends = findTrends(sensor, {DELTA_CHB, DELTA_O2HB, DELTA_HHB});
    if (trends.empty())
        return std::nullopt;
    // The first trend found lends its span and decimals to the whole chart; its range and layers
    // are replaced below.
    ReportChart chart = chartOf(trends.front()->section, input);
    FiguresRow header{{}, sensorName(sensor), spacing};
    std::vector<ValueRange> ranges;
    // The loop adds the line of the first trend along with the others; without this it would be
    // there twice.
    chart.layers.clear();
    for (const RegOxTrend *trend : trends) {
        const ReportChart own = chartOf(trend->section, input);
        header.items.emplace_back(figuresOf(trend->section.stats));
        ranges.push_back(own.range);
        // chartOf makes exactly one layer for a trend.
        chart.layers.push_back(own.layers.front());
    }
    chart.header = std::move(header);
    chart.range = commonRange(ranges);
    chart.events = chartEvents(events, chart.span, idsOf(trends));
    return chart;
}
