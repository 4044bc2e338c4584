#include "foundation/FileHelper.h"

#include "foundation/FileError.h"

#include <QDir>
#include <QDirIterator>
#include <QRegularExpression>
#include <QSaveFile>
#include <QSet>
#include <QTemporaryFile>
#include <algorithm>
#include <filesystem>
#include <fstream>

#ifdef Q_OS_WIN
#include <windows.h>
#else
#include <fcntl.h>
#endif

namespace {

// False also of all that lies on a drive that is not connected.
bool isSeen(const QString &path)
{
    std::error_code error;
    const auto type = std::filesystem::status(path.toStdU16String(), error).type();
    if (type == std::filesystem::file_type::none)
        throw FileError(path, QString::fromLocal8Bit(error.message().c_str()));
    return type != std::filesystem::file_type::not_found;
}

} // namespace

QString validFileName(QString name)
{
    static const QRegularExpression separators(QStringLiteral("[:/\\\\]+"));
    static const QRegularExpression refused(QStringLiteral("[*?\"<>|\\x00-\\x1f]"));
    return name.replace(separators, QStringLiteral("-")).remove(refused);
}

Presence presenceOf(const QString &path)
{
    try {
        return isMissing(path) ? Presence::Missing : Presence::There;
    } catch (const FileError &) {
        return Presence::NoAnswer;
    }
}

bool isMissing(const QString &path)
{
    if (isSeen(path))
        return false;
    const QString folder = QFileInfo(path).path();
    if (!isSeen(folder))
        throw FileError(folder, QStringLiteral("Its folder cannot be reached"));
    return !isSeen(path); // the drive may be back only now
}

// QFile would look at the file twice before it reads it, and a network drive takes as long for each.
QByteArray readBytesFromFile(const QString &path)
{
    errno = 0;
    std::ifstream file(std::filesystem::path(path.toStdU16String()), std::ios::binary | std::ios::ate);
    const std::streamoff size = file.tellg(); // of a folder, none that could be read
    QByteArray bytes;
    if (file && size <= std::numeric_limits<int>::max()) {
        bytes.resize(static_cast<int>(size));
        file.seekg(0).read(bytes.data(), size);
    } else {
        file.setstate(std::ios::failbit);
    }
    if (!file)
        throw FileError(path, QString::fromStdString(std::generic_category().message(errno)));
    return bytes;
}

void writeBytesToFile(const QString &path, const QByteArray &bytes, IfPresent ifPresent)
{
    const QFileInfo place(path);
    if (!place.dir().mkpath(QStringLiteral(".")))
        throw FileError(path, QStringLiteral("Folder cannot be created"));
    if (ifPresent == IfPresent::Fail && !isMissing(path))
        throw FileError(path, QStringLiteral("File already exists"));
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
    if (isMissing(path))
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

namespace {

// `timesOf` tells how often a file counts.
template <class TimesOf> qint64 treeSizeBytes(const QString &path, const TimesOf &timesOf)
{
    const QFileInfo place(path);
    if (place.isFile())
        return place.size() * timesOf(path);
    qint64 bytes = 0;
    QDirIterator files(path, QDir::Files | QDir::Hidden | QDir::NoSymLinks, QDirIterator::Subdirectories);
    while (files.hasNext()) {
        files.next();
        bytes += files.fileInfo().size() * timesOf(files.filePath());
    }
    return bytes;
}

bool isBelow(const QString &path, const QString &folder)
{
    return path.startsWith(folder + QLatin1Char('/'));
}

} // namespace

bool isEmptyDir(const QString &path)
{
    const QFileInfo place(path);
    return place.isDir() && place.isReadable() &&
           QDir(path).isEmpty(QDir::AllEntries | QDir::Hidden | QDir::System | QDir::NoDotAndDotDot);
}

// Qt takes a folder that does not answer for one that is gone.
bool removeFolder(const QString &path)
{
    QDir(path).removeRecursively();
    try {
        return isMissing(path);
    } catch (const FileError &) {
        return false;
    }
}

qint64 treeSizeBytes(const QString &path)
{
    return treeSizeBytes(path, [](const QString &) { return 1; });
}

bool hasFreeSpace(const QString &destination, qint64 minimumBytes)
{
    std::error_code error;
    const auto space = std::filesystem::space(destination.toStdU16String(), error);
    if (error)
        throw FileError(destination, QString::fromLocal8Bit(error.message().c_str()));
    return static_cast<qint64>(space.available) >= minimumBytes;
}

// What lies in several of them counts as often, but is looked at once.
bool hasFreeSpaceForCopy(const QStringList &paths, const QString &destination, qint64 minimumBytes)
{
    QStringList places;
    for (const QString &path : paths) {
        const QString place = QFileInfo(path).canonicalFilePath();
        if (!place.isEmpty())
            places += place;
    }
    const auto timesOf = [&places](const QString &file) {
        return std::ranges::count_if(
            places, [&file](const QString &place) { return file == place || isBelow(file, place); });
    };
    for (const QString &place : QSet<QString>(places.begin(), places.end())) {
        const bool isCounted =
            std::ranges::any_of(places, [&place](const QString &other) { return isBelow(place, other); });
        if (!isCounted)
            minimumBytes += treeSizeBytes(place, timesOf);
    }
    return hasFreeSpace(destination, minimumBytes);
}
