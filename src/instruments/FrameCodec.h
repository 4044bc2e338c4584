// The frames in which all instruments speak: a start mark, the length, a command, its payload, a checksum and
// an end mark. The two families differ in the marks alone.
#pragma once

#include <QByteArray>
#include <optional>
#include <span>

struct FrameCodec {
    quint8 som; // start of message
    quint8 eom;

    QByteArray build(quint8 command, const QByteArray &payload = {}) const;
};
inline constexpr FrameCodec IAP_CODEC{0xC3, 0xC6};
inline constexpr FrameCodec QZ_CODEC{0xA1, 0xAF};

struct Frame {
    quint8 command;
    std::span<const uchar> payload; // in the decoder, until it takes more bytes
    bool hasValidChecksum;
};

// Finds the frames in a stream of bytes, however it is cut. Lives as long as the connection, since the rest
// of a frame may come with the next answer.
class FrameDecoder {
public:
    explicit FrameDecoder(const FrameCodec &codec) : m_codec(codec) {}

    void append(const QByteArray &bytes);
    std::optional<Frame> next(); // absent: needs more bytes
    bool isEmpty() const { return m_position == m_bytes.size(); }
    // Whether what came last only continued a frame that is not whole yet.
    bool isWithinFrame() const { return m_position == 0 && !m_bytes.isEmpty(); }
    void clear(); // forgets a frame whose rest did not come

private:
    FrameCodec m_codec;
    QByteArray m_bytes;
    int m_position = 0; // of the first byte that was not looked at
};
