#include "trenddb/QZFormat.h"

#include "trenddb/ParseStatus.h"

namespace {

void requireKnownRevision(quint32 revision)
{
    if (revision != TrendHeader::REVISION_4)
        throw ParserError(QZParseStatusEnum::TREND_REVISION_NOT_SUPPORTED,
                          "Unsupported trend revision " + std::to_string(revision));
}

// The last word is the sum of all others.
void requireChecksum(ByteReader record, quint16 sentinel)
{
    quint16 expected = sentinel;
    while (record.remaining() > sizeof(quint16))
        expected += record.read<quint16>();
    const auto actual = record.read<quint16>();
    if (actual != expected)
        throw ParserError(QZParseStatusEnum::TREND_DATA_RECORD_CHECKSUM_MISMATCH,
                          "Checksum mismatch: " + std::to_string(actual) + ", computed " +
                              std::to_string(expected));
}

} // namespace

void packIntoBuffer(const TrendHeader &header, QByteArray &buffer)
{
    requireKnownRevision(header.trendRevision);
    const quint32 fields[] = {qToLittleEndian(header.trendRevision), qToLittleEndian(header.trendSizeBytes),
                              0, 0};
    static_assert(sizeof fields == TrendHeader::SIZE_BYTES);
    buffer.append(reinterpret_cast<const char *>(fields), sizeof fields);
}

TrendHeader unpackHeader(ByteReader &reader)
{
    ByteReader fields(reader.readBytes(TrendHeader::SIZE_BYTES));
    const TrendHeader header{fields.read<quint32>(), fields.read<quint32>()};
    requireKnownRevision(header.trendRevision);
    return header;
}

std::optional<int> getSizeBytes(quint16 sentinel)
{
    using enum DataRecordType;
    switch (DataRecordType{sentinel}) {
    case UNCOMPRESSED_DATA:
        return 8;
    case HOST_START_WITH_TIMESTAMP:
    case CONTINUE:
    case HOST_START_WITHOUT_TIMESTAMP:
        return 30;
    case BOARD_EXCEPTION:
        return 14;
    case NOP:
        return SENTINEL_BYTES_SIZE;
    case HOST_EVENTS:
        return 6;
    case COMPRESSED_DATA:
        break;
    }
    const int sampleCount = sentinel - static_cast<int>(COMPRESSED_DATA);
    if (sampleCount < 1 || sentinel > static_cast<int>(UNCOMPRESSED_DATA))
        return std::nullopt;
    constexpr int MOST_SAMPLES = 6;
    if (sampleCount > MOST_SAMPLES)
        throw ParserError(QZParseStatusEnum::TREND_DATA_RECORD_PARSING_FAILED,
                          "Compressed record of " + std::to_string(sampleCount) + " samples");
    return SENTINEL_BYTES_SIZE + sampleCount * static_cast<int>(sizeof(quint32));
}

QZHostStart readHostStart(ByteReader record, quint16 sentinel)
{
    requireChecksum(record, sentinel);
    // Braces read the fields in their order.
    return {readWords(record), record.read<quint16>(), readSample(record), readFlags(record)};
}

QZSample readSample(ByteReader &record)
{
    const auto spo2AndPR = record.read<quint16>();
    return {double(spo2AndPR & 0x7F), double(spo2AndPR >> 7), double(record.read<quint16>()),
            double(record.read<quint8>()), double(record.read<quint8>())};
}

QZSample readNextSample(ByteReader &record, const QZSample &previous)
{
    struct Field {
        int shift, bits, zero;
    };
    constexpr Field FIELDS[] = {{0, 4, 8}, {4, 4, 8}, {8, 8, 127}, {16, 6, 31}, {22, 8, 127}};
    const auto deltas = record.read<quint32>();
    QZSample sample = previous;
    for (size_t i = 0; i < sample.size(); ++i) {
        const auto &[shift, bits, zero] = FIELDS[i];
        sample[i] += int(deltas >> shift & ((1u << bits) - 1)) - zero;
    }
    return sample;
}

QZFlagWords readFlags(ByteReader &record)
{
    QZFlagWords flags;
    flags.pulseOxExceptions = readWords(record);
    flags.paramExceptions = readWords(record);
    flags.hostStatuses = readWords(record);
    return flags;
}

quint32 readWords(ByteReader &record)
{
    const quint32 upper = record.read<quint16>();
    return upper << 16 | record.read<quint16>();
}
