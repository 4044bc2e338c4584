// The bytes of trend.prn, the dump of the QZ board family: a header, and records that begin with their type.
// The parser reads both; a download writes the header before what the instrument sends.
#pragma once

#include "foundation/ByteReader.h"

#include <array>
#include <optional>

struct TrendHeader {
    static constexpr int SIZE_BYTES = 16;
    static constexpr quint32 REVISION_4 = 4; // the only one there is

    quint32 trendRevision = REVISION_4;
    quint32 trendSizeBytes = 0; // of the records
};

// Both throw ParserError for any other revision.
void packIntoBuffer(const TrendHeader &header, QByteArray &buffer);
TrendHeader unpackHeader(ByteReader &reader);

// The 16 bits with which a record begins.
enum class DataRecordType : quint16 {
    COMPRESSED_DATA = 0xFB00, // plus the number of its samples
    UNCOMPRESSED_DATA = 0xFBF0,
    HOST_START_WITH_TIMESTAMP = 0xFBF1,
    CONTINUE = 0xFBF2,
    HOST_START_WITHOUT_TIMESTAMP = 0xFBF3, // has a time all the same
    BOARD_EXCEPTION = 0xFBF4,
    NOP = 0xFBF5,
    HOST_EVENTS = 0xFBF7
};
inline constexpr int SENTINEL_BYTES_SIZE = sizeof(DataRecordType);

// With the sentinel; absent when no record begins so. Throws ParserError for a compressed record with more
// samples than there can be.
std::optional<int> getSizeBytes(quint16 sentinel);

// SpO₂, PR, PI in hundredths, Ulvo and Brenn.
using QZSample = std::array<double, 5>;

struct QZFlagWords {
    quint32 hostStatuses = 0;
    quint32 paramExceptions = 0;
    quint32 pulseOxExceptions = 0;
    quint32 hostEvents = 0;
};

struct QZHostStart {
    quint32 timeSec; // since 2000 began, on the device's clock
    int samplePeriodSec;
    QZSample sample;
    QZFlagWords flags;
};

// These read what follows the sentinel.
QZHostStart readHostStart(ByteReader record, quint16 sentinel); // throws ParserError for a wrong checksum
QZSample readSample(ByteReader &record);
QZSample readNextSample(ByteReader &record, const QZSample &previous); // compressed: what changed since
QZFlagWords readFlags(ByteReader &record);
quint32 readWords(ByteReader &record); // 32 bits whose upper half comes first
