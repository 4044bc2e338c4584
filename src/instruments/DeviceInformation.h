// What an instrument tells of itself before it gives its trend, and what follows from that.
#pragma once

#include "instruments/InstrumentCatalogue.h"
#include "trend/DownloadInfo.h"

struct DeviceInformation {
    const Instrument &instrument;
    int protocolRevisionVersion = 0; // of a handheld: its trend revision
    QString serialNumber{};
    quint32 features = 0;
    QString timeZone = QLatin1String(GMT); // one that this computer knows
    std::optional<QString> attachedCorvin4SerialNumber{};
    std::optional<QString> attachedZmSerialNumber{};
};

bool policyDataSupported(const DeviceInformation &device);

int numOfPossibleAttachedDevices(const DeviceInformation &device);

// As instruments number what is attached to them. They say 2 for a Brontel-4, of which nothing is kept.
enum class AttachedDeviceType { Corvin4 = 1, BrontelZM = 3 };
void setAttachedDeviceSerialNumber(DeviceInformation &device, AttachedDeviceType type,
                                   const QString &serialNumber);
