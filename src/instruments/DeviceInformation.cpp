/*
 * Derives from an instrument's report whether it gives policy data and how many devices may be
 * attached, and keeps their serial numbers.
 */
#include "instruments/DeviceInformation.h"

bool policyDataSupported(const DeviceInformation &device)
{
    const Instrument &instrument = device.instrument;
    // With policyFeatures 0 the revision alone decides. Otherwise one common bit is enough:
    // features 6 and policyFeatures 4 share bit 4.
    return device.protocolRevisionVersion >= instrument.policyRevision &&
           (instrument.policyFeatures == 0 || (device.features & instrument.policyFeatures) != 0);
}

int numOfPossibleAttachedDevices(const DeviceInformation &device)
{
    return (device.features & device.instrument.attachedDevicesFeatures) != 0 ? 2 : 0;
}

void setAttachedDeviceSerialNumber(DeviceInformation &device, AttachedDeviceType type,
                                   const QString &serialNumber)
{
    // An empty number does not overwrite one that is already known.
    if (serialNumber.isEmpty())
        return;
    if (type == AttachedDeviceType::Corvin4)
        device.attachedCorvin4SerialNumber = serialNumber;
    else if (type == AttachedDeviceType::BrontelZM)
        device.attachedZmSerialNumber = serialNumber;
}
