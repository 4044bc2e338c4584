/*
 * Holds the default reports as a table, DEFAULTS, and turns each row into a full
 * ReportConfiguration. A row names the channel, the report type, parameters, display types and a
 * function for the event kinds; toConfiguration adds what follows from channel or type, such as
 * sensors, rules and intervals. The set is built at the first call and shared from then on. To
 * offer another report, add a row, and rules in defaultRules if its type needs them.
 */
#include "reports/configuration/DefaultConfigurations.h"

#include "trend/catalogue/Channels.h"
#include "trend/catalogue/Parameters.h"
#include "trend/catalogue/RegOxCatalogue.h"

#include <array>
#include <initializer_list>
#include <iterator>

using namespace ChannelConstants;
using enum ReportTypeEnum;
using enum ReportDisplayTypeEnum;

namespace {

// The rows of the table hold spans of these arrays and of those in Params, so they need static
// storage, which namespace scope gives them.
constexpr ReportDisplayTypeEnum TREND[] = {Trend};
constexpr ReportDisplayTypeEnum TREND_AND_TABLE[] = {Trend, Table};
constexpr ReportDisplayTypeEnum NUMBERS[] = {TrendsAndNumbers};
constexpr ReportDisplayTypeEnum TABLE_HISTOGRAM[] = {Table, Histogram};
constexpr ReportDisplayTypeEnum REGOX_SUMMARY[] = {BaselineTable, Table, Histogram};
constexpr ReportDisplayTypeEnum TURNS[] = {Trend, Orvane_PositionTable, Histogram_ActualTime,
                                           Histogram_PercentTime};

namespace Params {
// Empty on purpose: toConfiguration takes an empty list for the whole catalogue of the channel. A
// row can therefore not ask for a report without parameters.
constexpr std::span<const int> ALL{}; // that the catalogue has for the channel
using namespace TandelConstants;
using namespace CapnographyConstants;
constexpr int SPO2[] = {SPO2_ID};
constexpr int SPO2_AND_PR[] = {SPO2_ID, TandelConstants::PR_ID};
constexpr int TANDEL_RR[] = {TandelConstants::RR_ID};
constexpr int TANDEL[] = {SORRIT_ID,
                          SPO2_ID,
                          GRELL_ID,
                          TandelConstants::PR_ID,
                          TandelConstants::RR_ID,
                          BRENN_ID,
                          ZORB_ID,
                          DARNT_ID,
                          ULVOR_ID,
                          ULVO_ID,
                          QUEL_ID,
                          PI_ID,
                          WIXO_ID};
constexpr int CAPNO_RR[] = {CAPNO_RR_ID};
constexpr int TEMPERATURE[] = {TemperatureConstants::TEMP_ID};
constexpr int ECG_RR[] = {EcgConstants::RR_ID};
constexpr int POSITION[] = {OrvaneConstants::ARF_ID};
// Worked out at compile time: six kinds for each sensor, so the first six ids belong to the first
// sensor, the next six to the second.
constexpr auto REGOX = [] {
    constexpr RegOxKind KINDS[] = {
        RegOxKind::RSO2,      RegOxKind::RSO2_BASELINE_DELTA, RegOxKind::SPO2_RSO2_DELTA,
        RegOxKind::DELTA_CHB, RegOxKind::DELTA_O2HB,          RegOxKind::DELTA_HHB};
    // Sized by the same two lists that the loops walk, so the iterator ends exactly at the end. A
    // further kind or sensor makes the array grow with it.
    std::array<int, std::size(KINDS) * std::size(RegOxConstants::SENSORS)> params{};
    auto next = params.begin();
    for (const RegOxSensorSpec &sensor : RegOxConstants::SENSORS) {
        // Parameter ids are derived from the number of the sensor, whereas allPods collects its
        // id.
        for (const RegOxKind kind : KINDS)
            *next++ = regOxParamId(kind, sensor.number);
    }
    return params;
}();
} // namespace Params

namespace Events {
using enum EventMember;
// A function rather than a constant, since EventKinds is a std::set and cannot be kept in a
// constexpr table.
EventKinds alarms()
{
    return eventKinds(EventFamily::Generic, {MANUAL_EVENT, ALARM_LOW, ALARM_HIGH});
}
// As alarms, with low confidence added.
EventKinds regOx()
{
    return eventKinds(EventFamily::Generic, {MANUAL_EVENT, ALARM_LOW, ALARM_HIGH, LOW_CONFIDENCE});
}
// As regOx, with invalid values added.
EventKinds tandel()
{
    return eventKinds(EventFamily::Generic, {MANUAL_EVENT, ALARM_LOW, ALARM_HIGH, LOW_CONFIDENCE, INVALID});
}
EventKinds ecg()
{
    return eventKinds(EventFamily::EcgHR, {ASYSTOLE, V_TACH, V_FIB, EXTREME_BRADYCARDIA, BRADYCARDIA,
                                           EXTREME_TACHYCARDIA, TACHYCARDIA, ATRIAL_FIBRILLATION});
}
EventKinds position()
{
    return eventKinds(EventFamily::Orvane,
                      {FALL_DETECTED, BODY_ANGLE_VIOLATED_LEFT, BODY_ANGLE_VIOLATED_RIGHT,
                       BODY_ANGLE_VIOLATED_SUPINE, RESTRICTED_ZONES_VIOLATED, SENSOR_STANDBY, SENSOR_OFF,
                       TURN_DUE, TURN_DUE_ACKNOWLEDGE});
}
} // namespace Events

// A length equal to the limit is long enough: with 30, a stretch of 30 passes and one of 29 does
// not.
constexpr Limit atLeast(int triggerValue)
{
    return {Comparator::GreaterThanEqual, triggerValue};
}
// Leaves windowSizeSeconds absent, by which isMovingAverage and oximetryRules know a rule on the
// plain value.
EventRule instantaneous(bool enabled, Comparator comparator, int triggerValue, int seconds)
{
    return {.enabled = enabled, .valueLimit = Limit{comparator, triggerValue}, .timeLimit = atLeast(seconds)};
}
// Against the mean of the minute before.
EventRule againstMean(bool enabled, Comparator comparator, int triggerValue, int seconds)
{
    // Differs from an instantaneous rule in nothing but the window, whose presence alone makes it
    // a moving average.
    EventRule rule = instantaneous(enabled, comparator, triggerValue, seconds);
    rule.windowSizeSeconds = 60;
    return rule;
}
// Has no value limit, so oximetryRules would skip it, and the id is what findRule has to go by.
// The length is stored as given; its unit depends on the rule.
EventRule timeOnly(bool enabled, const char *id, int length)
{
    return {.enabled = enabled, .timeLimit = atLeast(length), .id = QLatin1String(id)};
}

std::vector<EventRule> defaultRules(ReportTypeEnum reportType)
{
    using enum Comparator;
    switch (reportType) {
    // Each of the three fills another slot of oximetryRules: the first is the drop, the second
    // with its delta comparator the pulse, the third without a window the threshold. Two of the
    // same shape would overwrite each other there.
    case OXIMETRY:
        return {againstMean(true, LessThanEqual, 3, 30), againstMean(true, GreaterThanEqualDelta, 12, 30),
                instantaneous(true, LessThan, 89, 1)};
    // The limit itself does not count: 88 is below 89, 89 is not. The drop is listed though
    // disabled, so that its numbers are there when it is turned on.
    case DESATURATIONS:
        return {instantaneous(true, LessThan, 89, 30), againstMean(false, LessThanEqual, 3, 30)};
    // A low and a high rate, both exclusive: 9 and 21 pass, 10 and 20 do not.
    case RESPIRATORYEVENTS:
        return {instantaneous(true, LessThan, 10, 30), instantaneous(true, GreaterThan, 20, 30)};
    // The first two lengths are minutes, the last is seconds. All three lack a value limit, so
    // only their ids tell them apart.
    case POSITION:
        return {timeOnly(true, EventRuleIds::TURN_DUE, 30),
                timeOnly(true, EventRuleIds::POSITION_OUT_OF_COMPLIANCE, 15),
                timeOnly(false, EventRuleIds::POSITION_DURATION, 10)};
    // Types without rules of their own get an empty list.
    default:
        return {};
    }
}

// Filled by position in the table, so the order of the members matters. What a row leaves out at
// its end stays empty: no display types, no event kinds.
struct DefaultRow {
    int channelId;
    ReportTypeEnum reportType;
    std::span<const int> params;
    std::span<const ReportDisplayTypeEnum> displayTypes{};
    // Called when the row is converted; null stands for a report without event kinds.
    EventKinds (*eventKinds)() = nullptr;
};

// In the order in which screens list the reports of a channel.
// clang-format off
constexpr DefaultRow DEFAULTS[] = {
    {CHANNEL_TANDEL_ID,      OXIMETRY,          Params::SPO2_AND_PR, NUMBERS},
    {CHANNEL_TANDEL_ID,      DESATURATIONS,     Params::SPO2,        TREND_AND_TABLE},
    {CHANNEL_TANDEL_ID,      PERCENTTIMES,      Params::TANDEL,      TABLE_HISTOGRAM},
    {CHANNEL_TANDEL_ID,      ACTUALTIMES,       Params::TANDEL,      TABLE_HISTOGRAM},
    {CHANNEL_TANDEL_ID,      RESPIRATORYEVENTS, Params::TANDEL_RR},
    {CHANNEL_TANDEL_ID,      EVENTS,            Params::TANDEL,      {},      Events::tandel},
    {CHANNEL_NIBPTEMP_ID,    NIBPANDTEMP,       Params::ALL,         NUMBERS, Events::alarms},
    {CHANNEL_NIBP_ID,        NIBP,              Params::ALL,         NUMBERS, Events::alarms},
    {CHANNEL_TEMP_ID,        TEMPERATURE,       Params::TEMPERATURE, NUMBERS, Events::alarms},
    {CHANNEL_EWS_ID,         EWS,               Params::ALL,         TREND_AND_TABLE},
    {CHANNEL_REGOX_ID,       SUMMARY,           Params::REGOX,       REGOX_SUMMARY},
    {CHANNEL_REGOX_ID,       PERCENTTIMES,      Params::REGOX,       TABLE_HISTOGRAM},
    {CHANNEL_REGOX_ID,       ACTUALTIMES,       Params::REGOX,       TABLE_HISTOGRAM},
    {CHANNEL_REGOX_ID,       EVENTS,            Params::REGOX,       {},      Events::regOx},
    {CHANNEL_TANDEL_ID,      TIMEINTERVAL,      Params::TANDEL,      TREND,   Events::tandel},
    {CHANNEL_REGOX_ID,       TIMEINTERVAL,      Params::REGOX,       TREND,   Events::regOx},
    {CHANNEL_NUVEX_ID,       PERCENTTIMES,      Params::ALL,         TABLE_HISTOGRAM},
    {CHANNEL_NUVEX_ID,       ACTUALTIMES,       Params::ALL,         TABLE_HISTOGRAM},
    {CHANNEL_NUVEX_ID,       EVENTS,            Params::ALL,         {},      Events::alarms},
    {CHANNEL_NUVEX_ID,       TIMEINTERVAL,      Params::ALL,         {},      Events::alarms},
    {CHANNEL_CAPNOGRAPHY_ID, RESPIRATORYEVENTS, Params::CAPNO_RR},
    {CHANNEL_CAPNOGRAPHY_ID, PERCENTTIMES,      Params::ALL,         TABLE_HISTOGRAM},
    {CHANNEL_CAPNOGRAPHY_ID, ACTUALTIMES,       Params::ALL,         TABLE_HISTOGRAM},
    {CHANNEL_CAPNOGRAPHY_ID, EVENTS,            Params::ALL,         {},      Events::alarms},
    {CHANNEL_CAPNOGRAPHY_ID, TIMEINTERVAL,      Params::ALL,         {},      Events::alarms},
    {CHANNEL_ECG_ID,         PERCENTTIMES,      Params::ALL,         TABLE_HISTOGRAM},
    {CHANNEL_ECG_ID,         ACTUALTIMES,       Params::ALL,         TABLE_HISTOGRAM},
    {CHANNEL_ECG_ID,         RESPIRATORYEVENTS, Params::ECG_RR},
    {CHANNEL_ECG_ID,         EVENTS,            Params::ALL,         {},      Events::ecg},
    {CHANNEL_ECG_ID,         TIMEINTERVAL,      Params::ALL,         {},      Events::alarms},
    {CHANNEL_ORVANE_ID,      POSITION,          Params::POSITION,    TURNS,   Events::position},
};
// clang-format on

std::map<int, std::set<int>> allPods()
{
    // Maps each pod to the ids of its sensors. The subscript creates the set at the first sensor
    // of a pod: sensors 1 and 2 on pod 1 would give {1: {1, 2}}.
    std::map<int, std::set<int>> pods;
    for (const RegOxSensorSpec &sensor : RegOxConstants::SENSORS)
        pods[sensor.podId].insert(sensor.id);
    return pods;
}

ReportConfiguration toConfiguration(const DefaultRow &row)
{
    // Members not named here keep their defaults, so enabled stays false.
    ReportConfiguration configuration{.channelId = row.channelId, .reportType = row.reportType};
    // The target is a set: it sorts by number and drops duplicates, so the order within a row has
    // no effect.
    configuration.displayTypes.insert(row.displayTypes.begin(), row.displayTypes.end());
    configuration.paramIds.insert(row.params.begin(), row.params.end());
    // Resolves Params::ALL.
    if (row.params.empty()) {
        for (const ParamSpec &spec : channelParams(row.channelId))
            configuration.paramIds.insert(spec.id);
    }
    // Other channels keep an empty map, as they have no pods to choose from.
    if (row.channelId == CHANNEL_REGOX_ID)
        configuration.sensors = allPods();
    if (row.eventKinds)
        configuration.eventKinds = row.eventKinds();
    configuration.eventRules = defaultRules(row.reportType);
    // These two types look at a session in pieces. They start with the whole session, the one
    // interval that suits a session of any length.
    if (row.reportType == TIMEINTERVAL || row.reportType == POSITION)
        configuration.timeIntervals = {TimeInterval::FULL_DURATION};
    return configuration;
}

} // namespace

const ReportConfigurationSet &defaultReportConfigurationSet()
{
    // A static local is initialized once, even when several threads call at the same time. Callers
    // share this one object, so whoever wants to change the defaults needs a copy.
    static const ReportConfigurationSet set = [] {
        ReportConfigurationSet defaults;
        // Keeps the order of the table, which becomes the order on the screens.
        for (const DefaultRow &row : DEFAULTS)
            defaults.configurations.push_back(toConfiguration(row));
        return defaults;
    }();
    return set;
}
