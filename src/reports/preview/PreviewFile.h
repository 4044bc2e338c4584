// The preview's PDF on the disk, where the web engine reads it.
#pragma once

#include <QDateTime>
#include <QTemporaryFile>
#include <memory>

// In the system's temporary folder, readable by its owner alone, and gone with this object. Throws FileError.
std::unique_ptr<QTemporaryFile> writePreviewFile(const QByteArray &pdf, const QDateTime &made);
