// Plays an instrument inside the test, without waiting unless told to: whenever something is sent, the next
// answer of the script comes in, in the pieces in which it was written.
#pragma once

#include "instruments/BaseConnection.h"

#include <QByteArrayList>
#include <deque>
#include <thread>

// "C3 01 10 10 C6" as bytes.
inline QByteArray hexBytes(const char *text)
{
    return QByteArray::fromHex(text);
}

class ScriptedConnection : public BaseConnection {
public:
    using Script = std::vector<QByteArrayList>;

    explicit ScriptedConnection(Script answers)
        : BaseConnection({}, ProtocolTimings().tcpTimeout), m_answers(answers.begin(), answers.end())
    {}

    QByteArrayList sent;
    Duration untilNextPiece{}; // over a slow line

    void connectionOpen(const Instrument &) override {}

    void send(const QByteArray &bytes) override
    {
        sent.append(bytes);
        if (m_answers.empty())
            return;
        m_incoming.append(m_answers.front());
        m_answers.pop_front();
    }

    std::optional<QByteArray> recv(Duration) override
    {
        if (m_incoming.isEmpty())
            return std::nullopt;
        std::this_thread::sleep_for(untilNextPiece);
        return m_incoming.takeFirst();
    }

private:
    std::deque<QByteArrayList> m_answers;
    QByteArrayList m_incoming;
};
