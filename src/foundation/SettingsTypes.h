// What the settings store keeps and several rooms name: how instruments are reached, and choices for reports
// and exports.
#pragma once

#include <QString>
#include <chrono>
#include <map>
#include <optional>

enum class ConnectionTypeEnum {
    Tcp = 0,
    Serial = 1,
    Local = 2 // a folder that holds a trend database already
};

struct SerialConfig {
    QString port;
    int baudRate = 0;
    std::chrono::seconds timeout{0};

    bool operator==(const SerialConfig &) const = default;
};

struct TcpConfig {
    QString ip;
    std::chrono::seconds timeout{5};
    bool sslOption = true;

    bool operator==(const TcpConfig &) const = default;
};

// How one instrument is reached.
struct ConnectionConfig {
    std::optional<SerialConfig> serialConfig;
    std::optional<TcpConfig> tcpConfig; // absent: the instrument has no network connection

    bool operator==(const ConnectionConfig &) const = default;
};

struct ConnectionConfigs {
    QString selectedInstrument; // display name
    ConnectionTypeEnum connectionType = ConnectionTypeEnum::Serial;
    std::map<QString, ConnectionConfig> instrumentToConfigMap; // by the names of the instruments

    bool operator==(const ConnectionConfigs &) const = default;
};

// Whether a value on the threshold itself counts in reports.
enum class ThresholdComparator { GREATER_LESS_THAN_OR_EQUAL = 0, GREATER_LESS_THAN = 1 };

enum class ExportType { CSV, EXCEL };
constexpr const char *fileExtension(ExportType type)
{
    return type == ExportType::CSV ? "csv" : "xlsx";
}
