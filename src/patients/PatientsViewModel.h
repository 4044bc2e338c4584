// The patients screen, with the list of all patients and the page of one.
#pragma once

#include "patients/AllPatientList.h"
#include "patients/SinglePatientViewModel.h"

namespace PatientViewType { // the pages of the screen
Q_NAMESPACE
enum class Enum { AllPatients = 0, PatientData = 1 };
Q_ENUM_NS(Enum)
} // namespace PatientViewType

class PatientsViewModel : public QObject {
    Q_OBJECT
    Q_PROPERTY(QObject *allPatients READ allPatients CONSTANT)
    Q_PROPERTY(QObject *patientPage READ patientPage CONSTANT)

public:
    PatientsViewModel(DataLibrary &library, IOverlays &overlays, IPatientDialogs &patients,
                      ShowSessions show);

    AllPatientList *allPatients() { return &m_allPatients; }
    SinglePatientViewModel *patientPage() { return &m_patientPage; }

public slots:
    // As the user left it, with the patients as they are stored now.
    void refreshList() { m_allPatients.refreshFiltered(); }
    // Opens the selected patient. False unless there is exactly one, who is still stored.
    bool openSelectedPatient();
    // When the user goes elsewhere for good: list and patient begin anew.
    void beginAnew();

    void createPatient();
    void openMenu(double x, double y);

signals:
    void viewPatient(); // chosen in the menu

private:
    IOverlays &m_overlays;
    IPatientDialogs &m_patientDialogs;
    AllPatientList m_allPatients;
    SinglePatientViewModel m_patientPage;
};

// Makes this room's types known to QML.
void registerPatientTypes();
