// The one door for binary data from outside: reads fields off a view of bytes and throws at its end.
#pragma once

#include <QString>
#include <QtEndian>
#include <bit>
#include <cstring>
#include <span>
#include <stdexcept>
#include <type_traits>

struct ShortDataError : std::out_of_range {
    using std::out_of_range::out_of_range;
};

class ByteReader {
public:
    explicit ByteReader(std::span<const uchar> data) : m_data(data) {}
    explicit ByteReader(const QByteArray &data)
        : m_data(reinterpret_cast<const uchar *>(data.constData()), static_cast<size_t>(data.size()))
    {}
    explicit ByteReader(QByteArray &&) = delete; // it would read memory that is already freed

    size_t position() const { return m_position; }
    size_t remaining() const { return m_data.size() - m_position; }
    bool atEnd() const { return remaining() == 0; }

    // A number of the fixed width of T: little-endian, as instruments store their trends.
    template <class T> T read() { return decode<T, std::endian::little>(); }
    // The same in network order, as the instruments' protocols send it.
    template <class T> T readBigEndian() { return decode<T, std::endian::big>(); }

    std::span<const uchar> readBytes(size_t count)
    {
        require(count);
        const auto bytes = m_data.subspan(m_position, count);
        m_position += count;
        return bytes;
    }

    // One character for each byte, without control, format and unassigned characters.
    QString readText(size_t count);

    void skip(size_t count) { readBytes(count); }

    void seek(size_t position)
    {
        if (position > m_data.size())
            throw ShortDataError("position behind the end of the data");
        m_position = position;
    }

private:
    void require(size_t count) const
    {
        if (count > remaining())
            throw ShortDataError("fewer bytes than the field needs");
    }

    template <class T, std::endian order> T decode()
    {
        static_assert(std::is_arithmetic_v<T>);
        if constexpr (std::is_floating_point_v<T>) {
            using Bits = std::conditional_t<sizeof(T) == 4, quint32, quint64>;
            return std::bit_cast<T>(decode<Bits, order>());
        } else {
            const uchar *field = readBytes(sizeof(T)).data();
            return order == std::endian::little ? qFromLittleEndian<T>(field) : qFromBigEndian<T>(field);
        }
    }

    std::span<const uchar> m_data;
    size_t m_position = 0;
};
