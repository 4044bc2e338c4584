/*
 * Runs TcpConnection against servers on a loopback address and checks what it carries, whom it
 * refuses and how its waits end. The connection works on a worker thread, while PlayedInstrument
 * answers from the event loop of the test's thread, which runOnWorker keeps turning. The working
 * directory is shared state: the program reads its keys from SSLKeys there, so initTestCase must
 * enter and fill it first, and a test that moves a key has to put it back.
 */
#include "instruments/TcpConnection.h"
#include "foundation/FileHelper.h"
#include "support/Endings.h"
#include "support/TestCertificates.h"

#include <QSslKey>
#include <QTcpServer>
#include <QTemporaryDir>
#include <QtTest>
#ifdef Q_OS_UNIX
#include <sys/socket.h>
#endif

// QFETCH and addColumn can carry these types only once they are known to the meta-type system.
Q_DECLARE_METATYPE(QSsl::SslProtocol)
Q_DECLARE_METATYPE(TestKeys)
Q_DECLARE_METATYPE(std::optional<TransportErrorKind>)

using enum TransportErrorKind;
using namespace std::chrono_literals;

namespace {

// The ports are fixed, so every run of this test takes a loopback address of its own.
const QString ADDRESS =
    QHostAddress(0x7F400000U + static_cast<quint32>(QCoreApplication::applicationPid() % 0x400000))
        .toString();
// TcpConnection is told an address and whether to be secure, but no port, so these two must equal
// the ports it chooses itself.
constexpr quint16 PLAIN_PORT = 5202;
constexpr quint16 TLS_PORT = 5203;

// Answers the first bytes with "two parts", and hangs up.
class PlayedInstrument : public QTcpServer {
public:
    // Counted when a connection is accepted, before any handshake, so it also shows clients that
    // gave up during encryption.
    int connections = 0;
    // Holds what arrived as readable data; on an encrypted line the handshake itself adds nothing.
    QByteArray received;

    explicit PlayedInstrument(quint16 port)
    {
        if (!listen(QHostAddress(ADDRESS), port))
            throw std::runtime_error(errorString().toStdString());
    }

    // Shows the certificate of the folder, and demands the program's own.
    void encrypt(const QDir &folder, QSsl::SslProtocol protocol = QSsl::TlsV1_0OrLater)
    {
        const QByteArray key = readBytesFromFile(folder.filePath("server_key.pem"));
        // The key file may be of either kind. Reading an EC key as RSA gives a null key, and then
        // it is read again as EC.
        const QSslKey rsaKey(key, QSsl::Rsa);
        m_tls.emplace();
        m_tls->setPrivateKey(rsaKey.isNull() ? QSslKey(key, QSsl::Ec) : rsaKey);
        m_tls->setLocalCertificateChain(QSslCertificate::fromPath(folder.filePath("server_cert.pem")));
        // Taken from the working directory and not from the given folder: even an instrument with
        // foreign certificates accepts the program's own, so a refusal must come from the program.
        m_tls->setCaCertificates(QSslCertificate::fromPath("SSLKeys/ca_cert.pem"));
        // By default a server socket asks for the client's certificate but goes on without one.
        m_tls->setPeerVerifyMode(QSslSocket::VerifyPeer);
        m_tls->setProtocol(protocol);
        m_tls->setBackendConfigurationOption("CipherString", QByteArray("DEFAULT@SECLEVEL=0"));
    }

protected:
    void incomingConnection(qintptr handle) override
    {
        ++connections;
        auto *socket = new QSslSocket(this);
        // The socket must own the connection before encryption can start on it. As a child of the
        // server it is destroyed with it.
        socket->setSocketDescriptor(handle);
        connect(socket, &QIODevice::readyRead, this, [this, socket] {
            received += socket->readAll();
            socket->write("two ");
            // Flushing between the writes lets the answer travel in two pieces, so a reader that
            // stops after one recv may miss the second.
            socket->flush();
            socket->write("parts");
            // What is still waiting to be written goes out before the socket closes.
            socket->disconnectFromHost();
        });
        if (m_tls) {
            socket->setSslConfiguration(*m_tls);
            socket->startServerEncryption();
        }
    }

private:
    // Empty for a plain server; encrypt must be called before the first client connects.
    std::optional<QSslConfiguration> m_tls;
};

// On a thread of its own, as downloads do, while the instrument answers on this one.
template <class Work> void runOnWorker(Work work)
{
    // Without the explicit policy, std::async could defer the work until get(), and the loop below
    // would never see it ready.
    auto done = std::async(std::launch::async, work);
    // Waiting in get() at once would stop the event loop, and the server on this thread could
    // neither accept nor answer.
    while (done.wait_for(0s) != std::future_status::ready)
        QTest::qWait(1);
    // Rethrows here what the work has thrown on its thread.
    done.get();
}

} // namespace

class TcpConnectionTest : public QObject {
    Q_OBJECT

    // The working directory, where the program looks for its keys.
    QTemporaryDir m_folder;

private slots:
    void initTestCase()
    {
        QDir::setCurrent(m_folder.path());
        writeTestCertificates(m_folder.path(), TestKeys::EC);
    }

    void carriesBytes_data()
    {
        QTest::addColumn<bool>("isSecure");
        QTest::addColumn<TestKeys>("keys");
        QTest::addColumn<QSsl::SslProtocol>("protocol");
        // The plain row never encrypts, so its keys and protocol are not used.
        QTest::newRow("plain") << false << TestKeys::EC << QSsl::UnknownProtocol;
        QTest::newRow("newest TLS") << true << TestKeys::EC << QSsl::TlsV1_0OrLater;
        QTest::newRow("oldest TLS") << true << TestKeys::RSA << QSsl::TlsV1_0;
    }
    void carriesBytes()
    {
        QFETCH(bool, isSecure);
        QFETCH(TestKeys, keys);
        QFETCH(QSsl::SslProtocol, protocol);
        PlayedInstrument instrument(isSecure ? TLS_PORT : PLAIN_PORT);
        if (isSecure) {
            // The folder serves both sides: the server takes its own pair from it and the program
            // reads SSLKeys below it. Both are rewritten together, so that they belong to the same
            // authority.
            writeTestCertificates(m_folder.path(), keys);
            instrument.encrypt(m_folder.path(), protocol);
        }

        runOnWorker([&] {
            TcpConnection connection({}, {}, ADDRESS, isSecure);
            connection.connectionOpen({});
            connection.send("question");
            // All that came before the end of the connection is read first.
            QByteArray answer;
            // The loop has no end of its own: it runs until recv throws because the other side has
            // hung up. Were nothing to arrive for 5 s, value() would throw on the empty result,
            // which is no TransportError.
            const auto error = errorKind<TransportError>([&] {
                for (;;)
                    answer += connection.recv(5s).value();
            });
            QCOMPARE(answer, QByteArray("two parts"));
            QVERIFY(error == ConnectionInterrupted);
            QVERIFY(errorKind<TransportError>([&] { connection.send("more"); }));
        });
        // The worker has finished by now, so the bytes can be compared without a lock.
        QCOMPARE(instrument.received, QByteArray("question"));
    }

    // The instrument has certificates from another authority. The connection count shows that it
    // was reached, and the empty received that nothing was sent to it, not even by a send after
    // the failed opening.
    void tellsNothingToStrangers()
    {
        const QTemporaryDir stranger;
        writeTestCertificates(stranger.path(), TestKeys::EC);
        PlayedInstrument instrument(TLS_PORT);
        instrument.encrypt(stranger.path());
        runOnWorker([] {
            TcpConnection connection({}, {}, ADDRESS, true);
            QVERIFY(errorKind<TransportError>([&] { connection.connectionOpen({}); }) == ConnectionError);
            QVERIFY(errorKind<TransportError>([&] { connection.send("question"); }));
        });
        QCOMPARE(instrument.connections, 1);
        QCOMPARE(instrument.received, QByteArray());
    }

    void needsItsKeysToConnect_data()
    {
        QTest::addColumn<QString>("missing");
        for (const char *name : {"client_key.pem", "client_cert.pem", "ca_cert.pem"})
            QTest::newRow(name) << QString("SSLKeys/") + name;
    }
    void needsItsKeysToConnect()
    {
        QFETCH(QString, missing);
        PlayedInstrument instrument(TLS_PORT);
        // The path is relative to the working directory. A check that fails in the worker returns
        // from the lambda alone, so the file is still put back below.
        QVERIFY(QFile::rename(missing, "elsewhere"));
        runOnWorker([] {
            TcpConnection connection({}, {}, ADDRESS, true);
            QVERIFY(errorKind<TransportError>([&] { connection.connectionOpen({}); }) == ConnectionError);
        });
        QVERIFY(QFile::rename("elsewhere", missing));
        // Gives the server a chance to accept a connection that was made after all; without it the
        // count could be 0 merely because no event was handled.
        QTest::qWait(10);
        QCOMPARE(instrument.connections, 0);
    }

    // Every wait ends when its time is over and, long before, when a stop is requested.
    void endsEveryWait_data()
    {
        QTest::addColumn<QString>("wait");
        // Empty where running out of time is no error: recv then returns an empty optional.
        QTest::addColumn<std::optional<TransportErrorKind>>("timeOut");
#ifdef Q_OS_UNIX
        QTest::newRow("connect") << "connect" << std::optional(ConnectionError);
#endif
        // The system completes the TCP connection, but nobody answers the TLS greeting.
        QTest::newRow("handshake") << "handshake" << std::optional(ConnectionError);
        QTest::newRow("send") << "send" << std::optional(ConnectionTimeOutError);
        QTest::newRow("receive") << "receive" << std::optional<TransportErrorKind>(); // no error
    }
    void endsEveryWait()
    {
        QFETCH(QString, wait);
        QFETCH(std::optional<TransportErrorKind>, timeOut);
        // The system takes connections for it, and nobody reads.
        QTcpServer silent;
        QVERIFY(silent.listen(QHostAddress(ADDRESS), wait == "handshake" ? TLS_PORT : PLAIN_PORT));
        // Connections stay in the system's queue, where they count as established for the client
        // although no one takes them.
        silent.pauseAccepting();
        QTcpSocket other;
#ifdef Q_OS_UNIX
        // Calling listen again with a backlog of 0 shrinks the queue, and the other socket fills
        // it. The next attempt to connect then gets no reply and has to wait.
        if (wait == "connect") { // there is room for one alone
            QCOMPARE(::listen(static_cast<int>(silent.socketDescriptor()), 0), 0);
            other.connectToHost(ADDRESS, PLAIN_PORT);
            QVERIFY(other.waitForConnected());
        }
#endif
        const auto errorWithin = [&](std::chrono::milliseconds limit, std::stop_token stop) {
            TcpConnection connection(std::move(stop), {.tcpTimeout = limit}, ADDRESS, wait == "handshake");
            return errorKind<TransportError>([&] {
                connection.connectionOpen({});
                // 30 million bytes are more than the system buffers for a peer that does not read,
                // so send has to wait.
                if (wait == "send")
                    connection.send(QByteArray(30'000'000, 'x'));
                QVERIFY(!connection.recv(limit));
            });
        };
        runOnWorker([&] {
            QVERIFY(errorWithin(100ms, {}) == timeOut);

            std::stop_source stop;
            const auto stopping = stopSoon(stop);
            QElapsedTimer timer;
            timer.start();
            // The limit of a minute lies far beyond the 5 s allowed below, so a timely end can
            // only come from the stop request.
            QVERIFY(errorWithin(1min, stop.get_token()) == ConnectionCanceled);
            QVERIFY(timer.elapsed() < 5'000);
        });
    }
};

QTEST_GUILESS_MAIN(TcpConnectionTest)
#include "TcpConnectionTest.moc"
