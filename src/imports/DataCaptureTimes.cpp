/*
 * Reads an import's data capture time from its download in a background job, stores it in the
 * library and reports it through calculated().
 */
#include "imports/DataCaptureTimes.h"

#include "persistence/StoredPaths.h"
#include "trenddb/ParseDownload.h"

#include <QLoggingCategory>

namespace {
Q_LOGGING_CATEGORY(logger, "imports")
}

void DataCaptureTimes::calculate(qint64 importId, const QString &folder)
{
    if (isCalculating(importId, folder))
        return;
    const auto end = [=, this](std::optional<qint64> ms) {
        // Erased before the signal, so that isCalculating() already answers false to its
        // receivers.
        m_jobs.erase({importId, folder});
        emit calculated(importId, folder, ms);
    };
    // The transfers are fetched here, before the job starts, so that its work does not touch
    // m_library.
    m_jobs[{importId, folder}] = std::make_unique<BackgroundJob>(
        [folder, downloads = m_library.dataTransfers()](const std::stop_token &) {
            return readTrendSummary(placeOfDownload(folder, downloads)).dataCaptureTimeMs();
        },
        [=, this](qint64 ms) {
            // An import that has this id but another folder keeps its own time.
            m_library.importRepo.updateImport(importId, [&](ImportRow &import) {
                if (import.download_directory == folder)
                    import.data_capture_time_milliseconds = ms;
            });
            qCDebug(logger, "Calculated data capture time for Import %lld: %lld", importId, ms);
            end(ms);
        },
        [=](const std::exception &error) {
            qCWarning(logger, "Failed to persist data capture time for Import %lld: %s", importId,
                      error.what());
            end({});
        },
        nullptr);
}
