#include "patients/SinglePatientViewModel.h"

SinglePatientViewModel::SinglePatientViewModel(DataLibrary &library, IOverlays &overlays,
                                               IPatientDialogs &patients, ShowSessions show)
    : m_library(library), m_overlays(overlays), m_patients(patients), m_show(std::move(show))
{}

bool SinglePatientViewModel::open(qint64 patientId)
{
    return m_library.patientRepo.getPatient(patientId).has_value();
}

void SinglePatientViewModel::forget() {}
