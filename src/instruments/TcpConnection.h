// A network connection, plain or encrypted. The encrypted one shows the program's own certificate and accepts
// only instruments that a trusted authority signed: client_key.pem, client_cert.pem and ca_cert.pem in the
// folder SSLKeys below the working directory.
#pragma once

#include "instruments/BaseConnection.h"

#include <QSslSocket>

class TcpConnection : public BaseConnection {
public:
    TcpConnection(std::stop_token stop, const ProtocolTimings &timings, QString ip, bool secureOption);
    ~TcpConnection() override;

    void connectionOpen(const Instrument &instrument) override;
    void send(const QByteArray &bytes) override;
    std::optional<QByteArray> recv(Duration timeout) override;
    QString silenceHint() const override;
    QString noiseHint() const override;

private:
    bool isConnected() const;

    // False also when the connection is lost.
    bool waitFor(const std::function<bool()> &isDone, Duration limit);

    [[noreturn]] void throwNotOpened(const QString &hint) const;
    [[noreturn]] void throwFailure() const;

    QSslSocket m_socket;
    QString m_ip;
    bool m_secureOption;
};
