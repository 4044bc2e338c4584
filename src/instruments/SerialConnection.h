// A serial port.
#pragma once

#include "instruments/BaseConnection.h"

#include <QSerialPort>
#include <QStringList>

class SerialConnection : public BaseConnection {
public:
    SerialConnection(std::stop_token stop, const ProtocolTimings &timings, const QString &port, int baudRate);
    ~SerialConnection() override;

    void connectionOpen(const Instrument &instrument) override;
    void send(const QByteArray &bytes) override;
    std::optional<QByteArray> recv(Duration timeout) override;
    QString silenceHint() const override;
    QString noiseHint() const override;

    int baudRate() const { return m_port.baudRate(); }
    void reconfigureBaudRate(int baudRate); // forgets what was received and not read

    // Also when a stop was requested, and without an exception: the last word to an instrument.
    void sendFarewell(const QByteArray &bytes);

private:
    bool write(const QByteArray &bytes);
    bool hasFailed() const;
    QString closedHint() const; // why the port does not open

    // The system takes bytes at once and sends them at the port's rate. They would be lost if the port closed
    // or changed its rate before.
    void letLastBytesLeave() const;

    QSerialPort m_port;
    std::chrono::steady_clock::time_point m_lastBytesLeave{};
    Duration m_passThrough;
};

// The names of this computer's serial ports.
QStringList enumerateSerialPorts();
