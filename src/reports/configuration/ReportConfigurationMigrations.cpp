/*
 * Lifts a stored set to the current schema one step at a time. migrated() checks the version, then
 * walks the table in ascending order and runs the steps whose target lies above the stored
 * version. The steps edit the set in place, finding reports by channel and type. New reports
 * mostly start from today's defaults, so a later step may still alter what an earlier one added. A
 * step that needs a report which is absent throws, and the whole migration ends with it.
 */
#include "reports/configuration/ReportConfigurationMigrations.h"

#include "reports/configuration/DefaultConfigurations.h"
#include "trend/catalogue/Channels.h"
#include "trend/catalogue/Parameters.h"

#include <algorithm>
#include <stdexcept>

using namespace ChannelConstants;
using enum ReportTypeEnum;

namespace {

using Set = ReportConfigurationSet;

// Returns a copy, so the steps can adapt it freely. The default set must hold every report asked
// for here, because the result of find() is dereferenced as it is; dropping one from the defaults
// would break the step that uses it.
ReportConfiguration defaultFor(int channelId, ReportTypeEnum reportType)
{
    return *defaultReportConfigurationSet().find(channelId, reportType);
}

// The reference points into the set. A put() that appends may move the configurations, so it has
// to be used up before that.
ReportConfiguration &required(Set &set, int channelId, ReportTypeEnum reportType)
{
    if (ReportConfiguration *found = set.find(channelId, reportType))
        return *found;
    throw std::runtime_error("a report is missing");
}

// In the place of the one that the set has for this report, else at the end.
void put(Set &set, const ReportConfiguration &configuration)
{
    if (ReportConfiguration *former = set.find(configuration.channelId, configuration.reportType))
        *former = configuration;
    else
        set.configurations.push_back(configuration);
}

// Lets a step put a channel's reports back in a new order. They keep their order among themselves,
// and the copy comes first because the erasure destroys them.
std::vector<ReportConfiguration> takeChannel(Set &set, int channelId)
{
    std::vector<ReportConfiguration> taken;
    std::ranges::copy_if(set.configurations, std::back_inserter(taken),
                         [&](const ReportConfiguration &c) { return c.channelId == channelId; });
    std::erase_if(set.configurations, [&](const ReportConfiguration &c) { return c.channelId == channelId; });
    return taken;
}

// A report of half of what the combined one shows, with the same choices.
void putHalfOfNibpAndTemperature(Set &set, int channelId, ReportTypeEnum reportType)
{
    // Refers into the set, so all that is needed is copied into the half before put() can append.
    // Parameters and the other fields stay those of the default.
    const ReportConfiguration &both = required(set, CHANNEL_NIBPTEMP_ID, NIBPANDTEMP);
    ReportConfiguration half = defaultFor(channelId, reportType);
    half.enabled = both.enabled;
    half.eventKinds = both.eventKinds;
    half.displayTypes = both.displayTypes;
    put(set, half);
}

void addCapnographyRespiration(Set &set)
{
    // Taking the channel out makes the new report the first of its group: A, B and another
    // channel's X become X, respiration, A, B. A respiration report that was stored already
    // overwrites the default in its place.
    const std::vector<ReportConfiguration> capnography = takeChannel(set, CHANNEL_CAPNOGRAPHY_ID);
    put(set, defaultFor(CHANNEL_CAPNOGRAPHY_ID, RESPIRATORYEVENTS));
    for (const ReportConfiguration &configuration : capnography)
        put(set, configuration);
}

void addTemperature(Set &set)
{
    putHalfOfNibpAndTemperature(set, CHANNEL_TEMP_ID, TEMPERATURE);
}

void addEcg(Set &set)
{
    const ReportConfiguration trends = defaultFor(CHANNEL_ECG_ID, TIMEINTERVAL);
    ReportConfiguration events = defaultFor(CHANNEL_ECG_ID, EVENTS);
    // Both ECG reports of events start with one choice of kinds, whatever the default of EVENTS
    // holds.
    events.eventKinds = trends.eventKinds;
    put(set, defaultFor(CHANNEL_ECG_ID, PERCENTTIMES));
    put(set, defaultFor(CHANNEL_ECG_ID, ACTUALTIMES));
    put(set, events);
    put(set, trends);
}

void addPosition(Set &set)
{
    using enum ReportDisplayTypeEnum;
    // Spelled out instead of taken from the defaults, because rebuildPosition() expects the plain
    // Table of this version and exchanges it later.
    put(set, {.channelId = CHANNEL_ORVANE_ID, .reportType = POSITION, .displayTypes = {Trend, Table}});
}

void addNibp(Set &set)
{
    // Translates the ids of the combined channel into those of the channels that measure them.
    // Pressure is one id there and three here: SYS and TEMP become SYS, DIA, MAP and TEMP. Other
    // ids are dropped.
    std::set<int> &params = required(set, CHANNEL_NIBPTEMP_ID, NIBPANDTEMP).paramIds;
    std::set<int> sourceParams;
    if (params.contains(NiBPTempConstants::SYS_ID))
        sourceParams.insert({NiBPConstants::SYS_ID, NiBPConstants::DIA_ID, NiBPConstants::MAP_ID});
    if (params.contains(NiBPTempConstants::HR_ID))
        sourceParams.insert(NiBPConstants::HR_ID);
    if (params.contains(NiBPTempConstants::TEMP_ID))
        sourceParams.insert(TemperatureConstants::TEMP_ID);
    // Has to happen before the next call, whose put() may append and leave this reference
    // dangling.
    params = sourceParams;
    putHalfOfNibpAndTemperature(set, CHANNEL_NIBP_ID, NIBP);
}

void addEcgRespiration(Set &set)
{
    for (const ReportConfiguration &configuration : takeChannel(set, CHANNEL_ECG_ID)) {
        put(set, configuration);
        // Places respiration directly behind the actual times. A set without that report gets no
        // respiration report either.
        if (configuration.reportType == ACTUALTIMES)
            put(set, defaultFor(CHANNEL_ECG_ID, RESPIRATORYEVENTS));
    }
}

void rebuildPosition(Set &set)
{
    using enum ReportDisplayTypeEnum;
    // The pointer stays valid to the end, as nothing is appended here. A set without the report is
    // left without it.
    ReportConfiguration *former = set.find(CHANNEL_ORVANE_ID, POSITION);
    if (!former)
        return;
    ReportConfiguration position = defaultFor(CHANNEL_ORVANE_ID, POSITION);
    position.enabled = former->enabled;
    position.displayTypes = former->displayTypes;
    // Exchanges the table only where it was chosen: Trend and Table become Trend and
    // Orvane_PositionTable, while Trend alone stays as it is.
    if (position.displayTypes.erase(Table) > 0)
        position.displayTypes.insert(Orvane_PositionTable);
    if (!former->timeIntervals.empty())
        position.timeIntervals = former->timeIntervals;
    // Former rules are not carried over; that there were some sets the trigger of the first
    // default rule to 10. front() needs the default to have at least one rule.
    if (!former->eventRules.empty())
        position.eventRules.front().timeLimit.triggerValue = 10; // of the turn that is due
    *former = position;
}

void removeEcgSummary(Set &set)
{
    std::erase_if(set.configurations, [](const ReportConfiguration &configuration) {
        return configuration.channelId == CHANNEL_ECG_ID && configuration.reportType == ECGSUMMARY;
    });
}

void removePvcFromTimes(Set &set)
{
    for (const ReportTypeEnum reportType : {ACTUALTIMES, PERCENTTIMES}) {
        if (ReportConfiguration *times = set.find(CHANNEL_ECG_ID, reportType))
            times->paramIds.erase(EcgConstants::PVC_ID);
    }
}

// Only Tandel has both kinds of artifact, and regional oximetry has one.
void removeForeignArtifacts(Set &set)
{
    const EventFamily generic = EventFamily::Generic;
    for (ReportConfiguration &configuration : set.configurations) {
        const ReportTypeEnum type = configuration.reportType;
        // Other report types keep their event kinds untouched.
        const bool listsEvents = type == EVENTS || type == TIMEINTERVAL || type == TEMPERATURE ||
                                 type == NIBPANDTEMP || type == NIBP;
        if (!listsEvents || configuration.channelId == CHANNEL_TANDEL_ID)
            continue;
        // Erasing a kind that was not chosen does nothing. Regional oximetry loses INVALID and
        // keeps LOW_CONFIDENCE; the other channels that get here lose both.
        configuration.eventKinds.erase(eventKind(generic, EventMember::INVALID));
        if (configuration.channelId != CHANNEL_REGOX_ID)
            configuration.eventKinds.erase(eventKind(generic, EventMember::LOW_CONFIDENCE));
    }
}

// The entries must stand in ascending order of version, for they run in that order and the first
// one sets the oldest version accepted.
struct Migration {
    int version; // to which it leads
    void (*upgrade)(Set &set);
};
// Version 16 refreshed what the catalogue tells of events, which is no longer stored, and the report that 18
// added went again with 21.
constexpr Migration MIGRATIONS[] = {
    {12, addCapnographyRespiration},
    {13, addTemperature},
    {14, addEcg},
    {15, addPosition},
    {17, addNibp},
    {19, addEcgRespiration},
    {20, rebuildPosition},
    {21, removeEcgSummary},
    {22, removePvcFromTimes},
    {23, removeForeignArtifacts},
};

} // namespace

ReportConfigurationSet migrated(ReportConfigurationSet set)
{
    // The first step leads to 12, so 11 is the oldest version that can be lifted.
    constexpr int OLDEST = MIGRATIONS[0].version - 1;
    if (set.schemaVersion < OLDEST || set.schemaVersion > Set::CURRENT_SCHEMA_VERSION)
        throw std::runtime_error("of a version that cannot be brought to this one");
    // The stored version stays unchanged during the loop: a set of version 18 skips the steps up
    // to 17 and runs those from 19 to 23.
    for (const Migration &migration : MIGRATIONS) {
        if (migration.version > set.schemaVersion)
            migration.upgrade(set);
    }
    set.schemaVersion = Set::CURRENT_SCHEMA_VERSION;
    return set;
}
