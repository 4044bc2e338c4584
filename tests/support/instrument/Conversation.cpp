/*
 * Plays one connection from the host's arrival to its departure. Received bytes pass a check of
 * the baud rate, are cut into frames and printed, and sound frames are answered. An answer comes
 * from the first rule that applies, or else from the instrument, whose contents are framed here
 * before they go to the line.
 */
#include "Conversation.h"

#include "Print.h"

#include <QThread>

void Conversation::serveNextHost()
{
    m_line.waitForHost();
    printLine("connected");
    m_instrument.begin();
    // Occurrences are counted per connection, so they start anew with it.
    for (AnswerRule &rule : m_rules)
        rule.count = 0;

    HostFrames frames(m_instrument.marks());
    for (QByteArray bytes = m_line.receive(); !bytes.isEmpty(); bytes = m_line.receive()) {
        if (m_baudRate != m_line.baudRate()) {
            m_baudRate = m_line.baudRate();
            printLine(QByteArray::number(m_baudRate) + " baud");
        }
        // A 0 on either side means that there is no rate to compare. Bytes at the wrong rate never
        // reach `frames`.
        if (m_instrument.baudRate() != 0 && m_baudRate != 0 && m_instrument.baudRate() != m_baudRate) {
            printLine("garbage: the instrument listens at " + QByteArray::number(m_instrument.baudRate()));
            continue;
        }
        frames.append(bytes);
        // One receipt can hold several frames or end within one; the rest waits in `frames` for
        // the next.
        while (const std::optional<Heard> heard = frames.next())
            hear(*heard);
    }
    printLine("closed");
}

void Conversation::hear(const Heard &heard)
{
    const auto isLetter = [](char byte) { return byte >= ' ' && byte <= '~'; };
    if (heard.content) {
        printLine(heard.bytes.toHex(' ').toUpper());
        answer(*heard.content);
    } else if (std::all_of(heard.bytes.begin(), heard.bytes.end(), isLetter)) {
        printLine(heard.bytes);
    } else {
        printLine("no frame: " + heard.bytes.toHex(' ').toUpper());
    }
}

void Conversation::answer(const QByteArray &request)
{
    if (const AnswerRule *rule = findRule(request)) {
        answerByRule(*rule, request);
        return;
    }
    for (const QByteArray &content : m_instrument.answer(request))
        m_line.send(frameOf(m_instrument.marks(), content));
}

const AnswerRule *Conversation::findRule(const QByteArray &request)
{
    const AnswerRule *found = nullptr;
    for (AnswerRule &rule : m_rules) {
        if (!request.startsWith(rule.request))
            continue;
        // Counts go on after a rule has been found. With "73#1" and "73 05#2", the first request
        // 73 05 takes the first rule but counts for both, so the second request takes the second
        // rule.
        ++rule.count;
        if (!found && (rule.occurrence == 0 || rule.occurrence == rule.count))
            found = &rule;
    }
    return found;
}

// Bytes and frames without a pause between them go out together.
void Conversation::answerByRule(const AnswerRule &rule, const QByteArray &request)
{
    const auto frame = [this](const QByteArray &content) { return frameOf(m_instrument.marks(), content); };
    // Asked for at most once, since answering can move the instrument on: "first second" must take
    // both frames from the same answer. A rule without these words leaves the instrument's state
    // alone.
    std::optional<QByteArrayList> usual; // what the instrument does for it counts, too
    const auto usualFrames = [&] {
        if (!usual)
            usual = m_instrument.answer(request);
        return *usual;
    };

    QByteArray bytes;
    for (const QString &word : rule.words) {
        if (const std::optional<char> byte = byteFromWord(word)) {
            bytes += *byte;
        } else if (word.startsWith(QLatin1Char('['))) {
            // fromHex passes over the brackets as it does over spaces.
            bytes += frame(QByteArray::fromHex(word.toLatin1()));
        } else if (word == QLatin1String("usual")) {
            for (const QByteArray &content : usualFrames())
                bytes += frame(content);
        } else if (word == QLatin1String("first")) {
            bytes += frame(usualFrames().value(0));
        } else if (word == QLatin1String("second")) {
            // Where the answer has no such frame, value() gives empty content, which is framed all
            // the same: start mark, 00, 00, end mark.
            bytes += frame(usualFrames().value(1));
        } else {
            // What was gathered so far has to leave before the pause or the cut.
            m_line.send(std::exchange(bytes, {}));
            if (word == QLatin1String("cut"))
                m_line.cut();
            else
                QThread::msleep(word.chopped(2).toULong());
        }
    }
    m_line.send(bytes);
}
