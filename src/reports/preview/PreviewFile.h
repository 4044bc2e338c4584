// The preview's PDF on the disk, where the web engine reads it.
#pragma once

#include <QDateTime>
#include <QLockFile>
#include <memory>

// In the system's temporary folder, readable by its owner alone, and gone with this object. A lock beside it
// tells it from a report that the user put there.
class PreviewFile {
public:
    PreviewFile(const QByteArray &pdf, QDateTime made); // throws FileError
    ~PreviewFile();
    PreviewFile(const PreviewFile &) = delete;
    PreviewFile &operator=(const PreviewFile &) = delete;

    const QString &path() const { return m_path; }
    void keep() { m_lock.reset(); }

private:
    QString m_path;
    std::unique_ptr<QLockFile> m_lock; // null: it is the user's
};

// Those of this user's programs that were ended before they could do so.
void removeAbandonedPreviews();
