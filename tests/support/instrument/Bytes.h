// Small helpers for payloads, whose numbers are big-endian.
#pragma once

#include <QByteArray>

inline QByteArray number(quint64 value, int size = 1)
{
    QByteArray bytes(size, '\0');
    for (int i = size - 1; i >= 0; --i, value >>= 8)
        bytes[i] = static_cast<char>(value);
    return bytes;
}

// 0 where the bytes end early.
inline quint64 numberAt(const QByteArray &bytes, int position, int size = 1)
{
    quint64 value = 0;
    for (const char byte : bytes.mid(position, size))
        value = value << 8 | static_cast<uchar>(byte);
    return value;
}

inline QByteArray padded(const QByteArray &text, int size)
{
    return text.leftJustified(size, '\0', true);
}
