// Runs work in a process of its own that breaks off, or meets a full disk, at one of its changes to files. A
// loop over all changes proves that nothing is lost whenever it happens.
//
// Call these while no other thread works: what it has locked stays locked for ever in the new process.
#pragma once

#include <QFileInfo>
#include <array>
#include <functional>
#include <optional>

enum class Disturbance {
    Kill,  // before the change
    Refuse // the change fails, and the process goes on
};

// Only Linux lets a test do so, and not in every container.
bool canDisturbProcesses();

struct DisturbedEnd {
    bool wasDisturbed = false;   // false: the work made fewer changes
    std::optional<int> exitCode; // what `work` returned; absent after a kill
};

// `change` counts from 0.
DisturbedEnd runDisturbed(const std::function<int()> &work, int change, Disturbance disturbance);

// Undisturbed, in two processes at the same time. What `work` returned in each; absent after a crash.
std::array<std::optional<int>, 2> runTwice(const std::function<int()> &work);

// Temporary folders are made in memory from now on, if the system offers that: hundreds of broken-off changes
// wait for the disk otherwise.
inline void keepFoldersInMemory()
{
    if (QFileInfo(QStringLiteral("/dev/shm")).isWritable())
        qputenv("TMPDIR", "/dev/shm");
}
