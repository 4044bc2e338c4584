#include "trenddb/QZParser.h"

#include "foundation/FileError.h"
#include "trend/InfoTypeLookup.h"
#include "trend/catalogue/Channels.h"
#include "trend/catalogue/TrendFiles.h"
#include "trenddb/QZFlags.h"
#include "trenddb/QZFormat.h"
#include "trenddb/QZSummary.h"

#include <QLoggingCategory>
#include <algorithm>

using namespace ChannelConstants;
using namespace TandelConstants;
using namespace QZParseStatusEnum;

namespace {

Q_LOGGING_CATEGORY(logger, "trenddb.qz")

// In the order of a sample's values.
struct SampledParam {
    int uuid;
    double divisor = 1;
};
constexpr SampledParam SAMPLED_PARAMS[] = {{SPO2_UUID}, {PR_UUID}, {PI_UUID, 100}, {ULVO_UUID}, {BRENN_UUID}};

// While one of these goes on, its parameter has no valid value.
constexpr quint32 INVALID_PARAM_EVENTS[] = {
    TrendDBConstants::INFOTYPE_EVENT_QUALIFIED_ALARM_SPO2_INVALID,
    TrendDBConstants::INFOTYPE_EVENT_QUALIFIED_ALARM_PR_INVALID,
    TrendDBConstants::INFOTYPE_EVENT_QUALIFIED_ALARM_PI_INVALID,
    TrendDBConstants::INFOTYPE_EVENT_QUALIFIED_ALARM_ULVO_INVALID,
    TrendDBConstants::INFOTYPE_EVENT_QUALIFIED_ALARM_RR_INVALID,
};

std::vector<const QZFlag *> flagsIn(const QZFlagWords &words)
{
    std::vector<const QZFlag *> flags;
    const auto add = [&flags](std::span<const QZFlag> family, quint32 word) {
        for (const QZFlag &flag : family) {
            if (word & flag.bit)
                flags.push_back(&flag);
        }
    };
    add(QZFlags::HOST_STATUSES, words.hostStatuses);
    add(QZFlags::PARAM_EXCEPTIONS, words.paramExceptions);
    add(QZFlags::PULSE_OX_EXCEPTIONS, words.pulseOxExceptions);
    add(QZFlags::HOST_EVENTS, words.hostEvents);
    return flags;
}

// From the reading of the device's clock, taken as local time, to the epoch.
qint64 clockOffsetMS(qint64 deviceMS)
{
    const QDateTime reading = QDateTime::fromMSecsSinceEpoch(deviceMS, Qt::UTC);
    return datetimeMillis(reading.date(), reading.time()) - deviceMS;
}

// One pass over the records. What it remembers between them: the time, the values that the next differences
// start from, and the events that go on.
class DumpReader {
public:
    // `knownStartMS`: when the trend began, according to its first parse.
    explicit DumpReader(std::optional<qint64> knownStartMS);
    ParsedTrend read(const QByteArray &dump);

private:
    struct OpenEvent {
        const QZFlag *flag;
        size_t index; // in m_events
    };

    void readRecord(ByteReader &reader);
    void addHostStart(const QZHostStart &start);
    void addHostEvents(quint32 word);
    void addSample(qint64 timeMS, const QZSample &sample);
    void keep(ParamVM &param, qint64 timeMS, double value) const;
    bool isInvalid(int paramId) const;
    void begin(qint64 deviceMS);
    qint64 timeOf(const QZHostStart &start);
    qint64 timeAfterPause(qint64 deviceMS, qint64 timeMS);
    void changeSampleRate(int rateSec);
    void applyFlags(qint64 timeMS, const QZFlagWords &words);
    void beginEvent(qint64 timeMS, const QZFlag &flag);
    void finish();

    qint64 stepMS() const { return m_sampleRateSec * 1000LL; }
    qint64 nextMS() const { return m_latestMS + stepMS(); }

    ParsedTrend m_trend;
    std::array<ParamVM *, std::size(SAMPLED_PARAMS)> m_params{};
    ParamVM *m_temperature;

    const std::optional<qint64> m_knownStartMS;
    qint64 m_zoneShiftMS = 0; // from this computer's local time to that of the first parse
    std::optional<qint64> m_firstMS;
    qint64 m_latestMS = 0;
    qint64 m_clockOffsetMS = 0;
    int m_sampleRateSec = DEFAULT_SAMPLING_RATE_SEC;
    bool m_hasChangedSampleRate = false;

    QZSample m_sample{}; // the latest, whether or not it was kept
    qint64 m_validSamples = 0;

    QZFlagWords m_flags;
    std::vector<OpenEvent> m_openEvents;
    std::vector<ExtendedEventDataPointVM> m_events; // in the order in which they began

    int m_unknownSentinels = 0;
};

DumpReader::DumpReader(std::optional<qint64> knownStartMS) : m_knownStartMS(knownStartMS)
{
    m_trend.protocol = TrendProtocol::QZ;
    ChannelDataMap &data = m_trend.dataVMMap;
    data.getOrCreateChannel(CHANNEL_TANDEL_UUID);
    data.getOrCreateChannel(CHANNEL_TEMP_UUID);
    std::ranges::transform(SAMPLED_PARAMS, m_params.begin(),
                           [&data](const SampledParam &param) { return data.getOrCreateParam(param.uuid); });
    m_temperature = data.getOrCreateParam(TemperatureConstants::TEMP_UUID);
}

ParsedTrend DumpReader::read(const QByteArray &dump)
{
    if (dump.size() < TrendHeader::SIZE_BYTES)
        throw ParserError(INCOMPLETE_TREND_DATA, "Incomplete trend data: no header");
    ByteReader reader(dump);
    const TrendHeader header = unpackHeader(reader);
    if (header.trendSizeBytes > reader.remaining())
        throw ParserError(INCOMPLETE_TREND_DATA,
                          "TrendSize reported as (" + std::to_string(header.trendSizeBytes) +
                              "), but file only contains (" + std::to_string(reader.remaining()) +
                              ") trend data bytes");
    const size_t end = reader.position() + header.trendSizeBytes;
    while (reader.position() < end)
        readRecord(reader);
    finish();
    qCDebug(logger, "Trend of %u bytes: %lld valid samples, %zu events, %d unknown sentinels",
            header.trendSizeBytes, m_validSamples, m_events.size(), m_unknownSentinels);
    return std::move(m_trend);
}

void DumpReader::readRecord(ByteReader &reader)
{
    if (reader.remaining() < SENTINEL_BYTES_SIZE)
        throw ParserError(TREND_INVALID_SENTINEL_VALUE, "Unable to unpack sentinel value");
    const auto sentinel = reader.read<quint16>();
    const std::optional<int> size = getSizeBytes(sentinel);
    if (!size) {
        if (m_unknownSentinels++ == 0) // a damaged dump may hold any number of them
            qCWarning(logger, "No record begins with 0x%04X, skipping to the next one", sentinel);
        return;
    }
    ByteReader record(reader.readBytes(*size - SENTINEL_BYTES_SIZE));

    using enum DataRecordType;
    const DataRecordType type{sentinel};
    const bool hasTime =
        type == HOST_START_WITH_TIMESTAMP || type == CONTINUE || type == HOST_START_WITHOUT_TIMESTAMP;
    if (!m_firstMS && !hasTime && type != NOP)
        throw ParserError(TREND_DATA_RECORD_UNKNOWN_TIMESTAMP,
                          "Invalid data - Trying to add record without any timestamp info.");
    switch (type) {
    case HOST_START_WITH_TIMESTAMP:
    case CONTINUE:
    case HOST_START_WITHOUT_TIMESTAMP:
        addHostStart(readHostStart(record, sentinel));
        break;
    case UNCOMPRESSED_DATA:
        addSample(nextMS(), readSample(record));
        break;
    case BOARD_EXCEPTION:
        applyFlags(nextMS(), readFlags(record));
        break;
    case HOST_EVENTS:
        addHostEvents(readWords(record));
        break;
    case NOP:
        break;
    default: // COMPRESSED_DATA and its count
        while (!record.atEnd())
            addSample(nextMS(), readNextSample(record, m_sample));
    }
}

void DumpReader::addHostStart(const QZHostStart &start)
{
    const qint64 timeMS = timeOf(start);
    if (timeMS > nextMS()) {
        qCDebug(logger, "Device was turned off between %s and %s",
                qPrintable(msToDateStringLocal(m_latestMS)), qPrintable(msToDateStringLocal(timeMS)));
        applyFlags(m_latestMS, {});
    }
    applyFlags(timeMS, start.flags);
    addSample(timeMS, start.sample);
    changeSampleRate(start.sampleRateSec);
}

// The library has stored when the trend's sessions were. They stay there, even when the computer has
// travelled to another time zone since.
void DumpReader::begin(qint64 deviceMS)
{
    constexpr qint64 FARTHEST_ZONES_MS = 26LL * 3600 * 1000;
    m_clockOffsetMS = clockOffsetMS(deviceMS);
    const qint64 shiftMS = m_knownStartMS ? *m_knownStartMS - deviceMS - m_clockOffsetMS : 0;
    if (std::abs(shiftMS) <= FARTHEST_ZONES_MS)
        m_zoneShiftMS = shiftMS;
    m_clockOffsetMS += m_zoneShiftMS;
    m_firstMS = deviceMS + m_clockOffsetMS;
    m_latestMS = *m_firstMS;
}

qint64 DumpReader::timeOf(const QZHostStart &start)
{
    constexpr qint64 START_OF_2000_MS = 946684800000;
    const qint64 deviceMS = START_OF_2000_MS + start.timeSec * 1000LL;
    const bool isFirst = !m_firstMS;
    if (isFirst)
        begin(deviceMS);

    qint64 timeMS = deviceMS + m_clockOffsetMS;
    const qint64 rest = (timeMS - m_latestMS) % stepMS();
    if (rest != 0) {
        const qint64 driftMS = rest < 0 ? rest + stepMS() : rest;
        qCDebug(logger, "Device sample time has drifted from sample rate, adding %lldms", driftMS);
        timeMS += driftMS;
    }
    if (timeMS == m_latestMS &&
        !isFirst) { // the clock was set back by a moment: the next sample all the same
        m_clockOffsetMS += stepMS();
        return nextMS();
    }
    if (timeMS < m_latestMS)
        throw ParserError(TREND_DATA_RECORD_UNEXPECTED_TIMESTAMP,
                          "Unexpected timestamp: " + std::to_string(timeMS) +
                              ", previous record timestamp: " + std::to_string(m_latestMS));
    return timeMS > nextMS() ? timeAfterPause(deviceMS, timeMS) : timeMS;
}

// While a device records, its time runs on through the night of a clock change. After a pause its clock is
// taken as local time anew, except where that would go back: in spring, when the clock was not put forward.
qint64 DumpReader::timeAfterPause(qint64 deviceMS, qint64 timeMS)
{
    const qint64 offsetMS = clockOffsetMS(deviceMS) + m_zoneShiftMS;
    const qint64 localMS = timeMS + offsetMS - m_clockOffsetMS;
    if (localMS < nextMS())
        return timeMS;
    m_clockOffsetMS = offsetMS;
    return localMS;
}

void DumpReader::changeSampleRate(int rateSec)
{
    if (rateSec == 0 || rateSec == m_sampleRateSec)
        return;
    if (m_hasChangedSampleRate)
        throw ParserError(
            TREND_DATA_RECORD_UNEXPECTED_SAMPLE_RATE,
            "Sample rate was observed to have been set more than once in the same trend, previous: " +
                std::to_string(m_sampleRateSec) + ", current: " + std::to_string(rateSec));
    m_hasChangedSampleRate = true;
    // A trend has one rate. Where samples came at two, the shorter period has room for all.
    const bool isFirstSample = m_latestMS == m_firstMS;
    m_trend.samplingRateSec = isFirstSample ? rateSec : std::min(rateSec, m_sampleRateSec);
    m_sampleRateSec = rateSec;
}

void DumpReader::addHostEvents(quint32 word)
{
    QZFlagWords flags = m_flags;
    flags.hostEvents = word;
    applyFlags(nextMS(), flags);
    const quint32 tenths = word & 0x7FF;
    if (tenths != 0 && !(word & QZFlags::INVALID_TEMPERATURE))
        keep(*m_temperature, nextMS(), tenths / 10.0);
}

void DumpReader::addSample(qint64 timeMS, const QZSample &sample)
{
    bool isValid = false;
    for (size_t i = 0; i < sample.size(); ++i) {
        if (isInvalid(SAMPLED_PARAMS[i].uuid))
            continue;
        isValid = true;
        keep(*m_params[i], timeMS, sample[i] / SAMPLED_PARAMS[i].divisor);
    }
    m_validSamples += isValid;
    m_sample = sample;
    m_latestMS = timeMS;
}

void DumpReader::keep(ParamVM &param, qint64 timeMS, double value) const
{
    if (value < param.smallestPossibleValue || value > param.largestPossibleValue)
        return;
    if (!param.dataList.empty() && timeMS - param.dataList.back().ms > stepMS())
        param.invalidDataPointList.push_back(static_cast<int>(param.dataList.size()));
    param.dataList.push_back({timeMS, value});
}

bool DumpReader::isInvalid(int paramId) const
{
    return std::ranges::any_of(m_openEvents, [paramId](const OpenEvent &event) {
        return event.flag->parameter == paramId &&
               std::ranges::count(INVALID_PARAM_EVENTS, event.flag->infoType) > 0;
    });
}

// An event goes on until a record no longer has its flag.
void DumpReader::applyFlags(qint64 timeMS, const QZFlagWords &words)
{
    m_flags = words;
    const std::vector<const QZFlag *> flags = flagsIn(words);
    const auto ended =
        std::stable_partition(m_openEvents.begin(), m_openEvents.end(), [&flags](const OpenEvent &event) {
            return std::ranges::count(flags, event.flag->infoType, &QZFlag::infoType) > 0;
        });
    for (const OpenEvent &event : std::span(ended, m_openEvents.end())) {
        // One that began behind the last sample may end with it.
        m_events[event.index].endDateMS = std::max(m_events[event.index].timeMS, timeMS);
    }
    m_openEvents.erase(ended, m_openEvents.end());

    // Flags of one info type that are set together begin an event each.
    const std::vector<OpenEvent> goingOn = m_openEvents;
    for (const QZFlag *flag : flags) {
        const auto isSame = [flag](const OpenEvent &event) { return event.flag->infoType == flag->infoType; };
        if (std::ranges::none_of(goingOn, isSame))
            beginEvent(timeMS, *flag);
    }
}

void DumpReader::beginEvent(qint64 timeMS, const QZFlag &flag)
{
    const int dataUUID =
        getDataUUIDForGivenEventInfoType(flag.infoType, 0, false).value_or(CHANNEL_SYSTEM_UUID);
    m_openEvents.push_back({&flag, m_events.size()});
    m_events.push_back(
        {.timeMS = timeMS,
         .eventEnum = getEventFromInfoType(flag.infoType, 0, false, QString::fromLatin1(flag.name)),
         .stateEnum = EventStateEnum::ACTIVE,
         .typeEnum = dataUUID == CHANNEL_SYSTEM_UUID ? EventTypeEnum::ALERT : EventTypeEnum::ALARM,
         .dataUUID = dataUUID,
         .infoType = flag.infoType});
}

void DumpReader::finish()
{
    if (!m_firstMS)
        throw ParserError(NO_RECORDS_FOUND_IN_TREND_FILE, "No records found");
    applyFlags(m_latestMS, {});
    for (ExtendedEventDataPointVM &event : m_events) {
        ChannelDataMap &data = m_trend.dataVMMap;
        auto &events = event.dataUUID == CHANNEL_SYSTEM_UUID
                           ? data.getOrCreateChannel(CHANNEL_SYSTEM_UUID)->nonTranslatedAndSystemEventList
                           : data.getOrCreateParam(event.dataUUID)->eventDataPointList;
        events.push_back(std::move(event));
    }

    const std::optional<TrendDBInfo> info =
        summarizeQZTrend(*m_firstMS, m_latestMS, m_trend.samplingRateSec, m_validSamples);
    if (!info)
        throw ParserError(TREND_DB_INFO_PARSING_FAILED,
                          "TrendDB data integrity error: more samples than the trend is long");
    m_trend.trendDBInfo = *info;
    m_trend.allTrendDBSessionsList = info->trendDbSessionList;
    m_trend.startDateMS = info->startDateMilliSec;
    m_trend.endDateMS = info->lastCaptureDateMilliSec;
    m_trend.dataCaptureTimeMS = info->dataCaptureTimeMS();
}

std::optional<TrendDBInfo> readSummary(const QString &folder)
{
    try {
        return readQZSummary(folder);
    } catch (const FileError &error) {
        qCWarning(logger, "Error reading QZ TrendDbInfoFile: %s", error.what());
        return std::nullopt;
    }
}

ParsedTrend readDump(const QString &folder, std::optional<qint64> knownStartMS)
{
    const QByteArray dump =
        readBytesFromFile(folder + QLatin1Char('/') + QLatin1String(TrendDBConstants::QZ_TREND_FILE_NAME));
    return DumpReader(knownStartMS).read(dump);
}

} // namespace

ParsedTrend parseQZTrend(const QString &folder, const TrendDataVM &download)
{
    const std::optional<TrendDBInfo> summary = readSummary(folder);
    ParsedTrend trend = readDump(folder, summary ? std::optional(summary->startDateMilliSec) : std::nullopt);
    trend.serialNumber = download.serialNumber;
    trend.deviceTimeZone = download.deviceTimeZone;
    trend.downloadDateMS = wholeSecond(*download.downloadTimeMS);
    try {
        writeQZSummary(folder, trend.trendDBInfo);
    } catch (const FileError &error) { // a library on a read-only disk can still be looked at
        qCWarning(logger, "Failed to persist TrendDBInfo: %s", error.what());
    }
    return trend;
}

TrendDBInfo readQZInfo(const QString &folder)
{
    const std::optional<TrendDBInfo> summary = readSummary(folder);
    return summary ? *summary : readDump(folder, std::nullopt).trendDBInfo; // small enough to read again
}
