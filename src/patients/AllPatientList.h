// The list of all patients: how it is sorted and filtered, and who is selected in it.
#pragma once

#include "patients/ListedPatient.h"
#include "persistence/DataLibrary.h"
#include "ui/PagedListModel.h"

class AllPatientList : public PagedListModel<ListedPatient> {
    Q_OBJECT
    Q_PROPERTY(QString filterText READ filterText NOTIFY queryChanged)

public:
    AllPatientList(DataLibrary &library, IOverlays &overlays);

    QString filterText() const { return m_filter; }
    void sort(int column, Qt::SortOrder order) override; // by a PatientColumn

    void refreshFiltered(); // with the patients as they are stored now, at least as many as before
    // Selects him alone, wherever he stands now. A filter that he does not match goes.
    void showPatient(qint64 patientId);
    void beginAnew(); // the next refreshFiltered() shows the first page of all

public slots:
    void setFilter(const QString &text);

signals:
    void reloaded();

private:
    PatientQuery query() const
    {
        return {static_cast<PatientColumn::Enum>(sortColumn()), sortOrder(), m_filter};
    }
    void begin(const PatientQuery &query);

    DataLibrary &m_library;
    QString m_filter;
};
