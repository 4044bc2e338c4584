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
        Sql::requireEnd(rows);
    }
    paths.removeDuplicates();
    return paths;
}

QString withOurSeparators(const QString &stored)
{
    QString path = QDir::fromNativeSeparators(stored);
    if (path.contains(QLatin1Char('\\')) && !QFileInfo::exists(path))
        path.replace(QLatin1Char('\\'), QLatin1Char('/')); // stored on Windows
    return path;
}

const QString DOWNLOADS = QLatin1Char('/') + QLatin1String(RELATIVE_DATA_TRANSFERS_PATH) + QLatin1Char('/');

// "2024/1" in this folder for a download of "D:\Nelvar\data_transfers\2024\1". Nothing when that is still at
// its place, or not here either.
std::optional<QString> placeHere(const QString &stored, const QString &dataTransfers)
{
    const QString path = QString(stored).replace(QLatin1Char('\\'), QLatin1Char('/'));
    const int start = path.lastIndexOf(DOWNLOADS);
    if (start < 0)
        return std::nullopt;
    const QString place = dataTransfers + path.mid(start + DOWNLOADS.size() - 1);
    if (place == path || presenceOf(QDir::fromNativeSeparators(stored)) == Presence::There ||
        !QFileInfo::exists(place))
        return std::nullopt;
    return QDir::toNativeSeparators(place);
}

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
        database.execute(QStringLiteral("DROP TABLE moved"));
    });
}

bool isBelow(const QString &path, const QString &folder)
{
    const QLatin1Char separator('/'); // which a volume's own path ends with
    return path.startsWith(folder.endsWith(separator) ? folder : folder + separator, PATH_CASE);
}

bool isSameOrBelow(const QString &path, const QString &folder)
{
    return path.compare(folder, PATH_CASE) == 0 || isBelow(path, folder);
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
        const auto [parent, isNew] = m_parents.try_emplace(path);
        if (isNew)
            parent->second = read(path);
        return parent->second;
    }
    static Parent read(const QString &folder)
    {
        std::error_code error;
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
    if (m_folder.endsWith(QLatin1Char('/'))) // a volume
        m_folder.chop(1);
    m_known.insert(folder, QString()); // most paths begin as it is written here
}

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
        if ((place + QLatin1Char('/')).startsWith(m_folder + QLatin1Char('/'), PATH_CASE))
            way = place.mid(m_folder.size());
    }
    return *m_known.insert(path, way);
}

QStringList downloadsElsewhere(Database &database, const QString &dataTransfers)
{
    FolderContent downloads(dataTransfers);
    QStringList folders;
    for (const QString &stored : storedPaths(database)) {
        const QString path = withOurSeparators(stored);
        const QFileInfo place(path);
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
        QString path = withOurSeparators(stored);
        if (const auto way = content.wayTo(path))
            path = QDir::cleanPath(newFolder + *way);
        else if (!copies.isEmpty() && QDir::isAbsolutePath(path))
            path = copies.value(canonicalPath(path), path);
        return QDir::toNativeSeparators(path);
    });
}

void findDownloadsAgain(Database &database, const QString &dataTransfers)
{
    rewritePaths(database,
                 [&](const QString &path) { return placeHere(path, dataTransfers).value_or(path); });
}

bool areDownloadsToBeFound(Database &database, const QString &dataTransfers)
{
    const QString elsewhere = QStringLiteral("instr(replace(download_directory, '\\', '/'), ?) > 0 AND "
                                             "instr(replace(download_directory, '\\', '/'), ?) <> 1 "
                                             "ORDER BY import_id ");
    return database.readTogether([&] {
        for (const char *order : {"ASC", "DESC"}) {
            const auto import = database.getFirstItem<ImportRow>(
                elsewhere + QLatin1String(order), {DOWNLOADS, dataTransfers + QLatin1Char('/')});
            if (import && placeHere(import->download_directory, dataTransfers))
                return true;
        }
        return false;
    });
}

UnusedDownloads unusedDownloads(Database &database, const QString &dataTransfers, const QStringList &folders)
{
    if (!QDir::isAbsolutePath(dataTransfers))
        return {};
    RealPaths places;
    const QString downloads = places.ofParent(dataTransfers);
    const auto holdsAll = [&downloads](const QString &path) { return isSameOrBelow(downloads, path); };
    const QStringList needed = places.of(storedPaths(database));
    UnusedDownloads unused;
    for (const QString &folder : places.of(folders)) {
        const bool isNeeded = std::any_of(needed.begin(), needed.end(), [&](const QString &path) {
            return isSameOrBelow(path, folder) || (isBelow(folder, path) && !holdsAll(path));
        });
        if (isNeeded || holdsAll(folder))
            continue;
        if (isBelow(folder, downloads))
            unused.inLibrary += folder;
        else if (presenceOf(folder) != Presence::Missing)
            unused.elsewhere += folder;
    }
    return unused;
}
