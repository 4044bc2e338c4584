// The page of one patient: who it is, the continuous sessions and the spot checks, and what can be done with
// them.
#pragma once

#include "model/shared/Overlays.h"
#include "model/shared/PatientDialogs.h"
#include "model/shared/SelectedSessions.h"

class SinglePatientViewModel : public QObject {
    Q_OBJECT
    Q_PROPERTY(bool isItemSelectedForDisplay READ isItemSelectedForDisplay NOTIFY selectionChanged)

public:
    SinglePatientViewModel(DataLibrary &library, IOverlays &overlays, IPatientDialogs &patients,
                           ShowSessions show);

    // False when there is no such patient any more. Order and selection stay when this patient was open
    // already.
    bool open(qint64 patientId);
    void forget(); // the next page begins anew, whoever's it is

    bool isItemSelectedForDisplay() const { return false; }

public slots:
    void prepareForSelectSession() {} // shows them

signals:
    void selectionChanged();
    void patientDeleted();

private:
    DataLibrary &m_library;
    IOverlays &m_overlays;
    IPatientDialogs &m_patients;
    ShowSessions m_show;
};
