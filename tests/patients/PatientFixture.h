// A library with one patient, and the page that shows patients.
#pragma once

#include "patients/SinglePatientViewModel.h"
#include "support/RememberedOverlays.h"
#include "support/RememberedPatientDialogs.h"
#include "support/TestModel.h"

inline constexpr qint64 HOUR_MS = 3'600'000;
// Above what a JavaScript number holds exactly.
inline constexpr qint64 SPOT_CHECK_ID = (qint64{1} << 60) + 1;

// Members are initialised from top to bottom: the page gets references to the library, overlays
// and dialogs, and its callback writes to shown, so all four have to stand above it.
struct PatientFixture {
    // The first one is the oldest.
    std::vector<qint64> addSessions(int amount, const QString &comment = {})
    {
        std::vector<qint64> ids;
        model.library.database.transaction([&] {
            for (int i = 0; i < amount; ++i) {
                // Starts lie 25 hours apart, so each is a day and an hour later than the one
                // before: 15:32:09 on June 1, 16:32:09 on June 2 (UTC).
                const qint64 startMs = FIRST_MS + i * 25 * HOUR_MS;
                // The product is reduced before the sum, so a duration stays between 3725 and
                // 33,724 seconds: 3786 for i = 1, and 3737 for i = 492, where 30,012 wraps to 12.
                // That is far below 25 hours, so sessions of one call cannot overlap.
                const qint64 durationSec = 3725 + i * 61 % 30'000;
                const ContinuousSessionRow session{.patient_id = patientId,
                                                   .start_date_milliseconds = startMs,
                                                   .end_date_milliseconds = startMs + durationSec * 1000,
                                                   .duration_sec = durationSec,
                                                   .comment = comment};
                ids.push_back(
                    model.library.continuousRepo.createContinuousSession(session).continuous_session_id);
            }
        });
        return ids;
    }
    // At these hours, with ids in the order in which they are added.
    std::vector<qint64> addSpotChecks(SpotCheckTypeEnum type, const std::vector<int> &hours)
    {
        std::vector<qint64> ids;
        model.library.database.transaction([&] {
            for (const int hour : hours) {
                // The id is set here and not taken from the repository. It counts on over calls
                // and types, while hours may come in any order, so a higher id need not mean a
                // later time.
                const SpotCheckRow check{.spot_check_id = nextSpotCheckId++,
                                         .patient_id = patientId,
                                         .type = static_cast<int>(type),
                                         .spot_check_time_milliseconds = FIRST_MS + hour * HOUR_MS};
                model.library.spotCheckRepo.createSpotCheckSession(check);
                ids.push_back(check.spot_check_id);
            }
        });
        return ids;
    }

    SpotCheckSessionList &checks(SpotCheckTypeEnum type)
    {
        // The enum's value is the index, so the page has to keep its lists in the order of the
        // enum.
        return *qobject_cast<SpotCheckSessionList *>(page.spotCheckLists()[static_cast<int>(type)]);
    }
    ContinuousSessionList &sessions() { return *page.continuousSessions(); }

    static constexpr qint64 FIRST_MS = 1'717'255'929'000; // 2024-06-01 15:32:09 UTC

    TestModel model;
    RememberedOverlays overlays;
    RememberedPatientDialogs dialogs;
    std::vector<SelectedSessions> shown;
    SinglePatientViewModel page{model.library, overlays, dialogs,
                                [this](const SelectedSessions &selection) { shown.push_back(selection); }};
    // Creating the fixture already writes this patient to the library, after the page has been
    // built.
    const qint64 patientId =
        model.library.patientRepo.createPatient({.label = QStringLiteral("A-17")}).patient_id;
    qint64 nextSpotCheckId = SPOT_CHECK_ID;
};
