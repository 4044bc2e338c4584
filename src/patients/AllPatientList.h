// The list of all patients: how it is sorted and filtered, and who is selected in it.
#pragma once

#include "model/shared/PagedListModel.h"
#include "persistence/DataLibrary.h"

// The texts are ready to be shown.
struct AllPatientRow {
    qint64 id;
    QString label;
    QString name;
    QString identificationNumber;
    QString doctor;
    qint64 continuousSessions;
    qint64 spotChecks;
    QString mostRecentImport;
};

class AllPatientSortFilterListModel : public PagedListModel<AllPatientRow> {
    Q_OBJECT
    // An AllPatientHeaderColumnEnum.
    Q_PROPERTY(int selectedColumnRole READ selectedColumnRole NOTIFY queryChanged)
    Q_PROPERTY(int selectedOrderRole READ selectedOrderRole NOTIFY queryChanged)
    Q_PROPERTY(QString filterText READ filterText NOTIFY queryChanged)

public:
    AllPatientSortFilterListModel(DataLibrary &library, IOverlays &overlays);

    int selectedColumnRole() const { return static_cast<int>(m_query.column); }
    int selectedOrderRole() const { return static_cast<int>(m_query.order); }
    QString filterText() const { return m_query.filter; }

    void refresh(); // with the patients as they are stored now, at least as many as before
    // Selects him alone, wherever he stands now. A filter that he does not match goes.
    void showPatient(qint64 patientId);
    void forget(); // everything: the next refresh() begins anew

public slots:
    void sortBy(int column, int order);
    void setFilter(const QString &text);

signals:
    void queryChanged();
    void reloaded();

private:
    struct Query {
        AllPatientFilterRoleEnum column = AllPatientFilterRoleEnum::Label;
        OrderRole order = OrderRole::Ascending;
        QString filter;
    };

    Page<AllPatientRow> read(int fromIndex, int amount);
    void ask(const Query &query);
    void begin(const Query &query);

    DataLibrary &m_library;
    Query m_query;
};
