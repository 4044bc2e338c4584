// Where the files of one download go: a folder of its own among the downloads of the library. Names and
// archives come from the instrument, and nothing they say leads out of the folder.
#pragma once

#include "foundation/FileError.h"

#include <QDateTime>
#include <QSaveFile>
#include <functional>
#include <span>
#include <stop_token>

// What the instrument sent is to blame, not the disk.
struct DamagedArchive : FileError {
    using FileError::FileError;
};

// A file that comes in pieces and appears when it is whole. Everything here throws FileError.
class IncomingFile {
public:
    explicit IncomingFile(const QString &path);

    void append(std::span<const uchar> bytes);
    qint64 size() const { return m_size; }
    void finish();

private:
    QSaveFile m_file;
    qint64 m_size = 0; // Qt's own position stays at 0 when the drive did not tell it the kind of file
};

// Hears of a folder before it is made, so that none is forgotten when the program ends. Another path, or an
// empty one, takes the place of the former, which is not made after all.
using FolderListener = std::function<void(const QString &path)>;

class DownloadFolder {
public:
    explicit DownloadFolder(
        QString dataTransfersPath, std::stop_token stop = {},
        FolderListener willMake = [](const QString &) {})
        : m_dataTransfersPath(std::move(dataTransfersPath)), m_stop(std::move(stop)),
          m_willMake(std::move(willMake))
    {}

    // Named after the present time. Only the first call makes it. Throws FileError.
    void create(qint64 timeMs = QDateTime::currentMSecsSinceEpoch());

    const QString &path() const { return m_path; } // empty before create()
    qint64 timeMs() const { return m_timeMs; }     // of its name

    // These throw ProtocolError for a name that is none, and FileError.
    IncomingFile newFile(const QString &name) const { return IncomingFile(filePath(name)); }
    // What came stays, whatever follows. `size` is that of the file so far.
    void appendToFile(const QString &name, qint64 size, const QByteArray &bytes);

    // Into a folder that is named like the archive up to its first dot. The archive stays. Throws
    // DamagedArchive, also for an unsafe one, and FileError, also when it is too large for the disk or when a
    // stop is requested while one is unpacked that is larger than any trend.
    void unzipTrendFile(const QString &name);

private:
    QString filePath(const QString &name) const;

    QString m_dataTransfersPath;
    std::stop_token m_stop;
    FolderListener m_willMake;
    QString m_path;
    qint64 m_timeMs = 0;
};
