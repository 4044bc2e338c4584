#include "foundation/Configuration.h"

#include <QtTest>

class ConfigurationTest : public QObject {
    Q_OBJECT

private slots:
    void theEnvironmentMovesAllData()
    {
        qputenv("APPDATA", "/somewhere else");
        const QString product = QStringLiteral("/somewhere else/com.ostrana.nelvar");
        QCOMPARE(userAppSettingsFilePath(), product + QStringLiteral("/Nelvar/config/config.cfg"));
        QCOMPARE(appLogDir(), product + QStringLiteral("/Nelvar/LOG"));
        QCOMPARE(oldNelvarAppDataPath(), product + QStringLiteral("/Local Store"));
#ifndef Q_OS_WIN
        QCOMPARE(appProgramDataDir(), product);
#endif

        qputenv("APPDATA", "");
        QCOMPARE(appDataDir(), appProgramDataDir() + QStringLiteral("/Nelvar"));
        QVERIFY(QDir::isAbsolutePath(appDataDir()));
    }
};

QTEST_GUILESS_MAIN(ConfigurationTest)
#include "ConfigurationTest.moc"
