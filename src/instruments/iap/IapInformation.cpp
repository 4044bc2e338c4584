#include "instruments/iap/IapInformation.h"

#include "foundation/ByteReader.h"
#include "instruments/iap/IapCommands.h"

#include <algorithm>
#include <string_view>

namespace Iap {
namespace {

enum class Kind : quint8 { Number, LittleEndian, Hex, Address, Text };

struct Field {
    const char *name;
    quint8 bytes;
    Kind kind = Kind::Number;
    const char *unit = "";
    const char *prefix = "";
};

constexpr Field ENHANCED_FEATURE[] = {{"Enhanced Feature", 1}, {"Status", 1}};
constexpr Field EXTENDED_SETTING[] = {{"Status", 1}};
constexpr Field ALARM_LIMIT[] = {{"Status", 1, Kind::Hex},
                                 {"Parameter Id", 1, Kind::Hex},
                                 {"High Limit Configuration", 1, Kind::Hex},
                                 {"High Limit", 4, Kind::Hex},
                                 {"Low Limit Configuration", 1, Kind::Hex},
                                 {"Low Limit", 4, Kind::Hex},
                                 {"Precision", 2, Kind::Hex}};
constexpr Field SERIAL[] = {{"Serial_Number", 6}};
constexpr Field VERSION[] = {{"Instrument_Firmware_Version", 2, Kind::Hex},
                             {"Technology_Board_DSP_Firmware_Version", 2, Kind::Hex},
                             {"Technology_Board_MCU_Firmware_Version", 2, Kind::Hex},
                             {"Technology_Board_Type", 2, Kind::Hex},
                             {"QZ_Host_Com_Protocol_Revision", 2, Kind::Hex}};
constexpr Field STATUS[] = {{"Monitoring_Channels", 1},
                            {"Reserved", 1},
                            {"Primary_Channels", 1},
                            {"Optical_Channel_System_Exceptions", 4},
                            {"Acoustic_Channel_System_Exceptions", 4},
                            {"System_Alarm_Status", 2}};
constexpr Field MEASURED[] = {{"Parameter Value", 4},        {"Precision Divisor", 2},
                              {"Parameter Exceptions ", 2}, // so, with a blank
                              {"Parameter Alarm Status", 2}, {"High Alarm Limit Configuration", 1},
                              {"High Alarm Limit", 4},       {"Low Alarm Limit Configuration", 1},
                              {"Low Alarm Limit", 4},        {"Dimension", 2}};
constexpr Field TIME[] = {{"Seconds", 4}, {"Micro Seconds", 4}};
constexpr Field ADDRESSES[] = {{"Wi-Fi_MAC_address", 6, Kind::Address},
                               {"Ethernet_MAC_address", 6, Kind::Address},
                               {"Bluetooth_MAC_address", 6, Kind::Address}};
constexpr Field BATTERY[] = {{"Versions", 2, Kind::Hex, "", "V"},
                             {"Battery Present", 1},
                             {"Flags", 2, Kind::Hex},
                             {"Temperature", 2, Kind::Number, "dK"},
                             {"Voltage", 2, Kind::Number, "mV"},
                             {"Remaining Capacity", 2, Kind::Number, "mAh"},
                             {"Full Charge Capacity", 2, Kind::Number, "mAh"},
                             {"Average Current", 2},
                             {"Time to Full", 2, Kind::Number, " minute"},
                             {"Time to Empty", 2, Kind::Number, " minute"},
                             {"Cycle Count", 2},
                             {"State of Charge", 2},
                             {"State of Health", 2}};
constexpr Field FACTORY_TEST[] = {{"SELV_device_0_connection_status", 1},
                                  {"SELV_device_1_connection_status", 1},
                                  {"SELV_device_2_connection_status", 1},
                                  {"SELV_device_3_connection_status", 1},
                                  {"RIB_MCU_version", 2},
                                  {"IB_MCU_version", 2, Kind::Hex, "", "V"},
                                  {"Nurse_Call_Polarity", 2},
                                  {"System_fault", 4},
                                  {"MIB_version", 2},
                                  {"NIBP_Leak_Test_starting_pressure", 2},
                                  {"NIBP_Leak_Test_ending_pressure", 2},
                                  {"NIBP_Leak_Test_leak_rate", 2},
                                  {"IP_address_of_wired_network_interface", 4, Kind::LittleEndian},
                                  {"IP_address_of_wireless_network_interface", 4, Kind::LittleEndian}};
constexpr Field UPGRADE[] = {
    {"Progress_Label", 16, Kind::Text}, {"Progress_Versions", 16, Kind::Text}, {"Progress_Value", 4}};

struct Layout {
    quint8 command;
    quint8 group; // the first byte of a DATA_GROUP
    std::span<const Field> fields;
};
constexpr quint8 NO_GROUP = 0;
constexpr Layout LAYOUTS[] = {{SET_ENHANCED_FEATURE, NO_GROUP, ENHANCED_FEATURE},
                              {SET_INSTRUMENT_EXTENDED_SETTING, NO_GROUP, EXTENDED_SETTING},
                              {ALARM_LIMITS, NO_GROUP, ALARM_LIMIT},
                              {DATA_GROUP, SERIAL_NUMBER, SERIAL},
                              {DATA_GROUP, VERSIONS, VERSION},
                              {DATA_GROUP, SYSTEM_STATUS, STATUS},
                              {DATA_GROUP, SPO2, MEASURED},
                              {DATA_GROUP, PULSE_RATE, MEASURED},
                              {DATA_GROUP, DATE_TIME, TIME},
                              {DATA_GROUP, MAC_ADDRESSES, ADDRESSES},
                              {DATA_GROUP, BATTERY_STATUS, BATTERY},
                              {DATA_GROUP, MANUFACTURING_TEST, FACTORY_TEST},
                              {DATA_GROUP, INSTRUMENT_UPGRADE_STATUS, UPGRADE}};

QString textOf(ByteReader &reader, const Field &field)
{
    const Kind kind = field.kind;
    if (kind == Kind::Text)
        return readText(reader, field.bytes);
    const auto bytes = reader.readBytes(std::min<size_t>(field.bytes, reader.remaining()));
    if (bytes.size() < field.bytes)
        return {};
    QByteArray content(reinterpret_cast<const char *>(bytes.data()), field.bytes);
    if (kind == Kind::LittleEndian || kind == Kind::Address)
        std::reverse(content.begin(), content.end());
    const QString hex = QString::fromLatin1(content.toHex(kind == Kind::Address ? ':' : '\0').toUpper());
    const QString text =
        kind == Kind::Hex || kind == Kind::Address ? hex : QString::number(hex.toULongLong(nullptr, 16));
    return QLatin1String(field.prefix) + text + QLatin1String(field.unit);
}

} // namespace

QString readText(ByteReader &reader, size_t size)
{
    constexpr std::string_view PADDING(" \t\r\n\0", 5);
    const auto bytes = reader.readBytes(std::min(size, reader.remaining()));
    const std::string_view text(reinterpret_cast<const char *>(bytes.data()), bytes.size());
    const size_t length = text.find_last_not_of(PADDING) + 1;
    return QString::fromLatin1(text.data(), static_cast<int>(length));
}

std::optional<InformationFields> readInformation(const Frame &frame)
{
    ByteReader reader(frame.payload);
    const bool hasGroup = frame.command == DATA_GROUP && !reader.atEnd();
    const quint8 group = hasGroup ? reader.read<quint8>() : NO_GROUP;
    const auto *layout = std::ranges::find_if(
        LAYOUTS, [&](const Layout &known) { return known.command == frame.command && known.group == group; });
    if (layout == std::end(LAYOUTS))
        return std::nullopt;
    constexpr size_t UPGRADE_BYTES = 36;
    if (group == INSTRUMENT_UPGRADE_STATUS && reader.remaining() >= UPGRADE_BYTES) // the last of its records
        reader.skip((reader.remaining() / UPGRADE_BYTES - 1) * UPGRADE_BYTES);
    InformationFields fields;
    for (const Field &field : layout->fields)
        fields.insert(QLatin1String(field.name), textOf(reader, field));
    return fields;
}

} // namespace Iap
