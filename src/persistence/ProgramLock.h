// Lock files, which tell the other Nelvars that share these settings what one of them is at. That of a
// program which has ended counts no more.
#pragma once

#include <QLockFile>
#include <chrono>
#include <memory>

// Null while another program holds it. On another computer nobody sees whether that one still runs: its lock
// counts for `elsewhere`, or for ever when that is 0.
std::unique_ptr<QLockFile> tryProgramLock(const QString &name, std::chrono::milliseconds elsewhere = {});
