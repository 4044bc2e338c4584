#include "trendview/ChannelCharts.h"

namespace {

QVariantList toVariants(const std::vector<ChartFigure> &figures)
{
    QVariantList values;
    for (const ChartFigure &figure : figures)
        values += QVariant::fromValue(figure);
    return values;
}

} // namespace

const ListRole<ChartRow> ChannelCharts::ROLES[] = {
    {ROW_COUNT_ROLE + 1, "kind",
     [](const ChartRow &row) { return QVariant(static_cast<int>(row.chart.kind)); }},
    {ROW_COUNT_ROLE + 2, "series", [](const ChartRow &row) { return QVariant::fromValue(row.series); }},
    {ROW_COUNT_ROLE + 3, "figures", [](const ChartRow &row) { return QVariant(toVariants(row.figures)); }},
    {ROW_COUNT_ROLE + 4, "low", [](const ChartRow &row) { return QVariant(row.range.low); }},
    {ROW_COUNT_ROLE + 5, "high", [](const ChartRow &row) { return QVariant(row.range.high); }},
};

ChannelCharts::ChannelCharts(const ChannelVM &channel, const ShownRecording &recording)
    : RoleListModel(ROLES), m_channelUUID(channel.uuid), m_recording(recording)
{
    std::vector<ChartRow> rows;
    for (Chart &chart : chartsOf(channel)) {
        const ParamVM &param = chart.main();
        rows.push_back({std::move(chart), {param.trendViewMin, param.trendViewMax}});
    }
    setRows(std::move(rows));
    update();
    connect(&recording, &ShownRecording::contentChanged, this, &ChannelCharts::update);
    connect(&recording, &ShownRecording::spanRested, this, &ChannelCharts::update);
}

void ChannelCharts::update()
{
    if (!m_recording.isOpen())
        return;
    for (int i = 0; i < rowCount(); ++i) {
        ChartRow row = rows()[i];
        const ChartFunctions &functions = functionsOf(row.chart.kind);
        row.series = functions.series(row.chart, m_recording, row.range);
        row.figures = functions.figures(row.chart, m_recording);
        replaceRow(i, std::move(row));
    }
}

QString ChannelCharts::valuesAt(int row, double ms) const
{
    if (!isRow(row))
        return {};
    const Chart &chart = rows()[row].chart;
    return functionsOf(chart.kind).valuesAt(chart, m_recording, std::llround(ms)).join(QLatin1Char('\n'));
}
