// What the instrument has recorded, unless it is given files to serve.
#pragma once

#include "Instrument.h"
#include "support/TavrekFolder.h"

ServedFile trendArchive(TavrekDirectory recording); // as if it had just ended
ServedFile devicePolicy();
QByteArray nightDump();

// `text`: a path, or "name=path" for a file that is sent under another name.
ServedFile readServedFile(const QString &text);
