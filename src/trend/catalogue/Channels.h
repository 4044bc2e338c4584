// The channels of a trend: ids, labels and their order on screen, and which channel a parameter belongs to.
#pragma once

#include <QString>
#include <optional>

namespace ChannelConstants {
inline constexpr int CHANNEL_SYSTEM_ID = 0;
inline constexpr int CHANNEL_TANDEL_ID = 1;
inline constexpr int CHANNEL_NUVEX_ID = 2;
inline constexpr int CHANNEL_REGOX_ID = 3;
inline constexpr int CHANNEL_CAPNOGRAPHY_ID = 4;
inline constexpr int CHANNEL_NIBPTEMP_ID = 5;
inline constexpr int CHANNEL_TEMP_ID = 6;
inline constexpr int CHANNEL_NIBP_ID = 7;
inline constexpr int CHANNEL_EWS_ID = 8;
inline constexpr int CHANNEL_CUSTOM_ID = 9; // manual parameters of vital-sign spot checks
inline constexpr int CHANNEL_ECG_ID = 10;
inline constexpr int CHANNEL_ORVANE_ID = 11;
// Devices behind the connectivity interface, one channel each.
inline constexpr int CHANNEL_ZRA_BASE_ID = 50;
inline constexpr int CHANNEL_ZRA_MAX_ID = 70;
inline constexpr int ZRA_PARAM_BASE_ID = 50000; // parameter id = this + (channel id - 50)
} // namespace ChannelConstants

struct ChannelSpec {
    int id;
    const char *label;
    int orderIndex;
};

constexpr bool isZraChannelId(int id)
{
    return id >= ChannelConstants::CHANNEL_ZRA_BASE_ID && id <= ChannelConstants::CHANNEL_ZRA_MAX_ID;
}

std::optional<ChannelSpec> findChannelSpec(int id);
inline bool isChannelId(int id)
{
    return findChannelSpec(id).has_value();
}

// Empty for the system channel, which has no title, and for ids of no channel.
QString getChannelLabelForId(int id);

// The channel that owns a parameter; for regional oximetry also that of a pod or sensor. Never the combined
// channel: its parameters keep the ids of their source channels.
std::optional<int> getChannelIdForParamId(int paramId);
