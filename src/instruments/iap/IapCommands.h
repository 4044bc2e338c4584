// The numbers of the monitors' protocol.
#pragma once

#include <QtGlobal>
#include <optional>

namespace Iap {

enum Command : quint8 {
    ACK = 0x01,
    NAK = 0x02,
    PROREV = 0x10, // protocol revision
    KEEPALIVE = 0x11,
    DATA_GROUP = 0x20,
    SET_ENHANCED_FEATURE = 0x2A,
    FEATURE_EXCHANGE = 0x2B,
    ALARM_LIMITS = 0x30,
    REQUEST_TIME_ZONE = 0x46,
    RESPONSE_TIME_ZONE = 0x48,
    SET_INSTRUMENT_EXTENDED_SETTING = 0x5E,
    POWERDOWN = 0x60,
    CMD_WRITE_FILE_LEGACY = 0x70,
    CMD_READ_FILE_LEGACY = 0x71,
    CMD_WRITE_FILE = 0x72,
    CMD_READ_FILE = 0x73
};

enum DataGroup : quint8 {
    SERIAL_NUMBER = 0x01,
    VERSIONS = 0x02,
    SYSTEM_STATUS = 0x06,
    SPO2 = 0x0A,
    PULSE_RATE = 0x0B,
    DATE_TIME = 0x27,
    MAC_ADDRESSES = 0x28,
    DEVICE_INFO = 0x29,
    ATTACHED_DEVICES = 0x4E,
    BATTERY_STATUS = 0x50,
    MANUFACTURING_TEST = 0x52,
    INSTRUMENT_UPGRADE_STATUS = 0x59
};

// Absent: the instrument is older than sessions and speaks the legacy commands.
using SessionId = std::optional<quint8>;

// After CMD_READ_FILE and CMD_WRITE_FILE: odd numbers ask, even ones answer, and any request may get a
// status.
enum FileTransfer : quint8 {
    REQUEST_FILE_INFO = 1,
    FILE_TRANSFER_RESPONSE_FILE_INFO = 2,
    REQUEST_SESSION = 3,
    FILE_TRANSFER_RESPONSE_SESSION = 4,
    REQUEST_DATA_BLOCK = 5,
    FILE_TRANSFER_RESPONSE_DATA_BLOCK = 6,
    REQUEST_LAST_DATA_BLOCK = 7,
    FILE_TRANSFER_RESPONSE_LAST_DATA_BLOCK = 8,
    REQUEST_END_SESSION = 9,
    FILE_TRANSFER_RESPONSE_END_SESSION = 10,
    FILE_TRANSFER_COMMAND_STATUS = 11
};

// After CMD_READ_FILE_LEGACY, by which instruments gave their trend before they knew sessions.
enum LegacyRead : quint8 {
    FILE_TRANSFER_READ_RESPONSE_TREND_FILE_INFO_LEGACY = 0,
    FILE_TRANSFER_READ_DATA_BLOCK_LEGACY = 1, // asks and answers
    FILE_TRANSFER_READ_TREND_FILE_REQUEST_FILE_INFO_LEGACY = 2,
    FILE_TRANSFER_READ_RESPONSE_LAST_DATA_BLOCK_LEGACY = 2,
    FILE_TRANSFER_READ_TREND_SESSION_REQUEST_LEGACY = 3 // asks and answers
};

enum LegacyWrite : quint8 {
    FILE_TRANSFER_WRITE_INFO_LEGACY = 0,
    FILE_TRANSFER_WRITE_DATABLOCK_LEGACY = 1,
    FILE_TRANSFER_WRITE_LAST_DATABLOCK_LEGACY = 3
};

enum SessionType : quint8 {
    FILE_SESSION_WRITE_NETWORKCONFIG = 4,
    FILE_SESSION_READ_TREND = 5,
    FILE_SESSION_READ_POLICY = 9,
    FILE_SESSION_WRITE_POLICY = 10
};
enum ActionType : quint8 { CARROWEL_POLICY = 1, TREND_FILE = 2, NETWORK_CONFIG = 2 };

enum TransferStatusCode : quint8 { STATUS_NO_ERROR = 0, STATUS_WRITE_ERROR = 1, STATUS_NO_MORE_FILE = 4 };
inline constexpr quint8 NAK_NO_MORE_TREND_FILE = 11;

// Written in hexadecimal digits, as in the catalogue.
enum ProtocolRevisionNumber {
    PROTOCOL_REVISION_1022 = 0x1022, // the first that gives its trend
    PROTOCOL_REVISION_1029 = 0x1029, // files are read in numbered sessions
    PROTOCOL_REVISION_1031 = 0x1031, // takes a policy
    PROTOCOL_REVISION_1035 = 0x1035, // tells its features
    PROTOCOL_REVISION_1037 = 0x1037  // the one that this program speaks
};

} // namespace Iap
