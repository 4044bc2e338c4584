// Why an import failed, as people read it below the code: what they do next depends on it.
#include "Downloads.h"
#include "foundation/FileHelper.h"
#include "support/TestCertificates.h"

#include <QSerialPort>
#include <QtTest>

namespace {

enum class Way { Network, SecureNetwork, SerialPort };

// Where the program finds its keys.
enum class Keys { None, OfTheDevice, OfAnother, OfAnotherAuthority };

// The defaults describe an Arbel in a plain network, with matching keys, so a row names just what
// differs from that.
struct Attempt {
    QStringList arguments{}; // of the simulated instrument, which is an Arbel
    // What the user has chosen. It may differ from what is simulated: the row "another device"
    // depends on that.
    const char *selected = "Arbel";
    Way way = Way::Network;
    Keys keys = Keys::OfTheDevice;
    // Makes the test open the port itself before the download tries to.
    bool isPortBusy = false;
};

} // namespace
Q_DECLARE_METATYPE(Attempt)

class FailureHintsTest : public QObject {
    Q_OBJECT

private slots:
    // Writes three sets of keys, then gives the third the client key and certificate of the first.
    // A program that runs with the third set can show the device the right keys, but holds another
    // ca_cert.pem and so cannot trust the certificate of the device. Without the copy, that row
    // could fail because of the client's keys instead.
    void initTestCase()
    {
        writeTestCertificates(m_device.path());
        writeTestCertificates(m_another.path());
        writeTestCertificates(m_anotherAuthority.path());
        for (const char *file : {"client_key.pem", "client_cert.pem"}) {
            const QString path = QStringLiteral("/SSLKeys/") + QLatin1String(file);
            writeBytesToFile(m_anotherAuthority.path() + path, readBytesFromFile(m_device.path() + path));
        }
    }

    void tellsWhatWasSeen_data()
    {
        QTest::addColumn<Attempt>("attempt");
        QTest::addColumn<int>("code");
        QTest::addColumn<QString>("hint"); // %1 is the address or port
        const auto row = [](const char *name, const Attempt &attempt, int code, const char *hint) {
            QTest::newRow(name) << attempt << code << QString::fromUtf8(hint);
        };
        // The simulated instrument uses the first set of keys. Each row decides with Keys whether
        // the program's set fits.
        const QStringList secure{"--certificates", m_device.path()};
        const QStringList serial{"--serial"};
        const QStringList handheld{"--instrument", "VeltoK"};

        // The program runs in an empty folder here, so the hint must name the place where the keys
        // are looked for.
        row("no keys", {.way = Way::SecureNetwork, .keys = Keys::None}, 400,
            "The device was not asked: \"secure connection\" is chosen, but its keys are missing or damaged. "
            "client_key.pem, client_cert.pem, ca_cert.pem should be in %2.");
        row("a plain device", {.way = Way::SecureNetwork}, 400,
            "%1 refused the connection. Is this the right IP address, and is \"secure connection\" set as on "
            "the device?");
        row("a stranger's device", {.arguments = secure, .way = Way::SecureNetwork, .keys = Keys::OfAnother},
            400,
            "%1 answered, but made no secure connection. Is this the right IP address, and does the device "
            "accept the keys of this program?");
        row("a device that the program does not trust",
            {.arguments = secure, .way = Way::SecureNetwork, .keys = Keys::OfAnotherAuthority}, 400,
            "%1 answered, but its certificate is not trusted: The root certificate of the certificate chain "
            "is self-signed, and untrusted.");
        // Command 10 is the first request of a conversation, and here it gets an empty answer. The
        // connection stands, so the hint may not say that it was refused.
        row("silent in the network", {.arguments = {"--answer", "10="}}, 408,
            "%1 took the connection, but did not answer. Is this the IP address of the device?");
        // None of these three bytes is C3, with which a frame starts, so something arrives but no
        // frame can be found in it.
        row("something else in the network", {.arguments = {"--answer", "10=41 42 43"}}, 408,
            "What %1 sends cannot be read. Is this the IP address of the device?");
        row("gone at once", {.arguments = {"--answer", "10=cut"}}, 408,
            "The connection to %1 ended: The remote host closed the connection.");

        // The 9600 is fixed in the text because the test opens each serial port at that rate.
        // Change both together.
        constexpr char SILENT[] =
            "%1 did not answer. Is this the right COM port, is 9600 the baud rate of the device, and is the "
            "device switched on and connected?";
        row("silent", {.arguments = serial + QStringList{"--answer", "10="}, .way = Way::SerialPort}, 408,
            SILENT);
        // The handheld talks at 19200 and the program at 9600. The two do not understand each
        // other, and the hint is the same as for silence, since it asks about the baud rate too.
        row("silent handheld",
            {.arguments = handheld + QStringList{"--baud-rate", "19200"},
             .selected = "VeltoK",
             .way = Way::SerialPort},
            408, SILENT);
        row("noise", {.arguments = serial + QStringList{"--answer", "10=41 42 43"}, .way = Way::SerialPort},
            408,
            "What comes from %1 cannot be read. Is this the right COM port, and is 9600 the baud rate of the "
            "device?");
        row("busy port", {.arguments = serial, .way = Way::SerialPort, .isPortBusy = true}, 400,
            "Another program uses %1. Close it there, and import again.");

        row("another device", {.selected = "Corvin-4"}, 500, "The device that answered is an Ostrana Arbel.");
        // The status 04 in answer to the first file request. After a file the same reply ends the
        // list; with no file before it, it means an empty instrument, which is code 200 and no
        // failure.
        row("nothing recorded", {.arguments = {"--answer", "73 01=[73 0B 04 01 00]"}}, 200,
            "The device answered that it has no recording.");
        // Older instruments have no status message. They acknowledge the sign of life, command 11,
        // and then refuse with 02 0B.
        row("nothing recorded by an old one",
            {.arguments = {"--revision", "1027", "--answer", "11=[01] [02 0B]"}}, 200,
            "The device answered that it has no recording.");
        row("nothing recorded by a handheld",
            {.arguments = handheld + QStringList{"--dump", "/dev/null"},
             .selected = "VeltoK",
             .way = Way::SerialPort},
            200, "The device answered that it has no recording.");
        // A text file in place of the archive. The transfer itself succeeds, and the content is
        // what must be noticed.
        row("damaged archive", {.arguments = {"--file", "/etc/hostname"}}, 400,
            "The device answered, but sent a damaged file. Please import once more.");
        // The status comes in answer to the opening of a session, command 73 03, and the hint must
        // pass on its meaning, here for 07.
        row("reported", {.arguments = {"--answer", "73 03=[73 0B 07 00 00]"}}, 408,
            "The device reports: Operation in Progress.");
    }
    void tellsWhatWasSeen()
    {
        QFETCH(Attempt, attempt);
        QFETCH(QString, hint);
        const QTemporaryDir folder;
        // The keys are looked for in SSLKeys below the current folder, so this must come before
        // the download. It holds for the whole process, and so also for the path that replaces %2
        // below.
        QVERIFY(QDir::setCurrent(folderOf(attempt.keys)));
        const SimulatedInstrument instrument(attempt.arguments);
        QSerialPort other(instrument.name());
        // The port is opened just in the row that wants it busy; otherwise the condition is
        // already true and open() is not called.
        QVERIFY(!attempt.isPortBusy || other.open(QIODevice::ReadWrite));

        ProtocolTimings timings = QUICK;
        // Rows in which nobody answers wait for these limits to run out, so they are kept short.
        timings.tcpTimeout = timings.serialTimeout = timings.handheldTimeout = 300ms;
        const QString name = QLatin1String(attempt.selected);
        const DownloadResult result = downloadTrend(
            attempt.way == Way::SerialPort ? serial(name, instrument, 9600)
                                           : network(name, instrument, attempt.way == Way::SecureNetwork),
            folder.filePath(QStringLiteral("data_transfers")), [](const auto &) {}, {}, timings);
        QTEST(result.status.value, "code");
        // Serial ports are shown to people without /dev/. Network addresses do not contain it and
        // stay as they are.
        const QString address = instrument.name().remove(QStringLiteral("/dev/"));
        hint.replace(QStringLiteral("%1"), address);
        hint.replace(QStringLiteral("%2"), QDir(QStringLiteral("SSLKeys")).absolutePath());
        // Not each result has a hint. Without one, the label of the status is what people read,
        // and it is compared instead.
        QCOMPARE(result.hint.isEmpty() ? result.status.label : result.hint, hint);
    }

    // Runs with the ordinary timings. The folder exists, so the place cannot be the reason for the
    // failure.
    void tellsThatThePortIsGone()
    {
        const ConnectionConfig config{SerialConfig{.port = QStringLiteral("COM7"), .baudRate = 9600}, {}};
        const DownloadResult result = downloadTrend(
            {QStringLiteral("Arbel"), ConnectionTypeEnum::Serial, {{QStringLiteral("Arbel"), config}}},
            m_device.path(), [](const auto &) {}, {});
        QCOMPARE(result.hint,
                 QStringLiteral("This computer has no port COM7 now. Is its adapter plugged in?"));
    }

private:
    QString folderOf(Keys keys) const
    {
        switch (keys) {
        case Keys::OfTheDevice:
            return m_device.path();
        case Keys::OfAnother:
            return m_another.path();
        case Keys::OfAnotherAuthority:
            return m_anotherAuthority.path();
        // Keys::None ends here, in the folder that stays empty.
        default:
            return m_empty.path();
        }
    }

    // The folders are members and not locals because the keys in them must last from initTestCase
    // to the last row.
    QTemporaryDir m_empty;
    QTemporaryDir m_device;
    QTemporaryDir m_another;
    QTemporaryDir m_anotherAuthority;
};

QTEST_GUILESS_MAIN(FailureHintsTest)
#include "FailureHintsTest.moc"
