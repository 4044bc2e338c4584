/*
 * Pins down the instrument catalogue: which names are offered, how an entry is found by name or by
 * number, and what a device can do. Abilities are derived from instrument, protocol revision and
 * feature bits together, so the table varies these against each other.
 */
#include "instruments/DeviceInformation.h"

#include <QtTest>

class InstrumentCatalogueTest : public QObject {
    Q_OBJECT

private slots:
    void offersWhatThisReleaseSupports()
    {
        QStringList names;
        for (const Instrument *instrument : offeredInstruments())
            names.append(QString::fromLatin1(instrument->name));
        QCOMPARE(names.join(QLatin1Char(' ')), QStringLiteral("Arbel Corvin-4 Velto-31 Velto-23 ZM VeltoK"));
        // The lookup wants the exact short name. The hyphen belongs to the full name, as number 8
        // shows below.
        QVERIFY(!findInstrument(QStringLiteral("Velto-K")));
        QVERIFY(!defaultConnectionConfig(*findInstrument(QStringLiteral("VeltoK"))).tcpConfig);
        // Reading sslOption requires a TCP configuration to be present, so this line covers both.
        QVERIFY(!defaultConnectionConfig(*findInstrument(QStringLiteral("Corvin-4"))).tcpConfig->sslOption);
    }

    void devicesAreKnownByTheirNumbers()
    {
        QCOMPARE(findInstrument(8)->fullName, "Ostrana Velto-K");
        QCOMPARE(findInstrument(9)->fullName, "Ostrana Velto-KT");
        // An unknown number gives a null result, not a default instrument.
        QVERIFY(!findInstrument(4));
    }

    void knowsWhatAnInstrumentCanDo_data()
    {
        QTest::addColumn<QString>("name");
        QTest::addColumn<int>("revision");
        QTest::addColumn<quint32>("features");
        QTest::addColumn<bool>("hasPolicy");
        QTest::addColumn<int>("attachedDevices");
        // The U suffix matters: the column is quint32, and a plain 0 would be an int of the wrong
        // type.
        QTest::newRow("old Arbel") << "Arbel" << 0x1031 << 0U << false << 0;
        QTest::newRow("Arbel") << "Arbel" << 0x1033 << 0U << true << 0;
        QTest::newRow("Arbel with ZM") << "Arbel" << 0x1037 << 16U << true << 2;
        // 14 sets bits 2, 4 and 8 but not 16, the one that brings two attached devices in the row
        // before.
        QTest::newRow("Arbel with others") << "Arbel" << 0x1037 << 14U << true << 0;
        QTest::newRow("Velto-31 without policy") << "Velto-31" << 0x1035 << 7U << false << 0;
        QTest::newRow("Velto-31") << "Velto-31" << 0x1035 << 8U << true << 0;
        QTest::newRow("Corvin-4") << "Corvin-4" << 0x1040 << ~0U << false << 0;
    }
    void knowsWhatAnInstrumentCanDo()
    {
        QFETCH(QString, name);
        QFETCH(int, revision);
        QFETCH(quint32, features);
        const DeviceInformation device{
            .instrument = *findInstrument(name), .protocolRevisionVersion = revision, .features = features};
        // QTEST compares with the named column, whose type must be exactly that of the result.
        QTEST(policyDataSupported(device), "hasPolicy");
        QTEST(numOfPossibleAttachedDevices(device), "attachedDevices");
    }
};

QTEST_GUILESS_MAIN(InstrumentCatalogueTest)
#include "InstrumentCatalogueTest.moc"
