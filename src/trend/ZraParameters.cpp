/*
 * Gives each described device a channel by its place in a list sorted by key, and searches that
 * list in both directions.
 */
#include "trend/ZraParameters.h"

#include "trend/catalogue/Channels.h"

#include <map>

using namespace ChannelConstants;

ZraParameterTable::ZraParameterTable(const std::vector<ZraParameter> &devices)
{
    // Being sorted, the map makes the channels independent of the order of the descriptions.
    std::map<quint32, ZraParameter> byKey; // of two descriptions the later one holds
    for (const ZraParameter &device : devices)
        byKey.insert_or_assign(device.key, device);

    // Both ends count: 70 - 50 + 1 = 21 channels. Devices with the highest keys go without.
    constexpr size_t CHANNELS = CHANNEL_ZRA_MAX_ID - CHANNEL_ZRA_BASE_ID + 1;
    for (const auto &[key, device] : byKey) {
        if (m_devices.size() == CHANNELS) {
            qWarning("Connectivity devices without a channel: %zu", byKey.size() - CHANNELS);
            break;
        }
        m_devices.push_back(device);
    }
}

std::optional<int> ZraParameterTable::channelForKey(quint32 key) const
{
    for (size_t i = 0; i < m_devices.size(); ++i) {
        if (m_devices[i].key == key)
            return CHANNEL_ZRA_BASE_ID + static_cast<int>(i);
    }
    return std::nullopt;
}

const ZraParameter *ZraParameterTable::find(int channelId) const
{
    // Undoes channelForKey(): channel 52 is index 2.
    const int index = channelId - CHANNEL_ZRA_BASE_ID;
    return index >= 0 && index < static_cast<int>(m_devices.size()) ? &m_devices[index] : nullptr;
}
