// Small things that all writers of test data need.
#pragma once

#include <QByteArray>
#include <QtEndian>

// Binary data field by field, little-endian as instruments write it.
struct ByteWriter {
    QByteArray bytes;

    template <class T> ByteWriter &put(T value)
    {
        static_assert(std::is_arithmetic_v<T>);
        const T stored = qToLittleEndian(value);
        bytes.append(reinterpret_cast<const char *>(&stored), sizeof(T));
        return *this;
    }
    // Cut or filled with zeros to `size`.
    ByteWriter &put(const QByteArray &text, int size)
    {
        bytes.append(text.leftJustified(size, '\0', true));
        return *this;
    }
};
