/*
 * Runs whole downloads against a simulated instrument and checks the result, the files on disk and
 * often the very bytes that were exchanged. A test scripts the instrument through its arguments
 * and calls download(), which passes a folder below the test's temporary one to downloadTrend()
 * and collects the progress. Monitors on the network, instruments on a serial line and handhelds
 * all take this path; handheld() gives the arguments for the last. Tests of a stop ask for it from
 * a second thread as soon as the instrument has heard a certain request, so that it falls into a
 * known phase.
 */
#include "Downloads.h"
#include "foundation/FileHelper.h"
#include "instruments/qz/VeltoK.h"
#include "instruments/qz/VeltoKService.h"
#include "support/Night.h"
#include "support/QZDump.h"
#include "support/TestCertificates.h"
#include "support/ZipArchive.h"
#include "trend/catalogue/Parameters.h"
#include "trenddb/DevicePolicy.h"
#include "trenddb/ParseDownload.h"

#include <QDirIterator>
#include <QtTest>
#include <future>

using enum TransferOutcome;

// Needed for the column of this type in explainsFailures_data(). The macro has to stand outside
// any namespace.
Q_DECLARE_METATYPE(TransferOutcome)

namespace {

// Takes the name shown to people, which can differ from the one selected: VeltoK appears as
// Velto-K and ZM as BrontelZM.
const QString DOWNLOADED = QStringLiteral("Trend Files were successfully read from Ostrana %1.");

// What a handheld gives, and what it hears on the way.
const QByteArray RECORDS = qzHostStart({.time = "2025-01-01 00:00:00"}) + qzSample().repeated(120);
// Small enough that RECORDS needs a second block, so that a dump can fail between the two.
constexpr int BLOCK_BYTES = 500;
// A frame to a handheld is A1, the number of bytes that follow, these bytes, their sum and AF.
// Here there are two bytes, and 23 + 06 = 29 in hexadecimal.
const QString RAISE_RATE = QStringLiteral("A1 02 23 06 29 AF");
const QString BEGIN_DUMP = QStringLiteral("A1 01 54 54 AF");
// Has to be the last thing a handheld hears, also after a failure or a stop; several tests check
// this.
const QString RESTORE_RATE = QStringLiteral("A1 02 23 00 23 AF");

// "Trend/Sessions.dat" and what it holds, for all files below the folder.
std::map<QString, QByteArray> filesBelow(const QString &folder)
{
    // One comparison of two such maps covers both names and contents. Empty folders do not show
    // up.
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
        // A record carries either a number or a text; both end up as text in one list, in the
        // order in which they came.
        const auto note = [this](const ProgressRecord &record) {
            progress +=
                record.key == ProgressRecord::Key::value ? QString::number(record.value) : record.text;
        };
        // No test creates data_transfers before calling this, so the download has to make it.
        return downloadTrend(connection, folder->filePath(QStringLiteral("data_transfers")), note,
                             std::move(stop), timings);
    }

    // Gives its records in two blocks.
    QStringList handheld() const
    {
        return {"--instrument",         "VeltoK",       "--dump",
                write("dump", RECORDS), "--block-size", QString::number(BLOCK_BYTES)};
    }

    // Returns the path, so that a call can stand right among the arguments of an instrument.
    QString write(const char *name, const QByteArray &bytes) const
    {
        QString path = folder->filePath(QLatin1String(name));
        writeBytesToFile(path, bytes);
        return path;
    }

private slots:
    void initTestCase()
    {
        writeTestCertificates(certificates.path());
        // Holds for the whole process, and so for all tests of this class.
        QVERIFY(QDir::setCurrent(certificates.path())); // where the program looks for its own
    }

    void init()
    {
        // Removes the directory of the test before, with all its downloads.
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
        // Kept as a folder beside its archive, to be compared with what the download unpacks.
        const QString served = folder->filePath(QStringLiteral("served"));
        writeTavrekDirectory(served, nightOnMonitor(QStringLiteral("1234567")));
        const QByteArray archive = zippedFolder(served);
        QStringList arguments{"--file", write("Trend.zip", archive), "--time-zone", "America/Los_Angeles"};
        if (isEncrypted)
            arguments += {"--certificates", certificates.path()};
        SimulatedInstrument instrument(arguments);

        // The encrypted row differs only in the certificates given to the instrument and in this
        // flag; all checks below are the same.
        const DownloadResult result = download(network("Arbel", instrument, isEncrypted));
        QCOMPARE(result.status.label, DOWNLOADED.arg(QStringLiteral("Arbel")));
        QCOMPARE(result.status.value, 100);
        QCOMPARE(result.outcome, Success);
        QCOMPARE(result.info.serialNumber, QStringLiteral("1234567"));
        QCOMPARE(result.info.deviceTimeZone, QStringLiteral("America/Los_Angeles"));
        QCOMPARE(result.info.attachedZmSerialNumber, QStringLiteral("ZM00000042"));
        // The folder is named after the time of the download in milliseconds, the same value that
        // the info holds.
        QCOMPARE(result.folder,
                 folder->filePath(QStringLiteral("data_transfers/%1").arg(*result.info.downloadTimeMs)));

        QVERIFY(filesBelow(result.folder + "/Trend") == filesBelow(served));
        // The archive stays beside the unpacked files, byte for byte as it was sent.
        QVERIFY(readBytesFromFile(result.folder + "/Trend.zip") == archive);
        QCOMPARE(readDevicePolicy(result.folder + "/ADTPolicy.json").schemaVersion, QStringLiteral("1001"));

        // parseDownload() is given nothing but the folder, so the info has to be in there first.
        writeDownloadInfo(result.folder, result.info);
        const auto trend = parseDownload(result.folder).trend;
        QVERIFY(trend);
        // The last sample must fall on the second of the download.
        QCOMPARE(trend->channelDataMap.findParam(TandelConstants::SPO2_ID)->samples.back().ms,
                 wholeSecond(*result.info.downloadTimeMs));
        QCOMPARE(trend->sessions.front().patientLabel, QStringLiteral("Doe, Jane"));
    }

    // The instrument is not to blame.
    void aDriveThatGoesMeanwhileIsNamed()
    {
        SimulatedInstrument instrument(QStringList{});
        const QString place = folder->filePath(QStringLiteral("data_transfers"));
        // Called for each progress report, and so in the middle of the download. An empty file
        // takes the place of the folder, so that it cannot simply be created again.
        const auto takeAway = [&place](const auto &) {
            QDir(place).removeRecursively();
            writeBytesToFile(place, {});
        };
        const DownloadResult result = downloadTrend(network("Arbel", instrument), place, takeAway, {}, QUICK);
        QCOMPARE(result.status.value, 410);
    }

    void survivesAnyOrderOfAnswers_data()
    {
        // The part before the equals sign is how the content of a request begins, without its
        // frame. Nothing behind it means that the instrument stays silent, as in the last row.
        QTest::addColumn<QString>("answer");
        QTest::newRow("file before the acknowledgement") << "11#2=second first";
        QTest::newRow("both at once") << "11#2=first second";
        // The frame C3 01 01 01 C6 with a pause of 50 ms after its second byte; the reader has to
        // keep the first piece until the rest is there.
        QTest::newRow("a frame in two pieces") << "11#2=second C3 01 50ms 01 01 C6";
        QTest::newRow("a status without meaning") << "11#1=[73 0B 00 01 00] usual";
        QTest::newRow("the end is not confirmed") << "73 09=";
    }
    void survivesAnyOrderOfAnswers()
    {
        QFETCH(QString, answer);
        SimulatedInstrument instrument({"--answer", answer});
        const DownloadResult result = download(network("Arbel", instrument));
        QCOMPARE(result.status.label, DOWNLOADED.arg(QStringLiteral("Arbel")));
        QVERIFY(QFileInfo(result.folder + "/Trend/Sessions.dat").isFile());
        QVERIFY(QFileInfo(result.folder + "/ADTPolicy.json").isFile());
    }

    void opensTheWayToACorvin_data()
    {
        QTest::addColumn<QString>("name");
        QTest::addColumn<int>("baudRate");
        QTest::addColumn<QString>("first");
        // At 57600 baud a Corvin-4 is reached through an Arbel, which needs two commands in plain
        // letters before the first frame. At 38400 they must be missing, and also for an Arbel at
        // 57600, so the rate alone does not decide.
        QTest::newRow("through an Arbel") << "Corvin-4" << 57600 << "57600 baud KWSPT QZPT C3 01 10 10 C6";
        QTest::newRow("directly") << "Corvin-4" << 38400 << "38400 baud C3 01 10 10 C6";
        QTest::newRow("another") << "Arbel" << 57600 << "57600 baud C3 01 10 10 C6";
    }
    void opensTheWayToACorvin()
    {
        QFETCH(QString, name);
        QFETCH(int, baudRate);
        QFETCH(QString, first);
        SimulatedInstrument instrument({"--instrument", name, "--serial"});
        const DownloadResult result = download(serial(name, instrument, baudRate));
        QCOMPARE(result.status.label, DOWNLOADED.arg(name));
        QVERIFY(QFileInfo(result.folder + "/Trend/Sessions.dat").isFile());
        // Only the beginning counts, so the conversation is cut to the length of what is expected.
        QCOMPARE(instrument.nextConversation().join(QLatin1Char(' ')).left(first.size()), first);
    }

    // The second download finds the instrument at the rate at which the first one did.
    void downloadsFromAHandheld()
    {
        // One instrument for both rounds: had the first left it at 230400 baud, the second
        // conversation would not match.
        SimulatedInstrument instrument(handheld());
        for (int i = 0; i < 2; ++i) {
            // The whole list is compared in each round, so the reports of the round before have to
            // go.
            progress.clear();
            const DownloadResult result = download(serial("VeltoK", instrument, 9600));
            QCOMPARE(result.status.label, DOWNLOADED.arg(QStringLiteral("Velto-K")));
            QCOMPARE(result.info.serialNumber, QStringLiteral("1234567"));
            QCOMPARE(readBytesFromFile(result.folder + "/trend.prn"), qzDump(RECORDS));
            writeDownloadInfo(result.folder, result.info);
            QVERIFY(parseDownload(result.folder).trend);
            // Only the request for the higher rate goes out at 9600 baud. All others, also the one
            // that restores the rate, are sent at 230400, as no further change of the rate stands
            // before it.
            QCOMPARE(instrument.nextConversation(),
                     (QStringList{"9600 baud", RAISE_RATE, "230400 baud", "A1 03 F0 00 02 F2 AF",
                                  "A1 01 58 58 AF", "A1 01 53 53 AF", BEGIN_DUMP, "A1 01 56 56 AF",
                                  "A1 01 56 56 AF", RESTORE_RATE}));
            QCOMPARE(progress.join(QLatin1Char('|')),
                     QStringLiteral("Downloading Trend File|Preparing to download trend files"
                                    "|1|trend.prn|50|99|"));
        }
    }

    void aHandheldsPortCanBeOpenedAgain()
    {
        const QString name = QStringLiteral("VeltoK");
        const SimulatedInstrument instrument(handheld());
        const ConnectionConfig settings = serial(name, instrument, 9600).instrumentToConfigMap[name];
        for (int i = 0; i < 2; ++i) {
            // The port lives for one round only. Its end must release the device, or the second
            // round could not open it.
            const auto port = openPort(settings, QUICK);
            QCOMPARE(VeltoK(*port, QUICK).readProductSerialNumber(), QStringLiteral("1234567"));
        }
        // Settings without a serial port and without an address lead nowhere and must throw.
        QVERIFY_EXCEPTION_THROWN(openPort({{}, TcpConfig()}, QUICK), ProtocolError);
    }

    void agreesOnARateWithAHandheld_data()
    {
        QTest::addColumn<QStringList>("arguments");
        QTest::addColumn<QStringList>("beginning");
        // After the refusal no new rate appears in the conversation: the next question is sent at
        // 9600 baud as well.
        QTest::newRow("that refuses another") << QStringList{"--answer", "23 06=[02 01]"}
                                              << QStringList{"9600 baud", RAISE_RATE, "A1 03 F0 00 02 F2 AF"};
        // The instrument cannot understand the first request at 9600 baud, so the program has to
        // try the higher rate by itself.
        QTest::newRow("that a broken download left at the higher one")
            << QStringList{"--baud-rate", "230400"}
            << QStringList{"9600 baud", "garbage: the instrument listens at 230400", "230400 baud"};
    }
    void agreesOnARateWithAHandheld()
    {
        QFETCH(QStringList, arguments);
        QFETCH(QStringList, beginning);
        SimulatedInstrument instrument(handheld() + arguments);
        ProtocolTimings timings = QUICK;
        timings.handheldTimeout = 300ms;
        const DownloadResult result = download(serial("VeltoK", instrument, 9600), timings);
        QCOMPARE(result.outcome, Success);
        QCOMPARE(readBytesFromFile(result.folder + "/trend.prn"), qzDump(RECORDS));
        QStringList talk = instrument.nextConversation();
        // Checked before the duplicates go, because removeDuplicates() keeps the first of equal
        // lines and could change which one is last.
        QCOMPARE(talk.last(), RESTORE_RATE);
        talk.removeDuplicates(); // questions without an answer
        // Without the repeats the first three lines no longer depend on how often a question was
        // asked in vain.
        QCOMPARE(talk.mid(0, 3), beginning);
    }

    void sendsNothingAtARateThatHandheldsLack()
    {
        SimulatedInstrument instrument(handheld());
        QCOMPARE(download(serial("VeltoK", instrument, 921600)).status.value, 400);
        QCOMPARE(download(serial("VeltoK", instrument, 9600)).status.value, 100);
        // The second download is there to bring the line that ends this reading. Had the first one
        // opened the port at 921600 baud, that rate would stand before 9600 in the list.
        QCOMPARE(instrument.linesUntil(RAISE_RATE).filter(QStringLiteral("baud")), QStringList("9600 baud"));
    }

    // The file may hold less than announced, but only what the instrument sent.
    void keepsWhatAHandheldSentBeforeItFailed()
    {
        // Every request for a further block gets an error. One block has arrived by then, as the
        // answer to the request that begins the dump.
        SimulatedInstrument instrument(handheld() + QStringList{"--answer", "56=[02 0B]"});
        QCOMPARE(download(serial("VeltoK", instrument, 9600)).status.value, 408);
        const auto files = filesBelow(folder->filePath(QStringLiteral("data_transfers")));
        // The file starts with its header, and the first block of 500 bytes follows; nothing is
        // filled up to the announced size.
        QCOMPARE(files.begin()->second, qzDump(RECORDS).left(TrendHeader::SIZE_BYTES + BLOCK_BYTES));
        QCOMPARE(instrument.nextConversation().last(), RESTORE_RATE);
    }

    // It is asked twice, and its second answer must not pass for the next piece.
    void waitsForASlowHandheld()
    {
        // The answer takes 800 ms and the program waits only 700, so it asks again while the first
        // answer is still on its way. Two answers to one question then arrive, and a repeated
        // block would make the file differ from the dump.
        SimulatedInstrument instrument(handheld() + QStringList{"--answer", "54=800ms usual"});
        ProtocolTimings timings = QUICK;
        timings.handheldTimeout = 700ms;
        const DownloadResult result = download(serial("VeltoK", instrument, 9600), timings);
        QCOMPARE(readBytesFromFile(result.folder + "/trend.prn"), qzDump(RECORDS));
    }

    // None of a handheld's time-outs may hold up the end of the program.
    void stopsAtOnceAndPutsAHandheldBack_data()
    {
        QTest::addColumn<QString>("lastHeard");
        QTest::newRow("while the rate is raised") << RAISE_RATE;
        QTest::newRow("during the dump") << BEGIN_DUMP;
    }
    void stopsAtOnceAndPutsAHandheldBack()
    {
        QFETCH(QString, lastHeard);
        SimulatedInstrument instrument(handheld());
        ProtocolTimings timings = QUICK;
        timings.commandWait = 1s; // the stop comes meanwhile
        // Whoever waited out one of these would miss the limit of 30 seconds below, so the stop
        // has to interrupt the waiting itself.
        timings.handheldTimeout = timings.handheldReply = 1min;
        std::stop_source stop;
        QElapsedTimer sinceStop;
        // linesUntil() blocks until the instrument has logged the request, so it needs a thread of
        // its own while the download runs in this one. The clock starts just before the stop.
        const auto stopping = std::async(std::launch::async, [&] {
            instrument.linesUntil(lastHeard);
            sinceStop.start();
            stop.request_stop();
        });
        const DownloadResult result = download(serial("VeltoK", instrument, 9600), timings, stop.get_token());
        // The clock is set in the other thread and may be read only after that one has ended.
        stopping.wait();
        QVERIFY(sinceStop.elapsed() < 30'000);
        QCOMPARE(result.outcome, Canceled);
        // Reading up to the closing of the port shows that the rate was restored before it, in
        // spite of the stop.
        QCOMPARE(instrument.linesUntil(QStringLiteral("closed")).last(), RESTORE_RATE);
    }

    void explainsFailures_data()
    {
        QTest::addColumn<QStringList>("arguments");
        QTest::addColumn<QString>("selected");
        QTest::addColumn<int>("code");
        QTest::addColumn<TransferOutcome>("status");
        QTest::addColumn<QString>("lastRequest");
        // The outcome and the selected instrument come last because most rows leave them at Failed
        // and Arbel. The columns have another order, so the values are put in place here.
        const auto row = [](const char *name, const QStringList &arguments, int code, const char *lastRequest,
                            TransferOutcome status = Failed, const char *selected = "Arbel") {
            QTest::newRow(name) << arguments << selected << code << status << lastRequest;
        };
        row("too old", {"--revision", "1021"}, 402, "C3 01 10 10 C6");
        // Without arguments the instrument is an Arbel, which is not the one selected. This is the
        // one row that counts as canceled and not as failed.
        row("another instrument", {}, 500, "C3 02 20 29 49 C6", Canceled, "Velto-31");
        row("no session", {"--answer", "73 03=[73 0B 05 00 00]"}, 408, "C3 04 73 03 05 02 7D C6");
        row("never ready", {"--answer", "11=[01]"}, 407, "C3 01 11 11 C6");
        row("unknown trend", {"--revision", "1027", "--answer", "71 03=[71 03 05 00 00 10 05]"}, 208,
            "C3 02 71 03 74 C6");
        row("trend not read", {"--revision", "1027", "--answer", "11=[01] [02 0C]"}, 408, "C3 01 11 11 C6");
        // The third block breaks off, and nothing is sent after the request for it, not even the
        // end of the session. The same holds for the read error below.
        row("cut in a block", {"--answer", "73 05#3=C3 FF 04 04 73 06 01 cut"}, 408,
            "C3 07 73 05 01 00 00 08 00 81 C6");
        row("read error", {"--answer", "73 05#3=[73 0B 02 01 00]"}, 408, "C3 07 73 05 01 00 00 08 00 81 C6");
        // An ordinary text file in place of the archive. The transfer itself works up to the end
        // of the session, and only the unpacking fails.
        row("no archive", {"--file", "/etc/hostname"}, 400, "C3 03 73 09 01 7D C6");
    }
    void explainsFailures()
    {
        QFETCH(QStringList, arguments);
        QFETCH(QString, selected);
        QFETCH(int, code);
        SimulatedInstrument instrument(arguments);
        ProtocolTimings timings = QUICK;
        // Only the instrument that is never ready makes the program wait until this time is over;
        // 100 ms keep that row short.
        if (code == 407) // the others come before any time is over
            timings.ready = 100ms;
        const DownloadResult result = download(network(selected, instrument), timings);
        QCOMPARE(result.status.value, code);
        QTEST(result.outcome, "status");
        // A failed download must not name a folder, or a caller could take it for a trend.
        QCOMPARE(result.folder, QString());
        QTEST(instrument.nextConversation().last(), "lastRequest");
    }

    void writesNothingElsewhere_data()
    {
        QTest::addColumn<QString>("name");
        QTest::addColumn<QByteArray>("archive");
        QTest::addColumn<int>("code");
        QTest::addColumn<int>("folders"); // of downloads; a failed one leaves none
        // A name that leads upwards is cut to its last part, and the download succeeds within its
        // folder. A member that leads upwards spoils the whole archive, and the folder of the
        // download goes as well.
        QTest::newRow("file name") << "../../evil.zip" << zipArchive({{"evil"}}) << 100 << 1;
        QTest::newRow("member") << "Trend.zip" << zipArchive({{"../../../evil"}}) << 400 << 0;
    }
    void writesNothingElsewhere()
    {
        QFETCH(QString, name);
        QFETCH(QByteArray, archive);
        // The name in front of the equals sign is what the instrument announces; the path behind
        // it is where the content comes from.
        SimulatedInstrument instrument({"--file", name + "=" + write("served", archive)});
        QTEST(download(network("Arbel", instrument)).status.value, "code");
        // Both entries belong here: the downloads and the archive that the test itself wrote.
        // Anything else was written outside.
        QCOMPARE(QDir(folder->path()).entryList(QDir::AllEntries | QDir::NoDotAndDotDot),
                 (QStringList{"data_transfers", "served"}));
        const QDir downloads(folder->filePath(QStringLiteral("data_transfers")));
        // The folder above the downloads stays even if the only download in it failed.
        QTEST(downloads.entryList(QDir::AllEntries | QDir::NoDotAndDotDot).size(), "folders");
    }

    void readsThePolicyWhereThereIsOne_data()
    {
        QTest::addColumn<QStringList>("arguments");
        QTest::addColumn<bool>("isAsked");
        QTest::addColumn<bool>("isThere");
        QTest::newRow("with") << QStringList() << true << true;
        QTest::newRow("without") << QStringList{"--features", "7"} << false << false;
        // The answer breaks off, so the policy was asked for but cannot be kept. The trend counts
        // as a success all the same, and no piece of the policy file may remain.
        QTest::newRow("cut off") << QStringList{"--answer", "73 05 02=cut"} << true << false;
    }
    void readsThePolicyWhereThereIsOne()
    {
        QFETCH(QStringList, arguments);
        SimulatedInstrument instrument(QStringList{"--instrument", "Velto-31"} + arguments);
        const DownloadResult result = download(network("Velto-31", instrument));
        QCOMPARE(result.outcome, Success);
        QVERIFY(QFileInfo(result.folder).isDir());
        QTEST(QFileInfo::exists(result.folder + "/ADTPolicy.json"), "isThere");
        // Asked or not is seen only in the conversation, since a missing file alone does not tell
        // the last two rows apart.
        QTEST(instrument.nextConversation().contains(QStringLiteral("C3 04 73 03 09 01 80 C6")), "isAsked");
    }

    // Whoever closes the window then has seen that the trend is there.
    void aStopBehindTheTrendKeepsIt()
    {
        // The end of the session is never confirmed, so the program is still waiting for that
        // answer when the stop arrives.
        SimulatedInstrument instrument({"--instrument", "Velto-31", "--answer", "73 09="});
        ProtocolTimings timings = QUICK;
        // Long enough for the other thread to notice the request and ask for the stop.
        timings.extraReply = 5s; // the stop comes meanwhile
        std::stop_source stop;
        const auto stopping = std::async(std::launch::async, [&] {
            instrument.linesUntil(QStringLiteral("C3 03 73 09 01 7D C6")); // the end of its session
            stop.request_stop();
        });
        const DownloadResult result = download(network("Velto-31", instrument), timings, stop.get_token());
        stopping.wait();
        // A stop during a dump gives Canceled; here the trend is already complete, so it has to
        // remain a success.
        QCOMPARE(result.outcome, Success);
        QVERIFY(QFileInfo(result.folder + "/Trend/Sessions.dat").isFile());
    }

    void tellsNothingOfTheLastInstrument()
    {
        // The second instrument has no serial number. A value kept from the first round would show
        // up in its info in place of the empty one.
        for (const char *serialNumber : {"ZM00000042", ""}) {
            SimulatedInstrument instrument({"--instrument", "ZM", "--serial-number", serialNumber});
            const DownloadResult result = download(network("ZM", instrument));
            QCOMPARE(result.status.label, DOWNLOADED.arg(QStringLiteral("BrontelZM")));
            QCOMPARE(result.info.serialNumber, QString::fromLatin1(serialNumber));
        }
    }
};

QTEST_GUILESS_MAIN(DownloadTest)
#include "DownloadTest.moc"
