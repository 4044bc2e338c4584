// The form, the list and the questions about patients, for all screens.
#pragma once

#include "foundation/BackgroundJob.h"
#include "patients/PatientForm.h"
#include "patients/PatientPickerList.h"
#include "ui/IPatientDialogs.h"

class PatientDialogs : public IPatientDialogs {
public:
    PatientDialogs(DataLibrary &library, IOverlays &overlays);

    void createPatient(std::function<void(qint64 patientId)> done) override;
    void editPatient(qint64 patientId, std::function<void()> done) override;
    void deletePatients(std::vector<qint64> patientIds, std::function<void()> done) override;
    void associateSessions(SessionIds sessions, std::function<void()> done) override;
    void unassociateSessions(SessionIds sessions, std::function<void()> done, const QString &title) override;

private:
    void pickPatient(const SessionIds &sessions, const std::function<void()> &done);
    // `store` answers with the patient's id.
    void showForm(const char *title, std::function<qint64()> store, std::function<void(qint64)> done);
    // In one transaction. A network drive takes its time for many rows.
    void change(std::function<void(DataLibrary &)> action, std::function<void()> done);

    DataLibrary &m_library;
    IOverlays &m_overlays;
    PatientForm m_form;
    PatientPickerList m_picker;
    std::unique_ptr<BackgroundJob> m_change;
};
