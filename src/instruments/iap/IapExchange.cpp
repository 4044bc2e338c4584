/*
 * Turns the bytes of a connection into replies and matches them with questions. receive feeds the
 * decoder, waitFor takes frames out until the caller accepts one, and ask puts a request in front
 * and tells silence from unwanted replies. What the latest wait heard is kept in m_heard, on which
 * ask and the hints depend. Bytes behind an accepted reply stay in the decoder for the next wait,
 * unless waitForSilence drops them.
 */
#include "instruments/iap/IapExchange.h"

#include "foundation/FileError.h"
#include "instruments/ProtocolError.h"

#include <QDeadlineTimer>
#include <QLoggingCategory>

namespace {
Q_LOGGING_CATEGORY(logger, "instruments.iap")
}

std::optional<Iap::Reply> IapExchange::waitFor(const Accepts &accepts, Duration limit)
{
    const QDeadlineTimer deadline(limit);
    m_heard = Heard::Nothing;
    Duration untilNextByte{};
    // Buffered frames are looked at before anything is received, so even a limit of zero finds a
    // reply that is already here.
    do {
        while (const std::optional<Frame> frame = m_decoder.next()) {
            m_heard = Heard::Replies;
            Iap::Reply reply = Iap::decodeReply(*frame);
            // Comes before the check for a NAK, so a caller that accepts NAKs gets them as replies
            // instead of exceptions.
            if (accepts(reply))
                return reply;
            if (const auto *nak = std::get_if<Iap::Nak>(&reply))
                throw ProtocolError(ProtocolErrorKind::Nak, Iap::nakText(nak->type),
                                    reportedHint(Iap::nakText(nak->type)));
            qCDebug(logger, "Skipped reply %d", frame->command);
        }
        // A frame that began in time may take as long as its bytes come.
        const bool isComing = !m_decoder.isEmpty() && (!deadline.hasExpired() || m_decoder.isWithinFrame());
        // With a limit of 500 ms and half a frame after 480 ms, the next byte has 500 ms again,
        // not 20.
        untilNextByte = isComing ? limit : Duration(deadline.remainingTime());
    } while (untilNextByte > Duration::zero() && receive(untilNextByte));
    return std::nullopt;
}

std::optional<Iap::Reply> IapExchange::ask(const QByteArray &request, const Accepts &accepts)
{
    return ask(request, accepts, m_connection.timeout(), Noise::IsSilence);
}

std::optional<Iap::Reply> IapExchange::ask(const QByteArray &request, const Accepts &accepts, Duration limit,
                                           Noise noise)
{
    send(request);
    std::optional<Iap::Reply> reply = waitFor(accepts, limit);
    if (m_heard == Heard::Bytes && noise == Noise::IsAnError) {
        throw ProtocolError(ProtocolErrorKind::ParserTimeoutForInvalidMessage,
                            "time out for invalid message");
    }
    // Bytes without a frame end up here too. Past this line an empty reply means that only other
    // replies came.
    if (m_heard != Heard::Replies)
        throw TransportError(TransportErrorKind::ConnectionTimeOutError, "no answer");
    return reply;
}

QString IapExchange::hintWithoutReply() const
{
    switch (m_heard) {
    case Heard::Nothing:
        return m_connection.silenceHint();
    case Heard::Bytes:
        return m_connection.noiseHint();
    default:
        return QStringLiteral("The device answered, but not as one from which this program can import.");
    }
}

void IapExchange::waitForSilence()
{
    const QDeadlineTimer deadline(m_connection.timeout());
    while (receive(m_timings.extraReply)) {
        // Frames are dropped unread, so a late NAK does not throw here.
        while (m_decoder.next()) {
        }
        // A frame that is under way at the deadline may still finish, so that its tail is not left
        // on the line.
        if (deadline.hasExpired() && !m_decoder.isWithinFrame()) {
            throw ProtocolError(ProtocolErrorKind::TransferInterruptedError,
                                "the instrument does not stop sending");
        }
    }
    m_decoder.clear();
}

// False when nothing came.
bool IapExchange::receive(Duration limit)
{
    const std::optional<QByteArray> bytes = m_connection.recv(limit);
    if (!bytes)
        return false;
    m_decoder.append(*bytes);
    // Only raises the state from Nothing, so that later bytes do not hide replies already heard in
    // this wait.
    if (m_heard == Heard::Nothing)
        m_heard = Heard::Bytes;
    return true;
}

bool tryOptional(const char *what, const std::function<void()> &action)
{
    try {
        action();
        return true;
    } catch (const FileError &) {
        throw;
    } catch (const std::exception &error) {
        qCWarning(logger, "%s: %s", what, error.what());
        return false;
    }
}
