#include "reports/computation/ComputeReport.h"

#include "trend/catalogue/Channels.h"

namespace {

using namespace ChannelConstants;
using enum ReportTypeEnum;

using Compute = std::vector<ReportFigures> (*)(const ReportInput &, const ReportConfiguration &);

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
    return {std::make_move_iterator(reports.begin()), std::make_move_iterator(reports.end())};
}

struct Row {
    int channelId;
    std::optional<ReportTypeEnum> reportType; // absent: the channel has one report alone
    Compute compute;
};
constexpr Row ROWS[] = {
    {CHANNEL_TANDEL_UUID, DESATURATIONS, figuresOf<desaturationsReport>},
    {CHANNEL_TANDEL_UUID, OXIMETRY, figuresOf<oximetryReport>},
    {CHANNEL_TANDEL_UUID, PERCENTTIMES, figuresOf<percentTimesReport>},
    {CHANNEL_TANDEL_UUID, ACTUALTIMES, figuresOf<actualTimesReport>},
    {CHANNEL_TANDEL_UUID, EVENTS, figuresOf<eventsReport>},
    {CHANNEL_TANDEL_UUID, RESPIRATORYEVENTS, figuresOf<respiratoryReport>},
    {CHANNEL_TANDEL_UUID, TIMEINTERVAL, figuresOf<trendIntervalReport>},
    {CHANNEL_NUVEX_UUID, PERCENTTIMES, figuresOf<percentTimesReport>},
    {CHANNEL_NUVEX_UUID, ACTUALTIMES, figuresOf<actualTimesReport>},
    {CHANNEL_NUVEX_UUID, EVENTS, figuresOf<eventsReport>},
    {CHANNEL_NUVEX_UUID, TIMEINTERVAL, figuresOf<trendIntervalReport>},
    {CHANNEL_ECG_UUID, PERCENTTIMES, figuresOf<percentTimesReport>},
    {CHANNEL_ECG_UUID, ACTUALTIMES, figuresOf<actualTimesReport>},
    {CHANNEL_ECG_UUID, EVENTS, figuresOf<ecgEventsReport>},
    {CHANNEL_ECG_UUID, TIMEINTERVAL, figuresOf<trendIntervalReport>},
    {CHANNEL_ECG_UUID, ECGSUMMARY, figuresOf<ecgSummaryReport>},
    {CHANNEL_ECG_UUID, RESPIRATORYEVENTS, figuresOf<respiratoryReport>},
    {CHANNEL_CAPNOGRAPHY_UUID, RESPIRATORYEVENTS, figuresOf<respiratoryReport>},
    {CHANNEL_CAPNOGRAPHY_UUID, PERCENTTIMES, figuresOf<percentTimesReport>},
    {CHANNEL_CAPNOGRAPHY_UUID, ACTUALTIMES, figuresOf<actualTimesReport>},
    {CHANNEL_CAPNOGRAPHY_UUID, EVENTS, figuresOf<eventsReport>},
    {CHANNEL_CAPNOGRAPHY_UUID, TIMEINTERVAL, figuresOf<trendIntervalReport>},
    {CHANNEL_REGOX_UUID, COMPREHENSIVE, figuresOf<regOxComprehensiveReport>},
    {CHANNEL_REGOX_UUID, SUMMARY, figuresOf<regOxSummaryReport>},
    {CHANNEL_REGOX_UUID, PERCENTTIMES, figuresOf<percentTimesReport>},
    {CHANNEL_REGOX_UUID, ACTUALTIMES, figuresOf<actualTimesReport>},
    {CHANNEL_REGOX_UUID, EVENTS, figuresOf<eventsReport>},
    {CHANNEL_REGOX_UUID, TIMEINTERVAL, figuresOf<trendIntervalReport>},
    {CHANNEL_NIBPTEMP_UUID, {}, figuresOf<nibpTempReport>},
    {CHANNEL_EWS_UUID, {}, figuresOf<ewsReport>},
    {CHANNEL_NIBP_UUID, {}, figuresOf<nibpTempReport>},
    {CHANNEL_TEMP_UUID, {}, figuresOf<temperatureReport>},
    {CHANNEL_ORVANE_UUID, {}, positionFigures},
};

} // namespace

std::vector<Report> computeReport(const std::shared_ptr<const ReportInput> &input,
                                  const ReportConfiguration &configuration)
{
    std::vector<Report> reports;
    const auto row = std::ranges::find_if(ROWS, [&configuration](const Row &candidate) {
        return candidate.channelId == configuration.channelId &&
               candidate.reportType.value_or(configuration.reportType) == configuration.reportType;
    });
    if (row == std::end(ROWS))
        return reports;
    for (ReportFigures &figures : row->compute(*input, configuration))
        reports.push_back({configuration, input, std::move(figures)});
    return reports;
}
