#include "trenddb/QZParser.h"

#include "foundation/FileError.h"
#include "trend/InfoTypeLookup.h"
#include "trend/catalogue/Channels.h"
#include "trend/catalogue/Parameters.h"
#include "trend/catalogue/TrendFiles.h"
#include "trenddb/QZFlags.h"
#include "trenddb/QZFormat.h"
#include "trenddb/QZSummary.h"

#include <QLoggingCategory>
#include <algorithm>
#include <numeric>

using namespace ChannelConstants;
using namespace TandelConstants;
using namespace QZParseStatusEnum;

namespace {

Q_LOGGING_CATEGORY(logger, "trenddb.qz")

// In the order of a sample's values.
struct SampledParam {
    int id;
    double divisor = 1;
};
constexpr SampledParam SAMPLED_PARAMS[] = {{SPO2_ID}, {PR_ID}, {PI_ID, 100}, {ULVO_ID}, {BRENN_ID}};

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

// One pass over the records. What it remembers between them: the time, the values that the next differences
// start from, and the events that go on.
class DumpReader {
public:
    // `zone`: that of the device's clock. `knownStartMs`: when the trend began, according to its first parse
    // in an unknown zone.
    DumpReader(const QTimeZone &zone, std::optional<qint64> knownStartMs);
    ParsedTrend read(const QByteArray &dump);

private:
    struct OpenEvent {
        const QZFlag *flag;
        size_t index; // in m_events
    };

    void readRecord(ByteReader &reader);
    void addHostStart(const QZHostStart &start);
    void addHostEvents(quint32 word);
    void addSample(qint64 timeMs, const QZSample &sample);
    void keep(Parameter &param, qint64 timeMs, double value) const;
    bool isInvalid(int paramId) const;
    qint64 clockOffsetMs(qint64 deviceMs) const;
    void begin(qint64 deviceMs);
    qint64 timeOf(const QZHostStart &start);
    qint64 timeAfterPause(qint64 deviceMs, qint64 timeMs);
    void changeSamplePeriod(qint64 fromMs, int periodSec);
    qint64 periodMsOf(const Sample &sample) const;
    void fillPeriods(Parameter &param, qint64 periodMs) const;
    void applyFlags(qint64 timeMs, const QZFlagWords &words);
    void beginEvent(qint64 timeMs, const QZFlag &flag);
    void finish();
    void summarize();

    qint64 stepMs() const { return m_stretches.back().periodMs; }
    qint64 nextMs() const { return m_latestMs + stepMs(); }

    ParsedTrend m_trend;
    std::array<Parameter *, std::size(SAMPLED_PARAMS)> m_params{};
    Parameter *m_temperature;

    const QTimeZone m_zone; // invalid: this computer's local time
    const std::optional<qint64> m_knownStartMs;
    qint64 m_zoneShiftMs = 0; // from this zone to that of the first parse
    std::optional<qint64> m_firstMs;
    qint64 m_latestMs = 0;
    qint64 m_clockOffsetMs = 0;
    bool m_wasClockSetBack = false; // and was not put right since

    // In which samples came at one rate, ascending.
    struct Stretch {
        qint64 startMs;
        qint64 periodMs;
    };
    std::vector<Stretch> m_stretches{{0, SAMPLE_PERIOD_MS}};

    QZSample m_sample{}; // the latest, whether or not it was kept
    qint64 m_validMs = 0;

    QZFlagWords m_flags;
    std::vector<OpenEvent> m_openEvents;
    std::vector<DeviceEvent> m_events; // in the order in which they began

    int m_unknownSentinels = 0;
};

DumpReader::DumpReader(const QTimeZone &zone, std::optional<qint64> knownStartMs)
    : m_zone(zone), m_knownStartMs(knownStartMs)
{
    m_trend.protocol = TrendProtocol::QZ;
    ChannelDataMap &data = m_trend.channelDataMap;
    data.getOrCreateChannel(CHANNEL_TANDEL_ID);
    data.getOrCreateChannel(CHANNEL_TEMP_ID);
    std::ranges::transform(SAMPLED_PARAMS, m_params.begin(),
                           [&data](const SampledParam &param) { return data.getOrCreateParam(param.id); });
    m_temperature = data.getOrCreateParam(TemperatureConstants::TEMP_ID);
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
    qCDebug(logger, "Trend of %u bytes: valid samples for %lld ms, %zu events, %d unknown sentinels",
            header.trendSizeBytes, m_validMs, m_events.size(), m_unknownSentinels);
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
    if (!m_firstMs && !hasTime && type != NOP)
        throw ParserError(TREND_DATA_RECORD_UNKNOWN_TIMESTAMP,
                          "Invalid data - Trying to add record without any timestamp info.");
    switch (type) {
    case HOST_START_WITH_TIMESTAMP:
    case CONTINUE:
    case HOST_START_WITHOUT_TIMESTAMP:
        addHostStart(readHostStart(record, sentinel));
        break;
    case UNCOMPRESSED_DATA:
        addSample(nextMs(), readSample(record));
        break;
    case BOARD_EXCEPTION:
        applyFlags(nextMs(), readFlags(record));
        break;
    case HOST_EVENTS:
        addHostEvents(readWords(record));
        break;
    case NOP:
        break;
    default: // COMPRESSED_DATA and its count
        while (!record.atEnd())
            addSample(nextMs(), readNextSample(record, m_sample));
    }
}

void DumpReader::addHostStart(const QZHostStart &start)
{
    const qint64 timeMs = timeOf(start);
    if (timeMs > nextMs()) {
        qCDebug(logger, "Device was turned off between %s and %s", qPrintable(localTimeText(m_latestMs)),
                qPrintable(localTimeText(timeMs)));
        applyFlags(m_latestMs, {});
    }
    applyFlags(timeMs, start.flags);
    changeSamplePeriod(timeMs, start.samplePeriodSec);
    addSample(timeMs, start.sample);
}

// From the reading of the device's clock to the epoch.
qint64 DumpReader::clockOffsetMs(qint64 deviceMs) const
{
    const QDateTime reading = QDateTime::fromMSecsSinceEpoch(deviceMs, Qt::UTC);
    return (m_zone.isValid() ? datetimeMillis(reading.date(), reading.time(), m_zone)
                             : datetimeMillis(reading.date(), reading.time())) -
           deviceMs;
}

// The library has stored when the trend's sessions were. They stay there, even when the computer has
// travelled to another time zone since.
void DumpReader::begin(qint64 deviceMs)
{
    constexpr qint64 FARTHEST_ZONES_MS = 26LL * 3600 * 1000;
    m_clockOffsetMs = clockOffsetMs(deviceMs);
    const qint64 shiftMs = m_knownStartMs ? *m_knownStartMs - deviceMs - m_clockOffsetMs : 0;
    if (std::abs(shiftMs) <= FARTHEST_ZONES_MS)
        m_zoneShiftMs = shiftMs;
    m_clockOffsetMs += m_zoneShiftMs;
    m_firstMs = deviceMs + m_clockOffsetMs;
    m_latestMs = *m_firstMs;
}

qint64 DumpReader::timeOf(const QZHostStart &start)
{
    constexpr qint64 START_OF_2000_MS = 946684800000;
    const qint64 deviceMs = START_OF_2000_MS + start.timeSec * 1000LL;
    if (!m_firstMs) {
        begin(deviceMs);
        return *m_firstMs;
    }
    qint64 timeMs = deviceMs + m_clockOffsetMs;
    const qint64 rest = (timeMs - m_latestMs) % stepMs();
    if (rest != 0) {
        const qint64 driftMs = rest < 0 ? rest + stepMs() : rest;
        qCDebug(logger, "Device sample time has drifted from sample rate, adding %lldms", driftMs);
        timeMs += driftMs;
    }
    if (timeMs == m_latestMs) { // the clock was set back by a moment: the next sample all the same
        m_clockOffsetMs += stepMs();
        return nextMs();
    }
    return timeMs == nextMs() ? timeMs : timeAfterPause(deviceMs, timeMs);
}

// While a device records, its time runs on through the night of a clock change. After a pause its clock is
// taken as local time anew, except where that would go back: in spring, when the clock was not put forward,
// and when it was set back or began anew in 2000. Then nobody knows how long the pause was: a short one.
qint64 DumpReader::timeAfterPause(qint64 deviceMs, qint64 timeMs)
{
    const qint64 offsetMs = clockOffsetMs(deviceMs) + m_zoneShiftMs;
    const qint64 localMs = timeMs + offsetMs - m_clockOffsetMs;
    if (localMs >= nextMs()) {
        m_clockOffsetMs = offsetMs;
        m_wasClockSetBack = false;
        return localMs;
    }
    // It may be put right so soon that the true time has not caught up with the short pause.
    const bool isPutRight = m_wasClockSetBack && nextMs() - localMs < timeMs - nextMs();
    if (timeMs > nextMs() && !isPutRight)
        return timeMs;
    const qint64 afterPauseMs = nextMs() + stepMs();
    m_clockOffsetMs += afterPauseMs - timeMs;
    m_wasClockSetBack = true;
    return afterPauseMs;
}

void DumpReader::changeSamplePeriod(qint64 fromMs, int periodSec)
{
    const qint64 periodMs = periodSec * 1000LL;
    if (periodMs == 0 || periodMs == stepMs())
        return;
    if (fromMs == m_firstMs)
        m_stretches.clear();
    m_stretches.push_back({fromMs, periodMs});
}

qint64 DumpReader::periodMsOf(const Sample &sample) const
{
    auto stretch = m_stretches.rbegin();
    while (stretch->startMs > sample.ms)
        ++stretch;
    return stretch->periodMs;
}

// A trend has one period, by which all figures count its samples. Where they came at several rates, one of a
// longer period stands in each of the short ones that it covers.
void DumpReader::fillPeriods(Parameter &param, qint64 periodMs) const
{
    std::vector<Sample> filled;
    for (const Sample &sample : param.samples) {
        const qint64 endMs = sample.ms + periodMsOf(sample);
        for (qint64 ms = sample.ms; ms < endMs; ms += periodMs)
            filled.push_back({ms, sample.value});
    }
    param.samples = std::move(filled);
    param.findGaps(periodMs);
}

void DumpReader::addHostEvents(quint32 word)
{
    QZFlagWords flags = m_flags;
    flags.hostEvents = word;
    applyFlags(nextMs(), flags);
    const quint32 tenths = word & 0x7FF;
    if (tenths != 0 && !(word & QZFlags::INVALID_TEMPERATURE))
        keep(*m_temperature, nextMs(), tenths / 10.0);
}

void DumpReader::addSample(qint64 timeMs, const QZSample &sample)
{
    bool isValid = false;
    for (size_t i = 0; i < sample.size(); ++i) {
        if (isInvalid(SAMPLED_PARAMS[i].id))
            continue;
        isValid = true;
        keep(*m_params[i], timeMs, sample[i] / SAMPLED_PARAMS[i].divisor);
    }
    m_validMs += isValid ? stepMs() : 0;
    m_sample = sample;
    m_latestMs = timeMs;
}

void DumpReader::keep(Parameter &param, qint64 timeMs, double value) const
{
    if (value < param.smallestPossibleValue || value > param.largestPossibleValue)
        return;
    if (!param.samples.empty() && timeMs - param.samples.back().ms > periodMsOf(param.samples.back()))
        param.gaps.push_back(static_cast<int>(param.samples.size()));
    param.samples.push_back({timeMs, value});
}

bool DumpReader::isInvalid(int paramId) const
{
    return std::ranges::any_of(m_openEvents, [paramId](const OpenEvent &event) {
        return event.flag->parameter == paramId &&
               std::ranges::count(INVALID_PARAM_EVENTS, event.flag->infoType) > 0;
    });
}

// An event goes on until a record no longer has its flag.
void DumpReader::applyFlags(qint64 timeMs, const QZFlagWords &words)
{
    m_flags = words;
    const std::vector<const QZFlag *> flags = flagsIn(words);
    const auto ended =
        std::stable_partition(m_openEvents.begin(), m_openEvents.end(), [&flags](const OpenEvent &event) {
            return std::ranges::count(flags, event.flag->infoType, &QZFlag::infoType) > 0;
        });
    for (const OpenEvent &event : std::span(ended, m_openEvents.end())) {
        // One that began behind the last sample may end with it.
        m_events[event.index].endDateMs = std::max(m_events[event.index].timeMs, timeMs);
    }
    m_openEvents.erase(ended, m_openEvents.end());

    // Flags of one info type that are set together begin an event each.
    const std::vector<OpenEvent> goingOn = m_openEvents;
    for (const QZFlag *flag : flags) {
        const auto isSame = [flag](const OpenEvent &event) { return event.flag->infoType == flag->infoType; };
        if (std::ranges::none_of(goingOn, isSame))
            beginEvent(timeMs, *flag);
    }
}

void DumpReader::beginEvent(qint64 timeMs, const QZFlag &flag)
{
    const int paramId = getParamIdForGivenEventInfoType(flag.infoType, 0, false).value_or(CHANNEL_SYSTEM_ID);
    m_openEvents.push_back({&flag, m_events.size()});
    m_events.push_back(
        {.timeMs = timeMs,
         .kind = getEventFromInfoType(flag.infoType, 0, false, QString::fromLatin1(flag.name)),
         .stateEnum = EventStateEnum::ACTIVE,
         .typeEnum = paramId == CHANNEL_SYSTEM_ID ? EventTypeEnum::ALERT : EventTypeEnum::ALARM,
         .paramId = paramId});
}

void DumpReader::finish()
{
    if (!m_firstMs)
        throw ParserError(NO_RECORDS_FOUND_IN_TREND_FILE, "No records found");
    applyFlags(m_latestMs, {});
    for (DeviceEvent &event : m_events) {
        ChannelDataMap &data = m_trend.channelDataMap;
        auto &events = event.paramId == CHANNEL_SYSTEM_ID
                           ? data.getOrCreateChannel(CHANNEL_SYSTEM_ID)->ownEvents
                           : data.getOrCreateParam(event.paramId)->events;
        events.push_back(std::move(event));
    }
    summarize();
}

void DumpReader::summarize()
{
    qint64 periodMs = 0;
    for (const Stretch &stretch : m_stretches)
        periodMs = std::gcd(periodMs, stretch.periodMs);
    m_trend.samplePeriodSec = static_cast<int>(periodMs / 1000);
    const qint64 validSamples = m_validMs / periodMs;
    const std::optional<TrendSummary> info =
        summarizeQZTrend(*m_firstMs, m_latestMs + stepMs() - periodMs, m_trend.samplePeriodSec, validSamples);
    if (!info)
        throw ParserError(TREND_DB_INFO_PARSING_FAILED,
                          "TrendDB data integrity error: more samples than the trend is long");
    if (m_stretches.size() > 1) {
        constexpr qint64 MOST_SAMPLES = 10'000'000; // no device has room for so many
        if (validSamples > MOST_SAMPLES)
            throw ParserError(TREND_DATA_RECORD_UNEXPECTED_SAMPLE_RATE,
                              "The sample rates have no period in common");
        m_trend.longestPeriodSec =
            static_cast<int>(std::ranges::max(m_stretches, {}, &Stretch::periodMs).periodMs / 1000);
        for (Parameter *param : m_params)
            fillPeriods(*param, periodMs);
    }
    m_trend.summary = *info;
    m_trend.sessions = info->sessions;
    m_trend.startDateMs = info->startMs;
    m_trend.endDateMs = info->lastCaptureMs;
    m_trend.dataCaptureTimeMs = info->dataCaptureTimeMs();
}

ParsedTrend readDump(const QString &folder, const QTimeZone &zone, std::optional<qint64> knownStartMs)
{
    const QByteArray dump =
        readBytesFromFile(folder + QLatin1Char('/') + QLatin1String(TrendDBConstants::QZ_TREND_FILE_NAME));
    return DumpReader(zone, knownStartMs).read(dump);
}

bool haveSameTimes(const TrendSummary &a, const TrendSummary &b)
{
    return a.startMs == b.startMs && a.lastCaptureMs == b.lastCaptureMs;
}

} // namespace

ParsedTrend parseQZTrend(const QString &folder, const DownloadInfo &download)
{
    // One that does not answer is no missing one: all times would be those of this computer's zone.
    const std::optional<QZSummary> summary = readQZSummary(folder);
    const QTimeZone toldZone = summary ? findTimeZone(summary->timeZone) : QTimeZone();
    const QTimeZone zone = toldZone.isValid() ? toldZone : QTimeZone::systemTimeZone();
    ParsedTrend trend = readDump(folder, zone, {});
    // Where the first parse had other times, an earlier version did not tell the zone and it was not this
    // one, or the zone has got other rules since.
    const bool isFromElsewhere = summary && !haveSameTimes(summary->info, trend.summary);
    if (isFromElsewhere)
        trend = readDump(folder, zone, summary->info.startMs);
    trend.serialNumber = download.serialNumber;
    trend.deviceTimeZone = download.deviceTimeZone;
    trend.downloadDateMs = wholeSecond(*download.downloadTimeMs);
    if (isFromElsewhere && trend.startDateMs == summary->info.startMs)
        return trend; // at home the summary will tell that it is from there
    try {
        writeQZSummary(folder, {trend.summary, QString::fromUtf8(zone.id())});
    } catch (const FileError &error) { // a library on a read-only disk can still be looked at
        qCWarning(logger, "Failed to persist TrendDBInfo: %s", error.what());
    }
    return trend;
}

TrendSummary readQZTrendSummary(const QString &folder)
{
    if (const std::optional<QZSummary> summary = readQZSummary(folder))
        return summary->info;
    return readDump(folder, QTimeZone::systemTimeZone(), {}).summary; // small enough to read again
}
