// A monitor's download in a library, as after an import.
#pragma once

#include "model/ImportStore.h"
#include "model/TrendLoader.h"
#include "support/TavrekFolder.h"

#include <QDir>
#include <QtTest>

// Its import.
inline qint64 storeDownload(DataLibrary &library, const TavrekDirectory &monitor)
{
    const QDir downloads(library.settings.getSetting(Settings::DATA_TRANSFERS_PATH).value());
    const QString folder = downloads.filePath(QString::number(downloads.entryList(QDir::Dirs).size()));
    TrendDataVM info;
    info.downloadTimeMS = monitor.lastCaptureSec * qint64(1000);
    writeTavrekDownload(folder, monitor, info);
    const LoadOutcome loaded = parseTrendDBDir(folder);
    if (!loaded.trend)
        qFatal("%s", qPrintable(userText(loaded.status)));
    return processCurrentOximetryDB(library, *loaded.trend).importId;
}
