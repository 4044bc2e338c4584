// The choice of instrument and connection, as it is made and as it is stored.
#include "foundation/Configuration.h"
#include "imports/ConnectionConfigViewModel.h"
#include "support/TestModel.h"

#include <QtTest>

using Import = ImportType::Enum;

// Each test opens pages on the settings of m_model and looks at what they leave there. What was
// entered on a page is stored at the latest when the page is gone or after saveConnectionConfig(),
// so the tests end or reset a page before they read stored().
class ConnectionConfigTest : public QObject {
    Q_OBJECT

private slots:
    void init() { m_model = std::make_unique<TestModel>(); }

    void aFirstStartStoresADefault()
    {
        const auto page = open();
        QCOMPARE(page->instrument(), QStringLiteral("Arbel"));
        // Nothing was chosen or saved yet: opening the page alone stores the default, with one
        // instrument in the map and both of its connections unchanged.
        QVERIFY(stored() == (ConnectionConfigs{"Arbel",
                                               ConnectionTypeEnum::Serial,
                                               {{"Arbel", {SerialConfig(), TcpConfig()}}}}));
    }

    void eachInstrumentKeepsItsOwnConnection()
    {
        auto page = open();
        choose(*page, Import::TCP);
        page->setIpAddress(QStringLiteral("192.168.0.10"));
        page->setSslOption(false);
        page->setInstrument(QStringLiteral("ZM"));
        // ZM has not been given anything, so it shows an empty address and TLS switched on, not
        // what was just entered for Arbel.
        QCOMPARE(page->ipAddress(), QString());
        QVERIFY(page->sslOption());
        page->setComPort(QStringLiteral("COM3"));
        page->setBaudRate(QStringLiteral("115200"));
        page.reset(); // the page goes, and later another comes

        page = open();
        QCOMPARE(page->instrument(), QStringLiteral("ZM"));
        // The type of import is kept once for all instruments: TCP was chosen under Arbel and
        // still holds for ZM, although a serial port was entered there since.
        QCOMPARE(page->importType(), static_cast<int>(Import::TCP));
        QCOMPARE(page->comPort(), QStringLiteral("COM3"));
        QCOMPARE(page->baudRate(), QStringLiteral("115200"));
        page->setInstrument(QStringLiteral("Arbel"));
        QCOMPARE(page->ipAddress(), QStringLiteral("192.168.0.10"));
        QVERIFY(!page->sslOption());
    }

    // Another window has stored its connections since this page was opened.
    void whoOnlyLookedTakesNothingBack()
    {
        // Plays the other window: it opens a page of its own, which is gone and has stored its
        // address when the lambda returns.
        const auto keepAddress = [this](const char *instrument, const char *address) {
            const auto page = open();
            page->setInstrument(QString::fromLatin1(instrument));
            choose(*page, Import::TCP);
            page->setIpAddress(QString::fromLatin1(address));
        };
        keepAddress("Arbel", "10.0.0.1");
        auto page = open();
        keepAddress("Arbel", "10.0.0.2");
        keepAddress("ZM", "10.0.0.3");
        page.reset();
        QCOMPARE(stored().selectedInstrument, QStringLiteral("ZM"));
        QCOMPARE(addressOf("Arbel"), QStringLiteral("10.0.0.2"));

        page = open();
        // Corvin-4 is only looked at on the way; the address entered further down belongs to ZM.
        // Of the three instruments, ZM alone may be written when the page goes.
        page->setInstrument(QStringLiteral("Corvin-4"));
        keepAddress("Corvin-4", "10.0.0.4");
        keepAddress("Arbel", "10.0.0.5");
        page->setInstrument(QStringLiteral("ZM"));
        page->setIpAddress(QStringLiteral("10.0.0.6"));
        page.reset();
        QCOMPARE(addressOf("Corvin-4"), QStringLiteral("10.0.0.4"));
        QCOMPARE(addressOf("Arbel"), QStringLiteral("10.0.0.5"));
        QCOMPARE(addressOf("ZM"), QStringLiteral("10.0.0.6"));

        page = open();
        keepAddress("Arbel", "10.0.0.7");
        // An explicit save differs from merely closing: afterwards page and settings have to
        // agree, even though another window has stored something in between.
        QVERIFY(page->saveConnectionConfig()); // an import reads what this page shows
        QCOMPARE(stored().selectedInstrument, page->instrument());
        QCOMPARE(addressOf("Arbel"), page->ipAddress());
    }

    void aHandheldHasNoNetwork()
    {
        const auto page = open();
        choose(*page, Import::TCP);
        // TCP was still possible with Arbel. The change of instrument has to move the type to
        // Serial, or the page would keep a choice it no longer offers.
        page->setInstrument(QStringLiteral("VeltoK"));
        QVERIFY(!page->isNetworkEnabled());
        QCOMPARE(page->importType(), static_cast<int>(Import::Serial));
        QCOMPARE(page->baudRateList(), QStringList("9600"));
        QVERIFY(page->saveConnectionConfig());
        // The stored entry has no network part at all, not just an unused one.
        QVERIFY(!stored().instrumentToConfigMap["VeltoK"].tcpConfig);
    }

    void anInstrumentThatDemandsTlsGetsIt()
    {
        // Stored with TLS off, as the page would not leave it for this instrument.
        const ConnectionConfig open23{SerialConfig(), TcpConfig{.ip = "10.0.0.1", .sslOption = false}};
        m_model->library.settings.saveSetting(Settings::CONNECTION_CONFIGS,
                                              {"Velto-23", ConnectionTypeEnum::Tcp, {{"Velto-23", open23}}});
        const auto page = open();
        QVERIFY(page->saveConnectionConfig());
        QVERIFY(stored().instrumentToConfigMap["Velto-23"].tcpConfig->sslOption);
        // Switching it off on the page does not last either; the save turns it on again.
        page->setSslOption(false);
        QVERIFY(page->saveConnectionConfig());
        QVERIFY(stored().instrumentToConfigMap["Velto-23"].tcpConfig->sslOption);
    }

    void onlyAnAddressCanBeTried_data()
    {
        QTest::addColumn<bool>("isAddress");
        for (const char *address : {"192.168.0.10", "::1"})
            QTest::newRow(address) << true;
        // Refused are an address with too few parts, numbers above 255, a leading zero, a host
        // name and an IPv6 address with a scope.
        for (const char *address :
             {"", "192.168.1", "300.1.1.1", "192.168.0.256", "010.1.1.1", "monitor", "fe80::1%eth0"})
            QTest::newRow(address) << false;
    }
    void onlyAnAddressCanBeTried()
    {
        QFETCH(const bool, isAddress);
        const auto page = open();
        choose(*page, Import::TCP);
        // The tag of the row is the address itself. An empty missing() means that nothing stands
        // in the way of a connection.
        page->setIpAddress(QString::fromLatin1(QTest::currentDataTag()));
        QCOMPARE(page->missing().isEmpty(), isAddress);
    }

    void monitorsPadAddressesWithZeros()
    {
        const auto page = open();
        choose(*page, Import::TCP);
        // White space around the address is dropped, so this one is complete.
        page->setIpAddress(QStringLiteral(" 192.168.1.10\n")); // pasted
        QCOMPARE(page->missing(), QString());
        page->setIpAddress(QStringLiteral("192.168.001.010"));
        // Padded numbers are not corrected silently; the message tells how to write them.
        QVERIFY(page->missing().contains("without leading zeros"));
    }

    void aPortMustBeThere()
    {
        m_ports = QStringList{"COM3", "COM4"};
        const auto page = open();
        page->refreshPorts();
        // With two ports there is a choice to make, so none is filled in.
        QCOMPARE(page->comPort(), QString());
        page->setComPort(QStringLiteral("COM3"));
        // A port without a baud rate is not enough yet.
        QVERIFY(!page->missing().isEmpty());
        page->setBaudRate(QStringLiteral("9600"));
        QCOMPARE(page->missing(), QString());

        m_ports = QStringList();
        page->refreshPorts();
        // The chosen port stays on the page after it vanished, so that the message can name it.
        QVERIFY(page->missing().startsWith("COM3 is no longer there"));
        m_ports = QStringList("COM5");
        page->refreshPorts();
        // A single port leaves nothing to choose and replaces the vanished COM3; the baud rate
        // entered before stays, so nothing is missing.
        QCOMPARE(page->comPort(), QStringLiteral("COM5"));
        QCOMPARE(page->missing(), QString());
#ifdef Q_OS_LINUX
        page->setComPort(QStringLiteral("/dev/null")); // another program's, which the system does not list
        page->refreshPorts();
        // Passes because the device exists, although m_ports names only COM5.
        QCOMPARE(page->missing(), QString());
#endif
    }

    void aFolderIsRememberedWhileItExists()
    {
        QTemporaryDir data;
        auto page = open();
        choose(*page, Import::File);
        QVERIFY(!page->missing().isEmpty());
        page->setFolderUrl(QUrl::fromLocalFile(data.path()));
        QCOMPARE(page->missing(), QString());
        page.reset();
        page = open();
        QCOMPARE(page->folderPath(), QDir::toNativeSeparators(data.path()));
        data.remove();
        // The folder has been deleted without a word to the page, so missing() must look at the
        // disk and not at an earlier answer.
        QVERIFY(!page->missing().isEmpty());

        page->setLocalImportEnabled(false);
        // File was the chosen type; once it is switched off, the page falls back to Serial.
        QCOMPARE(page->importType(), static_cast<int>(Import::Serial));
    }

    void settingsThatCannotBeUsedStayAsTheyAre()
    {
        auto page = open();
        page->setInstrument(QStringLiteral("Corvin-4"));
        QVERIFY(page->saveConnectionConfig());
        const ConnectionConfigs before = stored();

        const QString file = userAppSettingsFilePath();
        // A folder under the name of the file makes both reading and writing fail, even for a user
        // whom permissions do not bind.
        QVERIFY(QFile::rename(file, file + ".away"));
        QVERIFY(QDir().mkpath(file)); // a folder in its place
        QVERIFY(!page->saveConnectionConfig());
        QVERIFY(!page->failure().isEmpty());
        page = open();
        QVERIFY(!page->missing().isEmpty());
        // A choice made on a page that could not read the settings; it must not replace the good
        // ones later.
        page->setInstrument(QStringLiteral("ZM"));

        // rmdir() removes only an empty folder, so this also shows that nothing was written into
        // it.
        QVERIFY(QDir().rmdir(file));
        QVERIFY(QFile::rename(file + ".away", file));
        // The file can be read and written again when the page goes, which is the moment a wrong
        // store would do harm.
        page.reset();
        QVERIFY(stored() == before);
    }

private:
    // The ports are asked for through the lambda, so a page sees a change of m_ports at its next
    // refreshPorts().
    std::unique_ptr<ConnectionConfigViewModel> open()
    {
        return std::make_unique<ConnectionConfigViewModel>([this] { return m_ports; });
    }
    static void choose(ConnectionConfigViewModel &page, Import type)
    {
        page.setImportType(static_cast<int>(type));
    }
    ConnectionConfigs stored() const
    {
        return m_model->library.settings.getSetting(Settings::CONNECTION_CONFIGS).value();
    }

    // The instrument must have been stored with a network connection: at() throws for one that is
    // not in the map.
    QString addressOf(const char *instrument) const
    {
        return stored().instrumentToConfigMap.at(QString::fromLatin1(instrument)).tcpConfig->ip;
    }

    std::unique_ptr<TestModel> m_model;
    // The ports a page is told the system has. init() leaves them alone, so they stay as set for
    // the tests that follow.
    QStringList m_ports;
};

QTEST_GUILESS_MAIN(ConnectionConfigTest)
#include "ConnectionConfigTest.moc"
