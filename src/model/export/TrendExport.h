// The displayed trend as a table in a file: one row for every sampling instant, one column for every
// parameter and for the events of every channel.
#pragma once

#include "foundation/SettingsTypes.h"
#include "model/LoadedTrend.h"
#include "model/TrendWindow.h"

#include <stop_token>

struct TrendExport {
    std::shared_ptr<const LoadedTrend> trend;
    TrendWindow window;
    std::vector<PlacedEvent> userAddedEvents; // those of the device come with the trend
};

// As the user reads it: "CSV" or "EXCEL".
constexpr const char *exportName(ExportType type)
{
    return type == ExportType::CSV ? "CSV" : "EXCEL";
}

struct ExportOutcome {
    bool success;
    QString message; // for the user
};

// Where a device's clock was set between two recordings, the years between them have rows, too.
struct ExportSize {
    qint64 rows;
    qint64 bytes; // about so many

    QString bytesText() const; // "20.5 GB"
};
ExportSize expectedSize(const TrendExport &data, ExportType type);

// The file appears whole or not at all. Takes seconds, so run it on a worker thread. Throws only
// JobCancelled, when it was asked to stop.
ExportOutcome exportToFile(const TrendExport &data, const QString &path, ExportType type,
                           const std::stop_token &stop = {});
