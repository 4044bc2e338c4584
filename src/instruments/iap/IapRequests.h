// What this program asks of monitors, as whole frames.
#pragma once

#include "instruments/FrameCodec.h"
#include "instruments/iap/IapCommands.h"

#include <QDataStream>

namespace Iap {

// Numbers go out in network order, each as wide as its type.
template <class... Numbers> QByteArray request(Command command, Numbers... numbers)
{
    QByteArray payload;
    QDataStream stream(&payload, QIODevice::WriteOnly);
    static_cast<void>((stream << ... << numbers));
    return IAP_CODEC.build(command, payload);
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

inline QByteArray endReadSession(quint8 session)
{
    return request(CMD_READ_FILE, REQUEST_END_SESSION, session);
}

} // namespace Iap
