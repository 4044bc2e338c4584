// What this program asks of monitors, as whole frames.
#pragma once

#include "instruments/FrameCodec.h"
#include "instruments/iap/IapCommands.h"

#include <QDataStream>

namespace Iap {

// Numbers go out in network order, each as wide as its type.
template <class... Numbers> QByteArray payload(Numbers... numbers)
{
    QByteArray bytes;
    QDataStream stream(&bytes, QIODevice::WriteOnly);
    static_cast<void>((stream << ... << numbers));
    return bytes;
}

template <class... Numbers> QByteArray request(Command command, Numbers... numbers)
{
    return IAP_CODEC.build(command, payload(numbers...));
}

inline QByteArray requestProtocolRevision()
{
    return request(PROREV);
}

inline QByteArray keepAlive()
{
    return request(KEEPALIVE);
}

inline QByteArray requestDataGroup(DataGroup group)
{
    return request(DATA_GROUP, group);
}

inline QByteArray requestTimeZone()
{
    return request(REQUEST_TIME_ZONE);
}

inline QByteArray enableEnhancedDataGroups(int protocolRevision)
{
    return request(SET_ENHANCED_FEATURE, static_cast<quint16>(protocolRevision), quint8(1));
}

inline QByteArray exchangeFeatures()
{
    constexpr quint8 PEER_TYPE = 2; // as instruments number the programs that they know
    return request(FEATURE_EXCHANGE, PEER_TYPE, quint16(PROTOCOL_REVISION_1037), quint32(0));
}

inline QByteArray requestReadSession(SessionType type, ActionType action)
{
    return request(CMD_READ_FILE, REQUEST_SESSION, type, action);
}

inline QByteArray requestWriteSession(SessionType type, ActionType action, int blockSize)
{
    return request(CMD_WRITE_FILE, REQUEST_SESSION, type, action, static_cast<quint16>(blockSize));
}

inline QByteArray requestLegacyTrendSession()
{
    return request(CMD_READ_FILE_LEGACY, FILE_TRANSFER_READ_TREND_SESSION_REQUEST_LEGACY);
}

inline QByteArray requestFileInfo(SessionId session)
{
    return session ? request(CMD_READ_FILE, REQUEST_FILE_INFO, *session)
                   : request(CMD_READ_FILE_LEGACY, FILE_TRANSFER_READ_TREND_FILE_REQUEST_FILE_INFO_LEGACY);
}

inline QByteArray requestDataBlock(SessionId session, quint32 offset)
{
    return session ? request(CMD_READ_FILE, REQUEST_DATA_BLOCK, *session, offset)
                   : request(CMD_READ_FILE_LEGACY, FILE_TRANSFER_READ_DATA_BLOCK_LEGACY, quint8(0), offset);
}

// `command` is CMD_READ_FILE or CMD_WRITE_FILE.
inline QByteArray endSession(Command command, quint8 session)
{
    return request(command, REQUEST_END_SESSION, session);
}

// Names go out with one byte for each character.
inline QByteArray announceFile(SessionId session, const QString &name, int size)
{
    const QByteArray head =
        session ? payload(REQUEST_FILE_INFO, *session) : payload(FILE_TRANSFER_WRITE_INFO_LEGACY, quint8(0));
    return IAP_CODEC.build(session ? CMD_WRITE_FILE : CMD_WRITE_FILE_LEGACY,
                           head + name.toLatin1() + payload(quint32(size)));
}

inline QByteArray sendDataBlock(SessionId session, int offset, const QByteArray &bytes, bool isLast)
{
    const auto position = static_cast<quint32>(offset);
    if (session) {
        return IAP_CODEC.build(
            CMD_WRITE_FILE,
            payload(isLast ? REQUEST_LAST_DATA_BLOCK : REQUEST_DATA_BLOCK, *session, position) + bytes);
    }
    const LegacyWrite kind =
        isLast ? FILE_TRANSFER_WRITE_LAST_DATABLOCK_LEGACY : FILE_TRANSFER_WRITE_DATABLOCK_LEGACY;
    return IAP_CODEC.build(CMD_WRITE_FILE_LEGACY, payload(kind, quint8(0), position) + bytes);
}

} // namespace Iap
