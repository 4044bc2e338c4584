/*
 * Frames commands for a handheld, sends them, repeats them while nothing comes back and hands out
 * the data of the answer. Most public calls pass through sendCommand, which adds a sequence number
 * where there is a sub-command; configureBaudRate goes straight to exchange because it needs to
 * see the ACK itself. Below exchange, one loop sends and waits, and the decoder picks valid frames
 * out of the received bytes. m_lateBy and m_repeated outlive a command: they tell the next one how
 * long to drain the line and which stray answers to ignore.
 */
#include "instruments/qz/VeltoK.h"

#include "foundation/ByteReader.h"
#include "instruments/BaseConnection.h"

#include <algorithm>
#include <utility>

namespace {

using Clock = std::chrono::steady_clock;
using enum ProtocolErrorKind;

constexpr VeltoKCommand CONFIGURE_BAUD_RATE_COMMAND{.code = 0x23, .failureText = "Unable to set BaudRate: "};
constexpr VeltoKCommand TREND_DUMP_SIZE_COMMAND{
    .code = 0x53, .answerSize = sizeof(quint32), .failureText = "Error getting TrendDumpSize: "};
constexpr VeltoKCommand INITIATE_TREND_DUMP_COMMAND{
    .code = 0x54, .answerSize = 1, .failureText = "No payload received for InitiateTrendDump: "};
constexpr VeltoKCommand TREND_DUMP_ACK_COMMAND{.code = 0x56,
                                               .answerSize = 1,
                                               .failureText = "No payload received for TrendDumpAck: ",
                                               .maxRetry = 0, // the instrument would skip a piece
                                               .waits = false};
constexpr VeltoKCommand TREND_FORMAT_REVISION_COMMAND{.code = 0x58,
                                                      .answerSize = 1,
                                                      .failureText = "Unable to get TrendFormatRevision: ",
                                                      .failure = ProtocolRevisionNotReceived};
constexpr VeltoKCommand READ_PRODUCT_SERIAL_COMMAND{.code = QZ_PROTOCOL_CMD,
                                                    .subCommand = 2,
                                                    .failureText = "Unable to get ProductSerialNumber: ",
                                                    .failure = InstrumentSystemFaultError};

constexpr int BAUD_RATES[] = {9600, 19200, 28800, 38400, 57600, 115200, 230400}; // as in QZBaudRate

constexpr quint8 ACK = 1;
constexpr quint8 NAK = 2;
constexpr const char *NAK_TYPE[] = {"Bad Packet- bad LEN, CSUM or EOM",
                                    "Invalid Command",
                                    "Bandwidth Problem",
                                    "Invalid System App",
                                    "Board Locked",
                                    "Invalid Transfer Type",
                                    "Package Not in Sequence",
                                    "Flassh Operation Failed",
                                    "Flash Address Out of Range",
                                    "Board Shutdown",
                                    "Invalid SUA",
                                    "Not Ready, Command cannot be handled at this time",
                                    "Invalid Data"};

[[noreturn]] void fail(const VeltoKCommand &command, const std::string &reason, const QString &hint = {})
{
    throw ProtocolError(command.failure, command.failureText + reason, hint);
}

// An empty payload is given the first number past the table, 13, and so reads as unknown. The cast
// to quint8 keeps a byte above 127 from turning into a negative index.
std::string nakText(const QByteArray &type)
{
    const size_t number = type.isEmpty() ? std::size(NAK_TYPE) : static_cast<quint8>(type[0]);
    return number < std::size(NAK_TYPE) ? NAK_TYPE[number] : "Unknown Nak Type";
}

[[noreturn]] void failRefused(const VeltoKCommand &command, const QByteArray &nakType)
{
    const std::string text = nakText(nakType);
    fail(command, "NAK - " + text, reportedHint(text.c_str()));
}

// Copies the bytes, so the result does not depend on the storage behind the span.
QByteArray toByteArray(std::span<const uchar> bytes)
{
    return {reinterpret_cast<const char *>(bytes.data()), static_cast<int>(bytes.size())};
}

} // namespace

// The position in BAUD_RATES is the enum's value: 38400 stands at index 3, which is BAUD_38400.
// Table and enum must therefore keep the same order.
QZBaudRate fromBps(int bps)
{
    const auto *found = std::find(std::begin(BAUD_RATES), std::end(BAUD_RATES), bps);
    if (found == std::end(BAUD_RATES))
        throw std::invalid_argument("Handhelds have no baud rate " + std::to_string(bps));
    return static_cast<QZBaudRate>(found - std::begin(BAUD_RATES));
}

int toBps(QZBaudRate baudRate)
{
    return BAUD_RATES[static_cast<int>(baudRate)];
}

// Only builds the frame that configureBaudRate would send, without sending it. The payload is the
// enum's value in one byte, 5 for 115200.
QByteArray baudRateRequest(QZBaudRate baudRate)
{
    return QZ_CODEC.build(CONFIGURE_BAUD_RATE_COMMAND.code, QByteArray(1, static_cast<char>(baudRate)));
}

VeltoK::VeltoK(BaseConnection &connection, const ProtocolTimings &timings)
    : m_connection(connection), m_timings(timings)
{}

QString VeltoK::readProductSerialNumber()
{
    constexpr int MOST_CHARACTERS = 10;
    const QByteArray field = sendCommand(READ_PRODUCT_SERIAL_COMMAND).left(MOST_CHARACTERS);
    // The text ends before the first byte 0 or 14; without either, all of the up to 10 characters
    // count.
    const auto isEnd = [](char character) { return character == 0 || character == 14; };
    const auto length = std::find_if(field.begin(), field.end(), isEnd) - field.begin();
    return ByteReader(field).readText(static_cast<size_t>(length));
}

int VeltoK::readTrendFormatRevision()
{
    const QByteArray data = sendCommand(TREND_FORMAT_REVISION_COMMAND);
    // sendCommand has already refused an answer shorter than answerSize, so the first byte exists.
    const auto revision = static_cast<quint8>(data[0]);
    if (revision == 0)
        fail(TREND_FORMAT_REVISION_COMMAND, "zero");
    return revision;
}

quint32 VeltoK::readTrendDumpSize()
{
    const QByteArray data = sendCommand(TREND_DUMP_SIZE_COMMAND);
    // The size comes with its highest byte first: 00 01 00 00 is 65536.
    const auto bytes = qFromBigEndian<quint32>(data.constData());
    if (bytes == 0)
        throw ProtocolError(NothingRecorded, "an empty trend dump");
    return bytes;
}

QByteArray VeltoK::initiateTrendDump()
{
    return sendCommand(INITIATE_TREND_DUMP_COMMAND);
}

QByteArray VeltoK::trendDumpAck()
{
    return sendCommand(TREND_DUMP_ACK_COMMAND);
}

// Calls exchange rather than sendCommand, since send turns an ACK into empty data, which could not
// be told from another answer without payload. A NAK has already thrown inside exchange.
void VeltoK::configureBaudRate(QZBaudRate baudRate, int maxRetry)
{
    VeltoKCommand command = CONFIGURE_BAUD_RATE_COMMAND;
    command.maxRetry = maxRetry;
    if (exchange(command, QByteArray(1, static_cast<char>(baudRate))).command != ACK)
        fail(command, "not acknowledged");
}

// answerSize counts only what the caller receives: sendInSequence has by then removed the sequence
// number and the status. With an answerSize of 0 a bare ACK is enough.
QByteArray VeltoK::sendCommand(const VeltoKCommand &command, const QByteArray &data)
{
    QByteArray answer = command.subCommand ? sendInSequence(command, data) : send(command, data);
    if (answer.size() < command.answerSize)
        fail(command, "no data");
    return answer;
}

QByteArray VeltoK::send(const VeltoKCommand &command, const QByteArray &payload)
{
    const Frame answer = exchange(command, payload);
    return answer.command == ACK ? QByteArray() : toByteArray(answer.payload);
}

QByteArray VeltoK::sendInSequence(const VeltoKCommand &command, const QByteArray &data)
{
    // Wraps from 255 to 0. Repetitions inside send reuse the same payload and thus the same
    // number. All sequenced commands share one code, so this number is what exposes an answer to
    // an earlier one. With number 7 and sub-command 4 the payload starts 07 04, and a good answer
    // starts 07 01.
    const quint8 number = m_sequenceNum++;
    const char head[] = {static_cast<char>(number), static_cast<char>(*command.subCommand)};
    const QByteArray answer = send(command, QByteArray(head, sizeof head) + data);
    if (answer.size() < 2)
        fail(command, "no data");
    if (static_cast<quint8>(answer[0]) != number)
        fail(command, "Invalid Sequence Number");
    if (answer[1] != ACK)
        failRefused(command, answer.mid(2));
    return answer.mid(2);
}

// A NAK counts as an answer, so a refused command is not sent again; only silence leads to a
// repetition.
Frame VeltoK::exchange(const VeltoKCommand &command, const QByteArray &payload)
{
    const Frame answer = repeatUntilAnswered(command, payload);
    if (answer.command == NAK)
        failRefused(command, toByteArray(answer.payload));
    return answer;
}

Frame VeltoK::repeatUntilAnswered(const VeltoKCommand &command, const QByteArray &payload)
{
    // Has to come before the first sending, or it would throw away the answer. It also resets
    // m_lateBy, so that isSilent below speaks of this command alone.
    discardInput();
    const auto firstSent = Clock::now();
    // Sends at most maxRetry + 1 times: a maxRetry of 0 means once.
    for (int retriesLeft = command.maxRetry; retriesLeft >= 0; --retriesLeft) {
        m_connection.send(QZ_CODEC.build(command.code, payload));
        if (command.waits)
            m_connection.pause(m_timings.commandWait);
        if (const std::optional<Frame> answer = waitForAnswer(command)) {
            // Its repetition will be answered as slowly as the command.
            if (isSilent()) {
                const auto elapsed =
                    std::chrono::duration_cast<ProtocolTimings::Duration>(Clock::now() - firstSent);
                // Counted from the first sending: an answer after 2 s with an extraReply of 1 s
                // makes the next command listen for 3 s of quiet.
                m_lateBy = elapsed + m_timings.extraReply;
            }
            return *answer;
        }
        // Set after the last attempt too, so that the command after a failed one still waits for
        // the belated answer. The code stays in m_repeated for the lifetime of this object.
        m_lateBy = m_timings.extraReply;
        m_repeated.append(static_cast<char>(command.code));
    }
    fail(command, "no answer");
}

std::optional<Frame> VeltoK::waitForAnswer(const VeltoKCommand &command)
{
    m_decoder.clear();
    const auto deadline = Clock::now() + m_timings.handheldReply;
    // The timeout starts anew with each recv, so it limits the gap between bytes and not the whole
    // answer.
    while (const std::optional<QByteArray> bytes = m_connection.recv(m_timings.handheldTimeout)) {
        m_decoder.append(*bytes);
        if (const std::optional<Frame> answer = lastAnswer(command))
            return answer;
        // Ends a stream of bytes that never yields an answer, but lets a frame that has begun
        // arrive completely. The exception also ends the repetitions.
        if (Clock::now() >= deadline && !m_decoder.isWithinFrame())
            fail(command, "no whole answer");
    }
    return std::nullopt;
}

std::optional<Frame> VeltoK::lastAnswer(const VeltoKCommand &command)
{
    // After a repeated 0x53, a stray 0x53 frame is skipped while 0x54 waits for its answer. A
    // second answer to the current command itself is not late.
    const auto isLate = [&](quint8 code) {
        return code != command.code && m_repeated.contains(static_cast<char>(code));
    };
    std::optional<Frame> last;
    while (const std::optional<Frame> frame = m_decoder.next()) {
        // A frame with a bad checksum is dropped as if it had not come, so the command may be
        // repeated. Of several valid frames the latest wins.
        if (frame->hasValidChecksum && !isLate(frame->command))
            last = frame;
    }
    return last;
}

// An answer to an earlier command must not pass for the answer to the next one. A command that was repeated
// may be answered twice.
void VeltoK::discardInput()
{
    // Zero if the previous command was answered at the first attempt; otherwise the line must stay
    // quiet for this long before the loop ends.
    const auto quiet = std::exchange(m_lateBy, m_lateBy.zero());
    const auto deadline = Clock::now() + m_timings.handheldReply;
    while (m_connection.recv(quiet)) {
        if (Clock::now() >= deadline)
            throw ProtocolError(TransferInterruptedError, "the instrument does not stop sending");
    }
}
