#include "instruments/TcpConnection.h"

#include <QFile>
#include <QHostAddress>
#include <QNetworkProxy>
#include <QSslConfiguration>
#include <QSslKey>

namespace {

constexpr quint16 SECURE_PORT = 5203;
constexpr quint16 NON_SECURE_PORT = 5202;

QSslKey readKey(const QString &path)
{
    QFile file(path);
    if (!file.open(QIODevice::ReadOnly))
        return {};
    const QByteArray pem = file.readAll();
    const QSslKey key(pem, QSsl::Rsa);
    return key.isNull() ? QSslKey(pem, QSsl::Ec) : key;
}

QSslConfiguration secureConfiguration()
{
    const QSslKey key = readKey("SSLKeys/client_key.pem");
    const auto certificates = QSslCertificate::fromPath("SSLKeys/client_cert.pem");
    const auto authorities = QSslCertificate::fromPath("SSLKeys/ca_cert.pem");
    if (key.isNull() || certificates.isEmpty())
        throw TransportError(TransportErrorKind::ConnectionError,
                             "Client key or client cert file does not exist");
    if (authorities.isEmpty())
        throw TransportError(TransportErrorKind::ConnectionError, "CA cert file does not exist");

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

} // namespace

TcpConnection::TcpConnection(std::stop_token stop, const ProtocolTimings &timings, QString ip,
                             bool secureOption)
    : BaseConnection(std::move(stop), timings.tcpTimeout), m_ip(std::move(ip)), m_secureOption(secureOption)
{
    m_socket.setProxy(QNetworkProxy::NoProxy);
    // Instruments are reached by address, which their certificates do not name. No other error is forgiven.
    const auto checkErrors = [this](const QList<QSslError> &errors) {
        bool isTrusted = true;
        for (const QSslError &error : errors) {
            if (error.error() == QSslError::HostNameMismatch)
                continue;
            isTrusted = false;
            qWarning("TLS Error : %s", qUtf8Printable(error.errorString()));
        }
        if (isTrusted)
            m_socket.ignoreSslErrors();
    };
    QObject::connect(&m_socket, qOverload<const QList<QSslError> &>(&QSslSocket::sslErrors), checkErrors);
}

TcpConnection::~TcpConnection()
{
    if (isConnected())
        qInfo("TCP connection closed.");
}

void TcpConnection::connectionOpen(const QString &)
{
    throwIfCanceled();
    // Nobody can stop the system while it looks for a name.
    if (QHostAddress(m_ip).isNull())
        throw TransportError(TransportErrorKind::ConnectionError, "Not an address");
    const quint16 port = m_secureOption ? SECURE_PORT : NON_SECURE_PORT;
    if (m_secureOption) {
        m_socket.setSslConfiguration(secureConfiguration());
        m_socket.connectToHostEncrypted(m_ip, port);
    } else {
        m_socket.connectToHost(m_ip, port);
    }
    if (!waitFor([this] { return isConnected(); }, timeout()) ||
        (m_secureOption && !waitFor([this] { return m_socket.isEncrypted(); }, timeout()))) {
        const bool isLost = m_socket.state() == QAbstractSocket::UnconnectedState;
        qWarning("TCP connection Error : %s", isLost ? qUtf8Printable(m_socket.errorString()) : "no answer");
        throw TransportError(TransportErrorKind::ConnectionError, "Please check the Connection.");
    }
    qInfo("TCP connection opened. (ssl option: %d, timeout: %g, ip: %s, port: %d)", m_secureOption,
          std::chrono::duration<double>(timeout()).count(), qUtf8Printable(m_ip), port);
}

void TcpConnection::send(const QByteArray &bytes)
{
    throwIfCanceled();
    const auto isSent = [this] { return m_socket.bytesToWrite() + m_socket.encryptedBytesToWrite() == 0; };
    if (m_socket.write(bytes) != bytes.size() || !waitFor(isSent, timeout()) || !isConnected())
        throwFailure();
    qDebug("sent : %d bytes", bytes.size());
}

std::optional<QByteArray> TcpConnection::recv(Duration timeout)
{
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
    return m_socket.state() == QAbstractSocket::ConnectedState;
}

bool TcpConnection::waitFor(const std::function<bool()> &isDone, Duration limit)
{
    const auto isLost = [this] { return m_socket.state() == QAbstractSocket::UnconnectedState; };
    return waitUntil([&] { return isDone() || isLost(); }, limit) && isDone();
}

void TcpConnection::throwFailure() const
{
    const std::string ip = m_ip.toStdString();
    if (isConnected())
        throw TransportError(TransportErrorKind::ConnectionTimeOutError,
                             ip + " Connection Timeout, Please check the Connection");
    if (m_socket.error() == QAbstractSocket::RemoteHostClosedError)
        throw TransportError(TransportErrorKind::ConnectionInterrupted, ip + " closed the connection");
    throw TransportError(TransportErrorKind::ConnectionError,
                         ip + " Connection Error, " + m_socket.errorString().toStdString());
}
