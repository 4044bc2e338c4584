/*
 * Writes a device's file of session records and builds the payloads that go into it. A test makes
 * a payload with one of the payload functions, puts it into a StoredSpotCheck and passes the
 * records to writeSessionRecords(). That cuts them into slots, drops and rotates slots to imitate
 * a ring that has wrapped, and puts the header in front. The vital sign functions supply the
 * codes, scaling and storage type that vitalSignsPayload() encodes.
 */
#include "support/SessionRecordFile.h"

#include "foundation/FileHelper.h"
#include "support/TavrekFolder.h"
#include "support/TestFiles.h"
#include "trend/catalogue/VitalSignPairs.h"

#include <algorithm>
#include <cmath>

using namespace SpotCheckConstants;

namespace {

QByteArray storedLabel(const QString &label, const QString &serialNumber)
{
    return serialNumber.isEmpty() ? label.toLatin1()
                                  : maskedLabel(serialNumber, label, SPOT_CHECK_SLOT_LABEL_SIZE);
}

// Spreads a record over as many slots as its payload needs; an empty payload still takes one. The
// first slot has less room because it carries the record's header. The length byte holds a marker
// while more follows and the true length in the last slot. Were there room for 20 bytes and then
// 30, a payload of 60 would give marker, marker, 10.
void appendSlots(std::vector<QByteArray> &slotList, const StoredSpotCheck &record,
                 const QString &serialNumber)
{
    ByteWriter slot;
    slot.put(quint8(0)).put(record.infoType).put(record.tavrekKey).put(record.counterSec);
    slot.put({}, SPOT_CHECK_SLOT_RESERVE_SIZE);
    slot.put(storedLabel(record.label, serialNumber), SPOT_CHECK_SLOT_LABEL_SIZE).put(record.payloadVersion);

    QByteArray rest = record.payload;
    int size = SPOT_CHECK_SLOT_PAYLOAD_SIZE_WITH_HEADER;
    while (true) {
        slot.put(
            static_cast<quint8>(rest.size() > size ? SPOT_CHECK_SLOT_OVERSIZED_PAYLOAD_LEN : rest.size()));
        slot.put(rest.left(size), size);
        slotList.push_back(slot.bytes);
        rest.remove(0, size);
        if (rest.isEmpty())
            return;
        slot = {};
        slot.put(SPOT_CHECK_SLOT_FLAG_CONTINUOUS);
        size = SPOT_CHECK_SLOT_PAYLOAD_SIZE_WITHOUT_HEADER;
    }
}

} // namespace

void writeSessionRecords(const QString &devicePath, const SessionRecordFile &file)
{
    std::vector<QByteArray> slotList;
    for (const StoredSpotCheck &record : file.records)
        appendSlots(slotList, record, file.serialNumber);
    // The oldest slots go, which can cut a record in two and leave its continuation slots at the
    // start. There must be at least `lostSlots` slots.
    slotList.erase(slotList.begin(), slotList.begin() + file.lostSlots);
    const auto count = static_cast<quint16>(slotList.size());
    // Moves the newest `firstSlot` slots to the front, so that the oldest lands at that index: A B
    // C D E with 2 becomes D E A B C. It must not exceed the number of slots left.
    std::rotate(slotList.begin(), slotList.end() - file.firstSlot, slotList.end());

    ByteWriter out;
    // The slot to be written next: the first free one, or in a full file the one after the newest,
    // where the oldest stands.
    out.put(file.version).put(static_cast<quint16>(file.freeSlots > 0 ? count : file.firstSlot)).put(count);
    out.put({}, SESSION_RECORDS_RESERVED_SIZE);
    for (const QByteArray &slot : slotList)
        out.bytes += slot;
    out.put({}, file.freeSlots * SESSION_RECORDS_SLOT_SIZE);
    writeBytesToFile(devicePath + QLatin1Char('/') +
                         QLatin1String(TrendDBConstants::FILE_NAME_SESSION_RECORDS),
                     out.bytes);
}

StoredVitalSign spO2(double percent)
{
    return {19384, 544, percent};
}
StoredVitalSign pulse(double perMinute)
{
    return {18458, 2720, perMinute};
}
StoredVitalSign cuffPulse(double perMinute)
{
    return {18474, 2720, perMinute};
}
// Stored as hundredths, 1.5 as 150. Rounding matters because a later cast to an integer cuts
// decimals off: 0.29 * 100 is slightly below 29 in floating point and would end as 28.
StoredVitalSign perfusionIndex(double percent)
{
    return {61447, 512, std::round(percent * 100), TrendDBDataTypeEnum::UFIXED32_100};
}
StoredVitalSign respiration(double perMinute)
{
    return {20578, 2784, perMinute};
}
StoredVitalSign systolic(double mmHg)
{
    return {18949, 3872, mmHg};
}
StoredVitalSign diastolic(double mmHg)
{
    return {18950, 3872, mmHg};
}
StoredVitalSign meanPressure(double mmHg)
{
    return {18951, 3872, mmHg};
}
// Stored as tenths, 36.6 as 366, and rounded for the same reason as the perfusion index.
StoredVitalSign temperature(double celsius)
{
    return {19272, 6048, std::round(celsius * 10), TrendDBDataTypeEnum::UFIXED32_10};
}
StoredVitalSign warningScore(double score)
{
    return {61456, 512, score};
}
StoredVitalSign warningRisk(double risk)
{
    return {61457, 512, risk};
}
// Has the codes of warningScore(), so only the type tells the letter from a number.
StoredVitalSign emergencyScore()
{
    return {61456, 512, 'E', TrendDBDataTypeEnum::CHAR};
}
// Changes the type but does not rescale the value: 97 stored as UFIXED32_10 stays 97, which then
// means 9.7.
StoredVitalSign storedAs(TrendDBDataTypeEnum type, StoredVitalSign sign)
{
    sign.type = type;
    return sign;
}

QByteArray vitalSignsPayload(const std::vector<StoredVitalSignChannel> &channels)
{
    ByteWriter payload;
    payload.put(quint8(0)).put(static_cast<quint8>(channels.size()));
    for (const StoredVitalSignChannel &channel : channels) {
        payload.put("Device", VitalSignsConstants::VITAL_SIGN_LABEL_BYTES_SIZE);
        payload.put(channel.label, VitalSignsConstants::VITAL_SIGN_LABEL_BYTES_SIZE);
        payload.put(static_cast<quint8>(channel.values.size()));
        for (const StoredVitalSign &sign : channel.values) {
            payload.put(static_cast<quint16>(sign.termCode)).put(static_cast<quint16>(sign.unitCode));
            ByteWriter value;
            // A type that findValueType() does not know leaves the value empty, yet the field
            // keeps its width and the type byte is still written. withStoredType() passes a zero
            // of the C++ type to cast to.
            if (const ValueType *type = findValueType(sign.type))
                withStoredType(*type, [&](auto zero) { value.put(static_cast<decltype(zero)>(sign.value)); });
            payload.put(value.bytes, VitalSignsConstants::VITAL_SIGN_RESERVED_SIZE);
            payload.put(static_cast<quint8>(sign.type));
        }
    }
    return payload.bytes;
}

// The duration has 16 bits and the number of items 8, so they end at 65535 seconds and 255 items.
QByteArray zorbPayload(int durationSec, const std::vector<StoredZorbItem> &items)
{
    ByteWriter payload;
    payload.put(static_cast<quint16>(durationSec)).put(static_cast<quint8>(items.size()));
    for (const StoredZorbItem &item : items)
        payload.put(static_cast<quint8>(item.id)).put(item.flag).put(item.value);
    return payload.bytes;
}

// Of the two trends, only the size of the preductal one is written, in one byte. They follow each
// other without a separator, so nothing in the payload gives the length of the second.
QByteArray cchdPayload(const StoredScreening &screening)
{
    ByteWriter payload;
    payload.put(screening.results)
        .put(screening.preductalSpo2)
        .put(screening.postductalSpo2)
        .put(screening.preductalPi)
        .put(screening.postductalPi)
        .put(screening.maximumSpo2Diff)
        .put(screening.minimumSpo2Threshold)
        .put(screening.positiveSpo2Threshold)
        .put(screening.minimumPiThreshold)
        .put(quint64(0))
        .put(static_cast<quint8>(screening.preductalTrend.size()));
    // Offset and size of the stretches that were compared.
    for (const int number : {1, 5, 2, 6})
        payload.put(static_cast<quint8>(number));
    payload.bytes += screening.preductalTrend + screening.postductalTrend;
    return payload.bytes;
}

// The length in front counts bytes, not samples: three samples of saturation and pulse make 6.
QByteArray zazudavPayload(const StoredZazudav &check)
{
    ByteWriter payload;
    const auto putBytes = [&payload](std::initializer_list<int> numbers) {
        for (const int number : numbers)
            payload.put(static_cast<quint8>(number));
    };
    payload.put(static_cast<quint16>(check.samples.size() * 2));
    putBytes({0, 85, 10, 15}); // saturation: no high limit, low, rapid desaturation, alarm delay
    // The number of targets in the payload is fixed. Missing ones are filled with zeros and
    // surplus ones left out. The pair names the lowest first, the payload the highest: (90, 95) is
    // written as 95, 90.
    for (size_t i = 0; i < ZazudavSpotCheckConstants::SPO2_NUM_TARGETS; ++i) {
        const auto [lowest, highest] = i < check.targets.size() ? check.targets[i] : std::pair(0, 0);
        putBytes({highest, lowest});
    }
    putBytes({180, 60, 100, 80}); // pulse: high, low and its two thresholds
    payload.put(check.piHighLimit).put(check.piLowLimit);
    for (const auto &[spo2, pulse] : check.samples)
        putBytes({spo2, pulse});
    return payload.bytes;
}
