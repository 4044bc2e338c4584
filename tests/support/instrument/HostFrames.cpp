/*
 * Writes and reads frames made of a start mark, a length, the content, a sum and an end mark.
 * HostFrames gathers bytes until a frame is complete, and next() is called repeatedly until it
 * returns nothing.
 */
#include "HostFrames.h"

#include "Bytes.h"

namespace {

char sumOf(const QByteArray &content)
{
    // Only the low byte counts, so the sign of char does not matter: 73 05 gives 78.
    int sum = 0;
    for (const char byte : content)
        sum += byte;
    return static_cast<char>(sum);
}

} // namespace

QByteArray frameOf(FrameMarks marks, const QByteArray &content)
{
    const int size = content.size();
    // 249 is sent as F9, 300 as FF 01 2C.
    const QByteArray length = size < 250 ? number(size) : "\xFF" + number(size, 2);
    return marks.start + length + content + sumOf(content) + marks.end;
}

std::optional<Heard> HostFrames::next()
{
    if (m_bytes.isEmpty())
        return std::nullopt;
    if (m_bytes.front() != m_marks.start) {
        const int start = m_bytes.indexOf(m_marks.start);
        // Stray bytes go out up to the next start mark, or all of them if there is none.
        return Heard{take(start < 0 ? m_bytes.size() : start), std::nullopt};
    }

    const bool isLong = m_bytes.size() > 1 && m_bytes.at(1) == '\xFF';
    const int head = isLong ? 4 : 2;
    if (m_bytes.size() < head)
        return std::nullopt;
    const int size = static_cast<int>(isLong ? numberAt(m_bytes, 2, 2) : numberAt(m_bytes, 1));
    // The 2 are the sum and the end mark. Nothing has been taken yet, so the next call starts at
    // the same frame.
    if (m_bytes.size() < head + size + 2)
        return std::nullopt;

    const QByteArray frame = take(head + size + 2);
    const QByteArray content = frame.mid(head, size);
    // A damaged frame is already taken at its stated length, and reading goes on behind it.
    if (size == 0 || frame.back() != m_marks.end || frame.at(frame.size() - 2) != sumOf(content))
        return Heard{frame, std::nullopt};
    return Heard{frame, content};
}

QByteArray HostFrames::take(int size)
{
    QByteArray taken = m_bytes.left(size);
    m_bytes.remove(0, size);
    return taken;
}
