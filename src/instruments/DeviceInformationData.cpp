/*
 * Answers from the revision and feature bits whether policy data and attached devices are
 * possible, and files serial numbers by device type.
 */
#include "instruments/DeviceInformationData.h"

bool policyDataSupported(const DeviceInformationData &device)
{
    const Instrument &instrument = device.instrument;
    // Both conditions must hold: a sufficient revision and, unless policyFeatures is 0, at least
    // one common feature bit.
    return device.protocolRevisionVersion >= instrument.policyRevision &&
           (instrument.policyFeatures == 0 || (device.features & instrument.policyFeatures) != 0);
}

int numOfPossibleAttachedDevices(const DeviceInformationData &device)
{
    // Either 2 or 0, never 1: the bits tell what is possible, not what is attached.
    return (device.features & device.instrument.attachedDevicesFeatures) != 0 ? 2 : 0;
}

void setAttachedDeviceSerialNumber(DeviceInformationData &device, AttachedDeviceType type,
                                   const QString &serialNumber)
{
    if (serialNumber.isEmpty())
        return;
    // A type other than these two changes nothing.
    if (type == AttachedDeviceType::Corvin4)
        device.attachedVennetSerialNumber = serialNumber;
    else if (type == AttachedDeviceType::BrontelZM)
        device.attachedZmSerialNumber = serialNumber;
}
