/*
 * Translates between the download paths that rows hold and the folders that exist on this
 * computer. A stored path is first given the separators used here, then matched by name against
 * the library's own downloads, and only then resolved through links where places are compared.
 * Moving the library rewrites the rows from that result, and deletion weighs the folders of
 * deleted rows against the paths still stored. Asking a disk is slow, so answers are remembered
 * for as long as one FolderContent or RealPaths lives, and changes made on disk meanwhile go
 * unnoticed.
 */
#include "persistence/StoredPaths.h"

#include "foundation/Configuration.h"
#include "foundation/FileError.h"
#include "foundation/FileHelper.h"

#include <QDir>
#include <filesystem>
#include <functional>
#include <map>
#include <set>

namespace {

#ifdef Q_OS_WIN
constexpr Qt::CaseSensitivity PATH_CASE = Qt::CaseInsensitive;
#else
constexpr Qt::CaseSensitivity PATH_CASE = Qt::CaseSensitive;
#endif

// Both reading and rewriting go through this list. A table with a download_directory that is
// missing here would keep its old paths after a move, and its downloads would count as unused.
constexpr const char *TABLES_WITH_PATHS[] = {Table<ContinuousSessionRow>::name, Table<ImportRow>::name,
                                             Table<SpotCheckRow>::name};

QStringList storedPaths(Database &database)
{
    QStringList paths;
    for (const char *table : TABLES_WITH_PATHS) {
        QSqlQuery rows = database.execute(
            QStringLiteral("SELECT DISTINCT download_directory FROM %1 WHERE download_directory IS NOT NULL")
                .arg(QLatin1String(table)));
        while (rows.next())
            paths += rows.value(0).toString();
        // next() is false after an error as well as at the end, and a list cut short would make
        // needed downloads look unused.
        Sql::requireEnd(rows);
    }
    paths.removeDuplicates();
    return paths;
}

QString withOurSeparators(const QString &stored)
{
    QString path = QDir::fromNativeSeparators(stored);
    // Outside Windows a backslash may be part of a file name, so it is replaced only when nothing
    // exists under the path as written.
    if (path.contains(QLatin1Char('\\')) && !QFileInfo::exists(path))
        path.replace(QLatin1Char('\\'), QLatin1Char('/')); // stored on Windows
    return path;
}

// Works out all new places first and then updates each table once. With A moving to B and B to C,
// a row that named A ends at B and is not carried on to C.
void rewritePaths(Database &database, const std::function<QString(const QString &)> &newPlace)
{
    database.transaction([&] {
        database.execute(QStringLiteral("CREATE TEMP TABLE moved (path VARCHAR PRIMARY KEY, place VARCHAR)"));
        for (const QString &path : storedPaths(database)) {
            const QString place = newPlace(path);
            if (place != path)
                database.execute(QStringLiteral("INSERT INTO moved VALUES (?, ?)"), {path, place});
        }
        for (const char *table : TABLES_WITH_PATHS) {
            database.execute(QStringLiteral("UPDATE %1 SET download_directory = "
                                            "(SELECT place FROM moved WHERE path = download_directory) "
                                            "WHERE download_directory IN (SELECT path FROM moved)")
                                 .arg(QLatin1String(table)));
        }
        // A temporary table lives as long as its connection, so the next call on it could not
        // create its own if this one stayed.
        database.execute(QStringLiteral("DROP TABLE moved"));
    });
}

bool isBelow(const QString &path, const QString &folder)
{
    const QLatin1Char separator('/'); // which a volume's own path ends with
    // The separator at the end keeps "/data/10" from counting as below "/data/1". The folder
    // itself is not below itself.
    return path.startsWith(folder.endsWith(separator) ? folder : folder + separator, PATH_CASE);
}

bool isSameOrBelow(const QString &path, const QString &folder)
{
    return path.compare(folder, PATH_CASE) == 0 || isBelow(path, folder);
}

// Ends a path that leads to no other folder of the same name.
const QLatin1String THIS_ONE("/.");

// `mayBeOurs` is asked about one folder among the library's own downloads.
template <class MayBeOurs>
QString placeOfDownload(const QString &stored, const QString &dataTransfers, const MayBeOurs &mayBeOurs)
{
    const QString path = withOurSeparators(stored);
    const QString downloads = QDir::cleanPath(dataTransfers);
    if (isBelow(path, downloads) || path.endsWith(THIS_ONE))
        return path;
    const QString named = QDir::cleanPath(path);
    // With downloads in "/lib/Transfers" this is "/Transfers/". A stored "D:/old/Transfers/2024/1"
    // has it at 6, so the way on starts at 6 + 11 - 1 = 16 and is "/2024/1". Then mayBeOurs is
    // asked about "/lib/Transfers/2024", and if it agrees the result is "/lib/Transfers/2024/1".
    const QString parent = downloads.mid(downloads.lastIndexOf(QLatin1Char('/'))) + QLatin1Char('/');
    const int start = named.lastIndexOf(parent, -1, PATH_CASE);
    if (start < 0)
        return path;
    const QString way = named.mid(start + parent.size() - 1); // "/1700000000000", or "/2024/1"
    return mayBeOurs(downloads + way.section(QLatin1Char('/'), 0, 1)) ? downloads + way : path;
}

bool isPlainFolder(const std::filesystem::directory_entry &entry)
{
    std::error_code error;
#ifdef Q_OS_WIN
    return entry.symlink_status(error).type() == std::filesystem::file_type::directory; // no junction
#else
    return !entry.is_symlink(error) && entry.is_directory(error); // a status would cost a look at each
#endif
}

QString canonicalPath(const QString &path, std::error_code &error)
{
    const auto canonical = std::filesystem::weakly_canonical(path.toStdU16String(), error);
    // On an error the path is returned as written, merely tidied, so callers that must not mistake
    // it for the real place have to look at the error.
    return QDir::cleanPath(error ? path : QString::fromStdU16String(canonical.generic_u16string()));
}

// Where folders really are. Most of them lie side by side: what is above them is resolved once, and read once
// to see which of them are links.
class RealPaths {
public:
    QString of(const QString &path)
    {
        const int end = path.lastIndexOf(QLatin1Char('/'));
        if (end <= 0)
            return canonicalPath(path);
        const Parent &parent = parentAt(path.left(end));
        const QString name = path.mid(end + 1);
        // A name found among the plain folders cannot be a link, so joining it to the resolved
        // parent is enough. Links, missing folders and, on Windows, names in another case take the
        // slower way.
        return parent.folders.contains(name) ? parent.path + QLatin1Char('/') + name : canonicalPath(path);
    }
    // Of a folder that others lie in. Throws FileError when its drive does not answer: then those would seem
    // to lie elsewhere.
    QString ofParent(const QString &path)
    {
        const Parent &parent = parentAt(path);
        if (parent.error)
            throw FileError(path, QString::fromStdString(parent.error.message()));
        return parent.path;
    }

    // False of a link.
    bool isFolder(const QString &path)
    {
        const int end = path.lastIndexOf(QLatin1Char('/'));
        return parentAt(path.left(end)).folders.contains(path.mid(end + 1));
    }

    // Each once.
    QStringList of(const QStringList &folders)
    {
        QStringList paths;
        for (const QString &folder : folders) {
            const QString path = QDir::fromNativeSeparators(folder);
            if (QDir::isAbsolutePath(path))
                paths += of(path);
        }
        paths.removeDuplicates();
        return paths;
    }

private:
    struct Parent {
        QString path;
        std::set<QString> folders; // links are not among them
        std::error_code error;
    };
    const Parent &parentAt(const QString &path)
    {
        // References into a std::map stay valid while it grows, so the result may be kept across
        // further calls. A failed reading is remembered too.
        const auto [parent, isNew] = m_parents.try_emplace(path);
        if (isNew)
            parent->second = read(path);
        return parent->second;
    }
    static Parent read(const QString &folder)
    {
        std::error_code error;
        // Braces are evaluated from left to right, so canonicalPath() has set the error before it
        // is copied into the third member. The iterator below overwrites the variable.
        Parent parent{canonicalPath(folder, error), {}, error};
        std::filesystem::directory_iterator entry(folder.toStdU16String(), error);
        for (; !error && entry != std::filesystem::directory_iterator(); entry.increment(error)) {
            if (isPlainFolder(*entry))
                parent.folders.insert(QString::fromStdU16String(entry->path().filename().u16string()));
        }
        if (error)
            parent.error = error;
        return parent;
    }

    std::map<QString, Parent> m_parents;
};

} // namespace

QString canonicalPath(const QString &path)
{
    std::error_code error;
    return canonicalPath(path, error);
}

FolderContent::FolderContent(const QString &folder) : m_folder(canonicalPath(folder))
{
    // Without its slash a volume is treated like other folders: the way to what it holds still
    // begins with "/".
    if (m_folder.endsWith(QLatin1Char('/'))) // a volume
        m_folder.chop(1);
    m_known.insert(folder, QString()); // most paths begin as it is written here
}

// Climbs towards the root until a folder is known, then adds the names on the way back. For the
// folder "/lib/dt", "/lib/dt/a/b" asks for "/lib/dt/a" and that for "/lib/dt", which is known as
// empty, so the answer "/a/b" comes without touching the disk.
std::optional<QString> FolderContent::wayTo(const QString &path)
{
    if (!QDir::isAbsolutePath(path))
        return std::nullopt;
    if (const auto known = m_known.constFind(path); known != m_known.constEnd())
        return *known;

    const int end = path.lastIndexOf(QLatin1Char('/'));
    const QString name = path.mid(end);
    std::optional<QString> way;
    // What is below a folder that lies inside does so too, even a link that leads out again.
    if (end > 0 && name != QLatin1String("/.."))
        way = wayTo(path.left(end));
    if (way) {
        *way += name;
    } else {
        const QString place = canonicalPath(path);
        // The slash on both sides lets the folder itself match and keeps "/lib/dt2" out of
        // "/lib/dt".
        if ((place + QLatin1Char('/')).startsWith(m_folder + QLatin1Char('/'), PATH_CASE))
            way = place.mid(m_folder.size());
    }
    return *m_known.insert(path, way);
}

QString placeOfDownload(const QString &stored, const QString &dataTransfers)
{
    return placeOfDownload(stored, dataTransfers,
                           [](const QString &own) { return presenceOf(own) != Presence::Missing; });
}

QString pathToStore(const QString &folder, const QString &dataTransfers)
{
    const QString path = QDir::fromNativeSeparators(folder);
    const QString found = placeOfDownload(path, dataTransfers);
    std::error_code error;
    // Another text may still mean the same folder, for instance through a link. When the
    // comparison fails the two count as different, and the ending then makes placeOfDownload()
    // return the user's path untouched.
    const bool isFound =
        found == path || std::filesystem::equivalent(found.toStdU16String(), path.toStdU16String(), error);
    return isFound ? found : path + THIS_ONE;
}

QStringList downloadsElsewhere(Database &database, const QString &dataTransfers)
{
    FolderContent downloads(dataTransfers);
    QStringList folders;
    for (const QString &stored : storedPaths(database)) {
        const QString path = placeOfDownload(stored, dataTransfers);
        const QFileInfo place(path);
        // Resolved last, because differently written paths may lead to one folder, which the
        // removal of duplicates below then recognises.
        if (QDir::isAbsolutePath(path) && !downloads.wayTo(path) && place.isDir() && place.isReadable())
            folders += canonicalPath(path);
    }
    folders.removeDuplicates();
    return folders;
}

void updateDownloadDirectories(Database &database, const QString &oldFolder, const QString &newFolder,
                               const QMap<QString, QString> &copies)
{
    FolderContent content(oldFolder);
    rewritePaths(database, [&](const QString &stored) {
        QString path = placeOfDownload(stored, oldFolder);
        if (const auto way = content.wayTo(path))
            path = QDir::cleanPath(newFolder + *way);
        else if (!copies.isEmpty() && QDir::isAbsolutePath(path))
            path = copies.value(canonicalPath(path), path);
        return QDir::toNativeSeparators(path);
    });
}

// Counts the paths still stored as needed, so the deleted rows must be gone from the database
// before the call, or their own paths would protect their folders.
UnusedDownloads unusedDownloads(Database &database, const QString &dataTransfers, const QStringList &folders)
{
    if (!QDir::isAbsolutePath(dataTransfers))
        return {};
    RealPaths places;
    const QString downloads = places.ofParent(dataTransfers);
    const auto holdsAll = [&downloads](const QString &path) { return isSameOrBelow(downloads, path); };
    QStringList found;
    for (const QString &stored : storedPaths(database)) {
        found += placeOfDownload(stored, dataTransfers, [&places](const QString &own) {
            // The listing already read answers for most folders, and only the others cost a
            // separate look at the disk.
            return places.isFolder(own) || presenceOf(own) != Presence::Missing;
        });
    }
    const QStringList needed = places.of(found);
    UnusedDownloads unused;
    for (const QString &folder : places.of(folders)) {
        // A remaining row for "/lib/dt/2024/1" protects that folder, "/lib/dt/2024" above it and
        // "/lib/dt/2024/1/x" inside it, but not "/lib/dt/2024/2". A row that names the downloads
        // folder or one above it does not protect what lies inside, or nothing could ever be
        // unused.
        const bool isNeeded = std::any_of(needed.begin(), needed.end(), [&](const QString &path) {
            return isSameOrBelow(path, folder) || (isBelow(folder, path) && !holdsAll(path));
        });
        // The downloads folder and whatever contains it are never reported, even when no row needs
        // them.
        if (isNeeded || holdsAll(folder))
            continue;
        if (isBelow(folder, downloads))
            unused.inLibrary += folder;
        else if (presenceOf(folder) != Presence::Missing)
            unused.elsewhere += folder;
    }
    return unused;
}
