// An answer that a test puts in place of the instrument's own: "73 05#3=C3 FF 04 04 73 06 cut".
#pragma once

#include <QByteArray>
#include <QStringList>
#include <optional>

struct AnswerRule {
    QByteArray request;  // how the contents of the requests begin
    int occurrence = 0;  // the only one it holds for, counted from 1 for each host; 0: all
    QStringList words{}; // of the answer
    int count = 0;       // such requests of this host
};
inline constexpr char ANSWER_RULE_HELP[] =
    "Answers requests in its own way. The request is the beginning of a frame's command and payload, and #3 "
    "picks the third one of a connection. The answer is a row of these, and nothing for silence: "
    "C3 (a byte), [02 0B] (a frame with this command and payload), usual (the instrument's own answer), "
    "first and second (the frames of that answer), 50ms (a pause), cut (of the connection).";

// Throws std::runtime_error for what is no rule.
AnswerRule readAnswerRule(const QString &text);

// A byte as "C3"; absent for anything else.
std::optional<char> byteFromWord(const QString &word);
