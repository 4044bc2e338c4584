// What the instrument has recorded, unless it is given files to serve: a night that has just ended.
#pragma once

#include "Instrument.h"

ServedFile nightArchive(const QByteArray &serialNumber);
ServedFile devicePolicy();
QByteArray nightDump();

// `text`: a path, or "name=path" for a file that is sent under another name.
ServedFile readServedFile(const QString &text);
