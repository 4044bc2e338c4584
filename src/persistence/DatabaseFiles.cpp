#include "persistence/DatabaseFiles.h"

#include <QtGlobal>
#include <algorithm>
#include <filesystem>
#include <map>
#include <mutex>
#include <sqlite3.h>
#include <utility>
#include <vector>

// What may run out of memory is noexcept: it must not fly through SQLite's C functions, and a program that
// ends loses nothing.
namespace {

using Methods = sqlite3_io_methods;
using Position = sqlite3_int64;

// SQLite gives each file its memory. Ours comes first there, then the system's own file.
struct File {
    sqlite3_file base;
    void *state;
};

sqlite3_file *systemFile(sqlite3_file *file)
{
    return reinterpret_cast<sqlite3_file *>(reinterpret_cast<File *>(file) + 1);
}

template <class State> State &stateOf(sqlite3_file *file)
{
    return *static_cast<State *>(reinterpret_cast<File *>(file)->state);
}

template <auto METHOD> struct Forward;
template <class Result, class... Arguments, Result (*Methods::*METHOD)(sqlite3_file *, Arguments...)>
struct Forward<METHOD> {
    static Result call(sqlite3_file *file, Arguments... arguments)
    {
        sqlite3_file *system = systemFile(file);
        return (system->pMethods->*METHOD)(system, arguments...);
    }
    // After `prepare` has succeeded.
    template <int (*prepare)(sqlite3_file *)>
    static Result callAfter(sqlite3_file *file, Arguments... arguments)
    {
        const int result = prepare(file);
        return result == SQLITE_OK ? call(file, arguments...) : result;
    }
};
// What the system's own method does.
template <auto METHOD> constexpr auto forward = &Forward<METHOD>::call;
template <int (*prepare)(sqlite3_file *), auto METHOD>
constexpr auto forwardAfter = &Forward<METHOD>::template callAfter<prepare>;

// What was read of a database. While it is locked, nobody else writes to it. When it is locked anew, SQLite
// looks at its version first, by which it knows whether its own pages still hold.
struct ReadBlocks {
    static constexpr int BLOCK_BYTES = 65536;
    static constexpr size_t MAX_BLOCKS = 256;
    static constexpr Position VERSION_START = 24;
    static constexpr int VERSION_BYTES = 16;

    bool isLocked = false;
    bool areCurrent = false;  // since it was locked
    bool isWrittenTo = false; // by others all the same, who share a log in memory
    Position fileBytes = 0;   // 0: not known
    std::map<Position, std::vector<char>> blocks;

    void compareVersion(const char *version)
    {
        const auto first = blocks.find(0);
        areCurrent = first != blocks.end() && !first->second.empty() &&
                     std::equal(version, version + VERSION_BYTES, first->second.begin() + VERSION_START);
    }

    // Null where the file itself is to be asked.
    const char *find(sqlite3_file *file, Position start, int size)
    {
        if (!isLocked || isWrittenTo || start + size > fileBytes)
            return nullptr;
        const Position offset = start % BLOCK_BYTES;
        if (!std::exchange(areCurrent, true) ||
            (blocks.size() == MAX_BLOCKS && !blocks.contains(start - offset)))
            blocks.clear();
        const auto [place, isNew] = blocks.try_emplace(start - offset);
        std::vector<char> &block = place->second;
        if (isNew) {
            block.resize(std::min<Position>(BLOCK_BYTES, fileBytes - place->first));
            if (forward<&Methods::xRead>(file, block.data(), static_cast<int>(block.size()), place->first) !=
                SQLITE_OK)
                block.clear();
        }
        return offset + size <= std::ssize(block) ? block.data() + offset : nullptr;
    }
};

int readDatabase(sqlite3_file *file, void *to, int size, Position start) noexcept
{
    auto &read = stateOf<ReadBlocks>(file);
    const bool isVersion = start == ReadBlocks::VERSION_START && size == ReadBlocks::VERSION_BYTES;
    if (const char *bytes = isVersion ? nullptr : read.find(file, start, size)) {
        std::copy_n(bytes, size, static_cast<char *>(to));
        return SQLITE_OK;
    }
    const int result = forward<&Methods::xRead>(file, to, size, start);
    if (isVersion && result == SQLITE_OK)
        read.compareVersion(static_cast<const char *>(to));
    return result;
}

int forgetBlocks(sqlite3_file *file)
{
    stateOf<ReadBlocks>(file).blocks.clear();
    stateOf<ReadBlocks>(file).fileBytes = 0;
    return SQLITE_OK;
}

// SQLite asks for it whenever it has locked the file.
int databaseSize(sqlite3_file *file, Position *size)
{
    const int result = forward<&Methods::xFileSize>(file, size);
    stateOf<ReadBlocks>(file).fileBytes = result == SQLITE_OK ? *size : 0;
    return result;
}

int lockDatabase(sqlite3_file *file, int level)
{
    const int result = forward<&Methods::xLock>(file, level);
    if (result == SQLITE_OK)
        stateOf<ReadBlocks>(file).isLocked = true;
    return result;
}

int unlockDatabase(sqlite3_file *file, int level)
{
    if (level == SQLITE_LOCK_NONE) {
        auto &read = stateOf<ReadBlocks>(file);
        read.isLocked = read.areCurrent = false;
        read.fileBytes = 0;
    }
    return forward<&Methods::xUnlock>(file, level);
}

int shareMemory(sqlite3_file *file, int region, int size, int mayGrow, void volatile **memory)
{
    stateOf<ReadBlocks>(file).isWrittenTo = true;
    return forward<&Methods::xShmMap>(file, region, size, mayGrow, memory);
}

// The end of a journal, until it is written to its file. There it must be when SQLite asks for it to reach
// the disk, which it always does: nobody here switches that off. Only then does the database change.
struct JournalEnd {
    static constexpr size_t MAX_BYTES = 0x1ffff; // which SQLite's files take at once

    Position start = 0;
    std::vector<char> bytes;

    Position end() const { return start + std::ssize(bytes); }
};

// It stays until that succeeds.
int writeEnd(sqlite3_file *file)
{
    auto &[start, bytes] = stateOf<JournalEnd>(file);
    if (bytes.empty())
        return SQLITE_OK;
    const int result = forward<&Methods::xWrite>(file, bytes.data(), static_cast<int>(bytes.size()), start);
    if (result == SQLITE_OK)
        bytes.clear();
    return result;
}

int writeJournal(sqlite3_file *file, const void *from, int size, Position start) noexcept
{
    auto &unwritten = stateOf<JournalEnd>(file);
    if (start != unwritten.end() ||
        unwritten.bytes.size() + static_cast<size_t>(size) > JournalEnd::MAX_BYTES) {
        if (const int result = writeEnd(file); result != SQLITE_OK)
            return result;
    }
    if (unwritten.bytes.empty())
        unwritten.start = start;
    const char *bytes = static_cast<const char *>(from);
    unwritten.bytes.insert(unwritten.bytes.end(), bytes, bytes + size);
    return SQLITE_OK;
}

// On a full disk, too, SQLite can take back what it has not stored: that needs no room.
int readJournal(sqlite3_file *file, void *to, int size, Position start)
{
    const auto &unwritten = stateOf<JournalEnd>(file);
    if (start >= unwritten.start && start + size <= unwritten.end()) {
        std::copy_n(unwritten.bytes.data() + (start - unwritten.start), size, static_cast<char *>(to));
        return SQLITE_OK;
    }
    if (start + size > unwritten.start) {
        if (const int result = writeEnd(file); result != SQLITE_OK)
            return result;
    }
    return forward<&Methods::xRead>(file, to, size, start);
}

int journalSize(sqlite3_file *file, Position *size)
{
    const int result = forward<&Methods::xFileSize>(file, size);
    if (const auto &unwritten = stateOf<JournalEnd>(file); !unwritten.bytes.empty())
        *size = std::max(*size, unwritten.end());
    return result;
}

template <class State> int closeFile(sqlite3_file *file)
{
    delete &stateOf<State>(file);
    return forward<&Methods::xClose>(file);
}

constexpr Methods unchanged()
{
    Methods methods{};
    methods.iVersion = 2;
    methods.xRead = forward<&Methods::xRead>;
    methods.xWrite = forward<&Methods::xWrite>;
    methods.xTruncate = forward<&Methods::xTruncate>;
    methods.xSync = forward<&Methods::xSync>;
    methods.xFileSize = forward<&Methods::xFileSize>;
    methods.xLock = forward<&Methods::xLock>;
    methods.xUnlock = forward<&Methods::xUnlock>;
    methods.xCheckReservedLock = forward<&Methods::xCheckReservedLock>;
    methods.xFileControl = forward<&Methods::xFileControl>;
    methods.xSectorSize = forward<&Methods::xSectorSize>;
    methods.xDeviceCharacteristics = forward<&Methods::xDeviceCharacteristics>;
    methods.xShmMap = forward<&Methods::xShmMap>;
    methods.xShmLock = forward<&Methods::xShmLock>;
    methods.xShmBarrier = forward<&Methods::xShmBarrier>;
    methods.xShmUnmap = forward<&Methods::xShmUnmap>;
    return methods;
}

constexpr Methods DATABASE = [] {
    Methods methods = unchanged();
    methods.xClose = closeFile<ReadBlocks>;
    methods.xRead = readDatabase;
    methods.xWrite = forwardAfter<forgetBlocks, &Methods::xWrite>;
    methods.xTruncate = forwardAfter<forgetBlocks, &Methods::xTruncate>;
    methods.xFileSize = databaseSize;
    methods.xLock = lockDatabase;
    methods.xUnlock = unlockDatabase;
    methods.xShmMap = shareMemory;
    return methods;
}();

constexpr Methods JOURNAL = [] {
    Methods methods = unchanged();
    methods.xClose = closeFile<JournalEnd>;
    methods.xRead = readJournal;
    methods.xWrite = writeJournal;
    methods.xTruncate = forwardAfter<writeEnd, &Methods::xTruncate>;
    methods.xSync = forwardAfter<writeEnd, &Methods::xSync>;
    methods.xFileSize = journalSize;
    return methods;
}();

sqlite3_vfs *systemFiles = nullptr;

template <class State>
int openFile(const char *path, sqlite3_file *file, int flags, int *openedFlags, const Methods &methods)
{
    sqlite3_file *system = systemFile(file);
    const int result = systemFiles->xOpen(systemFiles, path, system, flags, openedFlags);
    file->pMethods = nullptr; // without them SQLite does not close it
    if (system->pMethods) {
        reinterpret_cast<File *>(file)->state = new State;
        file->pMethods = &methods;
    }
    return result;
}

int open(sqlite3_vfs *, const char *path, sqlite3_file *file, int flags, int *openedFlags) noexcept
{
    if (flags & SQLITE_OPEN_MAIN_DB)
        return openFile<ReadBlocks>(path, file, flags, openedFlags, DATABASE);
    if (flags & SQLITE_OPEN_MAIN_JOURNAL)
        return openFile<JournalEnd>(path, file, flags, openedFlags, JOURNAL);
    return systemFiles->xOpen(systemFiles, path, file, flags, openedFlags);
}

#ifndef Q_OS_WIN // where SQLite itself tells the two apart
// Whether a journal holds anything. SQLite says "no" as well when the drive does not answer: a change that a
// program has left half done would stay so.
int holdsAnything(sqlite3_vfs *, const char *path, int question, int *answer) noexcept
{
    if (question != SQLITE_ACCESS_EXISTS)
        return systemFiles->xAccess(systemFiles, path, question, answer);
    std::error_code error;
    const auto size = std::filesystem::file_size(reinterpret_cast<const char8_t *>(path), error);
    *answer = !error && size > 0;
    const bool isAnswered = !error || error == std::errc::no_such_file_or_directory;
    return isAnswered ? SQLITE_OK : SQLITE_IOERR_ACCESS;
}
#endif

} // namespace

void useBlockwiseFiles()
{
    static std::once_flag once;
    std::call_once(once, [] {
        systemFiles = sqlite3_vfs_find(nullptr);
        static sqlite3_vfs files = *systemFiles;
        files.zName = "nelvar";
        files.pNext = nullptr;
        files.szOsFile += static_cast<int>(sizeof(File));
        files.xOpen = open;
#ifndef Q_OS_WIN
        files.xAccess = holdsAnything;
#endif
        sqlite3_vfs_register(&files, 1);
    });
}
