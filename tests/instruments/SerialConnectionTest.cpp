/*
 * Runs SerialConnection against a pseudo-terminal, with the test holding the instrument's end and
 * the connection opening the other by name. It covers plain traffic, a change of baud rate, ports
 * that are lost, missing or given no rate, and a stop request during each kind of wait. Where no
 * port can be simulated, an empty main keeps the program building and succeeding.
 */
#include "instruments/SerialConnection.h"
#include "support/Endings.h"

#include <QtTest>

#ifdef Q_OS_UNIX // elsewhere no port can be simulated

#include <fcntl.h>
#include <pty.h>
#include <termios.h>
#include <unistd.h>

using enum TransportErrorKind;
using namespace std::chrono_literals;

namespace {

// The instrument's end of a serial line.
class Line {
public:
    Line()
    {
        char name[64];
        if (openpty(&m_end, &m_held, name, nullptr, nullptr) != 0)
            throw std::runtime_error("No pseudo-terminal");
        // Raw mode keeps the terminal layer from echoing bytes or translating line ends, which
        // would alter the traffic.
        termios settings{};
        tcgetattr(m_held, &settings);
        cfmakeraw(&settings);
        tcsetattr(m_held, TCSANOW, &settings);
        // Lets read() return at once when nothing has come in, instead of blocking the test.
        fcntl(m_end, F_SETFL, O_NONBLOCK);
        m_port = name;
    }
    ~Line()
    {
        hangUp();
        ::close(m_held);
    }
    Line(const Line &) = delete;
    Line &operator=(const Line &) = delete;

    const QString &port() const { return m_port; }

    void hangUp()
    {
        if (m_end >= 0)
            ::close(m_end);
        // Makes a second call harmless, as when the destructor follows a test that hung up itself;
        // the old number might by then belong to another descriptor.
        m_end = -1;
    }

    void write(const QByteArray &bytes)
    {
        QCOMPARE(::write(m_end, bytes.data(), bytes.size()), bytes.size());
    }

    // What has come in.
    QByteArray read()
    {
        QByteArray bytes(4096, '\0');
        // A failed read, such as one with nothing waiting, returns -1 and becomes an empty array.
        bytes.truncate(std::max(0, static_cast<int>(::read(m_end, bytes.data(), bytes.size()))));
        return bytes;
    }

    // On Linux this end reports the settings of the port, so the rate chosen by the connection can
    // be seen here.
    speed_t speed() const
    {
        termios settings{};
        tcgetattr(m_end, &settings);
        return cfgetospeed(&settings);
    }

private:
    int m_end = -1;
    int m_held = -1; // keeps the port's name from other processes while its lock file may still stand
    QString m_port;
};

} // namespace

class SerialConnectionTest : public QObject {
    Q_OBJECT

private slots:
    void carriesBytes()
    {
        Line line;
        SerialConnection connection({}, {}, line.port(), 9600);
        connection.connectionOpen({});
        connection.send("question");
        QCOMPARE(line.read(), QByteArray("question"));
        line.write("answer");
        QCOMPARE(connection.recv(100ms).value(), QByteArray("answer"));

        // Sent before the change and still unread, these bytes must be dropped with it: the recv
        // below has to come back empty.
        line.write("at the former rate");
        connection.reconfigureBaudRate(230400);
        QCOMPARE(line.speed(), speed_t(B230400));
        QVERIFY(!connection.recv(100ms));
    }

    // As when someone pulls the adapter.
    void reportsALostPort()
    {
        Line line;
        SerialConnection connection({}, {.serialTimeout = 1min}, line.port(), 9600);
        connection.connectionOpen({});
        line.hangUp();
        QVERIFY(errorKind<TransportError>([&] { connection.recv(1min); }) == ConnectionError);
        // Sending on the lost port is reported as a timeout, unlike receiving.
        QVERIFY(errorKind<TransportError>([&] { connection.send("question"); }) == ConnectionTimeOutError);
        // Must not throw, even on a dead port; an exception here would fail the test. The same
        // goes for the port that was never opened.
        connection.sendFarewell("farewell");

        SerialConnection missing({}, {}, "/dev/no such port", 9600);
        QVERIFY(errorKind<TransportError>([&] { missing.connectionOpen({}); }) == ConnectionError);
        missing.sendFarewell("farewell");

        Line other;
        SerialConnection unset({}, {}, other.port(), 0);
        QVERIFY(errorKind<TransportError>([&] { unset.connectionOpen({}); }) == ConnectionError);
    }

    void endsEveryWaitAtAStop_data()
    {
        QTest::addColumn<QByteArray>("sent");
        QTest::addColumn<QString>("instrument");
        QTest::newRow("open") << QByteArray() << "Corvin-4"; // must be told first
        QTest::newRow("receive") << QByteArray() << "Arbel";
        QTest::newRow("send") << QByteArray(1'000'000, 'x') << "Arbel"; // nobody reads
    }
    void endsEveryWaitAtAStop()
    {
        QFETCH(QByteArray, sent);
        QFETCH(QString, instrument);
        Line line;
        std::stop_source stop;
        // Kept in a variable so that it lives until the test ends; an unnamed result would be
        // destroyed at once.
        const auto stopping = stopSoon(stop);
        QElapsedTimer timer;
        timer.start();
        {
            SerialConnection connection(stop.get_token(), {.serialTimeout = 1min, .passThrough = 1min},
                                        line.port(), 57600);
            // Whichever call blocks first in the row has to throw; the ones before it must pass.
            QVERIFY(errorKind<TransportError>([&] {
                        connection.connectionOpen(*findInstrument(instrument));
                        connection.send(sent);
                        connection.recv(1min);
                    }) == ConnectionCanceled);
            QVERIFY(errorKind<TransportError>([&] { connection.send("more"); }) == ConnectionCanceled);
            // The farewell is still sent after the stop, although ordinary sending is refused.
            connection.sendFarewell("farewell");
        }
        // Far below the one-minute timeouts, so it was the stop that ended the wait. The closing
        // of the connection is included in the time.
        QVERIFY(timer.elapsed() < 5'000);
        // After the large send the line is full of unread bytes and one read takes at most 4096,
        // so the farewell can't be looked for there.
        if (sent.isEmpty())
            QVERIFY(line.read().endsWith("farewell"));
    }
};

QTEST_GUILESS_MAIN(SerialConnectionTest)
#include "SerialConnectionTest.moc"

#else

int main() {}

#endif
