// The list of all patients: how it is sorted and filtered, and who is selected in it.
#pragma once

#include "model/shared/PagedListModel.h"
#include "persistence/DataLibrary.h"

// The texts are ready to be shown.
struct ListedPatient {
    qint64 id;
    QString label;
    QString name;
    QString identificationNumber;
    QString doctor;
    qint64 continuousSessions;
    qint64 spotChecks;
    QString mostRecentImport;
};

class AllPatientList : public PagedListModel<ListedPatient> {
    Q_OBJECT
    // An AllPatientHeaderColumnEnum.
    Q_PROPERTY(int sortColumn READ sortColumn NOTIFY queryChanged)
    Q_PROPERTY(int sortOrder READ sortOrder NOTIFY queryChanged)
    Q_PROPERTY(QString filterText READ filterText NOTIFY queryChanged)

public:
    AllPatientList(DataLibrary &library, IOverlays &overlays);

    int sortColumn() const { return static_cast<int>(m_query.column); }
    int sortOrder() const { return static_cast<int>(m_query.order); }
    QString filterText() const { return m_query.filter; }

    void refreshFiltered(); // with the patients as they are stored now, at least as many as before
    // Selects him alone, wherever he stands now. A filter that he does not match goes.
    void showPatient(qint64 patientId);
    void beginAnew(); // the next refreshFiltered() shows the first page of all

public slots:
    void sortBy(int column, int order);
    void setFilter(const QString &text);

signals:
    void queryChanged();
    void reloaded();

private:
    struct Query {
        PatientColumn column = PatientColumn::Label;
        Qt::SortOrder order = Qt::AscendingOrder;
        QString filter;
    };

    Page<ListedPatient> read(int fromIndex, int amount);
    void ask(const Query &query);
    void begin(const Query &query);

    DataLibrary &m_library;
    Query m_query;
};
