/*
 * Builds and finds the frames of one codec. A frame is the start mark, a length of one byte or of
 * three, the command, the payload, a checksum and the end mark. FrameDecoder keeps the unread
 * bytes: append() adds to them, then next() is called until it returns nothing, and a cut frame
 * waits there for its rest.
 */
#include "instruments/FrameCodec.h"

#include <QtEndian>
#include <numeric>

namespace {

constexpr quint8 MARKER = 0xFF; // the length follows in two bytes
constexpr int SHORT_LENGTH_LIMIT = 250;

// Over steps of a fixed size, compilers add many bytes at once.
quint8 sumOf(std::span<const uchar> bytes)
{
    constexpr size_t STEP = 256;
    quint32 sum = 0;
    for (; bytes.size() >= STEP; bytes = bytes.subspan(STEP)) {
        const auto step = bytes.first<STEP>();
        // This sum wraps at 256, which does no harm: the checksum is the total modulo 256 anyway.
        sum += std::accumulate(step.begin(), step.end(), quint8(0));
    }
    return static_cast<quint8>(std::accumulate(bytes.begin(), bytes.end(), sum));
}

} // namespace

QByteArray FrameCodec::build(quint8 command, const QByteArray &payload) const
{
    // The length counts the command and the payload. Command 0x10 without payload gives A1 01 10
    // 10 AF in QZ_CODEC.
    const int length = 1 + payload.size();
    QByteArray frame;
    frame.reserve(length + 6);
    const auto put = [&frame](int byte) { frame.append(static_cast<char>(byte)); };
    put(som);
    if (length < SHORT_LENGTH_LIMIT) {
        put(length);
    } else {
        // A length of 300 is written as FF 01 2C, since put() keeps the low byte alone.
        put(MARKER);
        put(length >> 8);
        put(length);
    }
    put(command);
    frame.append(payload);
    const auto *bytes = reinterpret_cast<const uchar *>(payload.constData());
    put(command + sumOf({bytes, static_cast<size_t>(payload.size())}));
    put(eom);
    return frame;
}

void FrameDecoder::append(const QByteArray &bytes)
{
    // Moves the buffer, so payloads of earlier frames become invalid here. isWithinFrame() relies
    // on the position starting at 0 again.
    m_bytes.remove(0, m_position);
    m_position = 0;
    m_bytes.append(bytes);
}

std::optional<Frame> FrameDecoder::next()
{
    // After a false start the search goes on one byte later, so a real frame inside the rejected
    // bytes is still found.
    for (;; ++m_position) {
        const int start = m_bytes.indexOf(static_cast<char>(m_codec.som), m_position);
        m_position = start < 0 ? m_bytes.size() : start;
        if (start < 0)
            return std::nullopt;
        const auto *bytes = reinterpret_cast<const uchar *>(m_bytes.constData()) + start;
        const int available = m_bytes.size() - start;
        if (available < 2)
            return std::nullopt;
        const bool isLong = bytes[1] == MARKER;
        if (isLong && available < 4)
            return std::nullopt;
        const int length = isLong ? qFromBigEndian<quint16>(bytes + 2) : bytes[1];
        const int head = isLong ? 4 : 2;
        const int size = head + length + 2;
        if (length == 0)
            continue;
        // The position stays at the start mark, so the next call tries the same frame again with
        // more bytes.
        if (available < size)
            return std::nullopt;
        if (bytes[size - 1] != m_codec.eom)
            continue; // no frame began here, or it is damaged

        m_position += size;
        const std::span content(bytes + head, static_cast<size_t>(length));
        // A frame with a wrong checksum is used up and returned too; the caller has to look at the
        // flag.
        return Frame{content.front(), content.subspan(1), sumOf(content) == bytes[size - 2]};
    }
}

void FrameDecoder::clear()
{
    m_bytes.clear();
    m_position = 0;
}
