// A library with imports, and the screen over it.
#pragma once

#include "imports/ImportsViewModel.h"
#include "support/RememberedOverlays.h"
#include "support/RememberedPatientDialogs.h"
#include "support/TavrekFolder.h"
#include "support/TestModel.h"

// Members are built in the order they are declared: the view model is given the model, the
// overlays and the patient dialogs, so it comes after them and is destroyed before them. Tests
// answer menus and questions through overlays instead of a screen.
class ImportsFixture {
public:
    static constexpr qint64 HOUR_MS = 3'600'000;

    // Recorded for eight hours before.
    ImportRow store(qint64 hoursAgo, std::optional<qint64> captureTimeMs = 6 * HOUR_MS,
                    const QString &folder = {})
    {
        const qint64 imported = m_now - hoursAgo * HOUR_MS;
        // The counts follow from the age, so tests can predict sums: one hour gives 2 continuous
        // sessions and 1 spot check, three hours give 1 and 3.
        return model.library.importRepo.createImport({.import_date_milliseconds = imported,
                                                      .start_date_milliseconds = imported - 8 * HOUR_MS,
                                                      .end_date_milliseconds = imported,
                                                      .duration_sec = 8 * 3600,
                                                      .download_directory = folder,
                                                      .count_continuous_sessions = 1 + hoursAgo % 3,
                                                      .count_spotcheck_sessions = hoursAgo % 7,
                                                      .data_capture_time_milliseconds = captureTimeMs});
    }
    // Five samples, one every two seconds; their time is not in the library.
    ImportRow storeDownload(qint64 hoursAgo)
    {
        // The folder is named after the age, so two downloads of the same age would share it.
        const QString folder = model.folder.filePath(QStringLiteral("%1").arg(hoursAgo));
        DownloadInfo info;
        info.downloadTimeMs = m_now;
        writeTavrekDownload(folder, {.sessions = {{5}}}, info);
        return store(hoursAgo, {}, folder);
    }
    // Reads the library, not the list. The import must still exist there.
    std::optional<qint64> storedCaptureTime(const ImportRow &import)
    {
        return model.library.importRepo.getImport(import.import_id)->data_capture_time_milliseconds;
    }

    TestModel model;
    RememberedOverlays overlays;
    RememberedPatientDialogs patients;
    // Held by pointer so that a test can destroy it early; list refers into it and must not be
    // used after that.
    std::unique_ptr<ImportsViewModel> imports =
        std::make_unique<ImportsViewModel>(model, overlays, patients, ShowSessions());
    AllImportsList &list = *imports->allImports();

private:
    // Taken once, so that two imports of the same age get exactly the same time.
    const qint64 m_now = QDateTime::currentMSecsSinceEpoch();
};
