// The page of one import: its continuous sessions and its spot checks, which of them are selected, and what
// can be done with them.
#pragma once

#include "model/MainModel.h"
#include "model/shared/Overlays.h"
#include "model/shared/PatientDialogs.h"
#include "model/shared/SelectedSessions.h"

class ImportSessionViewModel : public QObject {
    Q_OBJECT
    Q_PROPERTY(bool isItemSelectedForDisplay READ isItemSelectedForDisplay NOTIFY selectionChanged)
    Q_PROPERTY(bool isItemSelectedForAssociating READ isItemSelectedForAssociating NOTIFY selectionChanged)
    Q_PROPERTY(bool isItemCombinable READ isItemCombinable NOTIFY selectionChanged)

public:
    ImportSessionViewModel(MainModel &model, IOverlays &overlays, IPatientDialogs &patients,
                           ShowSessions show);

    // The selection stays when this import was open already.
    void open(const ImportVM &import);
    void setDataCaptureTime(qint64 ms); // when it becomes known after the import was opened

    bool isItemSelectedForDisplay() const { return false; }
    bool isItemSelectedForAssociating() const { return false; }
    bool isItemCombinable() const { return false; }

public slots:
    void prepareForSelectSession() {} // shows them
    void onAssociateButtonClicked() {}
    void prepareForCombiningSessions() {}

signals:
    void selectionChanged();

private:
    MainModel &m_model;
    IOverlays &m_overlays;
    IPatientDialogs &m_patients;
    ShowSessions m_show;
};
