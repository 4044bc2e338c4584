// A link that carries bytes to an instrument and back. It is made, used and destroyed on the thread of the
// download; destroying it closes it. Nothing but the stop token reaches it from outside.
#pragma once

#include "instruments/HintedError.h"
#include "instruments/InstrumentCatalogue.h"
#include "instruments/ProtocolTimings.h"

#include <QByteArray>
#include <QEventLoop>
#include <functional>
#include <optional>
#include <stop_token>

enum class TransportErrorKind {
    ConnectionError,
    ConnectionTimeOutError,
    ConnectionInterrupted,
    ConnectionCanceled
};

struct TransportError : HintedError {
    TransportError(TransportErrorKind errorKind, const std::string &message, const QString &hintText = {})
        : HintedError(message, hintText), kind(errorKind)
    {}

    TransportErrorKind kind;
};

// Everything here throws TransportError; ConnectionCanceled as soon as a stop is requested.
class BaseConnection {
public:
    using Duration = ProtocolTimings::Duration;

    BaseConnection(std::stop_token stop, Duration timeout) : m_stop(std::move(stop)), m_timeout(timeout) {}
    virtual ~BaseConnection() = default;
    BaseConnection(const BaseConnection &) = delete;
    BaseConnection &operator=(const BaseConnection &) = delete;

    virtual void connectionOpen(const Instrument &instrument) = 0;

    virtual void send(const QByteArray &bytes) = 0;

    // What has arrived, at least one byte. Absent when nothing comes.
    virtual std::optional<QByteArray> recv(Duration timeout) = 0;

    // What to look at when nothing answers to the first question, or nobody understands what does.
    virtual QString silenceHint() const { return {}; }
    virtual QString noiseHint() const { return {}; }

    Duration timeout() const { return m_timeout; }

    void pause(Duration duration) const;

protected:
    void throwIfCanceled() const;

    // Lets the port or socket work until `isDone`. False: not within `limit`. A stop ends it, as it would not
    // end Qt's own waits.
    bool waitUntil(const std::function<bool()> &isDone, Duration limit);

private:
    std::stop_token m_stop;
    Duration m_timeout;
    QEventLoop m_events; // from the beginning: a port or socket that opens without one stays deaf
};
