// A library to be preloaded into the program or a test (LD_PRELOAD): it makes one folder behave as if it lay
// on a network drive, counts what is asked of it, and lets it vanish.
//
//   SLOW_DRIVE=/path        the folder, without links; everything else stays as fast as it is
//   SLOW_DRIVE_MS=5         how long each operation takes
//   SLOW_DRIVE_STATE=/file  a text that may change while the program runs:
//                           gone   every operation fails
//                           stale  the drive is back, but files opened before this was written still fail
//                           else   all works
//
// SlowDrive.h reaches the counts from inside the process, and lets single operations fail.
#include <atomic>
#include <cerrno>
#include <climits>
#include <cstdarg>
#include <cstdio>
#include <cstdlib>
#include <cstring>
#include <ctime>
#include <dirent.h>
#include <dlfcn.h>
#include <fcntl.h>
#include <string_view>
#include <sys/sendfile.h>
#include <sys/stat.h>
#include <sys/statvfs.h>
#include <sys/syscall.h>
#include <sys/uio.h>
#include <unistd.h>

namespace {

// Descriptors from this number on are not tracked and count as files outside the drive.
constexpr int MAX_FILES = 65536;
// Nanoseconds in a millisecond.
constexpr long long MS = 1'000'000;

// When each open file of the drive was opened, in nanoseconds since the epoch; 0 for all others.
std::atomic<long long> openedAt[MAX_FILES];
// Counted in reach() only. What merely goes through answers() is neither counted nor delayed.
std::atomic<long> operations;
std::atomic<long> onMainThread;
std::atomic<int> delayMs{-1}; // until the first operation reads it

// Those that are to fail, counted down from the next operation.
std::atomic<long> untilFailure = LONG_MAX;
// How many operations fail once the countdown has run out.
std::atomic<long> failuresInARow;
std::atomic<int> failure;

// The same coarse clock on both sides keeps the comparison in isReachable() right. A finer one
// could say 10.003 s for a file opened just before the state was written, while the state is dated
// 10.000 s, and the file would seem to be the newer one.
long long now()
{
    timespec time{};
    clock_gettime(CLOCK_REALTIME_COARSE, &time); // by which files are dated
    return time.tv_sec * 1000 * MS + time.tv_nsec;
}

// Compares text only, so links and relative paths are not resolved. With SLOW_DRIVE=/mnt/n,
// "/mnt/n" and "/mnt/n/a" are below it, but "/mnt/next" is not. The folder must be given without a
// slash at its end, or the character after it would be the "a" of "/mnt/n/a" and nothing in it
// would match.
bool isBelow(const char *path)
{
    // Read at the first call and kept; later changes of the environment have no effect. Without
    // the variable nothing is on the drive.
    static const std::string_view folder = [] {
        const char *name = std::getenv("SLOW_DRIVE");
        return std::string_view(name ? name : "");
    }();
    if (!path || folder.empty() || std::string_view(path).substr(0, folder.size()) != folder)
        return false;
    // Within the text, for the path has just proved at least as long as the folder. At equal
    // length this is the closing zero.
    const char next = path[folder.size()];
    return next == '\0' || next == '/';
}

bool isOurs(int file)
{
    // The range check also turns away -1 of a failed open and AT_FDCWD, which is negative.
    return file >= 0 && file < MAX_FILES && openedAt[file] != 0;
}

bool isBelow(int folder, const char *path)
{
    // An absolute path makes the kernel ignore `folder`, so the path decides. A relative one, and
    // an empty one too, belongs to the drive if `folder` was opened there.
    return path && path[0] != '/' ? isOurs(folder) : isBelow(path);
}

// By calls of the kernel, for this library stands before all others.
bool isReachable(long long opened)
{
    static const char *const path = std::getenv("SLOW_DRIVE_STATE");
    // Opened anew for each operation, so a changed text works from the next one on. Without the
    // variable or the file, the drive is there.
    const long state = path ? syscall(SYS_openat, AT_FDCWD, path, O_RDONLY | O_CLOEXEC) : -1;
    if (state < 0)
        return true;
    // At most 7 bytes are read, so the last zero stays and closes the text. Only the beginning is
    // compared, so a line end after the word does no harm.
    char text[8] = {};
    syscall(SYS_read, state, text, sizeof text - 1);
    struct stat written {};
    syscall(SYS_fstat, state, &written);
    syscall(SYS_close, state);
    const std::string_view word(text);
    // 0 stands for an operation on a path, which works again once the drive is back. A file opened
    // at the very moment of the writing still counts as old.
    if (word.starts_with("stale"))
        return opened == 0 || opened > written.st_mtim.tv_sec * 1000 * MS + written.st_mtim.tv_nsec;
    return !word.starts_with("gone");
}

// False, with the error of a drive that does not answer, when the operation is to fail.
bool answers(long long opened = 0)
{
    // The value after counting down, despite its name. Being atomic, it gives each operation its
    // own number, whichever thread it runs on.
    const long before = --untilFailure;
    // With untilFailure 2 and failuresInARow 3, the next operations see 1, 0, -1, -2, -3 and -4:
    // two pass, three fail, and from then on all pass.
    const bool isToFail = before < 0 && before >= -failuresInARow;
    const bool isThere = !isToFail && isReachable(opened);
    // The chosen error is for operations on paths. An open file fails with EIO, and so does
    // everything on a drive that is gone. Success clears errno, because looking for a missing
    // state file sets it, and callers of readdir() tell the end of a folder from an error by it.
    errno = isThere ? 0 : isToFail && opened == 0 ? failure.load() : EIO;
    return isThere;
}

// As answers(), for what a network drive takes its time for.
bool reach(long long opened = 0)
{
    ++operations;
    // On Linux the main thread is the one whose thread number equals that of the process.
    if (syscall(SYS_gettid) == getpid())
        ++onMainThread;
    // Read this late, so that a delay set by slowDriveSetDelay() before the first operation wins
    // over the environment.
    if (delayMs < 0) {
        const char *ms = std::getenv("SLOW_DRIVE_MS");
        delayMs = ms ? std::atoi(ms) : 0;
    }
    // 1500 ms become 1 s and 500,000,000 ns, for the nanoseconds must stay below one second.
    timespec rest{delayMs / 1000, delayMs % 1000 * MS};
    // A signal cuts the sleep short. nanosleep() then puts the remainder into `rest`, so the waits
    // add up to the whole delay.
    while (delayMs > 0 && nanosleep(&rest, &rest) != 0 && errno == EINTR) {
    }
    // Asked after the wait, so a failing operation takes as long as any other, and a drive that
    // vanishes meanwhile fails this one.
    return answers(opened);
}

bool reachFile(int file)
{
    // Files outside the drive pass at once, without being counted or delayed.
    return !isOurs(file) || reach(openedAt[file]);
}

bool answersFor(int file)
{
    // Takes no time and is not counted in `operations`, but uses up one step of the countdown to a
    // failure.
    return !isOurs(file) || answers(openedAt[file]);
}

// To be called for files outside the drive as well: descriptors are given out again, and the 0
// wipes out what an earlier file left under the same number. A failed open passes through
// unchanged.
int remember(int file, bool isOnDrive)
{
    if (file >= 0 && file < MAX_FILES)
        openedAt[file] = isOnDrive ? now() : 0;
    return file;
}

template <class Function> Function next(const char *name)
{
    // RTLD_NEXT searches only the libraries after this one and so finds the function that is
    // covered here. Calling it by name would lead back into this library.
    return reinterpret_cast<Function>(dlsym(RTLD_NEXT, name));
}

mode_t modeOf(int flags, va_list arguments)
{
    // The caller passes a mode only with these flags, and reading an argument that is not there is
    // undefined. O_TMPFILE contains the bit of O_DIRECTORY, so all its bits are compared;
    // otherwise opening a folder would match.
    return (flags & O_CREAT) != 0 || (flags & O_TMPFILE) == O_TMPFILE ? va_arg(arguments, mode_t) : 0;
}

} // namespace

// The function of the C library, after `condition` let it through.
#define PASS_ON(type, name, parameters, arguments, condition, failure)                                       \
    type name parameters                                                                                     \
    {                                                                                                        \
        static const auto original = next<type(*) parameters>(#name);                                        \
        return (condition) ? original arguments : (failure);                                                 \
    }

// The variable argument is read first and passed on as a plain one, 0 if there was none. The
// descriptor is remembered in either case, on the drive or not.
#define OPEN(name)                                                                                           \
    int name(const char *path, int flags, ...)                                                               \
    {                                                                                                        \
        static const auto original = next<int (*)(const char *, int, ...)>(#name);                           \
        va_list arguments;                                                                                   \
        va_start(arguments, flags);                                                                          \
        const mode_t mode = modeOf(flags, arguments);                                                        \
        va_end(arguments);                                                                                   \
        const bool isOnDrive = isBelow(path);                                                                \
        return isOnDrive && !reach() ? -1 : remember(original(path, flags, mode), isOnDrive);                \
    }

// For a relative path, `folder` must have been remembered when it was opened, by one of these
// functions or by opendir().
#define OPEN_AT(name)                                                                                        \
    int name(int folder, const char *path, int flags, ...)                                                   \
    {                                                                                                        \
        static const auto original = next<int (*)(int, const char *, int, ...)>(#name);                      \
        va_list arguments;                                                                                   \
        va_start(arguments, flags);                                                                          \
        const mode_t mode = modeOf(flags, arguments);                                                        \
        va_end(arguments);                                                                                   \
        const bool isOnDrive = isBelow(folder, path);                                                        \
        return isOnDrive && !reach() ? -1 : remember(original(folder, path, flags, mode), isOnDrive);        \
    }

// Remembers the descriptor beneath the stream, so that calls which use it directly are known to
// concern the drive.
#define OPEN_STREAM(name)                                                                                    \
    FILE *name(const char *path, const char *mode)                                                           \
    {                                                                                                        \
        static const auto original = next<FILE *(*)(const char *, const char *)>(#name);                     \
        const bool isOnDrive = isBelow(path);                                                                \
        FILE *file = isOnDrive && !reach() ? nullptr : original(path, mode);                                 \
        if (file)                                                                                            \
            remember(fileno(file), isOnDrive);                                                               \
        return file;                                                                                         \
    }

// The condition uses `path`, so one parameter must have that name. Where there are two paths, as
// for rename(), only the one called `path` decides.
#define ASK_PATH(name, parameters, arguments)                                                                \
    PASS_ON(int, name, parameters, arguments, !isBelow(path) || reach(), -1)
// Needs parameters named `folder` and `path`. For renameat() these are the source; the target is
// not looked at.
#define ASK_PATH_AT(name, parameters, arguments)                                                             \
    PASS_ON(int, name, parameters, arguments, !isBelow(folder, path) || reach(), -1)
// Needs a parameter named `file`, whose time of opening decides whether a stale drive still
// answers.
#define ASK_FILE(type, name, parameters, arguments)                                                          \
    PASS_ON(type, name, parameters, arguments, reachFile(file), -1)

extern "C" {

// Counts from the start of the process and is never set back, so a test compares the values before
// and after.
long slowDriveOperations()
{
    return operations;
}

long slowDriveOperationsOnMainThread()
{
    return onMainThread;
}

// Holds from the next operation on. A negative number makes that one read SLOW_DRIVE_MS again.
void slowDriveSetDelay(int ms)
{
    delayMs = ms;
}

// Lets `after` operations pass, then fails `inARow` of them: (0, 1, ENOSPC) fails just the next
// one. On a file that is already open the error is EIO, whatever `error` says.
void slowDriveFail(long after, long inARow, int error)
{
    // Puts the failure out of reach while the other two values change, so that no other thread
    // fails with half of the old settings. The countdown must therefore be set last.
    untilFailure = LONG_MAX;
    failuresInARow = inARow;
    failure = error;
    untilFailure = after;
}

bool slowDriveHasFailed()
{
    // Tells that the countdown has run out, and stays true until slowDriveFail() is called again.
    return untilFailure < 0;
}

// Programs built for large files call the names that end in 64, so both kinds are covered.
OPEN(open)
OPEN(open64)
OPEN_AT(openat)
OPEN_AT(openat64)
OPEN_STREAM(fopen)
OPEN_STREAM(fopen64)

int close(int file)
{
    static const auto original = next<int (*)(int)>("close");
    // Before the closing, for afterwards another thread may be given the same number at once, and
    // its fresh entry would be wiped out.
    remember(file, false);
    return original(file);
}

// From here on each line defines one function of the C library, with its exact signature, as
// callers link to it by name.
ASK_PATH(stat, (const char *path, struct stat *answer), (path, answer))
ASK_PATH(stat64, (const char *path, struct stat64 *answer), (path, answer))
ASK_PATH(lstat, (const char *path, struct stat *answer), (path, answer))
ASK_PATH(lstat64, (const char *path, struct stat64 *answer), (path, answer))
ASK_PATH(access, (const char *path, int mode), (path, mode))
ASK_PATH(chmod, (const char *path, mode_t mode), (path, mode))
ASK_PATH(mkdir, (const char *path, mode_t mode), (path, mode))
ASK_PATH(rmdir, (const char *path), (path))
ASK_PATH(unlink, (const char *path), (path))
ASK_PATH(remove, (const char *path), (path))
ASK_PATH(truncate, (const char *path, off_t size), (path, size))
ASK_PATH(rename, (const char *path, const char *newPath), (path, newPath))
ASK_PATH(link, (const char *path, const char *newPath), (path, newPath))
PASS_ON(ssize_t, readlink, (const char *path, char *target, size_t size), (path, target, size),
        !isBelow(path) || reach(), -1)
PASS_ON(char *, realpath, (const char *path, char *resolved), (path, resolved), !isBelow(path) || reach(),
        nullptr)

ASK_PATH_AT(fstatat, (int folder, const char *path, struct stat *answer, int flags),
            (folder, path, answer, flags))
ASK_PATH_AT(fstatat64, (int folder, const char *path, struct stat64 *answer, int flags),
            (folder, path, answer, flags))
ASK_PATH_AT(faccessat, (int folder, const char *path, int mode, int flags), (folder, path, mode, flags))
ASK_PATH_AT(unlinkat, (int folder, const char *path, int flags), (folder, path, flags))
ASK_PATH_AT(utimensat, (int folder, const char *path, const timespec *times, int flags),
            (folder, path, times, flags))
ASK_PATH_AT(renameat, (int folder, const char *path, int newFolder, const char *newPath),
            (folder, path, newFolder, newPath))
ASK_PATH_AT(renameat2, (int folder, const char *path, int newFolder, const char *newPath, unsigned flags),
            (folder, path, newFolder, newPath, flags))

// Qt asks by it about open files as well, with an empty path.
PASS_ON(int, statx, (int folder, const char *path, int flags, unsigned mask, struct statx *answer),
        (folder, path, flags, mask, answer), !isBelow(folder, path) || reach(), -1)

ASK_FILE(int, fstat, (int file, struct stat *answer), (file, answer))
ASK_FILE(int, fstat64, (int file, struct stat64 *answer), (file, answer))
ASK_FILE(ssize_t, read, (int file, void *bytes, size_t size), (file, bytes, size))
ASK_FILE(ssize_t, pread, (int file, void *bytes, size_t size, off_t at), (file, bytes, size, at))
ASK_FILE(ssize_t, pread64, (int file, void *bytes, size_t size, off64_t at), (file, bytes, size, at))
ASK_FILE(ssize_t, write, (int file, const void *bytes, size_t size), (file, bytes, size))
ASK_FILE(ssize_t, writev, (int file, const iovec *pieces, int count), (file, pieces, count))
ASK_FILE(ssize_t, pwrite, (int file, const void *bytes, size_t size, off_t at), (file, bytes, size, at))
ASK_FILE(ssize_t, pwrite64, (int file, const void *bytes, size_t size, off64_t at), (file, bytes, size, at))
ASK_FILE(int, ftruncate, (int file, off_t size), (file, size))
ASK_FILE(int, ftruncate64, (int file, off64_t size), (file, size))
ASK_FILE(int, fsync, (int file), (file))
ASK_FILE(int, fdatasync, (int file), (file))
ASK_FILE(int, syncfs, (int file), (file))

DIR *opendir(const char *path)
{
    static const auto original = next<DIR *(*)(const char *)>("opendir");
    const bool isOnDrive = isBelow(path);
    // On failure the original is not called, and errno has already been set by answers().
    DIR *folder = isOnDrive && !reach() ? nullptr : original(path);
    // With its descriptor known, readdir() on this folder and paths relative to it count as being
    // on the drive.
    if (folder)
        remember(dirfd(folder), isOnDrive);
    return folder;
}

int closedir(DIR *folder)
{
    static const auto original = next<int (*)(DIR *)>("closedir");
    // The descriptor has to be asked for while the folder is still open, and is forgotten first
    // for the same reason as in close().
    remember(dirfd(folder), false);
    return original(folder);
}

// A drive answers these along with others.
PASS_ON(dirent *, readdir, (DIR * folder), (folder), answersFor(dirfd(folder)), nullptr)
PASS_ON(dirent64 *, readdir64, (DIR * folder), (folder), answersFor(dirfd(folder)), nullptr)
PASS_ON(int, fchmod, (int file, mode_t mode), (file, mode), answersFor(file), -1)
PASS_ON(int, fchmodat, (int folder, const char *path, mode_t mode, int flags), (folder, path, mode, flags),
        !isBelow(folder, path) || answers(), -1)
PASS_ON(int, linkat, (int folder, const char *path, int newFolder, const char *newPath, int flags),
        (folder, path, newFolder, newPath, flags), !isBelow(newFolder, newPath) || answers(), -1)
PASS_ON(ssize_t, sendfile, (int to, int from, off_t *at, size_t size), (to, from, at, size),
        answersFor(to) && answersFor(from), -1)
PASS_ON(ssize_t, sendfile64, (int to, int from, off64_t *at, size_t size), (to, from, at, size),
        answersFor(to) && answersFor(from), -1)
PASS_ON(int, statvfs, (const char *path, struct statvfs *answer), (path, answer), !isBelow(path) || answers(),
        -1)
PASS_ON(int, statvfs64, (const char *path, struct statvfs64 *answer), (path, answer),
        !isBelow(path) || answers(), -1)

} // extern "C"
