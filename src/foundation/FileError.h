// Thrown where a file or directory cannot be read or written; the text is the operating system's reason.
#pragma once

#include <QString>
#include <stdexcept>

struct FileError : std::runtime_error {
    FileError(const QString &filePath, const QString &reason)
        : std::runtime_error((reason + QStringLiteral(": ") + filePath).toStdString()), path(filePath)
    {}

    QString path;
};
