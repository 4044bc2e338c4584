#include "instruments/SerialConnection.h"
#include "instruments/TrendDownload.h"
#include "instruments/qz/VeltoK.h"
#include "support/QZDump.h"
#include "support/ScriptedConnection.h"
#include "support/TestFiles.h"

#include <QtTest>
#include <map>
#include <poll.h>
#include <pty.h>
#include <thread>

namespace {

constexpr ProtocolTimings::Duration SHORT{50};
const ProtocolTimings QUICK{.handheldTimeout = SHORT, .extraReply = SHORT / 10, .commandWait = SHORT / 10};

// What the handheld heard, each frame behind the baud rate at which it came.
using Requests = QStringList;

// Plays a handheld at the other end of a serial line.
class SimulatedHandheld {
public:
    // By request; the last answer to a request is given again and again.
    using Answers = std::map<QByteArray, QByteArrayList>;

    explicit SimulatedHandheld(Answers answers) : m_answers(std::move(answers))
    {
        termios settings{};
        cfmakeraw(&settings);
        char name[64];
        if (openpty(&m_master, &m_slave, name, &settings, nullptr) != 0)
            qFatal("no pseudo-terminal");
        port = QString::fromLatin1(name);
        m_thread = std::jthread([this](const std::stop_token &stop) { run(stop); });
    }
    ~SimulatedHandheld()
    {
        takeRequests();
        close(m_master);
        close(m_slave);
    }

    QString port;
    int onlyBaudRate = 0; // of what it understands; 0: any
    std::function<void(const QByteArray &)> onRequest = [](const QByteArray &) {};

    // Ends the play.
    Requests takeRequests()
    {
        m_thread = {};
        return std::exchange(m_requests, {});
    }

private:
    void run(const std::stop_token &stop)
    {
        FrameDecoder decoder(QZ_CODEC);
        pollfd waiting{m_master, POLLIN, 0};
        while (poll(&waiting, 1, 10) > 0 || !stop.stop_requested()) {
            if (!(waiting.revents & POLLIN))
                continue;
            char bytes[256];
            decoder.append(QByteArray(bytes, static_cast<int>(read(m_master, bytes, sizeof bytes))));
            while (const std::optional<Frame> frame = decoder.next())
                answer(*frame);
        }
    }

    void answer(const Frame &frame)
    {
        const auto *payload = reinterpret_cast<const char *>(frame.payload.data());
        const QByteArray request =
            QZ_CODEC.build(frame.command, QByteArray(payload, static_cast<int>(frame.payload.size())));
        m_requests.append(QString::number(baudRate()) + QLatin1Char(' ') +
                          QString::fromLatin1(request.toHex(' ')));
        onRequest(request);
        QByteArrayList &answers = m_answers[request];
        if (answers.isEmpty() || (onlyBaudRate != 0 && baudRate() != onlyBaudRate))
            return;
        const QByteArray &next = answers.first();
        QCOMPARE(write(m_master, next.constData(), static_cast<size_t>(next.size())), next.size());
        if (answers.size() > 1)
            answers.removeFirst();
    }

    int baudRate() const
    {
        termios settings{};
        tcgetattr(m_master, &settings);
        switch (cfgetospeed(&settings)) {
        case B9600:
            return 9600;
        case B230400:
            return 230400;
        default:
            return 0;
        }
    }

    Answers m_answers;
    int m_master = -1;
    int m_slave = -1; // kept open: the line stays when the program closes its end
    Requests m_requests;
    std::jthread m_thread;
};

const QByteArray ACKNOWLEDGED = hexBytes("A1 01 01 01 AF");
const QByteArray RAISE = hexBytes("A1 02 23 06 29 AF");
const QByteArray SERIAL = hexBytes("A1 03 F0 00 02 F2 AF");
const QByteArray REVISION = hexBytes("A1 01 58 58 AF");
const QByteArray DUMP_SIZE = hexBytes("A1 01 53 53 AF");
const QByteArray INITIATE = hexBytes("A1 01 54 54 AF");
const QByteArray NEXT_PIECE = hexBytes("A1 01 56 56 AF");
const QByteArray RESTORE = hexBytes("A1 02 23 00 23 AF");

// A dump of 102 bytes in two pieces.
const QByteArray DUMP = qzHostStart({.time = "2025-01-01 00:00:00"}) + qzSample().repeated(9);
SimulatedHandheld::Answers goodAnswers()
{
    return {{RAISE, {ACKNOWLEDGED}},
            {SERIAL, {hexBytes("A1 0D F0 00 01 31 32 33 34 35 36 37 00 00 00 5D AF")}},
            {REVISION, {hexBytes("A1 02 58 04 5C AF")}},
            {DUMP_SIZE, {hexBytes("A1 05 53 00 00 00 66 B9 AF")}},
            {INITIATE, {QZ_CODEC.build(0x54, DUMP.left(60))}},
            {NEXT_PIECE, {QZ_CODEC.build(0x56, DUMP.mid(60)), ACKNOWLEDGED}},
            {RESTORE, {ACKNOWLEDGED}}};
}

// One download with all that belongs to it.
struct Download {
    explicit Download(const SimulatedHandheld &handheld, int baudRate = 9600,
                      const ProtocolTimings &protocolTimings = QUICK)
        : timings(protocolTimings), connection(stop.get_token(), timings, handheld.port, baudRate)
    {
        connection.connectionOpen({});
    }

    DeviceInformationData run()
    {
        const auto sink = [this](const ProgressRecord &record) { progress.push_back(record); };
        return downloadOverQZ(connection, {*findInstrument("VeltoK"), folder, sink, timings});
    }
    QByteArray file() const { return readBytesFromFile(folder.path() + "/trend.prn"); }

    std::stop_source stop;
    ProtocolTimings timings;
    SerialConnection connection;
    QTemporaryDir directory;
    DownloadFolder folder{directory.path()};
    std::vector<ProgressRecord> progress;
};

} // namespace

class HandheldTest : public QObject {
    Q_OBJECT

private slots:
    void repeatsWhatGetsNoAnswer()
    {
        ScriptedConnection silent({});
        VeltoK handheld(silent, QUICK);
        QVERIFY_EXCEPTION_THROWN(handheld.initiateTrendDump(), ProtocolError);
        QVERIFY_EXCEPTION_THROWN(handheld.trendDumpAck(), ProtocolError);
        QCOMPARE(silent.sent, (QByteArrayList{INITIATE, INITIATE, INITIATE, INITIATE, NEXT_PIECE}));
    }

    void takesNoOtherAnswerForItsOwn()
    {
        const QByteArray damaged = hexBytes("A1 02 58 05 5C AF");
        ScriptedConnection connection(
            {{damaged},
             {hexBytes("A1 02"), hexBytes("58 04 5C AF"), hexBytes("A1 02 58 04 5C AF")},
             {hexBytes("A1 05 53 00 00 00 66 B9 AF")}});
        VeltoK handheld(connection, QUICK);
        QCOMPARE(handheld.readTrendFormatRevision(), 4);
        QCOMPARE(handheld.readTrendDumpSize(), 102U);
    }

    void tellsWhyThereIsNoData_data()
    {
        QTest::addColumn<QByteArray>("answer");
        QTest::addColumn<QString>("reason");
        QTest::newRow("refused") << hexBytes("A1 02 02 04 06 AF") << "Board Locked";
        QTest::newRow("refused in sequence") << hexBytes("A1 04 F0 00 02 0C FE AF") << "Invalid Data";
        QTest::newRow("acknowledged") << ACKNOWLEDGED << "no data";
        QTest::newRow("another's answer")
            << hexBytes("A1 0D F0 01 01 31 32 33 34 35 36 37 00 00 00 5E AF") << "Invalid Sequence Number";
    }
    void tellsWhyThereIsNoData()
    {
        QFETCH(QByteArray, answer);
        QFETCH(QString, reason);
        ScriptedConnection connection({QByteArrayList{answer}});
        try {
            VeltoK(connection, QUICK).readProductSerialNumber();
            QFAIL("read a serial number");
        } catch (const ProtocolError &error) {
            QCOMPARE(error.kind, ProtocolErrorKind::InstrumentSystemFaultError);
            QVERIFY2(QString(error.what()).endsWith(reason), error.what());
        }
        QCOMPARE(connection.sent.size(), 1);
    }

    void downloadsTheDump()
    {
        SimulatedHandheld handheld(goodAnswers());
        Download download(handheld);
        const DeviceInformationData device = download.run();
        QCOMPARE(device.serialNumber, "1234567");
        QCOMPARE(device.protocolRevisionVersion, 4);
        QCOMPARE(download.file(), qzDump(DUMP));
        QCOMPARE(download.connection.baudRate(), 9600);
        QCOMPARE(handheld.takeRequests(),
                 (Requests{"9600 a1 02 23 06 29 af", "230400 a1 03 f0 00 02 f2 af", "230400 a1 01 58 58 af",
                           "230400 a1 01 53 53 af", "230400 a1 01 54 54 af", "230400 a1 01 56 56 af",
                           "230400 a1 01 56 56 af", "230400 a1 02 23 00 23 af"}));

        QStringList progress;
        for (const ProgressRecord &record : download.progress)
            progress.append(record.key == ProgressRecord::Key::value ? QString::number(record.value)
                                                                     : record.text);
        QCOMPARE(progress, (QStringList{"Downloading Trend File", "Preparing to download trend files", "13",
                                        "trend.prn", "63", "99", ""}));
    }

    // The file may hold less than announced, but only what the instrument sent.
    void keepsWhatCameBeforeAFailure()
    {
        SimulatedHandheld::Answers answers = goodAnswers();
        answers[NEXT_PIECE] = {hexBytes("A1 02 02 0B 0D AF")};
        SimulatedHandheld handheld(answers);
        Download download(handheld);
        QVERIFY_EXCEPTION_THROWN(download.run(), ProtocolError);
        QCOMPARE(download.file(), qzDump(DUMP).left(76));
        QCOMPARE(download.connection.baudRate(), 9600);
        QCOMPARE(handheld.takeRequests().last(), "230400 a1 02 23 00 23 af");
    }

    void staysAtARateThatTheInstrumentRefusesToRaise()
    {
        SimulatedHandheld::Answers answers = goodAnswers();
        answers[RAISE] = {hexBytes("A1 02 02 01 03 AF")};
        SimulatedHandheld handheld(answers);
        Download download(handheld);
        download.run();
        QCOMPARE(download.file(), qzDump(DUMP));
        QCOMPARE(handheld.takeRequests().filter("230400"), Requests());
    }

    // As after a download during which the cable was pulled.
    void findsAnInstrumentThatWasLeftAtTheHigherRate()
    {
        SimulatedHandheld handheld(goodAnswers());
        handheld.onlyBaudRate = 230400;
        Download download(handheld);
        download.run();
        QCOMPARE(download.file(), qzDump(DUMP));
        QCOMPARE(handheld.takeRequests().last(), "230400 a1 02 23 00 23 af");
    }

    void sendsNothingAtARateThatItCannotRestore()
    {
        SimulatedHandheld handheld({});
        QVERIFY_EXCEPTION_THROWN(Download(handheld, 921600).run(), std::invalid_argument);
        QCOMPARE(handheld.takeRequests(), Requests());
    }

    // With an instrument's usual time-outs, of which none must hold up the end of the program.
    void stopsAtOnceAndPutsTheInstrumentBack_data()
    {
        QTest::addColumn<QByteArray>("lastAnswered");
        QTest::newRow("while the rate is raised") << RAISE;
        QTest::newRow("during the dump") << INITIATE;
    }
    void stopsAtOnceAndPutsTheInstrumentBack()
    {
        QFETCH(QByteArray, lastAnswered);
        SimulatedHandheld handheld(goodAnswers());
        ProtocolTimings timings;
        if (lastAnswered != RAISE)
            timings.commandWait = SHORT;
        Download download(handheld, 9600, timings);
        QElapsedTimer sinceStop;
        handheld.onRequest = [&](const QByteArray &request) {
            if (request != lastAnswered)
                return;
            sinceStop.start();
            download.stop.request_stop();
        };
        try {
            download.run();
            QFAIL("went on");
        } catch (const TransportError &error) {
            QCOMPARE(error.kind, TransportErrorKind::ConnectionCanceled);
        }
        QVERIFY(sinceStop.elapsed() < 800);
        QCOMPARE(handheld.takeRequests().last(), "230400 a1 02 23 00 23 af");
    }
};

QTEST_GUILESS_MAIN(HandheldTest)
#include "HandheldTest.moc"
