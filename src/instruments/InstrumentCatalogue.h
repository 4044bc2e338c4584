// The instruments and what differs between them. Downloads and the connection settings read it.
#pragma once

#include "foundation/SettingsTypes.h"

#include <limits>
#include <span>
#include <vector>

// The type an instrument reports.
enum class DeviceTypeEnum {
    CORVIN_4 = 1,
    ARBEL = 2,
    BRONTEL_4 = 3,
    VELTO_23 = 5,
    VELTO_31 = 6,
    ZM = 7,
    VELTOK = 8,
    VELTOKT = 9
};

enum class InstrumentProtocol {
    None, // seen only attached to another instrument
    IAP,  // monitors
    QZ    // handhelds
};

// Bits of the word in which an instrument tells what it can do.
namespace ArbelFeatures {
inline constexpr quint32 Brontel4_Brontel4ProSorritUlvor = 1;
inline constexpr quint32 BrontelZM = 16;
} // namespace ArbelFeatures
namespace Velto31Features {
inline constexpr quint32 CarrowelPolicy = 8;
}

// Protocol revisions are written in hexadecimal digits: revision 1022 is 0x1022.
inline constexpr int NO_REVISION = std::numeric_limits<int>::max();

struct Instrument {
    DeviceTypeEnum type;
    const char *name; // in the settings; ui/qml/Images/DeviceImages/ has its picture by this name
    const char *fullName;
    const char *buttonText; // where people choose one; null: it is not offered
    InstrumentProtocol protocol;
    bool isEnabled = true; // in this release; else nobody can choose it
    std::span<const int> baudRates{};
    bool needsPassThrough = false;      // at 57600 baud, see SerialConnection.cpp
    std::optional<bool> sslByDefault{}; // absent: no network connection
    bool requiresSsl = false;           // over the network

    // The first revisions that answer these requests.
    int timeZoneRevision = NO_REVISION;
    int enhancedFeatureRevision = NO_REVISION;
    int attachedDevicesRevision = NO_REVISION;
    quint32 attachedDevicesFeatures = 0; // any of these
    int policyRevision = NO_REVISION;
    quint32 policyFeatures = 0; // when there are any, one of these
};

inline constexpr int MONITOR_BAUD_RATES[] = {9600, 19200, 38400, 57600, 115200, 230400, 921600};
inline constexpr int CORVIN_BAUD_RATES[] = {9600, 19200, 28800, 38400, 57600};
inline constexpr int ZM_BAUD_RATES[] = {115200};
inline constexpr int HANDHELD_BAUD_RATES[] = {9600};

// In the order in which they are offered.
inline constexpr Instrument INSTRUMENTS[] = {
    {.type = DeviceTypeEnum::ARBEL,
     .name = "Arbel",
     .fullName = "Ostrana Arbel",
     .buttonText = "Arbel",
     .protocol = InstrumentProtocol::IAP,
     .baudRates = MONITOR_BAUD_RATES,
     .sslByDefault = true,
     .timeZoneRevision = 0x1027,
     .attachedDevicesRevision = 0x1037,
     .attachedDevicesFeatures = ArbelFeatures::Brontel4_Brontel4ProSorritUlvor | ArbelFeatures::BrontelZM,
     .policyRevision = 0x1033},
    {.type = DeviceTypeEnum::CORVIN_4,
     .name = "Corvin-4",
     .fullName = "Ostrana Corvin-4",
     .buttonText = "Corvin 4",
     .protocol = InstrumentProtocol::IAP,
     .baudRates = CORVIN_BAUD_RATES,
     .needsPassThrough = true,
     .sslByDefault = false,
     .timeZoneRevision = 0x1027},
    {.type = DeviceTypeEnum::VELTO_31,
     .name = "Velto-31",
     .fullName = "Ostrana Velto-31",
     .buttonText = "Velto 31",
     .protocol = InstrumentProtocol::IAP,
     .baudRates = MONITOR_BAUD_RATES,
     .sslByDefault = true,
     .timeZoneRevision = 0x1027,
     .policyRevision = 0x1035,
     .policyFeatures = Velto31Features::CarrowelPolicy},
    {.type = DeviceTypeEnum::VELTO_23,
     .name = "Velto-23",
     .fullName = "Ostrana Velto-23",
     .buttonText = "Velto 23",
     .protocol = InstrumentProtocol::IAP,
     .baudRates = MONITOR_BAUD_RATES,
     .sslByDefault = true,
     .requiresSsl = true,
     .timeZoneRevision = 0x1027},
    {.type = DeviceTypeEnum::ZM,
     .name = "ZM",
     .fullName = "Ostrana BrontelZM",
     .buttonText = "Brontel ZM",
     .protocol = InstrumentProtocol::IAP,
     .baudRates = ZM_BAUD_RATES,
     .sslByDefault = true,
     .timeZoneRevision = 0x1040,
     .enhancedFeatureRevision = 0x1040},
    {.type = DeviceTypeEnum::VELTOK,
     .name = "VeltoK",
     .fullName = "Ostrana Velto-K",
     .buttonText = "Velto K",
     .protocol = InstrumentProtocol::QZ,
     .baudRates = HANDHELD_BAUD_RATES},
    {.type = DeviceTypeEnum::VELTOKT,
     .name = "VeltoKT",
     .fullName = "Ostrana Velto-KT",
     .buttonText = nullptr,
     .protocol = InstrumentProtocol::QZ,
     .baudRates = HANDHELD_BAUD_RATES},
    {.type = DeviceTypeEnum::BRONTEL_4,
     .name = "Brontel-4",
     .fullName = "Ostrana Brontel-4",
     .buttonText = nullptr,
     .protocol = InstrumentProtocol::None,
     .isEnabled = false},
};

// Null for an unknown name or type.
const Instrument *findInstrument(const QString &name);
const Instrument *findInstrument(int type);

// Those that people can choose.
std::vector<const Instrument *> offeredInstruments();

// What the settings of an instrument begin with.
ConnectionConfig defaultConnectionConfig(const Instrument &instrument);
