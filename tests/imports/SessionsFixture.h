// The page of one import over a library in a temporary folder.
#pragma once

#include "imports/ImportSessionViewModel.h"
#include "support/RememberedOverlays.h"
#include "support/RememberedPatientDialogs.h"
#include "support/TestModel.h"

// Rows go straight into the repositories of the model, and open() then shows one import on the
// page. Each add function returns the id of its row for later calls and comparisons.
struct SessionsFixture {
    static constexpr qint64 HOUR_MS = 3'600'000;
    static constexpr qint64 NOON = 1'709'640'000'000; // 2024-03-05 12:00 UTC

    qint64 addImport()
    {
        // Covers 30 hours from NOON and was imported 48 hours after its start, so recordings at
        // hours 0 to 29 lie within it.
        const ImportRow import{.import_date_milliseconds = NOON + 48 * HOUR_MS,
                               .start_date_milliseconds = NOON,
                               .duration_sec = 30 * 3600,
                               .data_capture_time_milliseconds = 7'503'900};
        return model.library.importRepo.createImport(import).import_id;
    }
    qint64 addPatient(const QString &label)
    {
        return model.library.patientRepo.createPatient({.label = label}).patient_id;
    }
    // An hour each, without a gap.
    qint64 addRecording(qint64 importId, int hour, std::optional<qint64> patientId = {}, bool isEmpty = false)
    {
        const qint64 startMs = NOON + hour * HOUR_MS;
        // Hour 1 runs from 13:00:00 to 13:59:58, which is 3600 - 2 = 3598 seconds, so the duration
        // agrees with the two times.
        const ContinuousSessionRow session{.patient_id = patientId,
                                           .import_id = importId,
                                           .start_date_milliseconds = startMs,
                                           .end_date_milliseconds = startMs + HOUR_MS - 2000,
                                           .duration_sec = 3598,
                                           .isEmpty = isEmpty};
        return model.library.continuousRepo.createContinuousSession(session).continuous_session_id;
    }
    // The ids of real ones do not fit a JavaScript number.
    qint64 addSpotCheck(qint64 importId, int hour, SpotCheckTypeEnum type,
                        std::optional<qint64> patientId = {})
    {
        // A double holds whole numbers exactly up to 2^53. Near 2^60 its neighbours are 256 apart,
        // so ids counted up by one would become the same number if they passed through JavaScript.
        const SpotCheckRow check{.spot_check_id = (1LL << 60) + ++spotChecks,
                                 .patient_id = patientId,
                                 .import_id = importId,
                                 .type = static_cast<int>(type),
                                 .spot_check_time_milliseconds = NOON + hour * HOUR_MS};
        model.library.spotCheckRepo.createSpotCheckSession(check);
        return check.spot_check_id;
    }
    // The result is used unchecked, so the id must be one that addImport() returned.
    void open(qint64 importId) { page.open(*model.library.importRepo.getImport(importId)); }

    TestModel model;
    RememberedOverlays overlays;
    RememberedPatientDialogs patients;
    // What the page hands to its callback, in the order of the calls.
    std::vector<SelectedSessions> shown;
    // Built from the three members above, so it has to stay below them. The lambda keeps the
    // address of this fixture, which therefore must not be moved or copied.
    ImportSessionViewModel page{model, overlays, patients,
                                [this](const SelectedSessions &selection) { shown.push_back(selection); }};
    // Shortcuts to the two lists of the page, valid as long as the page is.
    ImportSessionList &continuous = *page.continuousSessions();
    ImportSessionList &checks = *page.spotChecks();

private:
    qint64 spotChecks = 0;
};
