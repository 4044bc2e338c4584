// Where reports and tables are saved: what the dialog proposes, and what becomes of its answer.
#pragma once

#include "persistence/DataLibrary.h"
#include "ui/Overlays.h"

#include <QUrl>

// The place that the user chose for them, else the home folder.
QUrl proposedFolder(const DataLibrary &library, IOverlays &overlays);

// Whose data it is and when it was saved. Without extension.
QString proposedFileName(const QString &label, const DateTimeFormatter &formatter);

// Saves under the name that the user chose, which ends in the extension after all. The user is asked before a
// file is replaced: the dialog knows only what was typed.
void saveAs(const QUrl &chosen, const QString &extension, IOverlays &overlays,
            const std::function<void(const QString &path)> &save);
