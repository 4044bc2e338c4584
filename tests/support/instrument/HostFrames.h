// The frames in which instruments and the program speak, written and read without the program's own code: a
// fault of it shall show here.
#pragma once

#include <QByteArray>
#include <optional>

struct FrameMarks {
    char start;
    char end;
};
inline constexpr FrameMarks MONITOR_MARKS{'\xC3', '\xC6'};
inline constexpr FrameMarks HANDHELD_MARKS{'\xA1', '\xAF'};

// `content`: the command and its payload.
QByteArray frameOf(FrameMarks marks, const QByteArray &content);

struct Heard {
    QByteArray bytes;                  // as they came
    std::optional<QByteArray> content; // absent: these bytes are no sound frame
};

// Cuts what a host sends into frames, and into what lies between them.
class HostFrames {
public:
    explicit HostFrames(FrameMarks marks) : m_marks(marks) {}

    void append(const QByteArray &bytes) { m_bytes += bytes; }
    std::optional<Heard> next(); // absent: the rest has not come yet

private:
    QByteArray take(int size);

    FrameMarks m_marks;
    QByteArray m_bytes;
};
