// What a hospital set up on its devices, as far as this program uses it: parameters that clinicians enter by
// hand in vital-sign checks.
#pragma once

#include "trend/Parameter.h"

struct DevicePolicy {
    QString schemaVersion; // "UNKNOWN" when the file has none that this program reads
    std::vector<CustomManualParameter> customManualParameters;
};

// A damaged file says nothing: no recording is refused because of it. Throws FileError when the drive does
// not answer, for the names of what clinicians entered would be missing.
DevicePolicy readDevicePolicy(const QString &policyFilePath);
