// A serial port.
#pragma once

#include "instruments/BaseConnection.h"

#include <QSerialPort>
#include <QStringList>

class SerialConnection : public BaseConnection {
public:
    SerialConnection(std::stop_token stop, const ProtocolTimings &timings, const QString &port, int baudRate);

    void connectionOpen(const QString &instrumentName) override;
    void send(const QByteArray &bytes) override;
    QByteArray recv(Duration timeout) override;
    using BaseConnection::recv;

    int baudRate() const { return m_port.baudRate(); }
    void reconfigureBaudRate(int baudRate); // forgets what was received and not read

    // Also when a stop was requested, and without an exception: the last word to an instrument.
    void sendFarewell(const QByteArray &bytes);

private:
    QSerialPort m_port;
    Duration m_passThrough;
};

// The names of this computer's serial ports.
QStringList enumerateSerialPorts();
