#include "instruments/InstrumentCatalogue.h"

const Instrument *findInstrument(const QString &displayName)
{
    const auto *found = std::find_if(std::begin(INSTRUMENTS), std::end(INSTRUMENTS),
                                     [&displayName](const Instrument &instrument) {
                                         return displayName == QLatin1String(instrument.displayName);
                                     });
    return found == std::end(INSTRUMENTS) ? nullptr : found;
}

std::vector<const Instrument *> enabledInstruments()
{
    std::vector<const Instrument *> enabled;
    for (const Instrument &instrument : INSTRUMENTS) {
        const auto isThis = [&instrument](std::string_view flag) { return flag == instrument.flag; };
        if (instrument.isOffered &&
            std::any_of(std::begin(INSTRUMENT_TYPE_FLAGS), std::end(INSTRUMENT_TYPE_FLAGS), isThis))
            enabled.push_back(&instrument);
    }
    return enabled;
}

ConnectionConfig defaultConnectionConfig(const Instrument &instrument)
{
    ConnectionConfig config;
    config.serialConfig.emplace();
    if (instrument.sslByDefault)
        config.tcpConfig.emplace().sslOption = *instrument.sslByDefault;
    return config;
}
