/*
 * Checks what readDevicePolicy makes of a policy file: its version as text and the hospital's own
 * manual parameters. Each case is written to a file in a temporary folder by read() and parsed
 * from there. A file that is not a JSON object, or has a version other than the known 1001, has to
 * give the version UNKNOWN and no parameters instead of an error.
 */
#include "trenddb/DevicePolicy.h"
#include "foundation/FileHelper.h"

#include <QtTest>

class DevicePolicyTest : public QObject {
    Q_OBJECT

    QTemporaryDir folder;

    DevicePolicy read(const QByteArray &content) const
    {
        const QString path = folder.filePath(QStringLiteral("ADTPolicy.json"));
        // Each call replaces the same file, so a test sees the content it passed last.
        writeBytesToFile(path, content);
        return readDevicePolicy(path);
    }

private slots:
    void parametersOfTheHospital()
    {
        // The version is a number here and a string in the other test; both forms have to work.
        // Four entries stand in the list and two come out, so a malformed entry must not cost the
        // whole policy.
        const DevicePolicy policy = read(R"({
            "SysConfigAttribute:SystemPolicyVersion": 1001,
            "SysConfigAttribute:CustomManualParameters": [
                {"name": "Pain Score", "shortName": "Pain", "parameter": 65281, "unit": "", "device": "Arbel",
                 "parameterValues": [{"value": 2, "label": "Moderate"}, {"value": "3"}, "odd"]},
                {"name": "Height", "parameterValues": "none"},
                "odd",
                {"name": "Weight"}
            ]})");

        QCOMPARE(policy.schemaVersion, QStringLiteral("1001"));
        QCOMPARE(policy.customManualParameters.size(), size_t(2));
        const CustomManualParameter &pain = policy.customManualParameters[0];
        // The number 65281 becomes text. The unit is given as empty and stays empty, while a
        // missing field becomes "--", as the second parameter shows.
        QCOMPARE((QStringList{pain.name, pain.shortName, pain.identifier, pain.unit, pain.device})
                     .join(QLatin1Char('|')),
                 QStringLiteral("Pain Score|Pain|65281||Arbel"));
        QCOMPARE(pain.getValueLabel(QStringLiteral("2")), QStringLiteral("Moderate"));
        // Only the value 2 has a label; the entry without one and the bare string add nothing to
        // the map.
        QCOMPARE(pain.valueToLabelMap.size(), size_t(1));
        const CustomManualParameter &height = policy.customManualParameters[1];
        QCOMPARE((QStringList{height.shortName, height.identifier, height.unit, height.device})
                     .join(QLatin1Char('|')),
                 QStringLiteral("--|--|--|--"));
    }

    void otherPoliciesHaveNone_data()
    {
        QTest::addColumn<QByteArray>("content");
        QTest::addColumn<QString>("version");
        QTest::newRow("known, without parameters")
            << QByteArray(R"({"SysConfigAttribute:SystemPolicyVersion": "1001"})") << "1001";
        // Has a list of parameters, which must not be read under an unknown version.
        QTest::newRow("newer") << QByteArray(R"({"SysConfigAttribute:SystemPolicyVersion": "1002",
                                                 "SysConfigAttribute:CustomManualParameters": [{}]})")
                               << "UNKNOWN";
        QTest::newRow("list") << QByteArray("[]") << "UNKNOWN";
        QTest::newRow("cut short") << QByteArray("{\"SysConfig") << "UNKNOWN";
        QTest::newRow("empty") << QByteArray() << "UNKNOWN";
    }
    void otherPoliciesHaveNone()
    {
        QFETCH(QByteArray, content);
        const DevicePolicy policy = read(content);
        QTEST(policy.schemaVersion, "version");
        QVERIFY(policy.customManualParameters.empty());
    }
};

QTEST_GUILESS_MAIN(DevicePolicyTest)
#include "DevicePolicyTest.moc"
