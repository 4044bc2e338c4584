// The two ways to read an instrument's trend. Both work on an open connection and throw ProtocolError,
// TransportError and FileError.
#pragma once

#include "instruments/DeviceInformation.h"
#include "instruments/DownloadFolder.h"
#include "instruments/Progress.h"

class BaseConnection;
class SerialConnection;
struct ProtocolTimings;

struct TrendDownload {
    const Instrument &instrument; // the one that was chosen; the one that answers may be another
    DownloadFolder &folder;
    ProgressSink progress;
    const ProtocolTimings &timings;
};

// Monitors: the trend's archives, unpacked, and the device's policy where it has one.
DeviceInformation downloadOverIAP(BaseConnection &connection, const TrendDownload &download);

// Handhelds: trend.prn. Leaves the port at the rate at which it found it, also when it fails.
DeviceInformation downloadOverQZ(SerialConnection &connection, const TrendDownload &download);
