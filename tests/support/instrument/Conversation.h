// One host after another talks to the instrument, and everything that it says is printed.
#pragma once

#include "AnswerRule.h"
#include "Instrument.h"
#include "Line.h"

class Conversation {
public:
    Conversation(Line &line, PlayedInstrument &instrument, QList<AnswerRule> rules)
        : m_line(line), m_instrument(instrument), m_rules(std::move(rules))
    {}

    void serveNextHost();

private:
    void hear(const Heard &heard);
    const AnswerRule *findRule(const QByteArray &request);
    void answer(const QByteArray &request);
    void answerByRule(const AnswerRule &rule, const QByteArray &request);

    Line &m_line;
    PlayedInstrument &m_instrument;
    QList<AnswerRule> m_rules;
    int m_baudRate = 0;
};
