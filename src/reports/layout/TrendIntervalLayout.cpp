/*
 * Lays out the trend charts of a report, interval by interval. Each drawn trend is visited by
 * SliceCharts, which makes a line chart for a single parameter, blocks for a pair of gas values,
 * or up to two charts for an oximetry sensor. The visitor gathers the charts of all slices of an
 * interval, and its events must be those of the current slice before a trend is visited. Legends
 * are added after the last slice, then the charts go to the pages together.
 */
#include "charts/GasBlocks.h"
#include "reports/layout/ReportLayouts.h"
#include "reports/layout/SensorCharts.h"
#include "trend/catalogue/Channels.h"
#include "trend/catalogue/Parameters.h"

#include <algorithm>

using namespace CapnographyConstants;

namespace {

struct Gas {
    int expiredId;
    const char *name;
};
// Looked up by the expired parameter; its name stands for the inspired one as well.
constexpr Gas GASES[] = {{ETCO2_ID, "CO₂"},     {ETO2_ID, "O₂"},   {ETN2O_ID, "N₂O"}, {ETAA1_ID, "Agent 1"},
                         {ETAA2_ID, "Agent 2"}, {ETSEV_ID, "SEV"}, {ETISO_ID, "ISO"}, {ETDES_ID, "DES"},
                         {ETHAL_ID, "HAL"},     {ETENF_ID, "ENF"}};

QString gasName(int expiredId)
{
    const auto *gas = std::ranges::find(GASES, expiredId, &Gas::expiredId);
    return gas == std::end(GASES) ? QString() : QString::fromUtf8(gas->name);
}

// Makes the charts of a slice.
struct SliceCharts {
    const ReportInput &input;
    bool isCapnography;
    std::vector<ReportEvent> events{};
    std::vector<ReportChart> charts{};

    void operator()(const TrendSection &section)
    {
        ReportChart chart = chartOf(section, input);
        if (isCapnography) // like the pairs beside it
            chart.header = FiguresRow{{figuresOf(section.stats)}, {}, FiguresRow::Spacing::Tight};
        add(std::move(chart), {section.stats.param.paramId});
    }

    void operator()(const TrendGroupSection &pair)
    {
        const ParamDisplay &lower = pair.lower.stats.param;
        const ParamDisplay &higher = pair.higher.stats.param;
        // In a pair, the parameter that screens list first is taken as the expired one. Which of
        // the two has the lower values is a separate matter, used for the blocks below.
        const bool isLowerExpired = lower.orderIndex < higher.orderIndex;
        const ParamStats &expired = isLowerExpired ? pair.lower.stats : pair.higher.stats;
        const ParamStats &inspired = isLowerExpired ? pair.higher.stats : pair.lower.stats;
        ParamFigures first = figuresOf(expired, QStringLiteral("Et "));
        ParamFigures second = figuresOf(inspired, QStringLiteral("Fi "));
        // The gas is named once for both rows, such as "CO₂ (mmHg)"; the prefixes "Et" and "Fi"
        // tell them apart.
        first.label = labelWithUnit(gasName(expired.param.paramId), lower.unit);
        second.label.clear();
        first.color = second.color = QColor::fromRgb(higher.color); // as the line

        ReportChart chart = chartOf(pair.lower, input);
        chart.header = FiguresRow{{first, second}, {}, FiguresRow::Spacing::Tight};
        // The range from chartOf covers the lower parameter alone; the blocks reach up to the
        // higher one.
        chart.range = commonRange({chart.range, yRangeOf(pair.higher.stats, input)});
        // Replaces the line that chartOf made by the blocks between the two trends.
        chart.layers = {
            gasBlocks(pair.higher.samples, pair.lower.samples, chart.span, PLOT_DOTS, PLOT_DOTS / 75)};
        chart.layers.front().color = higher.color;
        add(std::move(chart), {lower.paramId, higher.paramId});
    }

    void operator()(const RegOxSensorSection &sensor)
    {
        // These functions choose their own events, so their charts do not go through add. A sensor
        // without the trends in question adds nothing.
        for (const auto chartOfSensor : {rso2Chart, haemoglobinChart}) {
            if (auto chart = chartOfSensor(sensor, events, FiguresRow::Spacing::Tight, input))
                charts.push_back(std::move(*chart));
        }
    }

    void add(ReportChart chart, const std::set<int> &paramIds)
    {
        chart.events = chartEvents(events, chart.span, paramIds);
        charts.push_back(std::move(chart));
    }
};

} // namespace

void lay(ReportPages &pages, const Report &report, const TrendIntervalReport &figures)
{
    const int channelId = report.configuration.channelId;
    const EventKinds kinds = report.configuration.selectedEventKinds();
    for (const TrendIntervalSections &interval : figures.timeIntervals) {
        // The first interval goes on the page that is already there.
        if (&interval != &figures.timeIntervals.front())
            pages.newPage(titleWithChannel(label(interval.interval), report));
        SliceCharts all{*report.input, channelId == ChannelConstants::CHANNEL_CAPNOGRAPHY_ID};
        for (const TrendSlice &slice : interval.slices) {
            // Remembers where the charts of this slice begin. An index stays right while the
            // vector grows; a reference might not.
            const size_t first = all.charts.size();
            all.events = slice.events;
            for (const DrawnTrend &section : slice.sections)
                std::visit(all, section);
            // A slice without charts has no first chart to mark.
            if (first == all.charts.size())
                continue;
            all.charts[first].beginsInterval = true;
            all.charts[first].repeatsLegend = channelId == ChannelConstants::CHANNEL_REGOX_ID;
        }
        for (ReportChart &chart : all.charts) {
            addLegend(chart, kinds);
            // addLegend sets eventCount, so this entry can only be decided after that call.
            if (channelId == ChannelConstants::CHANNEL_ECG_ID && chart.eventCount) // alarms are chosen
                chart.legend.push_back({EventSign::Bar, QStringLiteral("Arrhythmia or Apnea")});
        }
        layCharts(pages, all.charts);
    }
}
