// The patients from whom the user picks the one to whom data belongs.
#pragma once

#include "foundation/DateTimeFormatter.h"
#include "model/shared/PagedListModel.h"
#include "persistence/DataLibrary.h"

struct ListedCandidate {
    qint64 id;
    QString label;
    QString name;
    QString mrn;
    QString dob;
    QString doctor;
};

class AssociatePatientList : public PagedListModel<ListedCandidate> {
    Q_OBJECT
    Q_PROPERTY(int sortColumn READ sortColumn NOTIFY filterChanged) // PatientColumn
    Q_PROPERTY(int sortOrder READ sortOrder NOTIFY filterChanged)
    Q_PROPERTY(QString filterText READ filterText NOTIFY filterChanged)
    Q_PROPERTY(QString dateOfBirthExample READ dateOfBirthExample NOTIFY filterChanged)

public:
    AssociatePatientList(DataLibrary &library, IOverlays &overlays);

    void beginAnew(); // back to the order by labels, too
    void reloadFiltered();
    // Wherever it stands in the list.
    void selectPatient(qint64 patientId);
    std::optional<ListedCandidate> getSelectedItem() const;

    int sortColumn() const { return static_cast<int>(m_column); }
    int sortOrder() const { return static_cast<int>(m_order); }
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
    Page<ListedCandidate> fetchPatients(int fromIndex, int amount);

    DataLibrary &m_library;
    DateTimeFormatter m_formatter; // of the rows that are shown
    PatientColumn m_column = PatientColumn::Label;
    Qt::SortOrder m_order = Qt::AscendingOrder;
    QString m_filterText;
    QString m_appliedFilter; // what the rows were fetched with
};
