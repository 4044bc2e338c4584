#include "trenddb/TavrekParser.h"

#include "foundation/FileError.h"
#include "foundation/FileHelper.h"
#include "foundation/NumberText.h"
#include "trend/InfoTypeLookup.h"
#include "trend/catalogue/InfoTypes.h"
#include "trenddb/DevicePolicy.h"
#include "trenddb/MeasuredChannels.h"
#include "trenddb/SessionRecords.h"
#include "trenddb/TavrekEvents.h"
#include "trenddb/TavrekFiles.h"

#include <QLoggingCategory>
#include <filesystem>
#include <mutex>
#include <set>

using namespace TrendDBConstants;

namespace {

Q_LOGGING_CATEGORY(logger, "trenddb.tavrek")

// What the small files of a device say. Those of all devices are read before the first sample.
struct DeviceDirectory {
    TavrekDevice device;
    DevicePolicy policy;
    std::map<quint32, QString> infoTypeNames;
    std::vector<ZraParameter> zraParameters;
    std::map<quint32, DeviceChannel> channels;
    RingSamples samples;
    std::vector<DeviceSession> allSessions; // lost ones too
};

// A parameter, and all rings of a device that hold samples of it.
struct Measurement {
    struct Ring {
        QString channelPath;
        DeviceParameter stored;
    };
    Parameter *param;
    std::vector<Ring> rings;
};

// Runs steps of which each may fail without the others. Several threads may call it.
class Attempts {
public:
    template <class Step> void run(Step step)
    {
        try {
            step();
        } catch (...) {
            const std::lock_guard lock(m_mutex);
            if (!m_failure)
                m_failure = std::current_exception();
        }
    }
    void rethrowFirstFailure() const
    {
        if (m_failure)
            std::rethrow_exception(m_failure);
    }

private:
    std::mutex m_mutex;
    std::exception_ptr m_failure;
};

QString pathOf(const QString &folder, const QString &name)
{
    return folder + QLatin1Char('/') + name;
}

// What `read` makes of the file's bytes.
template <class Read>
auto readFile(const DownloadFiles &files, const QString &folder, const QString &name,
              const ParseStatus &ifMissing, Read read)
{
    const std::optional<QByteArray> file = files.read(pathOf(folder, name));
    if (!file)
        throw ParserError(ifMissing, name.toStdString() + " is missing");
    try {
        return read(*file);
    } catch (const ShortDataError &) {
        throw ParserError(ParseStatusEnum::TREND_DB_DIRECTORY_PARSING_FAILED,
                          name.toStdString() + " is cut short");
    }
}

TrendSummary readInfo(const DownloadFiles &files, const QString &devicePath)
{
    return readFile(files, devicePath, QLatin1String(FILE_NAME_INFO_TREND),
                    ParseStatusEnum::INFO_TREND_FILE_MISSING, readInfoTrend);
}

std::vector<QString> pathsOf(const QString &folder, std::initializer_list<const char *> names)
{
    std::vector<QString> paths;
    for (const char *name : names)
        paths.push_back(pathOf(folder, QLatin1String(name)));
    return paths;
}

// A folder that cannot be read must not pass for a device without channels.
std::set<QString> foldersIn(const QString &path)
{
    namespace fs = std::filesystem;
    std::set<QString> names;
    for (const fs::directory_entry &entry : fs::directory_iterator(path.toStdU16String())) {
        if (entry.is_directory())
            names.insert(QString::fromStdU16String(entry.path().filename().u16string()));
    }
    return names;
}

void takeSessions(DeviceDirectory &directory, std::vector<DeviceSession> sessions)
{
    TrendSummary &info = directory.device.info;
    if (sessions.front().numOfRecords == 0) { // a pause before the first sample
        const int pause = sessions.front().pausePeriods;
        info.timeIndex -= pause;
        setPeriodCount(info, info.totalOnlineAndOfflineSampleCount - pause);
        sessions.erase(sessions.begin());
    }
    directory.samples = findRingSamples(info, sessions);
    directory.allSessions = sessions;

    const auto lost = std::find_if(sessions.rbegin(), sessions.rend(),
                                   [](const DeviceSession &session) { return session.isLostSession; });
    if (lost != sessions.rend())
        qCDebug(logger, "Truncating lost sessions, %td are left", lost - sessions.rbegin());
    sessions.erase(sessions.begin(), lost.base());
    if (sessions.empty())
        directory.samples = {};
    info.sessions = std::move(sessions);
}

QString devicePath(const QString &folder, bool isHub)
{
    return pathOf(folder,
                  QLatin1String(isHub ? TREND_FILE_NAME_DEVICE_ARBEL : TREND_FILE_NAME_DEVICE_CORVIN_4));
}

DeviceDirectory openDevice(const QString &folder, bool isHub, const DownloadInfo &download,
                           const ParseOptions &options)
{
    const QString path = devicePath(folder, isHub);
    DeviceDirectory directory;
    TavrekDevice &device = directory.device;
    device.path = path;
    device.isHub = isHub;
    device.serialNumber =
        isHub ? download.serialNumber : download.attachedCorvin4SerialNumber.value_or(QString());
    device.timeZone = download.deviceTimeZone;
    std::vector<QString> smallFiles = pathsOf(
        path, {FILE_NAME_INFO_TREND, FILE_NAME_INFOTYPE_MAP, FILE_NAME_SESSIONS, FILE_NAME_SESSION_RECORDS});
    if (!options.onlySpotChecks)
        std::ranges::copy(pathsOf(path, {FILE_NAME_ZRA_PARAMETERS, FILE_NAME_CHANNELS}),
                          std::back_inserter(smallFiles));
    device.files.readAhead(smallFiles);
    device.info = readInfo(device.files, path);
    device.storedTimeIndex = device.info.timeIndex;
    device.clockOffsetMs = wholeSecond(*download.downloadTimeMs) - device.info.lastCaptureMs;

    directory.infoTypeNames = readFile(device.files, path, QLatin1String(FILE_NAME_INFOTYPE_MAP),
                                       ParseStatusEnum::INFO_TYPE_MAP_MISSING, readInfoTypeMap);
    takeSessions(directory, readFile(device.files, path, QLatin1String(FILE_NAME_SESSIONS),
                                     ParseStatusEnum::SESSIONS_FILE_MISSING,
                                     [&](const QByteArray &file) { return readSessions(file, device); }));
    if (!isMissing(pathOf(folder, QLatin1String(FILE_NAME_DEVICE_POLICY))))
        directory.policy = readDevicePolicy(pathOf(folder, QLatin1String(FILE_NAME_DEVICE_POLICY)));
    if (options.onlySpotChecks)
        return directory;

    if (const auto file = device.files.read(pathOf(path, QLatin1String(FILE_NAME_ZRA_PARAMETERS))))
        directory.zraParameters = readZraParameters(*file);
    directory.channels = readFile(
        device.files, path, QLatin1String(FILE_NAME_CHANNELS), ParseStatusEnum::CHANNELS_FILE_MISSING,
        [&](const QByteArray &file) { return readChannels(file, device.info.numOfChannels); });
    return directory;
}

// Creates the device's channels and answers with their records. The catalogue may lack some.
std::map<quint32, DeviceChannel> createChannels(const DeviceDirectory &directory, ChannelDataMap &trend)
{
    std::map<quint32, DeviceChannel> created;
    for (const auto &[key, record] : directory.channels) {
        const std::optional<int> zraChannel = trend.zraParameters.channelForKey(key);
        const std::optional<int> id = zraChannel ? zraChannel : getChannelIdFromInfoType(key);
        Channel *channel = id ? trend.getOrCreateChannel(*id) : nullptr;
        if (!channel) {
            qCWarning(logger, "Unhandled Channel InfoType: %08X", key);
            continue;
        }
        if (const std::optional<int> sensor = getRegoxSensorIdFromChannelInfoType(key))
            channel->getOrCreateSensor(*sensor);
        created.emplace(key, record);
    }
    return created;
}

// Reads the list of the channel's parameters and creates those that have samples.
void findMeasurements(const DownloadFiles &files, const QString &channelPath, DeviceChannel &channel,
                      ChannelDataMap &trend, std::vector<Measurement> &measurements)
{
    for (const DeviceParameter &stored :
         readFile(files, channelPath, QLatin1String(FILE_NAME_CHANNEL_PARAMETERS),
                  ParseStatusEnum::PARAMETERS_FILE_MISSING, readParameters)) {
        const std::optional<int> paramId =
            getParamIdFromInfoType(stored.parameterInfoType, channel.channelInfoType, trend.zraParameters);
        const bool isListed = std::ranges::count(channel.channelParamList, stored.parameterInfoType,
                                                 &DeviceParameter::parameterInfoType) > 0;
        if (!paramId || isListed)
            continue;
        channel.channelParamList.push_back(stored);
        // Wendo is one source of the respiration rate, which has a ring of its own.
        Parameter *param =
            stored.parameterInfoType == INFOTYPE_PARAM_WENDO ? nullptr : trend.getOrCreateParam(*paramId);
        if (!param)
            continue;
        auto known = std::ranges::find(measurements, param, &Measurement::param);
        if (known == measurements.end())
            known = measurements.insert(known, {param, {}});
        known->rings.push_back({channelPath, stored});
    }
}

void readSamples(const DownloadFiles &files, const Measurement &measurement,
                 const std::vector<RingSamples> &samples)
{
    for (const auto &[channelPath, stored] : measurement.rings) {
        readFile(files, channelPath, hexText(stored.parameterInfoType) + QLatin1String(FILE_FORMAT_DAT),
                 ParseStatusEnum::PARAMETER_FILE_MISSING, [&, &parameter = stored](const QByteArray &file) {
                     for (const RingSamples &part : samples)
                         readSampleRing(file, parameter, part, *measurement.param);
                 });
    }
}

// What can be read is there when this throws. `continuous` collects the parameters that the device measures
// all the time.
void readChannelDirectories(DeviceDirectory &directory, ParsedTrend &trend,
                            std::set<const Parameter *> &continuous)
{
    std::map<quint32, DeviceChannel> channels = createChannels(directory, trend.channelDataMap);
    DownloadFiles &files = directory.device.files;
    const std::set<QString> folders = foldersIn(directory.device.path);
    const auto forEachDirectory = [&](auto read) {
        for (auto &[key, channel] : channels) {
            if (folders.contains(hexText(key, 8)))
                read(pathOf(directory.device.path, hexText(key, 8)), channel);
        }
    };
    std::vector<QString> smallFiles;
    forEachDirectory([&](const QString &path, const DeviceChannel &) {
        std::ranges::copy(pathsOf(path, {FILE_NAME_CHANNEL_PARAMETERS, FILE_NAME_CHANNEL_EVENTS_INFO,
                                         FILE_NAME_CHANNEL_EVENTS, FILE_NAME_CHANNEL_PAYLOAD}),
                          std::back_inserter(smallFiles));
    });
    files.readAhead(smallFiles);

    Attempts attempts;
    std::vector<Measurement> measurements;
    forEachDirectory([&](const QString &path, DeviceChannel &channel) {
        attempts.run([&] { findMeasurements(files, path, channel, trend.channelDataMap, measurements); });
    });
    for (const Measurement &measurement : measurements)
        continuous.insert(measurement.param);
    const auto samples = samplesOf(directory.device.stays, directory.samples);
    forEachInParallel(measurements, [&](const Measurement &measurement) {
        attempts.run([&] { readSamples(files, measurement, samples); });
    });
    forEachDirectory([&](const QString &path, DeviceChannel &channel) {
        attempts.run([&] { readChannelEvents(directory.device, path, channel, trend); });
    });
    trend.deviceChannels.merge(channels); // of a channel of both devices the docked one's record stays
    attempts.rethrowFirstFailure();
}

// As readChannelDirectories().
void readDevice(DeviceDirectory &directory, const ParseOptions &options, ParsedTrend &trend,
                std::set<const Parameter *> &continuous)
{
    const TavrekDevice &device = directory.device;
    // Where two devices name one info type, each names its own events, and the hub what is asked later.
    for (const auto &[infoType, name] : directory.infoTypeNames)
        trend.infoTypeNames.insert_or_assign(infoType, name);

    const SampleCounts before = countSamples(trend.channelDataMap);
    Attempts attempts;
    attempts.run([&] {
        if (!options.onlySpotChecks)
            readChannelDirectories(directory, trend, continuous);
    });
    std::vector<DeviceSession> sessions = device.info.sessions;
    if (options.recording.empty()) // only an import asks for it
        noteMeasuredChannels(sessions, trend.channelDataMap, before);
    std::ranges::move(sessions, std::back_inserter(trend.sessions));
    attempts.run([&] {
        readSessionRecords(device, options, directory.policy.customManualParameters, trend.spotChecks);
    });
    attempts.rethrowFirstFailure();
}

// Several channels and devices may measure a parameter, and events bring measurements in any order.
void orderSamples(Parameter &param, bool isContinuous)
{
    std::vector<Sample> &samples = param.samples;
    if (!std::ranges::is_sorted(samples, {}, &Sample::ms))
        param.sortDataPoints();
    if (!isContinuous)
        return; // some thermometers report twice in a second
    const auto isSameTime = [](const Sample &a, const Sample &b) { return a.ms == b.ms; };
    // Of two values for one time the one that was read last stays, as the position sensor's risk does.
    if (std::ranges::adjacent_find(samples, isSameTime) != samples.end())
        samples.erase(samples.begin(), std::unique(samples.rbegin(), samples.rend(), isSameTime).base());
    param.findGaps();
}

std::vector<DeviceSession> sessionsOfAll(const std::vector<DeviceDirectory> &directories)
{
    std::vector<DeviceSession> sessions;
    for (const DeviceDirectory &directory : directories)
        sessions.insert(sessions.end(), directory.allSessions.begin(), directory.allSessions.end());
    return sessions;
}

// Where the device that made the recording cannot be read, nobody knows whether what the other one has is of
// the same patient.
bool mayBeOfOthers(const std::vector<DeviceSession> &readable, const std::vector<TimeRange> &recording)
{
    const auto names = [](const DeviceSession &session) { return !session.patient().isEmpty(); };
    const auto isOfRecording = [&recording](const DeviceSession &session) {
        return std::ranges::count(recording, session.range()) > 0;
    };
    return !recording.empty() && std::ranges::any_of(readable, names) &&
           std::ranges::none_of(readable, isOfRecording);
}

// As in the folder for a docked device when none was docked.
bool isNothingThere(const std::exception_ptr &failure)
{
    try {
        std::rethrow_exception(failure);
    } catch (const ParserError &error) {
        return error.status == ParseStatusEnum::INFO_TREND_FILE_MISSING;
    } catch (...) {
        return false;
    }
}

// Devices that were docked together list the same session each, and only one of them may know whose it is.
void shareNames(std::vector<DeviceDirectory> &directories)
{
    const std::vector<DeviceSession> all = sessionsOfAll(directories);
    for (DeviceDirectory &directory : directories) {
        for (DeviceSession &session : directory.allSessions) {
            const auto named = std::ranges::find_if(all, [&session](const DeviceSession &other) {
                return other.range() == session.range() && !other.patient().isEmpty();
            });
            if (session.patient().isEmpty() && named != all.end())
                session.patientLabel = named->patient();
        }
    }
}

// What is known of the trend before its channels are read. `directories` ends with the hub where there is
// one, which speaks for both devices.
ParsedTrend beginTrend(const DownloadInfo &download, const std::vector<DeviceDirectory> &directories)
{
    ParsedTrend trend;
    trend.serialNumber = download.serialNumber;
    trend.deviceTimeZone = download.deviceTimeZone;
    trend.downloadDateMs = wholeSecond(*download.downloadTimeMs);
    trend.endDateMs = trend.downloadDateMs;
    trend.summary = directories.back().device.info;
    trend.dataCaptureTimeMs = trend.summary.dataCaptureTimeMs();
    trend.startDateMs = std::numeric_limits<qint64>::max();
    std::vector<ZraParameter> zraParameters;
    for (const DeviceDirectory &directory : directories) {
        const TavrekDevice &device = directory.device;
        trend.startDateMs = std::min(trend.startDateMs, device.info.startMs + device.clockOffsetMs);
        zraParameters.insert(zraParameters.end(), directory.zraParameters.begin(),
                             directory.zraParameters.end());
    }
    trend.channelDataMap.zraParameters = ZraParameterTable(zraParameters);
    return trend;
}

// Of two devices' failures the hub's is kept.
struct Failures {
    std::exception_ptr first;
    bool isAnyOfDrive = false; // else the files themselves are damaged, and will be so tomorrow
};

bool isOfDrive(const std::exception &error)
{
    return dynamic_cast<const FileError *>(&error) ||
           dynamic_cast<const std::filesystem::filesystem_error *>(&error);
}

// Runs a step of reading a device; false when it fails.
template <class Step> bool succeeds(bool isHub, Failures &failures, Step step)
{
    try {
        step();
        return true;
    } catch (const std::exception &error) {
        qCWarning(logger, "The %s cannot be read: %s", isHub ? "hub" : "docked device", error.what());
        failures.isAnyOfDrive = failures.isAnyOfDrive || isOfDrive(error);
        if (isHub || !failures.first)
            failures.first = std::current_exception();
        return false;
    }
}

} // namespace

ParsedTrend parseTavrekTrend(const QString &folder, const DownloadInfo &download, const ParseOptions &options)
{
    Failures failures;
    std::vector<DeviceDirectory> directories;
    for (const bool isHub : {false, true}) { // of two values for one time the one that is read last stays
        if (!isMissing(devicePath(folder, isHub))) {
            succeeds(isHub, failures,
                     [&] { directories.push_back(openDevice(folder, isHub, download, options)); });
        }
    }
    if (directories.empty()) {
        if (failures.first)
            std::rethrow_exception(failures.first);
        throw ParserError(ParseStatusEnum::NO_VALID_TREND_DIRECTORIES_FOUND, "No device directory");
    }

    shareNames(directories);
    std::vector<DeviceSession> everySession = sessionsOfAll(directories);
    if (failures.first && !isNothingThere(failures.first) && mayBeOfOthers(everySession, options.recording))
        std::rethrow_exception(failures.first);
    const std::vector<DeviceSession> others = sessionsOfOthers(everySession, options.recording);
    for (DeviceDirectory &directory : directories)
        directory.device.stays = staysOf(directory.allSessions, others);

    // What a device that breaks off has told so far stays beside a whole device, but is no trend by itself.
    ParsedTrend trend = beginTrend(download, directories);
    trend.everySession = std::move(everySession);
    std::set<const Parameter *> continuous;
    bool hasWholeDevice = false;
    for (DeviceDirectory &directory : directories) {
        const bool isWhole = succeeds(directory.device.isHub, failures,
                                      [&] { readDevice(directory, options, trend, continuous); });
        hasWholeDevice = hasWholeDevice || isWhole;
    }
    if (!hasWholeDevice)
        std::rethrow_exception(failures.first);
    trend.isWhole = !failures.isAnyOfDrive;
    for (Channel &channel : trend.channelDataMap.channels) {
        for (Parameter *param : channel.allParams())
            orderSamples(*param, continuous.contains(param));
    }
    return trend;
}

TrendSummary readTavrekTrendSummary(const QString &folder)
{
    for (const char *name : TREND_FILE_NAMES) {
        const QString path = pathOf(folder, QLatin1String(name));
        if (!isMissing(path) && !isMissing(pathOf(path, QLatin1String(FILE_NAME_INFO_TREND))))
            return readInfo({}, path);
    }
    throw ParserError(ParseStatusEnum::NO_VALID_TREND_DIRECTORIES_FOUND, "No device directory");
}
