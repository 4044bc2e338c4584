// The patients from whom the user picks the one to whom data belongs.
#pragma once

#include "foundation/DateTimeFormatter.h"
#include "model/shared/PagedListModel.h"
#include "persistence/DataLibrary.h"

struct AssociatePatientModel {
    qint64 id;
    QString label;
    QString name;
    QString mrn;
    QString dob;
    QString doctor;
};

class AssociatePatientSortFilterListModel : public PagedListModel<AssociatePatientModel> {
    Q_OBJECT
    Q_PROPERTY(int filterColumn READ filterColumn NOTIFY filterChanged) // AllPatientFilterRoleEnum
    Q_PROPERTY(int order READ order NOTIFY filterChanged)
    Q_PROPERTY(QString filterText READ filterText NOTIFY filterChanged)
    Q_PROPERTY(QString dateOfBirthExample READ dateOfBirthExample NOTIFY filterChanged)

public:
    AssociatePatientSortFilterListModel(DataLibrary &library, IOverlays &overlays);

    void clear(); // back to the order by labels, too
    void fetchAndFilterPatients();
    // Wherever it stands in the list.
    void selectPatient(qint64 patientId);
    std::optional<AssociatePatientModel> getSelectedItem() const;

    int filterColumn() const { return static_cast<int>(m_column); }
    int order() const { return static_cast<int>(m_order); }
    QString filterText() const { return m_filterText; }
    // How the filter reads one. Its day cannot be taken for the month.
    QString dateOfBirthExample() const { return m_formatter.formatDateOfBirth(QDate(1951, 3, 27)); }

public slots:
    void sortBy(int column, int order);
    void setFilter(const QString &text);
    void onCreateNewPatient() { emit newPatient(); }

signals:
    void filterChanged();
    void newPatient();
    void patientSelected(int row); // by the program: the view scrolls to it

private:
    bool selectsOneAlone() const override { return true; }
    Page<AssociatePatientModel> fetchPatients(int fromIndex, int amount);

    DataLibrary &m_library;
    DateTimeFormatter m_formatter; // of the rows that are shown
    AllPatientFilterRoleEnum m_column = AllPatientFilterRoleEnum::Label;
    OrderRole m_order = OrderRole::Ascending;
    QString m_filterText;
    QString m_appliedFilter; // what the rows were fetched with
};
