// The line between a simulated instrument and its host. Everything here waits as long as it takes: an
// instrument has nothing else to do.
#pragma once

#include <QByteArray>
#include <QString>
#include <memory>

class Line {
public:
    Line() = default;
    virtual ~Line() = default;
    Line(const Line &) = delete;
    Line &operator=(const Line &) = delete;

    virtual QString name() const = 0; // what the host connects to
    virtual void waitForHost() = 0;
    virtual QByteArray receive() = 0; // empty: the host has gone
    virtual void send(const QByteArray &bytes) = 0;
    virtual void cut() = 0; // nothing more passes until the next host comes

    // At which the host sent what was received last. 0: the line has no rate.
    virtual int baudRate() const { return 0; }
};

// On the ports that instruments have. Encrypted when there is a folder with server_key.pem, server_cert.pem
// and SSLKeys/ca_cert.pem; then the host needs a certificate of that authority. Throws std::runtime_error.
std::unique_ptr<Line> networkLine(const QString &address, const QString &certificates);

// A serial port that exists only in this computer. Throws std::runtime_error.
std::unique_ptr<Line> serialLine();
