#include "model/TrendLoader.h"

#include "model/ChannelValidators.h"
#include "trend/catalogue/Channels.h"
#include "trenddb/TrendImport.h"

#include <QLoggingCategory>

using namespace ChannelConstants;

namespace {

Q_LOGGING_CATEGORY(logger, "model.load")

void pairEvents(ChannelVM &channel, const LoadedTrend &trend, const std::vector<qint64> &recordingEndsMS)
{
    const qint64 endMS = trend.fullEndDateMS;
    auto &events = channel.nonTranslatedAndSystemEventList;
    if (trend.eventRepo.trendProtocol == TrendProtocol::QZ) {
        events = closeQZEvents(std::move(events), endMS);
        channel.forEachParam([&](ParamVM &param) { param.adjustQZEventDataPointList(endMS); });
    } else {
        EventPairing pairing{.firstDateMS = {}, .lastDateMS = endMS, .recordingEndsMS = recordingEndsMS};
        events = pairTavrekEvents(std::move(events), pairing);
        pairing.firstDateMS = trend.fullStartDateMS;
        channel.forEachParam([&](ParamVM &param) { param.adjustTavrekEventDataPointList(pairing); });
    }
}

// Of regional oximetry only what was measured stays. Every sensor can show the change from a baseline, which
// the user may set later.
void keepMeasuredSensors(ChannelVM &channel)
{
    for (const RegOxSensorSpec &spec : RegOxConstants::SENSORS) {
        PodVM *pod = channel.podVMMap.find(spec.podUUID);
        SensorVM *sensor = pod ? pod->sensorVMMap.find(spec.uuid) : nullptr;
        if (!sensor)
            continue;
        for (const int paramId : sensor->dataVMMap.keys()) {
            if (sensor->dataVMMap.find(paramId)->dataList.empty())
                sensor->dataVMMap.remove(paramId);
        }
        if (!sensor->dataVMMap.isEmpty())
            channel.getOrCreateParam(regOxParamUUID(RegOxKind::RSO2_BASELINE_DELTA, spec.number));
        else
            pod->sensorVMMap.remove(spec.uuid);
        if (pod->sensorVMMap.isEmpty())
            channel.podVMMap.remove(spec.podUUID);
    }
}

bool hasSamples(const ChannelVM &channel)
{
    bool found = false;
    channel.forEachParam([&found](const ParamVM &param) { found = found || !param.dataList.empty(); });
    return found;
}

// Leaves the channels that can be shown. Of the others their events stay, where those mean something alone.
void filterChannels(LoadedTrend &trend, const std::vector<qint64> &recordingEndsMS)
{
    OrderedMap<int, ChannelVM> &channels = trend.channelDataMap.channels;
    for (const int uuid : channels.keys()) {
        ChannelVM &channel = *channels.find(uuid);
        pairEvents(channel, trend, recordingEndsMS);
        keepMeasuredSensors(channel);
        auto &events = channel.nonTranslatedAndSystemEventList;
        if (uuid == CHANNEL_SYSTEM_UUID) {
            trend.systemEventList = std::move(events);
            trend.deviceAddedManualEventList = std::move(channel.manualEventList);
        } else if (!hasSamples(channel)) {
            if (!events.empty())
                trend.channelNoDataWithEventsMap.emplace(uuid, std::move(events));
        } else if (!validateChannelForTrend(uuid, trend.eventRepo)) {
            qCWarning(logger) << channel.dataLabel << "Channel is not valid. This channel will be disabled";
            trend.excludedChannels.push_back(uuid);
        } else {
            continue;
        }
        channels.remove(uuid);
    }
    trend.channelDataMap.processCombinedChannels();
}

// Devices that were docked together list the same session each, and only one of them may know its labels.
std::vector<TrendSBSessionVM> distinctSessions(const std::vector<TrendSBSessionVM> &all)
{
    std::vector<TrendSBSessionVM> sessions;
    std::map<std::pair<qint64, int>, size_t> known; // by start and length
    for (const TrendSBSessionVM &session : all) {
        if (session.isOn) {
            const auto [found, isNew] =
                known.emplace(std::pair(session.startTimeMS, session.numOfRecords), sessions.size());
            if (!isNew) {
                TrendSBSessionVM &kept = sessions[found->second];
                if (kept.patientLabel.isEmpty())
                    kept.patientLabel = session.patientLabel;
                if (kept.sessionLabel.isEmpty())
                    kept.sessionLabel = session.sessionLabel;
                continue;
            }
        }
        sessions.push_back(session);
    }
    return sessions;
}

} // namespace

LoadOutcome parseTrendDBDir(const QString &directory)
{
    const auto [status, parsed] = parseData(directory);
    if (!parsed)
        return {status, nullptr};
    auto trend = std::make_shared<LoadedTrend>();
    trend->fileSystemDirectoryPath = directory;
    trend->serialNumber = parsed->serialNumber;
    trend->currentTimeZone = parsed->deviceTimeZone;
    trend->downloadDateMS = parsed->downloadDateMS;
    trend->fullStartDateMS = parsed->startDateMS;
    trend->fullEndDateMS = parsed->endDateMS;
    trend->samplingRateSec = parsed->samplingRateSec;
    trend->dataCaptureTimeMS = parsed->dataCaptureTimeMS;
    trend->sessions = distinctSessions(parsed->allTrendDBSessionsList);
    trend->sessionRecords = std::move(parsed->sessionRecords);
    trend->eventRepo = {parsed->protocol, parsed->trendDBInfo.trendVersion,
                        std::move(parsed->trendDBChannelMap), std::move(parsed->infoTypeMap)};
    trend->channelDataMap = std::move(parsed->dataVMMap);
    filterChannels(*trend, parsed->recordingEndsMS);
    return {status, std::move(trend)};
}

SessionRecordsOutcome parseSessionRecordDBMultipleDir(const QStringList &directories)
{
    SessionRecordsOutcome outcome{ParseStatusEnum::COMPLETE, {}};
    for (const QString &directory : directories) {
        const auto [status, parsed] = parseData(directory, {.onlySpotChecks = true});
        if (!parsed)
            return {status, {}};
        outcome.sessionRecords.emplace(directory, std::move(parsed->sessionRecords));
    }
    return outcome;
}
