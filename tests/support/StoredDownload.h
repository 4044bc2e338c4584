// A monitor's download in a library, as after an import.
#pragma once

#include "model/ImportStore.h"
#include "model/TrendLoader.h"
#include "support/TavrekFolder.h"

#include <QDir>
#include <QtTest>

// `write` puts the files into a folder. Returns the import.
inline qint64 storeDownload(DataLibrary &library, const std::function<void(const QString &folder)> &write)
{
    const QDir downloads(library.settings.getSetting(Settings::DATA_TRANSFERS_PATH).value());
    // Counts the entries to find a free name, "." and ".." included: in an empty downloads
    // directory the first import goes into "2", the next into "3". This works as long as `write`
    // creates the folder and none is removed in between.
    const QString folder = downloads.filePath(QString::number(downloads.entryList(QDir::Dirs).size()));
    write(folder);
    const LoadOutcome loaded = loadTrend(folder);
    if (!loaded.trend)
        qFatal("%s", qPrintable(userText(loaded.status)));
    return saveImport(library, *loaded.trend).importId;
}
inline qint64 storeDownload(DataLibrary &library, const TavrekDirectory &monitor)
{
    return storeDownload(library, [&](const QString &folder) { writeTavrekDownload(folder, monitor); });
}

// Sessions without data are included, unlike in latestSession().
inline std::vector<qint64> allSessions(DataLibrary &library)
{
    std::vector<qint64> ids;
    for (const ContinuousSessionRow &session : library.database.getAllItems<ContinuousSessionRow>())
        ids.push_back(session.continuous_session_id);
    return ids;
}

// The latest session that holds data.
inline qint64 latestSession(DataLibrary &library)
{
    std::vector<ContinuousSessionRow> sessions = library.database.getAllItems<ContinuousSessionRow>();
    // Has to come before the search, or an empty session with a later start would win. Of several
    // with the same start, the first row is returned.
    std::erase_if(sessions, &ContinuousSessionRow::isEmpty);
    if (sessions.empty())
        qFatal("No session holds data");
    return std::ranges::max(sessions, {}, &ContinuousSessionRow::start_date_milliseconds)
        .continuous_session_id;
}
