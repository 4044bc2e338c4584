/*
 * Checks where the program keeps its data and who may read the folders. The paths follow APPDATA,
 * or XDG_DATA_HOME without it, and are worked out anew after each change of the environment. The
 * variables stay changed for the whole process, so each test sets those it needs.
 */
#include "foundation/Configuration.h"

#include <QtTest>

class ConfigurationTest : public QObject {
    Q_OBJECT

private slots:
    void theEnvironmentMovesAllData()
    {
        // The blank in the name has to reach the paths unchanged.
        qputenv("APPDATA", "/somewhere else");
        const QString product = QStringLiteral("/somewhere else/com.ostrana.nelvar");
        QCOMPARE(userAppSettingsFilePath(), product + QStringLiteral("/Nelvar/config/config.cfg"));
        QCOMPARE(appLogDir(), product + QStringLiteral("/Nelvar/LOG"));
        QCOMPARE(formerAppDataDir(), product + QStringLiteral("/Local Store"));
#ifndef Q_OS_WIN
        QCOMPARE(appProgramDataDir(), product);
#endif

        // An empty variable counts as none; otherwise the paths would be relative.
        qputenv("APPDATA", "");
        QCOMPARE(appDataDir(), appProgramDataDir() + QStringLiteral("/Nelvar"));
        QVERIFY(QDir::isAbsolutePath(appDataDir()));
    }

#ifndef Q_OS_WIN
    void onlyItsOwnerReadsWhatIsInHisHome()
    {
        const QTemporaryDir home;
        const auto othersRead = [&](const char *place) {
            const bool isMade = makeProgramFolder(appConfigDir());
            const QFileInfo folder(home.filePath(place) + QStringLiteral("/com.ostrana.nelvar"));
            // permission() is true only if others have both rights, to read and to enter the
            // folder.
            return isMade && folder.isDir() && folder.permission(QFile::ReadOther | QFile::ExeOther);
        };
        qputenv("APPDATA", QFile::encodeName(home.filePath("share")));
        QVERIFY(othersRead("share"));
        // APPDATA goes before XDG_DATA_HOME, so it has to be gone first.
        qunsetenv("APPDATA");
        qputenv("XDG_DATA_HOME", QFile::encodeName(home.filePath("home")));
        QVERIFY(!othersRead("home"));
        // The digits stand for owner, user, group and others, so this opens the folder to
        // everybody. Making it a second time must leave those rights alone.
        QVERIFY(QFile::setPermissions(QFileInfo(appDataDir()).path(), QFile::Permissions(0x7755)));
        QVERIFY(othersRead("home")); // as somebody wanted it
    }
#endif
};

QTEST_GUILESS_MAIN(ConfigurationTest)
#include "ConfigurationTest.moc"
