// The preview's PDF on the disk, where the web engine reads it.
#pragma once

#include <QDateTime>

// In the system's temporary folder, readable by its owner alone, and gone with this object.
class PreviewFile {
public:
    PreviewFile(const QByteArray &pdf, QDateTime made); // throws FileError
    ~PreviewFile();
    PreviewFile(const PreviewFile &) = delete;
    PreviewFile &operator=(const PreviewFile &) = delete;

    const QString &path() const { return m_path; }
    void keep() { m_isKept = true; }

private:
    QString m_path;
    bool m_isKept = false;
};
