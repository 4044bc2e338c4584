/*
 * Lays out the two regional oximetry reports. The summary report gives the figures of each sensor,
 * then the baseline table, the times in ranges and a histogram, the last three as the
 * configuration asks. The comprehensive report consists of rSO2 charts alone. Times table and
 * histogram are built from the same binned sections, which both expect in ascending order of
 * value.
 */
#include "foundation/DurationText.h"
#include "reports/layout/ReportLayouts.h"
#include "reports/layout/SensorCharts.h"
#include "reports/painting/Histograms.h"
#include "trend/RegionalOximetry.h"

#include <algorithm>
#include <cmath>

namespace {

// Three parameters to a row.
void laySensor(ReportPages &pages, const RegOxSensorSection &sensor)
{
    // Seven trends make rows of 3, 3 and 1. The sensor's name goes to the first row only, and
    // later rows get an empty one.
    constexpr size_t IN_ROW = 3;
    std::vector<FiguresRow> rows;
    std::optional<PlainFigure> area;
    for (const RegOxTrend &trend : sensor.trends) {
        if (rows.empty() || rows.back().items.size() == IN_ROW)
            rows.push_back({{}, rows.empty() ? sensorName(sensor) : QString()});
        rows.back().items.emplace_back(figuresOf(trend, trend.section.stats.param.label));
        // If several trends have an area figure, the last one is kept.
        if (std::optional<PlainFigure> below = areaFigure(trend))
            area = std::move(below);
    }
    // Added after the loop so that it does not count towards the three in a row; the first row can
    // thus hold four figures. An area is found only after a row was begun, so rows.front() exists
    // here.
    if (area)
        rows.front().items.emplace_back(*area);
    // The rows of a sensor are laid as one block, so that its name is not parted from its later
    // figures by a page break.
    pages.keepWhole([&](bool) {
        for (const FiguresRow &row : rows)
            layFigures(pages, row);
    });
}

// A column for each sensor.
ReportTable baselineTable(const std::vector<BaselineTableEntry> &entries)
{
    const auto percentText = [](std::optional<int> percent) {
        return percent ? QStringLiteral("%1%").arg(*percent) : DASHES;
    };
    ReportTable table;
    table.title = QStringLiteral("Baseline Summary");
    // The empty heading belongs to the column of row labels; the sensors' headings are appended
    // after it.
    table.header = QStringList{QString()};
    table.columns = {{40}};
    table.spec = {.topMargin = 2, .fillWidth = true};
    table.rows = {{{QStringLiteral("Baseline Value")}},
                  {{QStringLiteral("Time below baseline")}},
                  {{QStringLiteral("AUC Limit")}},
                  {{QStringLiteral("AUC (%1)").arg(AREA_UNIT)}},
                  {{QStringLiteral("Events")}}};
    for (const BaselineTableEntry &entry : entries) {
        table.header += QStringLiteral("%1 - %2").arg(entry.podLabel, entry.sensorLabel);
        table.columns.push_back({25});
        // The cells are matched to the rows by index, so they must stand in the order of
        // table.rows above. A new row needs a new cell at the same place, or the loop below reads
        // past this array.
        const QString cells[] = {
            percentText(entry.baselineValue),
            entry.belowBaselineMs ? durationWithDays(*entry.belowBaselineMs / 1000) : DASHES,
            percentText(entry.aucLimit), valueText(entry.auc, 0), QString::number(entry.eventCount)};
        for (size_t i = 0; i < table.rows.size(); ++i)
            table.rows[i].cells += cells[i];
    }
    return table;
}

// A range begins at its lower end; the next one has the upper.
QString rangeText(const BinValue &bin, const BinValue &highest)
{
    // The lowest range has no lower end and is worded by its upper one. The highest is recognised
    // by its address, not its value, so both arguments must refer to elements of the same vector
    // and not to copies. Between them, 60 up to 70 reads "60 - 69", because 70 belongs to the next
    // range.
    if (std::isinf(bin.binLow))
        return QStringLiteral("<%1").arg(bin.binHigh);
    return &bin == &highest ? QStringLiteral("≥%1").arg(bin.binLow)
                            : QStringLiteral("%1 - %2").arg(bin.binLow).arg(bin.binHigh - 1);
}

TableGroup timesInRanges(const std::vector<BinnedTimesSection> &sections)
{
    TableGroup group{
        .title = {},
        .header = {QStringLiteral("Value"), QStringLiteral("Time")},
        .columns = {{.width = 17, .height = 3.6, .textAlignment = Qt::AlignRight | Qt::AlignBottom},
                    {.width = 15, .height = 3.6}}};
    for (const BinnedTimesSection &section : sections) {
        const ParamDisplay &param = section.param;
        const std::vector<BinValue> &bins = section.binnedValues;
        TableGroup::Member table{QStringLiteral("%1 %2 %3").arg(param.sensorLabel, param.label, param.unit)};
        // Runs backwards to put the highest range at the top. With no bins the loop body is not
        // entered, so bins.back() is not called on an empty vector. The values are seconds, and
        // zero is shown as dashes.
        for (auto bin = bins.rbegin(); bin != bins.rend(); ++bin)
            table.rows.push_back(
                {{rangeText(*bin, bins.back()),
                  bin->value > 0 ? durationOnClock(static_cast<qint64>(bin->value)) : DASHES}});
        group.tables.push_back(std::move(table));
    }
    return group;
}

SensorHistogram histogram(const std::vector<BinnedTimesSection> &sections)
{
    SensorHistogram histogram{QStringLiteral("rSO2 Range"), {}, 0};
    for (const BinnedTimesSection &section : sections) {
        const ParamDisplay &param = section.param;
        SensorHistogram::Sensor sensor{shortSensorLabel(param.podLabel, param.sensorLabel, param.label), {}};
        // An infinite lower end cannot be drawn, so the lowest bar begins at the lower limit of
        // the parameter's scale.
        for (const BinValue &bin : section.binnedValues)
            sensor.bars.push_back({{std::max(bin.binLow, param.scale.limits.low), bin.binHigh}, bin.value});
        // The ranges are shared by all sensors and come from the first one that has bars; later
        // sensors need the same bins to fit them.
        if (histogram.ranges.empty())
            std::ranges::transform(sensor.bars, std::back_inserter(histogram.ranges), &HistogramBar::values);
        // One common height for all sensors, the largest value of any section rounded up, keeps
        // their bars comparable.
        histogram.highest = std::max(histogram.highest, std::ceil(section.maxBinValue()));
        histogram.sensors.push_back(std::move(sensor));
    }
    return histogram;
}

} // namespace

void lay(ReportPages &pages, const Report &report, const RegOxSummaryReport &figures)
{
    for (const RegOxSensorSection &sensor : figures.sensors)
        laySensor(pages, sensor);
    if (report.configuration.shows(ReportDisplayTypeEnum::BaselineTable))
        layTable(pages, baselineTable(figures.baselines));
    if (report.configuration.shows(ReportDisplayTypeEnum::Table))
        layTableGroup(pages, timesInRanges(figures.rso2Times));
    if (report.configuration.shows(ReportDisplayTypeEnum::Histogram))
        layHistogram(pages, histogram(figures.rso2Times));
}

void lay(ReportPages &pages, const Report &report, const RegOxComprehensiveReport &figures)
{
    if (!report.configuration.shows(ReportDisplayTypeEnum::TrendsAndNumbers))
        return;
    std::vector<ReportChart> charts;
    for (const RegOxSensorSection &sensor : figures.sensors) {
        // A sensor may yield no chart and is then passed over. The legend is added before the
        // chart is moved into the vector, as it is not to be used after that.
        if (auto chart = rso2Chart(sensor, figures.events, FiguresRow::Spacing::Wide, *report.input)) {
            addLegend(*chart, figures.eventKinds);
            charts.push_back(std::move(*chart));
        }
    }
    layCharts(pages, charts);
}
