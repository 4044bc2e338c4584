// What people call a channel: on the tabs of the trend screen, in exports and in the description of reports.
#pragma once

#include "trend/ChannelDataMap.h"

// Devices behind the connectivity interface have names of their own, and a number where several share one.
QString channelLabel(const ChannelDataMap &channels, int id);
