/*
 * Fetches the trend files of an instrument into the download folder, and its policy files where it
 * supports them. downloadOverIAP first learns the protocol revision and then takes the way with
 * numbered sessions or the legacy one. Both meet in readFiles, which alternates nextFile and
 * readFile until no file is left. The optional session number in FileReading tells requests and
 * answer checks which of the two ways is in use. One IapExchange carries the whole talk, so a step
 * must not leave a stray answer behind for the next. A trend that fails ends the download, while a
 * failed policy is logged unless a file could not be written.
 */
#include "instruments/BaseConnection.h"
#include "instruments/DownloadOverProtocol.h"
#include "instruments/ProtocolError.h"
#include "instruments/iap/IapDeviceInfo.h"
#include "instruments/iap/IapExchange.h"
#include "instruments/iap/IapRequests.h"
#include "instruments/iap/IapSession.h"

#include <QDeadlineTimer>
#include <QDebug>
#include <QElapsedTimer>

using enum ProtocolErrorKind;
using Key = ProgressRecord::Key;

namespace {

// 1 GiB, which also keeps the offset in readFile well within its quint32.
constexpr qint64 LARGEST_FILE_BYTES = 1 << 30; // archives are unpacked from memory
// Counted for one block, not for the whole file.
constexpr int REPEATED_REQUESTS = 3;

// The versions of the trend that instruments without sessions may have.
constexpr quint32 FIRST_TREND_VERSION = 0x1006;
constexpr quint32 LAST_TREND_VERSION = 0x1009;

// Holds references to what the caller owns, so it must not outlive the call it is made for.
struct FileReading {
    IapExchange &exchange;
    const TrendDownload &download;
    Iap::SessionType type;
    // Absent on the legacy way, where requests carry no session and a NAK can mean the end of the
    // files.
    Iap::SessionId session;
};

void openLegacyTrendSession(IapExchange &exchange)
{
    const auto reply = exchange.ask(Iap::requestLegacyTrendSession(), Iap::is<Iap::LegacyTrendSession>);
    // Silence has already thrown inside ask. An empty reply means that the instrument said other
    // things only.
    if (!reply)
        throw ProtocolError(TransferInterruptedError, "no trend session");
    const quint32 version = std::get<Iap::LegacyTrendSession>(*reply).trendVersion;
    if (version < FIRST_TREND_VERSION || version > LAST_TREND_VERSION) {
        // The number appears in decimal digits: version 0x100A is reported as 4106.
        throw ProtocolError(TrendVersionNotSupported,
                            "Trend Version " + std::to_string(version) + " is not supported.");
    }
}

bool isStatus(const Iap::Reply &reply, quint8 status)
{
    const auto *found = std::get_if<Iap::TransferStatus>(&reply);
    return found && found->status == status;
}

// What a reply is to the question for the next file.
enum class Answer {
    None,
    AskAgain, // a status without an error
    Final     // a file, that there are no more, or a failure
};

// Sorts replies for both ways of reading. Status 0 gives AskAgain, status 4 and other errors give
// Final, as does a file. An ACK gives None, which leaves the question open.
Answer answerIn(const Iap::Reply &reply, Iap::SessionId session)
{
    if (const auto *status = std::get_if<Iap::TransferStatus>(&reply))
        return status->status == Iap::STATUS_NO_ERROR ? Answer::AskAgain : Answer::Final;
    const auto *nak = std::get_if<Iap::Nak>(&reply);
    // With a session this NAK is no answer. It then stays unaccepted, and waitFor throws it as a
    // refusal.
    const bool isLegacyEnd = nak && !session && nak->type == Iap::NAK_NO_MORE_TREND_FILE;
    return isLegacyEnd || Iap::is<Iap::FileInfo>(reply) ? Answer::Final : Answer::None;
}

IapExchange::Accepts anyAnswer(Iap::SessionId session)
{
    // Captures the session by value, because the function is used after this call has returned.
    return [session](const Iap::Reply &reply) { return answerIn(reply, session) != Answer::None; };
}

// Instruments take minutes to prepare their files. Meanwhile they want signs of life, and answer each with an
// ACK, beside which the answer to the request comes when it is ready.
Iap::Reply askForPreparedFile(const FileReading &reading)
{
    IapExchange &exchange = reading.exchange;
    const Iap::SessionId session = reading.session;
    const ProtocolTimings &timings = exchange.timings();
    const IapExchange::Accepts isAnswer = anyAnswer(session);
    const auto isAnswerOrAck = [&isAnswer](const Iap::Reply &reply) {
        return isAnswer(reply) || Iap::is<Iap::Ack>(reply);
    };

    // One limit for the whole preparation. Requests to ask again do not extend it.
    const QDeadlineTimer ready(timings.ready);
    bool mustAsk = true;
    for (;;) {
        // The first round sends the request without waiting, and the pause below listens for the
        // answer. Later rounds send a sign of life, unless a status wanted the question repeated.
        if (std::exchange(mustAsk, false)) {
            exchange.send(Iap::requestFileInfo(session));
        } else {
            // The ACK and the answer may come in either order, so both are accepted here.
            const auto reply = exchange.ask(Iap::keepAlive(), isAnswerOrAck);
            if (!reply)
                throw ProtocolError(TransferInterruptedError, "no acknowledgement");
            const Answer answer = answerIn(*reply, session);
            if (answer == Answer::Final) {
                // The answer overtook the ACK, which is still due. It is collected here so that it
                // does not turn up in a later wait, but the file information counts even if the
                // ACK never comes.
                tryOptional("Acknowledgement",
                            [&] { exchange.waitFor(Iap::is<Iap::Ack>, timings.extraReply); });
                return *reply;
            }
            // An ACK leaves this false, so the next round sends another sign of life.
            mustAsk = answer == Answer::AskAgain;
        }

        const QDeadlineTimer pause(timings.keepAlive);
        // Listens for the rest of the pause instead of sleeping. When no time remains, replies
        // that are already buffered are still looked at.
        while (const auto reply = exchange.waitFor(isAnswer, IapExchange::Duration(pause.remainingTime()))) {
            if (answerIn(*reply, session) == Answer::Final)
                return *reply;
            // The question is not repeated at once but after the pause, so a quick stream of such
            // statuses cannot cause an equally quick stream of requests.
            mustAsk = true;
        }
        // Looked at after the pause, so an answer from the last round still counts and the wait
        // may run somewhat past the limit.
        if (ready.hasExpired())
            throw ProtocolError(
                TransferNotStarted, "File Transfer Not Started",
                QStringLiteral("The device answered, but did not get its files ready in time."));
    }
}

// Instruments answer this at once, if only to be asked again.
Iap::Reply askForFurtherFile(const FileReading &reading)
{
    IapExchange &exchange = reading.exchange;
    // The shorter form of ask would treat undecodable bytes as silence. Here they are an error of
    // their own.
    const auto reply = exchange.ask(Iap::requestFileInfo(reading.session), anyAnswer(reading.session),
                                    exchange.timings().reply, IapExchange::Noise::IsAnError);
    if (!reply)
        throw ProtocolError(TransferInterruptedError, "no file information");
    // When told to ask again, this starts over with the patient way, which sends the request anew
    // and has its full time.
    return answerIn(*reply, reading.session) == Answer::Final ? *reply : askForPreparedFile(reading);
}

// Absent: there are no more.
std::optional<Iap::FileInfo> nextFile(const FileReading &reading, int filesRead)
{
    // The first file of a policy session is not among these and goes the quick way.
    const bool isFirstOfTrend = reading.type == Iap::FILE_SESSION_READ_TREND && filesRead == 0;
    const bool mustBePrepared = isFirstOfTrend || !reading.session; // older instruments prepare each
    const Iap::Reply reply = mustBePrepared ? askForPreparedFile(reading) : askForFurtherFile(reading);
    if (const auto *file = std::get_if<Iap::FileInfo>(&reply))
        return *file;
    // Status 4 is the regular end and skips the check for failures. Other replies that get through
    // throwIfFailed also count as the end.
    if (!isStatus(reply, Iap::STATUS_NO_MORE_FILE))
        throwIfFailed(reply, reading.download.instrument);
    return std::nullopt;
}

// Absent when the answer was lost or damaged.
std::optional<Iap::Reply> requestBlock(const FileReading &reading, quint32 offset)
{
    // A status without an error is not accepted, so waitFor skips it and goes on waiting for the
    // block.
    const auto isAnswer = [](const Iap::Reply &reply) {
        return Iap::is<Iap::DataBlock>(reply) ||
               (Iap::is<Iap::TransferStatus>(reply) && !isStatus(reply, Iap::STATUS_NO_ERROR));
    };
    try {
        // Also empty when only skipped replies came, which the caller treats like a lost answer.
        return reading.exchange.ask(Iap::requestDataBlock(reading.session, offset), isAnswer);
    } catch (const TransportError &error) {
        // Only a timeout here, and a damaged frame below, are worth another request. A lost
        // connection or a refusal goes on to the caller.
        if (error.kind != TransportErrorKind::ConnectionTimeOutError)
            throw;
    } catch (const ProtocolError &error) {
        if (error.kind != ParserError)
            throw;
    }
    return std::nullopt;
}

// Blocks do not tell where they belong. So nothing may be left on the line that could be taken for the next
// one: neither a late answer nor a second one.
void readFile(const FileReading &reading, const Iap::FileInfo &info, IncomingFile file)
{
    bool isLast = false;
    int repeated = 0;
    while (!isLast) {
        // Looks at the announced size and at what has really come, since the two may differ.
        // Checked before the cast below, which would otherwise cut off large offsets.
        if (std::max<qint64>(info.size, file.size()) > LARGEST_FILE_BYTES)
            throw ProtocolError(TransferInterruptedError, "the file is too large");
        // The offset is the number of bytes stored so far. With 1000 bytes stored it asks for
        // offset 1000, and after a lost answer for 1000 again, because the file has not grown.
        const std::optional<Iap::Reply> reply = requestBlock(reading, static_cast<quint32>(file.size()));
        if (!reply) {
            // Three repeats are allowed. The fourth missing answer in a row ends the download.
            if (++repeated > REPEATED_REQUESTS)
                throw ProtocolError(TransferInterruptedError, "no data");
            // A late answer to the lost request would otherwise be appended twice, once for itself
            // and once for the repeat.
            reading.exchange.waitForSilence();
            continue;
        }

        throwIfFailed(*reply, reading.download.instrument);
        // Relies on throwIfFailed to throw for an error status, the other reply that requestBlock
        // lets through.
        const auto &block = std::get<Iap::DataBlock>(*reply);
        // Without new bytes the offset would stay the same and the loop could run forever. An
        // empty last block is fine and just ends the file.
        if (block.bytes.empty() && !block.isLast)
            throw ProtocolError(TransferInterruptedError, "an answer without data");
        isLast = block.isLast;
        // Must come before the exchange is used again, because the block's bytes last only until
        // then.
        file.append(block.bytes);
        reading.download.progress({Key::value, progressValue(file.size(), info.size)});
        // After a repeat both requests may have been answered, so the second answer can still be
        // on its way even if nothing is buffered yet.
        if (repeated > 0 || reading.exchange.hasMore())
            reading.exchange.waitForSilence();
        repeated = 0;
    }
    // Reached only after the last block. When an exception ends the loop, the file is dropped
    // without this call.
    file.finish();
}

// Runs after all files have been read. An empty list is an error for a trend, though not for a
// policy.
void unpackTrend(const QStringList &names, DownloadFolder &folder)
{
    if (names.isEmpty())
        throw ProtocolError(NothingRecorded, "no trend files");
    for (const QString &name : names)
        folder.unzipTrendFile(name);
}

// Their names.
QStringList readFiles(const FileReading &reading)
{
    const TrendDownload &download = reading.download;
    QElapsedTimer timer;
    timer.start();
    QStringList names;
    while (const std::optional<Iap::FileInfo> file = nextFile(reading, names.size())) {
        download.progress({Key::description, 0, file->name});
        // Comes after the first file was announced, so an instrument without files does not cause
        // a folder here.
        download.folder.create();
        readFile(reading, *file, download.folder.newFile(file->name));
        qInfo() << "Filename :" << file->name << file->size << "bytes";
        names.append(file->name);
        if (names.size() == 1 && download.instrument.type == DeviceTypeEnum::ARBEL)
            download.progress({Key::value, 100});
    }
    qInfo("File Transfer Done : %lld seconds", timer.elapsed() / 1000);
    return names;
}

// What is read in a session, and what people see meanwhile.
struct SessionKind {
    Iap::SessionType type;
    Iap::ActionType action;
    const char *title;
    const char *preparation;
};
constexpr SessionKind TREND_SESSION{Iap::FILE_SESSION_READ_TREND, Iap::TREND_FILE, "Downloading Trend File",
                                    "Preparing to download trend files"};
constexpr SessionKind POLICY_SESSION{Iap::FILE_SESSION_READ_POLICY, Iap::CARROWEL_POLICY,
                                     "Downloading Policy File", "Preparing to download policy file"};

QStringList readSession(IapExchange &exchange, const TrendDownload &download, const SessionKind &kind)
{
    download.progress({Key::value, 0});
    download.progress({Key::title, 0, QLatin1String(kind.title)});
    download.progress({Key::description, 0, QLatin1String(kind.preparation)});
    const quint8 session = openSession(exchange, SessionUse::Read,
                                       Iap::requestReadSession(kind.type, kind.action), download.instrument);
    // The number makes the optional present even when it is 0, and that alone marks the way with
    // sessions.
    QStringList names = readFiles({exchange, download, kind.type, session});
    // Its answer must not be taken for one to the next session.
    const auto isAnswer = [](const Iap::Reply &reply) {
        return Iap::is<Iap::EndOfSession>(reply) || Iap::is<Iap::TransferStatus>(reply);
    };
    // The files are already stored, so a failure here does not undo them. When readFiles throws,
    // the session is not ended.
    tryOptional("End of session", [&] {
        exchange.send(Iap::endSession(Iap::CMD_READ_FILE, session));
        exchange.waitFor(isAnswer, exchange.timings().extraReply);
    });
    return names;
}

void readTrend(IapExchange &exchange, const TrendDownload &download)
{
    // The session is ended before unpacking starts, so the instrument does not wait for it.
    unpackTrend(readSession(exchange, download, TREND_SESSION), download.folder);
    download.progress({Key::fileName});
}

void readLegacyTrend(IapExchange &exchange, const TrendDownload &download)
{
    download.progress({Key::title, 0, QLatin1String(TREND_SESSION.title)});
    download.progress({Key::value, 0});
    download.progress({Key::description, 0, QLatin1String(TREND_SESSION.preparation)});
    openLegacyTrendSession(exchange);
    // The absent session makes nextFile treat each file as one to be prepared.
    unpackTrend(readFiles({exchange, download, Iap::FILE_SESSION_READ_TREND, std::nullopt}), download.folder);
    download.progress({Key::description});
}

void readPolicy(IapExchange &exchange, const TrendDownload &download)
{
    // The names are not needed: policy files are not unpacked, and having none is no error.
    readSession(exchange, download, POLICY_SESSION);
    download.progress({Key::fileName});
}

} // namespace

DeviceInformation downloadOverIAP(BaseConnection &connection, const TrendDownload &download)
{
    IapExchange exchange(connection, download.timings);
    DeviceInformation device = getDeviceInfo(exchange, download.instrument, Iap::PROTOCOL_REVISION_1022);
    // Revisions from 0x1022 up to 0x1028 take the legacy way. Older ones were refused by
    // getDeviceInfo.
    if (device.protocolRevisionVersion >= Iap::PROTOCOL_REVISION_1029)
        readTrend(exchange, download);
    else
        readLegacyTrend(exchange, download);

    // Comes after the trend has been unpacked, so trouble with the policy does not cost the trend.
    if (policyDataSupported(device))
        tryOptional("Policy Download", [&] { readPolicy(exchange, download); });
    else
        qInfo("Not Supporting Policy Data");
    return device;
}
