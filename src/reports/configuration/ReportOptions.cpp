/*
 * Translates between stored report configurations and the options that people choose from. One
 * table row for each pair of channel and report type says which display types, parameters and
 * event kinds there are, and both directions consult it. On the way in, fromConfig() joins the
 * stored choice with its row and fitToTrend() then adapts it to the events that the trend
 * declares. On the way out, inputs are corrected first and toConfig() puts back what the row
 * fixes. Configurations without a row are dropped on the way in, so toConfig() can count on
 * finding one.
 */
#include "reports/configuration/ReportOptions.h"

#include "model/ChannelValidators.h"
#include "trend/catalogue/Channels.h"
#include "trend/catalogue/Parameters.h"
#include "trend/catalogue/RegOxCatalogue.h"

#include <algorithm>
#include <initializer_list>
#include <iterator>

using namespace ChannelConstants;
using enum ReportTypeEnum;
using enum ReportDisplayTypeEnum;

namespace {

// The rows hold spans of these arrays, so they must live as long as the table. The order here is
// the order in which the options are listed.
constexpr ReportDisplayTypeEnum NUMBERS[] = {TrendsAndNumbers};
constexpr ReportDisplayTypeEnum TABLE[] = {Table};
constexpr ReportDisplayTypeEnum TABLE_TREND[] = {Table, Trend};
constexpr ReportDisplayTypeEnum HISTOGRAM_TABLE[] = {Histogram, Table};
constexpr ReportDisplayTypeEnum OXIMETRY_PARTS[] = {TrendsAndNumbers, DesatStatsTables,
                                                    DesatEventDurationTables, IncludeArtifactEvents};
constexpr ReportDisplayTypeEnum DESATURATION_PARTS[] = {Table, Trend, IncludeArtifactEvents};
constexpr ReportDisplayTypeEnum SUMMARY_PARTS[] = {BaselineTable, Table, Histogram};
constexpr ReportDisplayTypeEnum POSITION_PARTS[] = {Trend, Orvane_PositionTable, Orvane_OutOfComplianceTable,
                                                    Histogram_ActualTime, Histogram_PercentTime};

// With `areChosen` the ids are offered for selection; without it there is no choice, and
// toConfig() writes the ids as they stand. The list is a view, so its values must live in
// constants such as those below.
struct Params {
    bool areChosen = false;
    std::initializer_list<int> ids{}; // to choose from, or those that the report always has
};
// Chosen, but without a list of its own: the selectable ids stay empty here.
constexpr Params ANY = {true};
constexpr Params SPO2_OR_PR = {true, {TandelConstants::SPO2_ID, TandelConstants::PR_ID}};
constexpr Params ECG_HR_OR_RR = {true, {EcgConstants::HR_ID, EcgConstants::RR_ID}};
// From here on the parameters are fixed: the options show no choice of them, and the configuration
// gets these ids.
constexpr Params SPO2 = {false, {TandelConstants::SPO2_ID}};
constexpr Params RR = {false, {TandelConstants::RR_ID}};
constexpr Params CAPNO_RR = {false, {CapnographyConstants::CAPNO_RR_ID}};
constexpr Params ECG_RR = {false, {EcgConstants::RR_ID}};
constexpr Params ECG_BEATS = {false, {EcgConstants::HR_ID, EcgConstants::PVC_ID}};
constexpr Params TEMP = {false, {TemperatureConstants::TEMP_ID}};
constexpr Params BODY_ANGLE = {false, {OrvaneConstants::ARF_ID}};

struct Events {
    EventFamily family = EventFamily::NONE; // the report has no choice of events
    std::span<const EventMember> members{}; // none: all that the trend declares
    // Where artifacts are among them, which not every device tells, a report leaves out what the trend does
    // not support. Others say that there was none.
    bool omitsUnsupported = false;
};
using enum EventMember;
// The order matters, for the constants below cut parts from it: the first three are alarms and
// manual events, the fourth adds low confidence, and the last two are the artifacts. A new member
// must not shift these cuts.
constexpr EventMember GENERIC_KINDS[] = {ALARM_LOW, ALARM_HIGH, MANUAL_EVENT, LOW_CONFIDENCE, INVALID};
constexpr EventMember ECG_KINDS[] = {
    ASYSTOLE,           V_TACH, V_FIB, EXTREME_BRADYCARDIA, BRADYCARDIA, EXTREME_TACHYCARDIA, TACHYCARDIA,
    ATRIAL_FIBRILLATION};
constexpr EventMember ECG_SUMMARY_KINDS[] = {V_TACH, V_FIB, BRADYCARDIA, TACHYCARDIA, ASYSTOLE};
constexpr Events ALARMS = {EventFamily::Generic, std::span(GENERIC_KINDS).first(3)};
constexpr Events REGOX = {EventFamily::Generic, std::span(GENERIC_KINDS).first(4), true};
constexpr Events TANDEL = {EventFamily::Generic, GENERIC_KINDS, true};
constexpr Events HEART_RHYTHMS = {EventFamily::EcgHR, ECG_KINDS};
constexpr Events EPISODES = {EventFamily::EcgHR, ECG_SUMMARY_KINDS};
// Without members, so fitToTrend() fills the list with what the trend declares.
constexpr Events DECLARED = {EventFamily::Orvane};

// The pair of channel and report type must be unique, because findRow() stops at the first match.
// Empty display types mean that the report offers no choice of them.
struct ReportRow {
    int channelId;
    ReportTypeEnum reportType;
    std::span<const ReportDisplayTypeEnum> displayTypes;
    Params params{};
    Events events{};
};

// What each report lets people choose from.
// clang-format off
constexpr ReportRow REPORTS[] = {
    {CHANNEL_TANDEL_ID,      OXIMETRY,          OXIMETRY_PARTS,     SPO2_OR_PR},
    {CHANNEL_TANDEL_ID,      DESATURATIONS,     DESATURATION_PARTS, SPO2},
    {CHANNEL_TANDEL_ID,      PERCENTTIMES,      HISTOGRAM_TABLE,    ANY},
    {CHANNEL_TANDEL_ID,      ACTUALTIMES,       HISTOGRAM_TABLE,    ANY},
    {CHANNEL_TANDEL_ID,      EVENTS,            {},                 {},           TANDEL},
    {CHANNEL_TANDEL_ID,      RESPIRATORYEVENTS, {},                 RR},
    {CHANNEL_TANDEL_ID,      TIMEINTERVAL,      {},                 ANY,          TANDEL},
    {CHANNEL_NUVEX_ID,       PERCENTTIMES,      HISTOGRAM_TABLE,    ANY},
    {CHANNEL_NUVEX_ID,       ACTUALTIMES,       HISTOGRAM_TABLE,    ANY},
    {CHANNEL_NUVEX_ID,       EVENTS,            {},                 {},           ALARMS},
    {CHANNEL_NUVEX_ID,       TIMEINTERVAL,      {},                 ANY,          ALARMS},
    {CHANNEL_REGOX_ID,       COMPREHENSIVE,     NUMBERS,            ANY},
    {CHANNEL_REGOX_ID,       SUMMARY,           SUMMARY_PARTS,      ANY},
    {CHANNEL_REGOX_ID,       PERCENTTIMES,      HISTOGRAM_TABLE,    ANY},
    {CHANNEL_REGOX_ID,       ACTUALTIMES,       HISTOGRAM_TABLE,    ANY},
    {CHANNEL_REGOX_ID,       EVENTS,            {},                 {},           REGOX},
    {CHANNEL_REGOX_ID,       TIMEINTERVAL,      {},                 ANY,          REGOX},
    {CHANNEL_CAPNOGRAPHY_ID, RESPIRATORYEVENTS, {},                 CAPNO_RR},
    {CHANNEL_CAPNOGRAPHY_ID, PERCENTTIMES,      HISTOGRAM_TABLE,    ANY},
    {CHANNEL_CAPNOGRAPHY_ID, ACTUALTIMES,       HISTOGRAM_TABLE,    ANY},
    {CHANNEL_CAPNOGRAPHY_ID, EVENTS,            {},                 {},           ALARMS},
    {CHANNEL_CAPNOGRAPHY_ID, TIMEINTERVAL,      {},                 ANY,          ALARMS},
    {CHANNEL_NIBPTEMP_ID,    NIBPANDTEMP,       NUMBERS,            ANY,          ALARMS},
    {CHANNEL_TEMP_ID,        TEMPERATURE,       NUMBERS,            TEMP,         ALARMS},
    {CHANNEL_NIBP_ID,        NIBP,              NUMBERS,            ANY,          ALARMS},
    {CHANNEL_EWS_ID,         EWS,               TABLE_TREND,        ANY},
    {CHANNEL_ECG_ID,         PERCENTTIMES,      HISTOGRAM_TABLE,    ECG_HR_OR_RR},
    {CHANNEL_ECG_ID,         ACTUALTIMES,       HISTOGRAM_TABLE,    ECG_HR_OR_RR},
    {CHANNEL_ECG_ID,         EVENTS,            {},                 {},           HEART_RHYTHMS},
    {CHANNEL_ECG_ID,         RESPIRATORYEVENTS, {},                 ECG_RR},
    {CHANNEL_ECG_ID,         TIMEINTERVAL,      {},                 ANY,          ALARMS},
    {CHANNEL_ECG_ID,         ECGSUMMARY,        TABLE,              ECG_BEATS,    EPISODES},
    {CHANNEL_ORVANE_ID,      POSITION,          POSITION_PARTS,     BODY_ANGLE,   DECLARED},
};
// clang-format on

const ReportRow *findRow(int channelId, ReportTypeEnum reportType)
{
    // The search in an array gives a plain pointer, so it can be returned as it is, or as null for
    // a pair without a row.
    const auto row = std::ranges::find_if(REPORTS, [&](const ReportRow &report) {
        return report.channelId == channelId && report.reportType == reportType;
    });
    return row == std::end(REPORTS) ? nullptr : row;
}

// From the longest to the shortest. An empty list means that the report has no choice of
// intervals, and fromConfig() then leaves that option absent.
std::vector<TimeInterval> selectableTimeIntervals(ReportTypeEnum reportType)
{
    using enum TimeInterval;
    switch (reportType) {
    case TIMEINTERVAL:
        return {FULL_DURATION, TWENTY_FOUR_HOURS, TWELVE_HOURS, EIGHT_HOURS, TWO_HOURS,
                ONE_HOUR,      THIRTY_MINUTES,    TEN_MINUTES,  ONE_MINUTE};
    case POSITION:
        return {FULL_DURATION, TWELVE_HOURS, TEN_HOURS, EIGHT_HOURS, SIX_HOURS};
    default:
        return {};
    }
}

// Selects the kind of rule options by report type. It has to be settled before readRules() fills
// them in from the stored rules.
RuleOptions emptyRules(ReportTypeEnum reportType)
{
    switch (reportType) {
    case RESPIRATORYEVENTS:
        return RespiratoryOptions{};
    case OXIMETRY:
        return OximetryOptions{};
    case DESATURATIONS:
        return DesaturationOptions{};
    case ECGSUMMARY:
        return EcgSummaryOptions{};
    case POSITION:
        return PositionOptions{};
    default:
        return {};
    }
}

// Keeps the order of the members. It is empty where the row leaves the kinds to the trend.
std::vector<EventKind> kindsOf(const Events &events)
{
    std::vector<EventKind> kinds;
    for (const EventMember member : events.members)
        kinds.push_back(eventKind(events.family, member));
    return kinds;
}

// A report of events needs one of those that it lists, one of heart rhythms all of them.
ReportRequirement requirementOf(const ReportRow &row)
{
    // The flag asks for all kinds instead of one: the ECG report needs all eight of ECG_KINDS,
    // while for Tandel one of five is enough.
    if (row.reportType == EVENTS)
        return {kindsOf(row.events), row.channelId == CHANNEL_ECG_ID};
    // The last two generic kinds are LOW_CONFIDENCE and INVALID.
    if (row.reportType == OXIMETRY) // needs artifacts
        return {kindsOf({EventFamily::Generic, std::span(GENERIC_KINDS).last(2)})};
    // Other reports demand no event kinds.
    return {};
}

// Of regional oximetry only those that a chosen sensor measures.
std::set<int> validParams(int channelId, const std::set<int> &paramIds,
                          const std::map<int, std::set<int>> &sensors)
{
    if (channelId != CHANNEL_REGOX_ID)
        return paramIds;
    // A parameter counts as measured if its sensor is selected on at least one pod. One that
    // belongs to no sensor is dropped, and with no sensor selected nothing remains.
    const auto isMeasured = [&sensors](int paramId) {
        const std::optional<int> sensor = getSensorIdForParamId(paramId);
        return sensor && std::ranges::any_of(
                             sensors, [sensor](const auto &pod) { return pod.second.contains(*sensor); });
    };
    std::set<int> valid;
    std::ranges::copy_if(paramIds, std::inserter(valid, valid.end()), isMeasured);
    return valid;
}

// Must follow fromConfig(), which proves that the row exists and fills in the selectable kinds
// that are compared here.
void fitToTrend(ReportOptions &options, const DeclaredEvents &events)
{
    const ReportRow &row = *findRow(options.channelId, options.reportType);
    // Decided anew for the trend at hand and kept apart from `enabled`, so the user's own choice
    // survives a trend that cannot feed the report.
    options.isForceDisabled = !validateChannelForReport(row.channelId, events, requirementOf(row));
    if (!options.eventKinds)
        return;

    std::vector<EventKind> &selectable = options.eventKinds->selectable;
    if (row.events.members.empty()) {
        // Going through EventKinds lists each declared kind once and in a fixed order. The
        // selection itself is not touched, even where the trend lacks a selected kind.
        const std::vector<EventKind> declared = events.kindsOfChannel(row.channelId);
        const EventKinds kinds(declared.begin(), declared.end());
        selectable.assign(kinds.begin(), kinds.end());
        return;
    }
    // Kinds that the trend does not report stay selectable but are noted as disabled. This happens
    // for every row with members, though toConfig() stores the note only where the row asks for
    // it.
    const auto supported = events.reportableKinds(row.channelId);
    std::ranges::copy_if(
        selectable, std::inserter(options.disabledEventKinds, options.disabledEventKinds.end()),
        [&supported](const EventKind &kind) { return std::ranges::count(supported, kind) == 0; });
}

} // namespace

std::optional<ReportOptions> ReportOptions::fromConfig(const ReportConfiguration &configuration)
{
    const ReportRow *row = findRow(configuration.channelId, configuration.reportType);
    if (!row)
        return std::nullopt;

    // The stored disabled kinds are not taken over, since they depend on the trend and
    // fitToTrend() works them out again.
    ReportOptions options{.channelId = configuration.channelId,
                          .reportType = configuration.reportType,
                          .enabled = configuration.enabled,
                          .sensors = configuration.sensors,
                          .rules = emptyRules(configuration.reportType)};
    // An option that stays absent means that the report has no such choice, which differs from a
    // choice with nothing selected.
    if (!row->displayTypes.empty())
        options.displayTypes = {{row->displayTypes.begin(), row->displayTypes.end()},
                                configuration.displayTypes};
    // Fixed parameters are left out here; toConfig() takes them from the row again.
    if (row->params.areChosen)
        options.paramIds = {row->params.ids, configuration.paramIds};
    if (row->events.family != EventFamily::NONE)
        options.eventKinds = {kindsOf(row->events), configuration.eventKinds};
    const std::vector<TimeInterval> intervals = selectableTimeIntervals(configuration.reportType);
    if (!intervals.empty())
        options.timeIntervals = {intervals, configuration.timeIntervals};
    // Works on the alternative that emptyRules() has put in place above.
    readRules(options.rules, configuration.eventRules);
    return options;
}

// The reverse of fromConfig(). The options must belong to a pair that has a row, as those made by
// fromConfig() do.
ReportConfiguration ReportOptions::toConfig() const
{
    const ReportRow &row = *findRow(channelId, reportType);
    // The ids of the row are final where parameters are fixed. Where they are chosen, the
    // selection replaces them below: oximetry starts with SPO2_ID and PR_ID and ends with SPO2_ID
    // alone if that is what was picked.
    ReportConfiguration configuration{.channelId = channelId,
                                      .reportType = reportType,
                                      .enabled = enabled,
                                      .paramIds = row.params.ids,
                                      .sensors = sensors,
                                      .eventRules = toRules(rules)};
    if (displayTypes)
        configuration.displayTypes = displayTypes->selected;
    // Filtered by the sensors as they are now, so a parameter whose sensor was deselected does not
    // reach the configuration.
    if (paramIds)
        configuration.paramIds = validParams(channelId, paramIds->selected, sensors);
    if (eventKinds)
        configuration.eventKinds = eventKinds->selected;
    if (timeIntervals)
        configuration.timeIntervals = timeIntervals->selected;
    // In other reports the list stays empty, so unsupported kinds are still reported as not having
    // occurred.
    if (row.events.omitsUnsupported)
        configuration.disabledEventKinds = disabledEventKinds;
    return configuration;
}

// Prefers the report that was asked for. Otherwise a channel with a single report answers with
// that one: the EWS channel gives EWS for any request, while Tandel with its seven reports gives
// none.
std::optional<ReportTypeEnum> reportOfChannel(int channelId, ReportTypeEnum asked)
{
    if (findRow(channelId, asked))
        return asked;
    const auto ofChannel = [channelId](const ReportRow &report) { return report.channelId == channelId; };
    const auto *first = std::ranges::find_if(REPORTS, ofChannel);
    // `first` is dereferenced only when the count is 1, so a channel without rows does no harm.
    return std::ranges::count_if(REPORTS, ofChannel) == 1 ? std::optional(first->reportType) : std::nullopt;
}

// The protocol matters only for channels other than capnography and ECG, which have a respiration
// rate of their own.
int respirationRateOf(int channelId, TrendProtocol protocol)
{
    if (channelId == CHANNEL_CAPNOGRAPHY_ID)
        return CapnographyConstants::CAPNO_RR_ID;
    if (channelId == CHANNEL_ECG_ID)
        return EcgConstants::RR_ID;
    return protocol == TrendProtocol::QZ ? TandelConstants::BRENN_ID : TandelConstants::RR_ID;
}

// Keeps the order of the set. A configuration without a row is skipped, so the result can be
// shorter than the set and must not be matched to it by index.
std::vector<ReportOptions> toReportOptions(const ReportConfigurationSet &set, const DeclaredEvents &events)
{
    std::vector<ReportOptions> reports;
    for (const ReportConfiguration &configuration : set.configurations) {
        std::optional<ReportOptions> options = ReportOptions::fromConfig(configuration);
        if (!options)
            continue;
        fitToTrend(*options, events);
        reports.push_back(std::move(*options));
    }
    return reports;
}

// Takes the reports by reference to non-const because the corrections are made in the caller's own
// options, which then agree with what is stored.
ReportConfigurationSet toReportConfigurations(std::vector<ReportOptions> &reports)
{
    ReportConfigurationSet set;
    for (ReportOptions &options : reports) {
        // Has to precede toConfig(), which copies the selections and rules as they stand.
        options.correctInputs();
        set.configurations.push_back(options.toConfig());
    }
    return set;
}
