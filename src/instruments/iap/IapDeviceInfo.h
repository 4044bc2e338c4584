// The first words with a monitor: which one it is and what it can do.
#pragma once

#include "instruments/DeviceInformation.h"
#include "instruments/iap/IapReplies.h"

class IapExchange;

Iap::DeviceInfo readDeviceInfo(IapExchange &exchange);

// Throws ProtocolError when the monitor is not the chosen one or older than `lowestRevision`.
DeviceInformation getDeviceInfo(IapExchange &exchange, const Instrument &instrument, int lowestRevision);
