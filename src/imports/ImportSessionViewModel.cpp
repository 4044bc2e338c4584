#include "imports/ImportSessionViewModel.h"

ImportSessionViewModel::ImportSessionViewModel(MainModel &model, IOverlays &overlays,
                                               IPatientDialogs &patients, ShowSessions show)
    : m_model(model), m_overlays(overlays), m_patients(patients), m_show(std::move(show))
{}

void ImportSessionViewModel::open(const ImportVM &) {}

void ImportSessionViewModel::setDataCaptureTime(qint64) {}
