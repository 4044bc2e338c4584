/*
 * Reads a rule such as "73 05#3=C3 cut" with one regular expression: the request's first bytes, an
 * optional occurrence, and the words of the answer. The words stay text here, checked in form, and
 * are turned into bytes when the answer is given.
 */
#include "AnswerRule.h"

#include <QRegularExpression>
#include <stdexcept>

std::optional<char> byteFromWord(const QString &word)
{
    bool isNumber = false;
    const int value = word.toInt(&isNumber, 16);
    // The size refuses "0C3", which toInt would read as 195 too.
    return isNumber && word.size() == 2 ? std::optional(static_cast<char>(value)) : std::nullopt;
}

AnswerRule readAnswerRule(const QString &text)
{
    static const QString BYTES = QStringLiteral("[0-9A-Fa-f]{2}(?: [0-9A-Fa-f]{2})*");
    // Pauses stand before bytes: otherwise the search below would find "50" in "50ms".
    static const QString WORD =
        QStringLiteral("(?:\\d+ms|[0-9A-Fa-f]{2}|\\[%1\\]|usual|first|second|cut)").arg(BYTES);
    static const QRegularExpression RULE(QRegularExpression::anchoredPattern(
        QStringLiteral("(%1)(?:#(\\d+))?=((?:%2(?: |$))*)").arg(BYTES, WORD)));
    const QRegularExpressionMatch rule = RULE.match(text);
    if (!rule.hasMatch())
        throw std::runtime_error("Not an answer: " + text.toStdString());

    // fromHex skips the spaces, and a missing occurrence converts to 0, which means all.
    AnswerRule result{.request = QByteArray::fromHex(rule.captured(1).toLatin1()),
                      .occurrence = rule.captured(2).toInt()};
    static const QRegularExpression WORDS(WORD);
    for (auto words = WORDS.globalMatch(rule.captured(3)); words.hasNext();)
        result.words.append(words.next().captured());
    return result;
}
