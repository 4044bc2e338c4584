#include "trenddb/TavrekEvents.h"

#include "trend/InfoTypeLookup.h"
#include "trend/catalogue/Channels.h"
#include "trend/catalogue/DeviceManualEvents.h"
#include "trend/catalogue/InfoTypes.h"
#include "trend/catalogue/Parameters.h"
#include "trenddb/ParseStatus.h"

#include <QFile>
#include <set>

using namespace TrendDBConstants;
using namespace ChannelConstants;

namespace {

struct EventRecord {
    const DeclaredEventKind *kind = nullptr; // null: none that the channel lists
    qint32 counterSec = 0;
    EventStateEnum state = EventStateEnum::UNKNOWN;
    EventTypeEnum type = EventTypeEnum::UNKNOWN;
    EventStatusEnum status = EventStatusEnum::NONE;
    quint32 payload = 0;    // its kind tells how to read it
    int previousRepeat = 0; // the last record of the same kind stands so many places earlier; 0: none
};

// Absent where newer devices leave the file out.
std::optional<QByteArray> readEventFile(const TavrekDevice &device, const QString &path,
                                        const ParseStatus &missing, const char *reason)
{
    std::optional<QByteArray> file = device.files.read(path);
    if (file || device.isPost1007())
        return file;
    throw ParserError(missing, reason);
}

std::vector<DeclaredEventKind> readKinds(const QByteArray &file)
{
    std::vector<DeclaredEventKind> kinds(file.size() / EVENT_INFO_FILE_STRUCTURE_LENGTH);
    ByteReader reader(file);
    for (DeclaredEventKind &kind : kinds) {
        kind.eventInfoType = reader.read<quint32>();
        kind.dataType = static_cast<TrendDBDataTypeEnum>(reader.read<quint32>());
        reader.skip(4);
    }
    return kinds;
}

// Every slot of the ring, the oldest record first. Slots that the device has not written yet come before it.
std::vector<EventRecord> readRing(const QByteArray &file, const DeviceChannel &channel)
{
    std::vector<EventRecord> ring(
        std::min(file.size() / EVENT_FILE_STRUCTURE_LENGTH, MAX_EVENT_RECORD_INDEX));
    ByteReader reader(file);
    for (EventRecord &record : ring) {
        const size_t kind = reader.read<quint8>();
        if (kind < channel.channelEventInfoList.size())
            record.kind = &channel.channelEventInfoList[kind];
        record.counterSec = reader.read<qint32>();
        record.state = getByValue<EventStateEnum>(reader.read<quint8>());
        record.type = getByValue<EventTypeEnum>(reader.read<quint8>());
        record.status = getByValue<EventStatusEnum>(reader.read<quint8>());
        record.payload = reader.read<quint32>();
        record.previousRepeat = reader.read<qint16>();
        reader.skip(2);
    }
    const size_t next = channel.eventRecordIndex % MAX_EVENT_RECORD_INDEX;
    std::rotate(ring.begin(), ring.begin() + static_cast<int>(std::min(next, ring.size())), ring.end());
    return ring;
}

// They change how the position sensor's trend is read.
bool isPositionSetting(quint32 infoType)
{
    switch (infoType) {
    case INFOTYPE_EVENT_ORVANE_MONITOR_PRESENTATION:
    case INFOTYPE_EVENT_ORVANE_RESTRICTED_ZONES:
    case INFOTYPE_EVENT_ORVANE_SETTINGS:
    case INFOTYPE_EVENT_ORVANE_PRESENTATION_ZONE_ARRAY_1:
    case INFOTYPE_EVENT_ORVANE_PRESENTATION_ZONE_ARRAY_2:
        return true;
    }
    return false;
}

// Settings, modes and connections go on when the patient changes. All else is his.
bool isSetting(const EventRecord &record)
{
    if (record.state == EventStateEnum::ONE_SHOT)
        return false;
    switch (record.kind->eventInfoType) {
    case INFOTYPE_EVENT_SYSTEM_MODE:
    case INFOTYPE_EVENT_DEVICE_CONNECT_STATUS:
    case INFOTYPE_EVENT_DS_CORVIN_4_ARBEL_DOCKED:
    case INFOTYPE_EVENT_ZORB_UNIT_OF_MEASURE:
    case INFOTYPE_EVENT_ALARM_SORRIT_TRENDING_DOWN_ENABLE:
    case INFOTYPE_EVENT_ORVANE_MONITOR_PRESENTATION:
        return true;
    }
    return record.type == EventTypeEnum::MODIFIER;
}

qint64 payloadNumber(const EventRecord &record)
{
    switch (record.kind->eventInfoType) {
    case INFOTYPE_EVENT_ORVANE_MONITOR_PRESENTATION:
    case INFOTYPE_EVENT_ORVANE_RESTRICTED_ZONES:
    case INFOTYPE_EVENT_ORVANE_SETTINGS:
        return record.payload;
    }
    return static_cast<qint32>(record.payload);
}

int payloadDivisor(const EventRecord &record)
{
    const ValueType *type = findValueType(record.kind->dataType);
    return type ? type->divisor : 1;
}

bool hasText(const EventRecord &record)
{
    return record.kind->dataType == TrendDBDataTypeEnum::STRING;
}

class ChannelEvents {
public:
    // `first`: where the written records begin.
    ChannelEvents(const TavrekDevice &device, quint32 channelKey, std::vector<EventRecord> ring, size_t first,
                  QByteArray texts, ParsedTrend &trend)
        : m_device(device), m_channelKey(channelKey), m_ring(std::move(ring)), m_first(first),
          m_texts(std::move(texts)), m_trend(trend)
    {}

    void addToTrend();

private:
    // What the events of a kind have in common, and the list that they belong to.
    struct Destination {
        DeviceEvent event;
        std::vector<DeviceEvent> *list = nullptr; // null: nothing in the trend shows them
    };

    // On the computer's clock.
    qint64 trendStartMs() const { return m_device.info.startMs + m_device.clockOffsetMs; }
    qint64 timeMs(const EventRecord &record) const;
    // Samples are counted as the device counts them. The trend's first one follows `samplesBeforeTrend`.
    static qint64 sampleIndex(const EventRecord &record) { return (qint64(record.counterSec) + 1) >> 1; }
    qint64 samplesBeforeTrend() const
    {
        return qint64(m_device.storedTimeIndex) - m_device.info.totalOnlineAndOfflineSampleCount;
    }
    bool isInTrend(const EventRecord &record) const
    {
        return sampleIndex(record) >= samplesBeforeTrend() && sampleIndex(record) <= m_device.storedTimeIndex;
    }

    bool isOfOthers(const EventRecord &record) const { return m_device.isWithOthers(timeMs(record)); }

    bool takeMeasurement(const EventRecord &record);
    void addSample(int paramId, const EventRecord &record, double value);
    void addTemperature(const EventRecord &record, ParamUnit unit);
    void addEwsScore(const EventRecord &record);

    void addSettingsAtStart();
    void takeEvent(size_t position);
    const EventRecord *findStartBeforeTrend(size_t position) const;
    void addManualEvent(const EventRecord &record);
    void addEvent(const EventRecord &record, qint64 timeMs);
    const Destination &destination(quint32 infoType);
    Destination findDestination(quint32 infoType) const;
    QString payloadText(const EventRecord &record) const;

    const TavrekDevice &m_device;
    const quint32 m_channelKey;
    const std::vector<EventRecord> m_ring;
    const size_t m_first;
    const QByteArray m_texts;
    ParsedTrend &m_trend;

    std::set<quint32> m_kindsAtStart;
    std::map<quint32, Destination> m_destinations; // by info type
};

void ChannelEvents::addToTrend()
{
    // Some parameters have no measurements but those of events. They come first, so that the parameter is
    // there for an alarm that the device wrote before the measurement.
    std::vector<size_t> events;
    for (size_t position = m_first; position < m_ring.size(); ++position) {
        const EventRecord &record = m_ring[position];
        if (record.kind && isInTrend(record) && !takeMeasurement(record))
            events.push_back(position);
    }
    addSettingsAtStart();
    for (const size_t position : events)
        takeEvent(position);
}

// The position sensor's settings hold until they change, which may have been long before the trend.
void ChannelEvents::addSettingsAtStart()
{
    std::map<quint32, const EventRecord *> latest;
    for (size_t position = m_first; position < m_ring.size(); ++position) {
        const EventRecord &record = m_ring[position];
        if (record.kind && isPositionSetting(record.kind->eventInfoType) &&
            sampleIndex(record) < samplesBeforeTrend())
            latest[record.kind->eventInfoType] = &record;
    }
    // Presentations are paired as alarms are: an early one would hide the next.
    latest.erase(INFOTYPE_EVENT_ORVANE_MONITOR_PRESENTATION);
    for (const auto &[infoType, record] : latest) {
        if (record->state != EventStateEnum::INACTIVE)
            addEvent(*record, trendStartMs());
    }
}

qint64 ChannelEvents::timeMs(const EventRecord &record) const
{
    const qint64 timeMs = m_device.deviceTimeMs(record.counterSec) + m_device.clockOffsetMs;
    return record.state == EventStateEnum::ONE_SHOT ? timeMs : std::max(timeMs, trendStartMs());
}

bool ChannelEvents::takeMeasurement(const EventRecord &record)
{
    const quint32 infoType = record.kind->eventInfoType;
    switch (infoType) {
    case INFOTYPE_EVENT_TEMPERATURE_MEASUREMENT_READY:
    case INFOTYPE_EVENT_NIBP_SYS_MEASUREMENT_READY:
    case INFOTYPE_EVENT_NIBP_DIA_MEASUREMENT_READY:
    case INFOTYPE_EVENT_NIBP_MAP_MEASUREMENT_READY:
    case INFOTYPE_EVENT_NIBP_HEART_RATE_MEASUREMENT_READY:
        addSample(*getParamIdFromInfoType(infoType, m_channelKey, m_trend.channelDataMap.zraParameters),
                  record, static_cast<double>(payloadNumber(record)) / payloadDivisor(record));
        return true;
    case INFOTYPE_EVENT_TEMPERATURE_MEASUREMENT_READY_CEL:
        addTemperature(record, ParamUnit::DEGREES_CELSIUS);
        return true;
    case INFOTYPE_EVENT_TEMPERATURE_MEASUREMENT_READY_FAH:
        addTemperature(record, ParamUnit::DEGREES_FARENHEIT);
        return true;
    case INFOTYPE_EVENT_EWS_SCORE:
        addEwsScore(record);
        return true;
    }
    return false;
}

void ChannelEvents::addSample(int paramId, const EventRecord &record, double value)
{
    Parameter *param = m_trend.channelDataMap.getOrCreateParam(paramId);
    if (param && !isOfOthers(record))
        param->samples.push_back({timeMs(record), value});
}

// Tenths of a degree in the lower half, whatever value type the kind has; the highest bit marks a measurement
// that failed.
void ChannelEvents::addTemperature(const EventRecord &record, ParamUnit unit)
{
    constexpr quint32 INVALID = 0x80000000;
    Parameter *param = m_trend.channelDataMap.getOrCreateParam(TemperatureConstants::TEMP_ID);
    if (!param || record.payload & INVALID || isOfOthers(record))
        return;
    const double value = temperatureInUnitOf(*param, (record.payload & 0xFFFF) / 10.0, unit);
    addSample(param->id, record, value);
}

void ChannelEvents::addEwsScore(const EventRecord &record)
{
    constexpr int EMERGENCY = static_cast<int>(EwsRiskEnum::EMERGENCY);
    const int score = static_cast<qint32>(record.payload) >> 8;
    const int risk = score == EMERGENCY ? EMERGENCY : static_cast<int>(record.payload & 0xFF);
    m_trend.channelDataMap.getOrCreateChannel(CHANNEL_EWS_ID);
    addSample(EwsConstants::SCORE_ID, record, score);
    addSample(EwsConstants::RISK_ID, record, risk);
}

void ChannelEvents::takeEvent(size_t position)
{
    const EventRecord &record = m_ring[position];
    const quint32 infoType = record.kind->eventInfoType;
    if (infoType == INFOTYPE_EVENT_USER_DEF) {
        addManualEvent(record);
        return;
    }
    if (infoType == INFOTYPE_EVENT_RR_ACTIVE_CHANNEL)
        return; // tells the source of the respiration rate, which is one parameter all the same

    if (const EventRecord *start = findStartBeforeTrend(position)) {
        m_kindsAtStart.insert(infoType);
        if (timeMs(record) > trendStartMs())
            addEvent(*start, trendStartMs());
    }
    addEvent(record, timeMs(record));
}

// The record that started an event before the trend, when this one repeats or ends it soon after the trend's
// start. Null also for kinds that already have an event there.
const EventRecord *ChannelEvents::findStartBeforeTrend(size_t position) const
{
    const EventRecord &record = m_ring[position];
    const bool isRepeat = record.state == EventStateEnum::ACTIVE;
    if ((!isRepeat && record.state != EventStateEnum::INACTIVE) ||
        isPositionSetting(record.kind->eventInfoType) ||
        (m_device.beginsAfterPause() && !isSetting(record)) ||
        timeMs(record) > trendStartMs() + LATEST_REPEAT_MS ||
        m_kindsAtStart.contains(record.kind->eventInfoType))
        return nullptr;

    // The oldest record does not count: its slot is the next one that the device overwrites.
    const qint64 place = static_cast<qint64>(position) - record.previousRepeat;
    if (record.previousRepeat <= 0 || place < std::max<qint64>(m_first, 1))
        return nullptr;
    const EventRecord &earlier = m_ring[place];
    const bool isOfSameKind = earlier.kind && earlier.kind->eventInfoType == record.kind->eventInfoType;
    const bool isBeforeTrend =
        isRepeat ? sampleIndex(earlier) <= samplesBeforeTrend() : sampleIndex(earlier) < samplesBeforeTrend();
    return isOfSameKind && isBeforeTrend && earlier.state == EventStateEnum::ACTIVE ? &earlier : nullptr;
}

void ChannelEvents::addManualEvent(const EventRecord &record)
{
    const DeviceManualEvent *event = getManualEventFromId(payloadNumber(record));
    if (event && !isOfOthers(record)) {
        m_trend.channelDataMap.getOrCreateChannel(CHANNEL_SYSTEM_ID)
            ->manualEventList.push_back({.timeMs = timeMs(record),
                                         .eventTypeId = static_cast<int>(event->type),
                                         .eventCategoryId = static_cast<int>(event->category),
                                         .eventId = static_cast<int>(event->event)});
    }
}

void ChannelEvents::addEvent(const EventRecord &record, qint64 timeMs)
{
    const Destination &place = destination(record.kind->eventInfoType);
    const PatientStay *stay = m_device.stayFrom(timeMs);
    if (!place.list || !stay || (timeMs < stay->startMs && !isSetting(record)))
        return;
    DeviceEvent event = place.event;
    event.timeMs = std::max(timeMs, stay->startMs); // a device comes back as others have set it
    event.recordingEndMs = isSetting(record) ? m_device.stays.back().lastSampleMs : stay->lastSampleMs;
    event.stateEnum = record.state;
    event.typeEnum = record.type;
    event.statusEnum = record.status;
    event.payload = payloadText(record);
    place.list->push_back(std::move(event));
}

const ChannelEvents::Destination &ChannelEvents::destination(quint32 infoType)
{
    const auto known = m_destinations.find(infoType);
    return known != m_destinations.end()
               ? known->second
               : m_destinations.emplace(infoType, findDestination(infoType)).first->second;
}

ChannelEvents::Destination ChannelEvents::findDestination(quint32 infoType) const
{
    const auto name = m_trend.infoTypeNames.find(infoType);
    const bool isNamed = name != m_trend.infoTypeNames.end();
    constexpr bool IS_WENDO_ACTIVE = true; // names the respiration rate that these trends have

    Destination result;
    result.event.isOfHub = m_device.isHub;
    result.event.kind =
        getEventFromInfoType(infoType, m_channelKey, IS_WENDO_ACTIVE, isNamed ? name->second : QString());
    result.event.hasExtendedPayload = infoType == INFOTYPE_EVENT_QUALIFIED_ALARM_ORVANE_EXC1_ZONE_RESTRICTED;

    if (const auto paramId = getParamIdForGivenEventInfoType(infoType, m_channelKey, IS_WENDO_ACTIVE)) {
        result.event.paramId = *paramId;
        if (Parameter *param = m_trend.channelDataMap.findParam(*paramId))
            result.list = &param->events;
        return result;
    }
    const std::optional<int> zraChannel = m_trend.channelDataMap.zraParameters.channelForKey(m_channelKey);
    const std::optional<int> channelId = zraChannel ? zraChannel : getChannelIdFromInfoType(m_channelKey);
    if (isNamed && channelId) {
        result.event.paramId = *channelId;
        result.event.isTranslated = false;
        result.list = &m_trend.channelDataMap.getOrCreateChannel(*channelId)->ownEvents;
    }
    return result;
}

QString ChannelEvents::payloadText(const EventRecord &record) const
{
    if (!hasText(record))
        return getPayloadString(record.kind->eventInfoType, payloadNumber(record), payloadDivisor(record));

    // The device counts on when its pool of texts begins anew. Behind the end of the file there is no text.
    constexpr quint32 POOL_BYTES = MAX_EVENT_PAYLOAD_MAX_ENTRIES * PAYLOAD_TEXT_BYTES;
    const QByteArray text = m_texts.mid(static_cast<int>(record.payload % POOL_BYTES), PAYLOAD_TEXT_BYTES);
    return ByteReader(text).readText(static_cast<size_t>(text.size()));
}

} // namespace

void readChannelEvents(const TavrekDevice &device, const QString &channelPath, DeviceChannel &channel,
                       ParsedTrend &trend)
{
    const auto path = [&channelPath](const char *file) {
        return channelPath + QLatin1Char('/') + QLatin1String(file);
    };
    const auto kinds =
        readEventFile(device, path(FILE_NAME_CHANNEL_EVENTS_INFO), ParseStatusEnum::EVENTS_INFO_FILE_MISSING,
                      "Missing Channel EventsInfo file");
    channel.channelEventInfoList = readKinds(kinds.value_or(QByteArray()));
    const auto events = readEventFile(device, path(FILE_NAME_CHANNEL_EVENTS),
                                      ParseStatusEnum::EVENTS_FILE_MISSING, "Channel Events file missing");
    if (!events)
        return;

    const std::optional<QByteArray> payload = device.files.read(path(FILE_NAME_CHANNEL_PAYLOAD));
    if (!payload)
        throw ParserError(ParseStatusEnum::TREND_DB_DIRECTORY_PARSING_FAILED, "Channel payload file missing");

    std::vector<EventRecord> ring = readRing(*events, channel);
    const size_t written =
        channel.eventsHaveWrapped ? ring.size() : std::min<size_t>(channel.eventRecordIndex, ring.size());
    const size_t first = ring.size() - written;
    ChannelEvents(device, channel.channelInfoType, std::move(ring), first, *payload, trend).addToTrend();
}
