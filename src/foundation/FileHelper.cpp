#include "foundation/FileHelper.h"

#include "foundation/FileError.h"

#include <QDir>
#include <QDirIterator>
#include <QRegularExpression>
#include <QSaveFile>
#include <QTemporaryFile>
#include <filesystem>

#ifdef Q_OS_WIN
#include <windows.h>
#else
#include <fcntl.h>
#endif

QString validFileName(QString name)
{
    static const QRegularExpression separators(QStringLiteral("[:/\\\\]+"));
    static const QRegularExpression refused(QStringLiteral("[*?\"<>|\\x00-\\x1f]"));
    return name.replace(separators, QStringLiteral("-")).remove(refused);
}

QByteArray readBytesFromFile(const QString &path)
{
    QFile file(path);
    if (!file.open(QIODevice::ReadOnly | QIODevice::Unbuffered))
        throw FileError(path, file.errorString());
    // Who reads on until the end asks a network drive once more. Files of the system do not know their size.
    const qint64 size = file.size();
    QByteArray bytes = size > 0 ? file.read(size) : file.readAll();
    if (file.error() != QFile::NoError)
        throw FileError(path, file.errorString());
    return bytes;
}

void writeBytesToFile(const QString &path, const QByteArray &bytes, IfPresent ifPresent)
{
    const QFileInfo place(path);
    if (ifPresent == IfPresent::Fail && place.exists())
        throw FileError(path, QStringLiteral("File already exists"));
    if (!place.dir().mkpath(QStringLiteral(".")))
        throw FileError(path, QStringLiteral("Folder cannot be created"));
    QSaveFile file(path);
    // commit() alone does not notice when the last bytes find no room.
    if (!file.open(QIODevice::WriteOnly) || file.write(bytes) != bytes.size() || !file.flush() ||
        !file.commit())
        throw FileError(path, file.errorString());
}

bool isWritable(const QString &path)
{
    if (path.isEmpty())
        return false;
    const QFileInfo place(path);
    if (place.isDir()) {
        QTemporaryFile probe(QDir(path).filePath(QStringLiteral("nelvar-XXXXXX.tmp")));
        return probe.open() && probe.write("test write") > 0 && probe.flush();
    }
    // Not by making the file itself: if the program ended just then, an empty one would stay.
    if (!place.exists())
        return place.dir().exists() && isWritable(place.path());
#ifdef Q_OS_WIN
    return QFile(path).open(QIODevice::Append); // the read-only mark alone does not tell
#else
    return place.isWritable(); // without opening it: closing would drop SQLite's locks
#endif
}

bool isInUseElsewhere(const QString &path)
{
    if (!QFileInfo::exists(path))
        return false;
#ifdef Q_OS_WIN
    // Renaming a file onto itself fails while somebody has it open.
    const QString native = QDir::toNativeSeparators(path);
    const auto *name = reinterpret_cast<const wchar_t *>(native.utf16());
    return MoveFileExW(name, name, 0) == 0;
#else
    // Files in use can be renamed here; what remains are the locks that SQLite holds.
    QFile file(path);
    struct flock lock {};
    lock.l_type = F_WRLCK;
    return !file.open(QIODevice::ReadOnly) || fcntl(file.handle(), F_GETLK, &lock) != 0 ||
           lock.l_type != F_UNLCK;
#endif
}

bool isEmptyDir(const QString &path)
{
    const QFileInfo place(path);
    return place.isDir() && place.isReadable() &&
           QDir(path).isEmpty(QDir::AllEntries | QDir::Hidden | QDir::System | QDir::NoDotAndDotDot);
}

qint64 treeSizeBytes(const QString &path)
{
    const QFileInfo place(path);
    if (place.isFile())
        return place.size();
    qint64 bytes = 0;
    QDirIterator files(path, QDir::Files | QDir::Hidden | QDir::NoSymLinks, QDirIterator::Subdirectories);
    while (files.hasNext()) {
        files.next();
        bytes += files.fileInfo().size();
    }
    return bytes;
}

bool hasFreeSpace(const QString &destination, qint64 minimumBytes)
{
    std::error_code error;
    const auto space = std::filesystem::space(destination.toStdU16String(), error);
    if (error)
        throw FileError(destination, QString::fromLocal8Bit(error.message().c_str()));
    return static_cast<qint64>(space.available) >= minimumBytes;
}

bool hasFreeSpaceForCopy(const QStringList &paths, const QString &destination, qint64 minimumBytes)
{
    for (const QString &path : paths)
        minimumBytes += treeSizeBytes(path);
    return hasFreeSpace(destination, minimumBytes);
}
