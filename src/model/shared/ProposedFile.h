// What the dialogs propose in which reports and tables are saved.
#pragma once

#include "model/shared/Overlays.h"
#include "persistence/DataLibrary.h"

#include <QUrl>

// The place that the user chose for them, else the home folder.
QUrl proposedFolder(const DataLibrary &library, IOverlays &overlays);

// Whose data it is and when it was saved. Without extension.
QString proposedFileName(const QString &label, const DateTimeFormatter &formatter);
