#include "trenddb/SessionRecords.h"

#include "foundation/ByteReader.h"
#include "foundation/DateTimeFormatter.h"
#include "trenddb/DeviceLabel.h"
#include "trenddb/SpotCheckPayloads.h"

#include <QCryptographicHash>
#include <QLoggingCategory>
#include <algorithm>

using namespace SpotCheckConstants;

namespace {

Q_LOGGING_CATEGORY(logger, "trenddb.sessionrecords")

// A record while it is put together from its slots.
struct PartialRecord {
    SpotCheckHeader header;
    qint32 counterSec; // when the device recorded it, on a counter that no change of its clock moves
    std::vector<uchar> payload;
};

SpotCheckRing readFileHeader(ByteReader &file)
{
    SpotCheckRing header;
    header.version = file.read<quint8>();
    if (header.version != SESSION_RECORD_VERSION_01)
        throw ParserError(ParseStatusEnum::SESSION_RECORD_VERSION_NOT_VALID,
                          "unknown version of session records");
    header.nextAvailableIndex = file.read<quint16>();
    header.count = file.read<quint16>();
    file.skip(SESSION_RECORDS_RESERVED_SIZE);
    header.slotCount = static_cast<int>(file.remaining() / SESSION_RECORDS_SLOT_SIZE);
    if (header.count > header.slotCount)
        throw ShortDataError("fewer slots than the session records claim");
    return header;
}

// Unlike samples and events, spot checks stay on the device's clock, as it reads where the device stands.
qint64 checkTimeMs(const TavrekDevice &device, qint32 counterSeconds)
{
    const qint64 time = device.deviceTimeMs(counterSeconds);
    if (device.timeZone == QLatin1String(GMT))
        return time;
    return time + timeZoneUtcOffsetMs(time, device.timeZone).value_or(0);
}

QString readLabel(const TavrekDevice &device, std::span<const uchar> bytes)
{
    if (!device.isPost1007())
        return parseLabel(bytes);
    return device.serialNumber.isEmpty() ? QString() : decryptLabel(device.serialNumber, bytes);
}

PartialRecord beginRecord(const TavrekDevice &device, ByteReader &slot)
{
    PartialRecord record{};
    SpotCheckHeader &header = record.header;
    header.key.eventInfoType = slot.read<quint32>();
    header.key.tavrekKey = slot.read<quint32>();
    record.counterSec = slot.read<qint32>();
    header.timeStamp = checkTimeMs(device, record.counterSec);
    slot.skip(SPOT_CHECK_SLOT_RESERVE_SIZE);
    header.label = readLabel(device, slot.readBytes(SPOT_CHECK_SLOT_LABEL_SIZE));
    header.key.payloadVersion = slot.read<quint8>();
    return record;
}

quint16 shortHash(const QByteArray &bytes)
{
    return qFromLittleEndian<quint16>(
        QCryptographicHash::hash(bytes, QCryptographicHash::Sha256).constData());
}

// 16 bits of the device, 31 of its counter, 16 of all that it recorded then. So the records of a device have
// neighbouring numbers, and the library notes a download's in few places of its file.
std::optional<qint64> recordNumber(const QString &serialNumber, const PartialRecord &record)
{
    if (serialNumber.isEmpty())
        return std::nullopt;
    const SpotCheckKey &key = record.header.key;
    QByteArray content(reinterpret_cast<const char *>(record.payload.data()),
                       static_cast<int>(record.payload.size()));
    for (const quint32 number : {key.eventInfoType, key.tavrekKey, quint32{key.payloadVersion}})
        content += ' ' + QByteArray::number(number);
    const qint64 device = shortHash(serialNumber.toUtf8());
    const qint64 counter = record.counterSec & std::numeric_limits<qint32>::max();
    return device << 47 | counter << 16 | shortHash(content);
}

// A check is known by its time, and when summer time ends an hour comes twice. The latest check keeps its
// time, the others get a millisecond more.
void setApart(std::vector<PartialRecord> &records)
{
    std::map<qint64, qint32> counters; // by time
    for (auto record = records.rbegin(); record != records.rend(); ++record) {
        qint64 &timeMs = record->header.timeStamp;
        while (counters.emplace(timeMs, record->counterSec).first->second != record->counterSec)
            ++timeMs;
    }
}

// False when the record is to be left out.
bool takeKnownTime(SpotCheckHeader &record, const std::map<qint64, qint64> &knownTimes)
{
    if (knownTimes.empty())
        return true;
    const auto known = knownTimes.find(record.timeStamp);
    if (known == knownTimes.end())
        return false;
    record.timeStamp = known->second;
    return true;
}

// Adds what the slot holds of a record; true when the record is complete with it.
bool readSlot(const TavrekDevice &device, ByteReader slot, std::optional<PartialRecord> &record)
{
    const bool isContinuation = slot.read<quint8>() & SPOT_CHECK_SLOT_FLAG_CONTINUOUS;
    if (!isContinuation)
        record = beginRecord(device, slot);
    if (!record)
        return false; // the ring has written over the start of its oldest record
    const int payloadLength = slot.read<quint8>();
    const std::span<const uchar> part = slot.readBytes(slot.remaining());
    record->payload.insert(record->payload.end(), part.begin(), part.end());
    return payloadLength < SPOT_CHECK_SLOT_OVERSIZED_PAYLOAD_LEN;
}

void keepRecord(const PartialRecord &record, const ParseOptions &options,
                const std::vector<CustomManualParameter> &manualParameters, DeviceSpotChecks &records)
{
    const SpotCheckKey &key = record.header.key;
    const bool isSpotCheck = records.getOrCreateGroup(record.header) != nullptr;
    const auto &enabled = options.enabledSpotChecks;
    if (!isSpotCheck || key.payloadVersion != SPOTCHECK_PAYLOAD_VER ||
        std::ranges::find(enabled, key.eventInfoType) == enabled.end())
        return;
    try {
        records.add(decodeSpotCheck(record.header, record.payload, manualParameters));
    } catch (const ShortDataError &error) {
        // One damaged record must not cost the user the others.
        qCWarning(logger, "Skipped a record of kind %s: %s", qUtf8Printable(makeHexKey(key.eventInfoType, 8)),
                  error.what());
    }
}

} // namespace

void readSessionRecords(const TavrekDevice &device, const ParseOptions &options,
                        const std::vector<CustomManualParameter> &manualParameters, DeviceSpotChecks &records)
{
    const QString path =
        device.path + QLatin1Char('/') + QLatin1String(TrendDBConstants::FILE_NAME_SESSION_RECORDS);
    const std::optional<QByteArray> content = device.files.read(path);
    if (!content)
        return;
    ByteReader file(*content);
    const SpotCheckRing header = readFileHeader(file);
    header.printInfo();
    if (device.timeZone != QLatin1String(GMT) && !timeZoneUtcOffsetMs(0, device.timeZone))
        qCWarning(logger) << device.timeZone << "is not valid time zone. It will use current gmt time stamp";

    std::vector<PartialRecord> whole;
    std::optional<PartialRecord> record;
    for (int i = 0; i < header.count; ++i) {
        const int index = *header.getOrderIndex(i);
        file.seek(SESSION_RECORDS_FILE_HEADER_SIZE + static_cast<size_t>(index) * SESSION_RECORDS_SLOT_SIZE);
        const std::span<const uchar> slot = file.readBytes(SESSION_RECORDS_SLOT_SIZE);
        qCDebug(logger, "slot flag : %d, current index: %d", slot[0] & SPOT_CHECK_SLOT_FLAG_CONTINUOUS,
                index);
        if (readSlot(device, ByteReader(slot), record)) {
            record->header.record = recordNumber(device.serialNumber, *record);
            whole.push_back(*std::exchange(record, {}));
        }
    }
    setApart(whole);
    for (PartialRecord &each : whole) {
        if (takeKnownTime(each.header, options.spotCheckTimes))
            keepRecord(each, options, manualParameters, records);
    }
}
