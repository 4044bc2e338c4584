/*
 * Answers the requests of a monitor, chosen by their first byte and limited by model and revision.
 * Files are read in two ways: from SESSION_REVISION on within numbered sessions, before it with
 * the legacy command. Both take files from the same list, keep the current one in m_talk and serve
 * it in blocks by offset. Some answers are held back at first and come with a later keep-alive, or
 * when the host asks for a file again. A new host clears m_talk, while the settings stay as they
 * are.
 */
#include "Instrument.h"

#include "Bytes.h"

#include <cctype>
#include <optional>

namespace {

// The first byte of a request.
enum Command {
    REVISION = 0x10,
    KEEP_ALIVE = 0x11,
    DATA_GROUP = 0x20,
    ENHANCED_FEATURES = 0x2A,
    FEATURE_EXCHANGE = 0x2B,
    TIME_ZONE = 0x46,
    READ_LEGACY = 0x71,
    READ = 0x73
};

const QByteArray ACK = "\x01";
const QByteArray NAK_INVALID_COMMAND = "\x02\x01";
const QByteArray NAK_NOT_SUPPORTED = "\x02\x02";
const QByteArray NAK_NO_MORE_TREND_FILES = "\x02\x0B";

// These values go to the host as they are, in fileStatus().
enum FileStatus { READ_ERROR = 2, FILE_NOT_EXIST = 3, NO_MORE_FILE = 4, CREATE_SESSION_FAILED = 5 };

// Has to agree with the types in the table of models, since isModel() compares the two.
enum ModelType { ARBEL = 2, VELTO_31 = 6, ZM = 7 };

constexpr int SESSION_REVISION = 0x1029; // older instruments read files without sessions
constexpr int TREND_VERSION = 0x1007;    // that those announce

class Monitor : public PlayedInstrument {
public:
    explicit Monitor(InstrumentSettings settings) : m_settings(std::move(settings)) {}

    FrameMarks marks() const override { return MONITOR_MARKS; }
    int baudRate() const override { return m_settings.baudRate; }
    void begin() override { m_talk = {}; }
    QByteArrayList answer(const QByteArray &request) override;

private:
    // What is forgotten when the host goes.
    struct Talk {
        bool isEnhanced = false;
        // 0 until one is opened. Its low byte is what the host sees and sends back.
        int session = 0;
        bool isPreparing = false; // the session's first answer takes a while
        QList<ServedFile> filesToCome;
        // Without a name when none has been taken.
        ServedFile file;
        std::optional<QByteArray> held; // answers a request that had no answer yet
        int keepAlivesToGo = 0;         // until then
    };

    QByteArrayList dataGroup(int group) const;
    QByteArray deviceInfo() const;
    QByteArrayList attachedDevices() const;
    QByteArray timeZone() const;
    bool hasPolicy() const;

    QByteArrayList keepAlive();
    QByteArrayList hold(const QByteArray &answer, int keepAlives);

    QByteArrayList read(const QByteArray &request);
    QByteArray openSession(int type, int action);
    QByteArrayList nextFile();
    QByteArray fileStatus(FileStatus status) const
    {
        return "\x73\x0B" + number(status) + session() + number(0);
    }

    QByteArrayList readLegacy(const QByteArray &request);
    QByteArrayList nextFileLegacy();

    bool takeFile();
    QByteArray block(quint64 offset) const
    {
        return m_talk.file.bytes.mid(static_cast<int>(offset), m_settings.blockSize);
    }
    bool isLastBlock(quint64 offset) const
    {
        // With 10 bytes and blocks of 4, offset 4 is not the last (8 < 10), but 6 and 8 are. A
        // block that ends exactly with the file counts as the last, so no empty one has to follow.
        return offset + m_settings.blockSize >= static_cast<quint64>(m_talk.file.bytes.size());
    }

    int revision() const { return m_settings.revision; }
    bool isModel(ModelType type) const { return m_settings.model.type == type; }
    QByteArray session() const { return number(m_talk.session); }

    const InstrumentSettings m_settings;
    Talk m_talk;
};

QByteArrayList Monitor::answer(const QByteArray &request)
{
    // An empty request reads as 0, matches no command and is refused.
    switch (numberAt(request, 0)) {
    case REVISION:
        return {number(REVISION) + number(revision(), 4)};
    case KEEP_ALIVE:
        return keepAlive();
    case DATA_GROUP:
        return dataGroup(static_cast<int>(numberAt(request, 1)));
    case ENHANCED_FEATURES:
        if (!isModel(ZM) || revision() < 0x1040)
            return {NAK_NOT_SUPPORTED};
        // Lasts until the host goes, and makes deviceInfo() longer.
        m_talk.isEnhanced = true;
        return {number(ENHANCED_FEATURES) + number(1) + number(0)};
    case FEATURE_EXCHANGE:
        if (revision() < 0x1035)
            return {NAK_NOT_SUPPORTED};
        return {number(FEATURE_EXCHANGE) + number(1) + number(revision(), 2) +
                number(m_settings.features, 4)};
    case TIME_ZONE:
        return {timeZone()};
    case READ_LEGACY:
        // The revision admits exactly one of the two read commands.
        return revision() < SESSION_REVISION ? readLegacy(request) : QByteArrayList{NAK_INVALID_COMMAND};
    case READ:
        return revision() >= SESSION_REVISION ? read(request) : QByteArrayList{NAK_INVALID_COMMAND};
    }
    return {NAK_INVALID_COMMAND};
}

QByteArrayList Monitor::dataGroup(int group) const
{
    switch (group) {
    case 0x29:
        return {deviceInfo()};
    case 0x4E:
        return attachedDevices();
    }
    return {NAK_NOT_SUPPORTED};
}

QByteArray Monitor::deviceInfo() const
{
    // A number, or 0 for one with letters. Those stand in the part that hosts have to ask for.
    const QByteArray &serialNumber = m_settings.serialNumber;
    // 35 bytes: 2 + 12 + 1 + 6 + 14.
    QByteArray info = number(0x2029, 2) + padded("V1.0.0.0", 12) + number(m_settings.model.type) +
                      number(serialNumber.toULongLong(), 6) + number(0, 14);
    // 30 bytes more, with the serial number as text, letters included.
    if (m_talk.isEnhanced)
        info += number(0) + padded(serialNumber, 10) + padded("STD", 16) + padded("001", 3);
    return info;
}

QByteArrayList Monitor::attachedDevices() const
{
    if (!isModel(ARBEL) || revision() < 0x1037)
        return {NAK_NOT_SUPPORTED};
    // Stays empty when nothing is attached, and then the host hears nothing.
    QByteArrayList answers;
    for (const auto &[type, serialNumber] : m_settings.attached) {
        QByteArray digits = serialNumber;
        // "AB1234" becomes 1234. Letters further back make the number 0, but the text at the end
        // of the answer keeps the whole serial number, up to 10 characters.
        while (!digits.isEmpty() && !std::isdigit(static_cast<uchar>(digits.front())))
            digits.remove(0, 1);
        answers.append(number(0x204E, 2) + padded("V2.0", 12) + number(type) +
                       number(digits.toULongLong(), 6) + number(1) + number(1) + number(0, 4) +
                       padded(serialNumber, 10));
    }
    return answers;
}

QByteArray Monitor::timeZone() const
{
    if (revision() < (isModel(ZM) ? 0x1040 : 0x1027))
        return NAK_NOT_SUPPORTED;
    // The answer begins with 0x48, not with the command of the request.
    return number(0x48) + padded(m_settings.timeZone, 80);
}

bool Monitor::hasPolicy() const
{
    constexpr quint32 VELTO_31_POLICY = 8;
    return (isModel(ARBEL) && revision() >= 0x1033) ||
           (isModel(VELTO_31) && revision() >= 0x1035 && m_settings.features & VELTO_31_POLICY);
}

QByteArrayList Monitor::keepAlive()
{
    // After hold(answer, 2) the first keep-alive counts down to 1 and gets a bare ACK; the second
    // reaches 0 and brings the held answer behind its ACK. With nothing held, the counter is not
    // touched.
    if (!m_talk.held || --m_talk.keepAlivesToGo > 0)
        return {ACK};
    return {ACK, *std::exchange(m_talk.held, std::nullopt)};
}

QByteArrayList Monitor::hold(const QByteArray &answer, int keepAlives)
{
    m_talk.held = answer;
    m_talk.keepAlivesToGo = keepAlives;
    // No frames: the host hears nothing for this request.
    return {};
}

QByteArrayList Monitor::read(const QByteArray &request)
{
    const quint64 subCommand = numberAt(request, 1);
    // Comes before the check of the session, as there need not be one yet.
    if (subCommand == 3)
        return {openSession(static_cast<int>(numberAt(request, 2)), static_cast<int>(numberAt(request, 3)))};
    // Without the test for 0, a request naming session 0 would pass before any was opened.
    if (m_talk.session == 0 || request.mid(2, 1) != session())
        return {fileStatus(READ_ERROR)};

    const quint64 offset = numberAt(request, 3, 4);
    switch (subCommand) {
    case 1:
        return nextFile();
    case 5:
        if (m_talk.file.name.isEmpty())
            return {fileStatus(FILE_NOT_EXIST)};
        // 8 marks the last block, 6 one that others follow.
        return {number(READ) + number(isLastBlock(offset) ? 8 : 6) + session() + number(0) + block(offset)};
    case 9:
        // Confirms without changing anything here: the session's number holds until another is
        // opened or a new host comes.
        return {"\x73\x0A" + session()};
    }
    return {NAK_INVALID_COMMAND};
}

QByteArray Monitor::openSession(int type, int action)
{
    const bool isTrend = type == 5 && action == 2;
    const bool isPolicy = type == 9 && action == 1 && hasPolicy();
    // A refusal leaves an earlier session as it was.
    if (!isTrend && !isPolicy)
        return fileStatus(CREATE_SESSION_FAILED);
    // An answer held for the session before must not turn up in this one.
    m_talk.held.reset();
    // Requests with the former number are refused from here on.
    ++m_talk.session;
    m_talk.isPreparing = isTrend;
    m_talk.filesToCome = isTrend ? m_settings.trendFiles : QList{m_settings.policy};
    return "\x73\x04" + session() + number(type) + number(action);
}

QByteArrayList Monitor::nextFile()
{
    // Has to come before takeFile(): the held answer belongs to a file already taken, and taking
    // another would skip it.
    if (m_talk.held) // the host has lost its patience
        return {*std::exchange(m_talk.held, std::nullopt)};
    const QByteArray answer = takeFile() ? "\x73\x02" + session() + number(0) +
                                               number(m_talk.file.bytes.size(), 4) + m_talk.file.name
                                         : fileStatus(NO_MORE_FILE);
    // Only the first answer of a trend session is held, for two keep-alives; later ones and those
    // for a policy go out at once.
    return std::exchange(m_talk.isPreparing, false) ? hold(answer, 2) : QByteArrayList{answer};
}

QByteArrayList Monitor::readLegacy(const QByteArray &request)
{
    const quint64 offset = numberAt(request, 3, 4);
    switch (numberAt(request, 1)) {
    case 1:
        // Here 2 marks the last block and 1 one that others follow.
        return {number(READ_LEGACY) + number(isLastBlock(offset) ? 2 : 1) + number(0) + block(offset)};
    case 2:
        return nextFileLegacy();
    case 3:
        // Starts the list of files over.
        m_talk.filesToCome = m_settings.trendFiles;
        return {"\x71\x03\x05" + number(TREND_VERSION, 4)};
    }
    return {NAK_INVALID_COMMAND};
}

QByteArrayList Monitor::nextFileLegacy()
{
    if (m_talk.held)
        return {*std::exchange(m_talk.held, std::nullopt)};
    // Unlike in a session, every answer is held, the one that ends the list too, and comes with
    // the next keep-alive. The name stands before the size here, while nextFile() puts the size
    // first.
    return hold(takeFile() ? number(READ_LEGACY) + number(0, 2) + m_talk.file.name +
                                 number(m_talk.file.bytes.size(), 4)
                           : NAK_NO_MORE_TREND_FILES,
                1);
}

bool Monitor::takeFile()
{
    // At the end of the list an empty file replaces the last one, so its blocks can no longer be
    // read. A file without a name counts as the end as well, which is how an unset policy yields
    // NO_MORE_FILE.
    m_talk.file = m_talk.filesToCome.isEmpty() ? ServedFile{} : m_talk.filesToCome.takeFirst();
    return !m_talk.file.name.isEmpty();
}

} // namespace

std::unique_ptr<PlayedInstrument> monitor(const InstrumentSettings &settings)
{
    return std::make_unique<Monitor>(settings);
}
