// What a hospital set up on its devices, as far as this program uses it: parameters that clinicians enter by
// hand in vital-sign checks.
#pragma once

#include "trend/Parameter.h"

struct DevicePolicy {
    QString schemaVersion; // "UNKNOWN" when the file has none that this program reads
    std::vector<CustomManualParameter> customManualParameters;
};

// A file that cannot be read says nothing: no recording is refused because of it.
DevicePolicy readDevicePolicy(const QString &policyFilePath);
