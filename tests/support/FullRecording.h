// Two hours after an operation, recorded by a monitor with every sensor there is: always the same. The
// patient wakes up, is turned in bed, and has a cardiac arrest that ends well. Every kind of chart and report
// finds its measurements here, and each event that it needs.
#pragma once

#include "support/TavrekFolder.h"

// `serialNumber` masks the patient's label.
TavrekDirectory fullRecording(const QString &serialNumber);
