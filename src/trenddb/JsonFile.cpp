/*
 * Reads and writes whole JSON documents, and reports text that cannot be parsed as a FileError,
 * where readDevicePolicy() merely logs it.
 */
#include "trenddb/JsonFile.h"

#include "foundation/FileError.h"

QJsonDocument readJsonFile(const QString &path)
{
    QJsonParseError error;
    QJsonDocument content = QJsonDocument::fromJson(readBytesFromFile(path), &error);
    if (error.error != QJsonParseError::NoError)
        throw FileError(path, error.errorString());
    return content;
}

void writeJsonFile(const QString &path, const QJsonDocument &content, IfPresent ifPresent)
{
    writeBytesToFile(path, content.toJson(), ifPresent);
}
