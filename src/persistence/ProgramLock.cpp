#include "persistence/ProgramLock.h"

#include "foundation/Configuration.h"

#include <QFileInfo>

std::unique_ptr<QLockFile> tryProgramLock(const QString &name, std::chrono::milliseconds elsewhere)
{
    const QString path = appConfigDir() + QLatin1Char('/') + name;
    const QFileInfo former(path);
    if (former.exists() && former.size() == 0)
        QFile::remove(path); // of a program that was killed while it wrote its name into it
    auto lock = std::make_unique<QLockFile>(path);
    lock->setStaleLockTime(static_cast<int>(elsewhere.count()));
    return lock->tryLock(0) ? std::move(lock) : nullptr;
}
