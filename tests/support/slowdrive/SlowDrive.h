// What the preloaded library of this folder counted, for the benchmark and the tests that run with it.
#pragma once

#include <QCoreApplication>
#include <QDir>
#include <QProcess>
#include <QTemporaryDir>
#include <QtTest>
#include <limits>
#ifdef Q_OS_LINUX
#include <dlfcn.h>
#endif

#ifndef NELVAR_SLOW_DRIVE
#define NELVAR_SLOW_DRIVE nullptr
#endif

namespace SlowDrive {

// Absent (null) where the library is not preloaded.
template <class Function> Function find([[maybe_unused]] const char *name)
{
#ifdef Q_OS_LINUX
    return reinterpret_cast<Function>(dlsym(RTLD_DEFAULT, name));
#else
    return nullptr;
#endif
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

// After so many more operations, this many in a row fail: with `error` where they name a path. Ends what was
// asked for before.
inline void fail(long after, long inARow, int error)
{
    find<void (*)(long, long, int)>("slowDriveFail")(after, inARow, error);
}
inline void failNoMore()
{
    fail(std::numeric_limits<long>::max(), 0, 0);
}
// Whether it came to that.
inline bool hasFailed()
{
    return find<bool (*)()>("slowDriveHasFailed")();
}

// The same program once more, with a drive. `library` is the path of the preloaded one.
inline int runWithDrive(const char *library, int argc, char *argv[])
{
    const QCoreApplication app(argc, argv);
    const QTemporaryDir folder;
    const auto set = [&folder](const char *variable, const char *name) {
        qputenv(variable, QFile::encodeName(folder.filePath(QLatin1String(name))));
    };
    set("APPDATA", "appdata");
    set("SLOW_DRIVE", "drive");
    set("SLOW_DRIVE_STATE", "state");
    qputenv("LD_PRELOAD", library);
    QDir(folder.path()).mkdir(QStringLiteral("drive"));
    return QProcess::execute(QCoreApplication::applicationFilePath(), QCoreApplication::arguments().mid(1));
}

// The main function of a test that needs one. Without a library, on other systems, the test has to skip.
template <class Test> int runTest(const char *library, int argc, char *argv[])
{
    if (library && !isThere())
        return runWithDrive(library, argc, argv);
    const QCoreApplication app(argc, argv);
    Test test;
    return QTest::qExec(&test, argc, argv);
}

} // namespace SlowDrive
