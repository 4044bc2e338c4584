// The page of one import: its continuous sessions and its spot checks, which of them are selected, and what
// can be done with them.
#pragma once

#include "imports/ImportSessionLists.h"
#include "model/MainModel.h"
#include "ui/IPatientDialogs.h"
#include "ui/ShowSessions.h"

class ImportSessionViewModel : public QObject {
    Q_OBJECT
    Q_PROPERTY(QString importDateTime READ importDateTime NOTIFY importChanged)
    Q_PROPERTY(QString importRecordingDateRange READ importRecordingDateRange NOTIFY importChanged)
    Q_PROPERTY(QString importDataCaptureTime READ importDataCaptureTime NOTIFY importChanged)
    Q_PROPERTY(ImportSessionList *continuousSessions READ continuousSessions CONSTANT)
    Q_PROPERTY(ImportSessionList *spotChecks READ spotChecks CONSTANT)
    Q_PROPERTY(bool isItemSelectedForDisplay READ isItemSelectedForDisplay NOTIFY selectionChanged)
    Q_PROPERTY(bool isItemSelectedForAssociating READ isItemSelectedForAssociating NOTIFY selectionChanged)
    Q_PROPERTY(bool isItemCombinable READ isItemCombinable NOTIFY selectionChanged)

public:
    ImportSessionViewModel(MainModel &model, IOverlays &overlays, IPatientDialogs &patients,
                           ShowSessions show);

    // The selection stays when this import was open already.
    void open(const ImportRow &import);
    // It became known. Absent when it cannot be found.
    void showCaptureTime(qint64 importId, const QString &folder, std::optional<qint64> ms);

    QString importDateTime() const;
    QString importRecordingDateRange() const;
    QString importDataCaptureTime() const; // empty: not known
    ImportSessionList *continuousSessions() { return &m_continuous; }
    ImportSessionList *spotChecks() { return &m_spotChecks; }

    bool isItemSelectedForDisplay() const;
    bool isItemSelectedForAssociating() const;
    bool isItemCombinable() const { return m_isCombinable; }

public slots:
    void showSelected(); // shows them
    void associateSelected();
    void combineSelected();
    void uncombine(int index); // the combined session of this row, whatever is selected

signals:
    void importChanged();
    void selectionChanged();

private:
    void keepApart(ImportSessionList &list, ImportSessionList &other);
    void updateSelectedStatus();
    std::optional<SelectedSessions> getSelectedSessions();
    void selectContinuous(const std::vector<qint64> &ids); // after the library has changed

    DataLibrary &m_library;
    IOverlays &m_overlays;
    IPatientDialogs &m_patientDialogs;
    ShowSessions m_show;

    ImportRow m_import;
    DateTimeFormatter m_formatter;
    ImportedContinuousSessions m_continuous;
    ImportedSpotChecks m_spotChecks;
    bool m_isCombinable = false;
};
