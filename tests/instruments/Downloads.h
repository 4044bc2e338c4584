// Downloads from a simulated instrument.
#pragma once

#include "instruments/DownloadTrend.h"
#include "support/SimulatedInstrument.h"

using namespace std::chrono_literals;

// Without the waits that instruments need and a simulated one does not. Where the simulated one is to answer,
// it has all the time that a busy computer may take.
inline constexpr ProtocolTimings QUICK{.extraReply = 50ms,
                                       .keepAlive = 1ms,
                                       .passThrough = 50ms, // two words must not be one
                                       .commandWait = 1ms};

inline ConnectionConfigs network(const QString &name, const SimulatedInstrument &line,
                                 bool isEncrypted = false)
{
    const ConnectionConfig config{{}, TcpConfig{.ip = line.name(), .sslOption = isEncrypted}};
    return {name, ConnectionTypeEnum::Tcp, {{name, config}}};
}

inline ConnectionConfigs serial(const QString &name, const SimulatedInstrument &line, int baudRate)
{
    const ConnectionConfig config{SerialConfig{.port = line.name(), .baudRate = baudRate}, {}};
    return {name, ConnectionTypeEnum::Serial, {{name, config}}};
}
