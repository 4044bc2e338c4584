/*
 * Encodes the records of a QZ device byte by byte, so that tests can compose a dump and store it
 * as a download. The record functions return independent pieces that are joined by plain
 * concatenation; qzDump() then puts the header in front, and writeQZDownload() saves the result
 * beside its download info. Most numbers are packed into 16-bit words, and the small helpers keep
 * the packing alike wherever values or flags occur.
 */
#include "support/QZDump.h"

#include "support/TestFiles.h"
#include "trend/catalogue/TrendFiles.h"

#include <QDateTime>

using enum DataRecordType;

namespace {

ByteWriter record(DataRecordType type)
{
    ByteWriter out;
    out.put(static_cast<quint16>(type));
    return out;
}

// The high word goes first: 0x400000 becomes 0x0040, then 0x0000. A single put of the 32-bit value
// would leave the order of the words to ByteWriter.
void putWords(ByteWriter &out, quint32 value)
{
    out.put(static_cast<quint16>(value >> 16)).put(static_cast<quint16>(value));
}

// Saturation takes the low 7 bits of the first word and the pulse those above, so saturation must
// stay below 128 and the pulse below 512. The defaults 97 and 60 give 60 * 128 + 97 = 7777.
void putValues(ByteWriter &out, const QZValues &values)
{
    out.put(static_cast<quint16>(values.pr << 7 | values.spo2))
        .put(static_cast<quint16>(values.piHundredths))
        .put(static_cast<quint8>(values.ulvo))
        .put(static_cast<quint8>(values.brenn));
}

// The host statuses come last here, although QZFlagWords declares them before the pulse oximetry
// exceptions.
void putFlags(ByteWriter &out, const QZFlagWords &flags)
{
    putWords(out, flags.pulseOxExceptions);
    putWords(out, flags.paramExceptions);
    putWords(out, flags.hostStatuses);
}

} // namespace

QByteArray qzHostStart(const QZStart &start)
{
    // Not local time: the device's clock shows times that summer time leaves out.
    const auto reading = [](const QString &text) {
        return QDateTime(QDate::fromString(text.left(10), Qt::ISODate),
                         QTime::fromString(text.mid(11), Qt::ISODate), Qt::UTC);
    };
    // The device counts seconds from the start of 2000 on its own clock: one minute past that
    // midnight is 60. An empty time is invalid to Qt and gives 0.
    const qint64 seconds = reading(QStringLiteral("2000-01-01 00:00:00")).secsTo(reading(start.time));

    ByteWriter out = record(start.type);
    putWords(out, static_cast<quint32>(seconds));
    out.put(static_cast<quint16>(start.samplePeriodSec));
    putValues(out, start.values);
    putFlags(out, start.flags);
    out.put(quint16(1)); // block valid
    // Sums the 16-bit words written so far, the record type included, and lets the sum wrap at
    // 65536. It has to come after the last field, and the fields must add up to an even number of
    // bytes.
    quint16 checksum = 0;
    for (int i = 0; i < out.bytes.size(); i += 2)
        checksum += qFromLittleEndian<quint16>(out.bytes.constData() + i);
    return out.put(checksum).bytes;
}

QByteArray qzSample(const QZValues &values)
{
    ByteWriter out = record(UNCOMPRESSED_DATA);
    putValues(out, values);
    return out.bytes;
}

// The number of samples is added to the type word. Offsets make each difference non-negative
// before it is packed: 4 bits each for spo2 and pr (-8 to 7), 8 for piHundredths (-127 to 128), 6
// for ulvo (-31 to 32), and brenn from bit 22 on. A difference out of range would spill into its
// neighbour. No change at all is 0x1FDF7F88.
QByteArray qzCompressed(const std::vector<QZDifference> &samples)
{
    ByteWriter out;
    out.put(static_cast<quint16>(static_cast<size_t>(COMPRESSED_DATA) + samples.size()));
    for (const QZDifference &sample : samples) {
        out.put(static_cast<quint32>((sample.spo2 + 8) | (sample.pr + 8) << 4 |
                                     (sample.piHundredths + 127) << 8 | (sample.ulvo + 31) << 16 |
                                     (sample.brenn + 127) << 22));
    }
    return out.bytes;
}

QByteArray qzBoardException(const QZFlagWords &flags)
{
    ByteWriter out = record(BOARD_EXCEPTION);
    putFlags(out, flags);
    return out.bytes;
}

// Temperature and flags share one value, so the flags must keep clear of the low bits: 371 with
// 0x2000 gives 0x2173.
QByteArray qzHostEvents(int temperatureTenths, quint32 flags)
{
    ByteWriter out = record(HOST_EVENTS);
    putWords(out, flags | static_cast<quint32>(temperatureTenths));
    return out.bytes;
}

QByteArray qzNop()
{
    return record(NOP).bytes;
}

QByteArray qzDump(const QByteArray &records)
{
    ByteWriter out;
    out.put(quint32(4)).put(static_cast<quint32>(records.size())).put(quint64(0));
    return out.bytes + records;
}

// The first start, one sample and three differences are five readings, 10 seconds at 2 seconds
// each, which is just when the CONTINUE record begins. The last start leaves a gap of almost an
// hour.
QByteArray qzDumpOfAllRecordTypes()
{
    return qzDump(qzHostStart({.time = "2024-03-05 12:00:00"}) + qzSample() + qzNop() +
                  qzBoardException({.hostStatuses = 0x10, .pulseOxExceptions = 0x400000}) +
                  qzCompressed({{.spo2 = -1}, {.pr = 2}, {.brenn = 1}}) + qzHostEvents(371, 0x2000) +
                  qzHostStart({.time = "2024-03-05 12:00:10", .type = CONTINUE}) + qzCompressed({{}}) +
                  qzHostStart({.time = "2024-03-05 13:00:00",
                               .flags = {.paramExceptions = 0x4},
                               .type = HOST_START_WITHOUT_TIMESTAMP}) +
                  qzSample());
}

void writeQZDownload(const QString &folder, const QByteArray &dump)
{
    DownloadInfo info;
    info.downloadTimeMs = 1710000000000;
    info.serialNumber = QStringLiteral("1000012345");
    writeDownloadInfo(folder, info);
    writeBytesToFile(folder + QLatin1Char('/') + QLatin1String(TrendDBConstants::QZ_TREND_FILE_NAME), dump);
}
