/*
 * Turns a map of entries into the bytes of a local shared object and hands them to
 * writeBytesToFile. The writer fills a body first: fixed head, object name, format number, then
 * the entries. The outer file needs the body's length ahead of it, so it is put together last.
 * Maps and lists nest, because writeValue and writeMembers call each other. Numbers go out in
 * QDataStream's default big-endian order.
 */
#include "persistence/formergeneration/SolFile.h"

#include <QDataStream>
#include <QFileInfo>

namespace {

// In the older of the two formats, which every reader knows.
enum Marker : quint8 {
    Number = 0x00,
    Boolean = 0x01,
    Object = 0x03,
    Null = 0x05,
    ObjectEnd = 0x09,
    Array = 0x0A,
    LongString = 0x0C,
    String = 0x02
};

// Raw bytes without a length; the stream's own operator for byte arrays would put 32 bits of
// length in front.
void writeText(QDataStream &stream, const QByteArray &text)
{
    stream.writeRawData(text.constData(), text.size());
}

void writeName(QDataStream &stream, const QString &name)
{
    // The length has 16 bits, so a longer name is cut to 65535 bytes; otherwise the length would
    // not match the bytes that follow.
    const QByteArray text = name.toUtf8().left(0xFFFF);
    stream << static_cast<quint16>(text.size());
    writeText(stream, text);
}

void writeValue(QDataStream &stream, const QVariant &value);

void writeMembers(QDataStream &stream, const QVariantMap &members)
{
    for (auto member = members.begin(); member != members.end(); ++member) {
        writeName(stream, member.key());
        writeValue(stream, member.value());
    }
    // An empty name and the end marker close the map, as the bytes 00 00 09. An empty map consists
    // of these alone.
    writeName(stream, {});
    stream << ObjectEnd;
}

void writeValue(QDataStream &stream, const QVariant &value)
{
    switch (static_cast<QMetaType::Type>(value.type())) {
    case QMetaType::UnknownType:
        stream << Null;
        return;
    case QMetaType::Bool:
        stream << Boolean << value.toBool();
        return;
    case QMetaType::QVariantMap:
        stream << Object;
        writeMembers(stream, value.toMap());
        return;
    case QMetaType::QVariantList: {
        const QVariantList items = value.toList();
        stream << Array << static_cast<quint32>(items.size());
        for (const QVariant &item : items)
            writeValue(stream, item);
        return;
    }
    case QMetaType::QString: {
        const QByteArray text = value.toString().toUtf8();
        // The size in UTF-8 bytes decides, not the number of characters.
        if (text.size() <= 0xFFFF)
            stream << String << static_cast<quint16>(text.size());
        else
            stream << LongString << static_cast<quint32>(text.size());
        writeText(stream, text);
        return;
    }
    // Integers of whatever width end here as eight-byte doubles, exact for whole numbers up to
    // 2^53.
    default:
        stream << Number << value.toDouble();
    }
}

} // namespace

void writeSolFile(const QString &path, const QVariantMap &entries, IfPresent ifPresent)
{
    QByteArray body;
    QDataStream stream(&body, QIODevice::WriteOnly);
    writeText(stream, "TCSO" + QByteArray::fromHex("000400000000"));
    writeName(stream, QFileInfo(path).completeBaseName());
    stream << quint32(0); // the format
    for (auto entry = entries.begin(); entry != entries.end(); ++entry) {
        writeName(stream, entry.key());
        writeValue(stream, entry.value());
        // Entries at the top end with a zero byte, members of nested maps do not: "a" = true gives
        // 00 01 61 01 01 00.
        stream << quint8(0);
    }
    QByteArray file;
    QDataStream(&file, QIODevice::WriteOnly) << quint16(0x00BF) << body; // with its length in between
    writeBytesToFile(path, file, ifPresent);
}
