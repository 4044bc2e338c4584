#include "trend/ZraParameters.h"

#include "trend/catalogue/Channels.h"

#include <algorithm>

using namespace ChannelConstants;

ZraParameterTable::ZraParameterTable(std::vector<ZraParameter> devices) : m_devices(std::move(devices))
{
    const auto byKey = [](const ZraParameter &a, const ZraParameter &b) { return a.key < b.key; };
    const auto sameKey = [](const ZraParameter &a, const ZraParameter &b) { return a.key == b.key; };
    std::stable_sort(m_devices.begin(), m_devices.end(), byKey);
    m_devices.erase(std::unique(m_devices.begin(), m_devices.end(), sameKey), m_devices.end());

    constexpr size_t CHANNELS = CHANNEL_ZRA_MAX_UUID - CHANNEL_ZRA_BASE_UUID + 1;
    if (m_devices.size() > CHANNELS) {
        qWarning("Connectivity devices without a channel: %zu", m_devices.size() - CHANNELS);
        m_devices.erase(m_devices.begin() + CHANNELS, m_devices.end());
    }
}

std::optional<int> ZraParameterTable::channelForKey(quint32 key) const
{
    for (size_t i = 0; i < m_devices.size(); ++i) {
        if (m_devices[i].key == key)
            return CHANNEL_ZRA_BASE_UUID + static_cast<int>(i);
    }
    return std::nullopt;
}

const ZraParameter *ZraParameterTable::find(int channelUUID) const
{
    const int index = channelUUID - CHANNEL_ZRA_BASE_UUID;
    return index >= 0 && index < static_cast<int>(m_devices.size()) ? &m_devices[index] : nullptr;
}
