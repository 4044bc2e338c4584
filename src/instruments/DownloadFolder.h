// Where the files of one download go: a folder of its own among the downloads of the library. Names and
// archives come from the instrument, and nothing they say leads out of the folder.
#pragma once

#include <QDateTime>
#include <QSaveFile>
#include <span>

// A file that comes in pieces and appears when it is whole. Everything here throws FileError.
class IncomingFile {
public:
    explicit IncomingFile(const QString &path);

    void append(std::span<const uchar> bytes);
    qint64 size() const { return m_file.pos(); }
    void finish();

private:
    QSaveFile m_file;
};

class DownloadFolder {
public:
    explicit DownloadFolder(QString dataTransfersPath) : m_dataTransfersPath(std::move(dataTransfersPath)) {}

    // Named after the present time. Only the first call makes it. Throws FileError.
    void create(qint64 timeMS = QDateTime::currentMSecsSinceEpoch());

    const QString &path() const { return m_path; } // empty before create()
    qint64 timeMS() const { return m_timeMS; }     // of its name

    // These throw ProtocolError for a name that is none, and FileError.
    IncomingFile newFile(const QString &name) const { return IncomingFile(filePath(name)); }
    void appendToFile(const QString &name, const QByteArray &bytes); // what came stays, whatever follows

    // Into a folder that is named like the archive up to its first dot. The archive stays. Throws FileError,
    // also for an archive that is damaged, unsafe or larger than the disk's free space.
    void unzipTrendFile(const QString &name);

private:
    QString filePath(const QString &name) const;

    QString m_dataTransfersPath;
    QString m_path;
    qint64 m_timeMS = 0;
};
