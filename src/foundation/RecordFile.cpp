/*
 * Encodes a map of fields as tagged CBOR and, on reading, sorts what is found into states.
 * decodeRecord() judges the bytes; readRecordFile() adds the state for a missing file and lets
 * other read errors through. The field functions then take single values out of the map and check
 * the type themselves, so callers need no test of their own.
 */
#include "foundation/RecordFile.h"

#include "foundation/FileError.h"

#include <QCborStreamReader>
#include <QCborValue>

namespace {

// Must equal the first bytes that encodeRecord() writes for its Signature tag, or the program's
// own records would count as foreign.
const QByteArray SIGNATURE = QByteArray::fromHex("d9d9f7");

} // namespace

QByteArray encodeRecord(const QCborMap &fields)
{
    return QCborValue(QCborKnownTags::Signature, fields).toCbor();
}

RecordContent decodeRecord(const QByteArray &bytes)
{
    if (bytes.isEmpty())
        return {RecordState::Empty, {}, bytes};
    // Decoding alone cannot tell: the eight bytes of a former download time are valid CBOR as well.
    if (!bytes.startsWith(SIGNATURE))
        return {RecordState::Foreign, {}, bytes};
    QCborParserError error;
    const QCborValue record = QCborValue::fromCbor(bytes, &error).taggedValue();
    // A tag around something other than a map counts as damaged as well.
    if (error.error != QCborError::NoError || !record.isMap())
        return {RecordState::Damaged, {}, bytes};
    return {RecordState::Read, record.toMap(), bytes};
}

RecordContent readRecordFile(const QString &path)
{
    try {
        return decodeRecord(readBytesFromFile(path));
    } catch (const FileError &) {
        // When the path gives no answer, isMissing() throws too, so doubt never turns into
        // Missing.
        if (!isMissing(path))
            throw;
        return {RecordState::Missing, {}, {}};
    }
}

void writeRecordFile(const QString &path, const QCborMap &fields, IfPresent ifPresent)
{
    writeBytesToFile(path, encodeRecord(fields), ifPresent);
}

std::optional<QString> textField(const QCborMap &fields, const QString &name)
{
    const QCborValue value = fields.value(name);
    return value.isString() ? std::optional(value.toString()) : std::nullopt;
}

std::optional<bool> boolField(const QCborMap &fields, const QString &name)
{
    const QCborValue value = fields.value(name);
    return value.isBool() ? std::optional(value.toBool()) : std::nullopt;
}

std::optional<double> numberField(const QCborMap &fields, const QString &name)
{
    const QCborValue value = fields.value(name);
    // A stored integer 5 counts as 5.0; integerField() does not accept the reverse.
    return value.isDouble() || value.isInteger() ? std::optional(value.toDouble()) : std::nullopt;
}

std::optional<qint64> integerField(const QCborMap &fields, const QString &name, qint64 lowest, qint64 highest)
{
    const QCborValue value = fields.value(name);
    // Both bounds are included: with 0 and 2, a 2 passes and a 3 gives nothing.
    if (!value.isInteger() || value.toInteger() < lowest || value.toInteger() > highest)
        return std::nullopt;
    return value.toInteger();
}
