// Thrown where a file or directory cannot be read or written. The text is the operating system's reason
// alone: a path can hold a patient's label, which belongs in no log.
#pragma once

#include <QString>
#include <stdexcept>
#include <utility>

struct FileError : std::runtime_error {
    FileError(QString filePath, const QString &reason)
        : std::runtime_error(reason.toStdString()), path(std::move(filePath))
    {}

    QString path;
};
