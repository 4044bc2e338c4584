/*
 * Copies a folder tree, compares it with its original and deletes the original, in three separate
 * steps to be called in this order. Each step walks the original and finds the counterpart of an
 * entry by its file name. The copy takes over the write times because the later steps tell by size
 * and time whether a file is still the same. The inner functions throw filesystem errors, which
 * the public ones turn into a FileError or a plain false.
 */
#include "persistence/FolderCopy.h"

#include "foundation/BackgroundJob.h"
#include "foundation/FileError.h"
#include "foundation/FileHelper.h"
#include "persistence/SettingsErrors.h"
#include "persistence/StoredPaths.h"

#include <QFileInfo>
#include <filesystem>

#ifdef Q_OS_WIN
#include <windows.h>
#else
#include <fcntl.h>
#include <unistd.h>
#endif

namespace fs = std::filesystem;

namespace {

QString textOf(const fs::path &path)
{
    return QString::fromStdU16String(path.generic_u16string());
}

// Asks whether the link's own folder lies within what the link leads to. With /a/b/up leading to
// /a, copying would go through a, b and up again without end.
bool leadsBack(const fs::directory_entry &link)
{
    return FolderContent(textOf(link.path())).wayTo(textOf(link.path().parent_path())).has_value();
}

void copyTree(const fs::path &from, const fs::path &to, const std::stop_token &stop)
{
    std::error_code notHere; // memory sticks know no rights
    fs::create_directories(to);
    fs::permissions(to, fs::perms::owner_all, notHere); // nobody else reads what they may not read later
    for (const fs::directory_entry &entry : fs::directory_iterator(from)) {
        // Asked once for each entry, so a large file is still copied to its end after a stop.
        if (stop.stop_requested())
            throw JobCancelled();
        const fs::path copy = to / entry.path().filename();
        // exists() follows the link, so this is one that leads nowhere. There is nothing to copy
        // in its place, and copy_file() would fail.
        if (entry.is_symlink() && !entry.exists()) {
            fs::copy_symlink(entry.path(), copy);
        } else if (entry.is_directory()) {
            if (entry.is_symlink() && leadsBack(entry))
                throw fs::filesystem_error({}, entry.path(),
                                           make_error_code(std::errc::too_many_symbolic_link_levels));
            copyTree(entry.path(), copy, stop);
        } else {
            // Without further options this fails where the file already exists, so the target must
            // not hold files of the same name.
            fs::copy_file(entry.path(), copy);
            fs::last_write_time(copy, entry.last_write_time());
        }
    }
    // Rights and time come last: each entry made in the folder would change its time again. The
    // owner keeps full access, so a folder with 0500 becomes 0700.
    fs::permissions(to, fs::status(from).permissions() | fs::perms::owner_all, notHere);
    fs::last_write_time(to, fs::last_write_time(from));
}

// A file written at second 11 may be stored on a stick as 10, and 11 <= 10 + 2 still counts as
// copied. Changed at second 15, it no longer does. A later time of the copy does no harm.
bool isCopied(const fs::directory_entry &original, const fs::path &copy)
{
    constexpr auto COARSEST_FILE_TIME = std::chrono::seconds(2); // of memory sticks
    return fs::exists(copy) && original.file_size() == fs::file_size(copy) &&
           original.last_write_time() <= fs::last_write_time(copy) + COARSEST_FILE_TIME;
}

bool isTreeCopied(const fs::path &original, const fs::path &copy)
{
    const auto count = [](const fs::path &folder) {
        return std::distance(fs::directory_iterator(folder), fs::directory_iterator());
    };
    const auto isEntryCopied = [&copy](const fs::directory_entry &entry) {
        const fs::path copied = copy / entry.path().filename();
        if (entry.is_symlink() && !entry.exists())
            return fs::is_symlink(copied);
        if (entry.is_directory())
            return fs::is_directory(copied) && isTreeCopied(entry.path(), copied);
        return isCopied(entry, copied);
    };
    // Names within a folder are unique. With equal counts and every original found in the copy,
    // the copy can hold nothing more.
    return count(original) == count(copy) &&
           std::all_of(fs::directory_iterator(original), fs::directory_iterator(), isEntryCopied);
}

// Answers false only where deleting failed. Files that are new or have changed are left without
// counting as a failure, and the folders around them stay because they are not empty.
bool removeTree(const fs::path &original, const fs::path &copy)
{
    bool isGone = true;
    std::error_code error;
    for (const fs::directory_entry &entry : fs::directory_iterator(original)) {
        const fs::path copied = copy / entry.path().filename();
        const bool isLink = entry.is_symlink(); // what it leads to is never removed
        if (!isLink && isMissing(textOf(copied)))
            continue; // it came since then
        // The recursion stands before isGone, so that the remaining entries are still worked
        // through after a failure.
        if (!isLink && entry.is_directory())
            isGone = removeTree(entry.path(), copied) && isGone;
        else if (isLink || isCopied(entry, copied))
            isGone = fs::remove(entry.path(), error) && isGone;
    }
    fs::remove(original, error); // unless something is left in it
    return isGone && (!error || error == std::errc::directory_not_empty);
}

#ifdef Q_OS_WIN
bool flushFile(const fs::path &path)
{
    // FlushFileBuffers() needs a handle with write access, which Windows refuses for a read-only
    // file. That case counts as done, or a single such file would fail the whole copy.
    const HANDLE file = CreateFileW(path.c_str(), GENERIC_WRITE, FILE_SHARE_READ | FILE_SHARE_WRITE, nullptr,
                                    OPEN_EXISTING, FILE_ATTRIBUTE_NORMAL, nullptr);
    if (file == INVALID_HANDLE_VALUE)
        return GetLastError() == ERROR_ACCESS_DENIED; // marked as read-only
    const bool isDone = FlushFileBuffers(file) != 0;
    CloseHandle(file);
    return isDone;
}
#endif

} // namespace

void copyFolder(const QString &from, const QString &to, const std::stop_token &stop)
{
    try {
        copyTree(from.toStdU16String(), to.toStdU16String(), stop);
    } catch (const fs::filesystem_error &error) {
        if (error.code() == std::errc::no_space_on_device) {
            throw AppDataInsufficientStorageSize(LibraryProblems::TOO_SMALL_TO_MOVE);
        }
        // Its own text names the paths.
        throw FileError(from, QString::fromStdString(error.code().message()));
    }
    // Only after this may the originals go: until then the copy may exist in the system's buffers
    // alone.
    flushToDisk(to);
}

bool isStillCopied(const QString &original, const QString &copy)
{
    try {
        return isTreeCopied(original.toStdU16String(), copy.toStdU16String());
    } catch (const fs::filesystem_error &error) {
        throw FileError(original, QString::fromStdString(error.code().message()));
    }
}

bool removeCopied(const QString &original, const QString &copy)
{
    try {
        // A missing original counts as removed, so the call can be repeated after an interruption.
        return isMissing(original) || removeTree(original.toStdU16String(), copy.toStdU16String());
    } catch (const std::exception &) {
        return false;
    }
}

void flushToDisk(const QString &path)
{
#ifdef Q_OS_WIN
    const fs::path place = path.toStdU16String();
    bool isDone = true;
    if (fs::is_directory(place)) {
        for (const fs::directory_entry &entry : fs::recursive_directory_iterator(place))
            isDone = (entry.is_directory() || flushFile(entry.path())) && isDone;
    } else {
        isDone = flushFile(place);
    }
#else
    const int file = open(QFile::encodeName(path).constData(), O_RDONLY | O_CLOEXEC);
    // For a folder the whole volume at once: file by file takes ten times as long.
    const bool isDone = file >= 0 && (QFileInfo(path).isDir() ? syncfs(file) : fsync(file)) == 0;
    if (file >= 0)
        close(file);
#endif
    if (!isDone)
        throw FileError(path, QStringLiteral("Data did not reach the disk"));
}
