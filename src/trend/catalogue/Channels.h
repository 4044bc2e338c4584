// The channels of a trend: ids, labels and their order on screen.
#pragma once

#include <QString>
#include <span>

namespace ChannelConstants {
inline constexpr int CHANNEL_SYSTEM_UUID = 0;
inline constexpr int CHANNEL_TANDEL_UUID = 1;
inline constexpr int CHANNEL_NUVEX_UUID = 2;
inline constexpr int CHANNEL_REGOX_UUID = 3;
inline constexpr int CHANNEL_CAPNOGRAPHY_UUID = 4;
inline constexpr int CHANNEL_NIBPTEMP_UUID = 5;
inline constexpr int CHANNEL_TEMP_UUID = 6;
inline constexpr int CHANNEL_NIBP_UUID = 7;
inline constexpr int CHANNEL_EWS_UUID = 8;
inline constexpr int CHANNEL_CUSTOM_UUID = 9; // manual parameters of vital-sign spot checks
inline constexpr int CHANNEL_ECG_UUID = 10;
inline constexpr int CHANNEL_ORVANE_UUID = 11;
// Devices behind the connectivity interface, one channel each.
inline constexpr int CHANNEL_ZRA_BASE_UUID = 50;
inline constexpr int CHANNEL_ZRA_MAX_UUID = 70;
inline constexpr int ZRA_PARAM_BASE_UUID = 50000; // parameter id = this + (channel id - 50)
} // namespace ChannelConstants
