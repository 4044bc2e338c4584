// The events of one channel of a Tavrek device. Some of them bring measurements and become samples.
#pragma once

#include "trenddb/TavrekDevice.h"

// Fills the channel's list of event kinds and adds its events and measurements to the trend, on the
// computer's clock. Samples may come unsorted. Throws ParserError, ShortDataError or FileError.
void readChannelEvents(const TavrekDevice &device, const QString &channelPath, DeviceChannel &channel,
                       ParsedTrend &trend);
