#include "instruments/iap/IapFileWrite.h"

#include "foundation/FileError.h"
#include "foundation/FileHelper.h"
#include "instruments/ProtocolError.h"
#include "instruments/iap/IapDeviceInfo.h"
#include "instruments/iap/IapExchange.h"
#include "instruments/iap/IapRequests.h"
#include "instruments/iap/IapSession.h"

#include <QFileInfo>

using enum ProtocolErrorKind;

namespace {

constexpr int FILE_TRANSFER_CHUNK_SIZE = 4089;

struct SystemFault {
    quint32 code;
    const char *text;
};
constexpr SystemFault SYSTEM_FAULTS[] = {
    {0x80000A00, "Speaker fault"},
    {0x80001C0B, "MIB board failure"},
    {0x80000700, "NIBP board failure"},
    {0x80000702, "NIBP module present"},
    {0x80000703, "NIBP module not present"},
    {0x80002103, "Temperature module present"},
    {0x80002104, "Temperature module not present"},
    {0x80001F07, "Gravlin module present"},
    {0x80001F08, "Gravlin module not present"},
    {0x80001A00, "Can't find MTD partition"},
    {0x80001A01, "Can't read U-Boot Environment"},
    {0x80001A02, "Environment space full"},
    {0x80001A03, "MCU write failed"},
    {0x80001A04, "Can't choose rootfs volume"},
    {0x80001A05, "Can't find rootfs volume"},
    {0x80001A06, "Can't find MCU Board ID"},
    {0x80001A07, "Can't read zip file"},
    {0x80001A08, "Upgrade already in progress"},
    {0x80001A09, "Certificate file too large"},
    {0x80001A0A, "Can't read certificate file"},
    {0x80001A0B, "Can't read certificate authority"},
    {0x80001A0C, "Certificate file failed validation"},
    {0x80001A0D, "Image signature/checksum check failed"},
};

void requireNoSystemFault(IapExchange &exchange, const Instrument &instrument)
{
    const quint32 code = readDeviceInfo(exchange).systemFault;
    if (code == 0)
        return;
    const auto *fault = std::ranges::find(SYSTEM_FAULTS, code, &SystemFault::code);
    throw ProtocolError(InstrumentSystemFaultError,
                        std::string(instrument.fullName) + " System Fault - " +
                            (fault == std::end(SYSTEM_FAULTS) ? std::to_string(code) : fault->text));
}

// Every part of a file waits for its answer.
void sendPart(IapExchange &exchange, const QByteArray &request, Iap::SessionId session,
              const Instrument &instrument)
{
    const auto isAnswer = [session](const Iap::Reply &reply) {
        return session ? Iap::is<Iap::TransferStatus>(reply) : Iap::is<Iap::Ack>(reply);
    };
    const auto reply = exchange.ask(request, isAnswer);
    if (!reply)
        throw ProtocolError(TransferError, Iap::transferStatusText(Iap::STATUS_WRITE_ERROR));
    throwIfFailed(*reply, instrument);
}

void sendFile(IapExchange &exchange, const SentFile &file, Iap::SessionId session,
              const Instrument &instrument)
{
    const QByteArray &content = file.content;
    sendPart(exchange, Iap::announceFile(session, file.name, content.size()), session, instrument);
    bool isLast = false;
    for (int offset = 0; !isLast; offset += FILE_TRANSFER_CHUNK_SIZE) {
        const QByteArray block = content.mid(offset, FILE_TRANSFER_CHUNK_SIZE);
        isLast = block.size() < FILE_TRANSFER_CHUNK_SIZE; // so it may be empty
        sendPart(exchange, Iap::sendDataBlock(session, offset, block, isLast), session, instrument);
    }
}

} // namespace

SentFile loadPolicy(const QString &path)
{
    try {
        return {SentFileType::Policy, QFileInfo(path).fileName(), readBytesFromFile(path)};
    } catch (const FileError &error) {
        throw ProtocolError(FileIOError, error.what());
    }
}

SentFile loadNetworkConfiguration(QByteArray text)
{
    if (text.endsWith('\0') || text.endsWith('\n'))
        text.chop(1);
    return {SentFileType::NetworkConfiguration, QStringLiteral("Network Config"), text};
}

QString writeOverIAP(BaseConnection &connection, const Instrument &instrument, const SentFile &file,
                     const ProtocolTimings &timings)
{
    const bool isPolicy = file.type == SentFileType::Policy;
    IapExchange exchange(connection, timings);
    const DeviceInformation device = getDeviceInfo(
        exchange, instrument, isPolicy ? Iap::PROTOCOL_REVISION_1031 : Iap::PROTOCOL_REVISION_1022);
    requireNoSystemFault(exchange, instrument);

    if (device.protocolRevisionVersion >= Iap::PROTOCOL_REVISION_1029) {
        const QByteArray request = Iap::requestWriteSession(
            isPolicy ? Iap::FILE_SESSION_WRITE_POLICY : Iap::FILE_SESSION_WRITE_NETWORKCONFIG,
            isPolicy ? Iap::CARROWEL_POLICY : Iap::NETWORK_CONFIG, FILE_TRANSFER_CHUNK_SIZE);
        const quint8 session = openSession(exchange, SessionUse::Write, request, instrument);
        sendFile(exchange, file, session, instrument);
        exchange.send(Iap::endSession(Iap::CMD_WRITE_FILE, session));
    } else {
        // Instruments that take a policy all know sessions.
        sendFile(exchange, {file.type, QStringLiteral("wifi.cfg"), file.content}, std::nullopt, instrument);
    }
    const QString text = isPolicy ? QStringLiteral("The policy file was successfully sent to %1.")
                                  : QStringLiteral("Please restart %1 to establish new setting.");
    return text.arg(QLatin1String(instrument.fullName));
}
