#include "patients/PatientsViewModel.h"

PatientsViewModel::PatientsViewModel(DataLibrary &library, IOverlays &overlays, IPatientDialogs &patients,
                                     ShowSessions show)
    : m_overlays(overlays), m_patients(patients), m_list(library, overlays),
      m_patient(library, overlays, patients, std::move(show))
{}

bool PatientsViewModel::openSelectedPatient()
{
    bool isOpen = false;
    if (const std::set<qint64> &selected = m_list.selectedIds(); selected.size() == 1)
        attempt(m_overlays, [&] { isOpen = m_patient.open(*selected.begin()); });
    return isOpen;
}

void PatientsViewModel::beginAnew()
{
    m_list.beginAnew();
    m_patient.forget();
}

void PatientsViewModel::onCreateNewPatient()
{
    m_patients.createPatient([this](qint64 patientId) { m_list.showPatient(patientId); });
}

void PatientsViewModel::onOpenShortCutMenuForAllPatients(double x, double y)
{
    using enum AllPatientShortCutMenuType;
    const bool isOne = m_list.selectedIds().size() == 1;
    m_overlays.openShortCutMenu(
        x, y,
        std::make_unique<ShortCutMenu>(isOne ? std::vector{ViewPatient, EditPatient, DeletePatient}
                                             : std::vector{DeletePatient},
                                       [this](AllPatientShortCutMenuType action) { act(action); }));
}

void PatientsViewModel::act(AllPatientShortCutMenuType action)
{
    const std::set<qint64> &selected = m_list.selectedIds();
    if (selected.empty())
        return;
    const qint64 patientId = *selected.begin();
    switch (action) {
    case AllPatientShortCutMenuType::ViewPatient:
        emit viewPatient();
        break;
    case AllPatientShortCutMenuType::EditPatient:
        m_patients.editPatient(patientId, [this, patientId] { m_list.showPatient(patientId); });
        break;
    case AllPatientShortCutMenuType::DeletePatient:
        m_patients.deletePatients({selected.begin(), selected.end()}, [this] { m_list.refreshFiltered(); });
        break;
    }
}
