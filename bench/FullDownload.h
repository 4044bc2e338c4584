// Downloads of a hub that measured 40 parameters for 96 hours without a pause.
#pragma once

#include <QString>

void writeFullDownload(const QString &folder);

// The hub was with 20 patients, one after the other, and its sensors with the last ten. The monitor docked in
// it was with 18 others.
void writeDownloadOfTwoDevices(const QString &folder);
