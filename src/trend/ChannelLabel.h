// What people call a channel: on the tabs of the trend screen and in the description of reports.
#pragma once

#include "trend/ChannelDataMap.h"

// Devices behind the connectivity interface have names of their own.
QString channelLabel(const ChannelDataMap &channels, int id);
