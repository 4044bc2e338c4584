/*
 * Finds the function that computes the wanted report and wraps its results. The table ROWS links
 * report types to functions of one common signature, and small adapters bring the differing
 * results into that shape, a list of figures. computeReport looks up the row, calls it and joins
 * each figure with the configuration and the shared input. Nothing here changes shared state.
 */
#include "reports/computation/ComputeReport.h"

#include "reports/configuration/ReportOptions.h"
#include "trend/catalogue/Channels.h"

namespace {

using enum ReportTypeEnum;

using Compute = std::vector<ReportFigures> (*)(const ReportInput &, const ReportConfiguration &);

// The report function is a template argument, not a captured value, so each instance is a plain
// function that fits into the constexpr table. An absent report becomes an empty list.
template <auto report>
std::vector<ReportFigures> figuresOf(const ReportInput &input, const ReportConfiguration &configuration)
{
    std::vector<ReportFigures> figures;
    if (auto found = report(input, configuration))
        figures.emplace_back(std::move(*found));
    return figures;
}

std::vector<ReportFigures> positionFigures(const ReportInput &input, const ReportConfiguration &configuration)
{
    std::vector<PositionReport> reports = positionReports(input, configuration);
    // Moves the reports into the variants instead of copying them.
    return {std::make_move_iterator(reports.begin()), std::make_move_iterator(reports.end())};
}

// The rhythms of the heart have a table for each.
std::vector<ReportFigures> eventFigures(const ReportInput &input, const ReportConfiguration &configuration)
{
    return configuration.channelId == ChannelConstants::CHANNEL_ECG_ID
               ? figuresOf<ecgEventsReport>(input, configuration)
               : figuresOf<eventsReport>(input, configuration);
}

struct Row {
    ReportTypeEnum reportType;
    Compute compute;
};
// A type without a row here yields no report and no error, so a new report type needs its row.
constexpr Row ROWS[] = {
    {OXIMETRY, figuresOf<oximetryReport>},
    {DESATURATIONS, figuresOf<desaturationsReport>},
    {PERCENTTIMES, figuresOf<percentTimesReport>},
    {ACTUALTIMES, figuresOf<actualTimesReport>},
    {EVENTS, eventFigures},
    {RESPIRATORYEVENTS, figuresOf<respiratoryReport>},
    {TIMEINTERVAL, figuresOf<trendIntervalReport>},
    {COMPREHENSIVE, figuresOf<regOxComprehensiveReport>},
    {SUMMARY, figuresOf<regOxSummaryReport>},
    {NIBPANDTEMP, figuresOf<nibpTempReport>},
    {NIBP, figuresOf<nibpTempReport>},
    {TEMPERATURE, figuresOf<temperatureReport>},
    {EWS, figuresOf<ewsReport>},
    {ECGSUMMARY, figuresOf<ecgSummaryReport>},
    {POSITION, positionFigures},
};

} // namespace

std::vector<Report> computeReport(const std::shared_ptr<const ReportInput> &input,
                                  const ReportConfiguration &configuration)
{
    std::vector<Report> reports;
    // What reportOfChannel returns is looked up, not the configuration's own type; the
    // configuration is passed on unchanged.
    const auto reportType = reportOfChannel(configuration.channelId, configuration.reportType);
    const auto row = std::ranges::find(ROWS, reportType, &Row::reportType);
    if (row == std::end(ROWS))
        return reports;
    // The input must not be null, as it is dereferenced here.
    for (ReportFigures &figures : row->compute(*input, configuration))
        reports.push_back({configuration, input, std::move(figures)});
    return reports;
}
