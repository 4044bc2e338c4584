/*
 * Builds the program's paths as texts, from a base that an environment variable may name, down to
 * folder and file. Only makeProgramFolder() creates anything.
 */
#include "foundation/Configuration.h"

#include <QDir>
#include <QStandardPaths>

#ifndef Q_OS_WIN
#include <sys/stat.h>
#endif

namespace {

constexpr const char *APP_IDENTIFIER = "/com.ostrana.nelvar";

QString directoryNamedBy(const char *variable, const QString &otherwise)
{
    // A variable that is unset and one that is empty both give the fallback.
    const QString path = QDir::fromNativeSeparators(qEnvironmentVariable(variable));
    return path.isEmpty() ? otherwise : path;
}

QString programDataBase()
{
#ifdef Q_OS_WIN
    return directoryNamedBy("ProgramData", QStringLiteral("C:/ProgramData"));
#else
    // No machine-wide directory takes data of an ordinary user here.
    return directoryNamedBy("APPDATA", QStandardPaths::writableLocation(QStandardPaths::GenericDataLocation));
#endif
}

QString appDataBase()
{
    return directoryNamedBy("APPDATA", programDataBase()) + APP_IDENTIFIER;
}

} // namespace

QString appDataDir()
{
    return appDataBase() + QStringLiteral("/Nelvar");
}

QString appProgramDataDir()
{
    return programDataBase() + APP_IDENTIFIER;
}

QString appLogDir()
{
    return appDataDir() + QStringLiteral("/LOG");
}

QString appConfigDir()
{
    return appDataDir() + QStringLiteral("/config");
}

QString userAppSettingsFilePath()
{
    return appConfigDir() + QStringLiteral("/config.cfg");
}

QString formerAppDataDir()
{
    return appDataBase() + QStringLiteral("/Local Store");
}

bool makeProgramFolder(const QString &path)
{
#ifndef Q_OS_WIN // whose users cannot read each other's folders
    // The base has to exist first, since mkdir() makes a single level. The identifier folder is
    // then made with rights for its owner alone, before mkpath() below could create it with the
    // default ones.
    if (qEnvironmentVariableIsEmpty("APPDATA") && QDir().mkpath(programDataBase()))
        mkdir(QFile::encodeName(appDataBase()).constData(), S_IRWXU); // one that exists stays as it is
#endif
    return QDir().mkpath(path);
}

bool isLoggingEnabled()
{
    // Unset, or a text that is no number, counts as 0.
    return qEnvironmentVariableIntValue("NELVAR_LOG") != 0;
}
