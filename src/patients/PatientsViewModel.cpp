/*
 * Connects the list of all patients with the page of one and with the dialogs that create, edit or
 * delete patients. Each dialog gets a callback that brings the list up to date once the change is
 * made. The selection in the list decides which patient is opened and what the menu offers.
 */
#include "patients/PatientsViewModel.h"

#include "ui/UserInterface.h"

PatientsViewModel::PatientsViewModel(DataLibrary &library, IOverlays &overlays, IPatientDialogs &patients,
                                     ShowSessions show)
    : m_overlays(overlays), m_patientDialogs(patients), m_allPatients(library, overlays),
      m_patientPage(library, overlays, patients, std::move(show))
{}

bool PatientsViewModel::openSelectedPatient()
{
    const std::set<qint64> &selected = m_allPatients.selectedIds();
    // The size is checked first, for an empty set has no first element to read.
    return selected.size() == 1 && m_patientPage.open(*selected.begin());
}

void PatientsViewModel::beginAnew()
{
    m_allPatients.beginAnew();
    m_patientPage.forget();
}

void PatientsViewModel::createPatient()
{
    m_patientDialogs.createPatient([this](qint64 patientId) { m_allPatients.showPatient(patientId); });
}

void PatientsViewModel::openMenu(double x, double y)
{
    const std::set<qint64> &selected = m_allPatients.selectedIds();
    if (selected.empty())
        return;
    // The ids are copied because the entry runs later, when the selection may be another.
    const auto deleteAll = [this, ids = std::vector(selected.begin(), selected.end())] {
        m_patientDialogs.deletePatients(ids, [this] { m_allPatients.refreshFiltered(); });
    };
    std::vector<MenuEntry> entries;
    // Viewing and editing need exactly one patient; deleting takes any number.
    if (selected.size() == 1) {
        const auto edit = [this, id = *selected.begin()] {
            m_patientDialogs.editPatient(id, [this, id] { m_allPatients.showPatient(id); });
        };
        entries = {{QStringLiteral("View patient's data"), [this] { emit viewPatient(); }},
                   {QStringLiteral("Edit patient's info"), edit}};
    }
    entries.push_back({QStringLiteral("Delete patient"), deleteAll});
    m_overlays.openMenu(x, y, std::move(entries));
}

void registerPatientTypes()
{
    registerEnumerations({&PatientViewType::staticMetaObject});
}
