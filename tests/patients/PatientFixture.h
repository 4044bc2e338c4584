// A library with one patient, and the page that shows patients.
#pragma once

#include "patients/SinglePatientViewModel.h"
#include "support/RememberedOverlays.h"
#include "support/RememberedPatientDialogs.h"
#include "support/TestModel.h"

inline constexpr qint64 HOUR_MS = 3'600'000;
// Above what a JavaScript number holds exactly.
inline constexpr qint64 SPOT_CHECK_ID = (qint64{1} << 60) + 1;

struct PatientFixture {
    explicit PatientFixture(bool canShowSpotChecks = true)
        : page(model.library, overlays, dialogs,
               canShowSpotChecks ? ShowSessions{show, show} : ShowSessions{.continuous = show})
    {
        PatientRow patient;
        patient.label = QStringLiteral("A-17");
        patientId = model.library.patientRepo.createPatient(patient).patient_id;
    }

    // The first one is the oldest.
    std::vector<qint64> addSessions(int amount, const QString &comment = {})
    {
        std::vector<qint64> ids;
        model.library.database.transaction([&] {
            for (int i = 0; i < amount; ++i) {
                ContinuousSessionRow session;
                session.patient_id = patientId;
                session.start_date_milliseconds = FIRST_MS + i * 25 * HOUR_MS;
                session.duration_sec = 3725 + i * 61 % 30'000;
                session.end_date_milliseconds = session.start_date_milliseconds + session.duration_sec * 1000;
                session.comment = comment;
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
                SpotCheckRow check;
                check.spot_check_id = nextSpotCheckId++;
                check.patient_id = patientId;
                check.type = static_cast<int>(type);
                check.spot_check_time_milliseconds = FIRST_MS + hour * HOUR_MS;
                model.library.spotCheckRepo.createSpotCheckSession(check);
                ids.push_back(check.spot_check_id);
            }
        });
        return ids;
    }

    SpotCheckSessionList &checks(SpotCheckTypeEnum type)
    {
        return *qobject_cast<SpotCheckSessionList *>(page.spotCheckDataModelList()[static_cast<int>(type)]);
    }
    ContinuousSessionList &sessions() { return *page.continuousListModel(); }

    static constexpr qint64 FIRST_MS = 1'717'255'929'000; // 2024-06-01 15:32:09 UTC

    TestModel model;
    RememberedOverlays overlays;
    RememberedPatientDialogs dialogs;
    std::vector<SelectedSessions> shown;
    const std::function<void(const SelectedSessions &)> show = [this](const SelectedSessions &selection) {
        shown.push_back(selection);
    };
    SinglePatientViewModel page;
    qint64 patientId = 0;
    qint64 nextSpotCheckId = SPOT_CHECK_ID;
};
