#include "instruments/DownloadFolder.h"

#include "foundation/FileHelper.h"
#include "instruments/ProtocolError.h"

#include <QDir>
#include <QRegularExpression>
#include <zip.h>

namespace {

// Of one file or folder, on every system: Windows gives devices names that no ending changes, and drops
// blanks and dots at the end.
bool isSafeName(const QString &name)
{
    static const QRegularExpression refused(
        QStringLiteral("^[. ]*$|[:\\x00-\\x1F\\x7F]|"
                       "^(CON|PRN|AUX|NUL|CONIN\\$|CONOUT\\$|(COM|LPT)[0-9\\xB9\\xB2\\xB3]) *(\\.|$)"),
        QRegularExpression::CaseInsensitiveOption);
    return !refused.match(name).hasMatch();
}

QString checkedFileName(QString name)
{
    name = name.replace(QLatin1Char('\\'), QLatin1Char('/')).section(QLatin1Char('/'), -1);
    if (!isSafeName(name))
        throw ProtocolError(ProtocolErrorKind::TransferInterruptedError, "A file has an unusable name");
    return name;
}

struct ArchiveMember {
    QString path; // below the folder of the archive
    bool isFolder;
    quint64 size;
};

// Far beyond what instruments send; libzip's work and memory grow with these.
constexpr int MOST_MEMBERS = 10'000;
constexpr int MOST_END_RECORDS = 8; // also those of archives in the archive

class Archive {
public:
    explicit Archive(const QString &path) : m_path(path), m_bytes(readBytesFromFile(path))
    {
        constexpr int END_RECORD_BYTES = 22 + 0xFFFF; // with its comment
        if (m_bytes.right(END_RECORD_BYTES).count("PK\5\6") > MOST_END_RECORDS)
            throw damaged("An archive has too many ends");
        if (m_bytes.count("PK\1\2") > MOST_MEMBERS)
            throw damaged("An archive has too many members");
        // From memory, since libzip itself opens only paths in the system's 8-bit code.
        zip_source_t *source = zip_source_buffer_create(m_bytes.constData(), m_bytes.size(), 0, nullptr);
        // libzip takes an empty file for an archive without members.
        if (!m_bytes.isEmpty() && source)
            m_zip.reset(zip_open_from_source(source, ZIP_RDONLY, nullptr));
        if (!m_zip) {
            zip_source_free(source);
            throw damaged("Not a zip archive");
        }
    }

    quint64 count() const { return zip_get_num_entries(m_zip.get(), 0); }

    ArchiveMember member(quint64 index) const
    {
        zip_stat_t stat;
        quint8 system = 0;
        quint32 attributes = 0;
        if (zip_stat_index(m_zip.get(), index, 0, &stat) != 0 ||
            zip_file_get_external_attributes(m_zip.get(), index, 0, &system, &attributes) != 0)
            throw damaged(zip_strerror(m_zip.get()));

        constexpr quint32 FILE_TYPE = 0170000;
        constexpr quint32 SYMBOLIC_LINK = 0120000;
        const bool isLink = system == ZIP_OPSYS_UNIX && (attributes >> 16 & FILE_TYPE) == SYMBOLIC_LINK;

        static const QRegularExpression refusedByWindows(QStringLiteral("[:*?\"<>|]"));
        QString name = QString::fromUtf8(stat.name)
                           .replace(QLatin1Char('\\'), QLatin1Char('/'))
                           .replace(refusedByWindows, QStringLiteral("_"));
        const bool isFolder = name.endsWith(QLatin1Char('/'));
        QStringList parts = name.split(QLatin1Char('/'), Qt::SkipEmptyParts);
        parts.removeAll(QStringLiteral("."));
        if (isLink || !std::all_of(parts.begin(), parts.end(), isSafeName))
            throw damaged("An archive leads out of its folder");
        return {parts.join(QLatin1Char('/')), isFolder, stat.size};
    }

    void extract(quint64 index, quint64 size, const QString &path, const std::stop_token &stop) const
    {
        QFile file(path);
        if (!file.open(QIODevice::WriteOnly | QIODevice::Unbuffered))
            throw FileError(path, file.errorString());
        const std::unique_ptr<zip_file_t, int (*)(zip_file_t *)> content(
            zip_fopen_index(m_zip.get(), index, 0), zip_fclose);
        if (!content)
            throw damaged(zip_strerror(m_zip.get()));

        constexpr int PIECE_BYTES = 0x10000;
        QByteArray piece(PIECE_BYTES, Qt::Uninitialized);
        // The read that finds the end also compares the checksum.
        while (const qint64 count = zip_fread(content.get(), piece.data(), PIECE_BYTES)) {
            if (stop.stop_requested())
                throw FileError(path, QStringLiteral("canceled"));
            if (count < 0)
                throw damaged(zip_file_strerror(content.get()));
            if (static_cast<quint64>(count) > size)
                throw damaged("A file in an archive is larger than announced");
            size -= count;
            if (file.write(piece.constData(), count) != count)
                throw FileError(path, file.errorString());
        }
    }

private:
    DamagedArchive damaged(const char *reason) const { return {m_path, QString::fromUtf8(reason)}; }

    struct Discard {
        void operator()(zip_t *zip) const { zip_discard(zip); }
    };
    QString m_path;
    QByteArray m_bytes;
    std::unique_ptr<zip_t, Discard> m_zip;
};

void makeFolder(const QString &path)
{
    if (!QDir().mkpath(path))
        throw FileError(path, QStringLiteral("Folder cannot be created"));
}

} // namespace

IncomingFile::IncomingFile(const QString &path) : m_file(path)
{
    if (!m_file.open(QIODevice::WriteOnly))
        throw FileError(path, m_file.errorString());
}

void IncomingFile::append(std::span<const uchar> bytes)
{
    const auto size = static_cast<qint64>(bytes.size());
    if (m_file.write(reinterpret_cast<const char *>(bytes.data()), size) != size)
        throw FileError(m_file.fileName(), m_file.errorString());
    m_size += size;
}

void IncomingFile::finish()
{
    // commit() alone does not notice when the last bytes find no room.
    if (!m_file.flush() || !m_file.commit())
        throw FileError(m_file.fileName(), m_file.errorString());
}

void DownloadFolder::create(qint64 timeMs)
{
    if (!m_path.isEmpty())
        return;
    const QDir parent(m_dataTransfersPath);
    const QString time = QString::number(timeMs);
    int number = parent.entryList({QLatin1Char('*') + time + QLatin1Char('*')}).size();
    const auto path = [&] {
        return parent.filePath(number == 0 ? time : QStringLiteral("%1_%2").arg(time).arg(number));
    };
    // When one of several was deleted, their number is taken already.
    for (;; ++number) {
        if (!isMissing(path()))
            continue;
        m_willMake(path());
        if (QDir().mkdir(path()))
            break;
        m_willMake({}); // somebody else was faster
        if (isMissing(path()))
            throw FileError(path(), QStringLiteral("Folder cannot be created"));
    }
    m_path = path();
    m_timeMs = timeMs;
}

void DownloadFolder::appendToFile(const QString &name, qint64 size, const QByteArray &bytes)
{
    QFile file(filePath(name));
    if (file.size() != size)
        throw FileError(file.fileName(), QStringLiteral("Somebody else has changed the file"));
    if (!file.open(QIODevice::Append | QIODevice::Unbuffered) || file.write(bytes) != bytes.size())
        throw FileError(file.fileName(), file.errorString());
}

void DownloadFolder::unzipTrendFile(const QString &name)
{
    const QString path = filePath(name);
    const QString target = filePath(QFileInfo(path).fileName().section(QLatin1Char('.'), 0, 0));
    const Archive archive(path);

    // All are checked before the first is written.
    std::vector<ArchiveMember> members;
    double bytes = 20'000'000; // stay free; a sum of what an archive announces may exceed every integer
    for (quint64 i = 0; i < archive.count(); ++i) {
        members.push_back(archive.member(i));
        bytes += static_cast<double>(members.back().size);
    }
    constexpr double MOST = 1e18;
    if (!hasFreeSpace(m_path, static_cast<qint64>(std::min(bytes, MOST))))
        throw FileError(path, QStringLiteral("No space for the content of an archive"));

    // A trend that has come whole is unpacked in a moment, and a stop does not lose it.
    constexpr double MOST_BYTES_OF_A_TREND = 500'000'000;
    const std::stop_token stop = bytes > MOST_BYTES_OF_A_TREND ? m_stop : std::stop_token();
    makeFolder(target);
    for (quint64 i = 0; i < members.size(); ++i) {
        const QString place = target + QLatin1Char('/') + members[i].path;
        makeFolder(members[i].isFolder ? place : QFileInfo(place).path());
        if (!members[i].isFolder)
            archive.extract(i, members[i].size, place, stop);
    }
}

QString DownloadFolder::filePath(const QString &name) const
{
    Q_ASSERT(!m_path.isEmpty()); // else files would go to the root of the disk
    return m_path + QLatin1Char('/') + checkedFileName(name);
}
