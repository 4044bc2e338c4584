/*
 * Saves settings to a config.cfg in a temporary folder and reads them back, often through a fresh
 * SettingsStore on the same path, so that the file has to carry the value. Further tests cover
 * defaults, several writers at once, a damaged file, a process killed during a reset and paths
 * that cannot be used. A damaged file makes both reading and saving throw until resetSettings is
 * called.
 */
#include "persistence/Settings.h"
#include "persistence/DownloadRemoval.h"
#include "persistence/SettingsErrors.h"

#include "foundation/FileHelper.h"
#include "support/DisturbedProcess.h"

#include <QtTest>
#include <thread>

using namespace Settings;

class SettingsTest : public QObject {
    Q_OBJECT

private slots:
    void everyKindOfValueComesBack()
    {
        const QTemporaryDir folder;
        const QString path = folder.filePath(QStringLiteral("config.cfg"));
        // The store that saved is gone before a second one reads. A missing value fails like a
        // wrong one, as read is tested before it is dereferenced.
        const auto keeps = [&](const auto &setting, const auto &value) {
            SettingsStore(path).saveSetting(setting, value);
            const auto read = SettingsStore(path).getSetting(setting);
            return read && *read == value;
        };
        QVERIFY(keeps(HOSPITAL_INFORMATION, QStringLiteral("St. Élise\nWard 4")));
        QVERIFY(keeps(DATA_MIGRATION_RAN, true));
        QVERIFY(
            keeps(DATE_TIME_FORMAT, DateTimeFormat{DateFormatEnum::DD_B_YYYY, TimeFormatEnum::TwelveHour}));
        QVERIFY(keeps(DATA_EXPORT_FORMAT, ExportType::EXCEL));
        QVERIFY(keeps(REPORT_THRESHOLD_COMPARATOR, ThresholdComparator::GREATER_LESS_THAN));

        using namespace std::chrono_literals;
        ConnectionConfigs configs{QStringLiteral("Arbel"), ConnectionTypeEnum::Tcp, {}};
        configs.instrumentToConfigMap[QStringLiteral("Arbel")] = {
            SerialConfig{QStringLiteral("COM3"), 115200, 7s},
            TcpConfig{QStringLiteral("10.0.0.9"), 9s, false}};
        // An empty port name and no TcpConfig: a part that is absent has to come back as absent,
        // beside an instrument that has both.
        configs.instrumentToConfigMap[QStringLiteral("Velto-23")] = {SerialConfig{{}, 9600, 1s},
                                                                     std::nullopt};
        QVERIFY(keeps(CONNECTION_CONFIGS, configs));
        QCOMPARE(*SettingsStore(path).getSetting(DATA_MIGRATION_RAN), true); // beside all the others
    }

    void aDefaultFillsOnlyWhatIsAbsent()
    {
        const QTemporaryDir folder;
        SettingsStore settings(folder.filePath(QStringLiteral("config.cfg")));
        QVERIFY(!settings.getSetting(REPORT_THRESHOLD_COMPARATOR));
        // In the first round nothing is stored, so the default GREATER_LESS_THAN is expected. The
        // save at its end leaves GREATER_LESS_THAN_OR_EQUAL, which the storeDefault of the second
        // round must not replace.
        for (const auto comparator :
             {ThresholdComparator::GREATER_LESS_THAN, ThresholdComparator::GREATER_LESS_THAN_OR_EQUAL}) {
            settings.storeDefault(REPORT_THRESHOLD_COMPARATOR);
            QCOMPARE(settings.getSetting(REPORT_THRESHOLD_COMPARATOR), std::optional(comparator));
            settings.saveSetting(REPORT_THRESHOLD_COMPARATOR,
                                 ThresholdComparator::GREATER_LESS_THAN_OR_EQUAL);
        }
        settings.removeSetting(REPORT_THRESHOLD_COMPARATOR);
        QVERIFY(!settings.getSetting(REPORT_THRESHOLD_COMPARATOR));
    }

    void severalThreadsAndProgramsLoseNothing()
    {
        const QTemporaryDir folder;
        const QString path = folder.filePath(QStringLiteral("config.cfg"));
        // Each thread has a store of its own on the shared path. The numbers rise to 50, so the
        // last save decides the value, while the noted removals all differ (key + "1" to key +
        // "50") and have to add up.
        const auto saveOften = [&path](const Setting<QString> &setting) {
            SettingsStore settings(path);
            for (int i = 1; i <= 50; ++i) {
                settings.saveSetting(setting, QString::number(i));
                noteRemoval(settings, {setting.key + QString::number(i)});
            }
        };
        const auto work = [&] {
            // mkdir succeeds for one of the two runs and fails for the other, which finds the
            // folder there. This shares out the four settings, one for each thread, so no two
            // writers save the same one.
            const bool isFirst = QDir(folder.path()).mkdir(QStringLiteral("first"));
            std::thread other(saveOften, isFirst ? LOCAL_DB_PATH : DATA_TRANSFERS_PATH);
            saveOften(isFirst ? HOSPITAL_INFORMATION : REPORT_PDF_DIR_PATH);
            other.join();
            return 0;
        };
        if (canDisturbProcesses()) {
            runTwice(work);
        } else { // one after the other
            work();
            work();
        }
        for (const auto &setting :
             {LOCAL_DB_PATH, DATA_TRANSFERS_PATH, HOSPITAL_INFORMATION, REPORT_PDF_DIR_PATH})
            QCOMPARE(SettingsStore(path).getSetting(setting).value_or(QString()), QStringLiteral("50"));
        // Four writers note 50 different names each. If one put back an older copy of the list
        // over another's addition, fewer than 200 would be left.
        QCOMPARE(SettingsStore(path).valueOf(UNFINISHED_DELETION).size(), 4 * 50);
    }

    void aDamagedFileIsReportedAndKeptAside()
    {
        const QTemporaryDir folder;
        const QString path = folder.filePath(QStringLiteral("config.cfg"));
        writeBytesToFile(path, "no settings");
        SettingsStore settings(path);
        QVERIFY_EXCEPTION_THROWN(settings.getSetting(HOSPITAL_INFORMATION), AppSettingsPersistenceError);
        QVERIFY_EXCEPTION_THROWN(settings.saveSetting(HOSPITAL_INFORMATION, QString()),
                                 AppSettingsPersistenceError);
        settings.resetSettings();
        QVERIFY(!settings.getSetting(HOSPITAL_INFORMATION));
        QCOMPARE(readBytesFromFile(path + QStringLiteral(".bad")), QByteArray("no settings"));
    }

    // Settings that are neither damaged nor said to be lost would open another library without a word.
    void beginningAnewCanEndAtAnyTime()
    {
        if (!canDisturbProcesses())
            QSKIP("Not on this system");
        const QTemporaryDir folder;
        const QString path = folder.filePath(QStringLiteral("config.cfg"));
        const auto work = [&path] {
            SettingsStore(path).resetSettings();
            return 0;
        };
        bool wasKilled = true;
        // Each round passes a higher number for the change at which to kill, and the first run
        // that ends undisturbed closes the loop. wasKilled starts as true to let round 0 begin.
        for (int change = 0; wasKilled; ++change) {
            // The round before may have reset the file, so the damage is put back.
            writeBytesToFile(path, "no settings");
            wasKilled = runDisturbed(work, change, Disturbance::Kill).wasDisturbed;
            // Either the old content is still there or SETTINGS_LOST is stored; its presence
            // counts, not its value.
            QVERIFY(readBytesFromFile(path) == "no settings" ||
                    SettingsStore(path).getSetting(SETTINGS_LOST));
        }
    }

    void aPlaceThatCannotBeWrittenIsReported()
    {
        const QTemporaryDir folder;
        // The folders "no/folder" are not created. This differs from a file that is merely absent,
        // for which getSetting returns nothing.
        const SettingsStore settings(folder.filePath(QStringLiteral("no/folder/config.cfg")));
        QVERIFY_EXCEPTION_THROWN(settings.getSetting(HOSPITAL_INFORMATION), AppDataPermissionsError);
        // There, but nobody can read it: not damaged, so nothing to be reset.
        QVERIFY_EXCEPTION_THROWN(SettingsStore(folder.path()).getSetting(HOSPITAL_INFORMATION),
                                 AppDataPermissionsError);
    }
};

QTEST_GUILESS_MAIN(SettingsTest)
#include "SettingsTest.moc"
