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
    return std::trunc(score) == static_cast<double>(EwsRiskEnum::EMERGENCY);
}

QString scoreText(double score)
{
    return isEmergency(score) ? label(EwsRiskEnum::EMERGENCY) : valueText(std::trunc(score), 0);
}

std::map<qint64, double> risksByTime(const TrendSection &risks)
{
    std::map<qint64, double> byTime;
    for (const std::span<const Sample> run : risks.samples) {
        for (const Sample &risk : run)
            byTime[risk.ms] = risk.value;
    }
    return byTime;
}

// Dots have the colour of their risk. In an emergency the line goes to the top, at a bar of its own.
ReportChart chart(const TrendSection &scores, const std::map<qint64, double> &risks,
                  const LayoutOptions &options)
{
    const auto riskOf = [&risks](const Sample &score) {
        const auto risk = risks.find(score.ms);
        if (isEmergency(score.value) || (risk != risks.end() && isEmergency(risk->second)))
            return EwsRiskEnum::EMERGENCY;
        return risk == risks.end() ? EwsRiskEnum::UNKNOWN
                                   : getByValue<EwsRiskEnum>(static_cast<qint64>(risk->second));
    };
    std::map<EwsRiskEnum, std::vector<Sample>> byRisk;
    SeriesStats known;
    for (const std::span<const Sample> run : scores.samples) {
        for (const Sample &score : run) {
            const EwsRiskEnum risk = riskOf(score);
            byRisk[risk].push_back(score);
            if (risk != EwsRiskEnum::EMERGENCY)
                known.add(score.value);
        }
    }

    const ParamStats &stats = scores.stats;
    ReportChart chart{.header = ParamFigures{getChannelLabelForUUID(ChannelConstants::CHANNEL_EWS_UUID),
                                             QColor::fromRgb(stats.param.color),
                                             {{QStringLiteral("HIGHEST"), scoreText(stats.highest)},
                                              {QStringLiteral("LOWEST"), scoreText(stats.lowest)}}},
                      .span = scores.span,
                      .range = yRangeOf({stats.param, known.lowest, known.highest, known.average()}, options),
                      .decimals = stats.param.numDecimalPoints};

    std::vector<Sample> line;
    for (const std::span<const Sample> run : scores.samples) {
        for (const Sample &score : run)
            line.push_back(
                {score.ms, riskOf(score) == EwsRiskEnum::EMERGENCY ? chart.range.high : score.value});
    }
    chart.layers = {spotMeasurements({line}, stats.param.color).front()};
    for (const auto &[risk, samples] : byRisk) {
        const quint32 color = getRiskColorByValue(static_cast<qint64>(risk));
        if (risk != EwsRiskEnum::EMERGENCY) {
            chart.layers.push_back(spotMeasurements({samples}, color).back());
            continue;
        }
        for (const Sample &score : samples)
            chart.alertBars.push_back({score.ms, label(risk), QColor::fromRgb(color)});
    }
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

void lay(ReportPages &pages, const Report &, const EwsReport &figures, const LayoutOptions &options)
{
    if (const std::optional<EwsTrendSection> &trend = figures.trendSection; trend && trend->scoreTrend) {
        const auto risks = trend->riskTrend ? risksByTime(*trend->riskTrend) : std::map<qint64, double>();
        layCharts(pages, {chart(*trend->scoreTrend, risks, options)});
    }
    layTable(pages, table(pages.formatter(), figures.events));
}
