/*
 * Carries bytes to and from an instrument over a QSerialPort, with waits that end on success, on a
 * port error or after a time limit. connectionOpen() comes first and, where needed, sends the
 * commands that open the way to the instrument. Each write() notes when its bytes should have left
 * the line, and closing the port or changing its rate waits for that moment. Port errors become
 * TransportErrors, most with a hint for the user.
 */
#include "instruments/SerialConnection.h"

#include <QDeadlineTimer>
#include <QDir>
#include <QSerialPortInfo>
#include <thread>

namespace {

// What connects the port of an instrument with the board that answers. It is needed at this rate alone.
constexpr int PASS_THROUGH_BAUD_RATE = 57'600;
constexpr const char *PASS_THROUGH_COMMANDS[] = {"KWSPT", "QZPT"};

constexpr std::chrono::milliseconds LEAVING_LIMIT{500};
constexpr std::chrono::milliseconds ADAPTER_DELAY{20}; // USB adapters send a little later
constexpr int BITS_PER_BYTE = 10;                      // with its start and stop bit

} // namespace

SerialConnection::SerialConnection(std::stop_token stop, const ProtocolTimings &timings, const QString &port,
                                   int baudRate)
    : BaseConnection(std::move(stop), timings.serialTimeout), m_passThrough(timings.passThrough)
{
    m_port.setPortName(port);
    m_port.setBaudRate(baudRate); // the rest is as instruments want it: 8 data bits, no parity, 1 stop bit
}

SerialConnection::~SerialConnection()
{
    if (!m_port.isOpen())
        return;
    // The port closes when m_port is destroyed, after this body, so the wait has to come first.
    letLastBytesLeave();
    qInfo("Serial connection closed.");
}

void SerialConnection::connectionOpen(const Instrument &instrument)
{
    throwIfCanceled();
    if (!m_port.open(QIODevice::ReadWrite)) {
        throw TransportError(TransportErrorKind::ConnectionError,
                             "Serial connection Error : " + m_port.errorString().toStdString(), closedHint());
    }
    // Some adapters live on these lines. Linux raises them by itself, and pseudo-terminals have none.
    m_port.setDataTerminalReady(true);
    m_port.setRequestToSend(true);
    // Setting the lines may have failed on a port without them. hasFailed() would take that old
    // error for a failure of the first transfer.
    m_port.clearError();
    qInfo("Serial connection opened (port: %s, baud rate: %d)", qUtf8Printable(m_port.portName()),
          baudRate());

    if (baudRate() != PASS_THROUGH_BAUD_RATE || !instrument.needsPassThrough)
        return;
    // The commands go out in this order, each with its own pause: with the default timing, opening
    // takes at least half a second longer.
    for (const char *command : PASS_THROUGH_COMMANDS) {
        send(command);
        pause(m_passThrough);
    }
}

// Returns once the port object has handed over all bytes, which can be before they are on the
// line; m_lastBytesLeave covers the rest.
void SerialConnection::send(const QByteArray &bytes)
{
    throwIfCanceled();
    const auto isSent = [this] { return m_port.bytesToWrite() == 0; };
    // The wait also ends on a port error, so isSent() is asked once more to tell the two apart.
    if (!write(bytes) || !waitUntil([&] { return isSent() || hasFailed(); }, timeout()) || !isSent()) {
        qWarning("Serial Write Error : %s", qUtf8Printable(m_port.errorString()));
        throw TransportError(TransportErrorKind::ConnectionTimeOutError, "Serial Write Error");
    }
    qDebug("sent : %d bytes", bytes.size());
}

std::optional<QByteArray> SerialConnection::recv(Duration timeout)
{
    const auto hasBytes = [this] { return m_port.bytesAvailable() > 0; };
    waitUntil([&] { return hasBytes() || hasFailed(); }, timeout);
    // Bytes come before errors: what arrived before a failure is still delivered, and a later call
    // without bytes throws. Silence on a working port is no error and returns nothing.
    if (hasBytes()) {
        QByteArray bytes = m_port.readAll();
        qDebug("Received : %d bytes", bytes.size());
        return bytes;
    }
    if (hasFailed()) {
        qWarning("Serial Receive Error : %s", qUtf8Printable(m_port.errorString()));
        throw TransportError(TransportErrorKind::ConnectionError, "Serial Receive Error",
                             QStringLiteral("%1 reports: %2.").arg(m_port.portName(), m_port.errorString()));
    }
    return std::nullopt;
}

QString SerialConnection::silenceHint() const
{
    return QStringLiteral("%1 did not answer. Is this the right COM port, is %2 the baud rate of the device, "
                          "and is the device switched on and connected?")
        .arg(m_port.portName())
        .arg(baudRate());
}

QString SerialConnection::noiseHint() const
{
    return QStringLiteral("What comes from %1 cannot be read. Is this the right COM port, and is %2 the baud "
                          "rate of the device?")
        .arg(m_port.portName())
        .arg(baudRate());
}

// Works from the error that open() left behind, so nothing may clear it before. Only a
// PermissionError gets past the first two checks; on Unix, a device file that the user may write
// to then means that the port is taken.
QString SerialConnection::closedHint() const
{
    const QString name = m_port.portName();
    if (m_port.error() == QSerialPort::DeviceNotFoundError)
        return QStringLiteral("This computer has no port %1 now. Is its adapter plugged in?").arg(name);
    if (m_port.error() != QSerialPort::PermissionError)
        return QStringLiteral("%1 cannot be opened: %2.").arg(name, m_port.errorString());
#ifdef Q_OS_UNIX
    if (!QFileInfo(QDir(QStringLiteral("/dev")).filePath(name)).isWritable())
        return QStringLiteral("You have no right to use %1 on this computer.").arg(name);
#endif
    return QStringLiteral("Another program uses %1. Close it there, and import again.").arg(name);
}

void SerialConnection::reconfigureBaudRate(int baudRate)
{
    qInfo("Reconfiguring SerialConnection BaudRate to %d", baudRate);
    // The order matters: bytes still on their way need the old rate, and m_lastBytesLeave was
    // computed with it.
    letLastBytesLeave();
    if (!m_port.setBaudRate(baudRate))
        throw TransportError(TransportErrorKind::ConnectionError, "Cannot configure port.");
    // Empties the buffers in both directions, because bytes received at the old rate would be
    // misread as part of the next answer.
    m_port.clear();
    m_port.clearError(); // not every port can forget
}

// Unlike send(), it does not ask for a stop request and ignores a failed write. It ends when the
// buffer is empty, a wait fails or the limit is over; the destructor or a change of rate then
// waits for the line.
void SerialConnection::sendFarewell(const QByteArray &bytes)
{
    write(bytes);
    const QDeadlineTimer deadline(LEAVING_LIMIT);
    while (m_port.bytesToWrite() > 0 &&
           m_port.waitForBytesWritten(static_cast<int>(deadline.remainingTime()))) {
    }
}

bool SerialConnection::write(const QByteArray &bytes)
{
    if (m_port.write(bytes) != bytes.size())
        return false;
    // 96 bytes at 9600 baud are 960 bits and take 100 ms; with the adapter's delay they count as
    // gone after 120 ms.
    const std::chrono::milliseconds onTheLine(qint64(1000) * BITS_PER_BYTE * bytes.size() / baudRate());
    m_lastBytesLeave = std::chrono::steady_clock::now() + onTheLine + ADAPTER_DELAY;
    return true;
}

void SerialConnection::letLastBytesLeave() const
{
    // Before the first write the time point is the clock's epoch, so this returns at once. The
    // limit keeps a long write at a low rate from holding up the caller.
    std::this_thread::sleep_until(
        std::min(m_lastBytesLeave, std::chrono::steady_clock::now() + LEAVING_LIMIT));
}

bool SerialConnection::hasFailed() const
{
    // The port keeps its last error until clearError(), so one failure also ends the waits that
    // follow.
    return m_port.error() != QSerialPort::NoError;
}

QStringList enumerateSerialPorts()
{
    QStringList names;
    for (const QSerialPortInfo &port : QSerialPortInfo::availablePorts())
        names.append(port.portName());
    return names;
}
