#include "reports/computation/MeasurementReports.h"

#include "reports/computation/ReportSeries.h"
#include "trend/catalogue/Parameters.h"

#include <algorithm>
#include <cmath>
#include <limits>
#include <map>
#include <set>

using namespace NiBPConstants;
using EwsConstants::RISK_ID;
using EwsConstants::SCORE_ID;
using TemperatureConstants::TEMP_ID;

namespace {

ReportSeries chosenSeries(const ReportInput &input, const ReportConfiguration &configuration, int paramId)
{
    return configuration.paramIds.contains(paramId) ? reportSeries(input, configuration.channelId, paramId)
                                                    : ReportSeries{};
}

// What several parameters measured at one moment is one reading.
template <class Reading>
std::vector<Reading> readingsOf(std::initializer_list<std::pair<ReportSeries, double Reading::*>> params)
{
    std::map<qint64, Reading> readings;
    for (const auto &[series, value] : params) {
        for (const std::span<const Sample> run : series.runs) {
            for (const Sample &sample : run)
                readings.try_emplace(sample.ms, Reading{sample.ms}).first->second.*value = sample.value;
        }
    }
    std::vector<Reading> byTime;
    byTime.reserve(readings.size());
    for (auto &[ms, reading] : readings)
        byTime.push_back(std::move(reading));
    return byTime;
}

// Some thermometers tell a measurement twice, with two values.
std::vector<TempReading> temperaturesOf(const ReportSeries &series)
{
    std::vector<TempReading> readings;
    for (const std::span<const Sample> run : series.runs) {
        for (const Sample &sample : run)
            readings.push_back({sample.ms, sample.value});
    }
    return readings;
}

// Each event stands with the readings of its moment, or in a row of its own. Notes have none in a table
// without readings: nobody asked for it.
template <class Reading>
void addEvents(std::vector<Reading> &readings, const std::vector<ReportEvent> &events)
{
    const auto findAt = [&readings](qint64 ms) {
        const auto first = std::ranges::lower_bound(readings, ms, {}, &Reading::checkTimeMs);
        return std::pair(first, std::ranges::upper_bound(readings, ms, {}, &Reading::checkTimeMs));
    };
    std::set<qint64> alone;
    for (const ReportEvent &event : events) {
        const auto [first, last] = findAt(event.startMs);
        if (first == last && (event.paramId || !readings.empty()))
            alone.insert(event.startMs);
    }
    for (const qint64 ms : alone)
        readings.push_back({ms});
    std::ranges::stable_sort(readings, {}, &Reading::checkTimeMs);
    for (const ReportEvent &event : events) {
        const auto [first, last] = findAt(event.startMs);
        std::for_each(first, last, [&event](Reading &reading) { reading.events.push_back(event); });
    }
}

std::vector<ReportEvent> eventsOf(const ReportInput &input, const ReportConfiguration &configuration)
{
    return collectEvents(input, {.channelId = configuration.channelId,
                                 .kinds = withKindredAlarms(configuration.eventKinds),
                                 .paramIds = configuration.paramIds});
}

// Nothing when the user did not choose the parameter, or when it has no value.
std::optional<TrendSection> chosenTrend(const ReportInput &input, const ReportConfiguration &configuration,
                                        int paramId)
{
    if (chosenSeries(input, configuration, paramId).isEmpty())
        return std::nullopt;
    return trendSection(input, configuration.channelId, paramId);
}

std::optional<NiBPTrendSection> nibpTrend(const ReportInput &input, const ReportConfiguration &configuration,
                                          const std::vector<NiBPReading> &readings)
{
    const std::optional<TrendSection> systolic = chosenTrend(input, configuration, SYS_ID);
    const std::optional<TrendSection> diastolic = chosenTrend(input, configuration, DIA_ID);
    const std::optional<TrendSection> mean = chosenTrend(input, configuration, MAP_ID);
    if (!systolic || !diastolic || !mean)
        return std::nullopt;
    std::vector<NiBPReading> measured = readings;
    std::erase_if(measured, [](const NiBPReading &reading) { return std::isnan(reading.map); });
    constexpr double INFINITE = std::numeric_limits<double>::infinity();
    const auto highest = std::ranges::max_element(measured, {}, [](const NiBPReading &reading) {
        return std::pair(reading.map, std::fmax(reading.systolic, -INFINITE));
    });
    const auto lowest = std::ranges::min_element(measured, {}, [](const NiBPReading &reading) {
        return std::pair(reading.map, std::fmin(reading.systolic, INFINITE));
    });
    return NiBPTrendSection{*systolic, *diastolic, *mean, *highest, *lowest};
}

} // namespace

std::optional<EwsReport> ewsReport(const ReportInput &input, const ReportConfiguration &configuration)
{
    std::vector<EwsReading> readings =
        readingsOf<EwsReading>({{chosenSeries(input, configuration, SCORE_ID), &EwsReading::score},
                                {chosenSeries(input, configuration, RISK_ID), &EwsReading::risk}});
    if (configuration.displayTypes.empty() || readings.empty())
        return std::nullopt;
    EwsReport report{std::move(readings), trendSection(input, configuration.channelId, SCORE_ID),
                     trendSection(input, configuration.channelId, RISK_ID)};
    if (report.riskTrend) {
        ParamStats &risk = report.riskTrend->stats;
        risk.sum = std::trunc(risk.mean()) * static_cast<double>(risk.count); // so the mean is whole, too
        risk.lowest = std::trunc(risk.lowest);
        risk.highest = std::trunc(risk.highest);
    }
    return report;
}

std::optional<NiBPTempReport> nibpTempReport(const ReportInput &input,
                                             const ReportConfiguration &configuration)
{
    const std::set<int> &chosen = configuration.paramIds;
    const std::set<int> pressures{SYS_ID, DIA_ID, MAP_ID};
    const auto pressureSeries = [&](int paramId) {
        return std::ranges::includes(chosen, pressures) ? chosenSeries(input, configuration, paramId)
                                                        : ReportSeries{};
    };
    NiBPTempReport report;
    report.pressureReadings =
        readingsOf<NiBPReading>({{pressureSeries(SYS_ID), &NiBPReading::systolic},
                                 {pressureSeries(DIA_ID), &NiBPReading::diastolic},
                                 {pressureSeries(MAP_ID), &NiBPReading::map},
                                 {chosenSeries(input, configuration, HR_ID), &NiBPReading::pulseRate}});
    report.temperatureReadings = temperaturesOf(chosenSeries(input, configuration, TEMP_ID));
    if (report.pressureReadings.empty() && report.temperatureReadings.empty())
        return std::nullopt;

    report.nibpTrendSection = nibpTrend(input, configuration, report.pressureReadings);
    report.tempTrendSection = chosenTrend(input, configuration, TEMP_ID);
    report.pulseRateTrendSection = chosenTrend(input, configuration, HR_ID);

    // Manual events belong to both.
    report.events = eventsOf(input, configuration);
    std::vector<ReportEvent> ofTemperature;
    std::vector<ReportEvent> ofBloodPressure;
    for (const ReportEvent &event : report.events) {
        if (event.paramId != TEMP_ID)
            ofBloodPressure.push_back(event);
        if (event.paramId.value_or(TEMP_ID) == TEMP_ID)
            ofTemperature.push_back(event);
    }
    addEvents(report.pressureReadings, ofBloodPressure);
    addEvents(report.temperatureReadings, ofTemperature);
    return report;
}

std::optional<TemperatureReport> temperatureReport(const ReportInput &input,
                                                   const ReportConfiguration &configuration)
{
    const ReportSeries temperature = chosenSeries(input, configuration, TEMP_ID);
    if (temperature.isEmpty())
        return std::nullopt;
    TemperatureReport report{.temperatureReadings = temperaturesOf(temperature),
                             .unit = temperature.param->unitLabel,
                             .events = eventsOf(input, configuration),
                             .tempTrendSection = chosenTrend(input, configuration, TEMP_ID)};
    addEvents(report.temperatureReadings, report.events);
    return report;
}
