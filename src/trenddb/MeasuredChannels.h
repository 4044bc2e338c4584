// Two devices write into one trend. This tells what each of them measured itself, for the parser of Tavrek
// downloads.
#pragma once

#include "trend/ChannelDataMap.h"
#include "trend/DeviceRecords.h"

using SampleCounts = std::map<const Parameter *, size_t>;
SampleCounts countSamples(const ChannelDataMap &trend);

// Notes in the sessions of a device, which ascend, the channels that have samples of it then: all but those
// that were there before the device was read.
void noteMeasuredChannels(std::vector<DeviceSession> &sessions, const ChannelDataMap &trend,
                          SampleCounts before);
