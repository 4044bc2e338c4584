/*
 * Lays the reports of single measurements: blood pressure with temperature, and temperature alone.
 * Tables of readings come first and are always laid; charts follow if their trends exist and the
 * configuration shows them. Both reports share the frame of readingsTable(), the charts of
 * spotChart() and the last step in layTrends(), which adds legends and spacing. Pressure has a
 * chart of its own, as it joins three trends on one axis.
 */
#include "reports/layout/EventTables.h"
#include "reports/layout/ReportLayouts.h"
#include "reports/layout/TrendCharts.h"
#include "trend/catalogue/Parameters.h"

#include <algorithm>
#include <cmath>

using TemperatureConstants::TEMP_ID;

namespace {

QString wholeText(double value)
{
    // Cuts the fraction off instead of rounding: 119.9 becomes 119.
    return valueText(std::trunc(value), 0);
}

// Kept as two texts because the table joins them with "/", while the chart's header gives each its
// own colour.
QStringList pressuresOf(const NiBPReading &reading)
{
    return {wholeText(reading.systolic), wholeText(reading.diastolic)};
}

QString eventsText(const std::vector<ReportEvent> &events)
{
    QStringList texts;
    for (const ReportEvent &event : events)
        texts += event.description;
    return texts.isEmpty() ? DASHES : texts.join(QStringLiteral(", "));
}

// Between "DATE" and "EVENT".
ReportTable readingsTable(const DateTimeFormatter &formatter, const QString &title,
                          const std::vector<std::pair<QString, double>> &columns)
{
    ReportTable table;
    table.title = title;
    table.header = QStringList{QStringLiteral("DATE")};
    table.columns = {{dateWidth(formatter)}};
    for (const auto &[header, width] : columns) {
        table.header += header;
        table.columns.push_back({width});
    }
    table.header += QStringLiteral("EVENT");
    table.columns.push_back({120});
    table.spec = {.topMargin = 2, .marginBetweenTitleAndTable = 3.6, .fillWidth = true};
    return table;
}

ReportTable pressureTable(const DateTimeFormatter &formatter, const std::vector<NiBPReading> &readings)
{
    ReportTable table = readingsTable(
        formatter, QStringLiteral("NiBP Events"),
        {{QStringLiteral("SYS/DIA"), 18}, {QStringLiteral("MAP"), 18}, {QStringLiteral("PR"), 18}});
    for (const NiBPReading &reading : readings)
        table.rows.push_back(
            {{formatter.fromMillis(reading.checkTimeMs), pressuresOf(reading).join(QLatin1Char('/')),
              wholeText(reading.map), wholeText(reading.pulseRate), eventsText(reading.events)}});
    return table;
}

ReportTable temperatureTable(const DateTimeFormatter &formatter, const Report &report,
                             const std::vector<TempReading> &readings,
                             const std::pair<QString, double> &column)
{
    const Parameter *param = report.input->findParam(report.configuration.channelId, TEMP_ID);
    ReportTable table = readingsTable(formatter, QStringLiteral("Temperature Events"), {column});
    for (const TempReading &reading : readings)
        table.rows.push_back(
            {{formatter.fromMillis(reading.checkTimeMs), valueText(reading.temp, param ? param->decimals : 1),
              eventsText(reading.events)}});
    return table;
}

ReportChart spotChart(const TrendSection &section, const std::vector<ReportEvent> &events,
                      const ReportInput &input)
{
    ReportChart chart = chartOf(section, input);
    // Replaces the layers made by chartOf(), as these values were measured one at a time. Header,
    // span and range stay.
    chart.layers = spotMeasurements(section.samples, section.stats.param.color);
    // Limited to events of this parameter, so one list of events can serve all the charts of a
    // report.
    chart.events = chartEvents(events, section.span, {section.stats.param.paramId});
    return chart;
}

// Systolic over diastolic pressure, and the mean one, in one chart.
ReportChart pressureChart(const NiBPTrendSection &trends, const std::vector<ReportEvent> &events,
                          const ReportInput &input)
{
    const ParamStats &systolic = trends.sysTrend.stats;
    const ParamStats &diastolic = trends.diaTrend.stats;
    ParamFigures ofMean = figuresOf(trends.mapTrend.stats);
    ofMean.figures.pop_back(); // nobody asks for the mean of means
    // Starts from the systolic trend, mainly for its span. Header, layers, range and events are
    // replaced below, since they would cover only one of the three pressures.
    ReportChart chart = chartOf(trends.sysTrend, input);
    chart.header = FiguresRow{
        {StackedFigures{QStringLiteral("NIBP (mmHg)\nby mean pressure"),
                        {QColor::fromRgb(systolic.param.color), QColor::fromRgb(diastolic.param.color)},
                        {{QStringLiteral("Highest"), pressuresOf(trends.highest)},
                         {QStringLiteral("Lowest"), pressuresOf(trends.lowest)}}},
         ofMean}};
    chart.layers.clear();
    std::vector<ValueRange> ranges;
    std::set<int> paramIds;
    // Gathers layers, ranges and ids in one pass, so that what is drawn, the axis and the events
    // cover the same three trends.
    for (const TrendSection *trend : {&trends.sysTrend, &trends.diaTrend, &trends.mapTrend}) {
        for (ChartSeries &series : spotMeasurements(trend->samples, trend->stats.param.color))
            chart.layers.push_back(std::move(series));
        ranges.push_back(yRangeOf(trend->stats, input));
        paramIds.insert(trend->stats.param.paramId);
    }
    // One range for all three, so that neither the systolic values at the top nor the diastolic
    // ones at the bottom leave the chart.
    chart.range = commonRange(ranges);
    chart.events = chartEvents(events, chart.span, paramIds);
    return chart;
}

// Takes the charts by value because it adds a legend to each before they are laid.
void layTrends(ReportPages &pages, const Report &report, std::vector<ReportChart> charts)
{
    constexpr double BELOW_TABLE = 3; // rows of figures bring room of their own
    if (!report.configuration.shows(ReportDisplayTypeEnum::TrendsAndNumbers))
        return;
    for (ReportChart &chart : charts)
        addLegend(chart, report.configuration.selectedEventKinds());
    // Only the first chart stands directly below a table. The room is added for a plain header
    // such as that of spotChart(), not for the row that pressureChart() makes. The test for empty
    // has to come first, as front() needs an element.
    if (!charts.empty() && std::holds_alternative<ParamFigures>(charts.front().header))
        pages.moveDown(BELOW_TABLE);
    layCharts(pages, charts);
}

} // namespace

void lay(ReportPages &pages, const Report &report, const NiBPTempReport &figures)
{
    layTable(pages, pressureTable(pages.formatter(), figures.pressureReadings));
    layTable(pages, temperatureTable(pages.formatter(), report, figures.temperatureReadings,
                                     {QStringLiteral("TEMP"), 15}));
    std::vector<ReportChart> charts;
    if (figures.nibpTrendSection)
        charts.push_back(pressureChart(*figures.nibpTrendSection, figures.events, *report.input));
    // The order here is the order on paper, after the pressure chart. A trend that is missing is
    // passed over without leaving a gap.
    for (const std::optional<TrendSection> &trend :
         {figures.tempTrendSection, figures.pulseRateTrendSection}) {
        if (trend)
            charts.push_back(spotChart(*trend, figures.events, *report.input));
    }
    layTrends(pages, report, std::move(charts));
}

void lay(ReportPages &pages, const Report &report, const TemperatureReport &figures)
{
    // Without a unit the space after "TEMP" would remain, so it is trimmed off.
    const QString header = (QStringLiteral("TEMP ") + figures.unit).trimmed();
    layTable(pages, temperatureTable(pages.formatter(), report, figures.temperatureReadings, {header, 17}));
    if (figures.tempTrendSection)
        layTrends(pages, report, {spotChart(*figures.tempTrendSection, figures.events, *report.input)});
}
