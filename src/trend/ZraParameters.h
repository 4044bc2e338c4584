// Devices behind the connectivity interface describe their one parameter in a file of the trend. The parse
// that reads the file owns this table and hands it to whoever asks for such a channel.
#pragma once

#include <QString>
#include <optional>
#include <vector>

struct ZraParameter {
    quint32 key; // the device's channel key
    quint32 infotype;
    QString manufacturer;
    QString modelNumber;
    QString channelLabel;
    QString paramLabel;
    QString paramUnit; // in the device's own words
    int paramPrecision;
    quint32 paramColor;
};

class ZraParameterTable {
public:
    ZraParameterTable() = default;
    // Devices get the channels 50 to 70 in the order of their keys; there is no channel for a device beyond
    // those.
    explicit ZraParameterTable(const std::vector<ZraParameter> &devices);

    std::optional<int> channelForKey(quint32 key) const;
    const ZraParameter *find(int channelId) const;

private:
    std::vector<ZraParameter> m_devices; // ascending keys, each once
};
