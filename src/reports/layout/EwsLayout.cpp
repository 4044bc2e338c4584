/*
 * Lays the early warning scores as a chart and a table, each if the configuration shows it. Both
 * read the same list of readings, and an emergency is recognized by its score in one place,
 * isEmergency(), for axis, texts and colours alike. The chart sets its axis from the ordinary
 * scores first, and only then places the emergencies at its upper end.
 */
#include "reports/computation/ReportSeries.h"
#include "reports/layout/EventTables.h"
#include "reports/layout/ReportLayouts.h"
#include "reports/layout/TrendCharts.h"
#include "trend/catalogue/Channels.h"
#include "trend/catalogue/TrendEnums.h"

#include <map>

namespace {

// An emergency stands among the scores as a number far beyond them.
bool isEmergency(double score)
{
    // Compares whole numbers, so a fraction on the stored score does not matter. NaN equals
    // nothing and is therefore no emergency.
    return std::trunc(score) == static_cast<double>(EwsRiskEnum::EMERGENCY);
}

QString scoreText(double score)
{
    return isEmergency(score) ? label(EwsRiskEnum::EMERGENCY) : valueText(std::trunc(score), 0);
}

EwsRiskEnum riskOf(const EwsReading &reading)
{
    // The score is asked first, so an emergency counts as one even if its risk is missing.
    if (isEmergency(reading.score))
        return EwsRiskEnum::EMERGENCY;
    // NaN has to be caught before the cast, because turning it into an integer is undefined in
    // C++.
    return std::isnan(reading.risk) ? EwsRiskEnum::UNKNOWN
                                    : getByValue<EwsRiskEnum>(static_cast<qint64>(reading.risk));
}

ParamFigures scoreFigures(const ParamStats &stats)
{
    return {getChannelLabelForId(ChannelConstants::CHANNEL_EWS_ID),
            QColor::fromRgb(stats.param.color),
            {{QStringLiteral("HIGHEST"), scoreText(stats.highest)},
             {QStringLiteral("LOWEST"), scoreText(stats.lowest)}}};
}

// Dots have the colour of their risk. In an emergency the line goes to the top, at a bar of its own.
ReportChart chart(const EwsReport &figures, const ReportInput &input)
{
    // Emergencies are left out of the range, or their huge number would press the ordinary scores
    // flat against the bottom of the axis. The header still uses the stats of the whole trend.
    ValueStats plotted;
    for (const EwsReading &reading : figures.readings) {
        if (!isEmergency(reading.score))
            plotted.add(reading.score);
    }
    const ParamStats &stats = figures.scoreTrend->stats;
    ReportChart chart{.header = scoreFigures(stats),
                      .span = figures.scoreTrend->span,
                      .range = yRangeOf({plotted, stats.param}, input),
                      .decimals = stats.param.scale.decimals};

    std::vector<Sample> line;
    // One group for each colour, as a layer of dots has a single colour. Readings of different
    // risks with the same colour share a layer.
    std::map<quint32, std::vector<Sample>> dots; // by colour
    for (const EwsReading &reading : figures.readings) {
        const EwsRiskEnum risk = riskOf(reading);
        const quint32 color = getRiskColorByValue(static_cast<qint64>(risk));
        if (risk == EwsRiskEnum::EMERGENCY) {
            // Needs the range computed above. The reading keeps its place in the line but gets no
            // dot, since the bar marks it.
            line.push_back({reading.checkTimeMs, chart.range.high});
            chart.alertBars.push_back({reading.checkTimeMs, label(risk), QColor::fromRgb(color)});
        } else {
            line.push_back({reading.checkTimeMs, reading.score});
            dots[color].push_back(line.back());
        }
    }
    // From each result one series is kept: the first of this one for the line in the parameter's
    // colour, and the last of those below for the dots.
    chart.layers = {spotMeasurements({line}, stats.param.color).front()};
    for (const auto &[color, samples] : dots)
        chart.layers.push_back(spotMeasurements({samples}, color).back());
    return chart;
}

ReportTable table(const DateTimeFormatter &formatter, const std::vector<EwsReading> &readings)
{
    ReportTable table;
    table.header = QStringList{QStringLiteral("TIME"), QStringLiteral("EWS SCORE")};
    table.columns = {{dateWidth(formatter)}, {20}};
    for (const EwsReading &reading : readings)
        table.rows.push_back({{formatter.fromMillis(reading.checkTimeMs), scoreText(reading.score)}});
    return table;
}

} // namespace

void lay(ReportPages &pages, const Report &report, const EwsReport &figures)
{
    // chart() reads the score trend without asking whether it is there, so this test has to come
    // first. The table needs only the readings.
    if (report.configuration.shows(ReportDisplayTypeEnum::Trend) && figures.scoreTrend)
        layCharts(pages, {chart(figures, *report.input)});
    if (report.configuration.shows(ReportDisplayTypeEnum::Table))
        layTable(pages, table(pages.formatter(), figures.readings));
}
