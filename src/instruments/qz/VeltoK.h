// A handheld instrument, which takes one command at a time and answers it. Velto-K and Velto-KT speak alike.
#pragma once

#include "instruments/FrameCodec.h"
#include "instruments/ProtocolError.h"
#include "instruments/ProtocolTimings.h"

#include <QString>

class BaseConnection;

struct VeltoKCommand {
    quint8 code;
    std::optional<quint8> subCommand{}; // with one, command and answer carry the same sequence number
    int answerSize = 0;                 // the data that its readers need; a longer answer is no failure
    const char *failureText;
    ProtocolErrorKind failure = ProtocolErrorKind::TransferInterruptedError; // what it means for a download
    int maxRetry = 3;
    bool waits = true; // for ProtocolTimings::commandWait, before the answer is read
};
inline constexpr quint8 QZ_PROTOCOL_CMD = 0xF0; // the code of every command with a sub-command

// The values are those of the protocol.
enum class QZBaudRate : quint8 {
    BAUD_9600,
    BAUD_19200,
    BAUD_28800,
    BAUD_38400,
    BAUD_57600,
    BAUD_115200,
    BAUD_230400
};
QZBaudRate fromBps(int bps); // throws std::invalid_argument for any other rate
int toBps(QZBaudRate baudRate);
QByteArray baudRateRequest(QZBaudRate baudRate);

// Everything here throws ProtocolError when the instrument refuses or does not answer, and TransportError.
class VeltoK {
public:
    VeltoK(BaseConnection &connection, const ProtocolTimings &timings);

    QString readProductSerialNumber();
    int readTrendFormatRevision();

    quint32 readTrendDumpSize();
    QByteArray initiateTrendDump(); // the first piece
    QByteArray trendDumpAck();      // "I have it": the next piece

    // The instrument changes its rate as soon as it has agreed.
    void configureBaudRate(QZBaudRate baudRate, int maxRetry = 3);

    // Whether the last command, or a repetition of it, got no answer.
    bool isSilent() const { return m_lateBy > m_lateBy.zero(); }

    // The data of the answer.
    QByteArray sendCommand(const VeltoKCommand &command, const QByteArray &data = {});

private:
    QByteArray send(const VeltoKCommand &command, const QByteArray &payload);
    QByteArray sendInSequence(const VeltoKCommand &command, const QByteArray &data);
    Frame exchange(const VeltoKCommand &command, const QByteArray &payload);
    Frame repeatUntilAnswered(const VeltoKCommand &command, const QByteArray &payload);
    std::optional<Frame> waitForAnswer(const VeltoKCommand &command); // absent when nothing comes any more
    std::optional<Frame> lastAnswer(const VeltoKCommand &command);
    void discardInput();

    BaseConnection &m_connection;
    const ProtocolTimings &m_timings;
    FrameDecoder m_decoder{QZ_CODEC};
    quint8 m_sequenceNum = 0;
    ProtocolTimings::Duration m_lateBy{0}; // until then, one more answer to the last command may come
    QByteArray m_repeated;                 // the codes of commands that may be answered once more
};
