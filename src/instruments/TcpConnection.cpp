/*
 * Carries bytes to and from an instrument over a QSslSocket, plain or with TLS, each on its own
 * port. connectionOpen() checks the address, loads the keys if the connection is to be secure, and
 * waits first for the connection, then for the encryption. After that, send() and recv() wait
 * through waitFor(), which gives up early when the socket is disconnected. Failures while opening
 * go through throwNotOpened(), later ones through throwFailure(), so that each error has a fitting
 * text.
 */
#include "instruments/TcpConnection.h"

#include <QDir>
#include <QHostAddress>
#include <QNetworkProxy>
#include <QSslConfiguration>
#include <QSslKey>

namespace {

constexpr quint16 SECURE_PORT = 5203;
constexpr quint16 NON_SECURE_PORT = 5202;

// Why there is no connection to an address, as the user reads it.
constexpr char NO_ANSWER[] =
    "%1 did not answer. Is this the right IP address, and is the device switched on and in the network?";
// In these texts %1 is the address, which throwNotOpened() fills in.
constexpr char REFUSED[] = "%1 refused the connection. Is this the right IP address, and is "
                           "\"secure connection\" set as on the device?";
constexpr char NOT_SECURE[] = "%1 answered, but made no secure connection. Is this the right IP address, and "
                              "does the device accept the keys of this program?";

// A key file does not say to QSslKey which algorithm it needs, so RSA is tried first and then EC.
// A missing or damaged file gives a null key, which requireKeys() reports.
QSslKey readKey(const QString &path)
{
    QFile file(path);
    if (!file.open(QIODevice::ReadOnly))
        return {};
    const QByteArray pem = file.readAll();
    const QSslKey key(pem, QSsl::Rsa);
    return key.isNull() ? QSslKey(pem, QSsl::Ec) : key;
}

// By name, whether each could be read.
void requireKeys(const QDir &folder, std::initializer_list<std::pair<const char *, bool>> files)
{
    // Collects all unusable files before it throws, so the user can repair them in one go.
    QStringList unusable;
    for (const auto &[name, isUsable] : files) {
        if (!isUsable)
            unusable += QLatin1String(name);
    }
    if (unusable.isEmpty())
        return;
    const QString hint =
        QStringLiteral("The device was not asked: \"secure connection\" is chosen, but its keys "
                       "are missing or damaged. %1 should be in %2.");
    throw TransportError(
        TransportErrorKind::ConnectionError, "The keys cannot be read",
        hint.arg(unusable.join(QStringLiteral(", ")), QDir::toNativeSeparators(folder.absolutePath())));
}

QSslConfiguration secureConfiguration()
{
    // A relative path: the folder is looked for in the working directory of the process.
    const QDir folder(QStringLiteral("SSLKeys"));
    const QSslKey key = readKey(folder.filePath(QStringLiteral("client_key.pem")));
    const auto certificates = QSslCertificate::fromPath(folder.filePath(QStringLiteral("client_cert.pem")));
    const auto authorities = QSslCertificate::fromPath(folder.filePath(QStringLiteral("ca_cert.pem")));
    // Stops before any connection is tried. fromPath() gives an empty list for a file that is
    // missing or holds no certificate, so an empty list counts as unusable.
    requireKeys(folder, {{"client_key.pem", !key.isNull()},
                         {"client_cert.pem", !certificates.isEmpty()},
                         {"ca_cert.pem", !authorities.isEmpty()}});

    QSslConfiguration configuration = QSslConfiguration::defaultConfiguration();
    configuration.setPrivateKey(key);
    configuration.setLocalCertificateChain(certificates);
    configuration.setCaCertificates(authorities); // in place of the system's
    configuration.setPeerVerifyMode(QSslSocket::VerifyPeer);
    // Older instruments speak TLS 1.0, which OpenSSL allows at its lowest level alone.
    configuration.setProtocol(QSsl::TlsV1_0OrLater);
    configuration.setBackendConfigurationOption("CipherString", QByteArray("DEFAULT@SECLEVEL=0"));
    return configuration;
}

// Instruments are reached by address, which their certificates do not name. No other error is forgiven.
QString reasonToDistrust(const QList<QSslError> &errors)
{
    // Returns the first error that counts. An empty text means that there was none besides a
    // mismatched name, or no error at all.
    for (const QSslError &error : errors) {
        if (error.error() != QSslError::HostNameMismatch)
            return error.errorString();
    }
    return {};
}

} // namespace

TcpConnection::TcpConnection(std::stop_token stop, const ProtocolTimings &timings, QString ip,
                             bool secureOption)
    : BaseConnection(std::move(stop), timings.tcpTimeout), m_ip(std::move(ip)), m_secureOption(secureOption)
{
    // Connects directly, even if the application has a proxy set.
    m_socket.setProxy(QNetworkProxy::NoProxy);
    // Has to run while the socket emits sslErrors: unless the errors are ignored right there, the
    // socket ends the handshake. The connection has no receiver object, so the function is called
    // directly within the signal.
    const auto checkErrors = [this](const QList<QSslError> &errors) {
        if (const QString reason = reasonToDistrust(errors); reason.isEmpty())
            m_socket.ignoreSslErrors();
        else
            qWarning("TLS Error : %s", qUtf8Printable(reason));
    };
    QObject::connect(&m_socket, qOverload<const QList<QSslError> &>(&QSslSocket::sslErrors), checkErrors);
}

TcpConnection::~TcpConnection()
{
    if (isConnected())
        qInfo("TCP connection closed.");
}

void TcpConnection::connectionOpen(const Instrument &)
{
    throwIfCanceled();
    // Nobody can stop the system while it looks for a name.
    if (QHostAddress(m_ip).isNull())
        throwNotOpened(QStringLiteral("%1 is not an IP address."));
    const quint16 port = m_secureOption ? SECURE_PORT : NON_SECURE_PORT;
    // Keys that cannot be read throw here, before the socket is used. connectToHostEncrypted()
    // starts the handshake by itself once the connection stands.
    if (m_secureOption) {
        m_socket.setSslConfiguration(secureConfiguration());
        m_socket.connectToHostEncrypted(m_ip, port);
    } else {
        m_socket.connectToHost(m_ip, port);
    }
    // Each of the two waits has the full timeout, so opening a secure connection can take twice as
    // long: 10 seconds by default. As the ports differ, a wrong choice of "secure connection" can
    // show up as a refusal.
    if (!waitFor([this] { return isConnected(); }, timeout()))
        throwNotOpened(QString::fromUtf8(
            m_socket.error() == QAbstractSocket::ConnectionRefusedError ? REFUSED : NO_ANSWER));
    if (m_secureOption && !waitFor([this] { return m_socket.isEncrypted(); }, timeout())) {
        // The list can also hold the name mismatch that was forgiven, so it is filtered again. If
        // nothing remains, the handshake failed or took too long for another reason.
        const QString reason = reasonToDistrust(m_socket.sslHandshakeErrors());
        throwNotOpened(reason.isEmpty()
                           ? QString::fromUtf8(NOT_SECURE)
                           : QStringLiteral("%1 answered, but its certificate is not trusted: ") + reason +
                                 QLatin1Char('.'));
    }
    qInfo("TCP connection opened. (ssl option: %d, timeout: %g, ip: %s, port: %d)", m_secureOption,
          std::chrono::duration<double>(timeout()).count(), qUtf8Printable(m_ip), port);
}

void TcpConnection::send(const QByteArray &bytes)
{
    throwIfCanceled();
    // With TLS, bytes move from the plain buffer into an encrypted one; only when both are empty
    // has the socket passed on everything.
    const auto isSent = [this] { return m_socket.bytesToWrite() + m_socket.encryptedBytesToWrite() == 0; };
    // A lost connection can leave the buffers empty, which looks like success, so the state is
    // checked last.
    if (m_socket.write(bytes) != bytes.size() || !waitFor(isSent, timeout()) || !isConnected())
        throwFailure();
    qDebug("sent : %d bytes", bytes.size());
}

std::optional<QByteArray> TcpConnection::recv(Duration timeout)
{
    // Bytes that came before the connection was lost are still delivered. Nothing is returned only
    // while the connection stands and the instrument is silent; otherwise this throws.
    if (!waitFor([this] { return m_socket.bytesAvailable() > 0; }, timeout)) {
        if (isConnected())
            return std::nullopt;
        throwFailure();
    }
    QByteArray bytes = m_socket.readAll();
    qDebug("Received : %d bytes", bytes.size());
    return bytes;
}

bool TcpConnection::isConnected() const
{
    // A socket that is closing does not count as connected, nor does one that is still connecting.
    return m_socket.state() == QAbstractSocket::ConnectedState;
}

// Needs a connection attempt under way: an unused socket is in UnconnectedState and would end the
// wait at once. The last isDone() tells success from a loss, and lets success win if both are
// true.
bool TcpConnection::waitFor(const std::function<bool()> &isDone, Duration limit)
{
    const auto isLost = [this] { return m_socket.state() == QAbstractSocket::UnconnectedState; };
    return waitUntil([&] { return isDone() || isLost(); }, limit) && isDone();
}

QString TcpConnection::silenceHint() const
{
    return QStringLiteral("%1 took the connection, but did not answer. Is this the IP address of the device?")
        .arg(m_ip);
}

QString TcpConnection::noiseHint() const
{
    return QStringLiteral("What %1 sends cannot be read. Is this the IP address of the device?").arg(m_ip);
}

void TcpConnection::throwNotOpened(const QString &hint) const
{
    // While the socket is connecting or connected, it may have no error to tell of, so the log
    // says "no answer" instead.
    const bool isLost = m_socket.state() == QAbstractSocket::UnconnectedState;
    throw TransportError(TransportErrorKind::ConnectionError,
                         "TCP connection Error : " +
                             (isLost ? m_socket.errorString().toStdString() : "no answer"),
                         hint.arg(m_ip));
}

void TcpConnection::throwFailure() const
{
    const QString hint = QStringLiteral("The connection to %1 ended: %2.").arg(m_ip, m_socket.errorString());
    const std::string ip = m_ip.toStdString();
    // The order matters: with the connection still up, a send() ran out of time or could not
    // write, and the socket's error text need not explain it, so no hint is given. After a loss,
    // an end made by the other side is told apart from the remaining errors.
    if (isConnected())
        throw TransportError(TransportErrorKind::ConnectionTimeOutError,
                             ip + " Connection Timeout, Please check the Connection");
    if (m_socket.error() == QAbstractSocket::RemoteHostClosedError)
        throw TransportError(TransportErrorKind::ConnectionInterrupted, ip + " closed the connection", hint);
    throw TransportError(TransportErrorKind::ConnectionError,
                         ip + " Connection Error, " + m_socket.errorString().toStdString(), hint);
}
