// What monitors answer.
#pragma once

#include "instruments/FrameCodec.h"
#include "instruments/iap/IapCommands.h"
#include "instruments/iap/IapInformation.h"

#include <QString>
#include <variant>

namespace Iap {

struct Ack {};

struct Nak {
    quint8 type;
};

struct ProtocolRevision {
    int revision;
};

struct DeviceInfo {
    int type; // a DeviceTypeEnum, or one that this program does not know
    QString serialNumber;
    quint32 systemFault;          // 0: none
    QString enhancedSerialNumber; // only when enhanced data groups are on
};

struct TimeZone {
    QString name;
};

struct FeatureExchange {
    quint32 features;
};

struct AttachedDevice {
    int type;
    QString serialNumber;
};

struct LegacyTrendSession {
    quint32 trendVersion;
};

struct FileTransferSession {
    quint8 id;
};

struct EndOfSession {};

struct FileInfo {
    QString name;
    quint32 size;
};

struct DataBlock {
    std::span<const uchar> bytes; // of the frame
    bool isLast;
};

struct TransferStatus {
    quint8 status;
    quint8 session;
};

struct OtherReply {};

using Reply = std::variant<OtherReply, Ack, Nak, ProtocolRevision, DeviceInfo, TimeZone, FeatureExchange,
                           AttachedDevice, LegacyTrendSession, FileTransferSession, EndOfSession, FileInfo,
                           DataBlock, TransferStatus, InformationFields>;

template <class T> bool is(const Reply &reply)
{
    return std::holds_alternative<T>(reply);
}

// Throws ProtocolError for a damaged frame and ShortDataError for one that ends too early.
Reply decodeReply(const Frame &frame);

const char *nakText(quint8 type);
const char *transferStatusText(quint8 status);

} // namespace Iap
