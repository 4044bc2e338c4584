/*
 * Holds scripted conversations with a simulated instrument over TLS, plain TCP and a serial line,
 * and compares its answers byte for byte. A test starts the simulation with its options, connects
 * by the name it gives, and lets firstWrongAnswer play a list of steps down that line. Where the
 * instrument's own log is checked, the connection is ended first and the requests are expected
 * back from nextConversation. Steps build on those before them, since the instrument remembers
 * announced files and its baud rate. initTestCase writes the trend file and certificates that the
 * tests share.
 */
#include "support/SimulatedInstrument.h"

#include "foundation/FileHelper.h"
#include "instruments/FrameCodec.h"
#include "support/ScriptedConnection.h"
#include "support/TestCertificates.h"

#include <QSerialPort>
#include <QSslConfiguration>
#include <QSslKey>
#include <QSslSocket>
#include <QtTest>

namespace {

// The request is a whole frame in hex, with its length and check byte: in C3 02 20 29 49 C6 the 02
// counts two bytes, and 20 + 29 = 49. An empty answer means that the instrument must stay silent.
struct Step {
    const char *request;
    QByteArray answer{};
};

// The first byte of head becomes the frame's type and the rest goes before the payload: head "73
// 02 01" with payload "b" builds a 73 frame that holds 02 01 62. The head must not be empty, since
// front() needs a byte.
QByteArray monitorFrame(const char *head, const QByteArray &payload)
{
    const QByteArray content = hexBytes(head) + payload;
    return IAP_CODEC.build(static_cast<quint8>(content.front()), content.mid(1));
}

// Empty when every request is answered as expected. Surplus bytes show in the next answer.
QString firstWrongAnswer(QIODevice &line, const std::vector<Step> &steps)
{
    for (const auto &[request, expected] : steps) {
        line.write(hexBytes(request));
        QByteArray answer;
        // An answer may arrive in pieces, so reading goes on until it is as long as expected. If
        // the first wait brings nothing, the step is over at once.
        do {
            // Silence can only be seen by waiting, so it costs 10 ms, while a piece of a due
            // answer may take up to 5 s.
            line.waitForReadyRead(expected.isEmpty() ? 10 : 5000);
            answer += line.readAll();
        } while (!answer.isEmpty() && answer.size() < expected.size());
        // The text holds the request and what really came, so a failed comparison with the empty
        // string shows both.
        if (answer != expected)
            return QString::fromLatin1(request + QByteArray(": ") + answer.toHex(' ').toUpper());
    }
    return {};
}

// The instrument logs requests as upper-case hex with spaces, so the steps must be written the
// same way.
QStringList requestsOf(const std::vector<Step> &steps)
{
    QStringList requests;
    for (const Step &step : steps)
        requests.append(QString::fromLatin1(step.request));
    return requests;
}

} // namespace

// Whatever the program says to it, the simulated instrument must answer as a real one does.
class SimulatedInstrumentTest : public QObject {
    Q_OBJECT

    QTemporaryDir folder;
    // Longer than one block, so that a download takes two: 1024 + 76 bytes from monitors, 1000 +
    // 100 from the handheld. The size stands in the announcements as 04 4C.
    QByteArray trend; // 1100 bytes
    QString trendFile;

    void connectTo(QSslSocket &socket, const SimulatedInstrument &instrument) const
    {
        const auto certificates = [this](const char *name) {
            return QSslCertificate::fromPath(folder.filePath(QLatin1String(name)));
        };
        QFile key(folder.filePath(QStringLiteral("SSLKeys/client_key.pem")));
        QVERIFY(key.open(QIODevice::ReadOnly));
        QSslConfiguration configuration;
        configuration.setProtocol(QSsl::TlsV1_0OrLater);
        // OpenSSL's security level 0 admits the old protocol versions that higher levels refuse.
        configuration.setBackendConfigurationOption("CipherString", QByteArray("DEFAULT@SECLEVEL=0"));
        configuration.setCaCertificates(certificates("SSLKeys/ca_cert.pem"));
        configuration.setLocalCertificate(certificates("SSLKeys/client_cert.pem").front());
        configuration.setPrivateKey(QSslKey(&key, QSsl::Rsa));
        socket.setSslConfiguration(configuration);
        // The certificate is checked against this name, not against the address that the socket
        // connects to.
        socket.setPeerVerifyName(QStringLiteral("Instrument"));
        socket.connectToHostEncrypted(instrument.name(), 5203);
        QVERIFY2(socket.waitForEncrypted(), qPrintable(socket.errorString()));
    }

private slots:
    void initTestCase()
    {
        writeTestCertificates(folder.path());
        // The values count up and wrap at 256, so byte 300 is 0x2C. A block taken from a slightly
        // wrong offset would not match.
        for (int i = 0; i < 1100; ++i)
            trend.append(static_cast<char>(i));
        trendFile = folder.filePath(QStringLiteral("Trend.zip"));
        writeBytesToFile(trendFile, trend);
    }

    // The first request for a file (73 01) gets no answer, and the file is announced with the
    // second poll (11) after it. Later requests are answered directly, until 73 0B tells that no
    // file is left. The blocks are asked for by offset: 00 00 04 00 is 1024, where the second one
    // begins.
    void monitorsReadInSessions()
    {
        // Both options offer the same content; the prefix "b=" sets the name under which the
        // second one is announced.
        SimulatedInstrument instrument(
            {"--certificates", folder.path(), "--file", trendFile, "--file", "b=" + trendFile});
        QSslSocket socket;
        connectTo(socket, instrument);
        const std::vector<Step> steps{
            {"C3 01 10 10 C6", hexBytes("C3 05 10 00 00 10 37 57 C6")},
            {"C3 02 20 29 49 C6",
             hexBytes("C3 23 20 29 56 31 2E 30 2E 30 2E 30 00 00 00 00 02 00 00 00 12 D6 87") +
                 QByteArray(14, '\0') + hexBytes("5B C6")},
            {"C3 01 46 46 C6", monitorFrame("48", QByteArray("America/Los_Angeles").leftJustified(80, '\0'))},
            {"C3 08 2B 02 10 37 00 00 00 00 74 C6", hexBytes("C3 08 2B 01 10 37 00 00 00 10 83 C6")},
            {"C3 02 20 4E 6E C6",
             hexBytes(
                 "C3 25 20 4E 56 32 2E 30 00 00 00 00 00 00 00 00 03 00 00 00 00 00 2A 01 01 00 00 00 00 "
                 "5A 4D 30 30 30 30 30 30 34 32 B0 C6")},
            {"C3 04 73 03 05 02 7D C6", hexBytes("C3 05 73 04 01 05 02 7F C6")},
            {"C3 03 73 01 01 75 C6"},
            {"C3 01 11 11 C6", hexBytes("C3 01 01 01 C6")},
            {"C3 01 11 11 C6",
             hexBytes("C3 01 01 01 C6") + monitorFrame("73 02 01 00 00 00 04 4C", "Trend.zip")},
            {"C3 07 73 05 01 00 00 00 00 79 C6", monitorFrame("73 06 01 00", trend.left(1024))},
            {"C3 07 73 05 01 00 00 04 00 7D C6", monitorFrame("73 08 01 00", trend.mid(1024))},
            {"C3 03 73 01 01 75 C6", monitorFrame("73 02 01 00 00 00 04 4C", "b")},
            {"C3 03 73 01 01 75 C6", hexBytes("C3 05 73 0B 04 01 00 83 C6")},
            {"C3 03 73 09 01 7D C6", hexBytes("C3 03 73 0A 01 7E C6")},
            {"C3 04 73 03 09 01 80 C6", hexBytes("C3 05 73 04 02 09 01 83 C6")},
            {"C3 03 73 01 02 76 C6", monitorFrame("73 02 02 00 00 00 01 96", "ADTPolicy.json")},
        };
        QCOMPARE(firstWrongAnswer(socket, steps), QString());
        socket.close();
        QCOMPARE(instrument.nextConversation(), requestsOf(steps));
    }

    // Without sessions, each 71 02 is silent and its result comes with the next poll: first the
    // announcement, in which the size follows the name, and then 02 0B when no file is left. The
    // 2B request that the other monitor accepts is refused here.
    void olderMonitorsAnnounceEveryFile()
    {
        SimulatedInstrument instrument({"--instrument", "Corvin-4", "--file", trendFile});
        const std::vector<Step> steps{
            {"C3 01 10 10 C6", hexBytes("C3 05 10 00 00 10 27 47 C6")},
            {"C3 08 2B 02 10 37 00 00 00 00 74 C6", hexBytes("C3 02 02 02 04 C6")},
            {"C3 02 71 03 74 C6", hexBytes("C3 07 71 03 05 00 00 10 07 90 C6")},
            {"C3 02 71 02 73 C6"},
            {"C3 01 11 11 C6",
             hexBytes("C3 01 01 01 C6") + monitorFrame("71 00 00", "Trend.zip" + hexBytes("00 00 04 4C"))},
            {"C3 07 71 01 00 00 00 00 00 72 C6", monitorFrame("71 01 00", trend.left(1024))},
            {"C3 07 71 01 00 00 00 04 00 76 C6", monitorFrame("71 02 00", trend.mid(1024))},
            {"C3 02 71 02 73 C6"},
            {"C3 01 11 11 C6", hexBytes("C3 01 01 01 C6 C3 02 02 0B 0D C6")}};
        QTcpSocket socket;
        socket.connectToHost(instrument.name(), 5202);
        QCOMPARE(firstWrongAnswer(socket, steps), QString());
    }

    // The acknowledgement of the new rate still comes at 9600 baud, and from then on the
    // instrument understands 230400 alone. A 56 request fetches the following block, and once the
    // 1100 bytes are through it gets a mere acknowledgement.
    void handheldsChangeTheirRate()
    {
        SimulatedInstrument instrument(
            {"--instrument", "VeltoK", "--dump", trendFile, "--block-size", "1000"});
        const QByteArray ack = hexBytes("A1 01 01 01 AF");
        const std::vector<Step> before{{"A1 02 23 06 29 AF", ack},
                                       {"A1 01 58 58 AF"}}; // the second at 9600 still
        const std::vector<Step> after{
            {"A1 03 F0 07 02 F9 AF", hexBytes("A1 0D F0 07 01 31 32 33 34 35 36 37 00 00 00 64 AF")},
            {"A1 01 58 58 AF", hexBytes("A1 02 58 04 5C AF")},
            {"A1 01 53 53 AF", hexBytes("A1 05 53 00 00 04 4C A3 AF")},
            {"A1 01 54 54 AF", QZ_CODEC.build(0x54, trend.left(1000))},
            {"A1 01 56 56 AF", QZ_CODEC.build(0x56, trend.mid(1000))},
            {"A1 01 56 56 AF", ack},
            {"A1 02 23 00 23 AF", ack}};
        // The second round passes only if the instrument is back at 9600 baud after the first.
        for (int download = 0; download < 2; ++download) {
            QSerialPort port(instrument.name());
            QVERIFY(port.open(QIODevice::ReadWrite));
            port.setBaudRate(9600);
            QCOMPARE(firstWrongAnswer(port, before), QString());
            port.setBaudRate(230400);
            QCOMPARE(firstWrongAnswer(port, after), QString());
            port.close();
            const QStringList heard = instrument.nextConversation();
            // The second request was sent at the old rate, so the log has garbage in its place,
            // before the change of rate on the port.
            QCOMPARE(heard.mid(0, 4),
                     (QStringList{"9600 baud", "A1 02 23 06 29 AF",
                                  "garbage: the instrument listens at 230400", "230400 baud"}));
            QCOMPARE(heard.last(), QStringLiteral("A1 02 23 00 23 AF"));
        }
    }

    void misbehavesAsTold()
    {
        // For the second 11 of a connection the script gives the usual acknowledgement, the bare
        // bytes C3 01, a pause, a whole frame around 02 0B, and then hangs up. Other polls are
        // acknowledged twice, and 10 is met with silence.
        SimulatedInstrument instrument({"--answer", "11#2=first C3 01 20ms [02 0B] cut", "--answer",
                                        "11=usual usual", "--answer", "10="});
        const std::vector<Step> steps{{"C3 01 10 10 C6"},
                                      {"C3 01 11 11 C6", hexBytes("C3 01 01 01 C6 C3 01 01 01 C6")},
                                      {"C3 01 11 11 C6", hexBytes("C3 01 01 01 C6 C3 01 C3 02 02 0B 0D C6")}};
        // The count behind "#2" starts anew with each connection, so both rounds must go alike.
        for (int connection = 0; connection < 2; ++connection) {
            QTcpSocket socket;
            socket.connectToHost(instrument.name(), 5202);
            // These bytes are no frame. They get no answer, yet they appear as an entry of their
            // own in the log.
            socket.write("KWSPT");
            QCOMPARE(firstWrongAnswer(socket, steps), QString());
            // The instrument may have hung up already, and waitForDisconnected would then return
            // false, so the state is looked at first.
            QVERIFY(socket.state() == QAbstractSocket::UnconnectedState || socket.waitForDisconnected());
            QCOMPARE(instrument.nextConversation(),
                     (QStringList{"KWSPT", "C3 01 10 10 C6", "C3 01 11 11 C6", "C3 01 11 11 C6"}));
        }
    }
};

QTEST_GUILESS_MAIN(SimulatedInstrumentTest)
#include "SimulatedInstrumentTest.moc"
