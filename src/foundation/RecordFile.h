// The program's own records as bytes and files: CBOR behind the self-described tag, so that nothing else is
// ever mistaken for one. Used for the settings store, download information, trend summaries and report
// configurations.
#pragma once

#include "foundation/FileHelper.h"

#include <QCborMap>
#include <QString>
#include <optional>

enum class RecordState {
    Read,
    Missing,
    Empty,
    Foreign, // bytes that are no record of this program: an older generation's file
    Damaged  // begins as a record and cannot be decoded
};

struct RecordContent {
    RecordState state;
    QCborMap fields;
    QByteArray bytes; // as found, for readers that know an older layout
};

QByteArray encodeRecord(const QCborMap &fields);
RecordContent decodeRecord(const QByteArray &bytes);

// Throws FileError when there is a file that cannot be read: that is no reason to write a new one.
RecordContent readRecordFile(const QString &path);
// As writeBytesToFile(). Throws FileError.
void writeRecordFile(const QString &path, const QCborMap &fields, IfPresent ifPresent = IfPresent::Replace);

// Fields of a record from outside: absent when missing, of another type or out of range.
std::optional<QString> textField(const QCborMap &fields, const QString &name);
std::optional<bool> boolField(const QCborMap &fields, const QString &name);
std::optional<double> numberField(const QCborMap &fields, const QString &name);
std::optional<qint64> integerField(const QCborMap &fields, const QString &name, qint64 lowest,
                                   qint64 highest);
