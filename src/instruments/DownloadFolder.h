// Where the files of one download go: a folder of its own among the downloads of the library. Names and
// archives come from the instrument, and nothing they say leads out of the folder.
#pragma once

#include <QDateTime>

class DownloadFolder {
public:
    explicit DownloadFolder(QString dataTransfersPath) : m_dataTransfersPath(std::move(dataTransfersPath)) {}

    // Named after the present time. Only the first call makes it. Throws FileError.
    void create(qint64 timeMS = QDateTime::currentMSecsSinceEpoch());

    const QString &path() const { return m_path; } // empty before create()
    qint64 timeMS() const { return m_timeMS; }     // of its name

    // These throw ProtocolError for a name that is none, and FileError.
    void writeFile(const QString &name, const QByteArray &bytes);
    void appendToFile(const QString &name, const QByteArray &bytes);

    // Into a folder that is named like the archive up to its first dot. The archive stays. Throws FileError,
    // also for an archive that is damaged, unsafe or larger than the disk's free space.
    void unzipTrendFile(const QString &name);

private:
    QString filePath(const QString &name) const;

    QString m_dataTransfersPath;
    QString m_path;
    qint64 m_timeMS = 0;
};
