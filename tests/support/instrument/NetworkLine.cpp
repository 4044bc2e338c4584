/*
 * Listens on a TCP port and carries bytes to and from one host at a time, plain or with TLS
 * certificates on both sides. The constructor already listens, so a port in use shows there as an
 * exception. waitForHost() must come before receive(), send() and cut(), for it makes the socket
 * they use. The TLS handshake is left to the first receive(). The waits block without a time
 * limit, so no event loop is needed.
 */
#include "Line.h"

#include "Print.h"

#include <QDir>
#include <QFile>
#include <QSslConfiguration>
#include <QSslKey>
#include <QSslSocket>
#include <QTcpServer>
#include <stdexcept>

namespace {

constexpr quint16 PLAIN_PORT = 5202;
constexpr quint16 ENCRYPTED_PORT = 5203;

QSslConfiguration readCertificates(const QDir &folder)
{
    QFile key(folder.filePath(QStringLiteral("server_key.pem")));
    const auto own = QSslCertificate::fromPath(folder.filePath(QStringLiteral("server_cert.pem")));
    const auto trusted = QSslCertificate::fromPath(folder.filePath(QStringLiteral("SSLKeys/ca_cert.pem")));
    if (own.isEmpty() || trusted.isEmpty() || !key.open(QIODevice::ReadOnly))
        throw std::runtime_error("No certificates in " + folder.path().toStdString());

    QSslConfiguration configuration;
    configuration.setPrivateKey(QSslKey(&key, QSsl::Rsa));
    configuration.setLocalCertificate(own.front());
    configuration.setCaCertificates(trusted);
    // A server would by default ask for a certificate but do without one. With this, the handshake
    // fails unless the host's certificate leads to an authority in ca_cert.pem.
    configuration.setPeerVerifyMode(QSslSocket::VerifyPeer);
    // The oldest encryption is the only one that every instrument speaks. Today's libraries refuse it unless
    // they are asked.
    configuration.setProtocol(QSsl::TlsV1_0);
    configuration.setBackendConfigurationOption("CipherString", QByteArray("DEFAULT@SECLEVEL=0"));
    return configuration;
}

class Server : public QTcpServer {
public:
    qintptr takeConnection()
    {
        // One wait may accept several hosts, so the queue is asked first. They are served in the
        // order in which they came.
        while (m_descriptors.isEmpty())
            waitForNewConnection(-1);
        return m_descriptors.takeFirst();
    }

protected:
    // The base class would wrap the descriptor in a QTcpSocket. It is kept bare, since
    // waitForHost() needs it for a QSslSocket.
    void incomingConnection(qintptr descriptor) override { m_descriptors.append(descriptor); }

private:
    QList<qintptr> m_descriptors;
};

class NetworkLine : public Line {
public:
    NetworkLine(const QString &address, const QString &certificates) : m_isEncrypted(!certificates.isEmpty())
    {
        if (m_isEncrypted)
            m_configuration = readCertificates(QDir(certificates));
        if (!m_server.listen(QHostAddress(address), m_isEncrypted ? ENCRYPTED_PORT : PLAIN_PORT))
            throw std::runtime_error(m_server.errorString().toStdString());
    }

    QString name() const override
    {
        return m_server.serverAddress().toString() + QLatin1Char(':') +
               QString::number(m_server.serverPort());
    }

    void waitForHost() override
    {
        m_socket = std::make_unique<QSslSocket>();
        m_socket->setSocketDescriptor(m_server.takeConnection());
        m_isNew = true;
    }

    QByteArray receive() override
    {
        // The exchange clears the flag, so only the first call for a host shakes hands. If that
        // fails, the result is empty, as for a host that left.
        if (std::exchange(m_isNew, false) && m_isEncrypted && !encrypt())
            return {};
        while (m_socket->bytesAvailable() == 0 && m_socket->waitForReadyRead(-1)) {
        }
        return m_socket->isOpen() ? m_socket->readAll() : QByteArray();
    }

    void send(const QByteArray &bytes) override
    {
        m_socket->write(bytes);
        // write() only fills a buffer. The waits push it out, and a lost connection ends the loop.
        while (m_socket->bytesToWrite() > 0 && m_socket->waitForBytesWritten(-1)) {
        }
    }

    void cut() override
    {
        m_socket->disconnectFromHost();
        // With nothing left to write, the socket may be unconnected already, and then there is
        // nothing to wait for.
        if (m_socket->state() != QAbstractSocket::UnconnectedState)
            m_socket->waitForDisconnected(-1);
    }

private:
    bool encrypt()
    {
        m_socket->setSslConfiguration(m_configuration);
        m_socket->startServerEncryption();
        const bool isDone = m_socket->waitForEncrypted(-1);
        if (!isDone)
            printLine("not encrypted: " + m_socket->errorString().toUtf8());
        return isDone;
    }

    bool m_isEncrypted;
    bool m_isNew = false; // the host has only just come
    QSslConfiguration m_configuration;
    Server m_server;
    std::unique_ptr<QSslSocket> m_socket;
};

} // namespace

std::unique_ptr<Line> networkLine(const QString &address, const QString &certificates)
{
    return std::make_unique<NetworkLine>(address, certificates);
}
