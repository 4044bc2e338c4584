#include "persistence/DatabaseFiles.h"

#include <algorithm>
#include <map>
#include <mutex>
#include <sqlite3.h>
#include <utility>
#include <vector>

namespace {

using Methods = sqlite3_io_methods;
using Position = sqlite3_int64;

// SQLite gives each file its memory. Ours comes first there, then the system's own file.
struct File {
    sqlite3_file base;
    void *pieces;
};

sqlite3_file *systemFile(sqlite3_file *file)
{
    return reinterpret_cast<sqlite3_file *>(reinterpret_cast<File *>(file) + 1);
}

template <class Pieces> Pieces &piecesOf(sqlite3_file *file)
{
    return *static_cast<Pieces *>(reinterpret_cast<File *>(file)->pieces);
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
        if (!std::exchange(areCurrent, true) || blocks.size() == MAX_BLOCKS)
            blocks.clear();
        const Position offset = start % BLOCK_BYTES;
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

int readDatabase(sqlite3_file *file, void *to, int size, Position start)
{
    auto &read = piecesOf<ReadBlocks>(file);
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
    piecesOf<ReadBlocks>(file).blocks.clear();
    piecesOf<ReadBlocks>(file).fileBytes = 0;
    return SQLITE_OK;
}

// SQLite asks for it whenever it has locked the file.
int databaseSize(sqlite3_file *file, Position *size)
{
    const int result = forward<&Methods::xFileSize>(file, size);
    piecesOf<ReadBlocks>(file).fileBytes = result == SQLITE_OK ? *size : 0;
    return result;
}

int lockDatabase(sqlite3_file *file, int level)
{
    const int result = forward<&Methods::xLock>(file, level);
    if (result == SQLITE_OK)
        piecesOf<ReadBlocks>(file).isLocked = true;
    return result;
}

int unlockDatabase(sqlite3_file *file, int level)
{
    if (level == SQLITE_LOCK_NONE) {
        auto &read = piecesOf<ReadBlocks>(file);
        read.isLocked = read.areCurrent = false;
        read.fileBytes = 0;
    }
    return forward<&Methods::xUnlock>(file, level);
}

int shareMemory(sqlite3_file *file, int region, int size, int mayGrow, void volatile **memory)
{
    piecesOf<ReadBlocks>(file).isWrittenTo = true;
    return forward<&Methods::xShmMap>(file, region, size, mayGrow, memory);
}

// What was written to a journal and is not in its file yet. There it must be when SQLite asks for it to reach
// the disk: only then does the database change.
struct UnwrittenPieces {
    static constexpr size_t MAX_BYTES = 0x1ffff; // which SQLite's files take at once

    Position start = 0;
    std::vector<char> bytes;
};

// They stay until it succeeds.
int writePieces(sqlite3_file *file)
{
    auto &[start, bytes] = piecesOf<UnwrittenPieces>(file);
    if (bytes.empty())
        return SQLITE_OK;
    const int result = forward<&Methods::xWrite>(file, bytes.data(), static_cast<int>(bytes.size()), start);
    if (result == SQLITE_OK)
        bytes.clear();
    return result;
}

int writeJournal(sqlite3_file *file, const void *from, int size, Position position)
{
    auto &[start, bytes] = piecesOf<UnwrittenPieces>(file);
    const bool isNext = position == start + static_cast<Position>(bytes.size());
    if (!isNext || bytes.size() + static_cast<size_t>(size) > UnwrittenPieces::MAX_BYTES) {
        if (const int result = writePieces(file); result != SQLITE_OK)
            return result;
    }
    if (bytes.empty())
        start = position;
    bytes.insert(bytes.end(), static_cast<const char *>(from), static_cast<const char *>(from) + size);
    return SQLITE_OK;
}

template <class Pieces> int closeFile(sqlite3_file *file)
{
    delete &piecesOf<Pieces>(file);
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
    methods.xClose = closeFile<UnwrittenPieces>;
    methods.xRead = forwardAfter<writePieces, &Methods::xRead>;
    methods.xWrite = writeJournal;
    methods.xTruncate = forwardAfter<writePieces, &Methods::xTruncate>;
    methods.xSync = forwardAfter<writePieces, &Methods::xSync>;
    methods.xFileSize = forwardAfter<writePieces, &Methods::xFileSize>;
    return methods;
}();

sqlite3_vfs *systemFiles = nullptr;

template <class Pieces>
int openFile(const char *path, sqlite3_file *file, int flags, int *openedFlags, const Methods &methods)
{
    sqlite3_file *system = systemFile(file);
    const int result = systemFiles->xOpen(systemFiles, path, system, flags, openedFlags);
    file->pMethods = nullptr; // without them SQLite does not close it
    if (system->pMethods) {
        reinterpret_cast<File *>(file)->pieces = new Pieces;
        file->pMethods = &methods;
    }
    return result;
}

int open(sqlite3_vfs *, const char *path, sqlite3_file *file, int flags, int *openedFlags)
{
    if (flags & SQLITE_OPEN_MAIN_DB)
        return openFile<ReadBlocks>(path, file, flags, openedFlags, DATABASE);
    if (flags & SQLITE_OPEN_MAIN_JOURNAL)
        return openFile<UnwrittenPieces>(path, file, flags, openedFlags, JOURNAL);
    return systemFiles->xOpen(systemFiles, path, file, flags, openedFlags);
}

} // namespace

void useFewPieces()
{
    static std::once_flag once;
    std::call_once(once, [] {
        systemFiles = sqlite3_vfs_find(nullptr);
        static sqlite3_vfs files = *systemFiles;
        files.zName = "nelvar";
        files.pNext = nullptr;
        files.szOsFile += static_cast<int>(sizeof(File));
        files.xOpen = open;
        sqlite3_vfs_register(&files, 1);
    });
}
