#include "foundation/Configuration.h"

#include <QDir>
#include <QStandardPaths>

namespace {

constexpr const char *APP_IDENTIFIER = "/com.ostrana.nelvar";

QString directoryNamedBy(const char *variable, const QString &otherwise)
{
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

QString oldNelvarAppDataPath()
{
    return appDataBase() + QStringLiteral("/Local Store");
}

bool isLoggingEnabled()
{
    return qEnvironmentVariableIntValue("NELVAR_LOG") != 0;
}
