// The way to an instrument: one call connects, downloads its trend into a new folder, and says how it went.
#pragma once

#include "foundation/SettingsTypes.h"
#include "instruments/DownloadFolder.h"
#include "instruments/Progress.h"
#include "instruments/ProtocolTimings.h"
#include "trend/DownloadInfo.h"

#include <stop_token>

// The codes that people report and the texts they see.
struct DownloadStatus {
    int value;
    QString label;

    bool operator==(const DownloadStatus &) const = default;
};

enum class TransferOutcome { Success = 1, Failed = 2, Canceled = 3 };

struct DownloadResult {
    DownloadStatus status;
    TransferOutcome outcome;
    QString hint{}; // why it failed and what to look at, where that is known
    // Of a success alone.
    QString folder{};
    bool goesUnlessRead = false; // a monitor's files, which nobody needs when they are damaged
    DownloadInfo info{};         // belongs into the folder: no parser can read the trend without it
};

// Never throws. Takes up to hours, so call it on a worker thread. `progress` and `willMake` are called on
// that thread.
DownloadResult downloadTrend(
    const ConnectionConfigs &connection, const QString &dataTransfersPath, const ProgressSink &progress,
    std::stop_token stop, const ProtocolTimings &timings = {},
    const FolderListener &willMake = [](const QString &) {});
