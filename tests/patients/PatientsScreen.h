// The patients screen over a library of its own.
#pragma once

#include "patients/PatientsViewModel.h"
#include "support/RememberedOverlays.h"
#include "support/RememberedPatientDialogs.h"
#include "support/TestModel.h"

// The view model refers to the members above it, so it stands last and is destroyed first. ids
// grows in the order of creation, so ids[i] is "Bed i" only after a single call of addPatients():
// a second call starts at "Bed 00000" again.
struct PatientsScreen {
    // From "Bed 00000" on.
    void addPatients(int amount)
    {
        static const QStringList FIRST{"Ada", "Bruno", "Cleo", "Dmitri", "Esther", "Farid", "Greta"};
        static const QStringList LAST{"Abendroth", "Brightwater", "Castellanos", "van den Heuvel", "Ng"};
        model.library.database.transaction([&] {
            for (int i = 0; i < amount; ++i) {
                // Padding to five digits makes the order of the labels that of the numbers.
                // Patient 1 gets the number 7000000037, and every fourth, from 0 on, has no
                // physician.
                PatientRow patient{.label = QStringLiteral("Bed %1").arg(i, 5, 10, QLatin1Char('0')),
                                   .identification_number = QString::number(7'000'000'000 + i * 37),
                                   .physician_name = i % 4 ? QStringLiteral("Dr. ") + LAST[i % 3] : QString(),
                                   .full_name = FIRST[i % 7] + QLatin1Char(' ') + LAST[i % 5],
                                   .count_continuous_sessions = i % 13,
                                   .count_spotcheck_sessions = i % 5};
                // Patients 0, 13, 26 and so on have no continuous sessions, and so no import date
                // either.
                if (i % 13)
                    patient.most_recent_import_milliseconds = 1'700'000'000'000 + i * 3'600'000LL;
                ids.push_back(model.library.patientRepo.createPatient(patient).patient_id);
            }
        });
    }
    AllPatientList &list() { return *viewModel.allPatients(); }

    TestModel model;
    RememberedOverlays overlays;
    RememberedPatientDialogs dialogs;
    std::vector<qint64> ids;
    PatientsViewModel viewModel{model.library, overlays, dialogs, {}};
};
