#include "foundation/FileHelper.h"
#include "instruments/CommunicationService.h"
#include "support/Night.h"
#include "support/SimulatedInstrument.h"
#include "support/TestCertificates.h"
#include "support/ZipArchive.h"
#include "trend/catalogue/Channels.h"
#include "trenddb/DevicePolicy.h"
#include "trenddb/TrendImport.h"

#include <QDirIterator>
#include <QtTest>

using enum FileTransferStatusEnum;

Q_DECLARE_METATYPE(FileTransferStatusEnum)

namespace {

const QString DOWNLOADED = QStringLiteral("Trend Files were successfully read from Ostrana %1.");

// Without the waits that instruments need and a simulated one does not. Where the simulated one is to answer,
// it has all the time that a busy computer may take.
constexpr ProtocolTimings QUICK{.extraReply = std::chrono::milliseconds(50),
                                .keepAlive = std::chrono::milliseconds(1),
                                .passThrough = std::chrono::milliseconds(50), // two words must not be one
                                .commandWait = std::chrono::milliseconds(1)};

ConnectionConfigs network(const QString &name, const SimulatedInstrument &line, bool isEncrypted = false)
{
    const ConnectionConfig config{{}, TcpConfig{.ip = line.name(), .sslOption = isEncrypted}};
    return {name, ConnectionTypeEnum::Tcp, {{name, config}}};
}

ConnectionConfigs serial(const QString &name, const SimulatedInstrument &line, int baudRate)
{
    const ConnectionConfig config{SerialConfig{.port = line.name(), .baudRate = baudRate}, {}};
    return {name, ConnectionTypeEnum::Serial, {{name, config}}};
}

// "Trend/Sessions.dat" and what it holds, for all files below the folder.
std::map<QString, QByteArray> filesBelow(const QString &folder)
{
    std::map<QString, QByteArray> files;
    QDirIterator all(folder, QDir::Files | QDir::Hidden | QDir::System, QDirIterator::Subdirectories);
    while (all.hasNext()) {
        const QString path = all.next();
        files[QDir(folder).relativeFilePath(path)] = readBytesFromFile(path);
    }
    return files;
}

} // namespace

// From the instrument's first byte to the trend that people see.
class DownloadTest : public QObject {
    Q_OBJECT

    QTemporaryDir certificates;
    std::optional<QTemporaryDir> folder;
    QStringList progress;

    DownloadResult download(const ConnectionConfigs &connection, const ProtocolTimings &timings = QUICK,
                            std::stop_token stop = {})
    {
        const auto note = [this](const ProgressRecord &record) {
            progress +=
                record.key == ProgressRecord::Key::value ? QString::number(record.value) : record.text;
        };
        return startReadTrend(connection, folder->filePath(QStringLiteral("data_transfers")), note,
                              std::move(stop), timings);
    }

    QString write(const char *name, const QByteArray &bytes) const
    {
        QString path = folder->filePath(QLatin1String(name));
        writeBytesToFile(path, bytes);
        return path;
    }

private slots:
    void initTestCase()
    {
        QLoggingCategory::setFilterRules(QStringLiteral("*.debug=false"));
        writeTestCertificates(certificates.path());
        QVERIFY(QDir::setCurrent(certificates.path())); // where the program looks for its own
    }

    void init()
    {
        folder.emplace();
        progress.clear();
    }

    void bringsTheNight_data()
    {
        QTest::addColumn<bool>("isEncrypted");
        QTest::newRow("plain") << false;
        QTest::newRow("encrypted") << true;
    }
    void bringsTheNight()
    {
        QFETCH(bool, isEncrypted);
        const QString served = folder->filePath(QStringLiteral("served"));
        writeTavrekDirectory(served, nightOnMonitor(QStringLiteral("1234567")));
        const QByteArray archive = zippedFolder(served);
        QStringList arguments{"--file", write("Trend.zip", archive)};
        if (isEncrypted)
            arguments += {"--certificates", certificates.path()};
        SimulatedInstrument instrument(arguments);

        const DownloadResult result = download(network("Arbel", instrument, isEncrypted));
        QCOMPARE(result.resultStatus.label, DOWNLOADED.arg(QStringLiteral("Arbel")));
        QCOMPARE(result.resultStatus.value, 100);
        QCOMPARE(result.transferStatus, Success);
        QCOMPARE(result.info.serialNumber, QStringLiteral("1234567"));
        QCOMPARE(result.info.deviceTimeZone, QStringLiteral("America/Los_Angeles"));
        QCOMPARE(result.info.attachedZmSerialNumber, QStringLiteral("ZM00000042"));
        QCOMPARE(result.folder,
                 folder->filePath(QStringLiteral("data_transfers/%1").arg(*result.info.downloadTimeMS)));

        QVERIFY(filesBelow(result.folder + "/Trend") == filesBelow(served));
        QVERIFY(readBytesFromFile(result.folder + "/Trend.zip") == archive);
        QCOMPARE(readDevicePolicy(result.folder + "/ADTPolicy.json").schemaVersion, QStringLiteral("1001"));

        writeDownloadInfo(result.folder, result.info);
        const auto trend = parseData(result.folder).trend;
        QVERIFY(trend);
        QCOMPARE(trend->dataVMMap.findParam(TandelConstants::SPO2_UUID)->dataList.back().ms,
                 wholeSecond(*result.info.downloadTimeMS));
        QCOMPARE(trend->allTrendDBSessionsList.front().patientLabel, QStringLiteral("Doe, Jane"));
    }

    void talksAsInstrumentsExpect()
    {
        const QString file = write("a.zip", zipArchive({{"file"}}).leftJustified(4096, '\0'));
        SimulatedInstrument instrument(
            {"--file", file, "--file", "b.zip=" + file, "--answer", "11#2=first second"});
        QCOMPARE(download(network("Arbel", instrument)).transferStatus, Success);

        const QStringList blocks{"C3 07 73 05 01 00 00 00 00 79 C6", "C3 07 73 05 01 00 00 04 00 7D C6",
                                 "C3 07 73 05 01 00 00 08 00 81 C6", "C3 07 73 05 01 00 00 0C 00 85 C6"};
        const QStringList requests =
            QStringList{"C3 01 10 10 C6",       "C3 02 20 29 49 C6",
                        "C3 01 46 46 C6",       "C3 08 2B 02 10 37 00 00 00 00 74 C6",
                        "C3 02 20 4E 6E C6",    "C3 04 73 03 05 02 7D C6",
                        "C3 03 73 01 01 75 C6", "C3 01 11 11 C6",
                        "C3 01 11 11 C6"} +
            blocks + QStringList{"C3 03 73 01 01 75 C6"} + blocks +
            QStringList{"C3 03 73 01 01 75 C6",
                        "C3 03 73 09 01 7D C6",
                        "C3 04 73 03 09 01 80 C6",
                        "C3 03 73 01 02 76 C6",
                        "C3 07 73 05 02 00 00 00 00 7A C6",
                        "C3 03 73 01 02 76 C6",
                        "C3 03 73 09 02 7E C6"};
        QCOMPARE(instrument.nextConversation(), requests);

        QCOMPARE(progress.join(QLatin1Char('|')),
                 QStringLiteral("0|Downloading Trend File|Preparing to download trend files"
                                "|a.zip|24|49|74|99|100|b.zip|24|49|74|99|"
                                "|0|Downloading Policy File|Preparing to download policy file"
                                "|ADTPolicy.json|99|100|"));
    }

    void survivesAnyOrderOfAnswers_data()
    {
        QTest::addColumn<QString>("answer");
        QTest::newRow("file before the acknowledgement") << "11#2=second first";
        QTest::newRow("both at once") << "11#2=first second";
        QTest::newRow("a frame in two pieces") << "11#2=second C3 01 50ms 01 01 C6";
        QTest::newRow("a status without meaning") << "11#1=[73 0B 00 01 00] usual";
        QTest::newRow("the end is not confirmed") << "73 09=";
    }
    void survivesAnyOrderOfAnswers()
    {
        QFETCH(QString, answer);
        SimulatedInstrument instrument({"--answer", answer});
        const DownloadResult result = download(network("Arbel", instrument));
        QCOMPARE(result.resultStatus.label, DOWNLOADED.arg(QStringLiteral("Arbel")));
        QVERIFY(QFileInfo(result.folder + "/Trend/Sessions.dat").isFile());
        QVERIFY(QFileInfo(result.folder + "/ADTPolicy.json").isFile());
    }

    void opensTheWayToACorvin_data()
    {
        QTest::addColumn<int>("baudRate");
        QTest::addColumn<QString>("first");
        QTest::newRow("through an Arbel") << 57600 << "57600 baud KWSPT QZPT C3 01 10 10 C6";
        QTest::newRow("directly") << 38400 << "38400 baud C3 01 10 10 C6";
    }
    void opensTheWayToACorvin()
    {
        QFETCH(int, baudRate);
        QFETCH(QString, first);
        SimulatedInstrument instrument({"--instrument", "Corvin-4", "--serial"});
        const DownloadResult result = download(serial("Corvin-4", instrument, baudRate));
        QCOMPARE(result.resultStatus.label, DOWNLOADED.arg(QStringLiteral("Corvin-4")));
        QVERIFY(QFileInfo(result.folder + "/Trend/Sessions.dat").isFile());
        QCOMPARE(instrument.nextConversation().join(QLatin1Char(' ')).left(first.size()), first);
    }

    void leavesAHandheldAsItWas()
    {
        const QByteArray records = nightOnHandheld(QDateTime::currentDateTime()).left(990);
        SimulatedInstrument instrument({"--instrument", "VeltoK", "--dump", write("dump", records)});
        for (int i = 0; i < 2; ++i) {
            const DownloadResult result = download(serial("VeltoK", instrument, 9600));
            QCOMPARE(result.resultStatus.label, DOWNLOADED.arg(QStringLiteral("Velto-K")));
            QCOMPARE(readBytesFromFile(result.folder + "/trend.prn"),
                     QByteArray::fromHex("04000000DE030000") + QByteArray(8, '\0') + records);
            writeDownloadInfo(result.folder, result.info);
            QVERIFY(parseData(result.folder).trend);
            const QStringList talk = instrument.nextConversation();
            QCOMPARE(talk.mid(0, 3), (QStringList{"9600 baud", "A1 02 23 06 29 AF", "230400 baud"}));
            QCOMPARE(talk.last(), QStringLiteral("A1 02 23 00 23 AF"));
        }
    }

    void explainsFailures_data()
    {
        QTest::addColumn<QStringList>("arguments");
        QTest::addColumn<QString>("selected");
        QTest::addColumn<int>("code");
        QTest::addColumn<FileTransferStatusEnum>("status");
        QTest::addColumn<QString>("lastRequest");
        const auto row = [](const char *name, const QStringList &arguments, int code, const char *lastRequest,
                            FileTransferStatusEnum status = Failed, const char *selected = "Arbel") {
            QTest::newRow(name) << arguments << selected << code << status << lastRequest;
        };
        row("too old", {"--revision", "1021"}, 402, "C3 01 10 10 C6");
        row("another instrument", {}, 500, "C3 02 20 29 49 C6", Canceled, "Velto-31");
        row("no session", {"--answer", "73 03=[73 0B 05 00 00]"}, 408, "C3 04 73 03 05 02 7D C6");
        row("never ready", {"--answer", "11=[01]"}, 407, "C3 01 11 11 C6");
        row("unknown trend", {"--revision", "1027", "--answer", "71 03=[71 03 05 00 00 10 05]"}, 208,
            "C3 02 71 03 74 C6");
        row("trend not read", {"--revision", "1027", "--answer", "11=[01] [02 0C]"}, 408, "C3 01 11 11 C6");
        row("cut in a block", {"--answer", "73 05#3=C3 FF 04 04 73 06 01 cut"}, 408,
            "C3 07 73 05 01 00 00 08 00 81 C6");
        row("read error", {"--answer", "73 05#3=[73 0B 02 01 00]"}, 408, "C3 07 73 05 01 00 00 08 00 81 C6");
        row("no archive", {"--file", "/etc/hostname"}, 400, "C3 03 73 09 01 7D C6");
    }
    void explainsFailures()
    {
        QFETCH(QStringList, arguments);
        QFETCH(QString, selected);
        SimulatedInstrument instrument(arguments);
        ProtocolTimings timings = QUICK;
        timings.ready = std::chrono::milliseconds(100);
        const DownloadResult result = download(network(selected, instrument), timings);
        QTEST(result.resultStatus.value, "code");
        QTEST(result.transferStatus, "status");
        QCOMPARE(result.folder, QString());
        QTEST(instrument.nextConversation().last(), "lastRequest");
    }

    void speaksOnlyToTrustedInstruments()
    {
        const QString stranger = folder->path();
        writeTestCertificates(stranger);
        const QString authority = stranger + "/SSLKeys/ca_cert.pem"; // that the instrument trusts in its turn
        QVERIFY(QFile::remove(authority));
        QVERIFY(QFile::copy(certificates.filePath("SSLKeys/ca_cert.pem"), authority));
        SimulatedInstrument instrument({"--certificates", stranger});
        QCOMPARE(download(network("Arbel", instrument, true)).resultStatus.value, 400);
        QCOMPARE(instrument.nextConversation().filter("C3"), QStringList());
    }

    void needsItsOwnCertificate()
    {
        SimulatedInstrument instrument({"--certificates", certificates.path()});
        const QString certificate = certificates.filePath("SSLKeys/client_cert.pem");
        QVERIFY(QFile::rename(certificate, certificate + ".away"));
        const DownloadResult result = download(network("Arbel", instrument, true));
        QVERIFY(QFile::rename(certificate + ".away", certificate));
        QCOMPARE(result.resultStatus.value, 400);
        QVERIFY(!instrument.hasMoreToTell());
    }

    void writesNothingElsewhere_data()
    {
        QTest::addColumn<QString>("name");
        QTest::addColumn<QByteArray>("archive");
        QTest::addColumn<int>("code");
        QTest::newRow("file name") << "../../evil.zip" << zipArchive({{"evil"}}) << 100;
        QTest::newRow("member") << "Trend.zip" << zipArchive({{"../../../evil"}}) << 400;
        QTest::newRow("link") << "Trend.zip"
                              << zipArchive({{"link", "../../..", true}, {"link/evil", "content"}}) << 400;
    }
    void writesNothingElsewhere()
    {
        QFETCH(QString, name);
        QFETCH(QByteArray, archive);
        SimulatedInstrument instrument({"--file", name + "=" + write("served", archive)});
        QTEST(download(network("Arbel", instrument)).resultStatus.value, "code");
        QCOMPARE(QDir(folder->path()).entryList(QDir::AllEntries | QDir::NoDotAndDotDot),
                 (QStringList{"data_transfers", "served"}));
        QCOMPARE(QDir(folder->filePath(QStringLiteral("data_transfers"))).count(), 3U); // with . and ..
    }

    void readsThePolicyWhereThereIsOne_data()
    {
        QTest::addColumn<QStringList>("arguments");
        QTest::addColumn<bool>("isAsked");
        QTest::addColumn<bool>("isThere");
        QTest::newRow("with") << QStringList() << true << true;
        QTest::newRow("without") << QStringList{"--features", "7"} << false << false;
        QTest::newRow("cut off") << QStringList{"--answer", "73 05 02=cut"} << true << false;
    }
    void readsThePolicyWhereThereIsOne()
    {
        QFETCH(QStringList, arguments);
        SimulatedInstrument instrument(QStringList{"--instrument", "Velto-31"} + arguments);
        const DownloadResult result = download(network("Velto-31", instrument));
        QCOMPARE(result.transferStatus, Success);
        QTEST(QFileInfo::exists(result.folder + "/ADTPolicy.json"), "isThere");
        QTEST(instrument.nextConversation().contains(QStringLiteral("C3 04 73 03 09 01 80 C6")), "isAsked");
    }

    void endsSoonWhenTheProgramCloses()
    {
        SimulatedInstrument instrument({"--instrument", "VeltoK"});
        std::stop_source stop;
        const DownloadResult result = startReadTrend(
            serial("VeltoK", instrument, 9600), folder->path(),
            [&stop](const ProgressRecord &record) {
                if (record.value > 10)
                    stop.request_stop();
            },
            stop.get_token(), QUICK);
        QCOMPARE(result.transferStatus, Canceled);
        QCOMPARE(instrument.nextConversation().last(), QStringLiteral("A1 02 23 00 23 AF"));
    }

    void tellsNothingOfTheLastInstrument()
    {
        for (const char *serialNumber : {"ZM00000042", ""}) {
            SimulatedInstrument instrument({"--instrument", "ZM", "--serial-number", serialNumber});
            const DownloadResult result = download(network("ZM", instrument));
            QCOMPARE(result.resultStatus.label, DOWNLOADED.arg(QStringLiteral("BrontelZM")));
            QCOMPARE(result.info.serialNumber, QString::fromLatin1(serialNumber));
        }
    }
};

QTEST_GUILESS_MAIN(DownloadTest)
#include "DownloadTest.moc"
