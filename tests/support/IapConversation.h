// A talk with a monitor, turn by turn: what the program must say and what a scripted instrument answers.
#pragma once

#include "support/ScriptedConnection.h"

#include <QMetaType>

struct Turn {
    QByteArray request;
    QByteArrayList answer; // in the pieces in which it arrives
};
using Conversation = std::vector<Turn>;
Q_DECLARE_METATYPE(Conversation)

inline Turn turn(const char *request, std::initializer_list<const char *> answer)
{
    Turn result{hexBytes(request), {}};
    for (const char *piece : answer)
        result.answer.append(hexBytes(piece));
    return result;
}

inline Conversation operator+(Conversation first, const Conversation &second)
{
    first.insert(first.end(), second.begin(), second.end());
    return first;
}

inline ScriptedConnection::Script answersOf(const Conversation &conversation)
{
    ScriptedConnection::Script answers;
    for (const Turn &turn : conversation)
        answers.push_back(turn.answer);
    return answers;
}

inline QByteArrayList requestsOf(const Conversation &conversation)
{
    QByteArrayList requests;
    for (const Turn &turn : conversation)
        requests.append(turn.request);
    return requests;
}

inline constexpr char ACK[] = "C3 01 01 01 C6";

// An Arbel with the serial number 1234567.
inline constexpr char DEVICE_INFO[] =
    "C3 23 20 29 56312E302E302E3000000000 02 00000012D687 0000000000000000000000000000 5B C6";
