/*
 * Reads bytes as Latin-1 text, so 0xE9 gives é, and moves on by count even where characters are
 * dropped.
 */
#include "foundation/ByteReader.h"

QString ByteReader::readText(size_t count)
{
    QString text;
    for (const uchar byte : readBytes(count)) {
        const QChar character(static_cast<ushort>(byte));
        const QChar::Category category = character.category();
        if (category < QChar::Other_Control || category > QChar::Other_NotAssigned)
            text.append(character);
    }
    return text;
}
