/*
 * Keeps the charts of a channel as rows of a list model, sorted by their place among all of the
 * channel's charts, with a second list for those put aside. The constructor makes the rows without
 * data; filled() computes range, lines, figures and details through the functions of the chart's
 * kind. Signals of the recording and of the Y ranges lead to update(), which refills the rows or,
 * while the tab is hidden, marks them outdated for setShown(). Charts put aside are not refilled
 * until bringBack() returns them. Both lists must stay sorted by place, as insert positions come
 * from a binary search.
 */
#include "trendview/ChannelCharts.h"

#include "foundation/NumberText.h"
#include "trendview/charts/ChartParts.h"

#include <cmath>

namespace {

QVariantList toVariants(const std::vector<ChartFigure> &figures)
{
    QVariantList values;
    for (const ChartFigure &figure : figures)
        values += QVariant::fromValue(figure);
    return values;
}

// From top to bottom.
QStringList axisTexts(const ChartRow &row)
{
    if (row.chart.kind == ChartKindEnum::Position)
        return {QStringLiteral("R"), QStringLiteral("S"), QStringLiteral("L")};
    const Parameter &param = row.chart.main();
    // A range of 0 to 25 without decimals has its middle at 12.5, which gets one decimal more; 50
    // out of 0 to 100 goes through valueText(). The 1e-9 absorbs floating-point noise.
    const auto text = [&param](double value) {
        // The middle may lie between two values, and a rounded number would stand beside its own.
        const bool isBetween = std::abs(value - roundedTo(value, param.decimals)) > 1e-9;
        return isBetween ? formatNumber(value, param.decimals + 1) : valueText(param, value);
    };
    return {text(row.range.high), text((row.range.low + row.range.high) / 2), text(row.range.low)};
}

// The first chart has the lowest place, since putAside() collects from sorted rows.
int placeOf(const ChartsAside &aside)
{
    return aside.charts.front().place;
}

} // namespace

const ListRole<ChartRow> ChannelCharts::ROLES[] = {
    {"kind", [](const ChartRow &row) { return QVariant(static_cast<int>(row.chart.kind)); }},
    role<&ChartRow::series>("series"),
    {"figures", [](const ChartRow &row) { return QVariant(toVariants(row.figures)); }},
    {"low", [](const ChartRow &row) { return QVariant(row.range.low); }},
    {"high", [](const ChartRow &row) { return QVariant(row.range.high); }},
    role<&ChartRow::details>("details"),
    role<&ChartRow::eventLines>("eventLines"),
    {"axisTexts", [](const ChartRow &row) { return QVariant(axisTexts(row)); }},
    {"name", [](const ChartRow &row) { return QVariant(row.chart.name()); }},
    {"color", [](const ChartRow &row) { return QVariant(colorText(row.chart.main().color)); }},
    role<&ChartRow::overview>("overview"),
};

const ListRole<ChartsAside> ChannelCharts::ASIDE_ROLES[] = {
    role<&ChartsAside::name>("name"),
    role<&ChartsAside::color>("color"),
};

ChannelCharts::ChannelCharts(const Channel &channel, const ShownRecording &recording, TrendYRanges &yRanges)
    : RoleListModel(ROLES), m_channelId(channel.id), m_recording(recording), m_yRanges(yRanges),
      m_aside(ASIDE_ROLES)
{
    std::vector<ChartRow> rows;
    // The size is read before the row goes in, so places count 0, 1, 2.
    for (Chart &chart : chartsOf(channel))
        rows.push_back({std::move(chart), static_cast<int>(rows.size())});
    setRows(std::move(rows));
    connect(&recording, &ShownRecording::contentChanged, this, &ChannelCharts::update);
    connect(&recording, &ShownRecording::spanRested, this, &ChannelCharts::update);
    connect(&yRanges, &TrendYRanges::changed, this, &ChannelCharts::update);
}

ChartRow ChannelCharts::filled(ChartRow row) const
{
    const ChartFunctions &functions = functionsOf(row.chart.kind);
    row.range = m_yRanges.rangeOf(row.chart);
    row.series = functions.series(row.chart, m_recording, row.range);
    // A kind without an overview of its own reuses its normal lines there.
    row.overview = functions.overview ? functions.overview(row.chart, m_recording) : row.series;
    row.eventLines = {eventLinesOf(row.chart, m_recording)};
    row.figures = functions.figures(row.chart, m_recording);
    if (functions.details)
        row.details = functions.details(row.chart, m_recording);
    return row;
}

void ChannelCharts::setShown(bool isShown)
{
    // Set first, because update() returns early while this is false.
    m_isShown = isShown;
    if (m_isOutdated)
        update();
}

void ChannelCharts::update()
{
    m_isOutdated = !m_isShown;
    if (!m_isShown || !m_recording.isOpen())
        return;
    for (int i = 0; i < rowCount(); ++i)
        replaceRow(i, filled(rows()[i]));
}

QString ChannelCharts::valuesAt(int row, double ms, bool withEvents) const
{
    if (!isRow(row) || !m_recording.isOpen())
        return {};
    const Chart &chart = rows()[row].chart;
    QStringList lines = functionsOf(chart.kind).valuesAt(chart, m_recording, std::llround(ms));
    if (withEvents)
        lines += eventsAt(chart, m_recording, std::llround(ms));
    return lines.join(QLatin1Char('\n'));
}

bool ChannelCharts::shows(int row, int paramId) const
{
    return isRow(row) && std::ranges::find(rows()[row].chart.members, paramId, &Parameter::id) !=
                             rows()[row].chart.members.end();
}

std::vector<int> ChannelCharts::rowsWith(int row) const
{
    // The row must exist; callers check that first. Charts belong together when they point to the
    // same sensor object, and the indexes come out ascending.
    const RegOxSensor *sensor = rows()[row].chart.sensor;
    if (!sensor)
        return {row};
    std::vector<int> together;
    for (int i = 0; i < rowCount(); ++i) {
        if (rows()[i].chart.sensor == sensor)
            together.push_back(i);
    }
    return together;
}

bool ChannelCharts::canPutAside(int row) const
{
    // With four charts, three of them from one sensor, the three may go (3 < 4), but then the last
    // may not (1 < 1).
    return isRow(row) && rowsWith(row).size() < rows().size();
}

void ChannelCharts::putAside(int row)
{
    if (!canPutAside(row))
        return;
    const std::vector<int> together = rowsWith(row);
    const Chart &chart = rows()[row].chart;
    // Name, colour and the copies below are taken before erasing, as chart refers into rows().
    ChartsAside cell{chart.sensor ? QStringLiteral("SENSOR %1").arg(chart.sensor->number) : chart.name(),
                     colorText(chart.sensor ? COLOR_WHITE : chart.main().color)};
    for (const int i : together)
        cell.charts.push_back(rows()[i]);
    // From the back, so that the remaining indexes stay right: erasing row 1 first would turn row
    // 2 into row 1.
    for (auto i = together.rbegin(); i != together.rend(); ++i)
        eraseRow(*i);
    const auto behind = std::ranges::upper_bound(m_aside.rows(), placeOf(cell), {}, placeOf);
    m_aside.insertAt(static_cast<int>(behind - m_aside.rows().begin()), {std::move(cell)});
}

void ChannelCharts::bringBack(int index)
{
    if (!m_aside.isRow(index))
        return;
    // A copy, because eraseRow() removes the original.
    const std::vector<ChartRow> charts = m_aside.rows()[index].charts;
    m_aside.eraseRow(index);
    for (const ChartRow &chart : charts) {
        // Searched anew for each chart, since the previous insert moved the rows behind it.
        const auto behind = std::ranges::upper_bound(rows(), chart.place, {}, &ChartRow::place);
        insertAt(static_cast<int>(behind - rows().begin()), {filled(chart)}); // it was cut meanwhile
    }
}

std::vector<YRangeSetting> ChannelCharts::yRanges() const
{
    std::vector<YRangeSetting> ranges;
    for (const ChartRow &row : rows()) {
        // The axis of a Position chart carries the letters R, S and L, so there are no numbers to
        // set.
        if (row.chart.kind != ChartKindEnum::Position)
            ranges.push_back(m_yRanges.settingOf(row.chart));
    }
    return ranges;
}

YRangeSetting ChannelCharts::yRangeOf(int row) const
{
    return isRow(row) ? m_yRanges.settingOf(rows()[row].chart) : YRangeSetting();
}

void ChannelCharts::setYRange(int row, double low, double high)
{
    if (isRow(row))
        m_yRanges.store(rows()[row].chart, {low, high});
}
