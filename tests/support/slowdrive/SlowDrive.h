// What the preloaded library of this folder counted, for the benchmark and the tests that run with it.
#pragma once

#include <dlfcn.h>

namespace SlowDrive {

// Absent (null) where the library is not preloaded.
template <class Function> Function find(const char *name)
{
    return reinterpret_cast<Function>(dlsym(RTLD_DEFAULT, name));
}

inline bool isThere()
{
    return find<long (*)()>("slowDriveOperations") != nullptr;
}

// File operations below its folder since the start.
inline long operations()
{
    return find<long (*)()>("slowDriveOperations")();
}

// Those for which the window waited.
inline long operationsOnMainThread()
{
    return find<long (*)()>("slowDriveOperationsOnMainThread")();
}

inline void setDelay(int ms)
{
    find<void (*)(int)>("slowDriveSetDelay")(ms);
}

} // namespace SlowDrive
