// Questions to a monitor and its answers. Answers may come late, together, or cut into pieces, and among
// others that nobody waits for.
#pragma once

#include "instruments/BaseConnection.h"
#include "instruments/ProtocolTimings.h"
#include "instruments/iap/IapReplies.h"

#include <functional>

class IapExchange {
public:
    using Duration = ProtocolTimings::Duration;
    using Accepts = std::function<bool(const Iap::Reply &)>;

    IapExchange(BaseConnection &connection, const ProtocolTimings &timings)
        : m_connection(connection), m_timings(timings)
    {}

    const ProtocolTimings &timings() const { return m_timings; }

    void send(const QByteArray &request) { m_connection.send(request); }

    // The first reply that is accepted; a data block's bytes are there until the next call. Other replies are
    // skipped, but a refusal or a damaged frame throws ProtocolError. Absent when the time is over; a reply
    // that began in time has as much again after each of its bytes.
    std::optional<Iap::Reply> waitFor(const Accepts &accepts, Duration limit);

    // Sends and waits as long as the link may be silent. Absent when the instrument says other things only;
    // when it says nothing, that is a TransportError.
    std::optional<Iap::Reply> ask(const QByteArray &request, const Accepts &accepts);

    // The same for another time. Bytes that make no frame are as good as silence, or a ProtocolError.
    enum class Noise { IsSilence, IsAnError };
    std::optional<Iap::Reply> ask(const QByteArray &request, const Accepts &accepts, Duration limit,
                                  Noise noise);

    // After the first question got no reply: what to look at.
    QString hintWithoutReply() const;

    // Whether bytes came behind the reply.
    bool hasMore() const { return !m_decoder.isEmpty(); }

    // Throws away what comes until nothing more does.
    void waitForSilence();

private:
    enum class Heard { Nothing, Bytes, Replies };

    bool receive(Duration limit);

    BaseConnection &m_connection;
    const ProtocolTimings &m_timings;
    FrameDecoder m_decoder{IAP_CODEC};
    Heard m_heard = Heard::Nothing; // in the last wait
};

// Does what a download can do without: whether it worked. A request to stop ends it, too, and then the next
// thing that must be sent. Throws FileError, for what the instrument has sent must be kept.
bool tryOptional(const char *what, const std::function<void()> &action);
