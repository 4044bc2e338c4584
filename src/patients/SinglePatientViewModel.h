// The page of one patient: who it is, the continuous sessions and the spot checks, and what can be done with
// them. Either one continuous session is selected or any number of spot checks.
#pragma once

#include "patients/SinglePatientLists.h"
#include "ui/IPatientDialogs.h"
#include "ui/PatientHeading.h"
#include "ui/ShowSessions.h"

class SinglePatientViewModel : public QObject {
    Q_OBJECT
    Q_PROPERTY(PatientHeading patient READ patient NOTIFY patientChanged)
    Q_PROPERTY(QObject *continuousSessions READ continuousSessions CONSTANT)
    Q_PROPERTY(QList<QObject *> spotCheckLists READ spotCheckLists CONSTANT)
    Q_PROPERTY(bool hasSpotChecks READ hasSpotChecks NOTIFY patientChanged)
    Q_PROPERTY(bool isNothingFound READ isNothingFound NOTIFY patientChanged)
    Q_PROPERTY(bool isItemSelected READ isItemSelected NOTIFY selectionChanged)

public:
    SinglePatientViewModel(DataLibrary &library, IOverlays &overlays, IPatientDialogs &patients,
                           ShowSessions show);

    // False when there is no such patient any more. Order and selection stay when this patient was open
    // already.
    bool open(qint64 patientId);
    void forget() { m_isForgotten = true; } // the next page begins anew, whoever's it is

    PatientHeading patient() const { return headingOf(m_shown.patient, m_shown.formatter); }
    ContinuousSessionList *continuousSessions() { return &m_continuous; }
    QList<QObject *> spotCheckLists() const; // one for each kind, also where the patient has none
    bool hasSpotChecks() const;
    bool isNothingFound() const; // the library was read: it has nothing of the patient, or not even him
    bool isItemSelected() const;

public slots:
    void editPatient();
    void deletePatient();
    void openMenu(double x, double y);
    void showSelected();      // shows them
    void showAllSpotChecks(); // as cards

signals:
    void patientChanged();
    void selectionChanged();
    void patientDeleted();

private:
    void clear();
    void refresh() { open(m_shown.patient.patient_id); }
    std::set<qint64> selectedSpotCheckIds() const;
    SessionIds selectedIds() const;
    std::optional<SelectedSpotChecks> readSelectedSpotChecks() const;

    IOverlays &m_overlays;
    IPatientDialogs &m_patientDialogs;
    const ShowSessions m_show;

    ShownPatient m_shown;
    bool m_isForgotten = false;
    ContinuousSessionList m_continuous;
    std::vector<std::unique_ptr<SpotCheckSessionList>> m_spotChecks;
};
