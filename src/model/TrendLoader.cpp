#include "model/TrendLoader.h"

#include "model/ChannelValidators.h"
#include "model/SpotCheckNotes.h"
#include "trend/catalogue/Channels.h"
#include "trenddb/ParseDownload.h"

#include <QLoggingCategory>

using namespace ChannelConstants;

namespace {

Q_LOGGING_CATEGORY(logger, "model.load")

void pairEvents(Channel &channel, const LoadedTrend &trend)
{
    const qint64 endMs = trend.endMs;
    auto &events = channel.ownEvents;
    if (trend.declaredEvents.trendProtocol == TrendProtocol::QZ) {
        events = closeQZEvents(std::move(events), endMs);
        for (Parameter *param : channel.allParams())
            param->closeEvents(endMs);
    } else {
        EventPairing pairing{.firstDateMs = {}, .lastDateMs = endMs};
        events = pairTavrekEvents(std::move(events), pairing);
        pairing.firstDateMs = trend.startMs;
        for (Parameter *param : channel.allParams())
            param->pairEvents(pairing);
    }
}

// Of regional oximetry only what was measured stays.
void keepMeasuredSensors(Channel &channel)
{
    for (const RegOxSensorSpec &spec : RegOxConstants::SENSORS) {
        RegOxPod *pod = channel.pods.find(spec.podId);
        RegOxSensor *sensor = pod ? pod->sensors.find(spec.id) : nullptr;
        if (!sensor)
            continue;
        for (const int paramId : sensor->params.keys()) {
            if (sensor->params.find(paramId)->samples.empty())
                sensor->params.remove(paramId);
        }
        if (sensor->params.isEmpty())
            pod->sensors.remove(spec.id);
        if (pod->sensors.isEmpty())
            channel.pods.remove(spec.podId);
    }
}

// Every sensor can show the change from a baseline, which the user may set later.
void addChangesFromBaseline(Channel &channel)
{
    for (const RegOxSensorSpec &spec : RegOxConstants::SENSORS) {
        const RegOxPod *pod = channel.pods.find(spec.podId);
        if (pod && pod->sensors.find(spec.id))
            channel.getOrCreateParam(regOxParamId(RegOxKind::RSO2_BASELINE_DELTA, spec.number));
    }
}

// What the monitor tells of itself is no channel to show.
void takeSystemEvents(LoadedTrend &trend)
{
    Channel *system = trend.channelDataMap.channels.find(CHANNEL_SYSTEM_ID);
    if (!system)
        return;
    trend.systemEventList = std::move(system->ownEvents);
    trend.deviceAddedManualEventList = std::move(system->manualEventList);
    trend.channelDataMap.channels.remove(CHANNEL_SYSTEM_ID);
}

bool hasSamples(const Channel &channel)
{
    return std::ranges::any_of(channel.allParams(),
                               [](const Parameter *param) { return !param->samples.empty(); });
}

// Of the others their events stay, where those mean something alone.
void keepShowableChannels(LoadedTrend &trend)
{
    OrderedMap<int, Channel> &channels = trend.channelDataMap.channels;
    for (const int id : channels.keys()) {
        Channel &channel = *channels.find(id);
        if (!hasSamples(channel)) {
            if (!channel.ownEvents.empty())
                trend.eventsOfEmptyChannels.emplace(id, std::move(channel.ownEvents));
        } else if (!validateChannelForTrend(id, trend.declaredEvents)) {
            qCWarning(logger) << channel.dataLabel << "Channel is not valid. This channel will be disabled";
            trend.excludedChannels.push_back(id);
        } else {
            continue;
        }
        channels.remove(id);
    }
}

// Only one of two devices may know whose their session is. Where they name different patients, one of them is
// wrong, and the user has to say.
void joinLabels(DeviceSession &session, const DeviceSession &other)
{
    const bool isContradicted = session.contradicts(other);
    for (const auto label : {&DeviceSession::patientLabel, &DeviceSession::sessionLabel}) {
        if (isContradicted)
            (session.*label).clear();
        else if ((session.*label).isEmpty())
            session.*label = other.*label;
    }
}

// Devices that were docked together list the same session each.
std::vector<DeviceSession> distinctSessions(const std::vector<DeviceSession> &all)
{
    std::vector<DeviceSession> sessions;
    std::map<std::pair<qint64, int>, size_t> known; // by start and length
    for (const DeviceSession &session : all) {
        const auto [found, isNew] =
            known.emplace(std::pair(session.startTimeMs, session.numOfRecords), sessions.size());
        if (isNew) {
            sessions.push_back(session);
            continue;
        }
        DeviceSession &kept = sessions[found->second];
        joinLabels(kept, session);
        kept.measuredChannels.insert(session.measuredChannels.begin(), session.measuredChannels.end());
    }
    return sessions;
}

struct Loading {
    ParseStatus status;
    std::shared_ptr<LoadedTrend> trend;
};

Loading load(const QString &directory, const std::vector<TimeRange> &recording)
{
    const auto [status, parsed] = parseDownload(directory, {.recording = recording});
    if (!parsed)
        return {status, nullptr};
    auto trend = std::make_shared<LoadedTrend>();
    trend->folder = directory;
    trend->isWhole = parsed->isWhole;
    trend->serialNumber = parsed->serialNumber;
    trend->timeZone = parsed->deviceTimeZone;
    trend->downloadDateMs = parsed->downloadDateMs;
    trend->startMs = parsed->startDateMs;
    trend->endMs = parsed->endDateMs;
    trend->samplePeriodSec = parsed->samplePeriodSec;
    trend->longestPeriodSec = parsed->longestPeriodSec;
    trend->dataCaptureTimeMs = parsed->dataCaptureTimeMs;
    trend->sessions = distinctSessions(parsed->sessions);
    trend->recording = recording;
    trend->everySession = std::move(parsed->everySession);
    trend->spotChecks = std::move(parsed->spotChecks);
    trend->declaredEvents = {parsed->protocol, parsed->summary.trendVersion,
                             std::move(parsed->deviceChannels), std::move(parsed->infoTypeNames)};
    trend->channelDataMap = std::move(parsed->channelDataMap);

    for (Channel &channel : trend->channelDataMap.channels) {
        pairEvents(channel, *trend);
        keepMeasuredSensors(channel);
        addChangesFromBaseline(channel);
    }
    takeSystemEvents(*trend);
    keepShowableChannels(*trend);
    trend->channelDataMap.combinePressureAndTemperature();
    return {status, std::move(trend)};
}

// Which its own device measured.
bool hasSamplesToShow(const DeviceSession &session, const LoadedTrend &trend)
{
    return std::ranges::any_of(session.measuredChannels, [&trend](int channelId) {
        return std::ranges::count(trend.excludedChannels, channelId) == 0;
    });
}

// The other device may have been with the patient, too, or with one whom it does not name.
bool mayBelongToOtherDevice(const DeviceSession &session, const LoadedTrend &trend)
{
    const TimeRange time = session.range();
    const std::vector<DeviceSession> others = sessionsOfOthers(trend.everySession, {time});
    return std::ranges::any_of(trend.everySession, [&](const DeviceSession &other) {
        return other.range() != time && other.startTimeMs <= time.endMs &&
               other.range().endMs >= time.startMs && std::ranges::count(others, other) == 0;
    });
}

// What the other device measured for the patient, only a trend that is loaded for the session tells. That
// takes as long as the import itself.
ParseStatus findEmptySessions(LoadedTrend &trend)
{
    Loading shown{ParseStatusEnum::COMPLETE, nullptr};
    for (const DeviceSession &session : trend.sessions) {
        const std::vector<TimeRange> recording{session.range()};
        if (session.numOfRecords == 0 || hasSamplesToShow(session, trend) || trend.serves(recording))
            continue;
        if (mayBelongToOtherDevice(session, trend)) {
            if (!shown.trend || !shown.trend->serves(recording)) {
                shown.trend.reset();
                shown = load(trend.folder, recording);
            }
            if (!shown.trend)
                break;
            if (shown.trend->holdsSamplesOf(session.range()))
                continue;
        }
        trend.emptySessions.push_back(session.range());
    }
    return shown.status;
}

} // namespace

LoadOutcome loadTrend(const QString &directory, const std::vector<TimeRange> &recording)
{
    auto [status, trend] = load(directory, recording);
    if (trend && recording.empty())
        status = findEmptySessions(*trend);
    return {status, status == ParseStatusEnum::COMPLETE ? std::move(trend) : nullptr};
}

SpotChecksOutcome loadSpotChecks(DataLibrary &library, const std::vector<SpotCheckSession> &stored)
{
    std::map<QString, std::set<qint64>> importsByFolder;
    for (const SpotCheckSession &check : stored)
        importsByFolder[check.download_directory].insert(check.import_id);

    SpotChecksOutcome outcome{ParseStatusEnum::COMPLETE, {}};
    for (const auto &[folder, imports] : importsByFolder) {
        ParseOptions options{.onlySpotChecks = true};
        const QString place = library.placeOfDownload(folder);
        ParseOutcome parsed = parseDownload(place, options);
        if (parsed.trend) {
            options.spotCheckTimes = changedTimes(
                library, imports, heldSpotChecks(parsed.trend->serialNumber, parsed.trend->spotChecks));
            if (!options.spotCheckTimes.empty())
                parsed = parseDownload(place, options);
        }
        if (!parsed.trend)
            return {parsed.status, {}};
        outcome.spotChecks.emplace(folder, std::move(parsed.trend->spotChecks));
    }
    return outcome;
}
