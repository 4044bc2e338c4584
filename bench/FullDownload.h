// A hub that measured 40 parameters for 96 hours without a pause.
#pragma once

#include <QString>

void writeFullDownload(const QString &folder);
