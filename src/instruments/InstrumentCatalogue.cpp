/*
 * Searches the constant INSTRUMENTS table and derives from it what the settings offer and begin
 * with. The pointers it returns lead into that table, so they stay valid and nobody frees them.
 */
#include "instruments/InstrumentCatalogue.h"

const Instrument *findInstrument(const QString &name)
{
    const auto *found = std::ranges::find(
        INSTRUMENTS, name, [](const Instrument &instrument) { return QLatin1String(instrument.name); });
    return found == std::end(INSTRUMENTS) ? nullptr : found;
}

const Instrument *findInstrument(int type)
{
    const auto *found = std::ranges::find(INSTRUMENTS, DeviceTypeEnum{type}, &Instrument::type);
    return found == std::end(INSTRUMENTS) ? nullptr : found;
}

std::vector<const Instrument *> offeredInstruments()
{
    std::vector<const Instrument *> offered;
    for (const Instrument &instrument : INSTRUMENTS) {
        if (instrument.isEnabled && instrument.buttonText)
            offered.push_back(&instrument);
    }
    return offered;
}

ConnectionConfig defaultConnectionConfig(const Instrument &instrument)
{
    ConnectionConfig config;
    config.serialConfig.emplace();
    // Asks whether a value is present, not whether it is true: Corvin-4 has false and still gets a
    // network configuration.
    if (instrument.sslByDefault)
        config.tcpConfig.emplace().sslOption = *instrument.sslByDefault;
    return config;
}
