#include "instruments/iap/IapReplies.h"

#include "foundation/ByteReader.h"
#include "instruments/ProtocolError.h"

namespace Iap {
namespace {

DeviceInfo readDeviceInfo(ByteReader &reader)
{
    DeviceInfo info;
    reader.skip(12); // software version
    info.type = reader.readBigEndian<quint8>();
    const quint64 serialNumberHigh = reader.readBigEndian<quint16>();
    info.serialNumber = QString::number(serialNumberHigh << 32 | reader.readBigEndian<quint32>());
    reader.skip(6); // active channels, alarms
    info.systemFault = reader.readBigEndian<quint32>();
    reader.skip(4); // monitoring channels
    if (!reader.atEnd()) {
        reader.skip(1); // mode
        info.enhancedSerialNumber = readText(reader, 10);
    }
    return info;
}

AttachedDevice readAttachedDevice(ByteReader &reader)
{
    AttachedDevice device;
    reader.skip(12); // software version
    device.type = reader.readBigEndian<quint8>();
    reader.skip(12); // short serial number, connection, port, channels
    device.serialNumber = readText(reader, 10);
    return device;
}

Reply readDataGroup(ByteReader &reader)
{
    switch (reader.readBigEndian<quint8>()) {
    case DEVICE_INFO:
        return readDeviceInfo(reader);
    case ATTACHED_DEVICES:
        return readAttachedDevice(reader);
    default:
        return OtherReply();
    }
}

Reply readFeatures(ByteReader &reader)
{
    constexpr size_t TYPE_AND_REVISION = 3;
    if (reader.remaining() < TYPE_AND_REVISION + sizeof(quint32))
        return FeatureExchange{0};
    reader.skip(TYPE_AND_REVISION);
    return FeatureExchange{reader.readBigEndian<quint32>()};
}

TransferStatus readTransferStatus(ByteReader &reader)
{
    const auto status = reader.readBigEndian<quint8>();
    return {status, reader.readBigEndian<quint8>()};
}

Reply readFileTransfer(ByteReader &reader)
{
    const auto subCommand = reader.readBigEndian<quint8>();
    switch (subCommand) {
    case FILE_TRANSFER_RESPONSE_SESSION:
        return FileTransferSession{reader.readBigEndian<quint8>()};
    case FILE_TRANSFER_RESPONSE_END_SESSION:
        return EndOfSession();
    case FILE_TRANSFER_RESPONSE_FILE_INFO: {
        FileInfo file;
        reader.skip(2); // session and transfer id
        file.size = reader.readBigEndian<quint32>();
        file.name = readText(reader, reader.remaining());
        return file;
    }
    case FILE_TRANSFER_RESPONSE_DATA_BLOCK:
    case FILE_TRANSFER_RESPONSE_LAST_DATA_BLOCK:
        reader.skip(2); // session and transfer id
        return DataBlock{reader.readBytes(reader.remaining()),
                         subCommand == FILE_TRANSFER_RESPONSE_LAST_DATA_BLOCK};
    case FILE_TRANSFER_COMMAND_STATUS:
        return readTransferStatus(reader);
    default:
        return OtherReply();
    }
}

// An instrument that takes a file answers each part of it with a status.
Reply readReceipt(ByteReader &reader)
{
    switch (reader.readBigEndian<quint8>()) {
    case FILE_TRANSFER_RESPONSE_SESSION:
        return FileTransferSession{reader.readBigEndian<quint8>()};
    case FILE_TRANSFER_RESPONSE_DATA_BLOCK:
    case FILE_TRANSFER_RESPONSE_LAST_DATA_BLOCK:
    case FILE_TRANSFER_COMMAND_STATUS:
        return readTransferStatus(reader);
    default:
        return OtherReply();
    }
}

Reply readLegacyFileTransfer(ByteReader &reader)
{
    const auto subCommand = reader.readBigEndian<quint8>();
    reader.skip(1); // session type or transfer id
    switch (subCommand) {
    case FILE_TRANSFER_READ_TREND_SESSION_REQUEST_LEGACY:
        return LegacyTrendSession{reader.readBigEndian<quint32>()};
    case FILE_TRANSFER_READ_RESPONSE_TREND_FILE_INFO_LEGACY: {
        FileInfo file;
        file.name = readText(reader, reader.remaining() - std::min(reader.remaining(), sizeof(file.size)));
        file.size = reader.readBigEndian<quint32>();
        return file;
    }
    case FILE_TRANSFER_READ_DATA_BLOCK_LEGACY:
    case FILE_TRANSFER_READ_RESPONSE_LAST_DATA_BLOCK_LEGACY:
        return DataBlock{reader.readBytes(reader.remaining()),
                         subCommand == FILE_TRANSFER_READ_RESPONSE_LAST_DATA_BLOCK_LEGACY};
    default:
        return OtherReply();
    }
}

template <size_t size>
const char *textOf(const char *const (&texts)[size], quint8 number, const char *unknown)
{
    return number < size ? texts[number] : unknown;
}

} // namespace

Reply decodeReply(const Frame &frame)
{
    ByteReader reader(frame.payload);
    switch (frame.command) { // instruments need not sum these up
    case ACK:
        return Ack();
    case NAK:
        return Nak{reader.readBigEndian<quint8>()};
    case POWERDOWN:
        return OtherReply();
    default:
        break;
    }

    if (!frame.hasValidChecksum)
        throw ProtocolError(ProtocolErrorKind::ParserError, "CSUM_CHECK_FAILED");
    if (std::optional<InformationFields> information = readInformation(frame))
        return std::move(*information);
    switch (frame.command) {
    case PROREV:
        return ProtocolRevision{reader.readBigEndian<qint32>()};
    case DATA_GROUP:
        return readDataGroup(reader);
    case FEATURE_EXCHANGE:
        return readFeatures(reader);
    case RESPONSE_TIME_ZONE:
        return TimeZone{readText(reader, 80)};
    case CMD_READ_FILE:
        return readFileTransfer(reader);
    case CMD_WRITE_FILE:
        return readReceipt(reader);
    case CMD_READ_FILE_LEGACY:
        return readLegacyFileTransfer(reader);
    default:
        return OtherReply();
    }
}

const char *nakText(quint8 type)
{
    static constexpr const char *TEXTS[] = {
        "Bad Packet",
        "Invalid Command",
        "Request is not supported by the Instrument",
        "QZ Host Com, Tx Error",
        "QZ Host Com, Bad Packet",
        "QZ Host Com, command is not allowed",
        "QZ Tech Board is not available",
        "Profile Write Error",
        "Profile Read Error",
        "Profile Does Not Exist",
        "Not Time Sync",
        "No More Trend Files",
        "Trend Read Error",
        "DataManager Request Format Error",
        "File Transfer Session Creation Error",
        "File limit reach",
        "Process Patient Admit and Discharge Error",
        "Channel TechBoard Configuration Error",
        "Internal Error",
    };
    return textOf(TEXTS, type, "Unknown Nak Type");
}

const char *transferStatusText(quint8 status)
{
    static constexpr const char *TEXTS[] = {
        "No Error",           "Write Error",           "Read Error",
        "File Not Exist",     "No More Files",         "Create Session Failed",
        "File Limit Reached", "Operation in Progress", "Transferring upgrade file has been canceled",
    };
    return textOf(TEXTS, status, "Unknown Status");
}

} // namespace Iap
